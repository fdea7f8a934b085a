#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/Members.h"

namespace Protocol {

struct CurrencyConversionRate {
    std::string from, to;
    // How much of the second one of the first is worth.
    float ratio = 0;

    static auto Fields() {
        return Engine::Members<&CurrencyConversionRate::from, &CurrencyConversionRate::to,
                               &CurrencyConversionRate::ratio>();
    }
};

// What a wallet's currencies cost in each other. Each rate holds in both directions, and of two for the same
// pair the first. The wallet and its server reckon by it alike, always in favour of whoever is paid.
class CurrencyConversionChart {
public:
    CurrencyConversionChart() = default;
    // Leaves out what isn't above 0: nothing would cost anything.
    explicit CurrencyConversionChart(const std::vector<CurrencyConversionRate>& definitions);

    const std::vector<CurrencyConversionRate>& Rates() const { return rates; }
    bool CanConvertCurrency(const std::string& from, const std::string& to) const {
        return RateOf(from, to) != nullptr;
    }
    // How much has to be paid for so much of the other. None where they don't convert, or not that much.
    std::optional<std::int64_t> GetPriceForAmount(const std::string& from, const std::string& to,
                                                  std::int64_t amount) const;
    // How much of the other comes for so much.
    std::optional<std::int64_t> GetConversionResult(const std::string& from, const std::string& to,
                                                    std::int64_t amount) const {
        return GetPriceForAmount(to, from, amount);
    }

private:
    const CurrencyConversionRate* RateOf(const std::string& from, const std::string& to) const;

    std::vector<CurrencyConversionRate> rates;
};

}  // namespace Protocol
