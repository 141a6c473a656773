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
    void forget() override;
    bool moveTo(float share) override;
    bool isSpent() const override { return isStopped || !target; }
    bool moves(const Sprite* parent) const override;
    bool glide(Glides& glides) const override;

private:
    enum class Kind : std::uint8_t { x, y, scaleX, scaleY, rotation, alpha, width, height };
    struct Field {
        Kind kind;
        bool taken; // by a newer tween
        float from, to;
    };
    static constexpr int kinds = 8;

    void lead(Kind kind, std::optional<float> to);
    float read(Kind kind) const;
    void write(Kind kind, float value) const;
    void giveUp(Kind kind);
    float along(float Point::*axis, const Field& field, float share) const;

    Node* target;
    std::uint8_t fieldCount = 0, left = 0; // those that nobody took over
    bool bends = false;
    std::array<Field, kinds> fields;
    std::vector<Point> way; // x and y go through these when it bends
    Tween* next = nullptr;
};

} // namespace stage
