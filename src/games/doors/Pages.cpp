/*
 * Fills the pages that open over a table: the history of matches with the player's own bets, and
 * the list of people in the room. Both hand setRows a height for each row and a function that
 * draws one, then call showList, which sets or keeps the scroll position and starts the tick that
 * makes rows as they come near the screen. The heights must agree with what is drawn, since a
 * row's place is fixed before it is made. History itself only keeps the data, and the history page
 * takes copies of it to draw from later.
 */
#include "games/doors/Pages.h"
#include "base/Text.h"
#include "stage/Input.h"
#include "stage/Picture.h"
#include "stage/Stage.h"
#include "ui/AssetsLoader.h"
#include "ui/Format.h"

namespace doors {

using stage::Align;
using stage::TextStyle;

namespace {

constexpr stage::Color quiet{0xA9B5C0}, gold{0xEFC36A}, pearl{0xFBF7EE};

// A line whose letters stand on `baseline`.
Ref<stage::Text> line(stage::Sprite& on, const std::string& text, float x, float baseline, TextStyle style) {
    auto made = on.addNew<stage::Text>("txt", text, style);
    made->touchable = false;
    made->place(x, baseline - made->baseline());
    return made;
}

Ref<stage::Clip> plate(float width, float height) {
    auto made = stage::make<stage::Clip>("Row");
    made->fit(width, height);
    made->touchable = made->childrenTouchable = false;
    return made;
}

} // namespace

// --- What has been played.

void History::add(Match match) {
    // A result that comes again takes the place of the older one and moves to the front, so the
    // list is ordered by arrival and not by number.
    std::erase_if(results, [&](auto& each) { return each.matchId == match.matchId; });
    results.insert(results.begin(), std::move(match));
}
void History::add(Bets match) {
    std::erase_if(bets, [&](auto& each) { return each.matchId == match.matchId; });
    bets.insert(bets.begin(), std::move(match));
}
void History::limit(std::size_t most) {
    // Bets and hashes stay when a result is dropped; they are looked up from the results, so those
    // left over aren't drawn.
    if (results.size() > most) results.resize(most);
}

// --- Pages.

TablePage::TablePage(const std::string& texture) : texture(texture) {
    visible = false;
    area = content->addNew<ui::IOSScrollArea>("area", wide + 8, stage::screenHeight - top, false);
    area->place(listLeft - 4, top - 4);
    setRows({}, {});
    addCloseButton();
}

void TablePage::drawTitle(const std::string& game, const std::string& atlas) {
    title->drawing().clear();
    ui::AssetsLoader::drawTextureOfAtlas(texture, *title, game, atlas);
    title->place(listLeft, 52 - title->height() / 2);
}

void TablePage::setRows(const std::vector<float>& heights,
                        std::function<Ref<stage::Sprite>(std::size_t)> make) {
    // Drops the rows of the former function together with it. Two heights of 72 give the
    // beginnings 0 and 80, and y ends at 160.
    list->removeAll();
    makeRow = std::move(make);
    rows.clear();
    float y = 0;
    for (float height : heights) {
        rows.push_back(y);
        y += height + gap;
    }
    // As long as it will be. A short one stays at its top, and a long one ends clear of the screen's edge.
    list->drawing().clear();
    list->drawing().rect({0, 0, wide, std::max(area->height(), y + 16)}, {0, 0.0f});
}

void TablePage::showRows() {
    if (!visible) return scrolling.stop();
    constexpr float ahead = 200;
    // The screen's limits in the list's own coordinates: at rest, with the list at 146, begin is
    // -200, and scrolled up by 300 it is 100.
    float begin = top - ahead - list->y, end = stage::screenHeight + ahead - list->y;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        if (rows[i] < 0 || rows[i] < begin || rows[i] > end) continue;
        auto row = makeRow(i);
        // The -1 marks the row as made, so later passes skip it; made rows stay in the list until
        // setRows empties it.
        row->y = std::exchange(rows[i], -1);
        list->add(row);
    }
}

void TablePage::showList(float newer) {
    if (isOpen() && list->y < top) {
        // Rows added above push the old ones down by `newer`, so the list goes up as much: from
        // -54 with 80 newer to -134. The max keeps the list's end from rising above the end of the
        // area when the list has become shorter.
        list->y = std::max(list->y - newer, top + area->height() - list->height());
    } else {
        list->place(listLeft, top);
        area->Initialize(ui::IOSScrollArea::VERTICAL, list);
    }
    if (!isOpen()) slideIn();
    showRows();
    scrolling.watch();
}

