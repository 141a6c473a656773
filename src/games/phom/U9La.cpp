#include "games/phom/U9La.h"
#include "device/Store.h"
#include "session/Global.h"
#include "stage/Effects.h"
#include "stage/Input.h"
#include "stage/Motion.h"
#include "stage/Stage.h"
#include "ui/AssetsLoader.h"
#include <nlohmann/json.hpp>

namespace phom {

using namespace std::chrono_literals;

using cards::Card;

namespace {

constexpr float handTop = 493, phomTop = 500, middle = 644;
constexpr Point waiting{606, 300};

cards::Layout layout() {
    auto layout = cards::fourPlaces();
    layout.places[1].panel = {1150, 236};
    layout.places[2].panel = {512, 5};
    layout.places[3].panel = {19, 289};
    layout.places[0].panel = layout.mine;
    // Clear of melds: his own lie where his panel was, those on the left above the panel.
    layout.places[0].coins = {58, -108};
    layout.places[3].coins = {58, table::CompoUserInfoPlay::HEIGHT + 26};
    return layout;
}

cards::HandForm handForm() {
    return {.step = [](std::size_t count) { return count > 9 ? 96.0f : 100.0f; },
            .middle = middle,
            .sort = &cards::sortDown};
}

} // namespace

U9La::U9La(table::IHost& host)
    : CardTable(host, atlasPhom, layout()),
      CardOwner(cloth->addNew<cards::Hand>("OwnerCards_mc", &U9LaRule::getCard, handForm())),
      cardWaiting_mc(cloth->addNew<Card>("", cards::back, &U9LaRule::getCard)),
      match(play<U9LaMatch>(*this)) {
    for (int place = 1; place <= seats->count(); ++place) {
        userSeats.push_back(stage::make<UserSeat_mc>(place));
        cloth->add(userSeats.back(), place - 1);
        marks.push_back(addNew<SeatMarks>("marks"));
    }
    cloth->bringToFront(userSeats[1]); // what stands beside his melds may reach a long hand
    CardOwner->y = handTop;
    ownPhoms->y = phomTop;
    CardOwner->onTouch = {this, [this] { playSound(U9LaConstants::SOUND_TOUCH_CARD); }};
    CardOwner->onSelection = {&match, &U9LaMatch::showActions};
    CardOwner->complete = [this](auto& picked) { return match.complete(picked); };
    cardWaiting_mc->fit(CardOwner->form.width, CardOwner->form.height);
    cardWaiting_mc->touchable = cardWaiting_mc->visible = false;
    cardRemain_btn->place(503, 310);
    cardRemain_btn->on(stage::Pointer::click, &match, &U9LaMatch::nhanbai_btn_Click);

    constexpr Point main{1030, 646};
    auto add = [this](const char* childName, const char* texture, Point place, auto act) {
        return turnBar->add(childName, texture, place, {&match, act}, "");
    };
    play_btn = add("Play_btn", "BtnPlay", main, &U9LaMatch::Play_btn_Click);
    anphom_btn = add("AnPhom_btn", "BtnAn", main, &U9LaMatch::anphom_btn_Click);
    haphom_btn = add("HaPhom_btn", "BtnHaPhom", main, &U9LaMatch::haphom_btn_Click);
    guiNoi_btn = add("GuiNoi_btn", "BtnGui", main, &U9LaMatch::guiNoi_btn_Click);
    skip_btn = add("Skip_btn", "BtnSkip", {800, 646}, &U9LaMatch::skip_btn_Click);
    U_Btn = turnBar->add("U_Btn", "BtnU", {616, 338}, {}, "");
    U_Btn->on(stage::Pointer::press, &match, &U9LaMatch::U_btn_Click); // nobody waits with it
    doiphom_btn = addNew<ui::TextureButton>("DoiPhom_btn", "BtnDoiPhom", atlasPhom.gameId, atlasPhom.name);
    doiphom_btn->drawing().rect({0, -7, 136, 64}, stage::Fill(0, 0)); // a finger needs more than it shows
    doiphom_btn->visible = false;
    doiphom_btn->on(stage::Pointer::click, &match, &U9LaMatch::doiphom_btn_Click);
    selectPhomBox->onSelect = {&match, &U9LaMatch::onSelectPhom};
    boxChangePhom_mc->onChangePhom = {&match, &U9LaMatch::onChangePhom};
    vongHaBai->touchable = vongHaBai->visible = false;
    drawNotice();
    // In the middle lies what he has won.
    dealCards_btn->place(1014, 639);
    // Whatever asks something lies over everything.
    bringToFront(dealCards_btn);
    bringToFront(selectPhomBox);
    bringToFront(boxChangePhom_mc);
}

void U9La::setGameConfig(const Json& texts) {
    CardTable::setGameConfig(texts);
    stage::Clip::prepare("phom");
    luat = stage::make<CompoLuatPhom>(texts);
    selectPhomBox->setTitle(text("DlgTitle_Select"));
    boxChangePhom_mc->setTitle(text("Title"));
}

void U9La::updatePosition(const std::vector<Ref<net::User>>& players, bool hasEffect) {
    if (!session::Global::getInstance().isPlaying()) {
        match.mainBoard.resetBoard();
        match.clearUI();
    }
    CardTable::updatePosition(players, hasEffect);
}

bool U9La::closeOne() {
    for (ui::PopupRed* dialog : std::initializer_list<ui::PopupRed*>{boxChangePhom_mc, selectPhomBox}) {
        if (!dialog->isOpen()) continue;
        dialog->Close();
        return true;
    }
    return false;
}

namespace {

// What was chosen for this game on this device.
Json chosen(const char* key, const Json& otherwise) {
    device::Store style("InterfaceCard");
    if (style.get(key).is_null()) style.set(key, otherwise);
    return style.get(key);
}

} // namespace

void U9La::setInterfaceBoard(bool modern) { device::Store("InterfaceCard").set("BoardType", modern); }
bool U9La::getInterfaceBoard() const { return base::flag(chosen("BoardType", true)); }
bool U9La::getCardStyle() const {
    constexpr int modern = 1;
    return base::integer(chosen("BoBaiID", modern)) == modern;
}

void U9La::showJackpot(net::Id user, double coins) {
    auto panel = seats->of(user);
    if (panel && panel->isMe && !std::isnan(coins)) marks[0]->showEffectWinJackpot(coins);
    CardTable::showJackpot(user, coins);
}

void U9La::playSound(int id) {
    using Sound = U9LaConstants;
    const char* sound = "";
    switch (id) {
    case Sound::SOUND_ANGA_CHOT_K: sound = "cut"; break;
    case Sound::SOUND_DEN:
    case Sound::SOUND_MOM:
    case Sound::SOUND_THUA_U: sound = "lose"; break;
    case Sound::SOUND_GUI_BAI: sound = "slap"; break;
    case Sound::SOUND_TOI_LUOT: sound = "turn"; break;
    case Sound::SOUND_U_TRON_THONG_KHAN: sound = "bigwin"; break;
    case Sound::SOUND_DOWN_CARD: sound = "place"; break;
    case Sound::SOUND_GET_CARD: sound = "deal"; break;
    case Sound::SOUND_TOUCH_CARD: sound = "flip"; break;
    default: return;
    }
    stage::Stage::current().speaker.play(sound);
}

// --- The last round is announced.

void U9La::drawNotice() {
    auto picture = ui::AssetsLoader::getBitmapDataTextureOfAtlas("VongHaBai", atlas.gameId, atlas.name);
    vongHaBai->drawing().clear();
    if (!picture) return;
    vongHaBai->drawing().image(picture);
    vongHaBai->place((stage::screenWidth - picture->width()) / 2, 200);
}

void U9La::huongDanHaBai() {
    vongHaBai->visible = true;
    vongHaBai->alpha = 0;
    stage::sequence({stage::tween(vongHaBai, 2s, {.alpha = 1}), stage::tween(vongHaBai, 2s, {.alpha = 0}),
                     stage::step(0ms, {this, [this] { vongHaBai->visible = false; }})})
        ->play();
}

// --- His cards. Melds and hand stand in the middle together.

void U9La::layOwnCards(const BoxCardsPhom::View& melds) {
    ownPhoms->show(melds);
    auto count = CardOwner->Cards().size();
    auto& form = CardOwner->form;
    float hand = count == 0 ? 0 : form.width + form.step(count) * static_cast<float>(count - 1);
    ownPhoms->x = middle - (ownPhoms->length() + hand) / 2;
    CardOwner->standAround(ownPhoms->x + ownPhoms->length() + hand / 2);
    doiphom_btn->place(ownPhoms->x, 430);
}

std::optional<float> U9La::leftOfOwnCards() const {
    if (CardOwner->Cards().empty() && ownPhoms->length() == 0) return {};
    return ownPhoms->x;
}

Point U9La::footOfHand(std::size_t place) const {
    if (place > 1 || !leftOfOwnCards()) return userSeats[place - 1]->footOfHand();
    auto& form = CardOwner->form;
    auto gaps = static_cast<float>(CardOwner->Cards().size()) - 1;
    return {ownPhoms->x + ownPhoms->length() + (form.width + form.step(CardOwner->Cards().size()) * gaps) / 2,
            handTop + form.height - 20}; // clear of the line that shows the time
}

// --- Flights.

std::optional<U9La::Spot> U9La::spotOf(int id) const {
    auto card = cloth->find<Card>(Card::nameOf(id));
    if (!card || !card->isShown()) return {};
    return Spot{card->toStage({}), card->scaleX * Card::WIDTH};
}

U9La::Spot U9La::spotOf(const table::CompoUserInfoPlay& panel) const {
    Point home = seats->homeOf(panel);
    return {{home.x + 20, home.y + 30}, 74};
}

U9La::Spot U9La::spotOfDeck() const {
    if (!cardWaiting_mc->visible) return {{cardRemain_btn->x, cardRemain_btn->y}, 89};
    return {{cardWaiting_mc->x, cardWaiting_mc->y}, CardOwner->form.width};
}

void U9La::fly(int id, const Spot& from) {
    constexpr auto time = 500ms;
    auto card = cloth->find<Card>(Card::nameOf(id));
    if (!card) return;
    stage::stopMotions(card);
    auto& own = CardOwner->Cards();
    if (auto place = std::ranges::find(own, id); place != own.end())
        card->x = CardOwner->form.step(own.size()) * static_cast<float>(place - own.begin());
    Point to{card->x, card->y}, start = card->parent()->fromStage(from.place);
    float wide = card->scaleX, high = card->scaleY;
    card->place(start.x, start.y);
    card->scaleX = from.width / Card::WIDTH;
    card->scaleY = high * card->scaleX / wide;
    card->lockedUntil = base::Loop::current().now() + time;
    stage::animate(card, time, {.x = to.x, .y = to.y, .scaleX = wide, .scaleY = high});
}

void U9La::flyFromDeck(const Spot& to) {
    auto card = cloth->addNew<Card>("", cards::back, &U9LaRule::getCard);
    card->touchable = false;
    card->fit(89, 118);
    card->place(cardRemain_btn->x, cardRemain_btn->y);
    stage::animate(card, 500ms, {.x = to.place.x, .y = to.place.y},
                   {.onEnd = {card.get(), &stage::Node::removeFromParent}});
}

void U9La::showCardWaiting(bool isShown) {
    if (std::exchange(cardWaiting_mc->visible, isShown) == isShown || !isShown) return;
    cardWaiting_mc->place(cardRemain_btn->x, cardRemain_btn->y);
    stage::animate(cardWaiting_mc, 200ms, {.x = waiting.x, .y = waiting.y});
}

} // namespace phom
