#include "backend/game/Feature.h"

namespace Backend {

// Each stands in the file of its name.
namespace Routes {

Feature Arcade();
Feature Attacks();
Feature Balances();
Feature Configuration();
Feature Developers();
Feature FreeTickets();
Feature Levels();
Feature News();
Feature NotOpenYet();
Feature Park();
Feature Profiles();
Feature Session();

}  // namespace Routes

std::vector<Feature> AllFeatures(bool isForDevelopers) {
    std::vector<Feature> features{Routes::Session(),  Routes::Configuration(), Routes::Levels(),
                                  Routes::Balances(), Routes::Park(),          Routes::FreeTickets(),
                                  Routes::Attacks(),  Routes::News(),          Routes::Profiles(),
                                  Routes::Arcade(),   Routes::NotOpenYet()};
    if (isForDevelopers) features.push_back(Routes::Developers());
    return features;
}

protos::StartupResponse DescribeAtStart(Turn& turn) {
    protos::StartupResponse response;
    for (const Feature& feature : turn.features) {
        if (feature.tellAtStart) feature.tellAtStart(turn, response);
    }
    return response;
}

}  // namespace Backend