// --- The history.

CompoHistoryBetTX::CompoHistoryBetTX() : TablePage("TitleLichSu") {
    auto heading = [this](float x, Align align) {
        auto made = content->addNew<stage::Text>("heading", "",
                                                 TextStyle{.size = 16, .color = quiet, .align = align});
        made->place(listLeft + x, top - 34);
        return made;
    };
    lbBoardID = heading(54, Align::center);
    lbResult = heading(196, Align::center);
    lbBetType = heading(312, Align::left);
    lbStatus = heading(wide - 24, Align::right);
    lbTotal = header->addNew<stage::Text>("lbTotal", "",
                                          TextStyle{.size = 26, .weight = 800, .align = Align::right});
    lbTotal->place(1166, 34);
    nothing = content->addNew<stage::Text>("nothing", stage::Clip::caption("no-matches"),
                                           TextStyle{.size = 26, .color = quiet, .align = Align::center});
    nothing->place(listLeft + wide / 2, 370);
}

void CompoHistoryBetTX::setHeadings(const std::string& match, const std::string& result,
                                    const std::string& bets, const std::string& status) {
    lbBoardID->setText(match);
    lbResult->setText(result);
    lbBetType->setText(bets);
    lbStatus->setText(status);
}

void CompoHistoryBetTX::setTotal(const std::string& label, double coins) {
    lbTotal->setText(label + ": " + format(coins));
}

std::string CompoHistoryBetTX::format(double coins) const {
    auto text = ui::Format::MobileCoinFormat(coins);
    std::ranges::replace(text, ',', separator);
    return text;
}

void CompoHistoryBetTX::show(const History& history) {
    // Read before matches is cleared: the match that was on top until now. Once the loop meets it,
    // the heights added up above it are the shift; two new rows of 72 give 160. If it is gone, the
    // shift stays 0.
    double newest = matches.empty() ? 0 : matches.front().match.matchId;
    float newer = 0, above = 0;
    matches.clear();
    std::vector<float> heights;
    for (auto& match : history.results) {
        Row row{match, {}, {}};
        auto bets = std::ranges::find(history.bets, match.matchId, &History::Bets::matchId);
        if (bets != history.bets.end()) row.bets = *bets;
        auto hash = history.hashes.find(match.matchId);
        if (hash != history.hashes.end()) row.hash = hash->second;
        if (match.matchId == newest) newer = above;
        heights.push_back(row.height());
        above += heights.back() + gap;
        matches.push_back(std::move(row));
    }
    nothing->visible = matches.empty();
    // Rows are drawn later by their index, so matches must keep the order of the heights and stay
    // unchanged until the next setRows.
    setRows(heights, [this](std::size_t i) { return draw(matches[i]); });
    showList(newer);
}

// From a hundred million on an amount needs more room.
int CompoHistoryBetTX::Row::columns() const {
    return std::ranges::any_of(bets->listCuoc, [](auto& each) { return each.coins >= 1e8; }) ? 2 : 3;
}

// Needs bets to be there, as columns() does; callers check first. Seven bets in three columns fill
// three lines, 84 high.
float CompoHistoryBetTX::Row::betsHeight() const {
    auto count = static_cast<int>(bets->listCuoc.size());
    return 28 * std::ceil(static_cast<float>(count) / static_cast<float>(columns()));
}

float CompoHistoryBetTX::Row::height() const {
    // The 62 is the room of the hash block that draw puts at the bottom. Three lines of bets take
    // 162 with a hash and 100 without; a single line without one would be 44 and is raised to 72.
    return bets ? std::max(78 + betsHeight() - (hash ? 0 : 62), 72.0f) : 72;
}

