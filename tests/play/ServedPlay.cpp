/*
 * Drives a whole game frame by frame, with a clock moved by hand and its servers in another
 * process. Begin builds a Run from the fixture's fields, so these have to be set before it, and
 * the helpers then work on that run until it is reset. Almost everything that waits ends up in
 * Until, which runs frames until a condition holds or patience is over; TryUntil and GoOnUntil add
 * button presses to it. What lasts between runs lies in subfolders of one folder, and killing a
 * game or changing devices means renaming these while no run is alive.
 */
#include "tests/play/ServedPlay.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <set>
#include <thread>

#include "engine/core/Journal.h"
#include "engine/drive/Drive.h"
#include "engine/frame/Runtime.h"
#include "game/account/AccountDialogs.h"
#include "game/cheats/CheatCommands.h"
#include "game/level/GameScene.h"
#include "game/park/HomeSequence.h"
#include "game/park/Park.h"
#include "game/platform/GamePlatform.h"
#include "game/scenes/Transition.h"
#include "game/startup/Startup.h"
#include "game/state/Lessons.h"
#include "localization/Localizer.h"
#include "platform/core/VuderazPlatform.h"
#include "platform/local/ServerProcess.h"
#include "platform/metagame/MetagameConnection.h"
#include "protocol/routes/AttackRoutes.h"
#include "protocol/routes/LeagueRoutes.h"
#include "rules/Rulebook.h"

namespace Game {

namespace {

// Nobody taps sixty times a second.
constexpr int framesBetweenTries = 8;

using Vuderaz::Platform::LocalServers;
using Vuderaz::Platform::ServerLauncher;
using Vuderaz::Platform::ServerProcess;

// Their time is ahead of today whenever they begin.
class LaterServers : public ServerProcess {
public:
    // The minutes are kept by reference, so a change to the fixture's value counts at the next
    // launch. They have to outlive this object, and a temporary must not be passed.
    LaterServers(const std::filesystem::path& folder, const std::chrono::minutes& ahead)
        : ServerProcess(LOOPRIDE_BACKEND, folder, true),
          ahead(ahead) {}

    Engine::Task<Engine::Result<LocalServers>> Launch() override {
        auto launched = co_await ServerProcess::Launch();
        // Nobody reads here that there is no connection yet.
        while (!launched && AreRunning()) {
            launched = co_await ServerProcess::Launch();
        }
        // With 90 minutes ahead the servers are told "wait 90" once they are up. If that order
        // fails, its error is returned in place of the servers, so no test goes on with the wrong
        // time.
        if (!launched || ahead.count() == 0) co_return launched;
        const auto waited = Order("wait " + std::to_string(ahead.count()));
        if (!waited) co_return waited.error();
        co_return launched;
    }

private:
    const std::chrono::minutes& ahead;  // by now
};

// Some minutes of the processor's own time, of which a busy machine gives less, and waiting takes little. It
// tells what never came before the test as a whole is ended.
class Patience {
public:
    // Either limit is enough: 180 seconds of this process's processor time, or 15 minutes on the
    // wall clock. The servers' work isn't in the first, as they are another process. Both count
    // from construction, so each Until starts afresh.
    bool IsOver() const {
        return std::clock() - clockAtBegin > 180 * CLOCKS_PER_SEC ||
               std::chrono::steady_clock::now() - begun > std::chrono::minutes(15);
    }

private:
    const std::clock_t clockAtBegin = std::clock();
    const std::chrono::steady_clock::time_point begun = std::chrono::steady_clock::now();
};

// Between two frames. The game's patience is counted in these, and would be over before servers on a busy
// machine have had their turn: while it waits for them, it runs no faster than for a player.
void LetServersAnswer() {
    using Vuderaz::Platform::MetagameConnection;
    const auto* connection = GamePlatform::Current().Services().Find<MetagameConnection>();
    if (connection && connection->IsWaiting()) Engine::Arrivals::Current().Await(Engine::Clock::frameAt60Hz);
}

}  // namespace

// Members are destroyed in reverse order: the servers go first, then the drive, which refers to
// the commands and the runtime, and the runtime last. Keep them declared in this order.
struct ServedPlay::Run {
    Run(const std::filesystem::path& folder, const std::function<void(Engine::PreferenceStore&)>& change,
        const std::string& events, bool hasOffers, Engine::TimeSpan clockAhead,
        std::unique_ptr<ServerLauncher> launcher, const GameEnvironment& environment = {})
        : runtime({Engine::Clock::Source::Hand,
                   {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT},
                   folder / "player"}) {
        // The same seed in each run makes chance repeat itself.
        runtime.randoms.Seed(1);
        runtime.clock.SetUtcNow(runtime.clock.UtcNow() + clockAhead);
        // The device's memory is changed before Prepare and before any scene, so the game starts
        // out with the changed values.
        if (change) change(runtime.preferences);
        Prepare(runtime);
        servers = std::make_unique<GameServers>(std::move(launcher), environment);
        AddCommands(commands);
        AddCheatCommands(commands);
        servers->AddTo(commands);
        runtime.frame.Add(Engine::Phase::time, "servers", LetServersAnswer);
        // The first word counts.
        GlobalManager::Instance().featureUnlockData.AddFeatureFlag(FeatureNames::Offers, hasOffers);
        // An empty string runs no command and so leaves all events on, while "off" becomes "events
        // off".
        if (!events.empty()) drive.Run("events " + events);
        // They would come between whatever is played here.
        for (const char* feature : {FeatureNames::RewardsCalendar, FeatureNames::RateUs})
            GlobalManager::Instance().featureUnlockData.AddFeatureFlag(feature, false);
        // The title comes last, when servers, commands and features are all in place.
        runtime.EnterScene("Title");
    }

