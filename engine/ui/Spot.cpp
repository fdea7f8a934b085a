/*
 * Reads places and edge widths from JSON, each in a short form or as a list of numbers.
 */
#include "engine/ui/Spot.h"

#include "engine/data/ReadData.h"

namespace Engine {

void ReadFrom(const Json& json, Spot& spot) {
    if (!json.is_string()) {
        spot = ReadAs<Vec2>(json);
        return;
    }
    // Built at the first name read and then kept. Shares count from the lower left, so the top has
    // y = 1.
    static const OrderedMap<std::string, Spot> names{
        {"center", {0.5f, 0.5f}}, {"top", {0.5f, 1}},      {"bottom", {0.5f, 0}},
        {"left", {0, 0.5f}},      {"right", {1, 0.5f}},    {"top left", {0, 1}},
        {"top right", {1, 1}},    {"bottom left", {0, 0}}, {"bottom right", {1, 0}},
    };
    const Spot* named = names.Find(json.get_ref<const std::string&>());
    // An unknown name leaves a null pointer here, which the next line must not reach.
    DataReader::Expect(named, "a place belongs here: \"center\", \"top left\", ..., or [x, y]");
    spot = *named;
}

void ReadFrom(const Json& json, Insets& insets) {
    if (json.is_number()) {
        // One number serves all edges: 8 gives {8, 8, 8, 8}.
        const auto all = json.get<float>();
        insets = {all, all, all, all};
        return;
    }
    const auto four = ReadAs<std::vector<float>>(json);
    DataReader::Expect(four.size() == 4, "four numbers belong here: [left, top, right, bottom]");
    insets = {four[0], four[1], four[2], four[3]};
}

}  // namespace Engine
