#pragma once
#include "base/Json.h"
#include "stage/Image.h"
#include <map>

namespace stage {

// What drawn clips are made of, as the build packed it: their descriptions (clips.json), pages of pictures,
// and a table of captions a language. Read when first wanted. tools/art/README.md has the formats.
class ClipArt {
public:
    static ClipArt& shared();

    // Null when there is no such clip.
    const base::Json& clip(const std::string& name) const;
    base::Ref<Image> picture(const base::Json& part);
    // Begins to read the pages of one folder of clips.
    void prepare(const std::string& folder);

    std::string language = "vi";
    std::string caption(const std::string& key);

private:
    struct Sheet {
        std::string file;
        base::Ref<Page> page;
    };
    ClipArt();

    std::unique_ptr<base::Json> clips;
    std::vector<Sheet> sheets;
    std::map<std::string, std::unique_ptr<base::Json>> captions;
};

} // namespace stage
