/*
 * Describes albums and packs as plain data, with no behaviour beyond Fields(), which lists the
 * members to be read and the keys that differ from their names. An Album holds chapters, a Chapter
 * sets and a Set the player's cards, and each of these three levels has an achievement with a
 * reward of its own. Packs hang on the album in a short form; DetailedPack adds the slots from
 * which cards are drawn. Derived structs join the base's fields to their own, so a member added to
 * a struct has to be added to its Fields() too.
 */
#pragma once

#include <cstdint>

#include "liveops/sdk/core/Reward.h"
#include "liveops/sdk/core/Scheduling.h"

// Albums of cards as their service describes them, and the packs that the cards come in.
namespace VUV::Liveops::Collectibles {

struct Card {
    int index = 0;
    std::string name;
    int rarity = 0;
    std::string catalogAssetKey;

    static auto Fields() {
        return Engine::Members<&Card::index, &Card::name, &Card::rarity,
                               Engine::As("catalog_asset_key", &Card::catalogAssetKey)>();
    }
};

// `stuck`: the player has it.
struct PlayerCard {
    Card card;
    bool stuck = false;

    static auto Fields() { return Engine::Members<&PlayerCard::card, &PlayerCard::stuck>(); }
};

// What its service has noted on it comes along.
struct Reward : Liveops::Reward {
    std::string metadata;

    // The base is named in full, since plain Reward means this struct in here and Fields() would
    // refer to itself. Without the left side of the sum, metadata would be the only field
    // described.
    static auto Fields() { return Liveops::Reward::Fields() + Engine::Members<&Reward::metadata>(); }
};

struct PlayerReward {
    // The Reward of this namespace, with metadata, and not the Liveops::Reward that blasts use.
    Reward reward;
    // Two separate flags. Nothing here makes `claimed` imply `achieved`, so test the one that is
    // meant.
    bool achieved = false, claimed = false;

    static auto Fields() {
        return Engine::Members<&PlayerReward::reward, &PlayerReward::achieved, &PlayerReward::claimed>();
    }
};

struct Set {
    int index = 0;
    std::string name, catalogAssetKey, matrix;
    // PlayerCard and not Card, so a card that the player lacks can stand here as well, with
    // `stuck` false.
    std::vector<PlayerCard> cards;
    PlayerReward achievement;

    static auto Fields() {
        return Engine::Members<&Set::index, &Set::name,
                               Engine::As("catalog_asset_key", &Set::catalogAssetKey), &Set::matrix,
                               &Set::cards, &Set::achievement>();
    }
};

struct Chapter {
    int index = 0;
    std::string name;
    std::vector<Set> sets;
    PlayerReward achievement;

    static auto Fields() {
        return Engine::Members<&Chapter::index, &Chapter::name, &Chapter::sets, &Chapter::achievement>();
    }
};

struct Pack {
    // GetPackDetails asks by this id. The index is a separate number and can't stand in for it.
    std::int64_t id = 0;
    int index = 0;
    std::string name;
    int numCards = 0;
    std::string catalogAssetKey;

    static auto Fields() {
        return Engine::Members<&Pack::id, &Pack::index, &Pack::name, Engine::As("num_cards", &Pack::numCards),
                               Engine::As("catalog_asset_key", &Pack::catalogAssetKey)>();
    }
};

struct PlayerProgress {
    // Both are read from the data and not counted from the cards, so changing a PlayerCard leaves
    // them as they were.
    int stuck = 0, total = 0;

    static auto Fields() { return Engine::Members<&PlayerProgress::stuck, &PlayerProgress::total>(); }
};

// Where an album's pictures are found, for games that don't bring them.
struct CatalogAssetInfo {
    std::string url, label;

    static auto Fields() { return Engine::Members<&CatalogAssetInfo::url, &CatalogAssetInfo::label>(); }
};

struct Album {
    std::int64_t id = 0;
    std::string name;
    std::vector<Chapter> chapters;
    PlayerReward achievement;
    PlayerProgress progress;
    // Without slots or odds: these are part of the DetailedPack that GetPackDetails brings.
    std::vector<Pack> packs;
    Scheduling scheduling;
    std::vector<CatalogAssetInfo> catalogAssets;
    // One for beginners, apart from the others.
    bool warmUp = false;
    bool shadowMode = false;

    static auto Fields() {
        return Engine::Members<
            &Album::id, &Album::name, &Album::chapters, &Album::achievement, &Album::progress, &Album::packs,
            &Album::scheduling, Engine::As("catalog_assets", &Album::catalogAssets),
            Engine::As("warm_up", &Album::warmUp), Engine::As("shadow_mode", &Album::shadowMode)>();
    }
};

struct PackSlotOdd {
    int rarity = 0;
    double odd = 0;

    static auto Fields() { return Engine::Members<&PackSlotOdd::rarity, &PackSlotOdd::odd>(); }
};

// A card of a pack, before it is drawn.
struct PackSlot {
    std::vector<PackSlotOdd> odds;
    std::vector<Card> availableCards, restrictedCards;

    static auto Fields() {
        return Engine::Members<&PackSlot::odds, Engine::As("available_cards", &PackSlot::availableCards),
                               Engine::As("restricted_cards", &PackSlot::restrictedCards)>();
    }
};

// How far an album is. Called by the words that they travel by, so that both these and their numbers can be
// read.
enum class AlbumStatus {
    // The values count up from 0 here, so STATUS_TYPE_RUNNING is 4 and STATUS_TYPE_FINISHED 7.
    // Since numbers can be read too, a new value belongs at the end: put in after
    // STATUS_TYPE_READY, it would make a 4 mean STATUS_TYPE_UPCOMING.
    STATUS_TYPE_CREATED,
    STATUS_TYPE_IN_QA,
    STATUS_TYPE_READY,
    STATUS_TYPE_UPCOMING,
    STATUS_TYPE_RUNNING,
    STATUS_TYPE_CANCELED,
    STATUS_TYPE_PAUSED,
    STATUS_TYPE_FINISHED
};

struct DetailedPack : Pack {
    std::vector<PackSlot> slots;
    // The braces start it at 0, which is STATUS_TYPE_CREATED. That value alone therefore doesn't
    // prove that a status was read.
    AlbumStatus albumStatus{};

    static auto Fields() {
        // Inheriting the members of Pack isn't enough: without Pack::Fields() the id, the name and
        // the number of cards would not be described.
        return Pack::Fields() + Engine::Members<&DetailedPack::slots,
                                                Engine::As("album_status", &DetailedPack::albumStatus)>();
    }
};

struct GuaranteedRarity {
    int amount = 0, rarity = 0;

    static auto Fields() { return Engine::Members<&GuaranteedRarity::amount, &GuaranteedRarity::rarity>(); }
};

// Guarantees come in two forms, as particular cards and as an amount for a rarity. Either list may
// be empty.
struct OpenPackGuaranteedResults {
    std::vector<Card> cards;
    std::vector<GuaranteedRarity> rarities;

    static auto Fields() {
        return Engine::Members<&OpenPackGuaranteedResults::cards, &OpenPackGuaranteedResults::rarities>();
    }
};

struct PackDetails {
    DetailedPack pack;
    OpenPackGuaranteedResults guaranteed;

    static auto Fields() { return Engine::Members<&PackDetails::pack, &PackDetails::guaranteed>(); }
};

}  // namespace VUV::Liveops::Collectibles
