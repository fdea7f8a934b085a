#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class Currency;
}

namespace Rivoze::Server::Routes {

struct CurrencyRoutes {
    static constexpr Route<Empty, protos::Currency> Get{"currency.get"};

    static constexpr Route<protos::Currency, protos::Currency> AddCurrencies{"currencyCheats.addCurrencies"};
    // Also how the game tells of what it has paid or given by itself.
    static constexpr Route<protos::Currency, protos::Currency> SetCurrencies{"currencyCheats.setCurrencies"};
};

}  // namespace Rivoze::Server::Routes
