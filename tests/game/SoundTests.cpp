/*
 * Follows a sound from its key to the loudspeaker: a key is looked up in the libraries of the
 * audio manager, which leads to an event of a bank, and what is then played or stopped appears as
 * text in the journal. Buttons, delayed events, rolling numbers and vibration are tested by the
 * same means. A test builds its libraries with Reference and Manage, acts, lets time run by hand
 * and compares Noted with the expected texts in their order.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "engine/ui/motion/RollingNumber.h"
#include "game/sound/AudioManager.h"
#include "game/sound/Sfx.h"
#include "game/sound/SfxButtonComponent.h"
#include "game/sound/SfxWhileRolling.h"
#include "game/sound/SoundCustomEvent.h"
#include "game/sound/SoundIds.h"
#include "game/sound/VibrationHelper.h"

namespace Game {
namespace {

using Engine::Journal;
using Engine::SoundIdOf;
using testing::ElementsAre;
using testing::IsEmpty;

class SoundTest : public testing::Test {
protected:
    SoundTest() {
        Journal::Instance().Reset();
        Journal::Instance().SetEcho(false);
        Engine::SoundBank bank;
        for (const char* name : {"one", "two", "sfx_ui_btn_generic_click"}) bank.sounds[name] = {};
        // The one sound here that goes on until it's stopped, so tests of stopping use it.
        bank.sounds["hum"].loop = true;
        runtime.sound.Put("system_control", {});
        runtime.sound.Put("sb_ui_meta", bank);
    }

    AudioManager& Manage(std::vector<SoundLibrary> libraries) {
        auto& manager = runtime.world.Create("Audio").Add<AudioManager>();
        manager.soundLibraries = std::move(libraries);
        manager.InitializeSoundLibrary();
        return manager;
    }
    // An empty name becomes the number 0, which stands for no event, so a key can exist and still
    // play or stop nothing.
    static SoundLibrary::AudioEventReference Reference(std::string key, std::string_view play,
                                                       std::string_view stop = {}) {
        return {std::move(key), SoundEventRef(play.empty() ? 0 : SoundIdOf(play)),
                SoundEventRef(stop.empty() ? 0 : SoundIdOf(stop))};
    }
    // What was asked of loudspeaker and motor since the last call.
    static std::vector<std::string> Noted() {
        std::vector<std::string> texts;
        for (const auto& entry : Journal::Instance().TakeNew()) texts.push_back(entry.text);
        return texts;
    }

    Engine::Runtime runtime{{Engine::Clock::Source::Hand, {}}};
};

TEST_F(SoundTest, KeysLeadToEventsOfTheFirstLibraryThatHasThem) {
    PlaySFX("hum");
    EXPECT_THAT(Noted(), IsEmpty()) << "without a manager";
    Manage({SoundLibrary({Reference("a", "play_one"), Reference("", "play_one"), Reference("silent", "")}),
            SoundLibrary({Reference("a", "play_two"), Reference("b", "play_hum", "stop_hum")})});
    // "a" is in both libraries and the first one wins. The empty key is ignored although an entry
    // has it, "silent" has no event to play, "unknown" is in neither library, and "b" is found in
    // the second.
    for (const char* key : {"a", "", "silent", "unknown", "b"}) PlaySFX(key);
    PlaySFX("a", &runtime.world.Create("Sweet"));
    // Leaves no trace, because the entry for "a" in the first library names no stop event.
    StopAllOfSFX("a");
    StopAllOfSFX("b");
    EXPECT_THAT(Noted(), ElementsAre("one", "hum", "one", "stop_hum"));
}

TEST_F(SoundTest, AManagerMadeOnDemandKnowsNoKeys) {
    // Asking for the instance creates a manager if there is none, but one without libraries, so
    // the key below finds nothing.
    EXPECT_FALSE(AudioManager::Instance().Initialized());
    PlaySFX("hum");
    EXPECT_THAT(Noted(), IsEmpty());
}

TEST_F(SoundTest, ButtonsMakeTheSoundOfTheirKind) {
    Manage({SoundLibrary({Reference("sfx_ui_btn_generic_click", "play_sfx_ui_btn_generic_click"),
                          Reference("own", "play_one")})});
    auto& button = runtime.world.Create("Button").Add<SfxButtonComponent>();
    // Four presses give two sounds: a new button has the generic click, None is silent, and Custom
    // is silent until it has an event.
    button.PlaySfx();
    button.btnType = SfxBtnTypes::None;
    button.PlaySfx();
    button.btnType = SfxBtnTypes::Custom;
    button.PlaySfx();
    button.customEvent = "own";
    button.PlaySfx();
    EXPECT_THAT(Noted(), ElementsAre("sfx_ui_btn_generic_click", "one"));
}

TEST_F(SoundTest, ACustomEventLeftTooEarlyIsOnlyStopped) {
    Manage({SoundLibrary({Reference("hum", "play_hum", "stop_hum")})});
    Engine::SceneObject& object = runtime.world.Create("Music");
    // Inactive while the component is set up, so that its delay begins only when key and delay are
    // in place.
    object.SetActive(false);
    auto& music = object.Add<SoundCustomEvent>();
    music.eventRef = "hum";
    music.delayToTriggerSfx = 0.5f;
    object.SetActive(true);
    // 0.3 s is less than the delay of 0.5 s. Leaving now still sends the stop event, and the
    // further second shows that the waiting start was dropped. Activated again, the delay counts
    // from zero, so 0.6 s is enough.
    runtime.RunFor(0.3);
    object.SetActive(false);
    runtime.RunFor(1);
    EXPECT_THAT(Noted(), ElementsAre("stop_hum"));
    object.SetActive(true);
    runtime.RunFor(0.6);
    EXPECT_THAT(Noted(), ElementsAre("hum"));
}

TEST_F(SoundTest, ANumberIsHeardWhileItRollsUp) {
    Manage({SoundLibrary({Reference("hum", "play_hum", "stop_hum")})});
    Engine::SceneObject& object = runtime.world.Create("Coins");
    auto& number = object.Add<Engine::RollingNumber>();
    object.Add<SfxWhileRolling>().loop = "hum";
    number.Show(100);
    runtime.RunFor(0.1);
    EXPECT_THAT(Noted(), ElementsAre("hum"));
    runtime.RunFor(2);
    EXPECT_THAT(Noted(), ElementsAre("stop_hum"));
    number.Show(50);
    runtime.RunFor(0.1);
    EXPECT_THAT(Noted(), IsEmpty()) << "what is spent is gone at once";
    number.Show(100);
    runtime.RunFor(0.1);
    // Switching the object off in the middle of a roll has to stop the loop, or it would hum on
    // with nothing left to end it.
    object.SetActive(false);
    EXPECT_THAT(Noted(), ElementsAre("hum", "stop_hum"));
}

TEST_F(SoundTest, OneShakeAFrameStrongestFirst) {
    auto& vibration = runtime.world.Create("Helper").Add<VibrationHelper>();
    vibration.LightVibrate();
    vibration.LightVibrate();
    vibration.HeavyVibrate();
    // Three requests wait. The heavy one goes first although it came last, and the next frame
    // gives a single light one for the two that were asked.
    runtime.RunFrame();
    EXPECT_THAT(Noted(), ElementsAre("HeavyImpact"));
    runtime.RunFrame();
    EXPECT_THAT(Noted(), ElementsAre("LightImpact"));
    runtime.haptics.isOn = false;
    vibration.MediumVibrate();
    runtime.RunFor(0.1);
    EXPECT_THAT(Noted(), IsEmpty());
}

TEST(SoundIdTest, NamesStandForTheNumbersOfTheMixer) {
    using namespace SoundIds;
    EXPECT_EQ(Of<EVENTS::STOP_SFX_UI_CURRENCY_MONEY>, Engine::SoundIdOf("stop_sfx_ui_currency_money"));
    EXPECT_EQ(GroupOf<STATE_MATCH>, Engine::SoundIdOf("state_match"));
    // The id depends on the name alone, so NONE is the same number in both groups.
    EXPECT_EQ(Of<STATE_MATCH::NONE>, Of<STATE_META::NONE>);
    // A fixed number, because the checks above compare two computed ids and would still pass if
    // both changed alike.
    EXPECT_EQ(Of<BUSSES::MASTER_AUDIO_BUS>, 2392784291u);
}

}  // namespace
}  // namespace Game
