#include "backend/game/Feature.h"

namespace Backend {

// Each stands in the file of its name.
namespace Routes {

Feature AppUpdate();
Feature Arcade();
Feature Attacks();
Feature Balances();
Feature Configuration();
Feature DailyTasks();
Feature Developers();
Feature DropZone();
Feature FreeTickets();
Feature Friends();
Feature Leagues();
Feature Levels();
Feature News();
Feature Offers();
Feature Park();
Feature PopcornParty();
Feature Profiles();
Feature RewardCalendar();
Feature SeasonPass();
Feature Session();
Feature Tournament();
Feature TreasureHunt();
Feature WelcomeBack();

}  // namespace Routes

std::vector<Feature> AllFeatures(bool isForDevelopers) {
    std::vector<Feature> features{
        Routes::Session(),      Routes::Configuration(),  Routes::Levels(),      Routes::Balances(),
        Routes::Park(),         Routes::FreeTickets(),    Routes::Attacks(),     Routes::News(),
        Routes::Profiles(),     Routes::Arcade(),         Routes::DropZone(),    Routes::PopcornParty(),
        Routes::TreasureHunt(), Routes::SeasonPass(),     Routes::DailyTasks(),  Routes::Leagues(),
        Routes::Tournament(),   Routes::RewardCalendar(), Routes::WelcomeBack(), Routes::AppUpdate(),
        Routes::Friends(),      Routes::Offers()};
    if (!isForDevelopers) return features;
    features.push_back(Routes::Developers());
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