    Engine::Runtime runtime;
    Engine::Commands commands;
    Engine::Drive drive{runtime, commands};
    std::unique_ptr<GameServers> servers;
};

ServedPlay::ServedPlay() {
    // The folder is named after the process number, which an earlier process may have had too, so
    // whatever lies there is removed first.
    std::filesystem::remove_all(folder);
    Engine::Journal::Instance().SetEcho(false);
}

ServedPlay::~ServedPlay() { ForgetAll(); }

void ServedPlay::Begin(const std::function<void(Engine::PreferenceStore&)>& change) {
    // The old run has to end before the new one is built. Otherwise make_unique would construct
    // the second while the first still holds the same folder.
    run.reset();
    run = std::make_unique<Run>(folder, change, hasEvents ? onlyEvent : "off", hasOffers, clockAhead,
                                std::make_unique<LaterServers>(folder / "servers", ahead), environment);
    Until([] { return ServerWrapper::Instance().Status() == ServerStatus::Connected; }, "the server");
}

void ServedPlay::BeginAlone() {
    run.reset();
    // With no launcher there is no connection to wait for, so arriving at home ends the start.
    // Nothing is pressed on the way.
    run = std::make_unique<Run>(folder, nullptr, "off", false, clockAhead, nullptr);
    Until([] { return Scene() == "BusinessScene"; }, "home");
}

void ServedPlay::ForgetAll() {
    run.reset();
    // Servers of another player that are just ending take their own files away meanwhile.
    std::error_code error;
    // Errors are taken as a code and the removal is tried up to ten times. The destructor comes
    // through here as well, so a removal that fails must not throw; what is left after the tenth
    // attempt stays.
    for (int attempts = 10; attempts > 0 && exists(folder); --attempts)
        std::filesystem::remove_all(folder, error);
}

void ServedPlay::Kill() {
    // The copy is made while the game is still running. Whatever the run writes as it shuts down
    // goes to the old player folder, which is then thrown away for the copy. Afterwards there is
    // no run, so one of the Begin methods has to come before the next command.
    CopyStore("remains");
    run.reset();
    std::filesystem::remove_all(folder / "player");
    std::filesystem::rename(folder / "remains", folder / "player");
}

void ServedPlay::CopyStore(const std::string& name) {
    // A file that is just being replaced may go while it is copied.
    constexpr int attempts = 10;
    std::error_code error;
    // The first round always runs, and further ones only after an error, up to ten in all. Each
    // starts by removing the target, because copying doesn't overwrite files that a failed round
    // has left there. If the tenth fails too, the error is thrown.
    for (int i = 0; i == 0 || (error && i < attempts); ++i) {
        std::filesystem::remove_all(folder / name);
        std::filesystem::copy(folder / "player", folder / name, std::filesystem::copy_options::recursive,
                              error);
    }
    if (error) throw std::filesystem::filesystem_error("A killed game leaves nothing", folder, error);
}

void ServedPlay::BeginWithCopy(const std::string& name) {
    run.reset();
    std::filesystem::remove_all(folder / "player");
    // The copy is moved, not copied again, so a name serves for one run only. The player folder
    // has to be gone first, since a rename doesn't replace a folder that has something in it.
    std::filesystem::rename(folder / name, folder / "player");
    Begin();
}

void ServedPlay::BeginElsewhere(const std::function<void(Engine::PreferenceStore&)>& change) {
    run.reset();
    const auto here = folder / "player", elsewhere = folder / "elsewhere", between = folder / "between";
    // The two devices change places by way of a third name. On the first call there is no other
    // device yet, so the next run finds no player folder and starts from nothing; a second call
    // brings the first device back.
    std::filesystem::rename(here, between);
    if (exists(elsewhere)) std::filesystem::rename(elsewhere, here);
    std::filesystem::rename(between, elsewhere);
    Begin(change);
}

// The other one has a player of its own until they sign in, and say twice whom they want to be.
void ServedPlay::SignInOnBothDevices() {
    const auto getQuiet = [this] { GoOnUntil(IsHomeQuiet, "a quiet home", {"press CloseButton"}); };
    const Engine::Task<> signingIn = SignIn();
    Until([&] { return signingIn.IsDone(); }, "the account to be linked");
    getQuiet();
    const std::string account = GlobalManager::Instance().playerId;
    BeginElsewhere(PlayLongAgo);
    GoHome();
    getQuiet();
    // A failed ASSERT leaves only this method, and the calling test goes on after it.
    ASSERT_NE(GlobalManager::Instance().playerId, account);
    SignIn();
    const std::string conflict = Vuderaz::Localization::Localizer::Localize("account_already_linked");
    Until([&] { return Do("texts").dump().find(conflict) != std::string::npos; }, "the conflict");
    TryUntil(
        {"press Button"}, [&] { return GlobalManager::Instance().playerId == account; }, "the account");
    // This begins the same second device again, with its lessons skipped. Only the BeginElsewhere
    // below returns to the first one.
    Begin([](Engine::PreferenceStore& device) {
        const Engine::Content content({LOOPRIDE_SOURCE "/content"});
        Lessons::Skip(Lessons::Which::All, device);
    });
    GoHome();
    getQuiet();
    BeginElsewhere();
    GoHome();
    getQuiet();
}

void ServedPlay::TurnClock(Engine::TimeSpan by) {
    // The sum is kept for later runs, which add it to their own fresh clock, while the running
    // game's clock is moved directly. Losing and regaining focus then stands for the player
    // looking again.
    clockAhead += by;
    run->runtime.clock.SetUtcNow(run->runtime.clock.UtcNow() + by);
    for (const bool hasFocus : {false, true}) run->runtime.app.SetFocus(hasFocus);
}

Engine::Json ServedPlay::Do(const std::string& command) {
    Engine::Json answer = Try(command);
    // An error fails the test but doesn't stop it, and the answer is returned either way. Use Try
    // where an error is to be expected.
    EXPECT_FALSE(answer.contains("error")) << command << '\n' << answer;
    return answer;
}

Engine::Json ServedPlay::Try(const std::string& command) {
    return Engine::ParseJson(run->drive.Run(command));
}

void ServedPlay::Until(const std::function<bool()>& isSo, const std::string& what) {
    const Patience patience;
    // The condition is looked at before the first frame, so nothing runs if it already holds.
    // BetweenFrames comes ahead of each frame, and a test may override it to step in there.
    while (!isSo()) {
        BetweenFrames();
        run->runtime.RunFrame();
        if (isSlow && ServerWrapper::Instance().Status() == ServerStatus::Connecting)
            std::this_thread::sleep_for(std::chrono::milliseconds(30));
        // The dialog that asks whether to try again.
        if (ServerWrapper::Instance().Status() == ServerStatus::ErrConnectionLost)
            run->drive.Run("press Button");
        // Throwing ends the test from however deep in the helpers, where a failed expectation
        // would let it go on. The message carries the game's state and its buttons.
        if (patience.IsOver())
            throw std::runtime_error("In vain waited for " + what + ": " + run->drive.Run("state") +
                                     run->drive.Run("buttons"));
    }
}

void ServedPlay::TryUntil(std::initializer_list<const char*> commands, const std::function<bool()>& isSo,
                          const std::string& what) {
    const auto tryAll = [&, frame = 0]() mutable {
        // Commands run on frames 0, 8, 16 and so on, about seven times a second at 60 frames,
        // while the condition is looked at in each frame. It is asked again before each command,
        // so nothing is pressed once the goal is reached. The answers are ignored, as many presses
        // aren't possible at the time.
        if (frame++ % framesBetweenTries != 0) return isSo();
        for (const char* command : commands) {
            if (isSo()) return true;
            run->drive.Run(command);
        }
        return isSo();
    };
    Until(tryAll, what);
}

std::chrono::minutes ServedPlay::TimeUntil(const char* event) {
    const Engine::Clock clock;
    const Engine::Content content({LOOPRIDE_SOURCE "/content"});
    const Engine::DateTime now = clock.UtcNow();
    const Rules::EventRun next = Rules::Rulebook().events.calendar.Next(event, now);
    // Rounding up keeps servers that are set ahead by this from stopping short of the beginning.
    // With 90 seconds to go it gives 2 minutes, where rounding down would give 1 and leave them 30
    // seconds early.
    return std::chrono::ceil<std::chrono::minutes>(next.beginsAt - now);
}

// --- How the player stands

std::string ServedPlay::Scene() { return Engine::World::Current().ActiveSceneName(); }

bool ServedPlay::HasArrived() {
    const ServerWrapper& server = ServerWrapper::Instance();
    // Without a server there is nobody to tell, so only the balances still on their way count.
    const bool isKnown = !server.HasServer() || (server.Status() == ServerStatus::Connected &&
                                                 !Stored<bool>("hasUntoldBalances").Get());
    return isKnown && Player().coinDelta.Get() == 0 && Player().ticketDelta.Get() == 0;
}

bool ServedPlay::IsHomeQuiet() {
    const auto home = Engine::World::Current().FindOfType<HomeSequence>();
    if (!home || home->Current() || Transition::IsUnderWay() || !HasArrived()) return false;
    // What it shows next hangs on these.
    using namespace Rivoze::Server::Routes;
    const ServerWrapper& server = ServerWrapper::Instance();
    if (server.IsAnswerDue(AttackRoutes::Attack) || server.IsAnswerDue(LeagueRoutes::AckResult)) return false;
    // Steps that are due keep home from being quiet, unless home has put them off; waiting for
    // those would never end while they stay put off.
    const std::vector<HomeStep*> steps = home->Object().GetAllInChildren<HomeStep>();
    return !BaseScene::CurrentScene->Popups().AnyPopupOpen() &&
           std::ranges::none_of(
               steps, [&](const HomeStep* step) { return step->IsDue() && !home->IsPutOff(*step); });
}

int ServedPlay::DamagedCount() {
    const std::vector<Rules::Building> buildings = Park::Instance().Buildings();
    return static_cast<int>(std::ranges::count(buildings, false, &Rules::Building::isHealthy));
}

int ServedPlay::PurchasesDelivered() {
    const std::vector<std::string> numbers = Stored<std::vector<std::string>>("deliveredOrders").Get();
    // A number that is stored twice counts once: "a", "b", "a" makes two purchases.
    return static_cast<int>(std::set(numbers.begin(), numbers.end()).size());
}

// --- What players do

void ServedPlay::GoHome() {
    TryUntil(
        {"press GuestButton"}, [] { return Scene() == "BusinessScene"; }, "home");
}

void ServedPlay::GoOnUntil(const std::function<bool()>& isSo, const std::string& what,
                           std::initializer_list<const char*> besides) {
    // Unlike TryUntil, this looks at the goal only before and after a whole round of presses, not
    // between them. Pass only goals that further presses in the same round don't undo.
    const auto goOn = [&, frame = 0]() mutable {
        if (isSo()) return true;
        if (frame++ % framesBetweenTries != 0) return false;
        if (Scene() == "Title") run->drive.Run("press GuestButton");
        if (Scene() == "AttackScene") run->drive.Run("press TapArea");
        for (const char* button : {"Card", "CollectButton", "GotItButton", "ContinueButton", "Button"})
            run->drive.Run(std::string("press ") + button);
        for (const char* command : besides) run->drive.Run(command);
        return isSo();
    };
    Until(goOn, what);
}

Rivoze::Source::Match3::GameScene& ServedPlay::EnterLevel(const char* besides) {
    using namespace Rivoze::Source::Match3;
    const auto scene = [] { return dynamic_cast<GameScene*>(BaseScene::CurrentScene.Get()); };
    const auto isPlaying = [&] { return scene() && scene()->gameState == M3GameStates::Playing; };
    // The way to a level may lead into an attack instead. That is played through until home is
    // quiet, and then the level is tried again. The cast gives null in any other scene, so
    // isPlaying is simply false there. The returned scene is good only as long as it stays the
    // current one.
    while (!isPlaying()) {
        TryUntil(
            {"press ContinueButton", "press PlayButton", "press CollectButton", "press LevelButton", besides},
            [&] { return isPlaying() || Scene() == "AttackScene"; }, "a level");
        // A rival who was looked for has been found.
        if (!isPlaying()) GoOnUntil(IsHomeQuiet, "home after the attack");
    }
    return *scene();
}

void ServedPlay::Repair() {
    // If nothing is damaged this returns without a press, and only the way back to a quiet home
    // remains.
    TryUntil(
        {"press Build", "press RepairButton"}, [] { return DamagedCount() == 0; }, "the repair");
    TryUntil({"press CloseButton"}, IsHomeQuiet, "home after the repair");
}

// --- Changes to a device before its game begins

void ServedPlay::Forget(Engine::PreferenceStore& device) {
    // These are set to 1 and not removed, coins and tickets included. Keys that aren't listed keep
    // their values.
    for (const char* key : {"matchLevel", "tickets", "coins", "stars", "sectionLevel"}) device.Set(key, 1);
    device.Set("buildStates", "[]");
}

void ServedPlay::SkipLessons(Engine::PreferenceStore& device) {
    const Engine::Content content({LOOPRIDE_SOURCE "/content"});
    Lessons::Skip(Lessons::Which::ButTheFirst, device);
}

void ServedPlay::PlayLongAgo(Engine::PreferenceStore& device) {
    // Changes to a device run before Prepare, so this opens content of its own for as long as the
    // call lasts.
    const Engine::Content content({LOOPRIDE_SOURCE "/content"});
    Lessons::Skip(Lessons::Which::All, device);
    // Tests that need other values set them after calling this, or they would be overwritten. The
    // two literals below join into one list of five buildings, each at level 1.
    device.Set("matchLevel", 40);
    device.Set("coins", 20000);
    device.Set("buildStates", R"([{"buildLevel":1},{"buildLevel":1},{"buildLevel":1},)"
                              R"({"buildLevel":1},{"buildLevel":1}])");
}

}  // namespace Game
