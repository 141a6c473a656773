#pragma once
#include "stage/Motion.h"

namespace stage {

// Moves fields of one node. It stands in that node's list, through which a newer tween takes its fields over
// and the node's death ends it.
class Tween : public Motion {
public:
    Tween(Node* target, Time duration, const To& to, How how);
    ~Tween() override;

    // The node dies: its tweens end quietly.
    static void letGo(Node* target);
    // Its tweens end where they stand.
    static void stopAll(Node* target);

protected:
    void begin() override;
    void forget() override { begun = false; }
    void moveTo(float share) override;
    bool moves(const Sprite* parent) const override;
    bool isVoid() const override { return !target || (begun && fieldCount == 0); }

private:
    enum class Kind : std::uint8_t { x, y, scaleX, scaleY, rotation, alpha, width, height };
    struct Field {
        Kind kind;
        float from, to;
    };
    static constexpr int kinds = 8;

    void lead(Kind kind, std::optional<float> to);
    float read(Kind kind) const;
    void write(Kind kind, float value);
    void drop(Kind kind);

    Node* target;
    int fieldCount = 0;
    bool begun = false;
    std::array<Field, kinds> fields;
    std::vector<Point> way; // bends x and y through these, the ends included; empty: straight
    Tween* next = nullptr;
};

} // namespace stage
