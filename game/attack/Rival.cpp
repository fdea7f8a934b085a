#include "game/attack/Rival.h"

#include <algorithm>
#include <functional>

#include "engine/core/PlainName.h"
#include "game/server/Bots.h"
#include "game/state/GlobalManager.h"
#include "game/state/ProfilePictures.h"
#include "protocol/attack.pb.h"
#include "rules/BotHome.h"

namespace Game {

namespace {

const Rules::Parks& Parks() { return GlobalManager::Instance().rules.parks; }

Rules::BotHome HomeOfBot(std::size_t number) {
    const PlayerData& player = GlobalManager::Instance().playerData;
    return Rules::BotHome::Of(number, {player.parkLevel.Get(), player.sectionLevel.Get()}, Parks());
}

}  // namespace

Engine::Result<Rival> Rival::From(const protos::OpponentInfo& told) {
    const protos::PublicProfile& profile = told.public_profile();
    const protos::ParkState& park = told.park_state();
    Rival rival{.playerId = profile.player_id(),
                .name = Engine::PlainName(profile.name()),
                .picture = ProfilePictures::NameOf(profile.avatar(), profile.facebook_id()),
                .stars = profile.stars(),
                .place = {static_cast<int>(park.park_level()), static_cast<int>(park.section_level())}};
    if (!told.has_park_state()) {
        Rules::BotHome home = HomeOfBot(std::hash<std::string>()(rival.playerId));
        rival.place = home.place;
        rival.buildings = std::move(home.buildings);
    }
    const Rules::SectionInfo* section = Parks().SectionAt(rival.place);
    if (rival.playerId.empty() || !section)
        return Engine::MakeError("'" + rival.name + "' can't be attacked: there is no such park or player");
    if (!told.has_park_state()) return rival;
    for (const Rules::SectionItem& item : section->sectionItems) {
        Rules::Building& building = rival.buildings.emplace_back();
        if (item.index >= park.buildings_size()) continue;
        const protos::Building& told = park.buildings(item.index);
        const int highest = static_cast<int>(item.buildLevels.size());
        building = {static_cast<int>(std::clamp<std::int64_t>(told.level(), 0, highest)), told.healthy()};
    }
    if (std::ranges::none_of(rival.buildings, [](const auto& building) { return building.level > 0; }))
        return Engine::MakeError("Nothing stands in the park of '" + rival.name + "'");
    return rival;
}

Rival Rival::Of(const BotRecord& bot) {
    Rules::BotHome home = HomeOfBot(bot.number);
    const int stars = Parks().Stars(home.place, home.buildings);
    return {"", bot.name, bot.prefabName, stars, home.place, std::move(home.buildings)};
}

const Rules::SectionInfo& Rival::Section() const { return *Parks().SectionAt(place); }

}  // namespace Game
