/*
 * Turns the JSON of a figure into parts, faces and gestures, and throws where they don't fit
 * together. Figure::Read first takes the JSON into plain structs, then fills the figure in an
 * order that matters: parts, their parents, faces, stance, gestures. Keys name their parts by
 * text, and Prepare sorts those of a gesture into one track for each part. The looks that faces,
 * stance and tracks mention get their pictures entered in the parts that show them.
 */
#include "engine/draw/Figure.h"

#include <algorithm>

#include "engine/data/ReadData.h"

namespace Engine {
namespace {

struct PartData {
    static auto Fields() {
        return Members<&PartData::name, &PartData::parent, &PartData::pivot, &PartData::looks,
                       &PartData::unseen>();
    }
    std::string name, parent;
    Vec2 pivot;
    bool looks = false, unseen = false;
};

struct FaceData {
    static auto Fields() {
        return Members<&FaceData::eyes, &FaceData::mouth, &FaceData::browTurn, &FaceData::browOffset>();
    }
    Name eyes, mouth;
    float browTurn = 0;
    Vec2 browOffset;
};

// One moment of a part, for stance and gestures alike. The part may end in "-both", and in a
// gesture "face" makes the look name a face instead.
struct KeyData {
    static auto Fields() {
        return Members<&KeyData::at, &KeyData::part, &KeyData::turn, &KeyData::offset, &KeyData::scale,
                       &KeyData::look>();
    }
    float at = 0;
    std::string part;
    float turn = 0;
    Vec2 offset, scale{1, 1};
    Name look;

