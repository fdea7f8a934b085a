/*
 * Describes blasts with their boards, symbols and offers, and declares the module that fetches
 * them for a player. The metadata structs start from defaults and list their members in Fields(),
 * where Engine::As gives the key that a member has in the data when it differs from its name.
 * BlastMetadata carries whole boards with it, while PlayerDetailsMetadata is a flat picture of
 * where the player stands in one blast. BlastModule hands both out as tasks, has an event for
 * lists of blasts and takes reports of what the screens do.
 */
#pragma once

#include "engine/core/Event.h"
#include "liveops/sdk/core/ILiveopsModule.h"
#include "liveops/sdk/core/LiveopsContext.h"
#include "liveops/sdk/core/Reward.h"
#include "liveops/sdk/core/Scheduling.h"

namespace VUV::Liveops::Blast {

enum class SymbolType { Empty, Reward, Jackpot };
enum class PriceType { Hard, Soft, IAP };
enum class PickType { Regular, Premium };

// Something that was uncovered.
struct SymbolMetadata {
    int index = 0, slotIndex = 0;
    SymbolType type = SymbolType::Empty;
    // Nothing here ties this to `type`, so look at the optional itself before reading it.
    std::optional<Liveops::Reward> reward;

    static auto Fields() {
        return Engine::Members<&SymbolMetadata::index, Engine::As("slot_index", &SymbolMetadata::slotIndex),
                               &SymbolMetadata::type, &SymbolMetadata::reward>();
    }
};

// More picks, for a price.
struct OfferMetadata {
    int order = 0;
    PriceType priceType = PriceType::Hard;
    std::string priceSku;
    int priceAmount = 0, pickAmount = 0;
    PickType pickType = PickType::Regular;

    static auto Fields() {
        using Own = OfferMetadata;
        return Engine::Members<
            &Own::order, Engine::As("price_type", &Own::priceType), Engine::As("price_sku", &Own::priceSku),
            Engine::As("price_amount", &Own::priceAmount), Engine::As("pick_amount", &Own::pickAmount),
            Engine::As("pick_type", &Own::pickType)>();
    }
};

struct BoardMetadata {
    // numberOfSymbols is a number of its own and not the size of symbolsFlipped, which holds just
    // the uncovered ones.
    int id = 0, number = 0, entryCostAmount = 0, initialPicksAmount = 0, numberOfSymbols = 0;
    Liveops::Reward jackpot;
    std::vector<SymbolMetadata> symbolsFlipped;
    std::vector<OfferMetadata> offers;

    static auto Fields() {
        using Own = BoardMetadata;
        return Engine::Members<&Own::id, &Own::number, Engine::As("entry_cost_amount", &Own::entryCostAmount),
                               Engine::As("initial_picks_amount", &Own::initialPicksAmount),
                               Engine::As("number_of_symbols", &Own::numberOfSymbols), &Own::jackpot,
                               Engine::As("symbols_flipped", &Own::symbolsFlipped), &Own::offers>();
    }
};

struct CurrentBoardMetadata {
    // An id and not the board itself: the rest has to be looked up in BlastMetadata::boards.
    int id = 0;
    bool entered = false;

    static auto Fields() {
        return Engine::Members<&CurrentBoardMetadata::id, &CurrentBoardMetadata::entered>();
    }
};

// Boards of covered symbols, one after the other; the jackpot of one opens the next.
struct BlastMetadata {
    int id = 0;
    std::string name;
    int picks = 0, tickets = 0, cycle = 0;
    std::int64_t segmentId = 0;
    CurrentBoardMetadata currentBoard;
    Scheduling scheduling;
    std::vector<BoardMetadata> boards;

    static auto Fields() {
        using Own = BlastMetadata;
        return Engine::Members<&Own::id, &Own::name, &Own::picks, &Own::tickets, &Own::cycle,
                               Engine::As("segment_id", &Own::segmentId),
                               Engine::As("current_board", &Own::currentBoard), &Own::scheduling,
                               &Own::boards>();
    }
};

struct PlayerDetailsMetadata {
    // These ids have 64 bits, while BlastMetadata::id, BoardMetadata::id and the argument of
    // GetPlayerDetails are plain ints. Compare them in the wider type.
    std::int64_t blastId = 0, boardId = 0;
    // Plain copies: no code here links them to the picks, tickets and cycle of a BlastMetadata
    // fetched earlier, so the two can differ.
    int boardNumber = 0, cycle = 0, picks = 0, tickets = 0;
    bool entered = false;
    std::vector<SymbolMetadata> symbolsFlipped;

    static auto Fields() {
        using Own = PlayerDetailsMetadata;
        return Engine::Members<Engine::As("blast_id", &Own::blastId), Engine::As("board_id", &Own::boardId),
                               Engine::As("board_number", &Own::boardNumber), &Own::cycle, &Own::picks,
                               &Own::tickets, &Own::entered,
                               Engine::As("symbols_flipped", &Own::symbolsFlipped)>();
    }
};

struct BlastOptions {
    std::string apiUrl;
};

// Fetches the player's blasts and how far they are, and tells what happens on their screens, which are the
// game's.
class BlastModule final : public ILiveopsModule {
public:
    // The answer comes later and may be an error, so callers wait for the task and then check the
    // Result before using the value.
    template <class T>
    using Answer = Engine::Task<Engine::Result<T>>;

    BlastModule(LiveopsContextPtr context, const BlastOptions& options);

    // LiveOpsSDK::Initialize sends this name along with the time that the module took, so changing
    // it changes what is reported.
    std::string_view ModuleName() const override { return "Blast"; }

    Answer<std::vector<BlastMetadata>> GetBlasts();
    // Whoever has asked for them.
    Engine::Event<const std::vector<BlastMetadata>&> OnBlastsUpdated;
    Answer<PlayerDetailsMetadata> GetPlayerDetails(int blastId) const;

    // "show" or "flip_symbol", and how that went: "requested", "success", "failure" or "dismiss". A symbol
    // that was flipped is named, and so is what went wrong.
    struct Happening {
        std::string what, outcome;
        int blastId = 0, boardId = 0;
        // Optional, so that a report without a symbol can be told from one about the symbol with
        // index 0.
        std::optional<int> symbolIndex{};
        std::string errorType{}, errorMessage{};
    };
    void Report(const Happening& happening) const;

private:
    // Static: it works on what it is handed and needs no module to be alive.
    static void TellEach(const AnalyticsWrapper& analytics, const std::vector<BlastMetadata>& blasts,
                         const std::string& traceId);

    // Declared before `service`, and so constructed first and destroyed last, whatever order a
    // constructor writes them in.
    const LiveopsContextPtr context;
    const LiveopsService service;
};

}  // namespace VUV::Liveops::Blast
