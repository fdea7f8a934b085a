#include "game/events/RankingList.h"

#include <utility>

#include "game/state/GlobalManager.h"
#include "game/ui/Edges.h"

namespace Game {

namespace {

constexpr float middle = 0.5f;

// Whoever falls, and the player among them, stand on red.
void Fill(RankingRow& row, const protos::LeagueDivisionLeaderboardEntry& place, bool isOwn) {
    row.Setup(place, isOwn);
    const bool isFalling = place.result() == protos::LEAGUE_RESULT_DEMOTED;
    if (isOwn) return isFalling ? row.SetGround("ui/card-red", Edges::red) : row.SetGround("ui/card-gold");
    row.SetGround(isFalling ? "ui/list-row-red" : "ui/list-row");
}

}  // namespace

bool RankingList::IsOwn(int place) const {
    return ranking.entries(place).leaderboard_entry().player_id() == GlobalManager::Instance().playerId;
}

const Engine::Template<Engine::UiRect>& RankingList::HeadingOf(protos::LeagueResult result) const {
    if (result == protos::LEAGUE_RESULT_PROMOTED) return movingUp;
    return result == protos::LEAGUE_RESULT_STAYED ? staying : movingDown;
}

void RankingList::Show(const protos::LeagueDivisionLeaderboard& newRanking) {
    ranking = newRanking;
    lines.clear();
    const Engine::ScrollView& scroller = list->Scroller();
    const bool goesAlong =
        ownLine >= 0 && list->CellAt(ownLine) && !scroller.IsDragged() && !scroller.IsScrollingByItself();
    const bool isSeen = std::exchange(ownLine, -1) >= 0;
    auto last = protos::LEAGUE_RESULT_UNKNOWN;
    for (int place = 0; place < ranking.entries_size(); ++place) {
        const protos::LeagueResult result = ranking.entries(place).result();
        if (result != std::exchange(last, result)) lines.push_back({place, true});
        if (IsOwn(place)) ownLine = static_cast<int>(lines.size());
        lines.push_back({place, false});
    }
    isSeen ? list->Refresh() : list->SetSource(this);
    if (ownLine < 0) return pinnedRow->Object().SetActive(false);
    Fill(*pinnedRow, ranking.entries(lines[static_cast<std::size_t>(ownLine)].place), true);
    if (staysWithTheBest) return;
    if (!isSeen) return list->JumpTo(ownLine, middle);
    if (goesAlong && !list->CellAt(ownLine)) RollToPlayer();
}

void RankingList::StayWithTheBest() {
    staysWithTheBest = true;
    if (!lines.empty()) list->JumpTo(0);
}

void RankingList::RollToPlayer() {
    staysWithTheBest = false;
    constexpr float seconds = 0.8f;
    if (ownLine >= 0) list->JumpTo(ownLine, middle, seconds);
}

void RankingList::EveryFrame() {
    const bool isOutOfSight = ownLine >= 0 && !list->CellAt(ownLine);
    if (pinnedRow->Object().IsActiveSelf() != isOutOfSight) pinnedRow->Object().SetActive(isOutOfSight);
}

float RankingList::GetCellViewSize(const Engine::RecyclingList&, int line) {
    const Line& wanted = lines[static_cast<std::size_t>(line)];
    const Engine::UiRect& cell = wanted.isHeading ? *HeadingOf(ranking.entries(wanted.place).result())
                                                  : *Engine::UiRect::Of((*row).Object());
    return cell.OwnHeight(0);
}

Engine::SceneObject& RankingList::GetCellView(Engine::RecyclingList&, int line, int /*cell*/) {
    const Line& wanted = lines[static_cast<std::size_t>(line)];
    const protos::LeagueDivisionLeaderboardEntry& place = ranking.entries(wanted.place);
    if (wanted.isHeading) return list->TakeCell(HeadingOf(place.result())).Object();
    RankingRow& cell = list->TakeCell(IsOwn(wanted.place) ? ownRow : row);
    Fill(cell, place, IsOwn(wanted.place));
    return cell.Object();
}

}  // namespace Game
