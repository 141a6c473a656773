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
// device, or one that ships with the program. A locked one is dim, says when it opens, and shakes its lock.
class ItemGame : public ui::ZVSprite {
public:
    static constexpr float MAX_WIDTH = 236, MAX_HEIGHT = 208;

    // An entry of the game list: gameId, imagePath, rowspan, animation.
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
    void showStill(const std::string& address, const std::string& file);
    void download(const std::string& address, const std::string& file, base::Call<> done);
    bool showPicture(const std::string& file);
    void showLock();
    void showAnimation(const std::string& address, const std::string& png);
    void onPress();

    Ref<stage::Sprite> box = addNew<stage::Sprite>("box");
    Ref<stage::Clip> lock = addNew<stage::Clip>("lock", "LockGameMC");
    Ref<stage::Skeleton> animation;
    Ref<stage::Picture> picture, dimPicture; // the second once it has been locked
    std::string pictureFile;
    std::vector<device::Http::Handle> loading;
    bool isAutoPlay = false;
    base::Timer effect{std::chrono::seconds(3), {}, 1};
};

} // namespace menu
