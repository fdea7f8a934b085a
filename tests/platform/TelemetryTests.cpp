#include <nlohmann/json.hpp>
#include <thread>

#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/telemetry/PlatformTelemetry.h"
#include "tests/platform/PlatformTest.h"

namespace Vuderaz::Platform {
namespace {

using Engine::Json;
using std::string;

class TelemetryTest : public PlatformTest {
protected:
    TelemetryTest() : PlatformTest([this](const string& request) { return Keep(request); }) {}

    string Keep(const string& request) {
        std::lock_guard lock(mutex);
        if (isAway) return "lost";
        if (request.size() > largest) return Answer("413 Payload Too Large", "");
        if (request.starts_with("POST /v1/metrics "))
            sent.push_back(request.substr(request.find("\r\n\r\n") + 4));
        return Answer("200 OK", "{}");
    }
    std::size_t Sent() {
        std::lock_guard lock(mutex);
        return sent.size();
    }

    std::mutex mutex;
    std::vector<string> sent;
    std::atomic<bool> isAway = false;
    std::atomic<std::size_t> largest = string::npos;
    PlatformMetrics metrics{runtime.clock, {{"game_id", "Loop Ride"}}};
};

// The points of the only instrument that has something new.
Json Points(PlatformMetrics& metrics, const char* kind) {
    const Json taken = metrics.TakeNew();
    EXPECT_EQ(taken.size(), 1) << taken;
    return taken.empty() ? Json() : taken[0][kind]["dataPoints"];
}

TEST_F(TelemetryTest, EachInstrumentTellsWhatItMeasuredSinceTheLastTime) {
    Counter& counter = metrics.CreateCounter("accounts Created", "new players");
    EXPECT_EQ(&metrics.CreateCounter("accounts Created"), &counter);
    EXPECT_THROW(metrics.CreateGauge("accounts Created"), std::invalid_argument);
    EXPECT_EQ(metrics.TakeNew().dump(),
              R"([{"description":"new players","name":"accounts_created","unit":"",)"
              R"("sum":{"aggregationTemporality":1,"dataPoints":[],"isMonotonic":true}}])");
    EXPECT_TRUE(metrics.TakeNew().empty());

    counter.Add(1);
    counter.Add(1);
    counter.Add(2, {{"Route Name", "A/B c"}});
    const Json counted = Points(metrics, "sum");
    ASSERT_EQ(counted.size(), 2);
    EXPECT_EQ(counted[0]["asDouble"], 2);
    EXPECT_EQ(counted[1]["attributes"].dump(), R"([{"key":"game_id","value":{"stringValue":"loop_ride"}},)"
                                               R"({"key":"route_name","value":{"stringValue":"a/b_c"}}])");
    counter.Add(4);
    EXPECT_EQ(Points(metrics, "sum")[0]["asDouble"], 4) << "it begins anew";

    for (const int length : {199, 200}) {
        counter.Add(1, {{"k", string(length, 'x')}});
        EXPECT_EQ(Points(metrics, "sum")[0]["attributes"].size(), length == 199 ? 2 : 1);
    }

    Gauge& gauge = metrics.CreateGauge("cached");
    gauge.Set(5);
    gauge.Set(3);
    EXPECT_EQ(Points(metrics, "gauge")[0]["asDouble"], 3);
}

TEST_F(TelemetryTest, AnInstrumentMayHaveTagsOfItsOwnButNoneThatAllHave) {
    Counter& counter = metrics.CreateCounter("sweets", "", "", {{"Shop", "Corner"}});
    EXPECT_THROW(metrics.CreateGauge("stock", "", "", {{"game_id", "another"}}), std::invalid_argument);
    metrics.CreateGauge("stock");
    EXPECT_EQ(metrics.GetCounterList(), std::vector{&counter});
    metrics.TakeNew();

    counter.Add(1);
    EXPECT_EQ(Points(metrics, "sum")[0]["attributes"].dump(),
              R"([{"key":"game_id","value":{"stringValue":"loop_ride"}},)"
              R"({"key":"shop","value":{"stringValue":"corner"}}])");
    counter.Add(1, {{"Shop", "Corner"}});
    EXPECT_THROW(counter.Add(1, {{"Shop", "Market"}}), std::invalid_argument);
    const Json points = Points(metrics, "sum");
    ASSERT_EQ(points.size(), 1) << "what was refused isn't counted";
    EXPECT_EQ(points[0]["attributes"].size(), 2);

    VuderazPlatformBuilder builder({.projectId = "loopride", .shouldSkipAuthentication = true});
    EXPECT_THROW(builder.WithTelemetry({.additionalGlobalTags = {{"game_id", "another"}}}).Build(),
                 std::invalid_argument);
}

TEST_F(TelemetryTest, AHistogramPartsValuesByItsBounds) {
    Histogram& plain = metrics.CreateHistogram("request_duration", "", "ms");
    for (const double value : {1.5, 7.0, 0.25}) plain.Observe(value);
    const Json one = Points(metrics, "histogram")[0];
    EXPECT_EQ(one["count"], 3);
    EXPECT_EQ(one["sum"], 8.75);
    EXPECT_EQ(one["min"], 0.25);
    EXPECT_EQ(one["max"], 7.0);
    EXPECT_EQ(one["explicitBounds"].dump(), "[]");
    EXPECT_EQ(one["bucketCounts"].dump(), "[3]");

    Histogram& parted = metrics.CreateHistogram("parted", "", "", {10, 5});
    for (const double value : {5, 7, 10, 11}) parted.Observe(value);
    const Json other = Points(metrics, "histogram")[0];
    EXPECT_EQ(other["explicitBounds"].dump(), "[5.0,10.0]");
    EXPECT_EQ(other["bucketCounts"].dump(), "[1,2,1]");
}

TEST_F(TelemetryTest, ManyThreadsMayRecordAtOnce) {
    Counter& counter = metrics.CreateCounter("steps");
    std::int64_t total = 0;
    const auto countNew = [&] {
        for (const Json& metric : metrics.TakeNew()) {
            for (const Json& point : metric["sum"]["dataPoints"]) total += point["asDouble"].get<int>();
        }
    };
    {
        std::vector<std::jthread> threads;
        for (int i = 0; i < 4; ++i) {
            threads.emplace_back([&] {
                for (int n = 0; n < 10'000; ++n) counter.Add(1, {{"odd", n % 2 ? "yes" : "no"}});
            });
        }
        for (int i = 0; i < 100; ++i) countNew();
    }
    countNew();
    EXPECT_EQ(total, 40'000);
}

TEST_F(TelemetryTest, ADeviceThatWasDrawnSendsEveryTenSecondsAndWhenTheGameIsPutAway) {
    const auto platform = VuderazPlatformBuilder({.projectId = "loopride", .shouldSkipAuthentication = true})
                              .WithTelemetry({.samplingRate = 1})
                              .Build();
    auto& telemetry = platform->Get<PlatformTelemetry>();
    Counter& counter = telemetry.Metrics().CreateCounter("steps");
    counter.Add(3);
    runtime.RunFor(9.9);
    EXPECT_EQ(Sent(), 0);
    RunUntil([&] { return Sent() == 1; });
    const Json resource = Engine::ParseJson(sent[0])["resourceMetrics"];
    ASSERT_EQ(resource.size(), 1);
    EXPECT_EQ(resource[0]["resource"]["attributes"][0]["value"]["stringValue"], "loopride:production");
    EXPECT_NE(sent[0].find("vuderaz.platform.sdk.build_time_ms"), string::npos);

    runtime.RunFor(30);
    EXPECT_EQ(Sent(), 1) << "sending metrics is not measured";
    counter.Add(1);
    runtime.app.SetPaused(true);
    RunUntil([&] { return Sent() == 2; });
    runtime.app.SetPaused(false);

    std::vector<string> heard;
    telemetry.onFlush.Subscribe([&](const Json& told) { heard.push_back(told[0]["name"]); });
    telemetry.onUpdateSamplingRate.Subscribe([&](bool isOn) { heard.push_back(isOn ? "on" : "off"); });
    telemetry.SetFlushInterval(std::chrono::seconds(2));
    runtime.RunFor(10.1);
    counter.Add(1);
    runtime.RunFor(2.1);
    RunUntil([&] { return Sent() == 3; });
    telemetry.UpdateSamplingRate(1);
    telemetry.UpdateSamplingRate(0);
    EXPECT_EQ(heard, (std::vector<string>{"steps", "on", "off"}));

    for (const double rate : {0.0, 1.5, -0.1, std::numeric_limits<double>::quiet_NaN()}) {
        telemetry.UpdateSamplingRate(rate);
        EXPECT_FALSE(telemetry.IsEnabled()) << rate;
    }
    counter.Add(1);
    runtime.RunFor(30);
    EXPECT_EQ(Sent(), 3);
}

TEST_F(TelemetryTest, WhatIsMeasuredWithoutAConnectionOutlastsTheRunHoweverLongThatIs) {
    const auto begin = [] {
        return VuderazPlatformBuilder({.projectId = "loopride", .shouldSkipAuthentication = true})
            .WithTelemetry({.samplingRate = 1})
            .Build();
    };
    const auto measure = [&](const char* what) {
        const auto platform = begin();
        Counter& counter = platform->Get<PlatformTelemetry>().Metrics().CreateCounter(what);
        for (int n = 0; n < 20; ++n) {
            counter.Add(1);
            runtime.RunFor(10);
            runtime.app.SetPaused(true);
            runtime.app.SetPaused(false);
        }
    };
    isAway = true;
    measure("first");
    measure("second");
    isAway = false;
    largest = 2'000;  // a metric or two
    const auto platform = begin();
    string letter;
    RunUntil([&] {
        std::lock_guard lock(mutex);
        for (const string& one : sent)
            if (one.find("\"second\"") != string::npos) letter = one;
        return !letter.empty();
    });
    const Json resources = Engine::ParseJson(letter)["resourceMetrics"];
    for (const Json& metric : resources[0]["scopeMetrics"][0]["metrics"]) {
        if (metric["name"] == "second") EXPECT_EQ(metric["sum"]["dataPoints"][0]["asDouble"], 20);
    }
}

}  // namespace
}  // namespace Vuderaz::Platform