Ref<stage::Sprite> CompoHistoryBetTX::draw(const Row& row) {
    auto& [match, bets, hash] = row;
    float height = row.height();
    auto made = stage::make<stage::Sprite>();
    made->name = "match-" + base::numberText(match.matchId);
    if (bets) {
        made->drawing().round({0, 0, wide, height}, 14, stage::Fill::down({0x24507A}, {0x193A5B}));
    } else {
        made->add(plate(wide, height));
    }
    float middle = height / 2;
    line(*made, base::numberText(match.matchId), 54, middle + 7,
         {.size = 20, .color = bets ? pearl : quiet, .align = Align::center});
    auto result = made->addNew<stage::Sprite>("result");
    result->place(196, match.desc.empty() ? middle : middle - 11);
    result->touchable = result->childrenTouchable = false;
    drawResult(*result, match.result);
    auto desc = line(*made, match.desc, 196, middle + 27, {.size = 16, .align = Align::center});
    desc->setField(200, stage::Overflow::shrink);
    desc->x = 96;
    if (!bets) return made;

    constexpr float betsLeft = 312, betsWidth = 618, wonLeft = betsLeft + betsWidth + 8;
    int columns = row.columns();
    // With a hash the lines start at a fixed height above its block; without one they are centred:
    // three lines in a row of 100 have their baselines at 29, 57 and 85.
    float step = betsWidth / static_cast<float>(columns),
          first = hash ? 31 : middle + 21 - row.betsHeight() / 2;
    for (int i = 0; auto& [door, coins, drawn] : bets->listCuoc) {
        auto cell = made->addNew<stage::Sprite>("bet");
        cell->touchable = cell->childrenTouchable = false;
        cell->place(betsLeft + step * static_cast<float>(i % columns),
                    first + 28 * static_cast<float>(i / columns));
        ++i;
        float end = 0;
        if (drawn.empty()) {
            end = line(*cell, door, 0, 0, {.size = 20})->textWidth();
        } else {
            auto picture = cell->addNew<stage::Sprite>("result");
            drawResult(*picture, drawn);
            end = picture->width();
            picture->place(end / 2, -7);
        }
        if (coins > 0) {
            end += 10;
            end +=
                line(*cell, format(coins), end, 0, {.size = 20, .color = gold, .weight = 800})->textWidth();
        }
        // A bet too wide for its column shrinks as a whole and leaves 10 free: in a column of 206
        // one of 245 is scaled by 0.8.
        if (end > step - 10) cell->scaleX = cell->scaleY = (step - 10) / end;
    }
    double won = bets->coinWin;
    auto coinWin = line(
        *made, (won > 0 || (won == 0 && signsZero) ? "+" : "") + format(won), wonLeft, middle + 12,
        {.size = 34, .color = won > 0 ? gold : stage::Color{0xDCE6EC}, .weight = 800, .align = Align::right});
    coinWin->name = "coinWin";
    coinWin->setField(wide - 24 - wonLeft, stage::Overflow::shrink);

    if (!hash || hash->md5.empty()) return made;
    auto block = made->addNew<stage::Sprite>("hash-" + base::numberText(match.matchId));
    block->place(298, height - 62);
    block->drawing().rect({0, -6, 598, 64}, {0, 0.0f}); // easy to touch
    block->drawing().round({0, 0, 598, 52}, 12, 0x06101D);
    auto glass = block->addNew<stage::Clip>("check", "HashGlass");
    glass->place(14, 10);
    block->addNew<stage::Clip>("open", "OpenPage")->place(558, 14);
    for (auto& [text, foot] : {std::pair{hash->md5, 21.5f}, {hash->key, 42.5f}})
        line(*block, text, 60, foot, {.size = 16, .color = quiet})->setField(490, stage::Overflow::dots);
    block->hand = true;
    block->childrenTouchable = false;
    // Takes its own copies, since the Row given here lives in matches, which the next show()
    // empties.
    block->on(stage::Pointer::click, this, [this, id = match.matchId, copy = *hash] { openLink(id, copy); });
    return made;
}

// --- People.

CompoListUserInBoard::CompoListUserInBoard() : TablePage("TitleUserInBoard") {}

void CompoListUserInBoard::show(const Json& users) {
    if (!users.is_array()) return hide();
    std::vector<std::pair<double, std::string>> people;
    for (auto& each : users) people.emplace_back(base::number(each, "c"), base::name(each, "nn"));
    // Stable, so people with equal coins keep the order in which they came.
    std::ranges::stable_sort(people, std::ranges::greater(), [](auto& each) { return each.first; });
    constexpr float height = 63;
    std::vector<float> heights(people.size(), height);
    // The function owns the people from here on, as rows are made while scrolling, after show()
    // has returned; the heights above need their number and so come before the move.
    setRows(heights, [people = std::move(people)](std::size_t i) {
        auto row = stage::make<stage::Sprite>();
        row->name = "mcUserRow";
        row->add(plate(wide, height));
        line(*row, std::to_string(i + 1) + ".", 64, 39, {.size = 20, .color = quiet, .align = Align::right});
        line(*row, people[i].second, 96, 39, {.size = 20})->setField(560, stage::Overflow::dots);
        line(*row, ui::Format::MobileCoinFormat(people[i].first), wide - 32, 39,
             {.size = 20, .color = gold, .weight = 800, .align = Align::right});
        return row;
    });
    showList();
}

} // namespace doors
