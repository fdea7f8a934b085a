#include <optional>

#include "game/level/GameScene.h"
#include "game/match3/board/EndSequences.h"
#include "game/match3/board/GameBoard.h"
#include "game/park/Park.h"
#include "game/park/news/NewsSource.h"
#include "game/park/tickets/FreeTickets.h"
#include "game/state/FeatureNames.h"
#include "game/state/PlayerBin.h"
#include "game/store/StoreBonusManager.h"
#include "protocol/reward.pb.h"
#include "tests/play/Belongings.h"
#include "tests/play/Seeds.h"
#include "tests/play/ServedPlay.h"
#include "tests/support/FullDisk.h"

namespace Game {
namespace {

using namespace Rivoze::Source::Match3;

// What the game and its server both have in their books.
struct Books {
    static Books Now() {
        PlayerData& player = GlobalManager::Instance().playerData;
        Books books{Belongings::Now(),
                    {{"level", player.matchLevel.Get()},
                     {"shields", player.shields.Get()},
                     {"stars", player.stars.Get()},
                     {"park", player.parkLevel.Get()},
                     {"section", player.sectionLevel.Get()}}};
        for (const char* bin : {FeatureNames::Shield, FeatureNames::Attack, FeatureNames::Raid})
            books.entries.emplace_back(std::string(bin) + " bin", PlayerBin::Of(bin, player).Pieces());
        for (const Rules::Building& building : Park::Instance().Buildings())
            books.entries.emplace_back(building.isHealthy ? "whole" : "damaged", building.level);
        return books;
    }
    friend bool operator==(const Books&, const Books&) = default;
    friend std::ostream& operator<<(std::ostream& out, const Books& books) {
        out << books.own;
        for (const auto& [name, count] : books.entries) out << count << ' ' << name << ", ";
        return out;
    }

    Belongings own;
    std::vector<std::pair<std::string, int>> entries;
};

// Somebody plays on, whatever breaks at whatever moment.
class EveningTest : public ServedPlay {
protected:
    void Play(std::uint64_t seed) {
        dice.Seed(seed);
        ForgetAll();
        Begin([](Engine::PreferenceStore& device) {
            PlayLongAgo(device);
            // The section is soon finished.
            device.Set("buildStates", R"([{"buildLevel":3},{"buildLevel":3},{"buildLevel":3},)"
                                      R"({"buildLevel":3},{"buildLevel":1}])");
        });
        level = Player().matchLevel.Get();
        mostTickets = Player().tickets.Get();
        const int mallets = Player().mallets.Get();
        GoHome();
        GoOnUntil(IsHomeQuiet, "a quiet home", {"press CloseButton"});

        DrawTrouble();
        constexpr void (EveningTest::*wishes[])() = {&EveningTest::WinLevel, &EveningTest::Build,
                                                     &EveningTest::FetchTickets, &EveningTest::HaveVisitors,
                                                     &EveningTest::GoShopping};
        for (int i = 0; i < 15; ++i) (this->*wishes[dice.Int(5)])();
        framesUntilTrouble = 0;
        fullDisk.reset();
        EndEvening();
        // What was paid while the servers were away is told to them now.
        Begin();
        GoHome();
        EndEvening();
        const auto isSettled = [&] {
            const Engine::Json pending = Try("service store pending");
            return pending.contains("orders") && pending["orders"].empty();
        };
        Until(isSettled, "the shop to have claimed all orders");
        const int packs = PurchasesDelivered();
        EXPECT_EQ(Player().mallets.Get(), mallets + packs * malletsInPack) << "paid " << packs << " times";
        mostTickets += packs * StoreBonusManager::Instance().AmountFor(protos::AWARD_TICKETS, ticketsInPack);
        EXPECT_EQ(Player().matchLevel.Get(), level) << "each win counts once";
        EXPECT_LE(Player().tickets.Get(), mostTickets + TicketsOfSections()) << "nothing pays twice";
        const Books own = Books::Now();
        Begin(Forget);
        EXPECT_EQ(Books::Now(), own) << "on the server";
    }

private:
    // Those that the player has finished, be it by a repair.
    static int TicketsOfSections() {
        int tickets = 0;
        const Rules::Parks& parks = GlobalManager::Instance().rules.parks;
        for (Rules::ParkPlace place; place != Park::Instance().Place(); place = parks.NextPlace(place)) {
            for (const Rules::CompletionAward& award : parks.SectionAt(place)->completionAwards)
                if (award.type == "Tickets") tickets += award.quantity;
        }
        return tickets;
    }

    // Midnight may come before they are fetched, and another day in a row brings some more. That is far from
    // being paid twice.
    static int MostFreeTickets() {
        const int now = FreeTickets::Instance().Parts().Total();
        return now + now / 5;
    }

    // --- What the player likes to do

