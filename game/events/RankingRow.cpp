#include "game/events/RankingRow.h"

#include "game/events/PrizeBalloon.h"
#include "game/state/ProfilePictures.h"
#include "game/ui/GoodsLook.h"
#include "game/ui/NumberText.h"
#include "game/ui/Ranks.h"
#include "localization/Localizer.h"

namespace Game {

using Vuderaz::Localization::Localizer;

void RankingRow::Setup(const protos::LeagueDivisionLeaderboardEntry& place, bool isOwn) {
    const protos::LeaderboardEntry& who = place.leaderboard_entry();
    const protos::PublicProfile& profile = who.profile();
    const bool isTinted = ShowRank(who.rank(), *medal, *rank) && !medalTints.empty();
    ground->SetColor(isTinted ? medalTints.at(who.rank() - 1) : Engine::Color());
    picture->Show(ProfilePictures::NameOf(profile.avatar(), profile.facebook_id()));
    playerName->SetText(isOwn ? Localizer::Localize("you").text : profile.name());
    points->SetText(NumberText(who.score()));

    reward = place.reward();
    prize->Object().SetActive(reward.quantity() > 0);
    const GoodsLook look = GoodsLook::Of(reward);
    prize->SetSprite(look.picture);
    // A chest says what is in it when it is tapped.
    prizeAmount->Object().SetActive(reward.quantity() > 0 && !reward.has_chest_data());
    prizeAmount->SetText(look.amount);
}

void RankingRow::SetGround(Engine::Name sprite, std::optional<Engine::Color> edge) {
    ground->SetSprite(sprite);
    for (const auto& label : {rank, playerName, points, prizeAmount}) label->WearEdge(edge);
}

void RankingRow::ShowPrize() {
    if (reward.has_chest_data()) PrizeBalloon::Show(reward.chest_data(), prize->Object());
}

}  // namespace Game
