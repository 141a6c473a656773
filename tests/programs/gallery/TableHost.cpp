/*
 * Shows the parts of a card table in three untitled sections: the seats, the bars and the dialogs.
 * Each is a sprite that makes its components while it is constructed and fills them with fixed
 * sample values, so no game runs behind them. Bars joins its components by callbacks and by
 * session events that it listens to on itself, while Dialogs opens one component for each button.
 * Part of the texts come from the Global instance, which must have its configuration before these
 * are made.
 */
#include "base/Package.h"
#include "gallery/Gallery.h"
#include "games/betting/CompoTransferMoney.h"
#include "games/lieng/CompoMatchResult.h"
#include "games/tienlen/CompoLuatTienLen.h"
#include "games/xito/CompoTransferMaxTay.h"
#include "table/bars/CompoBottomBarInGame.h"
#include "table/bars/CompoChat.h"
#include "table/bars/CompoHeaderBarInGame.h"
#include "table/bars/Notice_MC.h"
#include "table/bars/PopupEmotion.h"
#include "table/bars/Star_mc.h"
#include "table/dialogs/CompoBetDialogM.h"
#include "table/dialogs/CompoInputPassword.h"
#include "table/dialogs/CompoMatchResult.h"
#include "table/dialogs/CompoPUBInGame.h"
#include "table/dialogs/CompoReceiveInviteJoinBoard.h"
#include "table/dialogs/CompoSettingM.h"
#include "table/dialogs/StandUpPopUpMC.h"
#include "table/lobby/PopupUserInBoard.h"
#include "table/seat/CompoUserInfoPlay.h"
#include "ui/TextureButton.h"
#include <fstream>
#include <nlohmann/json.hpp>

