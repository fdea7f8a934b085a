#include <algorithm>
#include <ostream>
#include <vector>

#include "game/level/GameScene.h"
#include "game/match3/board/EndSequences.h"
#include "game/match3/board/GameBoard.h"
#include "game/park/HomeSequence.h"
#include "game/park/bins/ShieldCount.h"
#include "game/park/bins/ShieldReferee.h"
#include "game/scenes/Transition.h"
#include "game/server/KeptFinish.h"
#include "game/state/FeatureNames.h"
#include "game/state/PlayerBin.h"
#include "protocol/inventory.pb.h"
#include "protocol/match3.pb.h"
#include "protocol/raid.pb.h"
#include "protocol/routes/AttackRoutes.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

using Rivoze::Source::Match3::GameScene;

// What a player owns, as their device knows it.
struct Holdings {
    static Holdings Now() {
        PlayerData& player = GlobalManager::Instance().playerData;
        const auto pieces = [&](const char* feature) { return PlayerBin::Of(feature, player).Pieces(); };
        return {player.coins.Get(),        player.tickets.Get(),         player.matchLevel.Get(),
                player.shields.Get(),      pieces(FeatureNames::Shield), pieces(FeatureNames::Attack),
                pieces(FeatureNames::Raid)};
    }
    friend bool operator==(const Holdings&, const Holdings&) = default;
    friend std::ostream& operator<<(std::ostream& out, const Holdings& own) {
        return out << own.coins << " coins, " << own.tickets << " tickets, level " << own.matchLevel << ", "
                   << own.shields << " shields; pieces: " << own.shieldBin << ' ' << own.attackBin << ' '
                   << own.raidBin;
    }

    int coins, tickets, matchLevel, shields, shieldBin, attackBin, raidBin;
};

// What a full bin brings is played to its end, again and again, and each time something else goes wrong.
class FullBinTest : public ServedPlay {
protected:
    struct Trouble {
        const char* what;
        const char* when;
        bool (*isNow)();
    };
    static constexpr const char *killed = "the game is killed", *stopped = "server stop",
                                *cut = "server hangup", *alone = "a run without servers comes";

    FullBinTest() {
        Begin(PlayLongAgo);
        GoHome();
        Until(IsHomeQuiet, "a quiet home");
    }

    static bool AtOnce() { return true; }
    static bool IsShown(std::string_view step) {
        const auto home = Engine::World::Current().FindOfType<HomeSequence>();
        return home && home->Current() && home->Current()->Object().Name() == step;
    }
    static bool IsOpen(std::string_view dialog) {
        const auto& open = BaseScene::CurrentScene->Popups().CurrentPopups();
        return std::ranges::any_of(open, [&](const auto& popup) { return popup->Object().Name() == dialog; });
    }

    void Happen(const Trouble& trouble) {
        if (trouble.what != killed && trouble.what != alone) {
            Do(trouble.what);
            return;
        }
        Kill();
        if (trouble.what == alone) {
            BeginAlone();
            GoOnUntil(IsHomeQuiet, "a quiet home without servers");
        }
        Begin();
    }
    // Until all is quiet again at home. The trouble is gone if it has happened meanwhile.
    void WinLevel(const std::string& win, const Trouble*& trouble) {
        const GameScene& scene = EnterLevel();
        own.tickets +=
            scene.gameBoard->ending.ticketsAwarded - GlobalManager::Instance().entryFee.GetEntryFee();
        ++own.matchLevel;
        const auto isOver = [&] {
            Listen();
            if (trouble && trouble->isNow()) Happen(*std::exchange(trouble, nullptr));
            return IsHomeQuiet();
        };
        if (trouble && trouble->isNow == AtOnce) Happen(*std::exchange(trouble, nullptr));
        Do(win);
        GoOnUntil(isOver, "home");
    }
    // The last level's answer says what the player gets.
    void Listen() {
        const auto answer = Player().serverMatch3Finish.Get().response;
        if (!answer) return;
        if (answer->has_raid_response()) promised = {static_cast<int>(answer->raid_response().reward())};
        if (answer->has_shield_response()) promised = {answer->shield_response().bonus_coins()};
    }

