#include "table/lobby/ListBoardNew.h"
#include "session/Events.h"
#include "session/Global.h"
#include "stage/Input.h"
#include "stage/Text.h"
#include "ui/Root.h"
#include <map>

namespace table {

using session::Global;
using session::JoinBoardEvent;
using stage::Text;
using stage::TextStyle;

namespace {

constexpr float wide = ListBoardNewItem::wide, top = 78, titleHigh = 44, titleTop = 18;
constexpr float columns[] = {28, 148, 312, 582, 806}; // where the titles begin
constexpr auto patience = std::chrono::seconds(20);

// The titles stand in one text, with runs of blanks between them.
std::vector<std::string> titles() {
    std::string all = Global::getInstance().configured("TableLobbyListBoard");
    std::vector<std::string> found;
    for (std::size_t from = all.find_first_not_of(' '); from != std::string::npos;) {
        std::size_t to = std::min(all.find("  ", from), all.size());
        found.push_back(all.substr(from, to - from));
        from = all.find_first_not_of(' ', to);
    }
    found.resize(std::size(columns));
    return found;
}

} // namespace

ListBoardNew::ListBoardNew(float height) : height(height - top) {
    for (int i : {0, 3, 4}) {
        addNew<Text>("title" + std::to_string(i), "", TextStyle{.size = 18, .color = {0xA9B5C0}})
            ->place(columns[i], titleTop + 9);
    }
    addSortButton(SORT_BET, "btnSortCuoc", columns[1], 152);
    addSortButton(SORT_NUMBERUSER, "btnSortNumUser", columns[2], 180);
    boardContainer->y = top;
    area = addNew<ui::IOSScrollArea>("area", wide, this->height);
    area->y = top;
    empty = addNew<Text>("empty", stage::Clip::caption("no-boards"),
                         TextStyle{.size = 26, .color = {0xA9B5C0}, .align = stage::Align::center});
    empty->place(wide / 2, top + this->height / 2 - 20);
    empty->visible = false;
    area->Initialize(ui::IOSScrollArea::VERTICAL, boardContainer);
    showHeader();
    frames.watch();
}

// --- The header.

void ListBoardNew::addSortButton(Key key, const char* name, float x, float width) {
    auto node = addNew<stage::Sprite>(name);
    node->place(x, titleTop);
    node->hand = true;
    node->childrenTouchable = false;
    node->drawing().rect({0, -10, width, 64}, {0, 0.0f});
    node->addNew<stage::Clip>("plate", "InkButton")->fit(width, titleHigh - 4);
    node->addNew<stage::Clip>("chosen", "PearlButton")->fit(width, titleHigh - 4);
    auto title = node->addNew<Text>("title", "", TextStyle{.size = 18, .weight = 800});
    title->place(14, 7);
    title->setField(width - 48, stage::Overflow::shrink);
    node->addNew<stage::Clip>("arrow", "BtnListRoomHeaderSort")->place(width - 28, 14);
    node->on(stage::Pointer::click, this, [this, key] { sortBy(key); });
    sorts[key].node = node;
}

void ListBoardNew::showHeader() {
    auto texts = titles();
    for (std::size_t i : {0, 3, 4}) find<Text>("title" + std::to_string(i))->setText(texts[i]);
    for (Key key : {SORT_BET, SORT_NUMBERUSER}) {
        auto& [node, smallFirst] = sorts[key];
        bool isCurrent = key == currentSortType;
        node->find("chosen")->visible = isCurrent;
        node->find("plate")->visible = !isCurrent;
        node->find<Text>("title")->setText(texts[key + 1]);
        node->find<Text>("title")->setColor({isCurrent ? 0x10233Au : 0xFBF7EEu});
        node->find<stage::Clip>("arrow")->gotoAndStop(smallFirst ? 2 : 1);
    }
}

void ListBoardNew::sortBy(Key key) {
    ui::Root::current().playSoundClick();
    sorts[key].smallFirst = !sorts[key].smallFirst;
    currentSortType = key;
    showHeader();
    drawData();
}

// --- The rows.

// All may be told again whenever something has changed: whoever scrolls or taps there goes on.
void ListBoardNew::LoadListBoard(const std::vector<Ref<Room>>& rooms) {
    showHeader();
    std::map<Id, Ref<ListBoardNewItem>> before;
    for (auto& row : std::exchange(rows, {})) before[row->board.roomId] = row;
    for (auto& room : rooms) {
        if (!room->IsGame()) continue;
        auto known = before.extract(room->getId());
        if (known.empty()) {
            append(room);
        } else {
            rows.push_back(known.mapped());
            rows.back()->board = BoardData(room);
            rows.back()->change();
        }
    }
    for (auto& [id, row] : before) row->removeFromParent();
    drawData();
}

void ListBoardNew::clear() {
    rows.clear();
    boardContainer->removeAll();
    empty->visible = false;
    area->reset();
}

ListBoardNewItem* ListBoardNew::append(Room* room) {
    auto& row = rows.emplace_back(stage::make<ListBoardNewItem>(room));
    row->functionClickBoard = {this, &ListBoardNew::onClickBoard};
    boardContainer->add(row);
    return row;
}

void ListBoardNew::drawData() {
    std::ranges::stable_sort(rows, [this](auto& left, auto& right) {
        const BoardData &a = left->board, &b = right->board;
        auto compare = [this](double one, double other, Key key) {
            return sorts[key].smallFirst ? one < other : one > other;
        };
        if ((a.numUser > 0) != (b.numUser > 0)) return a.numUser > 0;
        for (Key key : {currentSortType, currentSortType == SORT_BET ? SORT_NUMBERUSER : SORT_BET}) {
            double one = key == SORT_BET ? a.betCoin : a.numUser;
            double other = key == SORT_BET ? b.betCoin : b.numUser;
            if (one != other) return compare(one, other, key);
        }
        return a.boardId < b.boardId;
    });
    float y = 0;
    for (auto& row : rows) {
        row->y = y;
        y += ListBoardNewItem::step;
    }
    empty->visible = rows.empty();
    area->isActive = y > height;
    if (!area->isActive) area->reset();
    float last = top + std::min(0.0f, height - y); // what he looked at may be gone
    if (!area->isPlaying && boardContainer->y < last) boardContainer->y = last;
    base::Loop::current().wantFrame();
}

void ListBoardNew::onFrame() {
    empty->alpha = isLoading ? 0 : 1; // there may soon be some, or he will be elsewhere
    bindRowsInSight();
}

// Half a view more than shows, so that a fast finger finds them drawn.
void ListBoardNew::bindRowsInSight() {
    if (!stage() || rows.empty()) return;
    float offset = top - boardContainer->y;
    auto at = [this](float y) {
        return static_cast<std::size_t>(
            std::clamp(y / ListBoardNewItem::step, 0.0f, static_cast<float>(rows.size())));
    };
    std::size_t last = std::min(rows.size(), at(offset + height * 1.5f) + 1);
    for (std::size_t i = at(offset - height / 2); i < last; ++i) rows[i]->bindingData();
}

void ListBoardNew::onClickBoard(const BoardData& board) {
    ui::Root::current().playSoundClick();
    showLoading();
    raise(JoinBoardEvent(JoinBoardEvent::VIEWER_JOIN_BOARD,
                         {.boardID = board.roomId,
                          .isLock = board.isLocked,
                          .isSetPass = board.isLocked && board.hasPassword}));
}

void ListBoardNew::showLoading() {
    showHeader();
    startLoad({0, top, wide, height}, -1, patience, rows.empty() ? 0 : 0.5f);
}
void ListBoardNew::endLoading() { endLoad(); }

// --- News.

ListBoardNewItem* ListBoardNew::rowOf(Id board) const {
    auto found = std::ranges::find(rows, board, [](auto& row) { return row->board.roomId; });
    return found == rows.end() ? nullptr : found->get();
}

void ListBoardNew::change(Id board, const std::function<void(BoardData&)>& change) {
    ListBoardNewItem* row = rowOf(board);
    if (!row) return;
    change(row->board);
    row->change();
}

void ListBoardNew::addBoard(Room* room) {
    if (rowOf(room->getId())) return;
    append(room);
    drawData();
}

void ListBoardNew::removeBoard(Id board) {
    Ref<ListBoardNewItem> row = rowOf(board);
    if (!row) return;
    std::erase(rows, row);
    row->removeFromParent();
    drawData();
}

void ListBoardNew::updateBetCoin(Id board, double bet) {
    change(board, [bet](BoardData& data) { data.betCoin = bet; });
    drawData();
}
void ListBoardNew::updateRule(Id board, const std::string& rules) {
    change(board, [&](BoardData& data) { data.setRules(rules); });
}
void ListBoardNew::updateArrNick(Room* room) {
    bool isNew = false;
    change(room->getId(), [&](BoardData& data) {
        isNew = data.betCoin == 0;
        if (isNew) data = BoardData(room); // what it is played for may come after it
        data.readPlayers(room);
    });
    if (isNew) drawData();
}
void ListBoardNew::updateLockBoard(Id board, bool locked) {
    change(board, [locked](BoardData& data) { data.isLocked = locked; });
}
void ListBoardNew::updatePasswordBoardStatus(Id board, bool hasPassword) {
    change(board, [hasPassword](BoardData& data) { data.hasPassword = hasPassword; });
}

} // namespace table
