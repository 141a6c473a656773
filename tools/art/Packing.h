#pragma once
#include <vector>

namespace art {

struct Box {
    int width, height;
    int page = 0, x = 0, y = 0;
};
struct PageSize {
    int width = 0, height = 0;
};

// Finds a place for each box on as few and as small pages as it can, none wider or higher than `largest`.
// Nothing when a box is larger than that.
std::vector<PageSize> pack(std::vector<Box>& boxes, int largest);

} // namespace art
