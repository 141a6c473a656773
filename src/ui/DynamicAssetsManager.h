#pragma once
#include "base/Json.h"
#include "base/Timer.h"
#include "device/Downloads.h"
#include "ui/TextureAtlas.h"
#include <set>

namespace ui {

using base::Json;
using namespace std::chrono_literals;

// What the loading of art tells and asks the program's root.
class ResourceHost {
public:
    virtual ~ResourceHost() = default;
    virtual bool isNoNetwork() const = 0;
    // The stored version of a group of files, from the last start that had a network; empty: none.
    virtual std::string storedVersion(const std::string& gameId) const = 0;
    virtual void initProgressBar() = 0;
    virtual void updateRatioProgressBar(double percent) = 0;
    virtual void stopUpdateRatioProgressBar() = 0;
    // A download fails, the first of several: the server can't be reached, or doesn't answer as it should.
    virtual void showLoadError(bool isAnswered) = 0;
    // Asks whether to wait on. No ends the program.
    virtual void askToWait(base::Call<> wait) = 0;
    virtual void onInitializeResourceComplete() = 0;
    // The art of the game that was asked for last is there, as far as it can be had.
    virtual void finishLoadResources() = 0;
};

// Brings the server's art onto the device, and the atlases of each game into memory. What can't be had at the
// start is fetched behind the scenes; until then it is as it was at the last one or, where the device's cache
// lacks it, as it ships with the program; so do textures that the server's art lacks. A version stands in the
// path of its files, so a new one is fetched, and an old one never again.
class DynamicAssetsManager : public base::Tied {
public:
    explicit DynamicAssetsManager(ResourceHost& host);
    ~DynamicAssetsManager();
    static DynamicAssetsManager& current();

    // The shared art as it ships with the program, for what shows before anything is configured.
    void loadPackaged(const std::string& language);
    // Downloads what is missing, then loads the shared art. The list is the API configuration's
    // `DynamicListResource`, the icons are entries with `imagePath` and `animation`.
    void initialize(const std::string& language, const Json& resources, const std::string& baseAddress,
                    const Json& icons);
    void loadResourceByGameID(const std::string& gameId);
    // Whether art has come since the start: what is built from now on has it. Pictures that show stay.
    bool takeLate();
    // "0;1.0#40;1.0", to be stored for starts without a network.
    std::string getCurrentResourcesInfoOffline() const;
    // Forgets the atlases of all games, as before a change of language. Pictures that show stay, and the
    // shared art until it comes in the next language: a notice may need its buttons.
    void dispose();

    using Atlases = std::map<std::string, Ref<TextureAtlas>>;
    // None before there is a manager.
    static const Atlases& atlases(const std::string& gameId);

    // Where the files of a version lie on the device, and the icons of the game list.
    std::string folder(const std::string& version) const;
    static std::string iconPath(const std::string& language, const std::string& address,
                                const std::string& ending = "");
    // The files of an animated icon lie beside its picture.
    static std::string iconAddress(const std::string& picture, const std::string& ending);
    // A hotspot answers with a page of its own, whatever was asked for, until somebody has signed in there.
    static bool isArt(const std::string& file, const std::string& bytes);

private:
    struct Group {
        std::string version;                        // the first one, where several are listed
        std::map<std::string, std::string> atlases; // by name, where each lies on the device, without ending
    };
    struct Place {
        std::string cached, packaged; // without ending
    };
    using File = device::Downloads::Item; // its name is where it belongs on the device
    void listResource(const std::string& gameId, const Json& entry);
    void listIcon(const Json& icon);
    void removeOldIcons() const;
    void want(const std::string& path, const std::string& address);
    void giveUp(const std::string& path);
    void fetchMissing(device::Downloads& line) const;
    void keep(const File& file);
    void onItem(const File& file);
    void onError(const File& file, const device::HttpAnswer& answer);
    void askToWait();
    void completeDownLoadResource();
    void keepOldVersions();
    void clearDownloads();
    bool isCached(const Group& group) const;
    void fetchLate();
    void onLateEnd();
    std::map<std::string, Place> placesOf(const std::string& gameId) const;
    std::string packagedFolder(const std::string& gameId) const;
    void loadAtlases(const std::string& gameId, base::Call<const Atlases&> done);
    void loadAtlas(const Place& place, bool isShared, base::Call<Ref<TextureAtlas>> done);
    void finish(const std::string& gameId);

    ResourceHost& host;
    std::string language = "vi", baseAddress;
    std::vector<File> files;                          // all that the server should have
    std::map<std::string, Group> listed, listNameDic; // as configured, and as they are used
    std::map<std::string, Atlases> gameAtlasResourceDict;
    Atlases lateShared;              // the shared art with what has come since the start, until takeLate()
    std::string packagedPath;        // of the atlas that loadPackaged() has loaded
    Ref<TextureAtlas> packagedAtlas; // until those that are configured are there
    std::set<std::string> loading;
    std::string gameIdLoading; // asked for last
    int run = 0;               // what was begun before the last dispose() no longer counts
    device::Downloads downloads, late;
    int tries = 0;  // of the file that is fetched now
    int failed = 0; // files in a row that couldn't be had
    bool isErrorShown = false;
    base::Timer retry{1s, &downloads, &device::Downloads::resume, 1};
    base::Timer patience{200s, this, &DynamicAssetsManager::askToWait, 1};
    base::Timer again{0us, this, &DynamicAssetsManager::fetchLate, 1}; // what is missing, ever more seldom
};

} // namespace ui