namespace gallery {

using namespace stage;
using session::Global;
using table::CompoTooltipChat;
using table::CompoUserInfoPlay;

namespace {

// Twelve seats, each in another state. A tap on the cloth plays what passes by: coins, emotions, shakes.
class Seats : public Sprite {
public:
    explicit Seats(const std::string& greeting) {
        addNew<Clip>("cloth", "GreenBoard");
        const char* names[]{
            "An",   "Bình", "Nguyễn Thị Thanh Hương", "Dũng", "Giang", "Hà", "Khôi", "Lan", "Minh", "Ngọc",
            "Phúc", "Quân"};
        // Runs over the twelve names above, so both numbers must change together. Several setters
        // single out one index, to show a special state beside ordinary ones.
        for (int i = 0; i < 12; ++i) {
            auto seat = addNew<CompoUserInfoPlay>("seat" + std::to_string(i));
            seat->UserId = 111111 * (i + 1);
            // Six seats a row: seat 7 has column 1 and row 1, and so stands at 260, 450.
            seat->place(60 + 200 * static_cast<float>(i % 6), 150 + 300 * static_cast<float>(i / 6));
            seat->setNickName(names[i]);
            seat->setAvatar("");
            // Seat 1 gets twelve digits, to try the width of the field. The literal 2480500.0
            // makes the division one of doubles, so that seat 2 gets about 826833.33 and a
            // fraction reaches setCoin().
            seat->setCoin(i == 1 ? 123456789012 : 2480500.0 / (i + 1));
            seat->setLevel(i * 5 + 3);
            seat->setIsOwner(i == 0);
            // Seat 3 gets 0, the others count from 1.
            seat->setNoPlayer(i == 3 ? 0 : i + 1);
            seats.push_back(seat);
        }
        seats[0]->StartClock(20);
        seats[1]->StartClock(6, false);
        // Seats 4 to 7 show ranks 1 to 4.
        for (int i = 0; i < 4; ++i) seats[static_cast<std::size_t>(i) + 4]->showRankEffect(i + 1);
        seats[8]->showWinSamLoc();
        // An hour, here and for the chats below, keeps on show what would otherwise pass before
        // one has looked at it.
        seats[9]->ShowFunnyEmotion("7.png", 1h);
        int orients[]{CompoTooltipChat::TOP_RIGHT, CompoTooltipChat::TOP_LEFT, CompoTooltipChat::BOTTOM_LEFT,
                      CompoTooltipChat::BOTTOM_RIGHT};
        // Paired by index with orients, one seat for each direction of the tooltip. Odd positions
        // say the greeting and even ones "OK", so seats 11 and 2 get the long text.
        std::size_t speakers[]{0, 11, 10, 2};
        for (int i = 0; i < 4; ++i) {
            seats[speakers[i]]->setTooltipChatPosition(orients[i]);
            seats[speakers[i]]->AppendChat(i % 2 ? greeting : "OK", 1h);
        }
        // Seat 0 has "OK" already, so this makes a second and a third remark in one tooltip. The
        // last one mixes markup with a bare ampersand.
        seats[0]->AppendChat(greeting, 1h);
        seats[0]->AppendChat("<b>3</b> & 4", 1h);
        // One tap runs the effect on all seats at once: those with an even index gain 40000, the
        // others lose 12000.
        on(Pointer::click, this, [this] {
            for (std::size_t i = 0; i < seats.size(); ++i) seats[i]->showEffectCoin(i % 2 ? -12000 : 40000);
        });
    }

private:
    std::vector<Ref<CompoUserInfoPlay>> seats;
};

// The bars of a table, as they lie over a game.
class Bars : public Sprite {
public:
    // The components exist before this body runs, as their member initializers add them. The body
    // only lays them out, fills them and connects them.
    explicit Bars(const std::string& greeting) : greeting(greeting) {
        // Goes in at index 0 because the components are children already, and a board added at the
        // end would cover them.
        add(make<Clip>("BlueBoard"), 0);
        auto& global = Global::getInstance();
        header->place(screenWidth - 12, 12);
        header->SetBoardID(global.configured("lbRoomBinhDan"));
        header->SetMatchID("48213");
        header->SetBetCoin("5,000");
        header->SetTimeOut("20");
        bar->reset(false);
        bar->showSound(true);
        bar->SetCoin(2480500);
        bar->onChat = [this] { chat->Show(); };
        // Offers thirty names, "1.png" to "30.png", along with the remarks. They are put together
        // anew at each opening.
        bar->onEmotion = [this] {
            std::vector<std::string> names;
            for (int i = 1; i <= 30; ++i) names.push_back(std::to_string(i) + ".png");
            emotions->Show(names, Global::getInstance().listBuzzText);
        };
        bar->onResult = [this] { says(); };
        // Restarts the clock at each tap, which gives a way to see it run again.
        bar->onSettings = [this] { bar->StartClock(20); };
        star->visible = true;
        star->place(560, 400);
        star->setCoinForToolTip(1250);
        // Gives the wanted state straight back to the star, as there is no game here to confirm
        // it.
        star->sendActiveStar = [this](bool on) { star->setActive(on); };
        bringToFront(chat);
        bringToFront(emotions);
        // Listens on the whole sprite and not on one component, so it does not matter which child
        // sends the event. The cast relies on this name being used only with SendChatEvent.
        on(session::SendChatEvent::SEND_MESCHAT_PRIVATE, this, [this](base::Event& event) {
            bar->appendChat(static_cast<session::SendChatEvent&>(event).data.Msg);
        });
        // A group stands for a list of texts, so one event can add several lines to the chat. The
        // number is used directly as an index and must be one that the list has.
        on(session::BuzzEvent::BUZZ, this, [this](base::Event& event) {
            auto group = static_cast<std::size_t>(static_cast<session::BuzzEvent&>(event).data.group);
            for (auto& text : Global::getInstance().listBuzzTextAll[group]) bar->appendChat(text);
        });
        on(session::EmotionListEvent::USE_EMOTION, this, [this](base::Event& event) {
            bar->playEmotion(static_cast<session::EmotionListEvent&>(event).data.fileName);
        });
    }

private:
    // Hands over three notices one right after another, to show what the component does when they
    // pile up, and then one of the other kind for an hour.
    void says() {
        notices->Notice(Global::getInstance().configured("DontHaveEnoughPlayerMessage"));
        notices->Notice(greeting);
        notices->Notice(Global::getInstance().configured("StandUpMessage"));
        notices->NoticeTLMN(greeting, 1h);
        bar->appendChat(greeting);
    }

