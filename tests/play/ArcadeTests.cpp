/*
 * Plays the coin machine by commands and checks that tokens, coins, tickets, the next shake and
 * the pieces on the table survive both a killed game and a change to the server's own account of
 * them. Holdings is the snapshot that is compared, and Now takes it. Enter has to come before
 * Drop, which works on the table that Enter looked up.
 */
#include "game/events/arcade/ArcadeManager.h"
#include "game/events/arcade/CollisionController.h"
#include "game/scenes/Transition.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

// The machine with a server that keeps the books.
class ArcadePlayTest : public ServedPlay {
protected:
    struct Holdings {
        int tokens, coins, tickets, shake;
        std::size_t pieces;
        friend bool operator==(const Holdings&, const Holdings&) = default;
        friend std::ostream& operator<<(std::ostream& out, const Holdings& own) {
            return out << own.tokens << " tokens, " << own.coins << " coins, " << own.tickets << " tickets, "
                       << own.shake << " for the next shake; pieces: " << own.pieces;
        }
    };
    static Holdings Now() {
        const ArcadeManager& arcade = ArcadeManager::Instance();
        const auto board = arcade.LoadBoard();
        // Coins and tickets are each kept as a balance and a delta. Only their sum is compared, so
        // an amount that moves from one to the other makes no difference.
        return {Player().arcadeCoins.Get(), Player().coins.Get() + Player().coinDelta.Get(),
                Player().tickets.Get() + Player().ticketDelta.Get(), arcade.arcadeShake.Get(),
                board ? board->board.size() : 0};
    }

    void Enter(const std::string& tokens = "") {
        Do("arcade " + tokens);
        Until([] { return Scene() == "CoinDozerScene"; }, "the machine");
        Do("step 1");
        table = Engine::World::Current().FindOfType<CollisionController>();
    }
    void Drop(int tokens) {
        for (int i = 0; i < tokens; ++i) {
            // The place runs through nine steps and starts over: i = 0 gives -0.8, i = 4 gives 0,
            // i = 8 gives 0.8, and i = 9 is back at -0.8.
            Do("token " + std::to_string((i % 9 - 4) * 0.2));
            Do("step 0.25");
            if (table->CanShake()) Do("press Shake");
        }
    }
    void GoHomeFromMachine() {
        TryUntil(
            {"press Exit", "press CollectButton"}, [] { return Scene() == "BusinessScene"; }, "home");
        Until(IsHomeQuiet, "a quiet home");
    }

    CollisionController* table = nullptr;
};

TEST_F(ArcadePlayTest, TokensPrizesAndTableAreTheSameOnBothSidesWhateverHappens) {
    Begin(PlayLongAgo);
    GoHome();
    Until(IsHomeQuiet, "a quiet home");
    for (int speed = 1; speed <= 3; ++speed) {
        Enter("100");
        for (int i = 1; i < speed; ++i) Do("press Speed");
        Drop(50);
        // It ends between two frames, with prizes in the air.
        const Holdings before = Now();
        Kill();
        Begin();
        GoHome();
        Until(IsHomeQuiet, "a quiet home");
        EXPECT_EQ(Now(), before) << "at speed " << speed;

        Enter();
        for (int i = 1; i < speed; ++i) Do("press Speed");
        Drop(50);
        GoHomeFromMachine();
        // Until the server has answered everything, it may know less than the device, and the
        // comparison below would fail for no good reason.
        Until([] { return !ArcadeManager::Instance().HasUntold(); }, "the server's answers");
        const Holdings end = Now();
        Begin([](Engine::PreferenceStore& device) {
            Forget(device);
            // A wrong 1 in both places would show up in Now if the server's numbers didn't replace
            // it.
            for (const char* key : {"arcadeCoins", "arcadeShake"}) device.Set(key, 1);
            device.Set("arcadeMetadata", "");
        });
        EXPECT_EQ(Now(), end) << "the server knows something else, at speed " << speed;
        GoHome();
        Until(IsHomeQuiet, "a quiet home");
    }
}

}  // namespace
}  // namespace Game
