/*
 * Checks how texts are looked up, filled in, shown on labels, replaced from a server and
 * remembered between runs. The fixture writes a small set of language files into a folder of its
 * own and builds a Runtime over it; tests then choose a language through Localization, read texts
 * through Localizer and count faults through the Journal. Language files can be rewritten during a
 * test, and they take effect at the next change of language or the next Start. Start also plays
 * the next launch of the game, since the player's folder stays the same.
 */
#include "localization/Localization.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/core/DeviceLocale.h"
#include "engine/core/Journal.h"
#include "engine/core/Text.h"
#include "engine/frame/Runtime.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "localization/LocalizationComponents.h"
#include "localization/LocalizedText.h"
#include "localization/Localizer.h"
#include "localization/RemoteAssetsClient.h"
#include "tests/support/TestFolder.h"
#include "tests/support/TestServer.h"

namespace Vuderaz::Localization {
namespace {

using Engine::Journal;
using std::string;

class LocalizationTest : public testing::Test {
protected:
    // The Journal is emptied first so that no earlier test's errors are counted, and the files are
    // written before Start because the runtime reads them from there. "nl" is in the list but gets
    // no file; later tests rely on that gap.
    LocalizationTest() {
        Journal::Instance().Reset();
        Journal::Instance().SetEcho(false);
        Put("game/localization/localization_metadata.json",
            R"({"build_time_languages": ["en", "pt-BR", "tr", "ar", "nl"], "dired_i18n_version": "1.2"})");
        // The keys serve separate cases: "only" is missing from the other languages, "broken"
        // can't be parsed as a format, "braces" holds escaped braces, and "price" shows how each
        // language writes numbers.
        Put("game/localization/en.json",
            R"({"dired_i18n_version": "1.2", "hello": "Hello {0}!", "only": "English", "attacks": "{0} attacks!",
            "broken": "Lone { brace", "braces": "{{0}}", "price": "{0:N2}"})");
        Put("game/localization/pt-BR.json",
            R"({"dired_i18n_version": "1.2", "hello": "Olá, {0}!", "price": "{0:N2}"})");
        Put("game/localization/tr.json", R"({"dired_i18n_version": "1.2", "title": "İKİNCİ ışık"})");
        Put("game/localization/ar.json", R"({"dired_i18n_version": "1.2", "hello": "مرحبا {0}"})");
        Start();
    }

    void Put(const string& name, const string& text) const { folder.Write(name, text); }
    // The old runtime is destroyed before the new one is built. Both use the same "player" folder,
    // so stored choices and downloaded texts carry over.
    void Start() {
        runtime.reset();
        runtime.emplace(
            Engine::RuntimeOptions{Engine::Clock::Source::Hand,
                                   {folder.path / "game", LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT},
                                   folder.path / "player"});
        // The table of component types belongs to the runtime, so each new one has to be told
        // about them again.
        RegisterLocalizationComponents(runtime->componentTypes);
    }
    static string Text(const string& key) { return Localizer::Localize(key); }
    // Taking the entries uses them up: each call counts only the errors since the last call.
    // Entries of other kinds are dropped on the way.
    static int Errors() {
        const auto entries = Journal::Instance().TakeNew();
        return static_cast<int>(std::ranges::count(entries, Journal::Kind::Error, &Journal::Entry::kind));
    }

