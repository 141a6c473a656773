#include "menu/TopHeaderPanel.h"
#include "shell/LanguageManager.h"
#include "stage/Text.h"
#include "ui/DynamicAnimationManager.h"

namespace menu {

TopHeaderPanel::TopHeaderPanel(MenuHost& host) {
    addNew<stage::Clip>("background", "MyInfoMC_BG")->spread();
    levelBar = addNew<LevelBar>("levelBar");
    giftAds = addNew<GiftAds>("BtnGiftAds", host);
    giftAds->x = 166;
    addButton("BtnFaceBookMenu", "BtnFaceBookMenu", 250);
    myInfoMC = addNew<MyInfoMC>("myInfoMC");
    myInfoMC->place(334, 11);
    btnNapGold = addButton("BtnNapGold", "BtnNapGoldWithIcon", 546);
    btnNapGold->add(effectPurchase = ui::DynamicAnimationManager::getAnimation("animation.header.buy"));
    effectPurchase->place(29, 28);
    effectPurchase->scaleX = effectPurchase->scaleY = 0.68f;
    bool isVietnamese = shell::LanguageManager::languageId == shell::LanguageManager::VIETNAMESE;
    effectPurchase->play(isVietnamese ? "animation" : "animation2");
    jackpot = addNew<WinJackpot>("jackpot", host);
    jackpot->place(738, 12);

    auto lantern = addNew<stage::Sprite>("BtnEventMenu"); // hangs from the upper edge
    lantern->place(962, 0);
    lantern->drawing().rect({0, 0, 64, 74}, {0, 0.0f});
    lantern->hand = true;
    lantern->childrenTouchable = false;
    lantern->add(effectEventIcon = ui::DynamicAnimationManager::getAnimation("animation.menu.event"));
    effectEventIcon->place(32, 26);
    effectEventIcon->play(0);
    buttons.push_back(lantern);
    mailbox = addButton("mailbox", "BtnMessageMenu", 1040);
    mailbox->add(effectNewMessage = ui::DynamicAnimationManager::getAnimation("animation.header.newmessage"));
    effectNewMessage->name = "newmessage";
    effectNewMessage->place(32, 28);
    effectNewMessage->scaleX = effectNewMessage->scaleY = 0.72f;
    effectNewMessage->play(0);
    unread = mailbox->addNew<stage::Clip>("unread", "Icon_mc");
    unread->place(46, -6);
    unread->touchable = unread->childrenTouchable = effectNewMessage->touchable = false;
    showNotification(0);
    addButton("btn_setting2", "BtnHotlineAndFeedback", 1116);
}

Ref<ui::ClipButton> TopHeaderPanel::addButton(const char* name, const char* clip, float x) {
    auto button = addNew<ui::ClipButton>(name, stage::make<stage::Clip>(clip));
    button->place(x, 9);
    buttons.push_back(button);
    return button;
}

void TopHeaderPanel::showButtons(const std::function<bool(std::string_view)>& opens) {
    for (auto& button : buttons) button->visible = opens(button->name);
    giftAds->visible = opens(giftAds->name);
    buttons[0]->x = giftAds->visible ? 250 : 172;
    myInfoMC->fit(btnNapGold->visible ? 354 : 212);
}

void TopHeaderPanel::showNotification(int messages) {
    unread->find<stage::Text>("txt")->setText(std::to_string(messages));
    unread->visible = effectNewMessage->visible = messages > 0;
    for (auto& part : mailbox->face->children()) {
        if (part->name == "letter") part->alpha = messages > 0 ? 0 : 1; // each look has one
    }
    setMoving(isMoving);
}

void TopHeaderPanel::setMoving(bool moves) {
    isMoving = moves;
    for (auto& animation : {effectEventIcon, effectPurchase, effectNewMessage})
        animation->setTimeScale(moves && animation->visible ? 1 : 0);
}

void TopHeaderPanel::enable() {
    setMoving(true);
    levelBar->resumeAnimation();
    giftAds->resumeAnimation();
    myInfoMC->resumeAnimation();
    jackpot->enable();
}

void TopHeaderPanel::disable() {
    setMoving(false);
    levelBar->pauseAnimation();
    giftAds->pauseAnimation();
    myInfoMC->pauseAnimation();
    jackpot->disable();
}

} // namespace menu
