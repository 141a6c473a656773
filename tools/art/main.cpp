// Packs the art: artpack ART PACKAGE SERVED CACHE. README.md beside this file tells what it reads and writes.
#include "Atlases.h"
#include "BitmapFonts.h"
#include "Clips.h"
#include "Skeletons.h"
#include "stage/Fonts.h"
#include "stage/PixelFile.h"
#include <iostream>

// What a task bar shows for the program.
static art::Picture readIcon(const art::Path& file, const art::Shared& shared) {
    art::Svg svg(file, &shared);
    std::string body;
    // The children are printed without the `svg` element around them; its size goes into `area`
    // instead.
    for (auto child : svg.root().children()) body += art::print(child);
    stage::Rect area{0, 0, static_cast<float>(svg.width()), static_cast<float>(svg.height())};
    return {svg, svg.root(), body, 1, area};
}

int main(int count, char** arguments) {
    if (count != 5) {
        std::cerr << "usage: artpack ART PACKAGE SERVED CACHE\n";
        return 2;
    }
    art::Path from = arguments[1], package = std::filesystem::absolute(arguments[2]), served = arguments[3],
              cache = arguments[4];
    // Has to be set before the fonts are first asked for. The path was made absolute, so it holds
    // in any working directory.
    setenv("CLUB_PACKAGE", package.c_str(), 1);
    stage::fonts::context(); // the renderer then finds the fonts that ship, and no others
    try {
        // Comes first because the readers below look up ids in it. A fault thrown while reading
        // ends the run before the write calls below.
        art::Shared shared(from / "shared");
        art::Captions captions(from / "captions");
        art::Clips clips(from, shared, captions);
        art::Atlases atlases(from, shared, captions);
        art::BitmapFonts fonts(from, shared);
        art::Skeletons skeletons(from, shared);
        art::Picture icon = readIcon(from / "icon.svg", shared);
        // The list holds pointers, so drawAll works on `icon` and on the pictures inside the
        // objects above. These have to stay alive and in place until the writing is done.
        auto pictures = clips.pictures();
        pictures.push_back(&icon);
        for (auto& more : {atlases.pictures(), fonts.pictures(), skeletons.pictures()})
            pictures.insert(pictures.end(), more.begin(), more.end());
        // Has to precede the writing: the pixels of `icon`, for one, are packed below.
        art::drawAll(pictures, cache);
        clips.write(package);
        atlases.write(package, served, cache);
        fonts.write(package, served);
        skeletons.write(package);
        art::writeFile(
            package / "icon.pixels",
            stage::PixelFile::pack({&icon.pixels, 1}, {icon.pixels.width, icon.pixels.height}, false, 19));
        for (auto folder : {"captions", "sounds"}) art::copyFolder(from / folder, package / folder);
        // Sweeps the cache of files that no picture of this run is named after, sparing those that
        // begin with "atlas-". It comes last, so a run that fails earlier leaves the cache as it
        // was.
        std::set<std::string> used;
        for (auto picture : pictures) used.insert(picture->name);
        for (auto& file : art::entries(cache)) {
            std::string name = file.filename();
            if (!used.contains(name) && !name.starts_with("atlas-")) std::filesystem::remove(file);
        }
    } catch (const std::exception& fault) {
        // The message goes to stderr with code 1, while wrong usage gives 2; PackTest relies on a
        // failure saying something and a success staying silent.
        std::cerr << fault.what() << '\n';
        return 1;
    }
}
