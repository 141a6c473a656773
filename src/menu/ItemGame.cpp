#include "menu/ItemGame.h"
#include "base/Package.h"
#include "base/Text.h"
#include "device/Files.h"
#include "shell/LanguageManager.h"
#include "stage/Effects.h"
#include "stage/Input.h"
#include "stage/Motion.h"
#include "stage/Page.h"
#include "stage/Picture.h"
#include "stage/PixelFile.h"
#include "stage/Text.h"
#include "ui/DynamicAssetsManager.h"
#include "ui/Root.h"

namespace menu {

using namespace std::chrono_literals;

namespace {

bool isWebAddress(const std::string& path) {
    return path.starts_with("http://") || path.starts_with("https://");
}

// A path below the packaged folder, and never out of it.
bool isInside(const std::string& path) {
    auto pieces = base::split(path, "/");
    return std::ranges::all_of(pieces, [](auto& piece) { return base::isPlainName(piece); });
}

// Configurations name a PNG. What ships needs no decoding.
std::string packagedFile(const std::string& path) {
    return base::packaged(path.substr(0, path.rfind('.')) + ".pixels");
}

// Where a picture is kept that was larger than it ever shows: it takes long to decode.
std::string smallFile(const std::string& file) { return file + ".pixels"; }

// Null for what has to be decoded.
std::shared_ptr<const stage::PixelFile> openPixels(const std::string& file) {
    return stage::PixelFile::open(file.ends_with(".pixels") ? file : smallFile(file));
}

// Keeps the small copy of a large one.
stage::Pixels decode(const std::string& file) {
    constexpr int enough = 400; // pixels of the shorter side, also in a large window
    auto pixels = stage::Pixels::load(file);
    bool isLarge = std::min(pixels.width, pixels.height) / 2 >= enough;
    while (std::min(pixels.width, pixels.height) / 2 >= enough) pixels = pixels.halved();
    if (isLarge)
        device::writeFile(smallFile(file),
                          stage::PixelFile::pack({&pixels, 1}, {pixels.width, pixels.height}, false, 1));
    return pixels;
}

stage::Pixels readPixels(const std::string& file) {
    auto pixels = openPixels(file);
    return pixels ? pixels->read(0, stage::Page::isCoarse) : decode(file);
}

// What needs no decoding is read on another thread.
Ref<stage::Image> readPicture(const std::string& file) {
    auto pixels = openPixels(file);
    if (!pixels) return stage::Image::of(decode(file), 2);
    auto image = pixels->image(0, 2);
    image->page->prepare();
    return image;
}

// The picture of a locked game: most of its colour has gone, and a veil lies over it that leaves the name at
// its foot readable.
stage::Pixels dimmed(stage::Pixels pixels) {
    constexpr stage::Color veil{0x081424};
    constexpr float colour = 0.25f, thick = 0.77f, thin = 0.34f, nameFrom = 0.72f;
    for (int y = 0; y < pixels.height; ++y) {
        float below = static_cast<float>(y) / static_cast<float>(pixels.height) - nameFrom;
        float cover = std::lerp(thick, thin, std::max(below, 0.0f) / (1 - nameFrom));
        for (int x = 0; x < pixels.width; ++x) {
            std::uint8_t* part = pixels.at(x, y);
            float grey = 0.21f * part[0] + 0.72f * part[1] + 0.07f * part[2];
            for (float dark : {veil.red(), veil.green(), veil.blue()}) {
                *part = static_cast<std::uint8_t>(
                    std::lerp(std::lerp(grey, *part, colour), dark * pixels.at(x, y)[3], cover));
                ++part;
            }
        }
    }
    return pixels;
}

} // namespace

void ItemGame::ParseData(const Json& entry) {
    gameId = base::integer(entry, "gameId");
    name = "game_" + std::to_string(gameId);
    box->name = "game_" + std::to_string(gameId % 10000); // the same game, played online
    rowSpan = base::integer(entry, "rowspan", 1);
    float height = MAX_HEIGHT * static_cast<float>(rowSpan > 1 ? 2 : 1);
    box->drawing().rect({0, 0, MAX_WIDTH, height}, {0, 0.0f});
    box->childrenTouchable = false;
    box->hand = true;
    lock->touchable = lock->childrenTouchable = false;
    lock->visible = isLock;
    lock->y = (height - MAX_HEIGHT) / 2;
    box->on(stage::Pointer::press, this, &ItemGame::onPress);
    for (auto end : {stage::Pointer::leave, stage::Pointer::release}) {
        box->on(end, this, [this] { stage::animate(box, 80ms, {.x = 0, .y = 0, .scaleX = 1, .scaleY = 1}); });
    }
    box->on(stage::Pointer::click, this, [this] {
        if (!isLock) onTap(gameId);
    });

    const std::string& language = shell::LanguageManager::languageId;
    std::string path = base::text(entry, "imagePath");
    std::string address = base::replaceFirst(path, "[lang]", language);
    bool isThere = !isWebAddress(path) ? showPackaged(path)
                   : base::flag(entry, "animation")
                       ? showAnimation(address, ui::DynamicAssetsManager::iconPath(language, address, ".png"))
                       : showStill(address, ui::DynamicAssetsManager::iconPath(language, address));
    if (!isThere && !showPackaged(base::text(entry, "standIn"))) showName(base::text(entry, "name"));
}

bool ItemGame::showPackaged(const std::string& path) {
    std::string language = shell::LanguageManager::packaged(shell::LanguageManager::languageId);
    std::string own = base::replaceFirst(path, "[lang]", language);
    return isInside(own) && showPicture(packagedFile(own));
}

void ItemGame::showName(const std::string& text) {
    // As wide and high as the plates of the pictures.
    constexpr float left = 6, top = 2, margin = 20;
    const float high = MAX_HEIGHT * static_cast<float>(rowSpan > 1 ? 2 : 1) - 10;
    clear();
    plate = box->addNew<stage::Sprite>("plate");
    auto tile = plate->addNew<stage::Clip>("tile", "InkTile");
    tile->fit(MAX_WIDTH - 2 * left, high);
    tile->place(left, top);
    auto label = plate->addNew<stage::Text>(
        "txtName", text, stage::TextStyle{.size = 30, .weight = 800, .align = stage::Align::center});
    label->setField(MAX_WIDTH - 2 * margin);
    label->place(margin, top + high - 32 - label->height() / 2);
    auto sign = plate->addNew<stage::Clip>("sign", "WebGame");
    sign->place((MAX_WIDTH - sign->width()) / 2, top + (high - 50 - sign->height()) / 2);
    showLock();
}

// For another picture.
void ItemGame::clear() {
    box->removeAll();
    picture = dimPicture = nullptr;
    animation = nullptr;
    plate = nullptr;
}

bool ItemGame::showPicture(const std::string& file) {
    auto image = readPicture(file);
    if (!image) return false;
    clear();
    pictureFile = file;
    float high = box->ownBounds().height, fit = std::min(MAX_WIDTH / image->width(), high / image->height());
    picture = box->addNew<stage::Picture>("picture", image);
    picture->fit(image->width() * fit, image->height() * fit);
    picture->place((MAX_WIDTH - picture->width()) / 2, (high - picture->height()) / 2);
    showLock();
    return true;
}

void ItemGame::showLock() {
    lock->visible = isLock;
    for (stage::Node* face : {static_cast<stage::Node*>(animation), static_cast<stage::Node*>(plate)}) {
        if (face) face->setEffects(stage::Effects{.tint = {isLock ? 0x4A5664u : 0xFFFFFFu}});
    }
    if (!picture) return;
    if (isLock && !dimPicture) {
        dimPicture =
            box->addNew<stage::Picture>("dimPicture", stage::lasting(dimmed(readPixels(pictureFile)), 2));
        dimPicture->fit(picture->width(), picture->height());
        dimPicture->place(picture->x, picture->y);
    }
    if (dimPicture) dimPicture->visible = isLock;
    picture->visible = !isLock;
}

// From the device, else from its server, which takes a while. A file that can't be shown is fetched once
// more.
bool ItemGame::showStill(const std::string& address, const std::string& file) {
    if (showPicture(file)) return true;
    device::removeFile(file);
    download(address, file, {this, [this, file] {
                                 if (!showPicture(file)) device::removeFile(file);
                             }});
    return false;
}

void ItemGame::download(const std::string& address, const std::string& file, base::Call<> done) {
    loading.push_back(device::Http::current().send(
        {.address = address}, {this, [file, done](const device::HttpAnswer& answer) {
                                   using Assets = ui::DynamicAssetsManager;
                                   if (!answer.isGood() || !Assets::isArt(file, answer.body)) return;
                                   device::writeFile(file, answer.body, [done](bool isWritten) {
                                       if (isWritten) done();
                                   });
                               }}));
}

bool ItemGame::showAnimation(const std::string& address, const std::string& png) {
    std::string stem = png.substr(0, png.rfind('.'));
    auto show = [this, stem] {
        auto json = device::readFile(stem + ".json"), atlas = device::readFile(stem + ".atlas");
        auto picture = device::fileExists(stem + ".png") ? stage::Image::load(stem + ".png") : nullptr;
        auto data = json && atlas && picture ? stage::SkeletonData::read(*json, *atlas, picture) : nullptr;
        if (!data) return false;
        clear();
        animation = box->addNew<stage::Skeleton>("animation", data);
        auto own = animation->ownBounds();
        animation->place((MAX_WIDTH - own.width) / 2 - own.x, (box->height() - own.height) / 2 - own.y);
        animation->play(0);
        showLock();
        isAutoPlay ? playAnimation() : animation->setTimeScale(0);
        return true;
    };
    if (show()) return true;
    auto missing = std::make_shared<int>(3);
    for (auto ending : {".png", ".json", ".atlas"}) {
        download(ui::DynamicAssetsManager::iconAddress(address, ending), stem + ending,
                 {this, [show, missing] {
                      if (--*missing == 0) show();
                  }});
    }
    return false;
}

void ItemGame::playAnimation() {
    isAutoPlay = true;
    if (animation && !isLock) animation->setTimeScale(1);
}

void ItemGame::pauseAnimation() {
    isAutoPlay = false;
    if (animation) animation->setTimeScale(0);
}

void ItemGame::updateLockStatus(const Json& status) {
    isLock = !base::flag(status, "Enable");
    showLock();
    std::string text = base::text(status, "Text");
    auto label = lock->find<stage::Text>("lbText");
    auto plate = lock->find<stage::Clip>("plate");
    label->setText(text);
    plate->visible = !text.empty();
    plate->fit(label->textWidth() + 36, plate->height());
    plate->x = (MAX_WIDTH - plate->width()) / 2;
    bool plays = isAutoPlay;
    isLock ? pauseAnimation() : playAnimation();
    isAutoPlay = plays;
}

void ItemGame::onPress() {
    stage::animate(box, 80ms, {.x = 8.4f, .y = 7.75f, .scaleX = 0.95f, .scaleY = 0.95f});
    if (!isLock) return;
    ui::Root::current().playSoundClick();
    auto icon = lock->find<stage::Clip>("icon");
    icon->gotoAndPlay(2);
    effect.call = {this, [icon] { icon->gotoAndStop(1); }};
    effect.restart();
}

} // namespace menu
