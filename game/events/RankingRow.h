#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/ui/PlayerPicture.h"
#include "protocol/league.pb.h"

namespace Game {

// Somebody's place in a ranking: who they are, their points, and what the place brings. A chest tells what is
// in it when it is tapped.
class RankingRow : public Engine::Component {
public:
    static auto Fields() {
        using Self = RankingRow;
        return Engine::Members<&Self::ground, &Self::rank, &Self::medal, &Self::picture, &Self::playerName,
                               &Self::points, &Self::prize, &Self::prizeAmount, &Self::medalTints>();
    }
    static auto Operations() { return Engine::Members<&RankingRow::ShowPrize>(); }

    void Setup(const protos::LeagueDivisionLeaderboardEntry& place, bool isOwn);
    // Another ground, and the edge that white letters have on it.
    void SetGround(Engine::Name sprite, std::optional<Engine::Color> edge = {});

    void ShowPrize();

private:
    Engine::Handle<Engine::Image> ground;
    Engine::Handle<Engine::Label> rank;
    Engine::Handle<Engine::Image> medal;  // in its place for the first three
    Engine::Handle<PlayerPicture> picture;
    Engine::Handle<Engine::Label> playerName, points;
    Engine::Handle<Engine::Image> prize;
    Engine::Handle<Engine::Label> prizeAmount;
    std::vector<Engine::Color> medalTints;  // of the ground; none where the first three have that of all

    protos::PlayerAward reward;
};

}  // namespace Game
