/*
 * Counts the number in a label from `from` to `to` along a curve. A tween writes the steps, and
 * its end goes through `StopToFinal`, which writes the exact goal and tells the event.
 */
#include "engine/ui/tween/UITween_Add_Currency.h"

#include <charconv>

namespace Dired::VFX::UITWeen {

using Engine::Label;

namespace {

// 0 for what is no whole number.
std::int32_t NumberIn(std::string_view text) {
    constexpr std::string_view spaces = " \t\r\n";
    const std::size_t first = text.find_first_not_of(spaces);
    if (first == text.npos) return 0;
    // `from_chars` takes neither spaces in front nor a plus sign, so both go first: " +12 " gives
    // 12, while "12 a" gives 0.
    text = text.substr(first, text.find_last_not_of(spaces) + 1 - first);
    if (text.starts_with('+')) text.remove_prefix(1);
    std::int32_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? number : 0;
}

}  // namespace

void UITween_Add_Currency::WhenEnabled() {
    if (playOnEnable) Play();
}

void UITween_Add_Currency::FirstFrame() {
    const Label* label = Get<Label>();
    if (fromCurrent) from = label ? NumberIn(label->Text()) : 0;
}

void UITween_Add_Currency::Play() {
    Stop();
    const auto show = [this](float share) {
        // Clamped, so a curve that overshoots doesn't count past the goal. The difference is taken
        // in double, where it can't overflow.
        const double way = Engine::Clamp01(curve.At(share));
        Write(static_cast<std::int32_t>(from + (static_cast<double>(to) - from) * way));
    };
    count = Engine::Tweens::Current().Value(0, 1, duration, show, this).Then([this] { StopToFinal(); });
}

void UITween_Add_Currency::PlayTo(std::int32_t value) {
    to = value;
    Play();
}

void UITween_Add_Currency::PlayAdd(std::int32_t value) {
    keepAddedValue = true;
    PlayTo(from + value);
}

void UITween_Add_Currency::StopToFinal() {
    Stop();
    Write(to);
    // Before the event, so that a `PlayAdd` from there builds on the new total: 100 plus 50 leaves
    // 150 to begin from.
    if (keepAddedValue) from = to;
    onStopEvent();
}

void UITween_Add_Currency::Write(std::int32_t number) {
    if (Label* label = Get<Label>()) label->SetText(prefix + std::to_string(number) + sufix);
}

}  // namespace Dired::VFX::UITWeen
