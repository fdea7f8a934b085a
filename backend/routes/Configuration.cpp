/*
 * Makes a fixed set of named JSON documents out of the rulebook and answers three routes from it.
 * One route gives whole documents by name, one gives only those whose hash differs from the
 * game's, and one lists names with versions. All three share one list, which the first request on
 * whichever route fills and the later ones only read. Contents decides which documents there are;
 * Document then puts each into the two forms that the answers need.
 */
#include "protocol/configuration.pb.h"

#include <google/protobuf/struct.pb.h>

#include <algorithm>
#include <memory>
#include <nlohmann/json.hpp>

#include "backend/game/Feature.h"
#include "engine/core/Crypto.h"
#include "engine/data/ReadData.h"
#include "protocol/routes/ConfigurationRoutes.h"
#include "protocol/v1/get_configs_args.pb.h"
#include "protocol/v1/get_configs_response.pb.h"
#include "rules/WonLevel.h"
#include "rules/events/EventInfo.h"
#include "rules/events/LeagueInfo.h"
#include "rules/events/Referrals.h"

namespace Backend::Routes {
namespace {

using Engine::Json;
using Rivoze::Server::Routes::ConfigurationRoutes;

// A name's place in the array is its park's index, the same count that lastActiveParkIndex uses:
// five parks give places 0 to 4, and 4 is the last.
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
    // The JSON is a value of its own, so that what is erased below stays in the rulebook.
    Json divisions = Engine::DataWriter().Write(info->divisions);
    // These are told with each league's ranking.
    for (Json& division : divisions) {
        // Erasing a key that a division doesn't have does nothing, so either part may be absent.
        for (const char* part : {"best_bot", "rewards"}) division.erase(part);
    }
    return divisions;
}

Json Contents(const Rules::Rulebook& rules) {
    // Bare braces inside the list below wouldn't give an empty array, so it has to be made
    // explicitly.
    const Json nothing = Json::array();
    // The JSON library takes a braced list for an object only if each entry is a pair that begins
    // with a string. One entry of another shape would turn the whole into an array, and the
    // documents would then be named "0", "1" and so on.
    return {
        {"ContentConstraintsParams",
         {{"parkOrder", ParkOrder(rules.parks)},
          {"lastMatchLevel", Rules::WonLevel::last},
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

// A document as games are told it, whichever way they ask.
struct Document {
    Document(const std::string& name, const Json& content) {
        told.set_name(name);
        told.set_version("1");
        Protocol::FromJson(Json{{"config", content}}.dump(), *told.mutable_data()).Ignore();
        news.set_name(name);
        news.set_data(content.dump());
        // Taken from the very text that is sent, so it must come after the data is set. Any change
        // in the content gives another hash, and GetChanged then sends the document again.
        news.set_hash(Engine::ToHex(Engine::Sha1(news.data())));
    }
    const std::string& Name() const { return told.name(); }

    // GetConfigs and GetVersions answer with this form, GetChanged with the other.
    protos::Configuration told;
    protos::v1::Config news;
};
using Documents = std::vector<Document>;

// The game reads them by their places in its own list, so that one which nobody knows is there, too, but
// empty.
Engine::Result<protos::ConfigurationList> GetConfigs(Turn& turn,
                                                     const protos::ConfigurationListRequest& request,
                                                     const Documents& documents) {
    // The answer grows with the request, so the limit is tested before anything is noted or built.
    // Exactly as many names as the limit still pass.
    if (request.config_names_size() > Bounds::mostNames)
        return Engine::MakeError("There aren't that many configurations");
    // It asks for them as soon as it knows how the player stands.
    turn.Note(Deed::GameBegun);
    protos::ConfigurationList list;
    // Each name gets one entry in the order of the request, and a name asked for twice gets two.
    // Leaving one out would shift all that follow.
    for (const std::string& name : request.config_names()) {
        const auto document = std::ranges::find(documents, name, &Document::Name);
        *list.add_configs() =
            document != documents.end() ? document->told : Document(name, Json::object()).told;
    }
    return list;
}

Engine::Result<protos::v1::GetConfigsResponse> GetChanged(Turn&, const protos::v1::GetConfigsArgs& request,
                                                          const Documents& documents) {
    if (request.configs_size() > Bounds::mostNames)
        return Engine::MakeError("There aren't that many configurations");
    protos::v1::GetConfigsResponse changed;
    for (const protos::v1::ConfigSpec& wanted : request.configs()) {
        // A name that isn't found is passed over here, unlike in GetConfigs, since these answers
        // carry their names and needn't keep places.
        const auto document = std::ranges::find(documents, wanted.name(), &Document::Name);
        if (document != documents.end() && document->news.hash() != wanted.hash())
            *changed.add_updated_configs() = document->news;
    }
    return changed;
}

protos::ConfigurationList GetVersions(Turn&, const Empty&, const Documents& documents) {
    protos::ConfigurationList list;
    for (const Document& document : documents) {
        auto& configuration = *list.add_configs();
        configuration.set_name(document.Name());
        configuration.set_version(document.told.version());
    }
    return list;
}

// The rules never change while the servers run, so that each document is made once.
auto WithDocuments(const std::shared_ptr<Documents>& made, auto answer) {
    // The pointer is captured by value, so the list lives as long as any of the handlers that hold
    // it.
    return [made, answer](Turn& turn, const auto& request) {
        // Emptiness is the sign that nothing was made yet. Afterwards the rules of later turns are
        // no longer looked at.
        if (made->empty()) {
            // Needs a name of its own: items() only refers to the JSON, and a temporary could be
            // gone before the loop runs.
            const Json contents = Contents(turn.rules);
            for (const auto& [name, content] : contents.items()) made->emplace_back(name, content);
        }
        return answer(turn, request, *made);
    };
}

}  // namespace

// What the game is told to do in one way or another.
Feature Configuration() {
    const auto made = std::make_shared<Documents>();
    return {.routes = {{ConfigurationRoutes::GetConfigs, WithDocuments(made, GetConfigs)},
                       {ConfigurationRoutes::GetVersions, WithDocuments(made, GetVersions)},
                       {ConfigurationRoutes::GetChanged, WithDocuments(made, GetChanged)}}};
}

}  // namespace Backend::Routes
