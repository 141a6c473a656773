#include "stage/Ease.h"
#include <cmath>
#include <numbers>

namespace stage {

namespace {

constexpr float pi = std::numbers::pi_v<float>;

template <int Power> float power(float time, float, float) {
    float result = time;
    for (int i = 1; i < Power; ++i) result *= time;
    return result;
}
float sine(float time, float, float) { return 1 - std::cos(time * pi / 2); }
float expo(float time, float, float) { return time <= 0 ? 0 : std::pow(2.0f, 10 * (time - 1)); }
float circ(float time, float, float) { return 1 - std::sqrt(std::max(0.0f, 1 - time * time)); }
float back(float time, float overshoot, float) { return time * time * ((overshoot + 1) * time - overshoot); }
float elastic(float time, float amplitude, float period) {
    if (time <= 0 || time >= 1) return time <= 0 ? 0 : 1;
    float height = std::max(amplitude, 1.0f);
    float shift = period / (2 * pi) * std::asin(1 / height);
    return -height * std::pow(2.0f, 10 * (time - 1)) * std::sin((time - 1 - shift) * 2 * pi / period);
}
float bounce(float time, float, float) {
    float left = 1 - time;
    constexpr float strength = 7.5625f;
    if (left < 1 / 2.75f) return 1 - strength * left * left;
    for (auto [middle, height] : {std::pair{1.5f, 0.75f}, {2.25f, 0.9375f}, {2.625f, 0.984375f}}) {
        float end = middle == 1.5f ? 2.0f : middle == 2.25f ? 2.5f : 2.75f;
        if (left <= end / 2.75f) {
            left -= middle / 2.75f;
            return 1 - (strength * left * left + height);
        }
    }
    return 0;
}

// The two other forms of a curve that starts slowly.
template <Ease::Curve In> float out(float time, float first, float second) {
    return 1 - In(1 - time, first, second);
}
template <Ease::Curve In> float inOut(float time, float first, float second) {
    return time < 0.5f ? In(time * 2, first, second) / 2 : 1 - In(2 - time * 2, first, second) / 2;
}

} // namespace

Ease Ease::linear() { return {power<1>}; }
Ease Ease::quadIn() { return {power<2>}; }
Ease Ease::quadOut() { return {}; }
Ease Ease::quadInOut() { return {inOut<power<2>>}; }
Ease Ease::cubicIn() { return {power<3>}; }
Ease Ease::cubicOut() { return {out<power<3>>}; }
Ease Ease::cubicInOut() { return {inOut<power<3>>}; }
Ease Ease::quartIn() { return {power<4>}; }
Ease Ease::quartOut() { return {out<power<4>>}; }
Ease Ease::quartInOut() { return {inOut<power<4>>}; }
Ease Ease::quintIn() { return {power<5>}; }
Ease Ease::quintOut() { return {out<power<5>>}; }
Ease Ease::quintInOut() { return {inOut<power<5>>}; }
Ease Ease::sineIn() { return {sine}; }
Ease Ease::sineOut() { return {out<sine>}; }
Ease Ease::sineInOut() { return {inOut<sine>}; }
Ease Ease::expoIn() { return {expo}; }
Ease Ease::expoOut() { return {out<expo>}; }
Ease Ease::expoInOut() { return {inOut<expo>}; }
Ease Ease::circIn() { return {circ}; }
Ease Ease::circOut() { return {out<circ>}; }
Ease Ease::circInOut() { return {inOut<circ>}; }
Ease Ease::bounceIn() { return {bounce}; }
Ease Ease::bounceOut() { return {out<bounce>}; }
Ease Ease::bounceInOut() { return {inOut<bounce>}; }
Ease Ease::backIn(float overshoot) { return {back, overshoot}; }
Ease Ease::backOut(float overshoot) { return {out<back>, overshoot}; }
Ease Ease::backInOut(float overshoot) { return {inOut<back>, overshoot * 1.525f}; }
Ease Ease::elasticIn(float amplitude, float period) { return {elastic, amplitude, period}; }
Ease Ease::elasticOut(float amplitude, float period) { return {out<elastic>, amplitude, period}; }
Ease Ease::elasticInOut(float amplitude, float period) { return {inOut<elastic>, amplitude, period}; }

} // namespace stage
