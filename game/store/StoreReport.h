#pragma once

#include <optional>
#include <string>

#include "game/store/StoreProduct.h"

namespace Game {

// Tells analytics when a shop or an offer opens and closes, and what became of the product that was pressed
// last.
class StoreReport {
public:
    void Opened(const std::string& event, std::string place);
    void Closed(const std::string& event) const;

    void Attempted(const StoreProduct& product) { attemptedPurchase = product, isBought = false; }
    void Bought() { isBought = true; }

    const std::string& Place() const { return place; }

private:
    void Send(const std::string& event, Vuderaz::Platform::TextMap parameters) const;

    std::string place;
    std::optional<StoreProduct> attemptedPurchase;
    bool isBought = false;
};

}  // namespace Game
