#include "table/dialogs/CompoReceiveInviteJoinBoard.h"
#include "session/Global.h"
#include "session/RuleTexts.h"
#include "stage/Input.h"
#include "stage/Motion.h"
#include "stage/Text.h"
#include "ui/Format.h"
#include "ui/Root.h"

namespace table {

using Invitation = CompoReceiveInviteJoinBoard;

namespace {
constexpr float WIDTH = 545;
} // namespace

Invitation::CompoReceiveInviteJoinBoard() : PopupRed(WIDTH, 391) {
    visible = false;
    btnCancel = container->addNew<ui::TextureButton>("btnCancel", "BtnCancel", "0", "atlasGameLoader");
    btnCancel->x = 40.5f;
    btnAgree = container->addNew<ui::TextureButton>("btnAgree", "BtnAgree", "0", "atlasGameLoader");
    btnAgree->x = 284.5f;
    btnAgree->on(stage::Pointer::click, this, [this] { answer(agree); });
    btnCancel->on(stage::Pointer::click, this, [this] { answer(refuse); });
    timer.count = 1;
    timer.call = {this, [this] {
                      stage::animate(this, std::chrono::milliseconds(240), {.alpha = 0},
                                     {.onEnd = {this, [this] { visible = false; }}});
                  }};
}

// What the board doesn't have takes no room.
void Invitation::Show(const IGlobalComponents::Invitation& invitation, base::Call<> onAgree,
                      base::Call<> onRefuse) {
    auto& global = session::Global::getInstance();
    auto& setup = invitation.setup;
    auto write = [this](const std::string& field, const std::string& text) {
        art->find<stage::Text>(field)->setText(text);
    };
    write("NicKNameTxt", invitation.NickName);
    write("loiMoiTxt", ui::captioned("invites-you", {global.GetGameName(global.gameID)}));
    bool hasPlayers = invitation.players > 0;
    art->find("three")->visible = hasPlayers;
    art->find("two")->visible = !hasPlayers;
    std::string facts = hasPlayers ? "three" : "two";
    write(facts + "/bet/value", ui::Format::MobileCoinFormat(setup.betCoin));
    write(facts + "/bet/label", global.configured("lbBetCoin"));
    write(facts + "/time/value", global.timeOutToText(setup.betTime));
    if (hasPlayers) write("three/players/value", std::to_string(invitation.players));
    std::string rules = session::ruleTextForList(setup.rules, global.gameID);
    if (setup.isSolo) rules += (rules.empty() ? "" : ", ") + global.configured("Solo");
    art->find("rules")->visible = !rules.empty();
    write("rules/value", global.configured("lbRule") + ": " + rules);
    btnAgree->y = btnCancel->y = rules.empty() ? 244.5f : 312.5f;
    resize(WIDTH, rules.empty() ? 323 : 391);
    agree = std::move(onAgree);
    refuse = std::move(onRefuse);
    stage::stopMotions(this);
    alpha = 1;
    appear();
    timer.restart(invitation.timeOut);
}

void Invitation::answer(const base::Call<>& call) {
    ui::Root::current().playSoundClick();
    timer.stop();
    Hide();
    call();
}

} // namespace table
