/*
 * Reads a piece of music written as text and plays it. Read hands each line to ReadLine, which
 * collects players, sections and the order of play, while the words in the bars stay plain text.
 * Play then takes one player after another: NotesOf walks through the sections in order, AddBar
 * turns each bar into timed notes with the help of the chords, a Musician makes them sound, and
 * the results are mixed at matched loudness. Names must be known before they are used: players
 * before their lines, sections before the line that plays them.
 */
#include "Score.h"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <stdexcept>

#include "Instruments.h"
#include "Recipe.h"

namespace MakeSounds {
namespace {

const std::map<std::string_view, int> drums{
    {"kick", 36},  {"rim", 37},      {"snare", 38},      {"clap", 39},   {"hat", 42},     {"open", 46},
    {"crash", 49}, {"ride", 51},     {"tambourine", 54}, {"splash", 55}, {"cowbell", 56}, {"bongo", 60},
    {"conga", 63}, {"cabasa", 69},   {"maracas", 70},    {"claves", 75}, {"block", 76},   {"low-block", 77},
    {"ting", 80},  {"triangle", 81}, {"shaker", 82},     {"tom", 48},    {"low-tom", 45}, {"brush", 40},
};

// Chord::Tone reads the second and third step without asking, so an entry needs at least three. A
// fourth is optional.
const std::map<std::string_view, std::vector<int>> qualities{
    {"", {0, 4, 7}},          {"m", {0, 3, 7}},        {"7", {0, 4, 7, 10}}, {"m7", {0, 3, 7, 10}},
    {"maj7", {0, 4, 7, 11}},  {"6", {0, 4, 7, 9}},     {"m6", {0, 3, 7, 9}}, {"dim", {0, 3, 6, 9}},
    {"sus", {0, 5, 7}},       {"7sus", {0, 5, 7, 10}}, {"aug", {0, 4, 8}},   {"m7b5", {0, 3, 6, 10}},
    {"9", {0, 4, 7, 10, 14}}, {"add9", {0, 4, 7, 14}},
};

// The tone that a text begins with, from 0 for a C, and takes it off the text.
std::optional<int> TakeTone(std::string_view& text) {
    // The place of a letter is its distance from C in semitones, with blanks for the black keys.
    // "Bb" gives 11 - 1 = 10, and "Cb" gives -1, which the last line turns into 11. The text is
    // shortened only if it begins with a tone.
    constexpr std::string_view letters = "C D EF G A B";
    if (text.empty()) return std::nullopt;
    const char letter = static_cast<char>(text[0] >= 'a' && text[0] <= 'g' ? text[0] - 'a' + 'A' : text[0]);
    const std::size_t step = letters.find(letter);
    if (step == letters.npos || letter == ' ') return std::nullopt;
    text.remove_prefix(1);
    int tone = static_cast<int>(step);
    if (text.starts_with('#')) ++tone, text.remove_prefix(1);
    if (text.starts_with('b')) --tone, text.remove_prefix(1);
    return (tone + 12) % 12;
}

// What is left after the root and before the slash names the quality: "G7/B" gives root 7, bass 11
// and the steps of "7". A bass that can't be read falls back to the root.
Chord ReadChord(std::string_view text) {
    const std::string whole(text);
    const std::optional<int> root = TakeTone(text);
    if (!root) throw std::runtime_error("'" + whole + "' is no chord");
    Chord chord{*root, *root, {}};
    const std::size_t slash = text.find('/');
    if (slash != text.npos) {
        std::string_view bass = text.substr(slash + 1);
        chord.bass = TakeTone(bass).value_or(*root);
        text = text.substr(0, slash);
    }
    const auto quality = qualities.find(text);
    if (quality == qualities.end()) throw std::runtime_error("'" + whole + "' is no chord");
    chord.steps = quality->second;
    return chord;
}

// Exactly one digit must follow the tone. "c4" is 0 + 12 * 5 = 60 and "e5" is 4 + 12 * 6 = 76.
std::optional<int> ReadKey(std::string_view text) {
    const std::optional<int> tone = TakeTone(text);
    if (!tone || text.size() != 1 || text[0] < '0' || text[0] > '9') return std::nullopt;
    return *tone + 12 * (text[0] - '0' + 1);
}

// The lowest key from `from` upwards that has this tone, so the result lies within from to from +
// 11. % keeps the sign of a negative number, hence the second round: for tone 0 and from 55, -55 %
// 12 is -7, then 5, and the key is 60.
int PutInRange(int tone, int from) { return from + ((tone - from) % 12 + 12) % 12; }

std::vector<std::string> Split(std::string_view text, char at) {
    std::vector<std::string> parts;
    std::istringstream stream{std::string(text)};
    for (std::string part; std::getline(stream, part, at);) parts.push_back(part);
    return parts;
}

// `force` is added to the usual force of that place in the bar, so it may be negative.
struct Stroke {
    int key;
    float force;
};

// What one word of a bar asks for.
std::vector<Stroke> StrokesOf(const std::string& word, const Chord* chord, int from, bool isDrums) {
    std::vector<Stroke> result;
    // Each part is a copy, since its mark is cut off before the name is looked up. "e5+g5!" gives
    // key 76 with 0 and key 79 with 0.17.
    for (std::string part : Split(word, '+')) {
        float force = 0;
        if (part.ends_with('!')) force = 0.17f, part.pop_back();
        if (part.ends_with('\'')) force = -0.22f, part.pop_back();
        if (isDrums) {
            const auto drum = drums.find(part);
            if (drum == drums.end()) throw std::runtime_error("no drum is called '" + part + "'");
            result.push_back({drum->second, force});
        } else if (const std::optional<int> key = ReadKey(part)) {
            result.push_back({*key, force});
        } else if (chord && part.find_first_not_of("013578") == part.npos) {
            // Over G7 and from key 55, "135" has the tones 7, 11 and 14, which become the keys 55,
            // 59 and 62. Each digit is moved by itself, so the order of the tones may change with
            // the chord.
            for (const char degree : part) result.push_back({PutInRange(chord->Tone(degree), from), force});
        } else {
            throw std::runtime_error("'" + part + "' is no note");
        }
    }
    return result;
}

}  // namespace

int Chord::Tone(char degree) const {
    switch (degree) {
        case '0': return bass;
        case '3': return root + steps[1];
        case '5': return root + steps[2];
        // The fourth step, whatever the chord has there: 10 semitones in "7", but 9 in "6". A
        // chord of three tones gives its root again.
        case '7': return root + (steps.size() > 3 ? steps[3] : 0);
        default: return root;
    }
}

std::size_t Score::Section::Bars() const {
    std::size_t bars = 0;
    // The chords are a line like the others, so they can make a section longer than what is played
    // in it.
    for (const auto& [player, line] : lines) bars = std::max(bars, line.size());
    return bars;
}

Score Score::Read(std::string_view text) {
    Score score;
    std::istringstream lines{std::string(text)};
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        std::istringstream letters(line);
        std::vector<std::string> words;
        for (std::string word; letters >> word;) words.push_back(word);
        if (words.empty() || words[0].starts_with('#')) continue;
        try {
            score.ReadLine(std::move(words));
        } catch (const std::exception& error) {
            throw std::runtime_error("line " + std::to_string(number) + ": " + error.what());
        }
    }
    if (score.order.empty()) throw std::runtime_error("it lacks the line that says what to play");
    return score;
}

