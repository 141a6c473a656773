#pragma once
#include "base/Loop.h"
#include "stage/Sprite.h"

namespace ui {

// A row that begins to show something, or to move, when it comes into sight, and rests out of it.
class SeenRow {
public:
    virtual ~SeenRow() = default;
    virtual void onSight(bool isSeen) = 0;
};

// Lets a list of any length cost what shows of it: of its children only those in sight are drawn and looked
// at while it scrolls.
class LongList {
public:
    explicit LongList(stage::Sprite* list) : list(list) {}

    // Once a frame: `area`, in the list's own units, is what can be seen now.
    void show(const stage::Rect& area);
    // The box around all that is in the list, in its own units.
    const stage::Rect& whole();
    // Measures everything anew with the next use, as before a drag.
    void forget() { measuredAt = -1; }

private:
    struct Row {
        explicit Row(const stage::Node& row)
            : place(row.matrix()), revision(row.revision()), box(row.bounds()) {}
        stage::Matrix place;
        int revision;
        stage::Rect box;
    };
    bool isMoved(int place);
    bool isAnyMoved();
    void measure();
    std::pair<int, int> stripsOf(const stage::Rect& box) const;
    void tellRows();

    stage::Ref<stage::Sprite> list;
    std::vector<Row> rows;
    // The list cut across its longer side, with the rows that touch each strip.
    std::vector<std::vector<int>> strips;
    std::vector<stage::Ref<stage::Node>> told; // that they are in sight
    stage::Rect all, seen;
    int measuredAt = -1;   // the tree's revision
    bool isNew = false;    // measured since it was last shown
    base::Time lookedAt{}; // all rows
};

} // namespace ui