    void WinLevel() {
        const std::string win = "win " + std::to_string(dice.Int(90)) + ' ' + std::to_string(dice.Int(70)) +
                                ' ' + std::to_string(dice.Int(90));
        const auto isWon = [&] {
            auto* scene = dynamic_cast<GameScene*>(BaseScene::CurrentScene.Get());
            if (!scene || scene->gameState != M3GameStates::Playing) return false;
            mostTickets -= GlobalManager::Instance().entryFee.GetEntryFee();
            Do(win);
            mostTickets += scene->gameBoard->ending.ticketsAwarded;
            return true;
        };
        GoOnUntil(isWon, "a won level", {"press PlayButton", "press LevelButton"});
        ++level;
        GoOnUntil([&] { return Player().matchLevel.Get() == level && IsHomeQuiet(); }, "home after a level",
                  {"press CloseButton"});
    }
    void Build() {
        const Park& park = Park::Instance();
        const int stages = park.Stages();
        const Rules::ParkPlace place = park.Place();
        const auto isBuilt = [&] {
            const Park& now = Park::Instance();
            return now.Stages() > stages || now.Place() != place || Player().coins.Get() < 3000;
        };
        GoOnUntil(isBuilt, "a new stage", {"press Build", "press RepairButton", "press BuildButton"});
        GoOnUntil(IsHomeQuiet, "home after building", {"press Chest", "press CloseButton"});
    }
    void FetchTickets() {
        Try("server wait 250");
        Engine::Clock::Current().Sleep(std::chrono::minutes(250));
        mostTickets += MostFreeTickets();
        isFetching = true;
        GoOnUntil([] { return !FreeTickets::Instance().AreReady(); }, "free tickets", {"press FreeTickets"});
        isFetching = false;
        GoOnUntil(IsHomeQuiet, "home after the tickets", {"press CloseButton"});
    }
    void GoShopping() {
        const int before = PurchasesDelivered();
        // It takes a few seconds, and in one of these something breaks.
        framesUntilTrouble = 1 + dice.Int(300);
        GoOnUntil([&] { return PurchasesDelivered() > before; }, "a purchase",
                  {"press Shop", "press buy-family_ticket", "press PayButton"});
        GoOnUntil(IsHomeQuiet, "home after shopping", {"press CloseButton"});
    }
    void HaveVisitors() {
        Try(dice.Int(2) == 0 ? "server push attack" : "server push raid");
        GoOnUntil(IsHomeQuiet, "home after a visit", {"press CloseButton"});
    }

    // Somebody may still be on the way here. When the news are there, the server has told of them.
    void EndEvening() {
        for (std::size_t visits = 0, known = 1; visits != known;) {
            known = visits;
            GoOnUntil(IsHomeQuiet, "the end of the evening", {"press CloseButton"});
            const auto asking = NewsSource::Instance().GetNews();
            Until([&] { return asking.IsDone(); }, "the news");
            GoOnUntil(IsHomeQuiet, "the end of the evening", {"press CloseButton"});
            visits = NewsFeed::Instance().Latest().size();
        }
    }

    // --- What happens meanwhile

    void BetweenFrames() override {
        if (framesUntilTrouble == 0 || --framesUntilTrouble > 0) return;
        // There is room again, and one thing goes wrong after the other.
        if (fullDisk) {
            fullDisk.reset();
            return DrawTrouble();
        }
        const int kind = dice.Int(7);
        // Servers that begin anew have lost the time that was let pass, so that tickets are there again.
        if (isFetching && kind < 2) mostTickets += MostFreeTickets();
        if (kind == 0) {
            Kill();
            Begin();
        } else if (kind == 5) {
            TurnClock(std::chrono::hours(dice.Int(-200, 200)));
        } else if (kind == 6) {
            // Servers that are just beginning would have none either.
            if (ServerWrapper::Instance().Status() == ServerStatus::Connected) fullDisk.emplace();
        } else {
            constexpr const char* troubles[] = {"server stop", "server hangup", "server push attack",
                                                "server push raid"};
            Try(troubles[kind - 1]);
        }
        DrawTrouble();
    }
    void DrawTrouble() { framesUntilTrouble = 1 + dice.Int(2000); }

    // In the one that is called "Family ticket".
    static constexpr int ticketsInPack = 6000, malletsInPack = 3;

    Engine::Random dice;
    int framesUntilTrouble = 0;  // none while this is 0
    int level = 0, mostTickets = 0;
    bool isFetching = false;
    std::optional<FullDisk> fullDisk;
};

// More of them, by hand: LOOPRIDE_SEEDS=300 play-tests --gtest_filter=EveningTest.*
TEST_F(EveningTest, BothSidesHoldTheSameWhateverBreaksWhenever) {
    const Seeds evenings(2);
    for (int seed = evenings.first; seed <= evenings.last; ++seed) {
        SCOPED_TRACE("evening " + std::to_string(seed));
        Play(static_cast<std::uint64_t>(seed));
    }
}

}  // namespace
}  // namespace Game