    // Mirroring changes the sign of the turn and of the sideways offset; height and scale stay.
    Figure::Pose Pose(bool isMirrored) const {
        return {isMirrored ? -turn : turn, {isMirrored ? -offset.x : offset.x, offset.y}, scale};
    }
};

struct GestureData {
    static auto Fields() {
        return Members<&GestureData::length, &GestureData::rounds, &GestureData::next, &GestureData::leaves,
                       &GestureData::keys>();
    }
    float length = 0;
    int rounds = 1;
    Name next;
    bool leaves = false;
    std::vector<KeyData> keys;
};

struct FigureData {
    static auto Fields() {
        return Members<&FigureData::size, &FigureData::pictures, &FigureData::parts, &FigureData::faces,
                       &FigureData::stance, &FigureData::asked, &FigureData::gestures>();
    }
    Vec2 size;
    std::string pictures;
    std::vector<PartData> parts;
    OrderedMap<std::string, FaceData> faces;
    std::vector<KeyData> stance;
    OrderedMap<std::string, std::vector<Name>> asked;
    OrderedMap<std::string, GestureData> gestures;
};

constexpr std::string_view both = "-both";

// Calls `use` with the part that a key names, or with the left and the right one, which mirrors it.
template <class Use>
void ForPartsOf(const Figure& figure, const KeyData& key, Use use) {
    // A name without a part is refused here, so `use` gets a number that is fit to index the
    // parts.
    const auto find = [&](const std::string& name, bool isMirrored) {
        const int part = figure.PartNamed(name);
        DataReader::Expect(part >= 0, "there is no such part");
        use(part, isMirrored);
    };
    if (!key.part.ends_with(both)) return find(key.part, false);
    // From "arm-both" come "arm-left", as the key says, and "arm-right", mirrored.
    const std::string pair = key.part.substr(0, key.part.size() - both.size());
    find(pair + "-left", false);
    find(pair + "-right", true);
}

// Sorts keys by part, keeping the order in which they came. The figure needs its parts and faces
// already, as they are looked up here.
Figure::Gesture Prepare(const Figure& figure, const GestureData& data) {
    Figure::Gesture gesture{data.length, data.rounds, data.next, data.leaves, {}, {}};
    // Parts without keys get an empty track, so a part's number finds its own.
    gesture.tracks.resize(figure.parts.size());
    DataReader::Expect(data.length > 0, "a gesture takes some time");
    for (const KeyData& key : data.keys) {
        if (key.part == "face") {
            DataReader::Expect(figure.faces.Contains(key.look) || key.look == "talk",
                               "there is no such face");
            gesture.faces.emplace_back(key.at, key.look);
            continue;
        }
        ForPartsOf(figure, key, [&](int part, bool isMirrored) {
            Figure::Gesture::Track& track = gesture.tracks[static_cast<std::size_t>(part)];
            track.poses.emplace_back(key.at, key.Pose(isMirrored));
            if (!key.look.Empty()) track.looks.emplace_back(key.at, key.look);
        });
    }
    return gesture;
}

}  // namespace

// The share is held within 0 and 1, then smoothed: 0.25 becomes 0.0625 * 2.5, about 0.16, while
// 0.5 stays as it is.
Figure::Pose Figure::Pose::Between(const Pose& from, const Pose& to, float share) {
    share = Clamp01(share);
    share = share * share * (3 - 2 * share);
    return {Mix(from.turn, to.turn, share), Mix(from.offset, to.offset, share),
            Mix(from.scale, to.scale, share)};
}

Figure Figure::Read(const Json& json) {
    const auto data = ReadAs<FigureData>(json, DataReader(DataReader::UnknownMembers::Refused));
    Figure figure;
    figure.size = data.size;
    figure.asked = data.asked;
    for (const PartData& part : data.parts) {
        Part& added = figure.parts.emplace_back();
        added.name = part.name;
        added.pivot = part.pivot;
        if (!part.looks && !part.unseen) added.sprite = data.pictures + part.name;
    }
    // Parents wait for a second pass, as a part may hang on one that comes later in the list.
    for (std::size_t i = 0; i < data.parts.size(); ++i) {
        if (data.parts[i].parent.empty()) continue;
        figure.parts[i].parent = figure.PartNamed(data.parts[i].parent);
        if (figure.parts[i].parent < 0) throw DataError("its parent does not exist", data.parts[i].name);
    }
    figure.SortFromRoot();
    // Enters the picture for a look: "shut" of the part "eyes" is the figure's `pictures` followed
    // by "eyes-shut". A missing part or an empty look is passed over.
    const auto addLook = [&](Name part, Name look) {
        const int at = figure.PartNamed(part);
        if (at < 0 || look.Empty()) return;
        figure.parts[static_cast<std::size_t>(at)].looks.Set(look,
                                                             data.pictures + part.Text() + "-" + look.Text());
    };
    for (const auto& [name, face] : data.faces) {
        figure.faces.Set(name, {face.eyes, face.mouth, {face.browTurn, face.browOffset, {1, 1}}});
        addLook("eyes", face.eyes);
        addLook("mouth", face.mouth);
    }
    for (const KeyData& key : data.stance) {
        DataReader::Within("stance", [&] {
            ForPartsOf(figure, key, [&](int at, bool isMirrored) {
                Part& part = figure.parts[static_cast<std::size_t>(at)];
                part.stance = key.Pose(isMirrored);
                part.stanceLook = key.look;
                addLook(part.name, key.look);
            });
        });
    }
    for (const auto& [name, gesture] : data.gestures) {
        DataReader::Within(name, [&] { figure.gestures.Set(name, Prepare(figure, gesture)); });
        // Prepare can't change the figure, so the looks in its tracks get their pictures here.
        for (std::size_t i = 0; i < figure.parts.size(); ++i) {
            for (const auto& [at, look] : figure.gestures[name].tracks[i].looks)
                addLook(figure.parts[i].name, look);
        }
    }
    return figure;
}

// Goes over the parts until all are placed, each after its parent. If 0 and 1 hang on 2, the first
// round places 2 and the second 0 and 1. A round that places none means a ring, which would never
// end.
void Figure::SortFromRoot() {
    const auto isPlaced = [&](int part) {
        return part < 0 || std::ranges::find(fromRoot, static_cast<std::size_t>(part)) != fromRoot.end();
    };
    while (fromRoot.size() < parts.size()) {
        const std::size_t before = fromRoot.size();
        for (std::size_t i = 0; i < parts.size(); ++i) {
            if (isPlaced(parts[i].parent) && !isPlaced(static_cast<int>(i))) fromRoot.push_back(i);
        }
        if (fromRoot.size() == before) throw DataError("some parts hang on each other");
    }
}

int Figure::PartNamed(Name name) const {
    const auto part = std::ranges::find(parts, name, &Part::name);
    return part == parts.end() ? -1 : static_cast<int>(part - parts.begin());
}

// A gesture of that very name goes first, then the first pattern that fits. "*wave" fits any name
// that ends in "wave", and "*" alone fits all.
std::vector<Name> Figure::GesturesFor(Name name) const {
    if (gestures.Contains(name)) return {name};
    for (const auto& [pattern, meant] : asked) {
        const bool fits = pattern.starts_with('*')
                              ? name.Text().ends_with(std::string_view(pattern).substr(1))
                              : name.Text() == pattern;
        if (fits) return meant;
    }
    return {};
}

}  // namespace Engine
