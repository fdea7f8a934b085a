#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Name.h"
#include "engine/core/OrderedMap.h"
#include "engine/data/Json.h"

namespace Engine {

// A figure made of parts that were cut out of one drawing, and all the ways in which it moves them:
// "figures/NAME.json". Places are those of the drawing, y down; turns are in degrees, clockwise.
struct Figure {
    // Where a part is, measured from the figure at rest.
    struct Pose {
        float turn = 0;
        Vec2 offset;
        Vec2 scale{1, 1};

        // Eased in and out on the way.
        static Pose Between(const Pose& from, const Pose& to, float share);
    };
    struct Part {
        Name name;
        int parent = -1;
        Vec2 pivot;
        // Its picture, or one for each look it can take. The root of all has none.
        Name sprite;
        OrderedMap<Name, Name> looks;

        Pose stance;
        Name stanceLook;
    };
    // What eyes and mouth show, and how the left brow stands; the right one mirrors it.
    struct Face {
        Name eyes, mouth;
        Pose brow;
    };
    struct Gesture {
        // The keys of one part, in time. Few change its look.
        struct Track {
            std::vector<std::pair<float, Pose>> poses;
            std::vector<std::pair<float, Name>> looks;
        };

        float length = 0;
        int rounds = 1;  // 0: for ever
        Name next;
        bool leaves = false;        // is out of sight afterwards
        std::vector<Track> tracks;  // one for each part
        std::vector<std::pair<float, Name>> faces;
    };

    Vec2 size;
    std::vector<Part> parts;  // from the back to the front
    // The parts by number, each after the one it hangs on, which may lie in front of it.
    std::vector<std::size_t> fromRoot;
    OrderedMap<Name, Face> faces;
    OrderedMap<Name, Gesture> gestures;
    OrderedMap<std::string, std::vector<Name>> asked;

    // Throws DataError.
    static Figure Read(const Json& json);

    int PartNamed(Name name) const;
    // The gestures that a name stands for, one after the other; none if it means nothing.
    std::vector<Name> GesturesFor(Name name) const;

private:
    void SortFromRoot();
};

}  // namespace Engine
