/*
 * Keeps a table of conversion rates and works out from it what an amount of one currency costs in
 * another. The constructor stores each usable rate next to its reverse, so one search from the
 * front serves either direction.
 */
#include "protocol/CurrencyConversionChart.h"

#include <algorithm>
#include <cmath>

namespace Protocol {

CurrencyConversionChart::CurrencyConversionChart(const std::vector<CurrencyConversionRate>& definitions) {
    for (const CurrencyConversionRate& rate : definitions) {
        const float reverse = 1 / rate.ratio;
        // Refuses zero, negative and NaN ratios, an infinite one (its reverse is 0), and one so
        // small that its reverse overflows.
        const bool isSound = rate.ratio > 0 && reverse > 0 && std::isfinite(reverse);
        if (!isSound || rate.from == rate.to) continue;
        rates.push_back(rate);
        rates.push_back({rate.to, rate.from, reverse});
    }
}

const CurrencyConversionRate* CurrencyConversionChart::RateOf(const std::string& from,
                                                              const std::string& to) const {
    const auto rate = std::ranges::find_if(
        rates, [&](const CurrencyConversionRate& known) { return known.from == from && known.to == to; });
    return rate == rates.end() ? nullptr : &*rate;
}

std::optional<std::int64_t> CurrencyConversionChart::GetPriceForAmount(const std::string& from,
                                                                       const std::string& to,
                                                                       std::int64_t amount) const {
    const CurrencyConversionRate* rate = RateOf(from, to);
    if (!rate) return std::nullopt;
    // Rounds up, so the payer never pays too little: at a ratio of 2, an amount of 3 costs ceil(3
    // / 2) = 2.
    const double price = std::ceil(static_cast<double>(amount) / rate->ratio);
    // The first double above the range of int64; casting it or more would be undefined.
    constexpr double tooMuch = 0x1p63;
    if (std::abs(price) >= tooMuch) return std::nullopt;
    return static_cast<std::int64_t>(price);
}

}  // namespace Protocol