    // Declared before the runtime, so that it is destroyed after it and the files outlive whoever
    // uses them.
    TestFolder folder;
    std::optional<Engine::Runtime> runtime;
};

TEST_F(LocalizationTest, TextsAreFilledInAndFaultsShowTheKey) {
    EXPECT_EQ(Localizer::Localize("hello", "Ana").text, "Hello Ana!");
    EXPECT_EQ(Localizer::Localize("price", 1234.5).text, "1,234.50");
    EXPECT_EQ(Text("braces"), "{0}");
    EXPECT_EQ(Text("nobody_wrote_this"), "nobody_wrote_this");
    EXPECT_EQ(Text(""), "");
    // A key that nobody wrote is no error. The two faults that follow cost one each: "hello" gets
    // nothing for its {0}, and "broken" has a brace that never closes.
    EXPECT_EQ(Errors(), 0);
    EXPECT_EQ(Text("hello"), "hello");
    EXPECT_EQ(Text("broken"), "broken");
    EXPECT_EQ(Errors(), 2);

    Localization::Instance().SetPreferredLanguage("pt-BR");
    EXPECT_EQ(Localizer::Localize("price", 1234.5).text, "1.234,50");
    // Half a screen in another language would look worse.
    EXPECT_EQ(Text("only"), "only");
    Localization::Instance().SetPreferredLanguage("tr");
    EXPECT_EQ(Localizer::Localize("title").ToUpper().text, "İKİNCİ IŞIK");
    EXPECT_EQ(Localizer::Localize("title").ToTitleCase().text, "İkinci Işık");
    EXPECT_EQ(Localizer::Localize("title").ToFirstUpper().text, "İkinci ışık");
}

TEST_F(LocalizationTest, LabelsFollowTheLanguageAtOnce) {
    Put("game/templates/Greeting.json", R"({
        "UiRect": { "size": [600, 100] },
        "Label": { "style": { "align": "Left" } },
        "LocalizedText": { "key": "hello", "tokens": ["Ana"], "textProcessingMode": "AllUpperCase" }
    })");
    Engine::SceneObject& canvas = runtime->world.Create("Canvas");
    canvas.Add<Engine::Canvas>();
    const auto add = [&] { return runtime->templates.Make("Greeting", &canvas).Get<Engine::Label>(); };
    Engine::Label* shown = add();
    Engine::Label* hidden = add();
    Engine::Label* number = add();
    // Without its LocalizedText this label keeps "12" through all changes of language. It shows at
    // the end that plain labels are mirrored too.
    number->Object().Remove(*number->Get<LocalizedText>());
    number->SetText("12");
    hidden->Object().SetActive(false);
    EXPECT_EQ(shown->Text(), "HELLO ANA!");
    // The label is 600 wide and positions count from its middle, so text at the left edge begins
    // near -300 and text at the right edge ends near 300. The bounds of -200 and 200 leave room
    // for the glyphs themselves.
    const auto begin = [](const Engine::Label* label) { return label->Layout().Glyphs().front().area.x; };
    EXPECT_LT(begin(number), -200);

    int changes = 0;
    Localization::Instance().languageChanged.Subscribe([&] { ++changes; });
    Localization::Instance().SetPreferredLanguage("pt-BR");
    // Choosing the language that is already chosen must not raise the event again.
    Localization::Instance().SetPreferredLanguage("pt-BR");
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(shown->Text(), "OLÁ, ANA!");
    // An inactive label keeps its old text and catches up when it is activated.
    EXPECT_EQ(hidden->Text(), "HELLO ANA!");
    hidden->Object().SetActive(true);
    EXPECT_EQ(hidden->Text(), "OLÁ, ANA!");
    shown->Get<LocalizedText>()->SetTokens("Zoé");
    EXPECT_EQ(shown->Text(), "OLÁ, ZOÉ!");

    // Read from right to left, all that stood at the left edge stands at the right one.
    Localization::Instance().SetPreferredLanguage("ar");
    EXPECT_GT(begin(number), 200);
    EXPECT_EQ(Errors(), 0);
}

TEST_F(LocalizationTest, AForeignNameTurnsNoSentenceRound) {
    // Which letter stands at the right end.
    const auto last = [](const string& text) {
        const Engine::TextLayout layout(text, {}, {});
        return std::ranges::max(layout.Glyphs(), {}, [](const auto& glyph) { return glyph.area.x; })
            .character;
    };
    // The sentence begins with a Hebrew name. If the first strong letter decided the direction,
    // the whole line would run from right to left and the "!" would stand at the left end.
    const string attacks = Localizer::Localize("attacks", "אבג");
    // The index counts code points, not bytes: a Hebrew letter takes two bytes in UTF-8.
    EXPECT_EQ(last(attacks), Engine::ToCodePoints(attacks).size() - 1);
    Localization::Instance().SetPreferredLanguage("ar");
    EXPECT_EQ(Localizer::Localize("hello", "Ana").text, "مرحبا Ana");
}

TEST_F(LocalizationTest, TheFirstStartSpeaksTheDevicesLanguage) {
    const auto defaultId = [](const std::vector<const char*>& ids, const char* language,
                              const char* country) {
        std::vector<LanguageInfo> languages;
        for (const char* id : ids) languages.push_back(LanguageInfo::Of(id));
        const LanguageInfo* found = DefaultLanguage(languages, {language, country});
        return found ? found->id : "none";
    };
    // A language matches even where the country differs, so pt-PT gets pt-BR. For Chinese the
    // country picks the script: CN gives zh-Hans, TW gives zh-Hant. Without a match English is
    // taken if it is in the list, otherwise there is no default at all.
    const struct {
        std::vector<const char*> ids;
        const char *language, *country, *expected;
    } cases[]{
        {{"en", "pt-BR", "es"}, "pt", "PT", "pt-BR"},
        {{"en", "pt-BR", "es"}, "de", "AT", "en"},
        {{"pt-BR", "es"}, "de", "AT", "none"},
        {{"en", "zh-Hans", "zh-Hant"}, "zh", "CN", "zh-Hans"},
        {{"en", "zh-Hans", "zh-Hant"}, "zh", "TW", "zh-Hant"},
        {{"en", "nl"}, "nl", "BE", "nl"},
        {{"en"}, "", "", "en"},
        {{}, "en", "US", "none"},
    };
    for (const auto& [ids, language, country, expected] : cases)
        EXPECT_EQ(defaultId(ids, language, country), expected) << language << '-' << country;
    // The region outweighs the script here: Hong Kong gives Traditional although the id says Hans.
    // Ids are read regardless of case, and a language without a display name shows its id.
    EXPECT_EQ(LanguageInfo::Of("zh-Hans-HK").language, LanguageEnum::ChineseTraditional);
    EXPECT_EQ(LanguageInfo::Of("PT-br").displayName, "Português");
    EXPECT_EQ(LanguageInfo::Of("nl").displayName, "nl");
}

