#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Musician.h"

namespace MakeSounds {

// What sounds together in a bar or a part of it. Steps are semitones above the root.
struct Chord {
    int root = 0;  // 0 is a C
    int bass = 0;
    std::vector<int> steps;

    // The tone of that degree: 1, 3, 5, 7; 0 is the lowest one, as after a slash.
    int Tone(char degree) const;
};

// A piece of music, written bar by bar:
//
//     tempo 140
//     beats 3
//     player tune  flute
//     player oom   double-bass  from E2 level -4
//     player pah   accordion    from G3 level -9
//
//     section A
//         chords C | F | G7 | C
//         tune   e5 - g5 | a5 | b5 a5 g5 f5 e5 d5 | c5 - .
//         oom    0 . .
//         pah    . 135 135
//
//     play A A
//
// What stands in a bar shares it out evenly: three notes are three beats in a waltz, six are quavers. "-"
// holds the note before, "." is silence, "e5+g5" is two at once, "!" makes a note strong and "'" weak. Digits
// are tones of the chord, put where the player's range begins. A line shorter than its section is repeated.
// Levels are in decibels; without one all players are equally loud, whatever they play.
// "section B like A" takes over what it doesn't write itself.
//
// It plays for ever, without a seam, unless it says "once".
class Score {
public:
    static Score Read(std::string_view text);

    bool EndsOnce() const { return once; }
    Stereo Play() const;

private:
    struct Player {
        std::string name;
        int instrument = 0;
        float level = 0;
        float pan = 0;
        int from = 60;
    };
    using Bar = std::vector<std::string>;
    struct Section {
        std::map<std::string, std::vector<Bar>> lines;
        std::size_t Bars() const;
    };

    void ReadLine(std::vector<std::string> words);
    float BarLength() const { return 60 / tempo * beats; }
    float Length() const;

    std::vector<Note> NotesOf(const Player& player) const;
    void AddBar(const Player& player, const Bar& bar, const Bar& chords, float at,
                std::vector<Note>& notes) const;

    float tempo = 120;
    float beats = 4;
    float hall = 0.25f;
    float swing = 0;  // how far every second quaver comes late, as part of a beat
    bool once = false;
    std::vector<Player> players;
    std::map<std::string, Section> sections;
    std::string lastSection;
    std::vector<std::string> order;
};

}  // namespace MakeSounds
