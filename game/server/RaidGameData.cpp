#include "game/server/RaidGameData.h"

#include <algorithm>
#include <limits>

#include "engine/core/PlainName.h"
#include "game/state/ProfilePictures.h"
#include "protocol/raid.pb.h"

namespace Game {

RaidTarget RaidTarget::From(const protos::RaidNextTarget& target) {
    const protos::PublicProfile& rival = target.victim();
    const std::string name = Engine::PlainName(rival.name());
    return {name.empty() ? "Victim" : name, ProfilePictures::NameOf(rival.avatar(), rival.facebook_id()),
            target.next_max_reward()};
}

Engine::Result<RaidGameData> RaidGameData::From(const protos::RaidResponse& answer, RaidTarget rival) {
    constexpr int mostCards = 12;
    const auto isAmount = [](std::int64_t number) {
        return number >= 0 && number <= std::numeric_limits<int>::max();
    };
    const auto isPrize = [](int card) { return card >= 1 && card <= 3; };

    RaidGameData game;
    const auto& possible = answer.possible_prizes();
    if (possible.size() != int(game.prizes.prizes.size()) || !std::ranges::all_of(possible, isAmount))
        return Engine::MakeError("A raid has three prizes");
    std::ranges::transform(possible, game.prizes.prizes.begin(),
                           [](std::int64_t prize) { return static_cast<int>(prize); });

    game.prizes.cards.assign(answer.prize_cards().begin(), answer.prize_cards().end());
    const auto& cards = game.prizes.cards;
    if (cards.empty() || cards.size() > mostCards || !std::ranges::all_of(cards, isPrize))
        return Engine::MakeError("A raid has 1 to 12 cards, each for one of its prizes");
    if (game.Reward() != answer.reward())
        return Engine::MakeError("A raid's cards promise " + std::to_string(game.Reward()) +
                                 " coins, but it pays " + std::to_string(answer.reward()));

    if (isAmount(answer.new_raid_bin_amount()))
        game.raidBinLevelAfterRaid = static_cast<int>(answer.new_raid_bin_amount());
    if (isAmount(answer.new_raid_bin_size()))
        game.raidBinSizeAfterRaid = static_cast<int>(answer.new_raid_bin_size());
    game.rival = std::move(rival);
    if (answer.next_target().has_victim()) game.nextRival = RaidTarget::From(answer.next_target());
    return game;
}

}  // namespace Game
