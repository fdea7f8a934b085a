#include "game/state/GainBook.h"

#include <algorithm>

#include "engine/core/Crypto.h"
#include "game/state/Balances.h"
#include "game/state/GlobalManager.h"
#include "game/state/StoredRecord.h"
#include "protocol/currency.pb.h"
#include "protocol/reward.pb.h"

namespace Game {

using protos::AwardType;

template struct StoredText<std::vector<GainBook::Gain>>;

namespace {

std::string NewName(const std::string& source = "gain-") {
    return source + Engine::ToHex(Engine::SecretBytes(6));
}

}  // namespace

GainBook::GainBook()
    : GainBook(GlobalManager::Instance().rewardsManager, GlobalManager::Instance().playerData) {}

void GainBook::Add(AwardType award, int amount, const std::string& name) {
    const Rules::GoodsKind& kind = Rules::KindOf(award);
    const Balance* balance = BalanceOf(award);
    const bool waits = balance && balance->waiting;
    if (!waits && !IsPowerUp(kind)) return rewards.AddReward(award, amount);
    if (amount == 0 || IsCounted(name) || std::ranges::count(gains.Get(), name, &Gain::name) > 0) return;
    gains.Change([&](std::vector<Gain>& all) {
        // What comes in many pieces without a name is one gain while it waits.
        const auto same = std::ranges::find_if(all, [&](const Gain& other) {
            return name.empty() && waits && !other.isCounted && !other.isServers && !other.isKept &&
                   other.kind == award && other.name.starts_with("gain-");
        });
        if (same != all.end()) {
            same->amount += amount;
        } else {
            // Power-ups are in the balances that are told next, shown or not.
            all.push_back({name.empty() ? NewName() : name, award, amount, !waits});
        }
    });
    if (waits) return (playerData.*balance->waiting).Add(amount);
    // A period is one, however many are given.
    if (kind.freeMinutes > 0) rewards.AddReward(award, amount);
    playerData.powerUpData.AddDelta(PowerUpOf(kind), DeltaOf(kind), kind.freeMinutes > 0 ? 1 : amount);
}

void GainBook::Add(const protos::PlayerAwards& awards, const std::string& name) {
    // Its pieces land one after the other.
    const std::string pieces = (name.empty() ? NewName() : name) + '/';
    int piece = 0;
    const auto add = [&](const auto& self, const auto& list) -> void {
        for (const protos::PlayerAward& award : list) {
            if (award.type() == protos::AWARD_CHEST) {
                self(self, award.chest_data().content());
            } else {
                Add(award.type(), static_cast<int>(award.quantity()), pieces + std::to_string(piece++));
            }
        }
    };
    add(add, awards.awards());
}

void GainBook::AddClaimed(const protos::PlayerAwards& awards) {
    const std::size_t before = gains.Get().size();
    Add(awards, "");
    gains.Change([&](std::vector<Gain>& all) {
        for (std::size_t i = before; i < all.size(); ++i) all[i].isServers = true;
    });
}

void GainBook::NameFee() { fee.Set(NewName("fee-")); }

void GainBook::AddFee(int tickets) {
    gains.Change([&](std::vector<Gain>& all) {
        all.push_back({fee.Get(), protos::AWARD_TICKETS, -tickets, true});
    });
}

void GainBook::Count(AwardType kind) {
    gains.Change([&](std::vector<Gain>& all) {
        for (Gain& gain : all) gain.isCounted = gain.isCounted || gain.kind == kind;
    });
}

bool GainBook::IsCounted(const std::string& name) const {
    return !name.empty() && std::ranges::any_of(counted.Get(), [&](const std::string& known) {
        return known == name || (known.starts_with(name) && known[name.size()] == '/');
    });
}

int GainBook::TotalOf(AwardType kind) const {
    int total = (playerData.*BalanceOf(kind)->now).Get();
    for (const Gain& gain : gains.Get()) {
        if (gain.kind == kind && gain.isServers && !gain.isCounted) total += gain.amount;
    }
    return total;
}

std::vector<std::string> GainBook::Untold() const {
    std::vector<std::string> untold;
    for (const Gain& gain : gains.Get()) {
        if (gain.isCounted) untold.push_back(gain.name);
    }
    return untold;
}

void GainBook::ForgetTold(const std::vector<std::string>& names) {
    gains.Change([&](std::vector<Gain>& all) {
        std::erase_if(all, [&](const Gain& gain) { return std::ranges::count(names, gain.name) > 0; });
    });
}

void GainBook::Hear(const protos::Currency& balances) {
    const protos::Telling& told = balances.telling();
    counted.Set({told.gains().begin(), told.gains().end()});
    isIncomplete.Set(!balances.has_telling() || told.are_some_unnamed());
}

void GainBook::TakeOver() {
    std::vector<Gain> own, lacking;
    for (const Gain& gain : gains.Get()) {
        const Balance* balance = BalanceOf(static_cast<AwardType>(gain.kind));
        if (gain.isServers || std::ranges::count(counted.Get(), gain.name) > 0) {
            if (!gain.isCounted) (playerData.*balance->waiting).Deduct(gain.amount);
        } else if (gain.amount < 0) {
            (playerData.*balance->now).Deduct(-gain.amount);
            own.push_back(gain);
        } else {
            (gain.isCounted ? lacking : own).push_back(gain);
        }
    }
    gains.Set(std::move(own));
    for (const Gain& gain : lacking) Add(static_cast<AwardType>(gain.kind), gain.amount, gain.name);
}

void GainBook::KeepForServer() {
    gains.Change([](std::vector<Gain>& all) {
        for (Gain& gain : all) gain.isKept = true;
    });
}

void GainBook::ForgetOwn() {
    gains.Change([](std::vector<Gain>& all) {
        std::erase_if(all, [](const Gain& gain) { return gain.isCounted && !gain.isKept; });
    });
}

}  // namespace Game
