#pragma once

#include <limits>
#include <stdexcept>

#include "engine/core/Result.h"
#include "game/park/BuildStates.h"
#include "game/state/PlayerSingleton.h"
#include "rules/Parks.h"

namespace protos {
class ParkState;
class PublicProfile;
}  // namespace protos

namespace Game {

// So many coins are missing for what was to be built.
class CoinsMissing : public std::runtime_error {
public:
    explicit CoinsMissing(int missing) : runtime_error("There are not enough coins"), missing(missing) {}
    const int missing;
};

// The player's own park. Attractions are numbered by their places in the section.
class Park : public PlayerSingleton<Park> {
public:
    // From now on it takes its part of what the server says.
    static void Listen();

    // --- What stands

    Rules::ParkPlace Place() const;
    // Where the player builds now. It has no attractions when all parks are done, or when its file is broken.
    const Rules::SectionInfo& Section() const;
    // As many as the section has attractions.
    std::vector<Rules::Building> Buildings() const;
    // The picture of whoever damaged it, as ProfilePictures names it. Empty when nobody knows.
    std::string AttackerOf(int item) const;
    // Those built in this section, without what is damaged.
    int Stages() const;
    // The same of all parks.
    int Stars() const;
    // Whether the section is finished, and waits for the player to move on.
    bool IsSectionCompleted() const;

    // --- What the player does

    // What the next stage costs, or the repair of one that is damaged. 0 when it is complete.
    int CostOf(int item) const;
    // Builds the next stage or repairs: checks, pays, gives the star and tells the server. Refused with
    // `CoinsMissing`, or when there is nothing to do.
    Engine::Result<> Build(int item);
    // From a completed section to the next one. What the section gives is booked in the same call, and more
    // free tickets come from now on. The server has gone there with the last stage, and takes the totals.
    Engine::Result<> MoveOn();

    // --- What others do

    // An attack got through. None: the attacker stays unknown. False where nothing stands, or the section is
    // finished: the server has gone on from there.
    bool TakeHit(int item, const protos::PublicProfile* attacker = nullptr);
    // What the server says. Where it has moved on already, the section's chest comes first.
    void Take(const protos::ParkState& state);
    // The server keeps later parks closed. Who gets there waits where nothing is left to build.
    void OpenUpTo(int lastPark);
    int OpenParks() const { return openParks; }

    // --- Raised once all is booked, with the attraction's number

    Engine::Event<int> built, repaired, damaged;
    Engine::Event<> movedOn;
    // The server says that another section, or something else in it, stands.
    Engine::Event<> replaced;

    void WhenCreated() override;

    void ForgetPlayer() {}

private:
    void Put(int item, const Rules::Building& building, const protos::PublicProfile* attacker = nullptr);
    // For what the store had lost.
    std::vector<SectionItemState> Rebuilt() const;

    int openParks = std::numeric_limits<int>::max();
    Stored<std::vector<SectionItemState>> buildStates{"buildStates"};
};

}  // namespace Game
