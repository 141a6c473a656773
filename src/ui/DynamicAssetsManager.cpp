#include "ui/DynamicAssetsManager.h"
#include "base/Package.h"
#include "base/Text.h"
#include "device/Device.h"
#include "device/Files.h"
#include <filesystem>
#include <nlohmann/json.hpp>

namespace ui {

namespace {

DynamicAssetsManager* theManager = nullptr;
constexpr int mostTries = 3, mostFailed = 2;

std::string fileName(const std::string& address) {
    std::string path = address.substr(0, address.find_first_of("?#"));
    return path.substr(path.find_last_of("/\\") + 1);
}

} // namespace

DynamicAssetsManager::DynamicAssetsManager(ResourceHost& host) : host(host) {
    theManager = this;
    downloads.onItem = {this, &DynamicAssetsManager::onItem};
    downloads.onError = {this, &DynamicAssetsManager::onError};
    downloads.onEnd = {this, &DynamicAssetsManager::completeDownLoadResource};
    downloads.onProgress = {this, [this](double share) { this->host.updateRatioProgressBar(share * 100); }};
}

DynamicAssetsManager::~DynamicAssetsManager() { theManager = nullptr; }

DynamicAssetsManager& DynamicAssetsManager::current() {
    assert(theManager);
    return *theManager;
}

std::string DynamicAssetsManager::folder(const std::string& version) const {
    return device::cacheFolder() + "/" + language + "/" + version + "/";
}

std::string DynamicAssetsManager::iconPath(const std::string& language, const std::string& address,
                                           const std::string& ending) {
    std::string name = fileName(address), folder = device::cacheFolder() + "/" + language + "/icons/";
    if (!base::isPlainName(name)) return "";
    if (ending.empty()) return folder + name;
    std::string stem = name.substr(0, name.find('.'));
    return folder + stem + "/" + stem + ending;
}

std::string DynamicAssetsManager::iconAddress(const std::string& picture, const std::string& ending) {
    if (ending.empty() || ending == ".png") return picture;
    std::string path = picture.substr(0, picture.find_first_of("?#")), name = fileName(path);
    return path.substr(0, path.size() - name.size()) + name.substr(0, name.find('.')) + ending;
}

void DynamicAssetsManager::loadPackaged(const std::string& newLanguage) {
    packagedPath = base::packaged("atlas/" + newLanguage + "/0/atlasGeneral");
    packagedAtlas = TextureAtlas::packaged(packagedPath);
    if (packagedAtlas) gameAtlasResourceDict["0"]["atlasGeneral"] = packagedAtlas;
}

void DynamicAssetsManager::initialize(const std::string& newLanguage, const Json& resources,
                                      const std::string& newBase, const Json& icons) {
    language = newLanguage;
    baseAddress = newBase;
    listNameDic.clear();
    downloads.clear();
    retry.stop();
    tries = failed = 0;
    isErrorShown = false;
    // Without a network nothing is fetched: what neither the cache nor the package holds is left out.
    if (icons.is_array() && !host.isNoNetwork()) {
        for (auto& icon : icons) listIcon(icon);
    }
    if (resources.is_array()) {
        for (auto& entry : resources) {
            for (auto& files : base::listOf(entry, "Data")) listResource(base::text(entry, "ID"), files);
        }
    }
    if (downloads.count() == 0) return loadResourceByGameID("0");
    host.initProgressBar();
    patience.restart();
    downloads.start();
}

void DynamicAssetsManager::listIcon(const Json& icon) {
    std::string address = base::replaceFirst(base::text(icon, "imagePath"), "[lang]", language);
    if (!address.starts_with("http://") && !address.starts_with("https://")) return;
    bool animated = base::flag(icon, "animation");
    for (std::string ending :
         animated ? std::vector<std::string>{".png", ".json", ".atlas"} : std::vector<std::string>{""}) {
        std::string path = iconPath(language, address, ending);
        if (path.empty() || device::fileExists(path) || downloads.find(path)) continue;
        downloads.append({.name = path, .address = iconAddress(address, ending)});
    }
}

void DynamicAssetsManager::listResource(const std::string& gameId, const Json& entry) {
    std::string version = host.isNoNetwork() ? host.storedVersion(gameId) : "";
    if (version.empty()) version = base::text(entry, "Version");
    if (!base::isPlainName(version)) return;
    Group& group = listNameDic[gameId];
    if (group.version.empty()) group.version = version;
    for (auto& file : base::split(base::text(entry, "Resource"), ",")) {
        if (!base::isPlainName(file)) continue;
        std::string name = file.substr(0, file.find('.')), path = folder(version) + file;
        group.atlases[name] = folder(version) + name;
        if (host.isNoNetwork() || baseAddress.empty() || device::fileExists(path) || downloads.find(path))
            continue;
        downloads.append({.name = path, .address = baseAddress + language + "/" + version + "/" + file});
    }
}

void DynamicAssetsManager::onItem(const device::Downloads::Item& item) {
    tries = failed = 0;
    device::writeFile(item.name, item.bytes);
}

// A file has three tries. After two that can't be had, the others aren't waited for.
void DynamicAssetsManager::onError(const device::Downloads::Item& item, const device::HttpAnswer& answer) {
    bool isMissing = answer.status >= 400 && answer.status < 500; // the server is well, and hasn't got it
    if (!isMissing && !std::exchange(isErrorShown, true)) host.showLoadError(answer.status != 0);
    if (++tries < mostTries) return isMissing ? downloads.resume() : retry.restart();
    tries = 0;
    failed = isMissing ? 0 : failed + 1;
    if (failed == mostFailed) return completeDownLoadResource();
    downloads.remove(item.name);
    downloads.resume();
}

void DynamicAssetsManager::askToWait() {
    host.askToWait({this, [this] { patience.restart(); }});
}

void DynamicAssetsManager::completeDownLoadResource() {
    retry.stop();
    patience.stop();
    host.stopUpdateRatioProgressBar();
    downloads.clear();
    device::afterWriting({this, [this, begun = run] {
                              if (begun != run) return;
                              keepOldVersions();
                              loadResourceByGameID("0");
                          }});
}

// What hasn't come whole stays as it was at the last start.
void DynamicAssetsManager::keepOldVersions() {
    for (auto& [gameId, group] : listNameDic) {
        Group old{host.storedVersion(gameId), group.atlases};
        if (isCached(group) || !base::isPlainName(old.version)) continue;
        for (auto& [name, path] : old.atlases) path = folder(old.version) + name;
        if (isCached(old)) group = old;
    }
}

bool DynamicAssetsManager::isCached(const Group& group) const {
    return std::ranges::all_of(group.atlases, [](auto& each) {
        auto has = [&](const char* ending) { return device::fileExists(each.second + ending); };
        return has(".png") && (has(".xml") || has(".fnt"));
    });
}

const DynamicAssetsManager::Atlases& DynamicAssetsManager::atlases(const std::string& gameId) {
    static const Atlases none;
    if (!theManager) return none;
    auto found = theManager->gameAtlasResourceDict.find(gameId);
    return found == theManager->gameAtlasResourceDict.end() ? none : found->second;
}

void DynamicAssetsManager::loadResourceByGameID(const std::string& gameId) {
    gameIdLoading = gameId;
    if (loading.contains(gameId)) return; // its end answers this request too
    if (gameId != "0" && gameAtlasResourceDict.contains(gameId)) return finish(gameId);
    auto files = allAtlases(gameId);
    if (files.empty()) return finish(gameId);
    loading[gameId].missing = files.size();
    for (auto& [name, cached] : files) loadAtlas(gameId, name, cached);
}

// Those that are configured, and what only the package has.
std::map<std::string, std::string> DynamicAssetsManager::allAtlases(const std::string& gameId) const {
    auto listed = listNameDic.find(gameId);
    if (listed == listNameDic.end()) return packagedAtlases(gameId);
    auto files = listed->second.atlases;
    for (auto& [name, nowhere] : packagedAtlases(gameId)) {
        // They are looked up by a part of their name.
        auto standsForIt = [&](auto& each) { return each.first.find(name) != std::string::npos; };
        if (std::ranges::none_of(listed->second.atlases, standsForIt)) files[name] = nowhere;
    }
    return files;
}

// By name, without a place in the cache.
std::map<std::string, std::string> DynamicAssetsManager::packagedAtlases(const std::string& gameId) const {
    std::map<std::string, std::string> names;
    std::error_code missing;
    for (auto& file : std::filesystem::directory_iterator(packagedFolder(gameId), missing)) {
        if (file.path().extension() == ".pixels") names[file.path().stem()];
    }
    return names;
}

// A language that a server has added is English here.
std::string DynamicAssetsManager::packagedFolder(const std::string& gameId) const {
    std::string folder = base::packaged("atlas/" + language);
    if (!std::filesystem::exists(folder)) folder = base::packaged("atlas/en");
    return folder + "/" + gameId + "/";
}

// From the cache, with the package behind it, or where that has none or a broken one, from the package.
void DynamicAssetsManager::loadAtlas(const std::string& gameId, const std::string& name,
                                     const std::string& cached) {
    std::string packaged = packagedFolder(gameId) + name;
    bool isCached = !cached.empty() && device::fileExists(cached + ".png");
    base::Call<Ref<TextureAtlas>> take{
        this, [this, gameId, name, isCached, cached, begun = run](Ref<TextureAtlas> atlas) {
            if (begun != run) return;
            if (!atlas && isCached) {
                // Fetched anew at the next start.
                for (auto ending : {".png", ".xml", ".fnt", ".pixels"}) device::removeFile(cached + ending);
                return loadAtlas(gameId, name, "");
            }
            Load& load = loading[gameId];
            if (atlas) load.come[name] = atlas;
            if (--load.missing > 0) return;
            gameAtlasResourceDict[gameId] = std::move(load.come);
            loading.erase(gameId);
            finish(gameId);
        }};
    if (packagedAtlas && !isCached && packaged == packagedPath) {
        base::Loop::current().after(0us, {this, [take, atlas = packagedAtlas] { take(atlas); }});
    } else {
        // The shared ones have a hundred textures of which few show at a time.
        TextureAtlas::load(isCached ? cached : packaged, take, gameId == "0", isCached ? packaged : "");
    }
}

void DynamicAssetsManager::finish(const std::string& gameId) {
    if (gameId == "0") {
        packagedAtlas = nullptr;
        host.onInitializeResourceComplete();
    } else if (gameId == gameIdLoading) {
        // Its pixels are read while the game is built.
        for (auto& [name, atlas] : atlases(gameId)) atlas->prepare();
        host.finishLoadResources();
    }
}

std::string DynamicAssetsManager::getCurrentResourcesInfoOffline() const {
    std::vector<std::string> pairs;
    for (auto& [gameId, group] : listNameDic) pairs.push_back(gameId + ";" + group.version);
    return base::join(pairs, "#");
}

void DynamicAssetsManager::dispose() {
    ++run;
    std::erase_if(gameAtlasResourceDict, [](auto& each) { return each.first != "0"; });
    loading.clear();
    downloads.clear();
    retry.stop();
    patience.stop();
}

} // namespace ui
