/*
 * Refuses a treasure hunt whose islands don't form a route that can be drawn. Each event needs
 * from two islands up to mostMilestones.
 */
#include "rules/events/TreasureHuntInfo.h"

#include "engine/data/DataReader.h"
#include "rules/events/EventInfo.h"

namespace Rules {

void TreasureHuntInfo::Check() const {
    using Engine::DataReader;
    DataReader::Expect(!events.empty(), "nothing would take place");
    for (const protos::TreasureHuntEvent& event : events) {
        DataReader::Expect(event.rewarding_milestones_size() > 1, "there is no way from island to island");
        DataReader::Expect(event.rewarding_milestones_size() <= mostMilestones,
                           "there is no room for so many islands");
        // Distances count from the start of each event, so its first island must lie at 1 or
        // further. Two at the same distance fail.
        int criteria = 0;
        for (const protos::Milestone& island : event.rewarding_milestones()) {
            DataReader::Expect(island.required_criteria() > criteria, "each island lies further away");
            DataReader::Expect(island.has_reward(), "an island has no treasure");
            criteria = island.required_criteria();
        }
    }
}

}  // namespace Rules
