/*
 * Tries the platform's services from end to end: typed commands or direct calls go through the
 * game to servers that keep their data in files under backend. Tests prepare those files before a
 * player starts, or read them afterwards to see what has arrived. Players who follow one another
 * in the same folder share what the servers kept, and under the same name also what the device
 * kept, which is how links, events and experiments are followed from one run to the next.
 */
#include "platform/consent/PlayerConsent.h"
#include "platform/core/telemetry/PlatformTelemetry.h"
#include "platform/wallet/WalletAdapters.h"
#include "tests/platform/ServicesTest.h"

namespace Vuderaz::Platform {
namespace {

using std::string;

TEST_F(ServicesTest, EveryOperationAnswersAndTellsWhatIsWrong) {
    folder.Write("backend/configuration/client-config.json", R"({"lives":5})");
    // Level 25 reaches the least level of 20 and gives audience 7, while level 5 falls short and
    // gives the default audience, 0.
    folder.Write("backend/audiences.json", R"([{"id":7,"least":{"level":20}}])");
    // One document serves two services: offers is read as remote configuration, and the tests
    // listed beside it turn up in ab-tests list.
    folder.Write(
        "backend/remote-config.json",
        R"({"offers":{"price":3},"DiredABTests":{"tests":[{"name":"t1","group":"a","version":2}]}})");
    string tooManyScopes = "configuration fetch";
    // Makes 51 names, scope-0 to scope-50, in one request, which the service refuses as a whole
    // instead of looking for each.
    for (int i = 0; i < 51; ++i) tooManyScopes += " scope-" + std::to_string(i);
    Player ann(folder.path, "ann");
    // Both need an account. Here the report is unauthorized and the link fails; the very same
    // report is accepted once she has signed in below.
    Check(ann, {{"user-report player Spam b Ben He spams", R"("error":"unauthorized")"},
                {"deep-link create invite {}", "Failed to create the deep link: ProtocolError"}});
    ASSERT_EQ(ann.SignIn(), "");
    // The order matters, as the lines share one player. The configuration can't be got until an
    // update has run: the same get gives null before it and five lives after it. The text of the
    // remote configuration shows the price after an update, and then just {} once debug-text has
    // put that in its place. Disabling t1 turns its version 2 into -2 after a further update has
    // told the service. In the same way a document is published before it is fetched, and the
    // sweets are counted before they are listed.
    Check(
        ann,
        {{"user-report player Spam b Ben He spams", "\"report_id\":\"[-0-9a-f]{36}\""},
         {"user-report clan Cheating c Cats #C They cheat", "\"report_id\""},
         {"user-report chat HateSpeech b m7 Some words", "\"report_id\""},
         {"user-report player Boring b Ben Yawn", "'Boring' is not 'Spam' or 'Cheating' or"},

         {"audiences fetch {\"level\":25}", R"(\[\{"id":7,"is_default":false\}\])"},
         {"audiences fetch {\"level\":5}", R"(\[\{"id":0,"is_default":true\}\])"},

         {"configuration fetch client-config", R"("source":"Remote","document":\{"lives":5\})"},
         {"configuration fetch client-config league/LeagueInfo", R"("source":"Remote".*"lives":5)"},
         {"configuration fetch ../remote-config", "ScopeNotFoundOnRemote"},
         {tooManyScopes.c_str(), "RemoteRequestFailed.*There aren't that many scopes.*InvalidArgument"},
         {"configuration fetch missing", "ScopeNotFoundOnRemote.*FileNotFound.*FileNotFound"},
         {"configuration update missing", "ScopeNotFoundOnRemote"},
         {"configuration get client-config", R"("result":null)"},
         {"configuration update", R"("lives":5)"},
         {"configuration get client-config", R"("lives":5)"},
         {"configuration fetch-from DiskCache client-config",
          R"("source":"DiskCache","document":\{"lives":5\})"},
         {"configuration clean", "\"ok\":true"},
         {"remote-config debug-configs", R"(lives)"},
         {"remote-config debug-config 0", "ok"},
         {"remote-config text", R"("tests)"},
         {"remote-config debug-text", "ok"},

         {"ab-tests known", R"("tests":\[.*"hash":)"},
         {"ab-tests watch", "ok"},
         {"ab-tests disable-new", "ok"},
         {"remote-config update", "ok"},
         {"remote-config get offers", R"("price":3)"},
         {"remote-config text", "price.*DiredABTests"},
         {"remote-config debug-text {}", "ok"},
         {"remote-config text", R"("result":"\{\}")"},
         {"ab-tests list", R"("name":"t1","group":"a","version":2)"},
         // The service hears that she stays out.
         {"ab-tests disable t1", "ok"},
         {"remote-config update", "ok"},
         {"ab-tests list", R"("name":"t1","group":"a","version":-2)"},
         {"ab-tests enable-new", "ok"},

         {"cloud-save publish a/b {\"x\":1}", "\"documentId\":\"a/b\""},
         {"cloud-save fetch a/b", R"("data":\{"x":1\})"},
         {"cloud-save fetch ..", "can't be the id of anything"},
         {"profile publish Ann", "\"ok\":true"},
         {"profile fetch", "\"Name\":\"Ann\""},

         {"notifications permission", "Authorized"},
         {"notifications schedule 2 Hello Come and play", "\"result\":\"[0-9]+\""},
         {"notifications cancel 77", "Cannot cancel a notification that was not scheduled first!"},
         {"notifications clear-one 77", "No notification is shown"},
         {"notifications tag level 5", "\"ok\":true"},
         {"notifications tag Level 5", "Tag must be in lowercase."},
         {"notifications untag level", "\"ok\":true"},
         {"notifications schedule-several 2 Hello Again", R"("result":\["[0-9]+","[0-9]+"\])"},
         {"notifications cancel-several 7 x", "The id parameter is invalid"},
         {"notifications cancel-all", "\"ok\":true"},

         {"consent forbid", R"("status":"Denied","isRequestRequired":false)"},
         {"consent reset", "NotApplicable|Unknown"},
         {"consent grant", "Granted"},

         {"analytics identifier channel web", "\"ok\":true"},
         {"analytics send Jumped height 3", "\"ok\":true"},
         {"analytics send Jumped height", "more words are needed"},
         {"headers remove nothing", "No header is called nothing"},
         {"sign-in logout facebook", "Nobody was signed in"},
         {"singular revenue coins EUR 2.5", "\"ok\":true"},
         {"singular anonymous-id f7", "\"fbAnon\":\"f7\""},
         {"analytics upload", "\"ok\":true"},
         {"log write Warn Few sweets", "\"ok\":true"},
         {"log write Loud Few sweets", "'Loud' is not 'Suppress' or 'Fatal' or 'Error' or 'Warn' or 'Info'"},
         {"telemetry count sweets 3", "\"ok\":true"},
         {"telemetry list", "\"sweets\""},
         {"telemetry interval 2000", "\"ok\":true"},
         {"telemetry sample 1", "\"isEnabled\":true"},
         {"device parameters", R"("maxTextureSize":"2048")"},
         {"device read-wrapped missing", R"("result":null)"},
         {"texts show-keys", "\"ok\":true"},
         {"texts download", "NotFound"},
         {"tracking ask", "\"ok\":true"},
         {"tracking describe", R"("advertisementId":"0{8}-)"},
         {"identification compare", "SessionCount"},
         {"sign-in is-waiting facebook", "false"},
         {"sign-in show-game no", "ok"},
         {"build describe", R"("environment":"Production","lastRunBuildNumber":"")"},
         {"nothing here", "There is no service nothing"}});
}

TEST_F(ServicesTest, ASecondPlayerOpensWhatTheFirstOneSends) {
    string link;
    {
        // She is gone at the end of this block, and her servers with her, so the link has to
        // survive in the files under backend.
        Player ann(folder.path, "ann");
        ASSERT_EQ(ann.SignIn(), "");
        // A named string, since the matches point into it. The link is copied out before it goes.
        const string made = ann.Service(R"(deep-link create invite {"friendCode":"AB12"})");
        std::smatch found;
        ASSERT_TRUE(std::regex_search(made, found, std::regex("https://links.loopride.example/([0-9a-f]+)")))
            << made;
        link = found[0];
        Check(ann, {{"profile publish Ann", "\"ok\":true"}});
    }
    // Starts servers of his own over the same backend folder. Opening the link and reading what it
    // carries work before he signs in; the install that follows is recorded under his account id,
    // so that part has to wait.
    Player ben(folder.path, "ben");
    // He has no account yet.
    Check(ben, {{"configuration copy nowhere", "The service has none"},
                {("deep-link open " + link + "/?from=chat").c_str(), R"("action_id":"invite")"},
                {"deep-link session invite", R"("friendCode":"AB12")"},
                {"deep-link session other", R"("result":null)"}});
    ASSERT_EQ(ben.SignIn(), "");
    // What follows the last slash, the hexadecimal part that the pattern above has caught.
    const string shortId = link.substr(link.rfind('/') + 1);
    // Attribution is null until the install has been reported, and from then on it carries the
    // friend code that ann put into the link. The patterns with his id hold because PlayerId's
    // temporary string lives until Check returns.
    Check(ben, {{"deep-link attribution", R"("result":null)"},
                {("deep-link install " + shortId).c_str(), ben.PlayerId().c_str()},
                {"deep-link attribution", "AB12"},
                {("deep-link installs " + shortId).c_str(), ben.PlayerId().c_str()},
                {"deep-link install unknown", "ProtocolError"}});
}

TEST_F(ServicesTest, EventsReachTheCollectorOnlyIfThePlayerAgrees) {
    const auto collected = [&] { return folder.Read("backend/events.jsonl"); };
    // Denied must come first. Both runs share one file, and the check that it is empty, made again
    // at the start of the second run, also shows that nothing of the first one has arrived.
    for (const auto consent : {DataCollectionConsentStatus::Denied, DataCollectionConsentStatus::Granted}) {
        Player ann(folder.path, "ann");
        // Set before the first event, as if the player had answered in an earlier run.
        ann.runtime.preferences.Set("Device.DataCollectionConsent", static_cast<int>(consent));
        Check(ann, {{"analytics send Jumped height 3", "ok"}});
        EXPECT_EQ(collected(), "");
        ASSERT_EQ(ann.SignIn(), "");
        // Saving after the upload takes a whole round trip to the servers, which gives events that
        // were sent time to arrive.
        Check(ann, {{"analytics upload", "ok"}, {"cloud-save publish a {}", "documentId"}});
        // Nothing is to come in this case, and waiting for it would end in RunUntil's exception.
        if (consent == DataCollectionConsentStatus::Denied) continue;
        ann.RunUntil([&] { return !collected().empty(); });
    }
    EXPECT_NE(collected().find(R"("event":"Jumped")"), string::npos) << collected();
    // The bare 3 that was typed arrives as text.
    EXPECT_NE(collected().find(R"("parameters":{"height":"3"})"), string::npos) << collected();
}

TEST_F(ServicesTest, DevelopersReadWhatGamesLogAndMeasure) {
    // A plain Play, with logging and telemetry set through the builder, as both have to be settled
    // before the platform is built. The warning meets the level Warn that is chosen here.
    Play ann(folder.path, "ann", [](VuderazPlatformBuilder& builder) {
        PlatformLoggerOptions logging{PlatformLogLevel::Warn};
        logging.remoteLoggerOptions.isEnabled = true;
        builder.WithLoggerOptions(std::move(logging)).WithTelemetry({.samplingRate = 1});
    });
    ann.platform->Get<PlatformLogger>().LogWarning("few sweets");
    ann.platform->Get<PlatformTelemetry>().Metrics().CreateCounter("sweets").Add(3);
    // The test asks for no upload. It pauses the app and then expects both the log and the metric
    // to reach the servers while frames go on.
    ann.runtime.app.SetPaused(true);
    const auto isIn = [&](const char* file, const char* text) {
        return folder.Read(file).find(text) != string::npos;
    };
    // Looks into the file after every frame, since the servers write it in their own time.
    ann.RunUntil([&] { return isIn("backend/logs.jsonl", R"("message":"few sweets")"); });
    ann.RunUntil([&] { return isIn("backend/metrics.jsonl", R"("name":"sweets")"); });
}

TEST_F(ServicesTest, TheNextRunGoesOnWithWhatTheLastOneKnew) {
    folder.Write("backend/remote-config.json",
                 R"({"DiredABTests":{"tests":[{"name":"t1","group":"a","version":2}]}})");
    const char* damagedOnceKey = "ABTest.KnowTests";
    {
        Player ann(folder.path, "ann");
        ASSERT_EQ(ann.SignIn(), "");
        // She leaves t1 after the last update of this run, so it is left to the next run to show
        // the version as -2.
        Check(ann, {{"remote-config update", "ok"}, {"ab-tests disable t1", "ok"}});
        // Bye is sent after the upload, and no other upload is asked for before the run ends. The
        // next run has to deliver it from what was stored.
        Check(ann, {{"analytics upload", "ok"}, {"analytics send Bye key value", "ok"}});
    }
    {
        Player ann(folder.path, "ann");
        ASSERT_EQ(ann.SignIn(), "");
        // Already the first thing that it asks.
        ann.RunUntil([&] { return ann.Service("ab-tests list").find("\"version\":-2") != string::npos; });
        Check(ann, {{"analytics upload", "ok"}});
        ann.RunUntil(
            [&] { return folder.Read("backend/events.jsonl").find(R"("event":"Bye")") != string::npos; });
        // Spoils the stored value for the run after this one. That run must still list t1, which
        // it does without signing in, and must have removed the damaged entry.
        ann.runtime.preferences.Set(damagedOnceKey, "x");
    }
    Player ann(folder.path, "ann");
    Check(ann, {{"ab-tests list", "t1"}});
    EXPECT_FALSE(ann.runtime.preferences.Has(damagedOnceKey));
}

TEST_F(ServicesTest, TheShopCanBeTriedFromACommandLine) {
    Player ann(folder.path, "ann");
    ASSERT_EQ(ann.SignIn(), "");
    auto& wallet = ann.platform->Get<Wallet::Wallet>();
    // The wallet isn't ready as soon as the player has signed in, and the tickets are given to it
    // directly.
    ann.RunUntil([&] { return wallet.IsInitialized(); });
    // 4000 is enough for one head_start but not for two. Should the price or this amount change,
    // the pair of purchases below may no longer end in one success and one refusal.
    EXPECT_TRUE(Wallet::CurrencyGiver(wallet).Give({{"ticket", 4000}}));
    // Again the order counts. A club can be ended, renewed and restored because it was subscribed
    // to first, while tennis never was. The line "billing next cancel" decides how the payment
    // after it ends, so it stands right before the purchase of tickets_2 that is to fail. No
    // payment is left over after that, which is what the last line is told.
    Check(ann, {{"store content", R"("id":"tickets_2","price":"\$4.99")"},
                {"store price tickets_2", R"("dollars":4.99)"},
                {"store price tickets_99", "Nobody sells that"},
                // Where no game says how, the wallet pays; the second time too little is in it.
                {"store buy head_start", R"("quantity":3)"},
                {"store buy head_start", "declined"},
                {"store buy nothing", "Product was not found"},
                {"store pending", R"("orders":\[\])"},
                {"store subscribe club", "ok"},
                {"store end club", "ok"},
                {"store renew club", "ok"},
                {"store restore club", "ok"},
                {"store end tennis", "The player has never had that"},
                // Only those who run the servers know the password.
                {"store notify 7 tickets_2", "Nobody is paid like that"},
                {"billing products", R"("Price":"\$4.99")"},
                {"billing owned", R"("result":\[\])"},
                {"billing next cancel", "ok"},
                {"store buy tickets_2", "Purchase has failed"},
                {"billing next tomorrow", "Nothing like that comes of a payment"},
                {"billing complete", "No payment is pending"}});
}

}  // namespace
}  // namespace Vuderaz::Platform