    void Fill(const char* feature, const Trouble& trouble) {
        SCOPED_TRACE(std::string(trouble.what) + ' ' + trouble.when);
        own = Holdings::Now();
        const Trouble* next = &trouble;
        const auto missing = [&](const char* each) {
            const PlayerBin bin = PlayerBin::Of(each, Player());
            return ' ' + std::to_string(each == feature ? bin.size.Get() - bin.Pieces() : 0);
        };
        WinLevel("win" + missing(FeatureNames::Shield) + missing(FeatureNames::Attack) +
                     missing(FeatureNames::Raid),
                 next);
        const auto isFull = [&] { return PlayerBin::Of(feature, Player()).IsFull(); };
        // Whoever hasn't heard what came of it asks again, and needs no other level.
        const auto isPaid = [&] {
            Listen();
            return IsHomeQuiet() && !isFull();
        };
        if (!next && feature != FeatureNames::Attack) GoOnUntil(isPaid, "what the bin brings");
        // Rivals who couldn't be found in time are looked for again.
        for (int more = 0; more < 3 && (next || isFull()); ++more) WinLevel("win", next);
        EXPECT_FALSE(next) << "it never came to that";

        const int gain = Holdings::Now().coins - own.coins;
        EXPECT_TRUE(std::ranges::count(promised, gain)) << gain << " instead of " << promised.front();
        own.coins += gain;
        EXPECT_EQ(Holdings::Now(), own) << "on the device";
        Do(cut);
        Until([] { return ServerWrapper::Instance().Status() != ServerStatus::Connected; }, "the end");
        Until(IsHomeQuiet, "the server");
        EXPECT_EQ(Holdings::Now(), own) << "on the server";
    }

    Holdings own{};
    std::vector<int> promised;  // coins; any of these
};

TEST_F(FullBinTest, AnAttackPaysOnceWhateverGoesWrong) {
    const Rules::StarProgressionTrail trail = GlobalManager::Instance().StarTrail();
    promised = {trail.GetShutDownBaseReward(true), trail.GetShutDownBaseReward(false)};
    const auto isFull = [] { return IsShown("Attack"); };
    const auto isThere = [] { return Scene() == "AttackScene"; };
    const auto strikes = [] {
        return ServerWrapper::Instance().IsAnswerDue(Rivoze::Server::Routes::AttackRoutes::Attack);
    };
    // There, or at home if the server was slow.
    const auto collects = [] { return Player().coinDelta.Get() > 0; };
    const auto leaves = [] { return Scene() == "AttackScene" && Transition::IsUnderWay(); };
    for (const Trouble& trouble :
         std::initializer_list<Trouble>{{"server lose match3.finish", "as the level ends", AtOnce},
                                        {"server cut match3.finish", "as the level ends", AtOnce},
                                        {cut, "as the bin is full", isFull},
                                        {killed, "as the bin is full", isFull},
                                        {alone, "as the bin is full", isFull},
                                        {cut, "in the rival's park", isThere},
                                        {killed, "in the rival's park", isThere},
                                        {"server lose attack.attack", "as the blow falls", AtOnce},
                                        {"server cut attack.attack", "as the blow falls", AtOnce},
                                        {stopped, "as the blow falls", strikes},
                                        {killed, "as the blow falls", strikes},
                                        {stopped, "as the coins fly", collects},
                                        {killed, "as the coins fly", collects},
                                        {cut, "on the way home", leaves},
                                        {killed, "on the way home", leaves}}) {
        Fill(FeatureNames::Attack, trouble);
        if (HasFailure()) return;
    }
}

