#pragma once
#include "base/Timer.h"
#include "menu/MenuHost.h"
#include "shell/InfoStoredOnClientManager.h"
#include "stage/Clip.h"
#include "stage/Skeleton.h"
#include "stage/Text.h"

namespace menu {

using stage::Ref;
using namespace std::chrono_literals;

// The box at the top of the menu that pays coins for seeing an ad. The club says how long the player has to
// wait for the next one; the device keeps that, and a phone reminds him. Then the box dances until it is
// tapped.
class GiftAds : public ui::ZVSprite {
public:
    explicit GiftAds(MenuHost& host);

    int sessionID = 0, adsType = 0; // of the next ad

    // What waits on the device, else what the club says.
    void checkOpenGiftBox();
    // The time that has passed while nobody used the program counts.
    void catchUp();
    // An ad was seen: the coins are fetched, at the second try if need be. A rewarded one that was closed
    // early gives nothing.
    void reloadWattingGift(int logID, double rewardAmount);
    void pauseAnimation();
    void resumeAnimation();

    base::Call<> onCoin; // the player has them

private:
    enum State { idle, waiting, ready, claiming, opening };
    void enter(State next);
    bool readStored();
    void askServer();
    void takeOffer(const base::Json& data);
    void startCountDown(std::int64_t date);
    void remind(std::int64_t date);
    void showTime();
    void claimCoins();
    void onReceived(const base::Json& answer);
    void onOpened();
    void lose(); // no answer came
    void refuse(const std::string& reason);

    MenuHost& host;
    State state = idle;
    Ref<stage::Clip> icon = addNew<stage::Clip>("icon", "GiftAdsPanel");
    Ref<stage::Skeleton> box, open;
    Ref<stage::Sprite> reward = addNew<stage::Sprite>("reward");
    Ref<stage::Text> txtReward;
    base::Time readyAt{0};
    double rewardCoin = 0, rewardAmount = 0; // of the next ad by the club, of this one by the service
    std::shared_ptr<const base::Json> offer; // the next one, until the box has opened
    struct Seen {
        int logID = 0;
        std::string watcher = "";
        int tries = 0;
    } seen;
    std::optional<shell::WebServiceControler> claim;
    base::Timer timer{1s, this, &GiftAds::showTime};
    base::Timer patience{15s, this, &GiftAds::lose, 1};
};

} // namespace menu
