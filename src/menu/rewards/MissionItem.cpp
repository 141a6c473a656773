#include "menu/rewards/MissionItem.h"
#include "shell/Answer.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"
#include <cmath>
#include <nlohmann/json.hpp>

namespace menu {

namespace {
constexpr float plateHigh = 88, picture = 74, barX = 108, barY = 54, barWide = 420, barHigh = 14;
constexpr stage::Color gold{0xEFC36A}, quiet{0xA9B5C0};
} // namespace

MissionItem::MissionItem(Json mission, bool isStriped) : missionInfo(std::move(mission)) {
    if (isStriped) {
        addNew<stage::Clip>("bgActive", "Row")->fit(840, plateHigh);
    } else {
        drawing().round({0, 0, 840, plateHigh}, 14, {0x0E2238});
    }
    face = addNew<stage::Sprite>("missionItemMC");
    face->touchable = face->childrenTouchable = false;
    auto tile = face->addNew<stage::Clip>("tile", "RedTile");
    tile->fit(picture, picture);
    tile->place(10, 7);
    avatarMC = face->addNew<stage::Sprite>("avatarMC");
    avatarMC->place(10, 7);
    avatarMC->setRoundClip({0, 0, picture, picture}, 12);
    auto star = stage::Clip::picture("Icons", "star");
    face->addNew<stage::Sprite>("star")->drawing().image(star, {62, 53, 40, 40});
    auto write = [this](const char* name, float x, float baseline, float width, stage::TextStyle style) {
        auto field = face->addNew<stage::Text>(name, "", style);
        field->setField(width, stage::Overflow::shrink);
        field->place(x, baseline - field->baseline());
        return field;
    };
    lbStar = write("lbStar", 67, 79, 30,
                   {.size = 16, .color = {0x5A1012}, .weight = 800, .align = stage::Align::center});
    lbTitle = write("lbTitle", barX, 40, 0, {.size = 23});
    lbProgress = write("lbProgress", barX + 320, 40, 100, {.color = quiet, .align = stage::Align::right});
    face->drawing().round({barX, barY, barWide, barHigh}, barHigh / 2, {0x06101D});
    ratio = face->addNew<stage::Sprite>("ratio");
    ratio->drawing().round({barX, barY, barWide, barHigh}, barHigh / 2,
                           stage::Fill::down({0xF8DC9A}, {0xD9A040}));
    face->addNew<stage::Sprite>("coin")->drawing().image(stage::Clip::picture("Icons", "coin"),
                                                         {548, 30, 28, 28});
    lbCoin = write("lbCoin", 584, 52, 96, {.size = 24, .color = gold, .weight = 800});
    btnReceive = addNew<StatusButton>("btnReceive", "BtnReceiveMissionActive", "BtnReceiveMissionDisable");
    btnReceive->place(684, 18);
    fill();
}

void MissionItem::update(const Json& updated) {
    for (auto key : {"Star", "NumberCurrent", "NumberRequired", "Status", "Award", "Image", "CheckSum"}) {
        if (!base::member(updated, key).is_null()) missionInfo[key] = updated[key];
    }
    for (auto key : {"NumberCurrent", "Status"}) {
        if (shell::isZero(updated, key)) missionInfo[key] = 0;
    }
    fill();
}

void MissionItem::fill() {
    showName();
    lbStar->setText(base::text(missionInfo, "Star"));
    lbProgress->setText(base::text(missionInfo, "NumberCurrent") + "/" +
                        base::text(missionInfo, "NumberRequired"));
    const Json& award = base::member(base::element(base::member(missionInfo, "Award"), 0), "AwardValue");
    lbCoin->setText(award.is_number() ? ui::Format::MobileCoinFormat(base::number(award))
                                      : base::text(award));
    int status = shell::isZero(missionInfo, "Status") ? PROGRESS : base::integer(missionInfo, "Status", -1);
    if (status >= PROGRESS && status <= RECEIVED) { // any other says nothing about the button
        btnReceive->visible = status != PROGRESS;
        btnReceive->setEnabled(status == READY);
    }
    face->alpha = status == RECEIVED ? 0.55f : 1;
    avatarMC->removeAll();
    ui::ImageLoader::getInstance().loadImagePath(
        base::text(missionInfo, "Image"),
        {.container = avatarMC.get(), .place = {0, 0, picture, picture}, .proportional = true});
    showRatio();
}

// A long name is written smaller, in as many lines as there is room for. (Khmer letters have a least size, so
// the whole text is scaled.)
void MissionItem::showName() {
    constexpr float top = 2, wide = 310, high = 50;
    float scale = 1;
    lbTitle->setText(base::name(missionInfo, "Name"));
    lbTitle->setField(wide);
    for (; lbTitle->textHeight() * scale > high && scale > 0.1f; lbTitle->setField(wide / scale))
        scale -= 0.04f;
    lbTitle->scaleX = lbTitle->scaleY = scale;
    lbTitle->y = lbTitle->lines() > 1 ? top + (high - lbTitle->textHeight() * scale) / 2
                                      : 40 - lbTitle->baseline() * scale;
}

// A sliver shows where nothing is done yet.
void MissionItem::showRatio() {
    double current = base::number(missionInfo, "NumberCurrent"),
           required = base::number(missionInfo, "NumberRequired");
    double wide = current == required ? barWide : std::round(current * barWide / required);
    wide = std::isnan(wide) ? 1 : std::clamp<double>(wide, 1, barWide);
    ratio->setClip(stage::Rect{barX, barY, static_cast<float>(wide), barHigh});
}

} // namespace menu
