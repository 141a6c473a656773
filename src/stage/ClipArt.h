#pragma once
#include "base/Json.h"
#include "stage/Image.h"
#include <future>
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
    // Reads the pages of one folder of clips on another thread.
    void prepare(const std::string& folder);

    std::string language = "vi";
    std::string caption(const std::string& key);

private:
    struct Sheet {
        std::string file;
        int width, height;
        std::future<Pixels> coming;
        base::Ref<Page> page;
    };
    ClipArt();
    static Pixels read(const std::string& file, int width, int height);
    base::Ref<Page> page(int number);

    std::unique_ptr<base::Json> clips;
    std::vector<Sheet> sheets;
    std::map<std::string, std::unique_ptr<base::Json>> captions;
};

} // namespace stage
