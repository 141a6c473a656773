#include "ui/DynamicAnimationManager.h"
#include "base/Package.h"
#include "base/Text.h"
#include "device/Files.h"

namespace ui {

namespace {

// "animation.menu.coin" is animation/menu/coin/coin, with three endings.
stage::Ref<stage::SkeletonData> read(const std::string& key) {
    std::string path = base::packaged(base::replaceAll(key, ".", "/") + "/" + key.substr(key.rfind('.') + 1));
    auto atlas = device::readFile(path + ".atlas"), json = device::readFile(path + ".json");
    auto picture = stage::Image::load(path + ".png");
    return atlas && json && picture ? stage::SkeletonData::read(*json, *atlas, picture) : nullptr;
}

} // namespace

stage::Ref<stage::Skeleton> DynamicAnimationManager::getAnimation(const std::string& key) {
    static std::map<std::string, base::Weak<stage::SkeletonData>> known;
    stage::Ref<stage::SkeletonData> data = known[key].get();
    if (!data) known[key] = (data = read(key)).get();
    return stage::make<stage::Skeleton>(data);
}

} // namespace ui
