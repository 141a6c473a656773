#include "games/phom/SeatMarks.h"
#include "stage/Motion.h"
#include "stage/Text.h"
#include "ui/AssetsLoader.h"
#include "ui/Format.h"

namespace phom {

using namespace std::chrono_literals;

namespace {

constexpr float disc = 34, tagHeight = 36, letters = 34; // as they are drawn
constexpr float longest = 138;                           // of the words on a tag: a panel stands beside it

// Middles.
struct Places {
    Point star, chot, banner, flush;
};
constexpr Places atPanel[]{{{448, 652}, {448, 690}, {512, 640}, {512, 707}},
                           {{1144, 335}, {1144, 373}, {1208, 325}, {1208, 390}},
                           {{506, 104}, {506, 142}, {570, 95}, {570, 159}},
                           {{141, 388}, {141, 426}, {77, 378}, {77, 443}}};

void centre(stage::Node& mark, Point middle) { mark.place(middle.x - disc / 2, middle.y - disc / 2); }

} // namespace

SeatMarks::SeatMarks() {
    touchable = childrenTouchable = false;
    star_mc->visible = an_chot_mc->visible = false;
    place_mc->place(490, 162);
    winJackpot_mc->place(912, 74);
    reset();
}

void SeatMarks::alignUI(int place, std::optional<float> ownCards, Point foot, bool isMe) {
    this->isMe = isMe;
    Places at = atPanel[std::clamp(place, 1, 4) - 1];
    if (ownCards) at = {{*ownCards - 20, 520}, {*ownCards - 20, 558}, at.banner, at.flush};
    if (isMe) at = {at.star, at.chot, {640, 220}, {856, 227}};
    centre(*star_mc, at.star);
    centre(*an_chot_mc, at.chot);
    tag->place(foot.x, foot.y);
    for (auto& amount : {gain, loss}) {
        amount->scaleX = amount->scaleY = isMe ? 56 / letters : 1;
        isMe ? amount->place(640, 400) : amount->place(foot.x, foot.y + 15);
    }
    hieuUngThangThua_mc->place(at.banner.x, at.banner.y);
    hieuUngDongHoa_mc->place(at.flush.x, at.flush.y);
}

// --- Banners.

void SeatMarks::draw(stage::Sprite& banner, Kind kind, float width) {
    constexpr const char* textures[]{"", "U",       "UTron",        "UThong", "UKhan",
                                     "", "DongHoa", "DongHoaTrang", "",       "Thong"};
    auto picture =
        ui::AssetsLoader::getBitmapDataTextureOfAtlas(textures[kind], atlasPhom.gameId, atlasPhom.name);
    banner.visible = true;
    if (auto old = banner.child("word")) old->removeFromParent();
    if (!picture) return;
    auto word = banner.addNew<stage::Sprite>("word");
    word->drawing().image(picture, Point{-picture->width() / 2, -picture->height() / 2});
    word->scaleX = word->scaleY = width / picture->width();
}

void SeatMarks::playWinOrLoseEffect(Kind kind) {
    float width = isMe ? 220 : 150;
    draw(*hieuUngThangThua_mc, kind, width);
    light->setWidth(1.7f * width);
    light->setHeight(0.65f * width);
    light->place(-0.85f * width, -0.325f * width);
    stage::stopMotions(light);
    stage::sequence({stage::tween(light, 500ms, {.alpha = 0.4f}), stage::tween(light, 500ms, {.alpha = 1})},
                    {.repeat = 4})
        ->play();
}

void SeatMarks::playUThongEffect(Kind kind) {
    if (!hieuUngThangThua_mc->visible) playWinOrLoseEffect(kind);
}

void SeatMarks::playDongHoaOrDongHoaTrangEffect(Kind kind) {
    draw(*hieuUngDongHoa_mc, kind, isMe ? 160 : 116);
}

// --- What the match has come to.

void SeatMarks::showDiem(const std::string& words, bool hasWon) {
    auto txt = diem_mc->find<stage::Text>("txt");
    txt->setText(words);
    txt->setColor({hasWon ? 0x34080Cu : 0xFBF7EEu});
    txt->setWidth(0); // as wide as it is
    float width = std::min(txt->textWidth(), longest) + 32;
    diem_mc->gotoAndStop(hasWon ? 1 : 2);
    diem_mc->fit(width, tagHeight);
    diem_mc->place(-width / 2, -tagHeight / 2);
    diem_mc->visible = true;
}

void SeatMarks::showWinnerOrder(int place) {
    place_mc->visible = place >= 1 && place <= place_mc->frames();
    place_mc->gotoAndStop(place);
    place_mc->alpha = 1;
    stage::animate(place_mc, 300ms, {.alpha = 0}, {.delay = 4400ms}); // the button that deals comes there
}

void SeatMarks::showCoins(double change) {
    auto& shown = change > 0 ? gain : loss;
    shown->setText((change > 0 ? "+" : "") + ui::Format::MobileCoinFormat(change));
    shown->visible = change != 0;
    shown->alpha = 0;
    stage::animate(shown, 300ms, {.alpha = 1});
}

void SeatMarks::showEffectWinJackpot(double coins) {
    winJackpot_mc->visible = true;
    winJackpot_mc->gotoAndPlay(1);
    stage::animate(winJackpot_mc, 5s, {.alpha = 1}, {.onEnd = {winJackpot_mc.get(), &stage::Clip::stop}});
    winJackpot_mc->find<stage::Text>("txt")->setText(ui::Format::MobileCoinFormat(coins));
}

void SeatMarks::reset() {
    for (stage::Node* each : std::initializer_list<stage::Node*>{place_mc, diem_mc, gain, loss, winJackpot_mc,
                                                                 hieuUngThangThua_mc, hieuUngDongHoa_mc})
        each->visible = false;
    stage::stopMotions(light);
    stage::stopMotions(place_mc);
    winJackpot_mc->stop();
}

} // namespace phom
