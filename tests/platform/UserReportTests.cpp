#include "engine/core/DeviceLocale.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/reports/UserReport.h"
#include "tests/platform/PlatformTest.h"

namespace Vuderaz::Platform::UserReport {
namespace {

using std::string;

class UserReportTest : public PlatformTest {
protected:
    UserReportTest()
        : PlatformTest([this](const string& request) {
              sent = request;
              return Answer(status, body);
          }) {}

    Result<UserReportResult> Await(const UserReport::Outcome& sending) {
        RunUntil([&] { return sending.IsDone(); });
        return sending.Get();
    }
    // What stands in a report from the reasons on.
    string SentReport() const { return sent.substr(sent.find("\"reason\"")); }

    string status = "200 OK", body = R"({"report_id":"r1"})", sent;
    std::unique_ptr<VuderazPlatform> platform =
        VuderazPlatformBuilder({.projectId = "loopride", .shouldSkipAuthentication = true})
            .WithNetworkingOptions({.exponentialBackoffMaxAttempts = 1})
            .WithUserReport()
            .Build();
    const UserReport& reports = platform->Get<UserReport>();
};

TEST_F(UserReportTest, EachKindOfReportTellsWhatItIsAbout) {
    const Complaint complaint{{ReportReason::Spam, ReportReason::HateSpeech}, "He \"sells\" coins", {}};
    const string start = R"("reason":["Spam","HateSpeech"],"tenant_id":"loopride:production",)"
                         R"("message":"He \"sells\" coins","email":null,)";
    const string country = ",\"country\":\"" + Engine::DeviceLocale::Current().country + "\"}";

    EXPECT_EQ(Await(reports.SendPlayerReport(complaint, {"ben", "Ben"}))->reportId, "r1");
    EXPECT_TRUE(sent.starts_with("POST /user-report/player ")) << sent;
    EXPECT_EQ(SentReport(), start + R"("reported_account_id":"ben","reported_account_name":"Ben")" + country);

    EXPECT_TRUE(Await(reports.SendClanReport(complaint, {"c", "Cats", "We meow", "#C"})));
    EXPECT_TRUE(sent.starts_with("POST /user-report/clan ")) << sent;
    EXPECT_EQ(SentReport(), start +
                                R"("reported_clan_id":"c","clan_name":"Cats","clan_description":"We meow",)"
                                R"("clan_tag":"#C")" +
                                country);

    EXPECT_TRUE(Await(reports.SendChatMessageReport(complaint, {"ben", "m7", "Buy!", -1})));
    EXPECT_TRUE(sent.starts_with("POST /user-report/chat-message ")) << sent;
    EXPECT_EQ(SentReport(), start +
                                R"("reported_account_id":"ben","message_id":"m7","chat_message":"Buy!",)"
                                R"("message_timestamp":"-1")" +
                                country);
}

TEST_F(UserReportTest, WhoeverReportsLearnsWhatWentWrong) {
    const struct {
        const char *status, *body, *message;
    } cases[]{
        {"400 Bad Request", "{}", "bad request"},
        {"401 Unauthorized", "{}", "unauthorized"},
        {"404 Not Found", "{}", "not found"},
        {"500 Internal Server Error", "{}", "internal server error"},
        {"201 Created", R"({"report_id":"r1"})", "unexpected error: 201"},
        {"200 OK", "<html>", "line 1"},
    };
    for (const auto& wrong : cases) {
        status = wrong.status;
        body = wrong.body;
        TakeLog();
        const Result<UserReportResult> result = Await(reports.SendPlayerReport({}, {}));
        EXPECT_FALSE(result) << wrong.status;
        EXPECT_NE(Engine::Describe(result.error()).find(wrong.message), string::npos)
            << Engine::Describe(result.error());
        EXPECT_NE(TakeLog().find("[User Report] Failed to send player report."), string::npos);
    }
}

TEST(ServiceClientTest, WhatComesFromOutsideStaysInItsPlace) {
    struct Listener : IPlatformNetworking {
        void Send(PlatformRequest request, std::shared_ptr<ResponseReader>) override { url = request.url; }
        string url = "nothing was sent";
    };
    const struct {
        const char *id, *url;
    } cases[]{
        {"x1", "https://links.example/deeplink/x1/installs"},
        {"../a?b#c%", "https://links.example/deeplink/..%2Fa%3Fb%23c%25/installs"},
        {"..", "nothing was sent"},
        {".", "nothing was sent"},
        {"", "nothing was sent"},
    };
    for (const auto& [id, url] : cases) {
        Listener listener;
        ServiceClient(listener, "links.example").Ask({"GET /deeplink/*/installs", {id}});
        EXPECT_EQ(listener.url, url);
    }
}

}  // namespace
}  // namespace Vuderaz::Platform::UserReport
