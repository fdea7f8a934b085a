/*
 * Asks the service for a player's blasts and for the details of one, and reports to analytics what
 * came back and what happened. The shared context supplies the ids for the requests and the
 * analytics to send to. Answers are read into small wrapper types first, and a callback then takes
 * out the part that the caller wants.
 */
#include "liveops/sdk/blasts/BlastModule.h"

#include <algorithm>

#include "engine/data/TolerantList.h"

namespace VUV::Liveops::Blast {
namespace {

struct BlastsMetadata {
    Engine::TolerantList<BlastMetadata> blasts;
    static auto Fields() { return Engine::Members<&BlastsMetadata::blasts>(); }
};

// The details lie one level down in the answer; this wrapper is only there to reach them.
struct GetPlayerDetailsMetadata {
    PlayerDetailsMetadata playerDetails;
    static auto Fields() {
        return Engine::Members<Engine::As("player_details", &GetPlayerDetailsMetadata::playerDetails)>();
    }
};

}  // namespace

// The argument is moved into the context first, and the service is then made from the member. So
// the context has to stay declared before the service in the class.
BlastModule::BlastModule(LiveopsContextPtr shared, const BlastOptions& options)
    : context(std::move(shared)),
      service(context->At(options.apiUrl)) {}

// The list behind the path has one value for each star, in the same order: game, then player.
BlastModule::Answer<std::vector<BlastMetadata>> BlastModule::GetBlasts() {
    return AskAndTell<BlastsMetadata>(
        context, service, "blast:get_blasts",
        {"GET /api/v1/games/*/players/*/blasts", {context->GameId(), context->PlayerId()}}, {},
        [shared = context, self = Engine::Handle<BlastModule>(this)](
            BlastsMetadata& answer,
            const std::string& traceId) -> Engine::Result<std::vector<BlastMetadata>> {
            // Both this and the update below read the list, so they must come before it is moved
            // into the result.
            TellEach(shared->analytics, answer.blasts, traceId);
            // The module may be gone when the answer arrives. The update is skipped then, but the
            // events and the result don't need it: the callback holds the context itself.
            if (self) self->OnBlastsUpdated(answer.blasts);
            return std::vector<BlastMetadata>(std::move(answer.blasts));
        });
}

// Sends one event for each blast, and none for an empty list.
void BlastModule::TellEach(const AnalyticsWrapper& analytics, const std::vector<BlastMetadata>& blasts,
                           const std::string& traceId) {
    for (const BlastMetadata& blast : blasts) {
        // The current board gives only its id here; its number is looked up among the blast's
        // boards. When it isn't there, the event still goes out, with an empty number.
        const auto board = std::ranges::find(blast.boards, blast.currentBoard.id, &BoardMetadata::id);
        analytics.SendEvent(
            "blast:get_blast_single_success",
            {{"liveops_trace_id", traceId},
             {"blast_id", std::to_string(blast.id)},
             {"cycle", std::to_string(blast.cycle)},
             {"picks", std::to_string(blast.picks)},
             {"tickets", std::to_string(blast.tickets)},
             {"current_board_id", std::to_string(blast.currentBoard.id)},
             {"current_board_number", board != blast.boards.end() ? std::to_string(board->number) : ""},
             {"current_board_entered", blast.currentBoard.entered ? "True" : "False"}});
    }
}

// Its callback uses nothing of the module, so it needs no handle on it as GetBlasts does.
BlastModule::Answer<PlayerDetailsMetadata> BlastModule::GetPlayerDetails(int blastId) const {
    const std::string id = std::to_string(blastId);
    return AskAndTell<GetPlayerDetailsMetadata>(
        context, service, "blast:get_player_details",
        {"GET /api/v1/games/*/player/*/blast/*", {context->GameId(), context->PlayerId(), id}},
        {{"blast_id", id}},
        [](GetPlayerDetailsMetadata& answer, const std::string&) -> Engine::Result<PlayerDetailsMetadata> {
            return std::move(answer.playerDetails);
        });
}

// The event's name is put together from the happening: "a" with the outcome "failure" is sent as
// "blast:a_failure".
void BlastModule::Report(const Happening& happening) const {
    TextMap about{{"blast_id", std::to_string(happening.blastId)},
                  {"board_id", std::to_string(happening.boardId)}};
    // Without a symbol the key is left out, not sent empty.
    if (happening.symbolIndex) about.Set("symbol_index", std::to_string(*happening.symbolIndex));
    // The outcome must be exactly this word; with another one the error texts aren't sent, even if
    // they are filled in.
    if (happening.outcome == "failure") {
        about.Set("error_type", happening.errorType);
        about.Set("error_message", happening.errorMessage);
    }
    context->analytics.SendEvent("blast:" + happening.what + "_" + happening.outcome, std::move(about));
}

}  // namespace VUV::Liveops::Blast
