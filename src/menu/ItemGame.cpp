#include "menu/ItemGame.h"
#include "base/Package.h"
#include "base/Text.h"
#include "device/Files.h"
#include "shell/LanguageManager.h"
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

// Configurations name a PNG. What ships needs no decoding, and is read on another thread.
Ref<stage::Image> packagedPicture(const std::string& path) {
    auto file = stage::PixelFile::open(base::packaged(path.substr(0, path.rfind('.')) + ".pixels"));
    if (!file) return nullptr;
    auto image = file->image(0, 2);
    image->page->prepare();
    return image;
}

Ref<stage::Image> storedPicture(const std::string& file) {
    return device::fileExists(file) ? stage::Image::load(file, 2) : nullptr;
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
    lock->y = std::floor((height - 120) / 2);
    box->on(stage::Pointer::press, this, &ItemGame::onPress);
    for (auto end : {stage::Pointer::leave, stage::Pointer::release}) {
        box->on(end, this, [this] { stage::animate(box, 80ms, {.x = 0, .y = 0, .scaleX = 1, .scaleY = 1}); });
    }
    box->on(stage::Pointer::click, this, [this] {
        if (!isLock) onTap(gameId);
    });

    std::string path = base::text(entry, "imagePath");
    bool isPackaged = !isWebAddress(path);
    const std::string& language = shell::LanguageManager::languageId;
    path = base::replaceFirst(path, "[lang]",
                              isPackaged ? shell::LanguageManager::packaged(language) : language);
    if (isPackaged) {
        if (isInside(path)) showPicture(packagedPicture(path));
    } else if (base::flag(entry, "animation")) {
        showAnimation(path, ui::DynamicAssetsManager::iconPath(language, path, ".png"));
    } else {
        showStill(path, ui::DynamicAssetsManager::iconPath(language, path));
    }
}

bool ItemGame::showPicture(Ref<stage::Image> image) {
    if (!image) return false;
    float high = box->ownBounds().height, fit = std::min(MAX_WIDTH / image->width(), high / image->height());
    auto picture = box->addNew<stage::Picture>("picture", image);
    picture->fit(image->width() * fit, image->height() * fit);
    picture->place((MAX_WIDTH - picture->width()) / 2, (high - picture->height()) / 2);
    return true;
}

// From the device, else from its server. A file that can't be shown is fetched once more.
void ItemGame::showStill(const std::string& address, const std::string& file) {
    if (file.empty() || showPicture(storedPicture(file))) return;
    device::removeFile(file);
    download(address, file, {this, [this, file] {
                                 if (!showPicture(storedPicture(file))) device::removeFile(file);
                             }});
}

void ItemGame::download(const std::string& address, const std::string& file, base::Call<> done) {
    loading.push_back(device::Http::current().send({.address = address, .follow = true},
                                                   {this, [file, done](const device::HttpAnswer& answer) {
                                                        if (!answer.isGood()) return;
                                                        device::writeFile(file, answer.body,
                                                                          [done](bool isWritten) {
                                                                              if (isWritten) done();
                                                                          });
                                                    }}));
}

void ItemGame::showAnimation(const std::string& address, const std::string& png) {
    if (png.empty()) return;
    std::string stem = png.substr(0, png.rfind('.'));
    auto show = [this, stem] {
        auto json = device::readFile(stem + ".json"), atlas = device::readFile(stem + ".atlas");
        auto picture = device::fileExists(stem + ".png") ? stage::Image::load(stem + ".png") : nullptr;
        auto data = json && atlas && picture ? stage::SkeletonData::read(*json, *atlas, picture) : nullptr;
        if (!data) return false;
        animation = box->addNew<stage::Skeleton>("animation", data);
        auto own = animation->ownBounds();
        animation->place((MAX_WIDTH - own.width) / 2 - own.x, (box->height() - own.height) / 2 - own.y);
        animation->play(0);
        isAutoPlay ? playAnimation() : animation->setTimeScale(0);
        return true;
    };
    if (show()) return;
    auto missing = std::make_shared<int>(3);
    for (auto ending : {".png", ".json", ".atlas"}) {
        download(ui::DynamicAssetsManager::iconAddress(address, ending), stem + ending,
                 {this, [show, missing] {
                      if (--*missing == 0) show();
                  }});
    }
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
    lock->visible = isLock;
    lock->find<stage::Text>("lbText")->setText(base::text(status, "Text"));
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
