/*
 * Refuses a season pass whose seasons can't be climbed step by step. Each season's milestones are
 * walked in order, and each is compared with the one before it.
 */
#include "rules/events/SeasonPassInfo.h"

#include "rules/Tables.h"

namespace Rules {

void SeasonPassInfo::Check() const {
    ExpectAtLeast(1, pointsOfAWin, "points_of_a_win");
    DataReader::Expect(!seasons.empty(), "there is no season");
    for (const protos::BattlePassDetails& season : seasons) {
        // Starts below 0 so that the first milestone may need no points at all. Equal ones fail:
        // 0, 10, 25 pass, 0, 10, 10 don't.
        std::int64_t points = -1;
        DataReader::Expect(season.milestones_size() > 0, "a season has no milestones");
        for (const protos::BattlePassMilestone& milestone : season.milestones()) {
            DataReader::Expect(milestone.required_criteria() > points, "each milestone takes more points");
            DataReader::Expect(milestone.has_free_lane_reward() && milestone.has_premium_lane_reward(),
                               "a milestone has a prize on both lanes");
            points = milestone.required_criteria();
        }
    }
}

}  // namespace Rules
