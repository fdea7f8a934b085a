/*
 * Keeps two tables that are searched by name: the tones of struck materials, and the numbers of
 * instruments. Both are built at the first call and never change afterwards, so a pointer from
 * FindMaterial stays valid until the program ends. An unknown name gives a null pointer or an
 * empty optional, and the caller has to ask for it.
 */
#include "Instruments.h"

#include <map>

namespace MakeSounds {

// Each tone is pitch, strength and length as shares of the lowest one, and the number behind the
// tones is the decay in seconds. The second tone of "marimba" is {4, 0.28, 0.35} with a decay of
// 0.5: over a lowest tone of 200 Hz it lies at 800 Hz, has 28 percent of the strength and lasts
// 0.35 * 0.5 = 0.175 seconds.
const Material* FindMaterial(std::string_view name) {
    static const std::map<std::string_view, Material> materials{
        // A free bar, damped as wood is.
        {"wood", {{{1, 1, 1}, {2.756f, 0.45f, 0.5f}, {5.404f, 0.2f, 0.3f}, {8.93f, 0.08f, 0.2f}}, 0.12f}},
        // A hollow box: two tones close together and a dull knock.
        {"box",
         {{{1, 1, 1}, {1.47f, 0.7f, 0.8f}, {2.09f, 0.5f, 0.6f}, {3.4f, 0.3f, 0.4f}, {5.1f, 0.15f, 0.3f}},
          0.16f}},
        // Bars tuned so that the second tone is two octaves up.
        {"marimba", {{{1, 1, 1}, {4, 0.28f, 0.35f}, {10, 0.07f, 0.15f}}, 0.5f}},
        {"bell",
         {{{1, 1, 1}, {2, 0.12f, 0.9f}, {2.756f, 0.35f, 0.55f}, {5.404f, 0.16f, 0.3f}, {8.93f, 0.05f, 0.15f}},
          1}},
        // A rim that sings.
        {"glass",
         {{{1, 1, 1}, {2.32f, 0.55f, 0.7f}, {4.25f, 0.35f, 0.5f}, {6.63f, 0.2f, 0.35f}, {9.38f, 0.1f, 0.25f}},
          0.35f}},
        {"metal",
         {{{1, 0.8f, 1},
           {1.34f, 0.7f, 0.9f},
           {1.83f, 0.8f, 0.8f},
           {2.51f, 0.7f, 0.7f},
           {3.17f, 0.55f, 0.6f},
           {4.29f, 0.4f, 0.5f},
           {5.72f, 0.3f, 0.4f}},
          0.3f}},
        // Pairs of tones a hair apart: they shimmer.
        {"coin",
         {{{1, 1, 1},
           {1.006f, 0.7f, 0.9f},
           {1.593f, 0.6f, 0.8f},
           {1.602f, 0.4f, 0.8f},
           {2.42f, 0.35f, 0.5f},
           {3.1f, 0.15f, 0.4f}},
          0.3f}},
        // A skin that is tight at the rim.
        {"drum",
         {{{1, 1, 1},
           {1.594f, 0.5f, 0.6f},
           {2.136f, 0.3f, 0.45f},
           {2.653f, 0.2f, 0.35f},
           {3.6f, 0.1f, 0.25f}},
          0.25f}},
    };
    const auto found = materials.find(name);
    return found == materials.end() ? nullptr : &found->second;
}

// The numbers count from 0, as MIDI sends them, while printed lists often begin at 1: the piano is
// 0 here. The drum kit's 128 lies above the last program, 127, so it can't be mistaken for one.
std::optional<int> FindInstrument(std::string_view name) {
    // The order of the entries doesn't matter. Of two with the same name only one would be kept,
    // without any error.
    static const std::map<std::string_view, int> instruments{
        {"piano", 0},          {"celesta", 8},       {"glockenspiel", 9},   {"music-box", 10},
        {"vibraphone", 11},    {"marimba", 12},      {"xylophone", 13},     {"tubular-bells", 14},
        {"drawbar-organ", 16}, {"reed-organ", 20},   {"accordion", 21},     {"banjo", 105},
        {"guitar", 24},        {"double-bass", 32},  {"fingered-bass", 33}, {"pizzicato", 45},
        {"harp", 46},          {"timpani", 47},      {"strings", 48},       {"trumpet", 56},
        {"trombone", 57},      {"tuba", 58},         {"muted-trumpet", 59}, {"brass", 61},
        {"clarinet", 71},      {"piccolo", 72},      {"flute", 73},         {"recorder", 74},
        {"whistle", 78},       {"ocarina", 79},      {"calliope", 82},      {"kalimba", 108},
        {"woodblocks", 115},   {"steel-drums", 114}, {"drums", drumKit},
    };
    const auto found = instruments.find(name);
    // The optional around the number gives both branches a common type; a bare int beside nullopt
    // wouldn't compile.
    return found == instruments.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace MakeSounds
