/*
 * Plays the help desk as a player would: presses, typed text and service commands go in through
 * Do, and the outcome is read from the texts on screen, the letters and reports the server holds,
 * and the log. The fixture leaves each test with the settings open, because HelpButton is pressed
 * from there. A test that calls Begin again starts a new run, so it has to go home again and
 * reopen the settings if it needs that button. The list of letters has the newest first, which is
 * why the tests look at entry 0 for the last one sent.
 */
#include <algorithm>

#include "engine/frame/Outside.h"
#include "game/store/Shop.h"
#include "game/support/ZendeskSupportProvider.h"
#include "localization/Localization.h"
#include "localization/Localizer.h"
#include "platform/analytics/IAnalytics.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

using std::string;
using Vuderaz::Localization::Localization;
using Vuderaz::Localization::Localizer;

class HelpTest : public ServedPlay {
protected:
    HelpTest() {
        // This runs on the device's store before the game begins. The level is set after
        // PlayLongAgo, so 12 stands whatever that wrote.
        Begin([](Engine::PreferenceStore& device) {
            PlayLongAgo(device);
            // Nobody sells them anything yet.
            device.Set("matchLevel", 12);
        });
        GoHome();
        OpenSettings();
    }

    void OpenSettings() {
        // The list of dialogs has to be exactly this one. Settings together with another dialog
        // don't count as open, so the trying goes on.
        const auto isOpen = [this] { return Do("state")["dialogs"] == Engine::Json{"ParkSettings"}; };
        // Others may come first.
        TryUntil({"press CollectButton", "press Settings", "press ProfileButton"}, isOpen, "the settings");
        Do("step 0.5");
    }
    void Press(const string& button) {
        Do("press " + button);
        // The half second lets what the press opened or closed settle before the next command
        // looks for its button.
        Do("step 0.5");
    }
    // The type command names no field, so the text goes where the press before it has put the
    // focus.
    void Write(const string& field, const string& text) {
        Press(field);
        Do("type " + text);
    }
    // Opens a letter through the service and not through the settings, so it also works right
    // after GoHome.
    void BeginLetter() {
        Do("service support write");
        Do("step 0.5");
    }
    // The key is looked up at the moment of the call, in the language set then, and has to equal
    // one whole text on screen. A text that merely contains it isn't found.
    bool IsSaid(const string& key) {
        const Engine::Json texts = Do("texts")["texts"];
        return std::find(texts.begin(), texts.end(), Localizer::Localize(key).text) != texts.end();
    }
};

TEST_F(HelpTest, WhoMissesAPurchaseFindsTheAnswerOrAPerson) {
    // The searches differ from proper spelling on purpose: "PAID" in capitals, "nao" and "paye"
    // without accents. The messages hold accents, a curly apostrophe, markup and quotes, and must
    // arrive unchanged.
    const struct {
        const char *language, *search, *about, *missing, *message;
    } players[]{
        {"en", "PAID arrived", "Purchases", "Please fill this in", "I bought tickets, but they aren't here"},
        {"pt-BR", "nao chegou", "Compras", "Preencha este campo", "Comprei ingressos, mas não chegaram"},
        {"es", "pague", "Compras", "Completa este campo", "Compré boletos, pero no están"},
        {"fr", "paye", "Achats", "Veuillez remplir ce champ", "J’ai acheté des tickets : où sont-ils ?"},
        {"de", "bezahlt", "Käufe", "Bitte ausfüllen",
         "Tickets <b>gekauft</b>, \"aber\" nicht da; DROP TABLE letters"},
    };
    for (const auto& [language, search, about, missing, message] : players) {
        SCOPED_TRACE(language);
        Do("step 60");  // what the last player lost is forgotten
        // Set before the help opens, because the topic is then pressed by its name in that
        // language, such as "Käufe".
        Localization::Instance().SetPreferredLanguage(language);
        Press("HelpButton");
        Write("Search", search);
        Press("missing-purchase");
        Press("WriteButton");
        Press("About");
        Press(about);
        Press("SendButton");
        EXPECT_FALSE(IsSaid("help_not_sent_title")) << "an empty letter goes nowhere";
        EXPECT_NE(Do("texts").dump().find(missing), std::string::npos);
        Write("Text", message);

        // On the train, at first. Home is loaded anew behind the desk, but not the letter.
        Do("set Device.Network \"None\"");
        Press("SendButton");
        Do("step 2");
        EXPECT_TRUE(IsSaid("help_not_sent_title"));
        // The notice lies over the letter, so it is closed first and the help after it.
        Press("Button");
        Press("CloseButton");
        Do("set Device.Network \"WiFi\"");
        Until([this] { return Do("state")["dialogs"].empty(); }, "a home of its own");
        OpenSettings();
        Press("HelpButton");
        Press("WriteButton");
        // Nothing is typed or chosen this time. Topic and message have to come from the letter
        // that was kept.
        Press("SendButton");
        Until([&] { return IsSaid("help_sent_title"); }, "the answer");
        Do("step 0.5");
        Press("Button");
        Press("CloseButton");
    }
    // The word after the reason code becomes the support id, "ben". What follows the name "Ben" is
    // kept as one text with its spaces.
    Do("service support report player INAPPROPRIATE_NAME ben Ben He calls himself names");

    const Engine::Json letters = Do("service support letters")["result"];
    ASSERT_EQ(letters.size(), std::size(players));
    for (std::size_t i = 0; i < letters.size(); ++i) {
        // Turns the newest-first list round: with five letters, i = 0 reads index 4, the English
        // one that was sent first.
        const Engine::Json& letter = letters[letters.size() - 1 - i]["letter"];
        EXPECT_EQ(letter["message"], players[i].message);
        EXPECT_EQ(letter["form"], 13384053095185);
        // The topic was pressed in five languages, yet each letter carries the same value.
        EXPECT_EQ(letter["fields"]["13264922939409"], "bill_gems_coins");
        // 16 is the 2 answers and 14 more. The ticket in the last test, where just the text is
        // filled in, has those 14.
        EXPECT_EQ(letter["fields"].size(), 16u) << "two answers, and all that is known of player and device";
    }
    const Engine::Json reports = Do("service support reports")["result"];
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_EQ(reports[0]["report"]["defendant"]["support_id"], "ben");
    EXPECT_EQ(reports[0]["report"]["report_details"]["reason"], "He calls himself names");
}