    // A copy, since says() runs on a tap, long after the constructor's argument is gone.
    std::string greeting;
    // The order of these lines is the order of the children: the header is the first, and the
    // emotions, which open over the rest, are the last.
    Ref<table::CompoHeaderBarInGame> header = addNew<table::CompoHeaderBarInGame>("header");
    Ref<table::Notice_MC> notices = addNew<table::Notice_MC>("notices");
    Ref<table::Star_mc> star = addNew<table::Star_mc>("star");
    Ref<table::CompoBottomBarInGame> bar = addNew<table::CompoBottomBarInGame>("bar");
    Ref<table::CompoChat> chat = addNew<table::CompoChat>("chat");
    Ref<table::PopupEmotion> emotions = addNew<table::PopupEmotion>("emotions");
};

// A button for each dialog.
class Dialogs : public Sprite {
public:
    explicit Dialogs(const std::string& language) {
        // At index 0 for the same reason as in Bars: the dialogs are children already.
        add(make<Clip>("GreenBoard"), 0);
        auto& global = Global::getInstance();
        std::ifstream file(base::packaged("game/" + language + "/tlmn.txt"));
        // The last argument turns exceptions off. Rules that cannot be read give a discarded value
        // instead of ending the constructor.
        rules = make<tienlen::CompoLuatTienLen>(base::Json::parse(file, nullptr, false));
        // Both dialogs derive from BoardForm, which lets one loop fill them alike. The casts give
        // the list a single element type.
        for (table::BoardForm* form :
             {static_cast<table::BoardForm*>(create), static_cast<table::BoardForm*>(setting)}) {
            form->setTimeOut(global.configured("TimeOutTextDefault"));
            form->setCompoLuatGame(rules);
            form->MinBet = 1000;
            form->MaxBet = 500000;
            // Lies between the two limits set just before.
            form->setBetCoin(5000);
        }
        create->guests = {{1, ""}};
        result->NickName = "An";
        // Rows end with a semicolon and fields with a comma: name, amount, remark. One row belongs
        // to "An", the NickName set above, a remark may carry markup, and the last row has an
        // empty one.
        result->ResultData =
            "Bình,126000,<b>Nhất</b> +3 heo;An,-12000,Nhì;Nguyễn Thị Thanh Hương,-54000,Cóng "
            "13 lá - thối 2 heo;<i>Dũng</i>,-60000,";
        button("create", [this] { create->Show(table::CompoBetDialogM::CREATE); });
        button("settings", [this] { setting->Show(); });
        // The same dialog as "settings", with both buttons turned off once it is shown.
        button("watching", [this] {
            setting->Show();
            setting->enableButtons(false, false);
        });
        button("standup", [this] { standUp->Show({}); });
        button("password", [this] { password->show(12, -1, "Bình dân", "Bàn 12"); });
        button("wrong", [this] { password->showWrongPassword(); });
        button("invited", [this] {
            // Set before Show(), as the invitation itself names no game. The number is global and
            // stays until another button changes it; the next one opens the dialog for 34.
            Global::getInstance().gameID = 40;
            invited->Show({"Nguyễn Thị Thanh Hương", {5000, 20, "2"}, 3, 1h}, {}, {});
        });
        button("invited-anew", [this] {
            Global::getInstance().gameID = 34;
            invited->Show({"An", {5000, 30}, 0, 1h}, {}, {});
        });
        button("result", [this] { result->Show(); });
        hands->NickName = "An";
        // Like ResultData above, with a fourth field of three numbers joined by "^". The last row
        // leaves that field empty.
        hands->ResultData = "Bình,126000,Sáp,24^25^26;An,-12000,9 Điểm,0^4^20;Dũng,-60000,Bỏ bài,";
        button("hands", [this] { hands->Show(); });
        button("people", [this] {
            // Sample people with amounts from 0 to twelve digits, and one long name.
            people->Show({{1, "Giang", 250000},
                          {2, "Nguyễn Thị Thanh Hương", 123456789012},
                          {3, "Dũng", 1200},
                          {4, "Hà", 88000},
                          {5, "Khôi", 5000000},
                          {6, "Lan", 0}});
        });
        button("players", [this] {
            // Placed before each opening, unlike the dialogs.
            players->place(510, 420);
            players->show(session::UserInBoard::getArrNick(
                              R"([{"nn": "An"}, {"nn": "Nguyễn Thị Thanh Hương"}, {"nn": "Dũng"}])"),
                          "An");
        });
        // The sprite has no access to the gallery's say(), so the choice is repeated here, again
        // with Vietnamese for any other language.
        bool isEnglish = language == "en", isKhmer = language == "km";
        // Made here and not in an initializer like its siblings, because its texts depend on the
        // language.
        transfer = addNew<betting::CompoTransferMoney>(
            "transferDialog",
            isEnglish ? "Your coin: {0}"
            : isKhmer ? "កាក់របស់អ្នក: {0}"
                      : "Số tiền của bạn: {0}",
            isEnglish ? "Auto add coin to game"
            : isKhmer ? "បន្ថែមកាក់ដោយស្វ័យប្រវត្តិ"
                      : "Tự động nạp tiền thêm khi không đủ điều kiện ở lại bàn");
        // The values are set anew at each opening, with the default at the maximum of 50000, well
        // below the sum the player has.
        button("bring", [this] {
            transfer->setMinMoney(5000);
            transfer->setMaxMoney(50000);
            transfer->setMyMoney(2480500);
            transfer->setDefaultValue(50000);
            transfer->appear();
        });
        button("bring bets", [this] {
            quickTransfer->minBet = 5000;
            quickTransfer->coinRemain = 48500;
            quickTransfer->Show(1, 5000);
        });
        // The buttons were added after the dialogs and would lie over them, so the dialogs listed
        // here are lifted again. The list needs its type spelled out, because the elements are
        // different kinds of node.
        for (Node* each : std::initializer_list<Node*>{create, setting, standUp, password, invited, result,
                                                       people, transfer, quickTransfer})
            bringToFront(each);
    }

private:
    // Lays the buttons out by their running number, four a row: the sixth has number 5 and stands
    // at x 390, y 310. The number grows only after placing, so the first is at 130, 200.
    void button(const std::string& name, base::Call<> act) {
        auto made = addNew<Button>(name);
        made->drawing().round({0, 0, 220, 64}, 16, Fill::down({0x2C557C}, {0x1F4265}));
        made->addNew<Text>("label", name, TextStyle{.size = 24, .align = Align::center})->place(110, 15);
        made->place(130 + 260 * static_cast<float>(buttons % 4), 200 + 110 * static_cast<float>(buttons / 4));
        ++buttons;
        made->on(Pointer::click, this, [act] { act(); });
    }