TEST_F(LocalizationTest, TheChoiceIsRememberedAndAMissingLanguageIsReplaced) {
    EXPECT_EQ(Localization::Instance().GetSelectedLanguageId(), "en");
    Localization::Instance().SetPreferredLanguage("pt-BR");
    runtime->RunFrame();
    Start();
    // The key itself comes back because "only" has no Portuguese text. Had the new run begun in
    // English, it would be "English".
    EXPECT_EQ(Text("only"), "only");
    EXPECT_EQ(Localization::Instance().GetSelectedLanguageInfo()->displayName, "Português");

    // In the list, but its file is missing.
    Localization::Instance().SetPreferredLanguage("nl");
    // The choice stays "nl" although the texts come from English.
    EXPECT_EQ(Localization::Instance().GetSelectedLanguageId(), "nl");
    EXPECT_EQ(Text("only"), "English");
    // Nowhere, and nothing to look for on the disk.
    Localization::Instance().SetPreferredLanguage("../../secret");
    EXPECT_EQ(Text("only"), "English");
    // Standing in for a missing language isn't an error, neither for "nl" nor for an id outside
    // the list.
    EXPECT_EQ(Errors(), 0);
    // A tool changes the entry from outside.
    runtime->preferences.Set("Localization.SelectedLanguage", "pt-BR");
    runtime->preferences.edited("Localization.SelectedLanguage");
    EXPECT_EQ(Localizer::Localize("hello", "Ana").text, "Olá, Ana!");
}

