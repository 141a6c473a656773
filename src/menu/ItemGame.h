#pragma once
#include "base/Timer.h"
#include "device/Http.h"
#include "net/Message.h"
#include "stage/Clip.h"
#include "stage/Picture.h"
#include "stage/Skeleton.h"
#include "ui/ZVSprite.h"

namespace menu {

using net::Json;
using stage::Ref;

// The icon of a game in the menu's grid: a picture or a looping animation, fetched once and then kept on the
// device, or one that ships with the program. Until the former is there the latter shows, or the game's name
// on a plate. A locked one is dim, says when it opens, and shakes its lock.
class ItemGame : public ui::ZVSprite {
public:
    static constexpr float MAX_WIDTH = 236, MAX_HEIGHT = 208;

    // An entry of the game list: gameId, imagePath, rowspan, animation, and what shows in its picture's
    // place: standIn, a picture that ships, and name.
    void ParseData(const Json& entry);
    int gameId = 0;
    int rowSpan = 1;
    bool isLock = false;

    void playAnimation();
    void pauseAnimation();
    // {GameId, Enable, Text}
    void updateLockStatus(const Json& lock);

    base::Call<int> onTap; // an icon that isn't locked

private:
    bool showStill(const std::string& address, const std::string& file);
    void download(const std::string& address, const std::string& file, base::Call<> done);
    bool showPicture(const std::string& file);
    void showLock();
    bool showAnimation(const std::string& address, const std::string& png);
    bool showPackaged(const std::string& path);
    void showName(const std::string& text);
    void clear();
    void onPress();

    Ref<stage::Sprite> box = addNew<stage::Sprite>("box");
    Ref<stage::Clip> lock = addNew<stage::Clip>("lock", "LockGameMC");
    Ref<stage::Skeleton> animation;
    Ref<stage::Picture> picture, dimPicture; // the second once it has been locked
    Ref<stage::Sprite> plate;                // with the name
    std::string pictureFile;
    std::vector<device::Http::Handle> loading;
    bool isAutoPlay = false;
    base::Timer effect{std::chrono::seconds(3), {}, 1};
};

} // namespace menu
