/*
 * Plays a figure's gestures and draws its parts as pictures. Gesture looks up what a name stands
 * for and Begin starts the first; Advance moves the clocks and lets EndRound repeat, go on to what
 * follows, or leave. Poses are not stored from frame to frame: PoseOf and LookOf work them out
 * from the gesture's keys, the time and the poses kept at the last change. Draw joins them with
 * the face of the moment and chains each part to its parent. WhenCreated has to come first, as the
 * rest reads the figure's data.
 */
#include "engine/draw/CutOutFigure.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/core/Journal.h"
#include "engine/core/Random.h"
#include "engine/storage/Content.h"

namespace Engine {
namespace {

constexpr float secondsToStance = 0.2f;
constexpr float secondsOfBlink = 0.12f;
constexpr float secondsOfSound = 0.1f;

// The last entry that has begun, or none.
template <class Value>
const Value* Latest(const std::vector<std::pair<float, Value>>& keys, float time) {
    // The first entry later than `time`; the one before it has begun, even if it begins at exactly
    // this time.
    const auto next = std::ranges::upper_bound(keys, time, {}, &std::pair<float, Value>::first);
    return next == keys.begin() ? nullptr : &std::prev(next)->second;
}

// What a mouth does that talks.
Name SoundAt(double time) {
    // The six sounds repeat after 0.6 seconds: at 0.75 the division gives 7, and 7 % 6 picks the
    // second, "talk-3".
    static const std::array<Name, 6> sounds{"talk-1", "talk-3", "talk-2", "talk-1", "talk-3", "smile"};
    return sounds[static_cast<std::size_t>(time / secondsOfSound) % sounds.size()];
}

// Places in the drawing: y goes down.
struct Affine {
    Vec2 x{1, 0}, y{0, 1}, origin;

