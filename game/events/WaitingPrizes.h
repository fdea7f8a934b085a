#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/server/Prizes.h"
#include "game/state/PlayerSingleton.h"
#include "game/state/Stored.h"
#include "protocol/reward.pb.h"

namespace Game {

// Prizes of live events that nobody has to claim. The player has won them as soon as the server's total has
// passed a milestone, and home shows them later. They lie on the device until then, so that neither a lost
// answer nor a killed game loses one or pays it twice.
class WaitingPrizes : public PlayerSingleton<WaitingPrizes> {
public:
    struct Milestone {
        int total = 0;
        protos::PlayerAwards prize;
    };

    // The server has told how far the player is in a run, "drop-zone-728": whatever they have passed since it
    // was told last is theirs, on whichever device that was, unless it was counted there. Who can fall says
    // with which attempt they got there.
    void Reach(const std::string& run, int total, const std::vector<Milestone>& milestones, int attempt = 0);
    // The player has just entered this run, and begins with nothing.
    void Begin(const std::string& run);
    // Whatever lies before this total was paid on another device.
    void Skip(const std::string& run, int total, int attempt = 0) { Write({run, total, attempt}); }
    // Something that the server sends until it knows that it was heard.
    void AddOnce(const std::string& run, const protos::PlayerAwards& prize);
    // Another device has counted some of them meanwhile.
    void ForgetCounted();

    // Whether there is one of an event, "drop-zone".
    bool Has(const std::string& event) const;
    // The next one turns into gains, which wait to be seen: see Gains.
    struct Prize {
        std::string run;
        // Of the milestone that brought it; 0 for one of none.
        int total = 0;
        // What it holds, with chests opened and kinds added up.
        std::vector<Gain> contents;
        // As it was promised.
        protos::PlayerAwards awards;
    };
    std::optional<Prize> Collect(const std::string& event);

    void ForgetPlayer() {}

private:
    // How far a run has been paid.
    struct Note {
        static auto Fields() { return Engine::Members<&Note::run, &Note::total, &Note::attempt>(); }
        std::string run;
        int total = 0;
        int attempt = 0;  // 0 for a run in which nobody falls
    };
    struct Waiting {
        static auto Fields() {
            return Engine::Members<&Waiting::run, &Waiting::total, &Waiting::prize, &Waiting::gain>();
        }
        std::string run;
        int total = 0;
        protos::PlayerAwards prize;
        std::string gain;  // as which it is known everywhere
    };

    const Note* Find(const std::string& run) const;
    // In place of the one for the event's run before.
    void Write(Note note);

    Stored<std::vector<Note>> notes{"eventNotes"};
    Stored<std::vector<Waiting>> waiting{"eventPrizes"};
};

}  // namespace Game
