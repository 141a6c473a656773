#pragma once
#include "menu/MenuHost.h"
#include "menu/rewards/MissionItem.h"
#include "stage/Skeleton.h"
#include "ui/PanelGameInfo.h"
#include "ui/Popup.h"

namespace menu {

// The player's missions in each game. What he receives there is the club's to decide.
class CompoUserMission : public ui::Popup {
public:
    explicit CompoUserMission(MenuHost& host);
    void show();
    void putAway() override;
    void pauseAnimation() override { setMoving(false); }
    void resumeAnimation() override { setMoving(true); }

    base::Call<> onBalance; // it has changed

private:
    void load(std::string_view request, std::vector<std::string> values,
              void (CompoUserMission::*show)(const Json&));
    void showGames(const Json& answer);
    void choose(int place);
    void loadMissions();
    void showMissions(const Json& answer);
    void receive(MissionItem* item);
    void received(MissionItem* item, const Json& answer);
    void onNothing(MissionItem* item, const std::string& reason);
    void clear();
    void setMoving(bool moves);

    MenuHost& host;
    std::vector<std::string> games; // their ids
    std::size_t game = 0;           // the place of the chosen one
    Ref<ui::PanelGameInfo> panelGameInfo;
    Ref<stage::Sprite> containerMission;
    Ref<ui::IOSScrollArea> scrollMissionInfo;
    Ref<stage::Skeleton> effectLight, gift;
    Ref<ui::EmptyNote> note;
};

} // namespace menu
