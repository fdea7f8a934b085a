/*
 * Works out where a disc touches another disc or a box, with nothing kept from earlier calls. Disc
 * and Box read a Bullet body into world coordinates. DiscPair or DiscOnBox is built from two of
 * them and tells its directions, so that the caller can choose a reach along each; Contacts then
 * collects what lies within. Both weigh touching with a face against touching from the side, and
 * go by the shallower.
 */
#pragma once

#include <BulletCollision/CollisionDispatch/btCollisionObjectWrapper.h>
#include <BulletCollision/CollisionShapes/btBoxShape.h>
#include <BulletCollision/CollisionShapes/btCylinderShape.h>
#include <BulletCollision/NarrowPhaseCollision/btPersistentManifold.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>

namespace Engine {

// Where two flat discs touch, or a disc and an upright box, reckoned from their planes and outlines.

struct Contact {
    // Where it comes from. The same place of the next step takes over what it has carried.
    int number = 0;
    btVector3 place, normal;  // from the second body to the first
    // Below zero the bodies overlap, above zero there is a gap.
    btScalar distance = 0;
};

// The four deepest within reach.
class ContactsFound {
public:
    explicit ContactsFound(btScalar reach) : reach(reach) {}

    void Add(const Contact& contact) {
        if (contact.distance > reach) return;
        if (count < contacts.size()) {
            contacts[count++] = contact;
            return;
        }
        // With -3, -1, 0 and 2 kept, a contact at -2 takes the place of 2, while one at 3 is
        // dropped.
        Contact& shallowest = *std::ranges::max_element(contacts, {}, &Contact::distance);
        if (contact.distance < shallowest.distance) shallowest = contact;
    }
    btScalar Least() const {
        btScalar least = BT_LARGE_FLOAT;
        for (const Contact& contact : *this) least = std::min(least, contact.distance);
        return least;
    }
    const Contact* begin() const { return contacts.data(); }
    const Contact* end() const { return contacts.data() + count; }
    std::size_t Count() const { return count; }

private:
    btScalar reach;
    std::array<Contact, MANIFOLD_CACHE_SIZE> contacts;
    std::size_t count = 0;
};

struct Disc {
    explicit Disc(const btCollisionObjectWrapper& body)
        : middle(body.getWorldTransform().getOrigin()),
          axis(body.getWorldTransform().getBasis().getColumn(1)),
          anyRadius(body.getWorldTransform().getBasis().getColumn(0)) {
        const btVector3 size =
            static_cast<const btCylinderShape*>(body.getCollisionShape())->getHalfExtentsWithMargin();
        radius = size.x();
        half = size.y();
    }
    // How far it gets from its middle.
    btScalar Extent(const btVector3& way) const {
        // Here way must have a length of one. A radius of 3, a half of 1 and an along of 0.6 give
        // 0.6 + 3 * 0.8 = 3. Rounding can lift along above 1, and max keeps the root from a
        // negative number.
        const btScalar along = std::abs(axis.dot(way));
        return half * along + radius * std::sqrt(std::max(btScalar(0), 1 - along * along));
    }

    btVector3 middle, axis, anyRadius;
    btScalar radius, half;
};

struct Box {
    explicit Box(const btCollisionObjectWrapper& body) {
        // The body's rotation isn't read, so the sides have to run along the axes of the world.
        const btVector3 half =
            static_cast<const btBoxShape*>(body.getCollisionShape())->getHalfExtentsWithMargin();
        low = body.getWorldTransform().getOrigin() - half;
        high = body.getWorldTransform().getOrigin() + half;
    }
    btScalar Extent(const btVector3& way) const { return ((high - low) / 2).dot(way.absolute()); }
    btVector3 Middle() const { return (low + high) / 2; }

