#pragma once

#include <vector>

#include "engine/scene/Templates.h"
#include "engine/ui/RecyclingList.h"
#include "game/events/RankingRow.h"

namespace Game {

// Those who compete, the best first, with a heading above each part that leads elsewhere. The player's own
// row stays at the edge while it is out of sight.
class RankingList : public Engine::Component, private Engine::CellSource {
public:
    static auto Fields() {
        using Self = RankingList;
        return Engine::Members<&Self::list, &Self::row, &Self::ownRow, &Self::pinnedRow, &Self::movingUp,
                               &Self::staying, &Self::movingDown>();
    }

    // Begins with the player's own row in sight. From then on players look around in it as they like; whoever
    // stays with their row goes along when they have risen or fallen.
    void Show(const protos::LeagueDivisionLeaderboard& newRanking);
    // Begins with the best, until it rolls to the player.
    void StayWithTheBest();
    void RollToPlayer();

    void EveryFrame() override;
    void WhenDisabled() override { ownLine = -1; }
    void WhenDestroyed() override { list->SetSource(nullptr); }

private:
    int GetNumberOfCells(const Engine::RecyclingList&) override { return static_cast<int>(lines.size()); }
    float GetCellViewSize(const Engine::RecyclingList&, int line) override;
    Engine::SceneObject& GetCellView(Engine::RecyclingList&, int line, int cell) override;

    // A place in the ranking, or the heading above the next one.
    struct Line {
        int place = 0;
        bool isHeading = false;
    };
    bool IsOwn(int place) const;
    const Engine::Template<Engine::UiRect>& HeadingOf(protos::LeagueResult result) const;

    Engine::Handle<Engine::RecyclingList> list;
    Engine::Template<RankingRow> row, ownRow;
    Engine::Handle<RankingRow> pinnedRow;
    Engine::Template<Engine::UiRect> movingUp, staying, movingDown;

    protos::LeagueDivisionLeaderboard ranking;
    std::vector<Line> lines;
    int ownLine = -1;
    bool staysWithTheBest = false;
};

}  // namespace Game