TEST_F(LocalizationTest, BrokenFilesCostOneErrorAndNoText) {
    // Each key is named after the length so far, which grows with every turn, so no key repeats.
    // With the closing brace added later the file is well-formed JSON, and only its bulk speaks
    // against it.
    string endless = R"({"dired_i18n_version": "1.2")";
    while (endless.size() < 5'000'000) endless += R"(, "key)" + std::to_string(endless.size()) + R"(": "")";
    // In order: empty, cut short, not an object, no version, an unreadable version, a text that is
    // a number, invalid UTF-8 (\xC3 must be followed by a continuation byte, not by a bracket),
    // too much of everything, and nesting deep enough to exhaust the stack of a recursive parser.
    const string files[]{
        "",
        "{\"dired_i18n_version\": \"1.2\", \"hello\": \"Ol",
        "[]",
        "{\"hello\": \"Olá\"}",
        "{\"dired_i18n_version\": \"1.x\"}",
        "{\"dired_i18n_version\": \"1.2\", \"hello\": 3}",
        "{\"dired_i18n_version\": \"1.2\", \"hello\": \"\xC3(\"}",
        endless + '}',
        string(100'000, '['),
    };
    for (const string& file : files) {
        SCOPED_TRACE(file.substr(0, 50));
        Put("game/localization/pt-BR.json", file);
        // Going through English makes the next choice a real change, so that the rewritten file is
        // read. Choosing pt-BR twice in a row would do nothing.
        Localization::Instance().SetPreferredLanguage("en");
        Localization::Instance().SetPreferredLanguage("pt-BR");
        EXPECT_EQ(Text("only"), "English");
        EXPECT_EQ(Errors(), 1);
    }
    // Nothing at all to fall back to: the screen stays as it is.
    Put("game/localization/en.json", "");
    Localization::Instance().SetPreferredLanguage("nl");
    EXPECT_EQ(Text("only"), "English");
    // A single string where a list is expected leaves no languages at all, so after the restart
    // even "only" shows its key.
    Put("game/localization/localization_metadata.json", R"({"build_time_languages": "en"})");
    Start();
    EXPECT_EQ(Text("only"), "only");
    EXPECT_TRUE(Localization::Instance().GetSupportedLanguages().empty());
    // Counted since the last turn of the loop, so the choice of "nl" and the restart share these
    // two.
    EXPECT_EQ(Errors(), 2);
}

TEST_F(LocalizationTest, AnotherFormatterShowsTextsItsOwnWay) {
    struct Loud : StringFormatter {
        string FormatTokens(std::string_view key, const string& wanted, const string& language,
                            const string& text, Tokens tokens) const override {
            // The suffix shows which language the text was found in.
            return StringFormatter::FormatTokens(key, wanted, language, text, tokens) + '!' + language;
        }
        string FormatMissingText(std::string_view key, const string& wanted, Tokens) const override {
            return wanted + " lacks " + string(key);
        }
    };
    Localization::Instance().SetStringFormatter(std::make_unique<Loud>());
    EXPECT_EQ(Text("only"), "English!en");
    EXPECT_EQ(Text("nobody_wrote_this"), "en lacks nobody_wrote_this");
    // Without a token the text can't be filled in. The result has no "!en", so the answer for
    // missing texts takes the place of FormatTokens.
    EXPECT_EQ(Text("hello"), "en lacks hello") << "nobody to greet";
    // Null brings the standard formatter back.
    Localization::Instance().SetStringFormatter(nullptr);
    EXPECT_EQ(Text("only"), "English");
}

TEST_F(LocalizationTest, NewerTextsComeFromTheServerWhole) {
    string info, newest, spoken = "en";
    // Only a question for the language in `spoken` gets the description; any other request gets
    // the texts. `spoken` is captured by reference, so changing it later changes what the server
    // expects.
    TestServer server([&](TestServer::Peer& peer, const string& request) {
        const bool asksForInfo =
            request.starts_with("GET /api/url/localization?language=" + spoken + "&platform=android&");
        const string& body = asksForInfo ? info : newest;
        peer.Write("HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) +
                   "\r\n\r\n" + body);
    });
    runtime->web.TrustAuthority(server.Certificate());
    using Status = LocalizationStatus;
    // `number` lives on in the lambda, so every download is described with a higher version than
    // the last. `language` is what the server claims to send, which needn't be what was asked for.
    auto download = [&, number = 0](const string& version, const string& texts,
                                    const string& language = "en") mutable {
        info = R"({"url": ")" + server.Address() + R"(/en", "language": ")" + language + R"(", "version": )" +
               std::to_string(++number) + R"(, "assetSize": 1, "metadata": {"dired_i18n_version": ")" +
               version + R"("}})";
        // `texts` is pasted in as it stands, so a caller can leave a quote open to make a file
        // that breaks off.
        newest = R"({"dired_i18n_version": ")" + version + "\", " + texts + '}';
        const auto downloading =
            Localization::Instance().DownloadFromRemoteAssets({server.Address(), "loopride", 12});
        while (!downloading.IsDone()) runtime->RunFrame();
        return downloading.Get();
    };
    // The game's own English is 1.2 already: the same version is not worth a download, and one
    // that can't be read is turned down too.
    EXPECT_EQ(download("1.2", R"("only": "Old")"), Status::UserCancel);
    EXPECT_EQ(download("1.x", R"("only": "Strange")"), Status::UserCancel);
    EXPECT_EQ(download("1.3", R"("only": "Nederlands")", "nl"), Status::DifferentLanguageDownloaded);
    EXPECT_EQ(Text("only"), "English");
    EXPECT_EQ(download("1.3", R"("only": "New")"), Status::SameLanguageDownloaded);
    EXPECT_EQ(Text("only"), "New");
    // None of these may take the place of the good ones.
    EXPECT_EQ(download("1.4", R"("only": "Half)"), Status::DownloadS3Error);
    // The file is accepted, but judged text by text: "only" now wants a token that the game's own
    // text doesn't have, so the built-in "English" is shown, while "hello" takes its new wording.
    EXPECT_EQ(download("1.4", R"("only": "{0}?", "hello": "Hi {0}!")"), Status::SameLanguageDownloaded);
    Start();
    EXPECT_EQ(Text("only"), "English") << "there is nothing to fill in";
    EXPECT_EQ(Localizer::Localize("hello", "Ana").text, "Hi Ana!");

    // English stands in for a language that the game lacks, whatever its version.
    runtime->web.TrustAuthority(server.Certificate());
    Localization::Instance().SetPreferredLanguage(spoken = "it");
    EXPECT_EQ(download("1.0", R"("only": "Italiano")", "it"), Status::SameLanguageDownloaded);
    EXPECT_EQ(Text("only"), "Italiano");
    Localization::Instance().SetPreferredLanguage("en");

    // The next release of the game knows more.
    Put("game/localization/en.json", R"({"dired_i18n_version": "1.10", "only": "Newest"})");
    Start();
    EXPECT_EQ(Text("only"), "Newest");
    EXPECT_FALSE(runtime->files.Exists("RemoteLocalization/en.json"));
}

}  // namespace
}  // namespace Vuderaz::Localization
