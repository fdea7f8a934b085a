/*
 * Checks that records in files are read whole or not at all, that writes survive a full disk, and
 * that wrapped records fall back from the player's files to the content. SavedAccount is the
 * record throughout. The journal is emptied before a read and counted after it, to see that a
 * fault is told just once, and a runtime with a hand-moved clock gives waiting writes the time to
 * be tried again.
 */
#include "platform/core/FilePersistency.h"

#include <gtest/gtest.h>

#include "engine/core/Crypto.h"
#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "platform/core/JsonFileUtils.h"
#include "tests/support/FullDisk.h"
#include "tests/support/TestFolder.h"

namespace Vuderaz::Platform {
namespace {

using std::string;

struct SavedAccount {
    string id, token;
    std::optional<string> banReason;

    static auto Fields() {
        return Engine::Members<&SavedAccount::id, &SavedAccount::token, &SavedAccount::banReason>();
    }
};

TEST(FilePersistencyTest, AFileIsReadWholeOrPutAside) {
    Engine::Journal::Instance().SetEcho(false);
    const TestFolder folder;
    const FilePersistency file(folder.path / "new folder/account.json");
    EXPECT_FALSE(file.Read<SavedAccount>());
    EXPECT_TRUE(file.Write(SavedAccount{"a", "öffne dich"}));
    const string whole = folder.Read(file.Path());
    EXPECT_EQ(whole, R"({"id":"a","token":"öffne dich","banReason":null})");
    EXPECT_EQ(file.Read<SavedAccount>()->token, "öffne dich");

    // Each proper beginning of the record stands for a write that was cut off, from the empty file
    // to one byte short. Length 20 even ends within the two bytes of the ö.
    for (std::size_t length = 0; length < whole.size(); ++length) {
        folder.Write(file.Path(), whole.substr(0, length));
        Engine::Journal::Instance().TakeNew();
        EXPECT_FALSE(file.Read<SavedAccount>()) << length;
        EXPECT_EQ(Engine::Journal::Instance().TakeNew().size(), 1) << length;
        // The first read has moved the file to ".damaged", so this one finds no file at all and
        // has nothing to report. Each round must also replace the damaged copy of the round
        // before.
        EXPECT_FALSE(file.Read<SavedAccount>()) << length;
        EXPECT_TRUE(Engine::Journal::Instance().TakeNew().empty()) << "the fault was told already";
        EXPECT_EQ(folder.Read(file.Path().string() + ".damaged"), whole.substr(0, length));
    }
    EXPECT_TRUE(file.Write(SavedAccount{"b"}));
    file.Delete();
    // Deleting what is already gone must do no harm.
    file.Delete();
    EXPECT_FALSE(file.Read<SavedAccount>());
}

TEST(FilePersistencyTest, AFullDiskKeepsTheOldRecordAndTakesTheNewestOnceThereIsRoom) {
    const TestFolder folder;
    Engine::Runtime runtime{{Engine::Clock::Source::Hand}};
    // Optional, so that the test can end its life while the runtime goes on.
    std::optional<FilePersistency> file(folder.path / "account.json");
    EXPECT_TRUE(file->Write(SavedAccount{"a"}));
    // The disk is full only within this call. The two seconds run in it let a repeated attempt
    // fail as well.
    const auto writeWhileFull = [&](const char* id) {
        const FullDisk full;
        const Engine::Result<> written = file->Write(SavedAccount{id});
        runtime.RunFor(2);
        return written.IsSuccessful();
    };
    // Now there is room, and two seconds for a waiting record to be written. A new object reads
    // it, so only what is on the disk counts.
    const auto kept = [&] {
        runtime.RunFor(2);
        const auto record = FilePersistency(folder.path / "account.json").Read<SavedAccount>();
        return record ? record->id : "none";
    };
    // "b" and "c" both fail and "a" stays readable meanwhile; once there is room only "c", the
    // newest, arrives.
    EXPECT_FALSE(writeWhileFull("b"));
    EXPECT_EQ(file->Read<SavedAccount>()->id, "a");
    EXPECT_FALSE(writeWhileFull("c"));
    EXPECT_EQ(kept(), "c");

    EXPECT_FALSE(writeWhileFull("d"));
    // A write that succeeds must also drop the waiting "d", which would otherwise overwrite "e"
    // later. Delete below does the same to "f".
    EXPECT_TRUE(file->Write(SavedAccount{"e"}));
    EXPECT_EQ(kept(), "e") << "an older record came later";
    EXPECT_FALSE(writeWhileFull("f"));
    file->Delete();
    EXPECT_EQ(kept(), "none");
    EXPECT_FALSE(writeWhileFull("g"));
    file.reset();
    EXPECT_EQ(kept(), "none") << "nobody keeps it any more";
}

TEST(JsonFileUtilsTest, AWrappedRecordComesFromThePlayersFilesOrTheContent) {
    Engine::Journal::Instance().SetEcho(false);
    const TestFolder folder;
    // The line break at the end isn't Base64, and the reader has to put up with it.
    folder.Write("content/account.txt", Engine::ToBase64(R"({"id":"content","token":"t"})") + '\n');
    const Engine::Runtime runtime(
        {Engine::Clock::Source::Hand, {folder.path / "content"}, folder.path / "store"});
    const auto load = [] { return JsonFileUtils::TryLoadFromAllSources<SavedAccount>("account.txt"); };
    EXPECT_EQ(load()->id, "content");
    // One fault for each stage of reading: nothing there, no Base64, and good Base64 around
    // something that isn't JSON. Each falls back to the content and leaves one entry in the
    // journal.
    for (const string& damaged : {string(), string("no Base64"), Engine::ToBase64("no JSON")}) {
        ASSERT_TRUE(runtime.files.Write("account.txt", damaged));
        Engine::Journal::Instance().TakeNew();
        EXPECT_EQ(load()->id, "content");
        EXPECT_EQ(Engine::Journal::Instance().TakeNew().size(), 1) << damaged;
    }
    ASSERT_TRUE(runtime.files.Write("account.txt", Engine::ToBase64(R"({"id":"player","token":"t"})")));
    EXPECT_EQ(load()->id, "player");
    // A name that no source has gives an empty result, while an empty name is the caller's mistake
    // and throws.
    EXPECT_FALSE(JsonFileUtils::TryLoadFromAllSources<SavedAccount>("missing.txt"));
    EXPECT_THROW(JsonFileUtils::TryLoadFromAllSources<SavedAccount>(""), std::invalid_argument);
}

}  // namespace
}  // namespace Vuderaz::Platform
