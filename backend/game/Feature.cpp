#include "backend/game/Feature.h"

#include <algorithm>

#include "protocol/reward.pb.h"

namespace Backend {
namespace Routes {

// Each stands in the file of its name.
static std::vector<Feature> All(bool isForDevelopers) {
    using File = Feature();
    std::vector<Feature> features;
#define FEATURE(Name) \
    File Name;        \
    features.push_back(Name())

    FEATURE(Session);
    FEATURE(Configuration);
    FEATURE(Levels);
    FEATURE(Balances);
    FEATURE(Park);
    FEATURE(FreeTickets);
    FEATURE(Attacks);
    FEATURE(News);
    FEATURE(Profiles);
    FEATURE(Arcade);
    FEATURE(DropZone);
    FEATURE(PopcornParty);
    FEATURE(TreasureHunt);
    FEATURE(SeasonPass);
    FEATURE(DailyTasks);
    FEATURE(Leagues);
    FEATURE(Tournament);
    FEATURE(RewardCalendar);
    FEATURE(WelcomeBack);
    FEATURE(AppUpdate);
    FEATURE(Friends);
    FEATURE(Offers);
    if (isForDevelopers) {
        FEATURE(Developers);
    }

#undef FEATURE
    return features;
}

}  // namespace Routes

std::vector<Feature> AllFeatures(bool isForDevelopers) {
    std::vector<Feature> features = Routes::All(isForDevelopers);
    if (!isForDevelopers) return features;
    for (Feature& feature : features)
        feature.routes.insert(feature.routes.end(), feature.forDevelopers.begin(),
                              feature.forDevelopers.end());
    return features;
}

void Turn::Note(Deed deed, int count) {
    if (!isCounted || count < 1) return;
    for (const Feature& feature : features) {
        if (feature.hear) feature.hear(*this, deed, count);
    }
}

namespace {

bool IsPrize(const google::protobuf::Descriptor& type) {
    return &type == protos::PlayerAward::descriptor() || &type == protos::PlayerAwards::descriptor();
}

// What else it holds may only tell what there is to win.
bool TellsPrize(const google::protobuf::Message& answer) {
    std::vector<const google::protobuf::FieldDescriptor*> fields;
    answer.GetReflection()->ListFields(answer, &fields);
    return !fields.empty() &&
           (IsPrize(*answer.GetDescriptor()) || std::ranges::any_of(fields, [](const auto* field) {
                return field->message_type() && IsPrize(*field->message_type());
            }));
}

}  // namespace

std::string GameRoute::Say(const google::protobuf::Message& answer, const Turn& turn,
                           const Rivoze::Server::Routes::ServerRoute& route, bool isClaim) {
    const std::string name(route.GetMetagameRoute());
    if (turn.hasGiven && !isClaim)
        throw std::logic_error(name + " gives the player something, and has to be a ClaimRoute for that");
    if (isClaim && !turn.hasGiven && TellsPrize(answer))
        throw std::logic_error(name + " tells of a prize that it doesn't give: turn.Give(prize)");
    return Protocol::Encode(answer, turn.guest.format);
}

void Turn::Give(const protos::PlayerAward& prize) {
    hasGiven = true;
    Backend::Give(player, prize, now);
}

protos::StartupResponse DescribeAtStart(Turn& turn) {
    protos::StartupResponse response;
    for (const Feature& feature : turn.features) {
        if (feature.tellAtStart) feature.tellAtStart(turn, response);
    }
    return response;
}

void DescribeAfterLevel(Turn& turn, protos::Match3FinishResponse& response) {
    for (const Feature& feature : turn.features) {
        if (feature.tellAfterLevel) feature.tellAfterLevel(turn, response);
    }
}

Rules::TicketBonuses TicketBonusesOf(Turn& turn) {
    Rules::TicketBonuses bonuses;
    for (const Feature& feature : turn.features) {
        if (feature.raiseTickets) feature.raiseTickets(turn, bonuses);
    }
    return bonuses;
}

int ChosenLevel(Turn& turn) {
    for (const Feature& feature : turn.features) {
        if (const int level = feature.chooseLevel ? feature.chooseLevel(turn) : 0) return level;
    }
    return 0;
}

}  // namespace Backend