    btVector3 low, high;
};

// Two discs that lie nearly the same way, in the plane between them: the lower one's middle is its origin.
class DiscPair {
public:
    // The first disc need not really be lower: normal is turned to point from it to the second. A
    // disc's faces are alike, so axisB may be turned to go with axisA. The slopes have a height of
    // 1 along normal, so their dot product with a point of the plane tells how far a face sinks
    // there.
    DiscPair(const Disc& lower, const Disc& upper)
        : a(lower),
          b(upper),
          axisA(a.axis),
          axisB(a.axis.dot(b.axis) < 0 ? -b.axis : b.axis),
          between(b.middle - a.middle),
          normal((axisA + axisB).normalized()) {
        if (normal.dot(between) < 0) normal = -normal, axisA = -axisA, axisB = -axisB;
        slopeA = axisA / axisA.dot(normal);
        slopeB = axisB / axisB.dot(normal);
        aside = between - normal * normal.dot(between);
        apart = aside.length();
        // With the middles in line no side is nearer, so a direction is taken that turns with the
        // first disc.
        towards = apart > 1e-4f ? aside / apart : slopeA.cross(a.anyRadius).cross(normal).normalized();
    }

    // Upwards and to the side: from the first disc to the second.
    const btVector3& Normal() const { return normal; }
    const btVector3& Towards() const { return towards; }

    ContactsFound Contacts(btScalar reach, btScalar reachAside) const {
        ContactsFound found(reach);
        // How far the outlines overlap, or below zero the gap. With radii of 5 and middles 4 apart
        // it is 6, and the stretch they share runs from -1 to 5.
        const btScalar side = a.radius + b.radius - apart;
        if (side < -reachAside) return found;
        const btScalar from = std::max(-a.radius, apart - b.radius),
                       to = std::min(a.radius, apart + b.radius);
        const std::array outlines = Crossings();
        const btScalar least =
            std::min({Gap(outlines[0]), Gap(outlines[1]), Gap(towards * from), Gap(towards * to)});
        if (least > reach) return found;
        // The smaller overlap decides. Faces 0.5 deep in each other, with outlines overlapping by
        // 0.1, count as rims and are pushed sideways.
        if (side <= 0 || -least > side) {
            ContactsFound rims(reachAside);
            if (const auto contact = Rims(side)) rims.Add(*contact);
            return rims;
        }
        for (int i = 0; i < 2; ++i) found.Add(Between(i, outlines[i], normal));
        // In a narrow overlap these two would lie close together between the crossings. A rim
        // presses on the other disc's face, which gives the normal. Comparing exactly works, as
        // max and min return one of their arguments.
        if (to - from > a.radius / 4) {
            found.Add(Between(2, towards * from, from == -a.radius ? axisB : axisA));
            found.Add(Between(3, towards * to, to == a.radius ? axisB : axisA));
        }
        AddDeepestRims(found);
        return found;
    }

private:
    // How high above the origin the faces are that look at each other.
    btScalar TopOfA(const btVector3& at) const { return a.half - at.dot(slopeA); }
    btScalar FootOfB(const btVector3& at) const { return (between - at).dot(slopeB) - b.half; }
    btScalar Gap(const btVector3& at) const { return FootOfB(at) - TopOfA(at); }

    Contact Between(int number, const btVector3& at, const btVector3& face) const {
        const btScalar foot = FootOfB(at), top = TopOfA(at);
        return {number, a.middle + at + normal * ((foot + top) / 2), -face, foot - top};
    }

    // Where the outlines cross. Of two that lie within each other the smaller one's widest points.
    std::array<btVector3, 2> Crossings() const {
        // With radii of 5 and middles 6 apart, along is 3 and half is 16, so the crossings lie 4
        // to either side. An outline within the other has no crossings; then along leads to the
        // smaller disc's middle, which is 0 for the first and apart for the second.
        btScalar along =
            apart > 1e-4f ? (apart * apart + a.radius * a.radius - b.radius * b.radius) / (2 * apart) : 0;
        btScalar half = a.radius * a.radius - along * along;
        if (apart <= std::abs(a.radius - b.radius)) {
            along = a.radius < b.radius ? 0 : apart;
            half = std::min(a.radius, b.radius) * std::min(a.radius, b.radius);
        }
        const btVector3 across = normal.cross(towards) * std::sqrt(std::max(btScalar(0), half));
        return {towards * along + across, towards * along - across};
    }

