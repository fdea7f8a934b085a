/*
 * Checks that what a player has stored outlives restarts, kills, damaged files, full disks and
 * missing rights. The tests of PreferenceStore set values, commit or let the store go, and open
 * the folder again; as a folder admits one open store at a time, the scopes and resets between
 * those steps matter. The others write whole files through Files and the functions beside it and
 * look at their content, names and permissions. Some change things that belong to the whole
 * process, such as limits, signals, the user or the environment, and have to put them back.
 */
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <random>
#include <thread>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "engine/storage/FileUtils.h"
#include "tests/support/TestFolder.h"

namespace Engine {
namespace {

namespace fs = std::filesystem;

class StorageTest : public testing::Test {
protected:
    // The journal is shared by the whole process, so entries of an earlier test would otherwise be
    // counted here.
    StorageTest() {
        Journal::Instance().Reset();
        Journal::Instance().SetEcho(false);
    }

    // Takes the new entries out of the journal, so a second call counts only what came after the
    // first.
    static int Errors() {
        const std::vector<Journal::Entry> entries = Journal::Instance().TakeNew();
        return static_cast<int>(std::ranges::count(entries, Journal::Kind::Error, &Journal::Entry::kind));
    }

    TestFolder folder;
};

TEST_F(StorageTest, ValuesKeepTheirTypeFromRunToRun) {
    // The length is given because the literal alone would end at the zero within. 31 is the 30
    // characters written and the closing zero, so the text also ends in a zero.
    const std::string text("half a letter \xC3 and a \0 within", 31);
    {
        Runtime runtime{{Clock::Source::Hand, {}, folder.path}};
        runtime.preferences.Set("whole", std::numeric_limits<std::int32_t>::min());
        runtime.preferences.Set("fraction", 3.0f);
        runtime.preferences.Set("text", text);
        runtime.preferences.Set("gone", 1);
        runtime.RunFrame();
        // No frame follows, so this deletion and the empty text are written only as the runtime is
        // destroyed.
        runtime.preferences.Delete("gone");
        runtime.preferences.Set("empty", "");
    }
    PreferenceStore store(folder.path);
    EXPECT_EQ(store.Get("whole", 0), std::numeric_limits<std::int32_t>::min());
    EXPECT_EQ(store.Get("fraction", 0.0f), 3.0f);
    // The stored type decides, not the value: 3.0 could be read as 3, yet the default comes back.
    EXPECT_EQ(store.Get("fraction", 7), 7) << "a fraction is no whole number";
    EXPECT_EQ(store.Get("text", ""), text);
    EXPECT_EQ(store.Get("empty", "missing"), "");
    EXPECT_FALSE(store.Has("gone"));
    store.DeleteAll();
    store.Commit();
    // The first store is still open, and neither deleting everything nor committing gives up its
    // hold on the folder.
    EXPECT_THROW(PreferenceStore(folder.path), std::runtime_error)
        << "two games would lose each other's values";
}

TEST_F(StorageTest, OfTwoGamesThatBeginTogetherOneGetsTheStore) {
    const PreferenceStore store(folder.path);
    EXPECT_THROW(PreferenceStore(folder.path), std::runtime_error) << "also before anything is written";
}

// Counts frames in many values at once, and says through the pipe which ones are done.
[[noreturn]] void PlayUntilKilled(const std::filesystem::path& folder, int pipe) {
    PreferenceStore store(folder);
    for (int frame = store.Get("0", 0) + 1;; ++frame) {
        // Forty values carry the same number, so a frame that was written in part shows as two
        // that differ.
        for (int i = 0; i < 40; ++i) store.Set(std::to_string(i), frame);
        // The length runs from 0 to 2999, so the amount written changes from frame to frame.
        store.Set(frame % 2 ? "odd" : "even", std::string(static_cast<std::size_t>(frame % 3000), 'x'));
        store.Commit();
        // Told after the commit, so a number that comes through the pipe is of a frame already
        // stored.
        if (write(pipe, &frame, sizeof frame) < 0) _exit(1);
    }
}

TEST_F(StorageTest, AKilledGameLosesItsLastFrameAtMostAndWhole) {
    // A fixed seed gives the same numbers of frames in each run of the test.
    std::mt19937 random(7);
    for (int run = 0; run < 25; ++run) {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const pid_t game = fork();
        if (game == 0) PlayUntilKilled(folder.path, ends[1]);
        // Without this the pipe would keep a writer after the game is dead, and the loop that
        // drains it would wait forever.
        close(ends[1]);
        int done = 0;
        for (unsigned left = random() % 60 + 1; left > 0; --left) {
            ASSERT_EQ(read(ends[0], &done, sizeof done), static_cast<ssize_t>(sizeof done));
        }
        // Wherever it is now: between two frames, or in the middle of writing one.
        kill(game, SIGKILL);
        waitpid(game, nullptr, 0);
        // Reads what the game had still reported before it died; at the end of the pipe done keeps
        // the last number.
        while (read(ends[0], &done, sizeof done) > 0) {
        }
        close(ends[0]);

        PreferenceStore store(folder.path);
        const int kept = store.Get("0", 0);
        // The kill may fall between the commit and the report: with frame 31 stored and 30
        // reported last, kept is done + 1.
        EXPECT_TRUE(kept == done || kept == done + 1) << kept << " of " << done;
        for (int i = 1; i < 40; ++i) ASSERT_EQ(store.Get(std::to_string(i), 0), kept);
    }
    // Opening after a kill is no damage, so nothing may have been reported in all 25 rounds.
    EXPECT_EQ(Errors(), 0);
}

TEST_F(StorageTest, ADamagedFileIsPutAsideAndTheGameGoesOn) {
    for (const bool fromTheStart : {true, false}) {
        {
            PreferenceStore store(folder.path);
            for (int i = 0; i < 2000; ++i) store.Set("key " + std::to_string(i), i);
        }
        std::string file = folder.Read("preferences.db");
        // Makes sure that the 5000 bytes from 9000 on lie within the file.
        ASSERT_GT(file.size(), 20'000u);
        // Once the beginning of the file is spoiled, and once the beginning is whole and the harm
        // lies further in.
        std::fill_n(file.begin() + (fromTheStart ? 0 : 9000), 5000, 'x');
        folder.Write("preferences.db", file);
        {
            PreferenceStore store(folder.path);
            EXPECT_EQ(Errors(), 1);
            EXPECT_FALSE(store.Has("key 1"));
            store.Set("key 1", 1);
        }
        EXPECT_EQ(PreferenceStore(folder.path).Get("key 1", 0), 1);
        // The spoiled bytes are kept as they were, and the number in the name keeps the second
        // round from writing over the first.
        EXPECT_EQ(folder.Read(fromTheStart ? "preferences.db.damaged-1" : "preferences.db.damaged-2"), file);
    }
    EXPECT_EQ(Errors(), 0);
}

TEST_F(StorageTest, AFullDiskIsReportedOnceAndTriedAgain) {
    for (const bool isFirstRun : {false, true}) {
        const fs::path place = folder.path / (isFirstRun ? "new" : "known");
        std::optional<PreferenceStore> store;
        if (!isFirstRun) {
            store.emplace(place);
            store->Set("before", 1);
            store->Commit();
        }

        rlimit limit{};
        getrlimit(RLIMIT_FSIZE, &limit);
        // Only the soft limit drops to one byte; the hard one stays, or the process couldn't raise
        // it again.
        const rlimit full{1, limit.rlim_max};
        // By default this signal ends the process. Ignored, it lets the write fail with an error,
        // so this has to come before the limit and be undone after it.
        const auto previous = std::signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &full);
        if (isFirstRun) store.emplace(place);
        for (int frame = 0; frame < 10; ++frame) {
            store->Set("during", frame);
            store->Commit();
        }
        setrlimit(RLIMIT_FSIZE, &limit);
        std::signal(SIGXFSZ, previous);

        EXPECT_EQ(Errors(), 1);
        // The store answers from what it was given, though none of the ten commits reached the
        // disk.
        EXPECT_EQ(store->Get("during", 0), 9);
        // The limit is lifted by now, so the store can write what it still holds as it goes, and
        // it has to let go of the folder before the next one opens.
        store.reset();
        const PreferenceStore next(place);
        EXPECT_EQ(next.Has("before"), !isFirstRun);
        EXPECT_EQ(next.Get("during", 0), 9);
    }
}

TEST_F(StorageTest, AStoreThatFindsNoPlaceForItsFolderTriesAgain) {
    folder.Write("player", "in the way");
    {
        PreferenceStore store(folder.path / "player");
        store.Set("level", 7);
        for (int frame = 0; frame < 10; ++frame) store.Commit();
        EXPECT_EQ(Errors(), 1);
        fs::remove(folder.path / "player");
        // The level was set while a file stood in the way and must still be kept, to be written
        // together with the coins.
        store.Set("coins", 5);
    }
    const PreferenceStore next(folder.path / "player");
    EXPECT_EQ(next.Get("level", 0), 7);
    EXPECT_EQ(next.Get("coins", 0), 5);
}

// The game was killed, so that what was written last lies in the log beside the file.
TEST_F(StorageTest, AStoreThatCantBeWrittenIsReadAllTheSame) {
    if (fork() == 0) {
        PreferenceStore store(folder.path);
        store.Set("level", 7);
        store.Commit();
        // Leaves without running destructors, so the store isn't closed in good order.
        _exit(0);
    }
    wait(nullptr);
    fs::permissions(folder.path, fs::perms(0555));
    for (const fs::directory_entry& file : fs::directory_iterator(folder.path))
        fs::permissions(file, fs::perms(0444));
    // Nothing is forbidden to the system's own user.
    constexpr uid_t nobody = 65534;
    const bool isSystem = geteuid() == 0;
    // Root would pass over the permissions just set, so it acts as another user for a while; for
    // others this changes nothing.
    ASSERT_EQ(seteuid(isSystem ? nobody : geteuid()), 0);
    {
        PreferenceStore store(folder.path);
        EXPECT_EQ(store.Get("level", 0), 7);
        store.Set("level", 8);
        store.Commit();
    }
    // Has to come before the permissions are restored, as the other user may not change a folder
    // of root's. The real user is still root, which allows the way back.
    ASSERT_EQ(seteuid(isSystem ? 0 : geteuid()), 0);
    fs::permissions(folder.path, fs::perms(0755));
    // The 8 was set and committed without complaint to the caller, but couldn't be written.
    EXPECT_EQ(PreferenceStore(folder.path).Get("level", 0), 7);
}

TEST_F(StorageTest, FilesAreWrittenWholeAndNeverOutsideTheirFolder) {
    const Files files(folder.path / "player");
    EXPECT_FALSE(files.Read("cloud/one"));
    // A backslash parts folders as a slash does: the next write replaces this same file.
    EXPECT_TRUE(files.Write("cloud\\one", "first"));
    EXPECT_TRUE(files.Write("cloud/one", "second"));
    EXPECT_EQ(files.Read("cloud/one"), "second");
    EXPECT_FALSE(files.Write("cloud", "a folder can't be written over"));
    for (const char* name : {"../one", "/etc/passwd", "cloud/../../one", "cloud\\..\\..\\one"}) {
        EXPECT_THROW(files.PathOf(name), std::invalid_argument) << name;
    }
    EXPECT_TRUE(files.Delete("cloud/one"));
    EXPECT_FALSE(files.Exists("cloud/one"));
    EXPECT_TRUE(std::filesystem::is_empty(files.PathOf("cloud"))) << "nothing half written is left";

    std::filesystem::path passing;
    {
        // Made without a folder, it gets one that lasts as long as the object.
        const Files ofThisRun;
        EXPECT_TRUE(ofThisRun.Write("one", "text"));
        passing = ofThisRun.PathOf("one");
    }
    EXPECT_FALSE(std::filesystem::exists(passing.parent_path()));
}

TEST_F(StorageTest, AFileThatTwoWriteAtOnceIsWholeAtAnyTime) {
    // Letters and lengths differ, so a mixture or a cut file equals neither text. The one left
    // behind is longer than both, so its end would show if it were merely written over.
    const std::string texts[] = {std::string(300'000, 'a'), std::string(200'000, 'b')};
    // Left by a game that was killed.
    folder.Write("one.new", std::string(400'000, 'c'));
    const fs::path file = folder.path / "one";
    // The file must be there before the threads begin, since a read that finds nothing counts as a
    // failure too.
    EXPECT_TRUE(WriteWholeFile(file, texts[0]));
    std::atomic<int> writing = 2, failures = 0;
    const auto write = [&](const std::string& text) {
        for (int i = 0; i < 40; ++i) failures += !WriteWholeFile(file, text);
        --writing;
    };
    std::thread first(write, texts[0]), second(write, texts[1]);
    // Only counts here: leaving the test before both joins would destroy running threads and end
    // the program.
    while (writing > 0) {
        const std::optional<std::string> seen = ReadWholeFile(file);
        failures += seen != texts[0] && seen != texts[1];
    }
    first.join();
    second.join();
    EXPECT_EQ(failures, 0);
    EXPECT_FALSE(fs::exists(folder.path / "one.new"));
}

// Names eggs as its one field, so "Eggs" in the odd record is a name that nothing takes.
struct Recipe {
    static auto Fields() { return Members<&Recipe::eggs>(); }
    int eggs = 0;
};

TEST_F(StorageTest, NobodyElseLooksIntoThePlayersFolder) {
    const auto permissions = [](const fs::path& path) { return fs::status(path).permissions(); };
    const Files made(folder.path / "made");
    EXPECT_EQ(permissions(folder.path / "made"), fs::perms::owner_all);

    ::setenv("XDG_DATA_HOME", folder.path.c_str(), 1);
    fs::create_directory(Files::UsualFolder());
    // A folder that is already there and open to others is closed to them as well.
    fs::permissions(Files::UsualFolder(), fs::perms(0755));
    const Files found(Files::UsualFolder());
    EXPECT_EQ(permissions(Files::UsualFolder()), fs::perms::owner_all);
    ::unsetenv("XDG_DATA_HOME");

    // But all play the levels that one of them has made.
    const fs::perms others = fs::perms::group_read | fs::perms::others_read;
    EXPECT_TRUE(WriteWholeFile(folder.path / "account", ""));
    EXPECT_TRUE(WriteForEverybody(folder.path / "level", ""));
    EXPECT_EQ(permissions(folder.path / "account") & others, fs::perms::none);
    EXPECT_EQ(permissions(folder.path / "level") & others, others);
}

TEST_F(StorageTest, RecordsThatShipWithTheGameFitExactlyOrAreMissing) {
    folder.Write("Cakes/plain.json", "{\"eggs\": 3}");
    folder.Write("Cakes/odd.json", "{\"eggs\": 3, \"Eggs\": 4}");
    // The calls below name no folder, so this must stay alive while they look for their files.
    const Content content({folder.path});
    EXPECT_EQ(FileUtils::LoadJsonFile<Recipe>("Cakes\\plain")->eggs, 3);
    EXPECT_FALSE(FileUtils::LoadJsonFile<Recipe>("Cakes/none"));
    EXPECT_THROW(FileUtils::LoadJsonFile<Recipe>("Cakes/odd"), DataError);
    EXPECT_TRUE(FileUtils::FileExists("Cakes/odd"));
}

}  // namespace
}  // namespace Engine
