#include "ui/DynamicAssetsManager.h"
#include "base/Md5.h"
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
constexpr base::Time firstPause = 5s, longestPause = 5min; // between tries behind the scenes

std::string fileName(const std::string& address) {
    std::string path = address.substr(0, address.find_first_of("?#"));
    return path.substr(path.find_last_of("/\\") + 1);
}

// Atlases are looked up by a part of their name: a server may have put more around it. Fonts go by the whole.
bool standsFor(const std::string& name, const std::string& packaged) {
    return TextureAtlas::isFont(packaged) ? name == packaged : name.find(packaged) != std::string::npos;
}

bool isWhole(const std::string& atlas) {
    return device::fileExists(atlas + ".png") &&
           device::fileExists(atlas + TextureAtlas::descriptionOf(atlas));
}

// The server is well, and hasn't got it. (408 and 429 say that it is asked too slowly or too often.)
bool isMissing(const device::HttpAnswer& answer) {
    return answer.status >= 400 && answer.status < 500 && answer.status != 408 && answer.status != 429;
}

} // namespace

DynamicAssetsManager::DynamicAssetsManager(ResourceHost& host) : host(host) {
    theManager = this;
    downloads.onItem = {this, &DynamicAssetsManager::onItem};
    downloads.onError = {this, &DynamicAssetsManager::onError};
    downloads.onEnd = {this, &DynamicAssetsManager::completeDownLoadResource};
    downloads.onProgress = {this, [this](double share) { this->host.updateRatioProgressBar(share * 100); }};
    late.onItem = {this, &DynamicAssetsManager::keep};
    late.onError = {this, [this](const File& file, const device::HttpAnswer& answer) {
                        if (isMissing(answer)) giveUp(file.name);
                        late.remove(file.name);
                        late.resume();
                    }};
    late.onEnd = {this, &DynamicAssetsManager::onLateEnd};
    downloads.isSound = late.isSound = [](const File& file) { return isArt(file.name, file.bytes); };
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
    // A club may call each game's "icon.png", in a folder for each, and a new one "icon.png?v=2".
    return device::cacheFolder() + "/" + language + "/icons/" + base::md5(address) + ending;
}

bool DynamicAssetsManager::isArt(const std::string& file, const std::string& bytes) {
    std::size_t first = bytes.find_first_not_of(" \t\r\n\xEF\xBB\xBF");
    if (first == std::string::npos) return false;
    if (bytes[first] != '<') return !file.ends_with(".xml");
    return std::ranges::any_of(std::array{"<TextureAtlas", "<SubTexture", "<char"}, // the latter in fonts
                               [&](auto element) { return bytes.find(element) != std::string::npos; });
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
    files.clear();
    clearDownloads();
    tries = failed = 0;
    isErrorShown = false;
    // Without a network nothing is fetched: what neither the cache nor the package holds is left out.
    if (icons.is_array() && !host.isNoNetwork()) {
        for (auto& icon : icons) listIcon(icon);
        removeOldIcons();
    }
    if (resources.is_array()) {
        for (auto& entry : resources) {
            for (auto& files : base::listOf(entry, "Data")) listResource(base::text(entry, "ID"), files);
        }
    }
    listed = listNameDic;
    fetchMissing(downloads);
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
         animated ? std::vector<std::string>{".png", ".json", ".atlas"} : std::vector<std::string>{""})
        want(iconPath(language, address, ending), iconAddress(address, ending));
}

// The menu fetches some that aren't listed here. They come again.
void DynamicAssetsManager::removeOldIcons() const {
    std::error_code missing;
    auto recent = std::filesystem::file_time_type::clock::now() - std::chrono::days(30);
    for (auto& icon : device::filesBelow(folder("icons"))) {
        bool isListed = std::ranges::find(files, icon, &File::name) != files.end();
        if (!isListed && std::filesystem::last_write_time(icon, missing) < recent) device::removeFile(icon);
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
        if (!host.isNoNetwork() && !baseAddress.empty())
            want(path, baseAddress + language + "/" + version + "/" + file);
    }
}

void DynamicAssetsManager::want(const std::string& path, const std::string& address) {
    if (std::ranges::find(files, path, &File::name) == files.end()) files.push_back({path, address});
}

void DynamicAssetsManager::fetchMissing(device::Downloads& line) const {
    for (auto& file : files) {
        if (!device::fileExists(file.name)) line.append(file);
    }
}

// It isn't asked for again in this run.
void DynamicAssetsManager::giveUp(const std::string& path) {
    std::erase_if(files, [&](auto& each) { return each.name == path; });
}

void DynamicAssetsManager::keep(const File& file) { device::writeFile(file.name, file.bytes); }

void DynamicAssetsManager::onItem(const File& file) {
    tries = failed = 0;
    keep(file);
}

// A file has three tries, but one where the server says that it hasn't got it: each keeps the start waiting.
// After two that can't be had, the others aren't waited for. A page in its place may be a hotspot's, or the
// server's own about what it lacks: it is tried again behind the scenes.
void DynamicAssetsManager::onError(const File& file, const device::HttpAnswer& answer) {
    if (answer.isGood()) {
        tries = 0;
        downloads.remove(file.name);
        return downloads.resume();
    }
    if (!isMissing(answer) && !std::exchange(isErrorShown, true)) host.showLoadError(answer.status != 0);
    if (!isMissing(answer) && ++tries < mostTries) return retry.restart();
    tries = 0;
    failed = isMissing(answer) ? 0 : failed + 1;
    if (failed == mostFailed) return completeDownLoadResource();
    if (isMissing(answer)) giveUp(file.name);
    downloads.remove(file.name);
    downloads.resume();
}