    // Side by side: half-way up the height that both have there, if there is one.
    std::optional<Contact> Rims(btScalar side) const {
        // The heights of both middle planes at the rims follow from these. If one disc reaches
        // from -1 to 1 and the other from 0.5 to 2.5, the contact is at 0.75. Without a shared
        // height they pass each other.
        const btVector3 rimA = towards * a.radius, rimB = towards * (apart - b.radius);
        const btScalar middleA = -rimA.dot(slopeA), middleB = (between - rimB).dot(slopeB);
        const btScalar low = std::max(middleA - a.half, middleB - b.half);
        const btScalar high = std::min(middleA + a.half, middleB + b.half);
        if (low >= high) return {};
        return Contact{6, a.middle + (rimA + rimB) / 2 + normal * ((low + high) / 2), -towards, -side};
    }

    void AddDeepestRims(ContactsFound& found) const {
        // Both slopes are equally high, so tilt lies in the plane and points to where the gap
        // grows; the deepest rims are the opposite way. With nearly parallel faces that direction
        // would hang on rounding.
        const btVector3 tilt = slopeA - slopeB;
        const btScalar steep = tilt.length();
        if (steep < 0.01f) return;
        const btVector3 down = -tilt / steep;
        const btVector3 rimA = down * a.radius, rimB = aside + down * b.radius;
        if ((rimA - aside).length2() < b.radius * b.radius) found.Add(Between(4, rimA, axisB));
        if (rimB.length2() < a.radius * a.radius) found.Add(Between(5, rimB, axisA));
    }

    const Disc &a, &b;
    btVector3 axisA, axisB, between, normal;
    btVector3 slopeA, slopeB;  // their axes, as high as the normal
    btVector3 aside, towards;
    btScalar apart = 0;
};

// A disc that doesn't lean much, and a box.
class DiscOnBox {
public:
    // Either face may be below, so axis is turned upwards and foot is the middle of the lower one.
    // The side with the largest distance wins: on a box from -10 to 10, a disc at 9 with an extent
    // of 2 has -3 on the right and -21 on the left.
    DiscOnBox(const Disc& disc, const Box& box)
        : disc(disc),
          box(box),
          axis(disc.axis.y() < 0 ? -disc.axis : disc.axis),
          foot(disc.middle - axis * disc.half),
          outwards(1, 0, 0),
          aside(-BT_LARGE_FLOAT) {
        Look({1, 0, 0}, disc.middle.x() - box.high.x());
        Look({-1, 0, 0}, box.low.x() - disc.middle.x());
        Look({0, 0, 1}, disc.middle.z() - box.high.z());
        Look({0, 0, -1}, box.low.z() - disc.middle.z());
    }

    static btVector3 Up() { return {0, 1, 0}; }
    // Of the nearest side.
    const btVector3& Outwards() const { return outwards; }

    // From the box to the disc. Of what lies on it and beside it, whatever is shallower counts.
    ContactsFound Contacts(btScalar reach, btScalar reachAside) const {
        if (aside > reachAside) return ContactsFound(reach);
        ContactsFound onTop = OnTop(reach);
        const std::optional<Contact> beside = Beside();
        if (!beside || (onTop.Count() > 0 && onTop.Least() >= aside)) return onTop;
        ContactsFound found(reachAside);
        found.Add(*beside);
        return found;
    }

private:
    void Look(const btVector3& way, btScalar middleFromSide) {
        const btScalar distance = middleFromSide - disc.Extent(way);
        if (distance > aside) aside = distance, outwards = way;
    }

