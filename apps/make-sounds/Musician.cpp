/*
 * Plays notes on one instrument through FluidSynth and returns the samples. The constructor sets
 * up a synthesizer with its soundfont, instrument, pan and hall, all on channel 0. Play turns the
 * notes into strikes and releases sorted by time, and renders the stretches between them. The
 * synthesizer is kept from one Play to the next.
 */
#include "Musician.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "Instruments.h"

namespace MakeSounds {

Musician::Musician(int instrument, float pan, float hall)
    : settings(new_fluid_settings(), delete_fluid_settings) {
    // The settings come before the synthesizer, which reads the sample rate when it is created.
    fluid_settings_setnum(settings.get(), "synth.sample-rate", rate);
    fluid_settings_setnum(settings.get(), "synth.gain", 0.4);
    fluid_settings_setint(settings.get(), "synth.chorus.active", 0);
    fluid_settings_setnum(settings.get(), "synth.reverb.room-size", 0.5);
    fluid_settings_setnum(settings.get(), "synth.reverb.damp", 0.4);
    fluid_settings_setnum(settings.get(), "synth.reverb.width", 0.7);
    fluid_settings_setnum(settings.get(), "synth.reverb.level", hall);
    synth.reset(new_fluid_synth(settings.get()), delete_fluid_synth);
    const int font = fluid_synth_sfload(synth.get(), SOUNDFONT, 1);
    if (font == FLUID_FAILED) throw std::runtime_error("There are no instruments at " SOUNDFONT);

    constexpr int panControl = 10, hallControl = 91;
    const bool isDrums = instrument == drumKit;
    fluid_synth_set_channel_type(synth.get(), 0, isDrums ? CHANNEL_TYPE_DRUM : CHANNEL_TYPE_MELODIC);
    // SoundFonts keep drum kits in bank 128, so the kit is program 0 there. Melodic instruments
    // are in bank 0 under their own number.
    fluid_synth_program_select(synth.get(), 0, font, isDrums ? 128 : 0, isDrums ? 0 : instrument);
    // Pan goes from -1 to 1: that gives 1 on the left, 64 in the middle and 127 on the right, the
    // highest value a control takes.
    fluid_synth_cc(synth.get(), 0, panControl, static_cast<int>(std::lround(64 + 63 * pan)));
    fluid_synth_cc(synth.get(), 0, hallControl, hall > 0 ? 64 : 0);
}

Stereo Musician::Play(const std::vector<Note>& notes, float seconds) {
    struct Turn {
        std::size_t frame;
        bool isOn;
        const Note* note;
    };
    std::vector<Turn> turns;
    for (const Note& note : notes) {
        // At 44100 frames a second a note at 0.5 that lasts 0.25 is struck at frame 22050 and
        // released at 33075. Times must not be negative, as frames have no sign.
        turns.push_back({static_cast<std::size_t>(note.at * rate), true, &note});
        turns.push_back({static_cast<std::size_t>((note.at + note.length) * rate), false, &note});
    }
    // A key is let go before it is struck again.
    std::ranges::stable_sort(turns, {}, [](const Turn& turn) { return std::pair(turn.frame, turn.isOn); });

    // Notes of the last call may still be ringing, and would sound into this one.
    fluid_synth_all_sounds_off(synth.get(), 0);
    Stereo sound;
    sound.Resize(static_cast<std::size_t>(seconds * rate));
    std::size_t frame = 0;
    // Renders from where the sound has got to up to end, but never beyond its length. Turns at the
    // same frame render nothing between them.
    const auto runTo = [&](std::size_t end) {
        end = std::min(end, sound.Length());
        if (end <= frame) return;
        fluid_synth_write_float(synth.get(), static_cast<int>(end - frame), sound.left.data(),
                                static_cast<int>(frame), 1, sound.right.data(), static_cast<int>(frame), 1);
        frame = end;
    };
    for (const auto& [at, isOn, note] : turns) {
        runTo(at);
        if (isOn) {
            // A strike with force 0 would count as a release in MIDI, so the least is 1. A force
            // of 0.5 gives 63.
            const int force = std::clamp(static_cast<int>(note->force * 127), 1, 127);
            fluid_synth_noteon(synth.get(), 0, note->key, force);
        } else {
            fluid_synth_noteoff(synth.get(), 0, note->key);
        }
    }
    // Lets the last notes fade for the time that is left; without any notes this renders the whole
    // length.
    runTo(sound.Length());
    return sound;
}

}  // namespace MakeSounds