TEST_F(FullBinTest, ARaidPaysOnceWhateverGoesWrong) {
    const auto isFull = [] { return IsShown("Raid"); };
    const auto begins = [] { return Scene() == "RaidScene"; };
    const auto ends = [] { return Scene() == "RaidScene" && IsOpen("Result"); };
    const auto leaves = [] {
        return Scene() == "RaidScene" && Stored<int>("raidCounter").Get() > 0 &&
               !Stored<bool>("RunningRaid").Get();
    };
    for (const Trouble& trouble :
         std::initializer_list<Trouble>{{"server lose match3.finish", "as the level ends", AtOnce},
                                        {"server cut match3.finish", "as the level ends", AtOnce},
                                        {stopped, "as the level ends", AtOnce},
                                        {cut, "as the bin is full", isFull},
                                        {stopped, "as the bin is full", isFull},
                                        {killed, "as the bin is full", isFull},
                                        {alone, "as the bin is full", isFull},
                                        {cut, "as the cards are dealt", begins},
                                        {stopped, "as the cards are dealt", begins},
                                        {killed, "as the cards are dealt", begins},
                                        {stopped, "as the prize is shown", ends},
                                        {killed, "as the prize is shown", ends},
                                        {cut, "on the way home", leaves},
                                        {killed, "on the way home", leaves}}) {
        Fill(FeatureNames::Raid, trouble);
        if (HasFailure()) return;
    }
}

TEST_F(FullBinTest, NobodyIsKeptFromTheNextLevelByAShieldThatTheyHave) {
    EnterLevel();
    Do("win " + std::to_string(Player().shieldBinSize.Get()));
    TryUntil(
        {"press ContinueButton"},
        [&] { return Do("buttons").dump().find("LevelButton") != std::string::npos; }, "home");
    ASSERT_EQ(ShieldReferee::Instance().Unseen(), 1);
    Do("press LevelButton");
    Do("step 0.5");
    EXPECT_TRUE(IsOpen("BetSelector"));
}

TEST_F(FullBinTest, TheReelPaysOnceWhateverGoesWrong) {
    // There is no room for another shield.
    const int size = Player().shieldBinSize.Get(), most = ShieldReferee::Instance().Most();
    EnterLevel();
    Do("win " + std::to_string(size * most));
    const auto areAllSeen = [&] {
        const auto* count = Engine::World::Current().FindOfType<ShieldCount>();
        const int unseen = ShieldReferee::Instance().Unseen();
        if (count && unseen > 0 && unseen == Player().shields.Get())
            EXPECT_FALSE(count->Object().Find("Count")->IsActiveSelf()) << "the reel has yet to show them";
        return Player().shields.Get() == most && IsHomeQuiet();
    };
    GoOnUntil(areAllSeen, "all shields");
    const auto isFull = [] { return IsShown("Shields"); };
    const auto turns = [] { return IsOpen("ShieldReel"); };
    const auto collects = [] { return IsShown("Gains") && Player().coinDelta.Get() > 0; };
    for (const Trouble& trouble :
         std::initializer_list<Trouble>{{"server lose match3.finish", "as the level ends", AtOnce},
                                        {"server cut match3.finish", "as the level ends", AtOnce},
                                        {stopped, "as the level ends", AtOnce},
                                        {cut, "as the bin is full", isFull},
                                        {killed, "as the bin is full", isFull},
                                        {alone, "as the bin is full", isFull},
                                        {stopped, "as the wheel turns", turns},
                                        {killed, "as the wheel turns", turns},
                                        {cut, "as the coins fly", collects},
                                        {killed, "as the coins fly", collects}}) {
        Fill(FeatureNames::Shield, trouble);
        if (HasFailure()) return;
    }
}

TEST_F(FullBinTest, WhatHomeHasYetToShowIsPaidThoughTheAnswerAboutTheNextIsLost) {
    // All shields are there after the first one.
    const std::string fills = "result lose 1500 0 500 0";
    Do(fills);
    const protos::Match3FinishResponse first = KeptFinish::Get();
    const int coins = Coins();
    ASSERT_GT(first.shield_response().bonus_coins(), 0);
    Do("server cut match3.finish");
    Try(fills);
    const auto isNextThere = [&] {
        const protos::Match3FinishResponse& now = KeptFinish::Get();
        return now.raid_response().gain() != first.raid_response().gain() &&
               now.shield_response().gain() != first.shield_response().gain();
    };
    Until(isNextThere, "the next ones");
    EXPECT_EQ(Coins() - coins, first.raid_response().reward() + first.shield_response().bonus_coins());
}

}  // namespace
}  // namespace Game
