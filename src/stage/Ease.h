#pragma once

namespace stage {

// How a movement speeds up and slows down: leads a share of its time, 0 to 1, to a share of its way. The
// curves are Penner's, each `In` (starts slowly), `Out` (ends slowly) and `InOut`.
struct Ease {
    using Curve = float (*)(float time, float first, float second);
    Curve curve = nullptr; // null: quadratic out
    float first = 0, second = 0;

    float operator()(float time) const { return curve ? curve(time, first, second) : time * (2 - time); }

    static Ease linear();
    static Ease quadIn(), quadOut(), quadInOut();
    static Ease cubicIn(), cubicOut(), cubicInOut();
    static Ease quartIn(), quartOut(), quartInOut();
    static Ease quintIn(), quintOut(), quintInOut();
    static Ease sineIn(), sineOut(), sineInOut();
    static Ease expoIn(), expoOut(), expoInOut();
    static Ease circIn(), circOut(), circInOut();
    static Ease bounceIn(), bounceOut(), bounceInOut();
    // How far it swings past its end.
    static Ease backIn(float overshoot = 1.70158f), backOut(float overshoot = 1.70158f),
        backInOut(float overshoot = 1.70158f);
    // Swings of `amplitude` ways (at least 1), each `period` of the time long.
    static Ease elasticIn(float amplitude = 1, float period = 0.3f),
        elasticOut(float amplitude = 1, float period = 0.3f),
        elasticInOut(float amplitude = 1, float period = 0.45f);
};

} // namespace stage
