#include "menu/social/CompoThongBao.h"
#include "base/Text.h"
#include "stage/Picture.h"
#include "stage/Stage.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"
#include "ui/Root.h"
#include "ui/TextureButton.h"

namespace menu {

using namespace std::chrono_literals;
using ui::StringUtils;

namespace {

constexpr ui::WebViewController::Area area{.x = 255, .y = 140, .width = 890, .height = 515};
constexpr float articleStep = 111, messageStep = 85;

// A row of a list that can be opened.
class Item : public ui::ZVSprite {
public:
    explicit Item(const char* symbol) : panel(addNew<stage::Clip>("panel", symbol)) {
        hand = true;
        panel->childrenTouchable = false;
        auto button = panel->find<stage::Sprite>("btnContainer");
        button->addNew<ui::TextureButton>("btnDetailMessage", "btnDetailMessage");
    }
    void write(const char* field, const std::string& text) { panel->find<stage::Text>(field)->setText(text); }
    // A message that is still to be read stands out.
    void mark(bool isRead) {
        panel->find<stage::Clip>("iconStatus_mc")->gotoAndStop(isRead ? 2 : 1);
        panel->find<stage::Text>("lbTitle")->setStyle({.size = 20, .weight = isRead ? 600 : 800});
        panel->find<stage::Text>("lbUserName")
            ->setStyle({.size = 17, .color = {isRead ? 0xA9B5C0u : 0xEFC36Au}, .weight = isRead ? 600 : 800});
    }
    // An article without a summary: its title and its date stand beside each other.
    void putInOneLine() {
        panel->find<stage::Text>("lbTitle")->setField(550, stage::Overflow::dots);
        for (auto field : {"lbTitle", "lbTime"}) {
            auto text = panel->find<stage::Text>(field);
            text->y = 57 - text->baseline();
        }
    }
    const Ref<stage::Clip> panel;
    std::string message = {}, url = {}; // the id of a message, or the address of an article
};

std::string cut(const std::string& title, int longest) { return StringUtils::trimName(title, longest); }

} // namespace

CompoThongBao::CompoThongBao(MenuHost& host) : host(host) {
    addCloseButton();
    tabs = header->addNew<ui::TabBar>("tabs");
    tabs->place(354, 28);
    tabs->addTab("sukien", "HeaderTinSuKien");
    tabs->addTab("thongbao", "HeaderThongBao");
    tabs->addTab("tinnhan", "HeaderTinNhan");
    tabs->onTap = {this, [this](int tab) { choose(static_cast<Tab>(tab)); }};
    detail = content->addNew<ItemMessageDetaiNew>("detail");
    detail->place(area.x, area.y);
    detail->onCopied = {
        this, [this] { this->host.compoNotify().Show(stage::Clip::caption("copied"), {.timeOut = 5s}); }};
    backInfo_btn = content->addNew<ui::ClipButton>("backInfo_btn", stage::make<stage::Clip>("BtnBackToList"));
    backInfo_btn->place(171, 140);
    backInfo_btn->visible = false;
    backInfo_btn->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        handleBack();
    });
}

void CompoThongBao::pauseAnimation() { tabs->pauseAnimation(); }
void CompoThongBao::resumeAnimation() { tabs->resumeAnimation(); }

void CompoThongBao::show(Tab tab) {
    itemSelected = tab;
    tabs->choose(tab);
    slideIn({this, [this] { choose(itemSelected); }});
}

void CompoThongBao::hide() {
    handleBack();
    pauseAnimation();
    slideOut();
}

void CompoThongBao::putAway() {
    handleBack();
    if (list) list->removeFromParent();
    list = nullptr; // whose messages these were may have gone
    messages.clear();
    Popup::putAway();
}

void CompoThongBao::showOpen(bool isOpen) {
    backInfo_btn->visible = isOpen;
    header->find("btnCloseX")->visible = !isOpen;
    if (list) list->visible = !isOpen;
}

bool CompoThongBao::handleBack() {
    if (!backInfo_btn->visible) return false;
    if (!std::exchange(detail->visible, false)) ui::WebViewController::getInstance().hide();
    showOpen(false);
    return true;
}

// --- Lists.

void CompoThongBao::choose(Tab tab) {
    handleBack();
    itemSelected = tab;
    tabs->choose(tab);
    if (list) list->removeFromParent();
    float step = tab == MESSAGES ? messageStep : articleStep;
    list = content->addNew<CardList>("list", CardList::Grid{{area.width, area.height}, 1, {0, step}});
    list->place(area.x, area.y);
    if (tab != MESSAGES) {
        list->onTap = {this, [this](stage::Sprite* row, const std::string&) {
                           openArticle(dynamic_cast<Item&>(*row).url);
                       }};
        return load(tab == EVENTS ? "LIST_EVENT" : "LIST_NEWS", {}, {this, &CompoThongBao::onArticles});
    }
    list->onTap = {this, [this](stage::Sprite* row, const std::string&) {
                       auto& item = dynamic_cast<Item&>(*row);
                       item.mark(true);
                       openMessage(item.message);
                   }};
    std::time_t now = std::time(nullptr);
    load("MESSAGES",
         {host.account().getUserLoginID(),
          StringUtils::formatDateTimeStandard(*std::localtime(&now), "ddMMyyyy")},
         {this, &CompoThongBao::onMessages});
}