    // Counts the buttons made so far and is the only input to their layout, so their order in the
    // constructor is their order on the screen.
    int buttons = 0;
    Ref<tienlen::CompoLuatTienLen> rules;
    Ref<table::CompoBetDialogM> create = addNew<table::CompoBetDialogM>("createDialog");
    Ref<table::CompoSettingM> setting = addNew<table::CompoSettingM>("settingDialog");
    Ref<table::StandUpPopUpMC> standUp = addNew<table::StandUpPopUpMC>("standUpDialog");
    Ref<table::CompoInputPassword> password = addNew<table::CompoInputPassword>("passwordDialog");
    Ref<table::CompoReceiveInviteJoinBoard> invited =
        addNew<table::CompoReceiveInviteJoinBoard>("invitedDialog");
    Ref<table::CompoMatchResult> result = addNew<table::CompoMatchResult>("resultDialog");
    Ref<lieng::CompoMatchResult> hands = addNew<lieng::CompoMatchResult>("handsDialog");
    Ref<table::CompoPUBInGame> people = addNew<table::CompoPUBInGame>("peopleDialog");
    Ref<betting::CompoTransferMoney> transfer;
    Ref<xito::CompoTransferMaxTay> quickTransfer = addNew<xito::CompoTransferMaxTay>("quickTransferDialog");
    Ref<table::PopupUserInBoard> players = addNew<table::PopupUserInBoard>("playersPopup");
};

} // namespace

// Adds three sections in one go. Their titles are empty, as the table parts take the whole screen.
void Gallery::tableHost() {
    std::string greeting = say("Chào cả nhà, chúc mọi người chơi vui vẻ nhé!",
                               "Hello everybody, have a good game!", "សួស្តីអ្នកទាំងអស់គ្នា សូមលេងឱ្យសប្បាយ!");
    section("seats", "")->addNew<Seats>("seats", greeting);
    section("bars", "")->addNew<Bars>("bars", greeting);
    section("dialogs", "")->addNew<Dialogs>("dialogs", language);
}

} // namespace gallery
