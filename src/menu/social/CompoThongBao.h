#pragma once
#include "menu/MenuHost.h"
#include "menu/social/CardList.h"
#include "menu/social/ItemMessageDetaiNew.h"
#include "ui/ClipButton.h"
#include "ui/Popup.h"
#include "ui/TabBar.h"
#include "ui/WebViewController.h"

namespace menu {

// The inbox ("thông báo"): the club's events and notices, whose articles are pages of the web, and what has
// been written to the player.
class CompoThongBao : public ui::Popup {
public:
    explicit CompoThongBao(MenuHost& host);

    enum Tab { EVENTS, NOTICES, MESSAGES };
    void show(Tab tab);
    void hide() override;
    void putAway() override;
    bool handleBack() override; // from an article or a message to its list
    void pauseAnimation() override;
    void resumeAnimation() override;

    base::Call<> onRead; // the messages are open: their badge may go

private:
    void choose(Tab tab);
    void load(std::string_view request, std::vector<std::string> values, base::Call<const Json&> onAnswer);
    void onArticles(const Json& answer);
    void onMessages(const Json& answer);
    void fill(std::vector<Ref<stage::Sprite>> rows);
    void openArticle(const std::string& url);
    void openMessage(const std::string& id);
    void showDetailMessage(Json message);
    std::string age(const Json& entry) const;
    void showOpen(bool isOpen);
    void onCommand(const ui::WebCommand& command);

    MenuHost& host;
    Ref<ui::TabBar> tabs;
    Tab itemSelected = EVENTS;
    Ref<CardList> list;
    Ref<ItemMessageDetaiNew> detail;
    Ref<ui::ClipButton> backInfo_btn;
    struct Message {
        std::string id, title, from, cdate;
    };
    std::vector<Message> messages; // of the last answer: a detail may only have the text
};

} // namespace menu
