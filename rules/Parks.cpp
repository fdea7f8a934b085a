/*
 * Loads the parks and reckons how far somebody has built, what that is worth and what the next
 * step costs. Progress is a ParkPlace and the Buildings of the section there: all sections before
 * that place count as finished, so TicketHarvest and Stars add them up from the park files.
 * CostOf, Build and IsCompleted work on one building or section. Build takes no coins and changes
 * what CostOf answers, so ask for the cost first.
 */
#include "rules/Parks.h"

#include <algorithm>
#include <array>
#include <nlohmann/json.hpp>
#include <numeric>

#include "engine/core/Journal.h"
#include "engine/storage/Content.h"
#include "protocol/reward.pb.h"
#include "rules/Goods.h"
#include "rules/Tables.h"

namespace Rules {

namespace {

// A park's position in this list is its number in a ParkPlace, so moving an entry would move
// players who build there.
struct ParkList {
    static auto Fields() { return Engine::Members<&ParkList::parks, &ParkList::endOfContent>(); }
    void Check() const { ExpectAtLeast(1, static_cast<int>(parks.size()), "parks: their number"); }

    std::vector<std::string> parks;
    std::string endOfContent;
};

// Adds up what the callable tells of each part: items, sections or buildings. No parts give 0.
template <class Part>
int StagesOf(const std::vector<Part>& parts, auto stages) {
    return std::accumulate(parts.begin(), parts.end(), 0,
                           [&](int sum, const Part& part) { return sum + stages(part); });
}

int LevelsOf(const SectionItem& item) { return static_cast<int>(item.buildLevels.size()); }

// What there is to build where the file can't tell.
constexpr int stagesOfFirstPark = 15, stagesOfPark = 125, stagesOfSection = 25;

}  // namespace

// Park files may also tell what a section gives by a number of their own.
void ReadFrom(const Engine::Json& json, CompletionAward& award) {
    // The number in a file is the position in this array: 3 stands for AWARD_DARTS. New kinds may
    // only go last.
    static constexpr std::array byNumber{protos::AWARD_UNKNOWN,
                                         protos::AWARD_TICKETS,
                                         protos::AWARD_COINS,
                                         protos::AWARD_DARTS,
                                         protos::AWARD_WATER_GUNS,
                                         protos::AWARD_MALLETS,
                                         protos::AWARD_TORNADOES,
                                         protos::AWARD_PRE_LEVEL_ROCKETS,
                                         protos::AWARD_PRE_LEVEL_BOMBS,
                                         protos::AWARD_PRE_LEVEL_COLOR_BOMBS,
                                         protos::AWARD_15_TIMED_PRE_LEVEL_ROCKETS,
                                         protos::AWARD_15_TIMED_PRE_LEVEL_BOMBS,
                                         protos::AWARD_15_TIMED_PRE_LEVEL_COLOR_BOMBS,
                                         protos::AWARD_30_TIMED_PRE_LEVEL_ROCKETS,
                                         protos::AWARD_30_TIMED_PRE_LEVEL_BOMBS,
                                         protos::AWARD_30_TIMED_PRE_LEVEL_COLOR_BOMBS,
                                         protos::AWARD_LEAGUE_POINTS};
    // The number is replaced by a name in a copy, so that the usual reader finds a string. A
    // number past the end becomes its own digits, such as "99", which names no goods, so the
    // constructor of Parks can report and drop it.
    Engine::Json named = json;
    if (const auto type = named.find("type"); type != named.end() && type->is_number_unsigned()) {
        const auto number = type->get<std::size_t>();
        *type = number < byNumber.size() ? protos::AwardType_Name(byNumber[number]) : std::to_string(number);
    }
    DataReader().ReadFields(named, award);
}

int SectionInfo::Stages() const { return StagesOf(sectionItems, LevelsOf); }
int ParkInfo::Stages() const {
    return StagesOf(sections, [](const SectionInfo& section) { return section.Stages(); });
}

void ParkInfo::Check() const {
    ExpectAtLeast(1, static_cast<int>(sections.size()), "sections: their number");
    for (const SectionInfo& section : sections) {
        // Puts the section's name around the checks, so that an error can tell where it arose.
        DataReader::Within(section.name, [&] {
            ExpectAtLeast(0, section.ticketHarvest, "ticketHarvest");
            ExpectAtLeast(1, section.completionAwards, &CompletionAward::quantity,
                          "completionAwards: quantity");
            for (const SectionItem& item : section.sectionItems) {
                // CostOf clamps to the last stage, and without stages its upper bound would be -1,
                // below the lower one.
                ExpectAtLeast(1, LevelsOf(item), "buildLevels: their number");
                // CostOf answers 0 for a finished building, so no real step may cost 0.
                ExpectAtLeast(1, item.buildLevels, &BuildLevel::coinCost, "buildLevels: coinCost");
                ExpectAtLeast(1, item.buildLevels, &BuildLevel::repairCost, "buildLevels: repairCost");
            }
        });
    }
}

// Each hit takes one star while there is one. Level 3 is worth 3; the first hit damages it, worth
// 2; the next leaves it damaged at level 2, worth 1.
void Building::TakeHit() {
    if (isHealthy) {
        // There is nothing to break where nothing stands.
        isHealthy = level == 0;
    } else {
        // It stays damaged even at level 0, so Build has to repair it before it can grow.
        level = std::max(0, level - 1);
    }
}

Parks::Parks() {
    const auto load = [](const std::string& name) {
        ParkInfo park;
        try {
            // If this throws, the park stays empty but still gets its place in the list, so that
            // the numbers of later parks don't shift.
            park = LoadFile<ParkInfo>("Parks/json/" + name);
        } catch (const Engine::DataError& error) {
            // Nothing can be built there, but all else goes on, and nobody loses anything.
            Engine::LogError("A park is missing: " + std::string(error.what()));
        }
        for (SectionInfo& section : park.sections) {
            // Only the unknown award goes; the section and its other awards stay.
            std::erase_if(section.completionAwards, [&](const CompletionAward& award) {
                const bool isKnown = GetRewardType(award.type) != protos::AWARD_UNKNOWN;
                if (!isKnown) Engine::LogError(section.name + " gives what nobody knows: " + award.type);
                return !isKnown;
            });
            for (std::size_t i = 0; i < section.sectionItems.size(); ++i)
                section.sectionItems[i].index = static_cast<int>(i);
        }
        return park;
    };
    // This stands outside the try above: without the list no park would have a number, so its
    // error goes on to the caller.
    const auto list = LoadTable<ParkList>("ParkInfo");
    for (const std::string& name : list.parks) parks.push_back(load(name));
    endOfContent = load(list.endOfContent);
}

const ParkInfo& Parks::ParkAt(int park) const {
    return park < 0 || park >= Count() ? endOfContent : parks[static_cast<std::size_t>(park)];
}

// The pointer leads into this object's own parks and is good only as long as they are.
const SectionInfo* Parks::SectionAt(const ParkPlace& place) const {
    const std::vector<SectionInfo>& sections = ParkAt(place.park).sections;
    const auto number = static_cast<std::size_t>(place.section);
    return place.section < 0 || number >= sections.size() ? nullptr : &sections[number];
}

// With two sections in park 0, {0, 0} leads to {0, 1} and that to {1, 0}. A park without sections
// is left at once. The end leads to itself, so a loop must watch for Count().
ParkPlace Parks::NextPlace(const ParkPlace& place) const {
    if (place.park < 0 || place.park >= Count()) return {Count(), 0};
    const bool isLast = place.section + 1 >= static_cast<int>(ParkAt(place.park).sections.size());
    return isLast ? ParkPlace{place.park + 1, 0} : ParkPlace{place.park, place.section + 1};
}

int Parks::TicketHarvest(const ParkPlace& place) const {
    int harvest = 0;
    // A place in a park whose file is broken is never reached.
    const int lastPark = place.park < 0 ? Count() : place.park;
    // Walks in building order and stops before the given place, whose own section isn't completed
    // yet. If park 1 is empty, {1, 3} never comes up: the walk goes from {1, 0} to {2, 0}, and the
    // limit of lastPark ends it there.
    for (ParkPlace at; at != place && at.park < Count() && at.park <= lastPark; at = NextPlace(at)) {
        const SectionInfo* section = SectionAt(at);
        harvest += section ? section->ticketHarvest : 0;
    }
    return harvest;
}

int Parks::Stars(const ParkPlace& place, const std::vector<Building>& buildings) const {
    const int finishedParks = place.park < 0 ? Count() : std::min(place.park, Count());
    int stars = 0;
    for (int park = 0; park < finishedParks; ++park) {
        const ParkInfo& finished = ParkAt(park);
        // A park without sections counts with a fixed number of stages, so that a broken file
        // doesn't take away its stars.
        stars += !finished.sections.empty() ? finished.Stages()
                 : park == 0                ? stagesOfFirstPark
                                            : stagesOfPark;
    }
    // Past the last park no section is under way, so the buildings are not counted.
    if (finishedParks == Count()) return stars;
    for (int section = 0; section < place.section; ++section) {
        const SectionInfo* finished = SectionAt({place.park, section});
        stars += finished ? finished->Stages() : stagesOfSection;
    }
    // Damage lowers the stars only here, in the current section; finished ones count in full.
    return stars + StagesOf(buildings, [](const Building& building) { return building.Worth(); });
}

int CostOf(const SectionItem& item, const Building& building) {
    const auto stage = [&](int level) { return item.buildLevels.at(static_cast<std::size_t>(level)); };
    // A repair is priced by the stage reached: damaged at level 3, it costs the repairCost of
    // buildLevels[2]. The clamp lets level 0 pay for the first stage, and a level beyond the
    // item's stages for the last.
    if (!building.isHealthy) return stage(std::clamp(building.level - 1, 0, LevelsOf(item) - 1)).repairCost;
    // The level is also the index of the next stage: at level 0, buildLevels[0] is due.
    return building.level < LevelsOf(item) ? stage(building.level).coinCost : 0;
}

// A repair comes before any new stage and is a step of its own: damaged at level 2 becomes whole
// at level 2, and only the next call makes it 3.
bool Build(const SectionItem& item, Building& building) {
    if (!building.isHealthy) {
        // What was damaged down to the ground stands again.
        building = {std::max(1, building.level), true};
        return true;
    }
    if (building.level >= LevelsOf(item)) return false;
    ++building.level;
    return true;
}

// Damage holds completion back. Two items of three stages need 6; with both at level 3 and one
// damaged, there are only 5.
bool IsCompleted(const SectionInfo& section, const std::vector<Building>& buildings) {
    return StagesOf(buildings, [](const Building& building) { return building.Worth(); }) >= section.Stages();
}

}  // namespace Rules
