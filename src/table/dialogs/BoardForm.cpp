#include "table/dialogs/BoardForm.h"
#include "base/Text.h"
#include "session/Global.h"
#include "ui/Format.h"
#include "ui/Root.h"

namespace table {

using session::Global;
using ui::Format;

namespace {
constexpr float WIDTH = 820;
} // namespace

BoardForm::BoardForm(const char* art, const char* texture, float betWidth) : PopupRed(WIDTH, 340) {
    visible = false;
    mainMovie = container->addNew<stage::Clip>("mainMovie", art);
    for (std::size_t i = 0; i < radios.size(); ++i) {
        radios[i] = container->addNew<ui::RadioButton>("radio", group, std::to_string(seconds[i]) + "s");
        radios[i]->place(244 + 188 * static_cast<float>(i), 70);
    }
    radios[0]->setSelected(true);
    input = container->addNew<stage::TextInput>(
        "betCoin", betWidth, 64, stage::TextStyle{.size = 28, .color = {0xEFC36A}, .weight = 800});
    input->place(247, 143);
    input->filter = "0-9,";
    input->limit = 17;
    input->on(stage::TextInput::changed, this, &BoardForm::onTyped);
    btnSetup = container->addNew<ui::TextureButton>("btnSetup", texture, "0", "atlasGameLoader");
    btnSetup->x = 300;
    btnSetup->on(stage::Pointer::click, this, [this] { onOK(); });
    container->on(stage::Pointer::click, this, [] { ui::Root::current().playSoundClick(); });
    auto& global = Global::getInstance();
    auto caption = [&](const char* field, const char* key) {
        std::string text = global.configured(key);
        text.resize(text.find_last_not_of(": ") + 1); // only one of them would end with a colon
        mainMovie->find<stage::Text>(field)->setText(text);
    };
    caption("lbTitle", "TitlePopupSetting");
    caption("lbTime", "TimeLabel");
    caption("lbBetCoin", "lbBetCoin");
    caption("lbl_luatchoi", "lbRule");
}

session::Setup BoardForm::setup() const {
    return {BetCoin(), BetTime(), luat ? luat->Rule() : "", luat && luat->isSolo()};
}

void BoardForm::setSetup(const session::Setup& setup) {
    setBetCoin(setup.betCoin);
    setBetTime(setup.betTime);
    if (!luat) return;
    luat->setRule(setup.rules);
    luat->setSolo(setup.isSolo);
}

double BoardForm::BetCoin() const {
    double bet = base::toNumber(Format::removeDot(input->text()));
    return std::isnan(bet) ? 0 : bet;
}

void BoardForm::setBetCoin(double bet) { input->setText(Format::MobileCoinFormat(bet)); }

// Keeps what is typed in groups of three, and within reach.
void BoardForm::onTyped() { setBetCoin(std::min(BetCoin(), MaxBet)); }

void BoardForm::setTimeOut(const std::string& choices) {
    auto entries = base::split(choices, ";");
    for (std::size_t i = 0; i < radios.size(); ++i) {
        auto parts = i < entries.size() ? base::split(entries[i], ",") : std::vector<std::string>();
        radios[i]->visible = parts.size() == 2;
        if (parts.size() != 2) continue;
        seconds[i] = base::whole(base::toNumber(parts[0]));
        radios[i]->setLabel(parts[1]);
    }
}

int BoardForm::BetTime() const {
    for (std::size_t i = 0; i < radios.size(); ++i) {
        if (radios[i]->isSelected()) return seconds[i];
    }
    return 30;
}

void BoardForm::setBetTime(int wanted) {
    for (std::size_t i = 0; i < radios.size(); ++i) {
        if (seconds[i] == wanted) radios[i]->setSelected(true);
    }
}

void BoardForm::setCompoLuatGame(Ref<ICompoLuat> panel) {
    if (luat && luat->parent() == container) luat->removeFromParent();
    luat = std::move(panel);
    takePanel();
}

void BoardForm::takePanel() {
    if (luat && luat->parent() != container) {
        container->add(luat);
        luat->name = "compoLuatGame";
        luat->place(247, 250);
    }
    bool hasRules = luat && luat->height() > 0; // some games leave nothing to choose
    mainMovie->find("lbl_luatchoi")->visible = hasRules;
    btnSetup->y = placeMore(hasRules ? 250 + luat->height() + 30 : 270);
    resize(WIDTH, btnSetup->y + 74);
}

void BoardForm::open() {
    takePanel();
    if (luat) luat->visible = true;
    mainMovie->find<stage::Text>("Error_txt")->setText("");
    appear();
}

void BoardForm::enable(bool controls, bool bet) {
    for (auto& radio : radios) radio->setEnabled(controls);
    btnSetup->setEnabled(controls);
    input->setEnabled(bet);
    input->alpha = bet ? 1 : 0.5f;
    if (luat) luat->showEnable(controls);
}

void BoardForm::showError(const char* key, const std::string& value) {
    mainMovie->find<stage::Text>("Error_txt")->setMarkup(Global::getInstance().configured(key, {value}));
}

bool BoardForm::isBetValid() {
    double bet = BetCoin(), least = std::ceil(MinBet / 10) * 10;
    if (bet < MinBet) {
        setBetCoin(least);
        showError("msgMinBetCoin", Format::MobileCoinFormat(least));
    } else if (std::fmod(bet, 10) != 0) {
        setBetCoin(std::max(least, std::floor(bet / 10) * 10));
        showError("msgBetCoinInvalid");
    } else {
        return true;
    }
    return false;
}

} // namespace table
