/*
 * Feeds events, states and parameters to a SoundMixer and checks what it asks of its output, here
 * a SoundListener that keeps a record of the channels started. Tests post an event, let frames
 * pass with RunFor and then read heard->channels, where sounds stand in the order they began, or
 * heard->Playing(). Time comes from a clock moved by hand, so the lengths in the bank can be
 * compared with counted frames. Near the end SoundChannels is judged by the samples it writes, and
 * a mixer without output by its journal.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/audio/SoundChannels.h"
#include "engine/audio/SoundMixer.h"
#include "engine/core/Journal.h"
#include "engine/data/ReadData.h"
#include "engine/frame/Runtime.h"
#include "tests/support/SoundListener.h"

namespace Engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class SoundTest : public testing::Test {
protected:
    SoundTest() {
        Journal::Instance().Reset();
        Journal::Instance().SetEcho(false);
        auto output = std::make_unique<SoundListener>();
        // Taken before the move, since the mixer owns the listener from then on; the pointer holds
        // as long as the mixer keeps that output.
        heard = output.get();
        mixer.emplace(std::move(output));
        mixer->Put("bank", ReadAs<SoundBank>(ParseJson(R"({
            "buses": { "sfx": { "parameter": "sfx_volume" }, "music": { "parameter": "music_volume" } },
            "sounds": {
                "pop": { "takes": 3, "limit": 2 },
                "tune": { "climb": [0, 12], "limit": 9 },
                "scale": { "climb": [0, 12, 24], "climbBy": "round" },
                "hum": { "loop": true, "fadeOut": 0.2 },
                "siren": { "loop": true, "duck": { "music": -20 } },
                "fanfare": { "duck": { "music": -20 } },
                "song": { "bus": "music", "loop": true, "onDemand": true, "bar": 1, "fadeOut": 0.5,
                          "byState": { "group": "mood", "files": { "wild": "song-wild" } } },
                "waltz": { "loop": true, "onDemand": true, "bar": 1, "fadeIn": 0.8, "fadeOut": 1.2,
                           "byState": { "group": "mood", "files": { "wild": "waltz-wild" } } }
            },
            "switches": { "hush": { "sfx_volume": 0 } }
        })")));
        mixer->LoadBank("bank");
        mixer->RegisterObject(1);
    }

    // Speaks for object 1, which the constructor registers. Let RunFor follow before looking at
    // the channels.
    void Post(std::string_view event) { mixer->PostEvent(SoundIdOf(event), 1); }
    // Counts sixty frames to a second and rounds a part of one up: 0.02 gives 1.2, so two frames
    // run. The runtime goes first, so that the mixer sees the new time.
    void RunFor(double seconds) {
        for (int i = 0; i < seconds * 60; ++i) {
            runtime.RunFrame();
            mixer->Run();
        }
    }

    // Declared before the mixer, so it is there when the mixer is made and is destroyed after it.
    Runtime runtime{{Clock::Source::Hand, {}}};
    std::optional<SoundMixer> mixer;
    SoundListener* heard;
};

TEST_F(SoundTest, TheOldestOfTooManyGivesWayAndNoTakeComesTwiceRunning) {
    for (int i = 0; i < 20; ++i) {
        Post("play_pop");
        Post("play_pop");  // one and the same to the ear
        RunFor(0.05);
    }
    // Forty posts make twenty channels, as the two in one round count once.
    ASSERT_EQ(heard->channels.size(), 20u);
    for (int i = 1; i < 20; ++i) EXPECT_NE(heard->channels[i].name, heard->channels[i - 1].name);
    RunFor(0.2);
    // The bank limits pop to 2, so of the twenty the last two, 18 and 19, are left.
    EXPECT_EQ(heard->Playing().size(), 2u);
    EXPECT_TRUE(heard->channels[18].isPlaying && heard->channels[19].isPlaying);
}

TEST_F(SoundTest, WhatIsReadTooLongStaysSilentButALongFrameBeforeDoesNotCount) {
    heard->isReading = true;
    Post("play_fanfare");
    RunFor(0.2);
    // The fanfare has waited 0.2 seconds and now waits 0.4 more. The pop is posted after this long
    // frame but before the mixer has run on it, so the mixer meets the whole 0.4 together with the
    // new sound and mustn't count it as the pop's waiting.
    runtime.clock.SetFrameStep(std::chrono::milliseconds(400));
    runtime.RunFrame();
    Post("play_pop");
    mixer->Run();
    runtime.clock.SetFrameStep(std::chrono::milliseconds(16));
    heard->isReading = false;
    RunFor(0.1);
    ASSERT_EQ(heard->Playing().size(), 1u);
    EXPECT_TRUE(heard->Playing()[0].starts_with("pop"));
}

TEST_F(SoundTest, ACascadeClimbsAndSilenceBringsItDown) {
    // The climb is in semitones: 0 gives pitch 1 and 12 gives 2. The third play is past the end of
    // the climb and stays on its last step; the pause of 2 seconds after it sends the fourth back
    // to the first.
    for (const double pause : {0.5, 0.5, 2.0, 0.5}) {
        Post("play_tune");
        RunFor(pause);
    }
    std::vector<float> pitches;
    for (const auto& channel : heard->channels) pitches.push_back(channel.pitch);
    EXPECT_THAT(pitches, ElementsAre(1, 2, 2, 1));
}

TEST_F(SoundTest, TheGameCanCountTheStepsOfACascadeItself) {
    // The parameter is the index into the climb [0, 12, 24]: 1 gives 12 semitones and pitch 2,
    // twice the same without climbing, 7 is held to the last step and pitch 4, and 0 gives 1.
    for (const float round : {1, 1, 7, 0}) {
        mixer->SetParameter(SoundIdOf("round"), round);
        Post("play_scale");
        RunFor(0.1);
    }
    std::vector<float> pitches;
    for (const auto& channel : heard->channels) pitches.push_back(channel.pitch);
    EXPECT_THAT(pitches, ElementsAre(2, 2, 4, 1));
}

TEST_F(SoundTest, ALoopPlaysOnceHoweverOftenAskedUntilItsStopFadesIt) {
    Post("play_hum");
    RunFor(0.1);
    Post("play_hum");
    RunFor(0.1);
    EXPECT_THAT(heard->Playing(), ElementsAre("hum"));
    Post("stop_hum");
    RunFor(0.1);
    // Half of the 0.2 seconds that the bank gives the fade have passed.
    EXPECT_NEAR(heard->channels[0].volume, 0.5, 0.1);
    Post("play_hum");
    RunFor(0.3);
    EXPECT_EQ(heard->channels[0].volume, 1) << "asked for again while it fades";
    Post("stop_hum");
    RunFor(0.3);
    EXPECT_THAT(heard->Playing(), IsEmpty());
    // The mixer doesn't run between these two, so no second channel is opened; the one in the list
    // served all the plays before.
    Post("play_hum");
    Post("stop_hum");
    RunFor(0.1);
    EXPECT_EQ(heard->channels.size(), 1u) << "stopped before it could begin";
}

TEST_F(SoundTest, MusicFollowsTheStateAtTheNextBar) {
    // Written unlike the "mood" of the bank on purpose: ids don't depend on upper or lower case.
    const SoundId mood = SoundIdOf("MOOD");
    Post("play_song");
    RunFor(0.5);
    mixer->SetState(mood, SoundIdOf("wild"));
    // A bar lasts 1 second. The state changes at 0.5, at 0.9 the old file still plays alone, at
    // 1.2 the two overlap, and at 1.7 the fade of 0.5 that began with the bar is over.
    RunFor(0.4);
    EXPECT_THAT(heard->Playing(), ElementsAre("song"));
    RunFor(0.3);
    EXPECT_THAT(heard->Playing(), ElementsAre("song", "song-wild")) << "one fades as the other begins";
    RunFor(0.5);
    EXPECT_THAT(heard->Playing(), ElementsAre("song-wild"));
    // The bank has no file for "calm", so the sound goes back to the one of its own name.
    mixer->SetState(mood, SoundIdOf("calm"));
    RunFor(2);
    EXPECT_THAT(heard->Playing(), ElementsAre("song"));
}

TEST_F(SoundTest, MusicKeepsItsBarsWhileFramesStandStill) {
    const auto wait = [this](int milliseconds) {
        runtime.clock.Sleep(std::chrono::milliseconds(milliseconds));
    };
    Post("play_song");
    RunFor(0.5);
    mixer->SetAwake(false);
    wait(700);  // and the music with them
    mixer->SetAwake(true);
    wait(300);  // as while pictures are read
    mixer->SetState(SoundIdOf("mood"), SoundIdOf("wild"));
    // The music stands at 0.5 + 0.3 = 0.8, as the 0.7 asleep don't count. This brings it to 0.9,
    // just before the bar, and the next 0.15 to 1.05, just after it. Without the 0.3 it would end
    // at 0.75 and not change yet.
    RunFor(0.1);
    EXPECT_THAT(heard->Playing(), ElementsAre("song"));
    RunFor(0.15);
    EXPECT_THAT(heard->Playing(), ElementsAre("song", "song-wild"));
}

TEST_F(SoundTest, MusicThatHasGivenWayCanGoOnAndGiveWayAgain) {
    Post("play_waltz");
    RunFor(0.5);
    mixer->SetState(SoundIdOf("mood"), SoundIdOf("wild"));
    RunFor(0.6);
    // What has just begun is soft yet, and gone before the other.
    Post("stop_waltz");
    // The bar came at 1.0 and the stop at 1.1, when waltz-wild had risen for 0.1 of its 0.8
    // seconds and waltz had faded for 0.1 of its 1.2.
    RunFor(0.3);
    ASSERT_THAT(heard->Playing(), ElementsAre("waltz"));
    // The state is still wild, so what is left has to change over once more; 3 seconds hold both a
    // bar and the fade of 1.2.
    Post("play_waltz");
    RunFor(3);
    EXPECT_THAT(heard->Playing(), ElementsAre("waltz-wild"));
}

TEST_F(SoundTest, ParametersScaleWhatPlaysForAllOrForOneObject) {
    Post("play_song");
    Post("play_hum");
    RunFor(0.1);
    const auto volumes = [&] {
        // A changed parameter reaches the channels when the mixer runs.
        RunFor(0.02);
        return std::vector{heard->channels[0].volume, heard->channels[1].volume};
    };
    mixer->SetParameter(SoundIdOf("music_volume"), 0.5f);
    EXPECT_THAT(volumes(), ElementsAre(0.5f, 1));
    Post("hush");
    EXPECT_THAT(volumes(), ElementsAre(0.5f, 0));
    // Given for object 1 alone, this value goes before the 0 that hush has set for all.
    mixer->SetParameter(SoundIdOf("sfx_volume"), 0.25f, 1);
    mixer->UnregisterObject(1);
    EXPECT_THAT(volumes(), ElementsAre(0.5f, 0.25f)) << "what plays keeps its object's parameters";
    EXPECT_EQ(mixer->RegisterObject(2), SoundMixer::Answer::Success);
    EXPECT_EQ(mixer->RegisterObject(2), SoundMixer::Answer::AlreadyInitialised);
}

TEST_F(SoundTest, AFanfarePushesTheMusicDownUntilOnlyItsEchoIsLeft) {
    Post("play_song");
    Post("play_fanfare");
    RunFor(0.6);
    // A duck of -20 decibels is a factor of 10^(-20/20) = 0.1.
    EXPECT_NEAR(heard->channels[0].volume, 0.1, 0.001);
    RunFor(SoundListener::loudFor + 1);
    EXPECT_TRUE(heard->channels[1].isPlaying);
    // The fanfare's channel still plays, so the music comes back by what is heard and not by
    // whether the channel has ended.
    EXPECT_EQ(heard->channels[0].volume, 1);
    Post("play_siren");
    RunFor(SoundListener::loudFor + 1);
    EXPECT_NEAR(heard->channels[0].volume, 0.1, 0.001) << "it begins again and again";
}

// Gives one constant level, so that any change in the written samples comes from the volume.
struct Hum : SoundChannels::Recording {
    explicit Hum(bool goesOn) : goesOn(goesOn) {}
    bool IsReady() const override { return true; }
    // The result says whether more will follow; with false the sound is over after what this call
    // has filled.
    bool Fill(std::span<float> values, SoundChannels::Channel&) override {
        std::ranges::fill(values, 20000);
        return goesOn;
    }
    bool goesOn;
};

TEST_F(SoundTest, WhatIsOverHasNoSayInWhatItsChannelPlaysNext) {
    SoundChannels channels;
    std::vector<std::int16_t> values(2048);
    const int tap = channels.Play(std::make_shared<Hum>(false), 1, 1, false);
    channels.Write(values);
    const std::int16_t loud = values.back();
    const int music = channels.Play(std::make_shared<Hum>(true), 1, 1, true);
    EXPECT_FALSE(channels.IsPlaying(tap));
    // The number belongs to a sound that has ended. Neither this nor the Stop below may reach the
    // one that plays now, even if it has taken over the same place.
    channels.SetVolume(tap, 0.1f);
    channels.Write(values);
    EXPECT_EQ(values.back(), loud);
    channels.Stop(tap);
    channels.Write(values);
    EXPECT_TRUE(channels.IsPlaying(music));
}

TEST_F(SoundTest, NoVolumeEverJumps) {
    SoundChannels channels;
    const int hum = channels.Play(std::make_shared<Hum>(true), 1, 1, true);
    // The order counts, as each change begins at the level where the one before left off, and the
    // last has to end in silence.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"softer", [&] { channels.SetVolume(hum, 0.2f); }},
        {"put away", [&] { channels.SetPaused(true); }},
        {"back again", [&] { channels.SetPaused(false); }},
        {"stopped", [&] { channels.Stop(hum); }},
    };
    std::vector<std::int16_t> values(2048);
    channels.Write(values);
    std::int16_t last = values.back();
    EXPECT_EQ(values.front(), last) << "a sound's first moment is the one that is heard most";
    for (const auto& [name, change] : changes) {
        change();
        // From 20000 down to a fifth of it, in steps below 20, takes more than 800 values; two
        // writes give 4096.
        for (int i = 0; i < 2; ++i) {
            channels.Write(values);
            // The last value is carried over from write to write and from change to change, so the
            // seams are checked too.
            for (const std::int16_t value : values)
                EXPECT_LT(std::abs(value - std::exchange(last, value)), 20) << name;
        }
    }
    EXPECT_EQ(last, 0);
    EXPECT_FALSE(channels.IsPlaying(hum));
}

TEST_F(SoundTest, EventsAreNotedWithoutSoundToo) {
    SoundMixer silent;
    silent.Put("bank", mixer->Describe("bank"));
    silent.LoadBank("bank");
    // Drops what loading has noted, so that the list below holds the events alone.
    Journal::Instance().TakeNew();
    silent.PostEvent(SoundIdOf("play_hum"), 1);
    silent.RegisterObject(1);
    silent.PostEvent(SoundIdOf("play_hum"), 1);
    silent.PostEvent(SoundIdOf("stop_hum"), 1);
    silent.Run();
    std::vector<std::string> texts;
    for (const auto& entry : Journal::Instance().TakeNew()) texts.push_back(entry.text);
    // The two plays, one before and one after object 1 is registered, leave a single entry under
    // the sound's name; the stop is noted under the event's.
    EXPECT_THAT(texts, ElementsAre("hum", "stop_hum"));
}

}  // namespace
}  // namespace Engine