void Score::ReadLine(std::vector<std::string> words) {
    // The first word is copied before it is erased, and from here on word(0) is the first value
    // behind it.
    const std::string first = words[0];
    words.erase(words.begin());
    const auto word = [&](std::size_t i) -> const std::string& {
        if (i >= words.size()) throw std::runtime_error("'" + first + "' lacks its value");
        return words[i];
    };
    if (first == "tempo") {
        tempo = ReadNumber(word(0));
    } else if (first == "beats") {
        beats = ReadNumber(word(0));
    } else if (first == "hall") {
        hall = ReadNumber(word(0));
    } else if (first == "swing") {
        swing = ReadNumber(word(0));
    } else if (first == "once") {
        once = true;
    } else if (first == "play") {
        for (const std::string& name : words) {
            // Checked here so that Length and NotesOf can look the names up without a miss.
            if (!sections.contains(name)) throw std::runtime_error("there is no section " + name);
        }
        order = words;
    } else if (first == "section") {
        lastSection = word(0);
        // Takes a copy, so lines written below replace those taken over and leave the other
        // section as it was. A section opened again without a model starts empty.
        sections[lastSection] = words.size() > 2 ? sections.at(word(2)) : Section{};
    } else if (first == "player") {
        const std::optional<int> instrument = FindInstrument(word(1));
        if (!instrument) throw std::runtime_error("no instrument is called '" + word(1) + "'");
        Player player{word(0), *instrument};
        // What follows the instrument comes in pairs of a keyword and its value.
        for (std::size_t i = 2; i < words.size(); i += 2) {
            if (words[i] == "level") {
                player.level = ReadNumber(word(i + 1));
            } else if (words[i] == "pan") {
                player.pan = ReadNumber(word(i + 1));
            } else if (words[i] == "from") {
                player.from = ReadKey(word(i + 1)).value_or(60);
            } else {
                throw std::runtime_error("'" + words[i] + "' means nothing here");
            }
        }
        players.push_back(std::move(player));
    } else {
        const bool isKnown =
            first == "chords" || std::ranges::find(players, first, &Player::name) != players.end();
        if (!isKnown || lastSection.empty()) throw std::runtime_error("nobody is called '" + first + "'");
        // One bar is there from the start and each "|" opens another, so a line never has zero
        // bars. NotesOf counts on that when it divides by their number.
        std::vector<Bar> bars(1);
        for (const std::string& note : words) {
            if (note == "|") {
                bars.emplace_back();
            } else {
                bars.back().push_back(note);
            }
        }
        sections[lastSection].lines[first] = std::move(bars);
    }
}

