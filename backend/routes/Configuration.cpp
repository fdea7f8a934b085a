#include "protocol/configuration.pb.h"

#include <google/protobuf/struct.pb.h>

#include <nlohmann/json.hpp>

#include "backend/game/Feature.h"
#include "engine/core/Crypto.h"
#include "engine/data/ReadData.h"
#include "protocol/routes/ConfigurationRoutes.h"
#include "protocol/v1/get_configs_args.pb.h"
#include "protocol/v1/get_configs_response.pb.h"
#include "rules/events/EventInfo.h"
#include "rules/events/LeagueInfo.h"
#include "rules/events/Referrals.h"

namespace Backend::Routes {
namespace {

using Engine::Json;
using Rivoze::Server::Routes::ConfigurationRoutes;

constexpr int mostNames = 50;

Json ParkOrder(const Rules::Parks& parks) {
    Json order = Json::array();
    for (int park = 0; park < parks.Count(); ++park) order.push_back(parks.ParkAt(park).name);
    return order;
}

Json UnlockLevels(const Rules::FeatureUnlocks& unlocks) {
    Json features = Json::array();
    for (const Rules::FeatureUnlockInfo& feature : unlocks.features)
        features.push_back({{"type", feature.name}, {"matchLevel", feature.unlockLevel}});
    return features;
}

// An empty one closes them.
Json ReferralsOf(const Rules::Rulebook& rules) {
    const auto* referrals = rules.events.Find<Rules::Referrals>("friends_referral");
    return referrals ? Engine::DataWriter().Write(*referrals) : Json::object();
}

Json LeagueDivisions(const Rules::Rulebook& rules) {
    const auto* info = rules.events.Find<Rules::LeagueInfo>("league");
    if (!info) return Json::array();
    Json divisions = Engine::DataWriter().Write(info->divisions);
    // These are told with each league's ranking.
    for (Json& division : divisions) {
        for (const char* part : {"best_bot", "rewards"}) division.erase(part);
    }
    return divisions;
}

Json Documents(const Rules::Rulebook& rules) {
    const Json nothing = Json::array();
    return {
        {"ContentConstraintsParams",
         {{"parkOrder", ParkOrder(rules.parks)},
          {"lastMatchLevel", lastMatchLevel},
          {"lastActiveParkIndex", rules.parks.Count() - 1}}},
        {"friends/friends_referral", ReferralsOf(rules)},
        {"FtueFeatureUnlock", {{"features", UnlockLevels(rules.featureUnlocks)}}},
        {"league/LeagueInfo", {{"divisions", LeagueDivisions(rules)}}},
        // One that is left out counts as open.
        {"FeatureFlags", Json::object()},
        {"GeneralConfig",
         {{"preLoadBusinessScene", true}, {"rateUsActivationAfterLevel", 30}, {"rateUsCoolOffLevels", 60}}},
        {"StoreBonus", Engine::DataWriter().Write(rules.storeBonus)},
        // Each level has as many moves as its file says.
        {"LevelMovesConfig", {{"version", "1"}, {"movesByLevel", nothing}}}};
}

// The game reads them by their places in its own list, so that one which nobody knows is there, too, but
// empty.
Engine::Result<protos::ConfigurationList> GetConfigs(Turn& turn,
                                                     const protos::ConfigurationListRequest& request) {
    if (request.config_names_size() > mostNames)
        return Engine::MakeError("There aren't that many configurations");
    // It asks for them as soon as it knows how the player stands.
    turn.Note(Deed::GameBegun);
    const Json documents = Documents(turn.rules);
    protos::ConfigurationList list;
    for (const std::string& name : request.config_names()) {
        const Json data{{"config", documents.value(name, Json::object())}};
        auto& configuration = *list.add_configs();
        configuration.set_name(name);
        configuration.set_version("1");
        const auto read = Protocol::FromJson(data.dump(), *configuration.mutable_data());
        if (!read) return read.error();
    }
    return list;
}

Engine::Result<protos::v1::GetConfigsResponse> GetChanged(Turn& turn,
                                                          const protos::v1::GetConfigsArgs& request) {
    if (request.configs_size() > mostNames) return Engine::MakeError("There aren't that many configurations");
    const Json documents = Documents(turn.rules);
    protos::v1::GetConfigsResponse changed;
    for (const protos::v1::ConfigSpec& wanted : request.configs()) {
        const auto document = documents.find(wanted.name());
        if (document == documents.end()) continue;
        const std::string data = document->dump();
        const std::string hash = Engine::ToHex(Engine::Sha1(data));
        if (hash == wanted.hash()) continue;
        auto& config = *changed.add_updated_configs();
        config.set_name(wanted.name());
        config.set_data(data);
        config.set_hash(hash);
    }
    return changed;
}

protos::ConfigurationList GetVersions(Turn& turn) {
    protos::ConfigurationList list;
    const Json documents = Documents(turn.rules);
    for (const auto& [name, document] : documents.items()) {
        auto& configuration = *list.add_configs();
        configuration.set_name(name);
        configuration.set_version("1");
    }
    return list;
}

}  // namespace

// What the game is told to do in one way or another.
Feature Configuration() {
    return {.routes = {{ConfigurationRoutes::GetConfigs, GetConfigs},
                       {ConfigurationRoutes::GetVersions, GetVersions},
                       {ConfigurationRoutes::GetChanged, GetChanged}}};
}

}  // namespace Backend::Routes
