#pragma once
#include "base/Ref.h"
#include <vector>

namespace stage {

class Page;

// Finds room for small pictures on shared pages: shelves of pictures of like height, where a freed place is
// used again.
class Shelves {
public:
    static constexpr int pageWidth = 1024, pageHeight = 512, largest = 480;

    struct Place {
        base::Ref<Page> page;
        int x = 0, y = 0;
    };
    Place take(int width, int height);
    void give(const Page* page, int x, int y, int width);

    // Nothing more is put on pages that have lost what stood there.
    void leaveLost();

    static Shelves& shared();

private:
    struct Gap {
        int x, width;
    };
    struct Shelf {
        int y, height;
        std::vector<Gap> gaps;
    };
    struct Stand {
        base::Ref<Page> page;
        std::vector<Shelf> shelves;
    };
    std::vector<Stand> stands;
};

} // namespace stage