TEST_F(HelpTest, WhereThereAreNoWindowsTheAnswersOpenInTheBrowser) {
    string opened;
    // Stands in for the real browser, so that no page opens and the address can be checked.
    Engine::Outside::Current().browser = [&](const string& address) { opened = address; };
    Do("service support binding NonSupportedPlatform");
    Do("service support article 203");
    EXPECT_TRUE(opened.starts_with("file:///") && opened.ends_with("/help/stuck.en.html")) << opened;
    // Emptied so that the first address can't pass for one opened by the ticket.
    opened.clear();
    Do("service support binding Null");
    Do("service support ticket");
    EXPECT_EQ(opened, "");
}

TEST_F(HelpTest, ALetterThatWasntSentIsStillThereInTheNextRun) {
    // The refusal is used up by one request: the second sending, in the next run, gets through.
    Do("server refuse /api/v1/letters");
    Press("HelpButton");
    Press("WriteButton");
    Press("About");
    Press("Purchases");
    Write("Text", "Where are my tickets?");
    Press("SendButton");
    Until([&] { return IsSaid("help_not_sent_title"); }, "the refusal");
    // A new run has nothing of the old one in memory, so topic and text must come from what was
    // stored.
    Begin();
    GoHome();
    OpenSettings();
    Press("HelpButton");
    Press("WriteButton");
    Press("SendButton");
    Until([&] { return IsSaid("help_sent_title"); }, "the answer");
    const Engine::Json letter = Do("service support letters")["result"][0]["letter"];
    EXPECT_EQ(letter["message"], "Where are my tickets?");
    EXPECT_EQ(letter["fields"]["13264922939409"], "bill_gems_coins");
}

TEST_F(HelpTest, WhoHasThemselvesForgottenIsGoneFromALetterThatWaits) {
    BeginLetter();
    Write("Text", "Hello");
    Write("Name", "Ann");
    Write("Email", "ann@example.org");
    Press("SendButton");
    Until([&] { return IsSaid("help_sent_title"); }, "the answer");
    Do("step 0.5");
    Press("Button");
    BeginLetter();
    // Just the text is typed here. A name or address in this letter could come only from what was
    // remembered of the first.
    Write("Text", "Hello again");
    Do("server refuse /api/v1/letters");
    Press("SendButton");
    Until([&] { return IsSaid("help_not_sent_title"); }, "the refusal");
    Begin();
    GoHome();
    BeginLetter();
    Press("ForgetButton");
    // The waiting letter is opened again after the forgetting: its message has to be there still,
    // while name and email are blank.
    BeginLetter();
    Press("SendButton");
    Until([&] { return IsSaid("help_sent_title"); }, "the answer");
    const Engine::Json letter = Do("service support letters")["result"][0]["letter"];
    EXPECT_EQ(letter["message"], "Hello again");
    EXPECT_EQ(letter["name"], "");
    EXPECT_EQ(letter["email"], "");
}