float Score::Length() const {
    std::size_t bars = 0;
    for (const std::string& name : order) bars += sections.at(name).Bars();
    // At tempo 140 with 3 beats a bar lasts 60 / 140 * 3, about 1.29 seconds.
    return static_cast<float>(bars) * BarLength();
}

std::vector<Note> Score::NotesOf(const Player& player) const {
    std::vector<Note> notes;
    float at = 0;
    for (const std::string& name : order) {
        const Section& section = sections.at(name);
        const std::size_t bars = section.Bars();
        const auto line = section.lines.find(player.name);
        const auto chords = section.lines.find("chords");
        // A player without a line in this section is silent, yet the time below still moves on by
        // the whole section, which keeps all players together. The remainder begins a shorter line
        // again: with two bars in a section of four, the bars 0, 1, 0, 1 are played.
        for (std::size_t bar = 0; bar < bars && line != section.lines.end(); ++bar) {
            const Bar none;
            AddBar(player, line->second[bar % line->second.size()],
                   chords == section.lines.end() ? none : chords->second[bar % chords->second.size()],
                   at + static_cast<float>(bar) * BarLength(), notes);
        }
        at += static_cast<float>(bars) * BarLength();
    }
    return notes;
}

void Score::AddBar(const Player& player, const Bar& bar, const Bar& chords, float at,
                   std::vector<Note>& notes) const {
    const bool isDrums = player.instrument == drumKit;
    const float share = BarLength() / static_cast<float>(bar.size());
    const float beat = BarLength() / beats;
    // Places in `notes`, not pointers, because the list grows and may move.
    std::vector<std::size_t> held;
    for (std::size_t i = 0; i < bar.size(); ++i) {
        const std::string& word = bar[i];
        const float start = static_cast<float>(i) * share;
        if (word == "-") {
            // Held over from the bar before, too.
            if (held.empty()) {
                for (std::size_t n = notes.size(); n-- > 0;) {
                    if (notes[n].at + notes[n].length < at - beat * 0.2f) break;
                    held.push_back(n);
                }
            }
            // Measured anew from the start of the note, so several "-" in a row don't add up
            // wrongly. After one "-" in an even bar the length is 1.94 shares. The missing 0.06
            // separates it from the next note.
            for (const std::size_t n : held) notes[n].length = at + start + share * 0.94f - notes[n].at;
            continue;
        }
        held.clear();
        if (word == ".") continue;
        // The first of a bar leads, the other beats follow, what lies between them is light.
        const float inBeats = start / beat;
        const bool isOnBeat = std::abs(inBeats - std::round(inBeats)) < 0.01f;
        // With the marks added, force stays between 0.62 - 0.22 = 0.4 and 0.8 + 0.17 = 0.97,
        // within the range of a Note.
        const float usual = i == 0 ? 0.8f : isOnBeat ? 0.7f : 0.62f;
        // Only what falls halfway between two beats is late. At tempo 120 and swing 0.2 that is
        // 0.1 seconds. Thirds of a beat stay in place.
        const bool isLate = swing > 0 && std::abs(inBeats - std::floor(inBeats) - 0.5f) < 0.01f;

        // Chords and notes are read only now, so a wrong one throws out of Play, without a line
        // number.
        Chord chord;
        if (!chords.empty()) {
            // The chords share the bar evenly as well: with two of them and six notes, the first
            // three notes get chord 0 and the others chord 1. The 0.01 keeps a quotient that comes
            // out just below 1 from falling back to 0.
            chord = ReadChord(chords[static_cast<std::size_t>(
                start / BarLength() * static_cast<float>(chords.size()) + 0.01f)]);
        }
        for (const auto& [key, force] :
             StrokesOf(word, chords.empty() ? nullptr : &chord, player.from, isDrums)) {
            // The place that the next line fills.
            held.push_back(notes.size());
            notes.push_back({key, at + start + (isLate ? swing * beat : 0), share * 0.94f, usual + force});
        }
    }
}

Stereo Score::Play() const {
    constexpr float ringing = 3;
    Stereo music;
    for (const Player& player : players) {
        const std::vector<Note> notes = NotesOf(player);
        if (notes.empty()) continue;
        Stereo part = Musician(player.instrument, player.pan, hall).Play(notes, Length() + ringing);
        // The music is played longer than it lasts, so that the last notes can ring out. In a loop
        // that rest is laid over the beginning, which hides the seam; otherwise Trim cuts off what
        // is silent.
        if (!once) part.Loop(Length());
        // Measured after the loop is closed, since the ringing adds to what is heard. A part at
        // -20 with level -9 is raised by 11 decibels, a factor of about 3.5.
        music.Mix(part, std::pow(10.0f, (player.level - part.Loudness(0.4f)) / 20));
    }
    if (once) music.Trim();
    return music;
}

}  // namespace MakeSounds