// While messages load another tab can be chosen.
void CompoThongBao::load(std::string_view request, std::vector<std::string> values,
                         base::Call<const Json&> onAnswer) {
    float top = itemSelected == MESSAGES ? Popup::TITLE_HEIGHT : 0;
    host.load(*this, request, std::move(values), std::move(onAnswer),
              {.area = {0, top, stage::screenWidth, stage::screenHeight - top},
               .timeOut = 15s,
               .note = list->note});
}

void CompoThongBao::onArticles(const Json& answer) {
    int status = base::integer(answer, "status");
    bool isRefused = itemSelected == EVENTS ? status == 0 : status != 1;
    if (isRefused) return host.refuse(*list->note, base::text(answer, "message"));
    std::vector<Ref<stage::Sprite>> made;
    for (auto& entry : base::listOf(answer, "data")) {
        auto row = stage::make<Item>("ItemEventRowNew");
        row->url = base::text(entry, "url");
        row->write("lbTitle", cut(base::name(entry, "title"), 50));
        row->write("lbTime", WrittenAt::date(base::text(entry, "cdate")));
        std::string summary = base::text(entry, "summary");
        row->panel->find<stage::Text>("lbContent")->setMarkup(summary);
        if (summary.empty()) row->putInOneLine();
        std::string picture = base::text(entry, "avatarurl");
        if (picture.empty() || picture == "images/Article/avatar.jpg") {
            for (auto field : {"lbTitle", "lbContent"}) row->panel->find(field)->x = 24;
        } else {
            ui::ImageLoader::getInstance().loadImagePath(
                ui::avatarAddress(host.urlGamePath().imagePath, picture),
                {.container = row->panel->find<stage::Sprite>("avatarContainer"),
                 .name = "picture",
                 .place = {0, 0, 77, 77}});
        }
        made.push_back(row);
    }
    fill(std::move(made));
}

void CompoThongBao::fill(std::vector<Ref<stage::Sprite>> rows) {
    static constexpr const char* captions[] = {"no-events", "no-notices", "no-letters"};
    list->fill(std::move(rows));
    list->note->say(stage::Clip::caption(captions[itemSelected]));
}

void CompoThongBao::onMessages(const Json& answer) {
    if (base::integer(answer, "status") == 0 && isKeptBack(answer))
        return host.refuse(*list->note, base::text(answer, "message"));
    std::vector<Ref<stage::Sprite>> made;
    onRead();
    messages.clear();
    for (auto& entry : base::listOf(answer, "data")) {
        auto row = stage::make<Item>("ItemMessageRowNew");
        row->message = base::text(entry, "id");
        messages.push_back(
            {row->message, base::name(entry, "t"), base::name(entry, "n"), base::text(entry, "cdate")});
        row->write("lbTitle", cut(messages.back().title, 200));
        row->write("lbUserName", messages.back().from);
        row->write("lbTime", age(entry));
        bool isRead = base::integer(entry, "isread") != 0;
        row->mark(isRead);
        made.push_back(row);
    }
    fill(std::move(made));
}

std::string CompoThongBao::age(const Json& entry) const {
    return WrittenAt::age(base::text(entry, "cdate"), std::time(nullptr), host.text("formatDateTimeMessage"),
                          host.text("formatMinuteMessage"));
}

// --- What is open.

void CompoThongBao::openArticle(const std::string& url) {
    ui::Root::current().playSoundClick();
    if (url.empty()) return;
    showOpen(true);
    ui::WebViewController::getInstance().reveal(this, area, url,
                                                {.onCommand = {this, &CompoThongBao::onCommand}});
}

void CompoThongBao::onCommand(const ui::WebCommand& command) {
    if (command.name != "loadGame") return;
    int game = base::whole(base::toNumber(command.first));
    hide();
    host.loadGame(game);
}

void CompoThongBao::openMessage(const std::string& id) {
    ui::Root::current().playSoundClick();
    load("DETAIL_MESSAGE", {id}, {this, [this](const Json& answer) {
                                      if (base::integer(answer, "status") == 0)
                                          return host.say(base::text(answer, "message"));
                                      showDetailMessage(base::element(base::member(answer, "data"), 0));
                                  }});
}

void CompoThongBao::showDetailMessage(Json message) {
    if (!message.is_object()) return;
    auto found = std::ranges::find(messages, base::text(message, "id"), &Message::id);
    Message known = found == messages.end() ? Message() : *found;
    for (auto& [field, text] : {std::pair("n", known.from), {"cdate", known.cdate}})
        if (base::text(message, field).empty()) message[field] = text;
    std::string picture = base::text(message, "avatar");
    detail->show(message, cut(known.title, 50), age(message),
                 picture.empty() ? "" : ui::avatarAddress(host.urlGamePath().imagePath, picture));
    showOpen(true);
}

} // namespace menu
