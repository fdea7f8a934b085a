#include "game/platform/MMPHandler.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "game/attack/AttackCounter.h"
#include "game/state/GlobalManager.h"
#include "game/store/Shop.h"
#include "platform/accounts/providers/Facebook.h"
#include "platform/attribution/Adjust.h"
#include "platform/attribution/Singular.h"

namespace Game {
namespace {

struct Milestone {
    // None for one that isn't a number of the player's own record.
    Stored<int> PlayerData::*value;
    int reached;
    const char *token, *event;
};

constexpr Milestone milestones[] = {
    {&PlayerData::matchLevel, 10, "tq8ya2", "M3 Lvl 10"},
    {&PlayerData::matchLevel, 25, "zr5kbe", "M3 Lvl 25"},
    {&PlayerData::matchLevel, 50, "hx7gua", "M3 Lvl 50"},
    {&PlayerData::sectionLevel, 1, "ye4fzt", "Park 1 Section 1 Complete"},
    {&PlayerData::sectionLevel, 2, "gb2xqk", "Park 1 Section 2 Complete"},
    {&PlayerData::parkLevel, 1, "vd9mtz", "Park 1 Complete"},
    {nullptr, 5, "ka6eyx", "Attack 5 Players"},
};

}  // namespace

MMPHandler::MMPHandler(const Vuderaz::Platform::Adjust* adjust, const Vuderaz::Platform::Singular* singular)
    : adjust(adjust),
      singular(singular) {
    PlayerData& player = GlobalManager::Instance().playerData;
    for (const Milestone& milestone : milestones) {
        Stored<int>& value =
            milestone.value ? player.*milestone.value : AttackCounter::Instance().attacksPerformed;
        value.Subscribe(Engine::Handle(*this), [this, &milestone](int now) {
            if (now == milestone.reached) LogEvent(milestone.token);
        });
    }
    Shop::Instance().paid.Subscribe(Engine::Handle(*this), [this](float dollars) {
        SendPurchaseEvent(dollars, "USD");
        Vuderaz::Platform::Facebook::LogPurchase(dollars, "USD");
    });
}

void MMPHandler::LogEvent(const std::string& token) const {
    if (adjust) {
        adjust->LogEvent(token);
    } else {
        Engine::LogError("AdjustLogEvent Token failed:" + token);
    }
    if (!singular) return Engine::LogError("Singular SendEvent Token failed:" + token);
    const auto known = std::ranges::find(milestones, token, &Milestone::token);
    if (known != std::end(milestones)) singular->SendEvent(known->event);
}

void MMPHandler::SendPurchaseEvent(float price, const std::string& currency) const {
    const auto amount = static_cast<double>(price);
    if (adjust) {
        adjust->LogEvent({"fo8zqa", amount, currency});
    } else {
        Engine::LogError("Adjust LogEvent AdjustEvent failed");
    }
    if (!singular) return Engine::LogError("Singular SendEvent AdjustEvent failed");
    singular->SendCustomRevenueEvent("sdk_iapsubGrossRevenue", currency, amount);
    Engine::Log(
        Engine::Format("Purchase Adjust Event sent with price: {0} and currency: {1}", amount, currency));
}

}  // namespace Game
