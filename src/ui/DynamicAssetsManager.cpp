#include "ui/DynamicAssetsManager.h"
#include "base/Package.h"
#include "base/Text.h"
#include "device/Device.h"
#include "device/Files.h"
#include <nlohmann/json.hpp>

namespace ui {

using namespace std::chrono_literals;

namespace {

DynamicAssetsManager* theManager = nullptr;
constexpr auto patience = 200s;
constexpr int mostRefusals = 3;

std::string fileName(const std::string& address) {
    std::string name = address.substr(address.find_last_of("/\\") + 1);
    return name.substr(0, name.find_first_of("?#"));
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

void DynamicAssetsManager::loadPackaged(const std::string& newLanguage, base::Call<> done) {
    packagedPath = base::packaged("atlas/" + newLanguage + "/0/atlasGeneral");
    TextureAtlas::load(packagedPath,
                       {this,
                        [this, done](Ref<TextureAtlas> atlas) {
                            packagedAtlas = atlas;
                            if (atlas) gameAtlasResourceDict["0"].emplace_back("atlasGeneral", atlas);
                            done();
                        }},
                       true);
}

void DynamicAssetsManager::initialize(const std::string& newLanguage, const Json& resources,
                                      const std::string& newBase, const Json& icons) {
    language = newLanguage;
    if (packagedAtlas) gameAtlasResourceDict.erase("0"); // it comes as configured
    baseAddress = newBase;
    listNameDic.clear();
    downloads.clear();
    failures.clear();
    retry.stop();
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
    waitingSince = base::Loop::current().now();
    asked = false;
    downloads.start();
}

void DynamicAssetsManager::listIcon(const Json& icon) {
    std::string address = base::text(icon, "imagePath");
    if (!address.starts_with("http://") && !address.starts_with("https://")) return;
    bool animated = base::flag(icon, "animation");
    std::string stem = address.substr(0, address.rfind('.'));
    for (std::string ending :
         animated ? std::vector<std::string>{".png", ".json", ".atlas"} : std::vector<std::string>{""}) {
        std::string path = iconPath(language, address, ending);
        if (path.empty() || device::fileExists(path) || downloads.find(path)) continue;
        std::string source = ending.empty() || ending == ".png" ? address : stem + ending;
        downloads.append({.name = path, .address = source});
    }
}

void DynamicAssetsManager::listResource(const std::string& gameId, const Json& entry) {
    Group group{base::text(entry, "Version"), {}};
    std::string stored = host.isNoNetwork() ? host.storedVersion(gameId) : "";
    if (!stored.empty()) group.version = stored;
    if (!base::isPlainName(group.version)) return;
    for (auto& file : base::split(base::text(entry, "Resource"), ",")) {
        if (!base::isPlainName(file)) continue;
        std::string name = file.substr(0, file.find('.')), path = folder(group.version) + file;
        if (std::find(group.names.begin(), group.names.end(), name) == group.names.end())
            group.names.push_back(name);
        if (host.isNoNetwork() || baseAddress.empty() || device::fileExists(path) || downloads.find(path))
            continue;
        downloads.append(
            {.name = path, .address = baseAddress + language + "/" + group.version + "/" + file});
    }
    listNameDic[gameId].push_back(std::move(group));
}

void DynamicAssetsManager::onItem(const device::Downloads::Item& item) {
    device::writeFile(item.name, item.bytes);
    if (asked || base::Loop::current().now() - waitingSince < patience) return;
    asked = true;
    host.askToWait({this, [this] {
                        waitingSince = base::Loop::current().now();
                        asked = false;
                    }});
}

void DynamicAssetsManager::onError(const device::Downloads::Item& item, const device::HttpAnswer& answer) {
    device::Downloads::Item again = item;
    again.bytes.clear();
    downloads.remove(item.name);
    // What a server refuses again and again it doesn't have.
    bool refused = answer.status >= 400 && answer.status < 500;
    if (refused && ++failures[item.address] >= mostRefusals) return downloads.resume();
    downloads.append(again);
    if (refused) return downloads.resume();
    host.showLoadError(device::isConnected());
    retry.restart();
}

void DynamicAssetsManager::onRetryConnect() {
    if (!device::isConnected()) return;
    retry.stop();
    downloads.resume();
}

void DynamicAssetsManager::completeDownLoadResource() {
    host.stopUpdateRatioProgressBar();
    downloads.clear();
    loadResourceByGameID("0");
}

const DynamicAssetsManager::Atlases& DynamicAssetsManager::atlases(const std::string& gameId) {
    static const Atlases none;
    if (!theManager) return none;
    auto found = theManager->gameAtlasResourceDict.find(gameId);
    return found == theManager->gameAtlasResourceDict.end() ? none : found->second;
}

void DynamicAssetsManager::loadResourceByGameID(const std::string& gameId) {
    if (loading.contains(gameId)) return; // its end answers this request too
    if (gameAtlasResourceDict.contains(gameId) || !listNameDic.contains(gameId)) return finish(gameId);
    gameAtlasResourceDict[gameId];
    int count = 0;
    for (auto& group : listNameDic[gameId]) count += static_cast<int>(group.names.size());
    if (count == 0) return finish(gameId);
    loading[gameId] = count;
    for (auto& group : listNameDic[gameId]) {
        for (auto& name : group.names) loadAtlas(gameId, name, folder(group.version) + name);
    }
}

// From the cache or, where that has none or a broken one, from the package.
void DynamicAssetsManager::loadAtlas(const std::string& gameId, const std::string& name,
                                     const std::string& cached) {
    std::string packaged = base::packaged("atlas/" + language + "/" + gameId + "/" + name);
    bool isCached = cached != packaged && device::fileExists(cached + ".png");
    base::Call<Ref<TextureAtlas>> take{
        this, [this, gameId, name, isCached, cached, packaged, begun = run](Ref<TextureAtlas> atlas) {
            if (begun != run) return;
            if (!atlas && isCached) {
                // Fetched anew at the next start.
                for (auto ending : {".png", ".xml", ".fnt"}) device::removeFile(cached + ending);
                return loadAtlas(gameId, name, packaged);
            }
            if (atlas) gameAtlasResourceDict[gameId].emplace_back(name, atlas);
            if (--loading[gameId] == 0) finish(gameId);
        }};
    if (packagedAtlas && !isCached && packaged == packagedPath) {
        base::Loop::current().after(0us, {this, [take, atlas = packagedAtlas] { take(atlas); }});
    } else {
        // The shared ones have a hundred textures of which few show at a time.
        TextureAtlas::load(isCached ? cached : packaged, take, gameId == "0");
    }
}

void DynamicAssetsManager::finish(const std::string& gameId) {
    loading.erase(gameId);
    if (gameId == "0") packagedAtlas = nullptr;
    gameId == "0" ? host.onInitializeResourceComplete() : host.finishLoadResources();
}

std::string DynamicAssetsManager::getCurrentResourcesInfoOffline() const {
    std::vector<std::string> pairs;
    for (auto& [gameId, groups] : listNameDic) pairs.push_back(gameId + ";" + groups.front().version);
    return base::join(pairs, "#");
}

void DynamicAssetsManager::dispose() {
    ++run;
    gameAtlasResourceDict.clear();
    loading.clear();
    downloads.clear();
}

} // namespace ui