    ContactsFound OnTop(btScalar reach) const {
        ContactsFound found(reach);
        // Towards where its rim is lowest.
        btVector3 down = axis * axis.y() - Up();
        // For a level disc nothing of straight down is left in the plane of its face, and next to
        // nothing can't be normalized. Its own radius serves instead.
        down = down.length2() > 1e-6f ? down.normalized() : disc.anyRadius;
        const btVector3 across = axis.cross(down);
        bool liesWhole = true;
        int number = 0;
        // The number goes up for points beside the box too, so that it keeps standing for the same
        // part of the rim.
        for (const btVector3& way : {down, across, -down, -across}) {
            const btVector3 rim = foot + way * disc.radius;
            const bool isOver = rim.x() >= box.low.x() && rim.x() <= box.high.x() && rim.z() >= box.low.z() &&
                                rim.z() <= box.high.z();
            if (isOver) found.Add({number, rim, Up(), rim.y() - box.high.y()});
            liesWhole = liesWhole && isOver;
            ++number;
        }
        if (!liesWhole) AddEdges(found);
        return found;
    }

    // Where it lies on an edge of the top.
    void AddEdges(ContactsFound& found) const {
        const btVector3 size = box.high - box.low;
        const btVector3 nearLeft(box.low.x(), box.high.y(), box.low.z());
        const btVector3 farRight(box.high.x(), box.high.y(), box.high.z());
        AddEdge(found, 4, nearLeft, {1, 0, 0}, size.x());
        AddEdge(found, 6, nearLeft, {0, 0, 1}, size.z());
        AddEdge(found, 8, farRight, {-1, 0, 0}, size.x());
        AddEdge(found, 10, farRight, {0, 0, -1}, size.z());
    }
    void AddEdge(ContactsFound& found, int number, const btVector3& corner, const btVector3& way,
                 btScalar length) const {
        // Along the edge, until it leaves the disc's outline as seen along its axis.
        const btVector3 start = corner - disc.middle;
        // Solves for where the edge is one radius from the axis; linear is half the usual factor.
        // For an upright disc of radius 5 and a corner 10 before it and 3 aside, rest is 84 and
        // root 16, so the edge runs under it from 6 to 14. Contacts is asked for with an axis.y of
        // at least 0.35, which keeps square above 0.12 for the division.
        const btScalar wayUp = way.dot(axis), startUp = start.dot(axis);
        const btScalar square = 1 - wayUp * wayUp, linear = start.dot(way) - startUp * wayUp;
        const btScalar rest = start.length2() - startUp * startUp - disc.radius * disc.radius;
        const btScalar root = linear * linear - square * rest;
        if (root <= 0) return;
        const btScalar from = std::max(btScalar(0), (-linear - std::sqrt(root)) / square);
        const btScalar to = std::min(length, (-linear + std::sqrt(root)) / square);
        if (from >= to) return;
        for (const btScalar at : {from, to}) {
            const btVector3 place = corner + way * at;
            found.Add({number++, place, axis, (foot - place).dot(axis)});
        }
    }

    std::optional<Contact> Beside() const {
        // Towards the box within the plane of the disc. The contact goes to the middle of the
        // height that rim and side share; if they share none, the disc is above or below the side.
        const btVector3 inwards = axis * axis.dot(outwards) - outwards;
        btVector3 rim = disc.middle + inwards.normalized() * disc.radius;
        const btScalar half = disc.half * axis.y();
        const btScalar low = std::max(rim.y() - half, box.low.y()),
                       high = std::min(rim.y() + half, box.high.y());
        if (low >= high) return {};
        rim.setY((low + high) / 2);
        return Contact{12, rim, outwards, aside};
    }

    const Disc& disc;
    const Box& box;
    btVector3 axis, foot;  // its upper side is where the axis points
    btVector3 outwards;
    btScalar aside;  // from the nearest side
};

}  // namespace Engine
