#pragma once

#include <string>
#include <vector>

#include "engine/data/Members.h"

namespace Rules {

struct BuildLevel {
    static auto Fields() { return Engine::Members<&BuildLevel::coinCost, &BuildLevel::repairCost>(); }
    int coinCost = 0, repairCost = 0;
};

struct SectionItem {
    static auto Fields() { return Engine::Members<&SectionItem::index, &SectionItem::buildLevels>(); }
    int index = 0;  // its place, whatever the file says
    std::vector<BuildLevel> buildLevels;
};

struct CompletionAward {
    static auto Fields() { return Engine::Members<&CompletionAward::type, &CompletionAward::quantity>(); }
    std::string type;  // by its name; see Goods.h
    int quantity = 0;
};

struct SectionInfo {
    static auto Fields() {
        using Self = SectionInfo;
        return Engine::Members<&Self::id, &Self::name, &Self::prefabOverride, &Self::ticketHarvest,
                               &Self::completionAwards, &Self::sectionItems>();
    }
    int Stages() const;

    int id = 0;
    std::string name, prefabOverride;
    int ticketHarvest = 0;  // what it adds to the free tickets once it is completed
    std::vector<CompletionAward> completionAwards;
    std::vector<SectionItem> sectionItems;
};

struct ParkInfo {
    static auto Fields() {
        using Self = ParkInfo;
        return Engine::Members<&Self::id, &Self::name, &Self::completionAwards, &Self::sections>();
    }
    void Check() const;
    int Stages() const;

    int id = 0;
    std::string name;  // its text's key
    std::vector<CompletionAward> completionAwards;
    std::vector<SectionInfo> sections;
};

// Where somebody builds. After the last park, the park is the number of parks.
struct ParkPlace {
    int park = 0, section = 0;
    friend auto operator<=>(const ParkPlace&, const ParkPlace&) = default;

    // Under which the awards for its section are counted: "section-0-1".
    std::string AwardsName() const {
        return "section-" + std::to_string(park) + '-' + std::to_string(section);
    }
};

// What stands in one place of a section.
struct Building {
    int level = 0;
    bool isHealthy = true;
    friend bool operator==(const Building&, const Building&) = default;

    // In stars. Damage takes one until it is repaired.
    int Worth() const { return isHealthy || level == 0 ? level : level - 1; }
    // An attack damages what is whole, and takes a stage of what lies in ruins.
    void TakeHit();
};

// All parks, in the order in which they are built.
class Parks {
public:
    // Reads "tables/ParkInfo", which must be whole, and the files that it names. One that is broken is told,
    // and leaves a park without sections.
    Parks();
    Parks(std::vector<ParkInfo> parks, ParkInfo endOfContent)
        : parks(std::move(parks)),
          endOfContent(std::move(endOfContent)) {}

    int Count() const { return static_cast<int>(parks.size()); }
    // Any number outside the parks is that of the last one, where nothing is left to build.
    const ParkInfo& ParkAt(int park) const;
    // None where there is none.
    const SectionInfo* SectionAt(const ParkPlace& place) const;
    // The place after a completed section.
    ParkPlace NextPlace(const ParkPlace& place) const;

    // What the sections that somebody has completed add to their free tickets.
    int TicketHarvest(const ParkPlace& place) const;
    // All that somebody has built.
    int Stars(const ParkPlace& place, const std::vector<Building>& buildings) const;

private:
    std::vector<ParkInfo> parks;
    ParkInfo endOfContent;
};

// What the next step at a building costs: its repair, or its next stage. 0 when it is finished.
int CostOf(const SectionItem& item, const Building& building);
// Takes that step. False when it is finished.
bool Build(const SectionItem& item, Building& building);
bool IsCompleted(const SectionInfo& section, const std::vector<Building>& buildings);

}  // namespace Rules