// The help may start late, or never.
TEST_F(HelpTest, ThePlayerIsToldWhereThereIsNoHelp) {
    // Has to come before the binding, since choosing a binding is what starts the help.
    Do("service support start never");
    Do("service support binding Android");
    Do("press HelpButton");
    Until([&] { return IsSaid("error_message"); }, "the truth");
    Do("step 0.5");
    Press("Button");
    // "never" held for one start. This binding starts normally, and the same button now leads to
    // the help.
    Do("service support binding Android");
    Press("HelpButton");
    EXPECT_TRUE(IsSaid("help_write"));
}

TEST_F(HelpTest, HelpThatIsEndedAndBegunAnewInOneFrameStays) {
    using namespace Vuderaz::Platform;
    VuderazPlatform& platform = *Shop::Instance().platform;
    const Rivoze::Support::SupportLogger logger(platform.Get<Analytics::IAnalytics>());
    const auto configuration = Rivoze::Support::SupportConfiguration::Load();
    Rivoze::Support::ZendeskSupportProvider help(logger, configuration, platform.Get<IPlatformNetworking>());
    // With "step 0" no time passes before the help is ended, with "step 0.1" its start has had
    // time to finish. Either way Dispose and Initialize then follow each other with no step
    // between, and neither the first start nor its ending may undo the second.
    for (const char* meanwhile : {"step 0", "step 0.1"}) {
        help.Initialize();
        Do(meanwhile);
        help.Dispose();
        help.Initialize();
        Do("step 0.1");
        EXPECT_TRUE(help.IsInitialized()) << meanwhile;
        help.Dispose();
    }
}

TEST_F(HelpTest, WhateverHappensThereIsToldToWhoeverRunsTheGame) {
    // Gives the support steps logged since the last call, as reading the log empties it. Each list
    // below therefore holds just what the commands before it caused.
    const auto told = [&] {
        std::vector<string> steps;
        const Engine::Json log = Do("log")["log"];
        for (const Engine::Json& entry : log) {
            const string text = entry["text"], start = "DIRED_CUSTOMER_SUPPORT_";
            if (entry["kind"] == "analytics" && text.starts_with(start))
                steps.push_back(text.substr(start.size(), text.find(' ') - start.size()));
        }
        return steps;
    };
    using Steps = std::vector<string>;
    // Called for its effect: what was logged while the game began is thrown away.
    told();
    Do("service support start never");
    Do("service support binding Editor");
    // The help that was running is ended before the new one is asked to start.
    EXPECT_EQ(told(), (Steps{"TERMINATE_REQUEST", "TERMINATE_SUCCESS", "INITIALIZE_REQUEST"}));
    Do("service support ticket");
    // A ticket takes two steps, metadata and then the window. Each finds no help and reports that
    // before its own failure, hence the pair twice.
    EXPECT_EQ(told(), (Steps{"NOT_INITIALIZED", "SET_METADATA_FAILED", "NOT_INITIALIZED",
                             "SHOW_SUPPORT_WINDOW_FAILED"}));
    Do("service support start fail");
    Do("service support binding Editor");
    Do("step 0.1");
    EXPECT_EQ(told().back(), "INITIALIZE_FAILED");
    Do("service support binding Android");
    Do("step 0.1");
    EXPECT_EQ(told().back(), "INITIALIZE_SUCCESS");
    Do("service support article 203");
    Do("service support back");
    // The first goes back from the article, the second closes the help center.
    Do("service support back");
    EXPECT_EQ(told().back(), "HIDE_HELP_CENTER_WINDOW_SUCCESS");
    // The words after "ticket" become tags, one for each word.
    Do("service support ticket vip today");
    Do("step 0.5");
    Write("Text", "Hello");
    Press("SendButton");
    Until([&] { return IsSaid("help_sent_title"); }, "the answer");
    EXPECT_EQ(told(), (Steps{"SET_METADATA_REQUEST", "SET_METADATA_SUCCESS", "SHOW_SUPPORT_WINDOW_REQUEST",
                             "SHOW_SUPPORT_WINDOW_SUCCESS", "SUBMIT_TICKET_REQUEST", "SUBMIT_TICKET_SUCCESS",
                             "HIDE_SUPPORT_WINDOW_SUCCESS"}));
    const Engine::Json letter = Do("service support letters")["result"][0]["letter"];
    EXPECT_EQ(letter["tags"], (Steps{"vip", "today"}));
    EXPECT_EQ(letter["form"], 11963841715473);
    EXPECT_EQ(letter["fields"].size(), 14u);
}

}  // namespace
}  // namespace Game
