/*
 * Runs the game's side against real server processes and then kills, crowds, damages or doubles
 * them to see that players keep their accounts and addresses. A Play is one run of the game over a
 * folder, so a second Play over the same folder is a restart that finds what the last one left.
 * Each player's files lie beside "backend", where the servers keep theirs. Tests that need a
 * server's process id read it from the list of the thread's children.
 */
#include <sys/resource.h>

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <csignal>
#include <cstdlib>
#include <fstream>

#include "platform/cloudsave/PlayerProfileManager.h"
#include "tests/platform/Play.h"

namespace Vuderaz::Platform {
namespace {

namespace fs = std::filesystem;
using std::string;

// The target is removed first, since fs::copy without an overwrite option fails on files that
// exist, and files missing from the source would otherwise remain.
void Copy(const fs::path& from, const fs::path& to) {
    fs::remove_all(to);
    fs::copy(from, to, fs::copy_options::recursive);
}

// The game may be killed at any moment of its first sign-in. Each file is the old one or the new one then,
// whatever the server has done meanwhile.
TEST(BackendTest, AKilledGameFindsItsAccountAgain) {
    const TestFolder folder;
    // `before` holds just ann's files as they were ahead of the sign-in. `after` holds the whole
    // folder, servers included, so the server side is never set back.
    const fs::path now = folder.path / "now", before = folder.path / "before", after = folder.path / "after";
    string id;
    {
        Play run(now);
        id = run.PlayerId();
        Copy(now / "ann", before);
        EXPECT_EQ(run.SignIn(), "");
        EXPECT_EQ(run.PlayerId(), id);
    }
    // Copied once the run is over, so that neither game nor servers are still writing.
    Copy(now, after);
    const string files[]{"platform_account_manager.json", "player_data.json", "platform_identification.json"};
    // `written` is a bit mask of the files that had been replaced when the game died. With 5,
    // binary 101, the first and third are new and player_data.json is the old one; 0 to 7 cover
    // every mixture.
    for (int written = 0; written < 8; ++written) {
        Copy(after, now);
        for (int i = 0; i < 3; ++i) {
            const fs::path file = fs::path("Production-Data") / files[i];
            if (written >> i & 1) continue;
            fs::remove(now / "ann" / file);
            // A file that didn't exist before the sign-in stays removed, since its old state was
            // absence.
            if (fs::exists(before / file)) fs::copy(before / file, now / "ann" / file);
        }
        // The first start has to cope with the mixture, the second with whatever the first one
        // wrote.
        for (int start = 0; start < 2; ++start) {
            Play run(now);
            EXPECT_EQ(run.SignIn(), "") << written;
            EXPECT_EQ(run.PlayerId(), id) << written;
        }
    }
    // All that the servers knew is lost.
    fs::remove_all(now / "backend");
    // The player's own files are now the sole source of the id, and the servers have to accept an
    // account they have no record of.
    Play run(now);
    EXPECT_EQ(run.SignIn(), "");
    EXPECT_EQ(run.PlayerId(), id);
}

TEST(BackendTest, PlayersSeeEachOthersProfilesAndKeepTheirDocumentsToThemselves) {
    using CloudSave::CloudSaveClient;
    const TestFolder folder;
    string ann;
    {
        Play run(folder.path);
        auto& profiles = run.platform->Get<PlayerProfileManager>();
        EXPECT_FALSE(profiles.Profile());
        PlayerProfile wanted{.name = "Ann"};
        wanted.metadata = TextMap{{"level", "3"}};
        wanted.pictureUrl = "https://spy.example/ann.png";
        EXPECT_FALSE(run.Await(profiles.PublishPlayerProfile(wanted))) << "she isn't signed in yet";
        // Publishing failed, yet the profile is kept locally and can be read back.
        EXPECT_EQ(profiles.Profile()->name, "Ann");
        ASSERT_EQ(run.SignIn(), "");
        wanted.name = "<size=5000%>Ann";
        EXPECT_TRUE(run.Await(profiles.PublishPlayerProfile(wanted)));
        const auto& cloud = run.platform->Get<CloudSaveClient>();
        // Both "/" and "?" have a meaning in a URL, so the round trip works only if the key is
        // escaped.
        EXPECT_TRUE(run.Await(cloud.PublishDocument("a/b?", PlayerProfile{.name = "secret"})));
        EXPECT_EQ(run.Await(cloud.FetchDocument<PlayerProfile>("a/b?"))->data.name, "secret");
        ann = run.PlayerId();
    }
    Play run(folder.path, "ben");
    ASSERT_EQ(run.SignIn(), "");
    auto& profiles = run.platform->Get<PlayerProfileManager>();
    const auto& cloud = run.platform->Get<CloudSaveClient>();
    // Ben's public document under the profile key is a bare 7. Of the three ids asked for below,
    // his can't be read as a profile and "nobody" has none, so one entry remains and the call
    // still succeeds.
    EXPECT_TRUE(run.Await(cloud.PublishPublicDocument("vuderaz-platform-player-profile", 7)))
        << "an odd one hides nobody else's";
    const auto known = run.Await(profiles.FetchPublicPlayerProfiles({ann, "nobody", run.PlayerId()}));
    ASSERT_TRUE(known);
    EXPECT_EQ(known->Size(), 1);
    EXPECT_EQ(known->Find(ann)->name, "size=5000%>Ann") << "it is no mark";
    EXPECT_EQ(known->Find(ann)->pictureUrl, "") << "its host would learn who looks";
    EXPECT_EQ(*known->Find(ann)->metadata->Find("level"), "3");
    const auto own = run.Await(profiles.FetchPlayerProfile());
    EXPECT_EQ(Engine::Describe(own.error()), "Player Profile not found");

    // Ben uses Ann's key but gets a 404, because private documents are looked up per player.
    const auto document = run.Await(cloud.FetchDocument<PlayerProfile>("a/b?"));
    ASSERT_FALSE(document);
    EXPECT_EQ(Engine::ErrorAs<CloudSave::CloudSaveError>(document.error())->code, 404);
    EXPECT_EQ(Engine::Describe(document.error()), "ProtocolError (404)");
}

TEST(BackendTest, ACrowdOnlyMakesOthersWait) {
    const TestFolder folder;
    Play run(folder.path);
    pid_t server = 0;
    // Linux lists the ids of this thread's children here, and reading one number takes the first.
    std::ifstream("/proc/thread-self/children") >> server;
    const rlimit few{64, 64};
    // With 64 descriptors at most, 60 silent connections and the server's own files use up the
    // allowance.
    ASSERT_EQ(prlimit(server, RLIMIT_NOFILE, &few, nullptr), 0);

    namespace asio = boost::asio;
    const int port = std::stoi(run.local.web.substr(run.local.web.find(':') + 1));
    const asio::ip::tcp::endpoint door(asio::ip::address_v4::loopback(), static_cast<std::uint16_t>(port));
    asio::io_context io;
    std::vector<asio::ip::tcp::socket> crowd;
    for (int i = 0; i < 60; ++i) crowd.emplace_back(io).connect(door);
    // By then it has met its limit.
    const auto begun = std::chrono::steady_clock::now();
    while (std::chrono::steady_clock::now() - begun < std::chrono::milliseconds(300)) run.runtime.RunFrame();
    // They never say a word, and are sent away. While the last of them leave, the server may still lack files
    // of its own.
    string fault = run.SignIn();
    // The crowd's sockets stay open until the test ends, so a sign-in can succeed only after the
    // server itself has closed some.
    for (int tries = 0; tries < 20 && !fault.empty(); ++tries) fault = run.SignIn();
    EXPECT_EQ(fault, "");
}

TEST(BackendTest, AnotherServerTakesThePlaceOfOneThatDied) {
    const TestFolder folder;
    // Some are still called so from times before UTF-8.
    Play run(folder.path / "M\xfcller");
    EXPECT_TRUE(run.servers.AreRunning());
    pid_t server = 0;
    std::ifstream("/proc/thread-self/children") >> server;
    // Process id 0 would make kill() hit the whole process group, this test included.
    ASSERT_GT(server, 0);
    ::kill(server, SIGKILL);
    while (run.servers.AreRunning()) run.runtime.RunFrame();
    // Launch reports where the new process listens, and UseServers passes that on before the game
    // signs in.
    UseServers(*run.Await(run.servers.Launch()));
    EXPECT_EQ(run.SignIn(), "");
}

TEST(BackendTest, ServersBeginThoughTheirSecretsWereDamaged) {
    const TestFolder folder;
    // The second round overwrites the secrets in a folder that already served a run, so a store in
    // use is covered too.
    for (const char* damaged : {"", "\xd8\x01"}) {
        for (const char* secret : {"proof", "reports-key", "lots-key"})
            folder.Write(string("backend/") + secret, damaged);
        Play run(folder.path);
        EXPECT_EQ(run.SignIn(), "");
    }
}

// Each game starts its own, and the one that has nothing to do takes over where the other one was.
TEST(BackendTest, GamesThatNameTheSameFolderShareTheirServers) {
    const TestFolder folder;
    Play run(folder.path);
    pid_t first = 0;
    // Read before `second` is launched, while the list can hold no child but the first server.
    std::ifstream("/proc/thread-self/children") >> first;
    ASSERT_GT(first, 0);
    ServerProcess second(LOOPRIDE_BACKEND, folder.path / "backend", true);
    const auto launching = second.Launch();
    EXPECT_FALSE(second.Order("help")) << "its answer would be taken for the address";
    const Engine::Result<LocalServers> shared = run.Await(launching);
    ASSERT_TRUE(shared);
    EXPECT_EQ((*shared).web, run.local.web);
    EXPECT_EQ(run.SignIn(), "");
    // The order itself gets through, so the Result holds a value; the refusal is in its text.
    const Engine::Result<string> order = second.Order("slow 0");
    ASSERT_TRUE(order);
    EXPECT_NE((*order).find("error"), string::npos) << "it has nothing to say there";

    ::kill(first, SIGKILL);
    while (run.servers.AreRunning()) run.runtime.RunFrame();
    // Starts as "error" so that the loop asks at least once. Taking over needs a moment after the
    // first server's death, hence the many tries.
    string answer = "error";
    for (int tries = 0; tries < 1'000 && answer.find("error") != string::npos; ++tries)
        answer = *second.Order("slow 0");
    EXPECT_EQ(answer, "{\"ok\":true}\n");
    EXPECT_EQ(run.SignIn(), "");
}

// Games elsewhere were told their address once.
TEST(BackendTest, ServersThatBeginAnewAreFoundWhereTheyWere) {
    const TestFolder folder, other;
    LocalServers before;
    {
        const Play run(folder.path);
        before = run.local;
    }
    // Somebody has a fault in what the shop sells, and mends it.
    other.Write("tables/catalogue.json", "{");
    const string command = string(LOOPRIDE_BACKEND) + " --store " + (folder.path / "backend").string() +
                           " --content " + other.path.string() + " 2>/dev/null";
    // The server has to refuse the broken catalogue with a failing exit code, and must not disturb
    // the addresses kept in the store while doing so.
    EXPECT_NE(std::system(command.c_str()), 0);
    Play run(folder.path);
    EXPECT_EQ(run.local.web, before.web);
    EXPECT_EQ(run.local.game, before.game);
    EXPECT_EQ(run.local.time, before.time);

    // The copy remembers the same addresses while `run` still occupies them, so it has to settle
    // elsewhere.
    Copy(folder.path / "backend", other.path / "copy");
    {
        ServerProcess copy(LOOPRIDE_BACKEND, other.path / "copy");
        const Engine::Result<LocalServers> launched = run.Await(copy.Launch());
        ASSERT_TRUE(launched) << "somebody else is there";
        EXPECT_NE((*launched).web, before.web);
    }
    // Copied after the server over "copy" has ended, so both stores remember the same address and
    // the later of the two must give way.
    Copy(other.path / "copy", other.path / "twin");
    ServerProcess copy(LOOPRIDE_BACKEND, other.path / "copy"), twin(LOOPRIDE_BACKEND, other.path / "twin");
    for (ServerProcess* each : {&copy, &twin})
        EXPECT_TRUE(run.Await(each->Launch())) << "both want one place";
}

TEST(BackendTest, ItEndsWithTheGameAndAGameGoesOnWithoutIt) {
    const TestFolder folder;
    // The pipe closes after 0.1 seconds, and with --with-game the server takes that as the end of
    // the game. If it didn't leave by itself, `timeout` would stop it after 20 seconds and return
    // a failing code.
    const string command = string("sleep 0.1 | timeout 20 ") + LOOPRIDE_BACKEND + " --with-game --store " +
                           (folder.path / "backend").string() + " >/dev/null";
    EXPECT_EQ(std::system(command.c_str()), 0);
    EXPECT_EQ(fs::status(folder.path / "backend/authority.key").permissions(),
              fs::perms::owner_read | fs::perms::owner_write);

    Engine::Runtime runtime{{Engine::Clock::Source::Hand, {}}};
    ServerProcess missing(folder.path / "no such program", folder.path);
    // A program that can't be started must end the task with a failed Result, within 0.1 seconds
    // of game time, rather than leave it waiting.
    const Engine::Task<Engine::Result<LocalServers>> launching = missing.Launch();
    runtime.RunFor(0.1);
    ASSERT_TRUE(launching.IsDone());
    EXPECT_FALSE(launching.Get());
}

}  // namespace
}  // namespace Vuderaz::Platform