    Vec2 Direction(Vec2 v) const { return x * v.x + y * v.y; }
    Vec2 Point(Vec2 v) const { return Direction(v) + origin; }
    // The inner one is applied first, so a parent's place stands on the left of its child's.
    friend Affine operator*(const Affine& outer, const Affine& inner) {
        return {outer.Direction(inner.x), outer.Direction(inner.y), outer.Point(inner.origin)};
    }
    // Scaled, then turned about the pivot, then moved.
    static Affine Of(const Figure::Pose& pose, Vec2 pivot) {
        const float angle = pose.turn * pi / 180, cosine = std::cos(angle), sine = std::sin(angle);
        Affine result{Vec2{cosine, sine} * pose.scale.x, Vec2{-sine, cosine} * pose.scale.y, {}};
        // Chosen so that Point(pivot) comes out as pivot + offset: turning and scaling leave the
        // pivot where it is.
        result.origin = pivot + pose.offset - result.Direction(pivot);
        return result;
    }
};

// Every scene has the same host, and understanding his file takes longer than all else of him.
std::shared_ptr<const Figure> ReadOnce(const std::string& text) {
    static std::string lastText;
    static std::shared_ptr<const Figure> last;
    if (text != lastText) {
        // Read may throw. The text is remembered only afterwards, so a faulty one is read, and
        // reported, again next time.
        last = std::make_shared<const Figure>(Figure::Read(ParseJson(text)));
        lastText = text;
    }
    return last;
}

}  // namespace

// --- Life

void CutOutFigure::WhenCreated() {
    // If reading fails, this figure without parts stays, and the other methods still have data to
    // look at.
    const auto empty = std::make_shared<Figure>();
    data = empty;
    try {
        const auto text = Content::Current().Text("figures/" + figure);
        if (!text) throw DataError("there is no such figure");
        data = ReadOnce(*text);
    } catch (const DataError& error) {
        LogError(error.Within("figures/" + figure).what());
    }
}

void CutOutFigure::WhenEnabled() {
    Drawable::WhenEnabled();
    // PoseOf and LookOf index these by part, so they need one entry for each before a gesture
    // begins.
    before.assign(data->parts.size(), {});
    looksBefore.assign(data->parts.size(), {});
    for (std::size_t i = 0; i < data->parts.size(); ++i) {
        before[i] = data->parts[i].stance;
        looksBefore[i] = data->parts[i].stanceLook;
    }
    Gesture(gesture.Text());
}

void CutOutFigure::WhenDisabled() {
    Drawable::WhenDisabled();
    current = nullptr;
    StopMoving();
}

// --- Gestures

void CutOutFigure::Gesture(const std::string& name) {
    std::vector<Name> meant = data->GesturesFor(name);
    if (meant.empty()) {
        // A figure without parts stays quiet here, as when its file couldn't be read, which is in
        // the log already.
        if (!data->parts.empty()) LogWarning("'" + figure + "' knows no gesture '" + name + "'");
        return;
    }
    // The first begins at once; the others wait until EndRound takes them one by one.
    following.assign(meant.begin() + 1, meant.end());
    Begin(meant.front());
}

void CutOutFigure::Begin(Name name) {
    // Has to come before `current` and `time` change, since the poses are worked out from both.
    if (current) KeepPoses();
    current = data->gestures.Find(name);
    playing = name;
    time = 0;
    round = 0;
    if (current && IsInPlay()) StartMoving();
}

void CutOutFigure::PlayAnimation(Name animation, bool, float from) {
    Gesture(animation.Text());
    Advance(from);
}

void CutOutFigure::KeepPoses() {
    // Gathered apart and moved over at the end, because PoseOf and LookOf still read the old lists
    // meanwhile.
    std::vector<Figure::Pose> poses;
    std::vector<Name> looks;
    for (std::size_t i = 0; i < data->parts.size(); ++i) {
        poses.push_back(PoseOf(i));
        looks.push_back(LookOf(i));
    }
    before = std::move(poses);
    looksBefore = std::move(looks);
}

void CutOutFigure::Advance(float seconds) {
    // Runs on across gestures, for blinking and talking, while `time` starts again with each
    // round.
    awake += seconds;
    // Drawn anew only once a blink is over: after the one at 2 seconds, the next comes 2 to 5
    // seconds after the first step past 2.12.
    if (awake > nextBlink + secondsOfBlink) nextBlink = awake + Randoms::Current().decoration.Float(2, 5);
    time += seconds;
    // Zero rounds means without end. When all rounds are done and nothing follows, the gesture
    // stays current, and this keeps it from ending again. A long step may end several rounds, and
    // EndRound may change or clear `current`, so both are asked each time.
    const auto goesOn = [&] { return current->rounds == 0 || round < current->rounds; };
    while (current && time >= current->length && goesOn()) EndRound();
}

void CutOutFigure::EndRound() {
    // What the step ran past the end counts for what comes next: with a length of 1 and a time of
    // 1.05, the next round starts at 0.05.
    const float late = time - current->length;
    const bool isLast = current->rounds != 0 && round + 1 >= current->rounds;
    ++round;
    if (!isLast) {
        // The poses are taken at the exact end, not at the overshot time, and the next round moves
        // on from them.
        time = current->length;
        KeepPoses();
        time = late;
        return;
    }
    const Figure::Gesture& ended = *current;
    // Copied, as Begin overwrites `playing` and the event below needs the old name.
    const Name name = playing;
    if (!following.empty() || !ended.next.Empty()) {
        // Begin keeps the poses of this moment and then sets the time to 0, so the overshoot is
        // put back only after it.
        time = ended.length;
        // Gestures still waiting go before the one that the ended gesture names as its next.
        const Name next = following.empty() ? ended.next : following.front();
        if (!following.empty()) following.erase(following.begin());
        Begin(next);
        time = late;
    } else if (ended.leaves) {
        // Needs `current`, so it comes before the clearing. Begin won't keep poses without a
        // gesture, and the next one starts from these.
        KeepPoses();
        current = nullptr;
    }
    // Raised last, so that a gesture started by a listener isn't overwritten here.
    gestureEnded(name);
}

// --- How it looks now

Figure::Pose CutOutFigure::PoseOf(std::size_t part) const {
    // A part that the gesture doesn't move goes back to its stance: 0.05 seconds in, a share of
    // 0.25 is handed over.
    const auto& keys = current->tracks[part].poses;
    if (keys.empty())
        return Figure::Pose::Between(before[part], data->parts[part].stance, time / secondsToStance);
    const auto next = std::ranges::upper_bound(keys, time, {}, &std::pair<float, Figure::Pose>::first);
    if (next == keys.end()) return keys.back().second;
    // Before the first key, the way leads from the kept pose, counted from 0. With keys at 0.5 and
    // 1.5, time 0.2 gives a share of 0.4, and time 1 gives 0.5. The next key lies later than
    // `time`, so from 0 on the divisor isn't zero.
    const bool isFirst = next == keys.begin();
    const Figure::Pose& from = isFirst ? before[part] : std::prev(next)->second;
    const float since = isFirst ? 0 : std::prev(next)->first;
    return Figure::Pose::Between(from, next->second, (time - since) / (next->first - since));
}

Name CutOutFigure::LookOf(std::size_t part) const {
    const auto& keys = current->tracks[part].looks;
    // Looks change at once, without a way between: a part without keys has its stance's look from
    // the start, and one whose first key is still to come keeps the old look.
    if (keys.empty()) return data->parts[part].stanceLook;
    const Name* look = Latest(keys, time);
    return look ? *look : looksBefore[part];
}

Figure::Face CutOutFigure::FaceNow() const {
    // "talk" is no single face but runs through the sounds; a gesture that has named none yet
    // smiles.
    const Name* named = Latest(current->faces, time);
    const bool talks = named && *named == "talk";
    const Figure::Face* found = data->faces.Find(talks ? SoundAt(time) : named ? *named : Name("smile"));
    if (!found) return {};
    Figure::Face face = *found;
    // Only the mouth is replaced, so the gesture's eyes and brows stay. It follows `awake`, and a
    // new gesture doesn't interrupt it.
    if (isTalking) {
        if (const Figure::Face* sound = data->faces.Find(SoundAt(awake))) face.mouth = sound->mouth;
    }
    // Eyes that the face shows in some other way don't blink.
    if (face.eyes == "open" && awake >= nextBlink && awake < nextBlink + secondsOfBlink) face.eyes = "closed";
    return face;
}

Figure::Pose CutOutFigure::PoseWithFace(std::size_t at, const Figure::Face& face) const {
    const Figure::Part& part = data->parts[at];
    Figure::Pose pose = PoseOf(at);
    // The brows mirror each other: a turn of 10 becomes 10 on the left and -10 on the right.
    // Sideways shifts are mirrored too, those up and down are not.
    const float side = part.name == "brow-left" ? 1.0f : part.name == "brow-right" ? -1.0f : 0.0f;
    if (side != 0) {
        pose.turn += face.brow.turn * side;
        pose.offset += Vec2{face.brow.offset.x * side, face.brow.offset.y};
    }
    return pose;
}

Name CutOutFigure::SpriteOf(std::size_t at, const Figure::Face& face) const {
    const Figure::Part& part = data->parts[at];
    if (part.looks.Empty()) return part.sprite;
    // Eyes and mouth follow the face; other parts follow the gesture's own looks. A look that the
    // part doesn't have gives an empty name, and Draw leaves the part out.
    const Name* sprite = part.looks.Find(part.name == "eyes"    ? face.eyes
                                         : part.name == "mouth" ? face.mouth
                                                                : LookOf(at));
    return sprite ? *sprite : Name();
}

void CutOutFigure::Draw(DrawList& list) const {
    if (!current) return;
    const Figure::Face face = FaceNow();
    std::vector<Affine> places(data->parts.size());
    // Parents have to come before their children in this order, as a child's place is multiplied
    // onto its parent's finished one.
    for (const std::size_t at : data->fromRoot) {
        const Figure::Part& part = data->parts[at];
        places[at] = Affine::Of(PoseWithFace(at, face), part.pivot);
        if (part.parent >= 0) places[at] = places[static_cast<std::size_t>(part.parent)] * places[at];
    }

    // From the drawing, where y goes down, to the object's space, whose origin is where the figure stands.
    const float scale = height / data->size.y;
    const Vec2 foot = data->parts[data->fromRoot.front()].pivot;
    // Laid down in the order of the list, not from the root, so later parts cover earlier ones
    // whatever they hang on.
    for (std::size_t i = 0; i < places.size(); ++i) {
        const Name sprite = SpriteOf(i, face);
        if (sprite.Empty()) continue;
        const Affine& place = places[i];
        // The drawing's lower left corner, which has the greatest y there, becomes the origin of
        // the upright picture.
        const Vec2 origin = place.Point({0, data->size.y}) - foot;
        // Going up in the picture is going back along the drawing's y, and the result is turned
        // upside down as well. So `up` changes sign twice in y and once in x, and `right` once in
        // y.
        const Placement upright{Vec3(place.x.x, -place.x.y) * scale,
                                Vec3(-place.y.x, place.y.y) * scale,
                                {0, 0, 1},
                                Vec3(origin.x, -origin.y) * scale};
        // Each sprite is laid over the whole drawing's area, so its place within the drawing has
        // to be part of the sprite.
        list.AddPicture(Object().WorldPlacement() * upright, {0, 0, data->size.x, data->size.y},
                        Sprites::Current().Get(sprite), {color});
    }
}

}  // namespace Engine
