#include "backend/game/Feature.h"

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

}  // namespace Backend