void DynamicAssetsManager::askToWait() {
    host.askToWait({this, [this] { patience.restart(); }});
}

void DynamicAssetsManager::completeDownLoadResource() {
    host.stopUpdateRatioProgressBar();
    clearDownloads();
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
    return std::ranges::all_of(group.atlases, [](auto& each) { return isWhole(each.second); });
}

// --- Behind the scenes.

void DynamicAssetsManager::fetchLate() {
    fetchMissing(late);
    if (late.count() == 0) return;
    again.period = std::min(again.period * 2, longestPause);
    late.start();
}

// Each has been tried once.
void DynamicAssetsManager::onLateEnd() {
    bool hasCome = late.count() > 0;
    late.clear();
    again.restart();
    if (!hasCome) return;
    device::afterWriting({this, [this, begun = run] {
                              if (begun != run) return;
                              listNameDic = listed;
                              keepOldVersions();
                              loadAtlases("0", {this, [this](const Atlases& come) { lateShared = come; }});
                          }});
}

bool DynamicAssetsManager::takeLate() {
    if (lateShared.empty()) return false;
    gameAtlasResourceDict.clear(); // those of games are read again when they are wanted
    gameAtlasResourceDict["0"] = std::exchange(lateShared, {});
    return true;
}

// --- From the device into memory.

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
    loading.insert(gameId);
    loadAtlases(gameId, {this, [this, gameId](const Atlases& come) {
                             gameAtlasResourceDict[gameId] = come;
                             loading.erase(gameId);
                             finish(gameId);
                         }});
}

void DynamicAssetsManager::loadAtlases(const std::string& gameId, base::Call<const Atlases&> done) {
    struct Load {
        std::size_t missing = 0;
        Atlases come = {};
    };
    auto places = placesOf(gameId);
    if (places.empty()) return done({});
    auto load = std::make_shared<Load>(Load{places.size()});
    for (auto& [name, place] : places) {
        // The shared ones have a hundred textures of which few show at a time.
        loadAtlas(place, gameId == "0", {this, [load, name, done](Ref<TextureAtlas> atlas) {
                                             if (atlas) load->come[name] = atlas;
                                             if (--load->missing == 0) done(load->come);
                                         }});
    }
}

// Those that are configured, and what only the package has.
std::map<std::string, DynamicAssetsManager::Place>
DynamicAssetsManager::placesOf(const std::string& gameId) const {
    std::map<std::string, Place> places, packaged;
    const std::string folder = packagedFolder(gameId);
    if (auto group = listNameDic.find(gameId); group != listNameDic.end()) {
        for (auto& [name, path] : group->second.atlases) places[name] = {path, folder + name};
    }
    std::error_code missing;
    for (auto& file : std::filesystem::directory_iterator(folder, missing)) {
        if (file.path().extension() != ".pixels") continue;
        std::string name = file.path().stem();
        auto theirs = std::ranges::find_if(places, [&](auto& each) { return standsFor(each.first, name); });
        (theirs == places.end() ? packaged[name] : theirs->second).packaged = folder + name;
    }
    places.merge(packaged);
    return places;
}

// A language that a server has added is English here.
std::string DynamicAssetsManager::packagedFolder(const std::string& gameId) const {
    std::string folder = base::packaged("atlas/" + language);
    if (!std::filesystem::exists(folder)) folder = base::packaged("atlas/en");
    return folder + "/" + gameId + "/";
}

// From the cache, with the package behind it, or where that has none or a broken one, from the package.
void DynamicAssetsManager::loadAtlas(const Place& place, bool isShared, base::Call<Ref<TextureAtlas>> done) {
    bool isCached = isWhole(place.cached);
    base::Call<Ref<TextureAtlas>> take{
        this, [this, place, isShared, done, isCached, begun = run](Ref<TextureAtlas> atlas) {
            if (begun != run) return;
            if (atlas || !isCached) return done(atlas);
            // Fetched anew at the next start.
            for (auto ending : {".png", ".xml", ".fnt", ".pixels"}) {
                device::removeFile(place.cached + ending);
                giveUp(place.cached + ending);
            }
            loadAtlas({"", place.packaged}, isShared, done);
        }};
    if (packagedAtlas && !isCached && place.packaged == packagedPath) {
        base::Loop::current().after(0us, {this, [take, atlas = packagedAtlas] { take(atlas); }});
    } else {
        TextureAtlas::load(isCached ? place.cached : place.packaged, take, isShared,
                           isCached ? place.packaged : "");
    }
}

void DynamicAssetsManager::finish(const std::string& gameId) {
    if (gameId == "0") {
        packagedAtlas = nullptr;
        host.onInitializeResourceComplete();
        again.restart(firstPause);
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
    lateShared.clear();
    clearDownloads();
}

void DynamicAssetsManager::clearDownloads() {
    for (auto line : {&downloads, &late}) line->clear();
    for (auto timer : {&retry, &patience, &again}) timer->stop();
}

} // namespace ui
