/*
 * Turns reports into the JSON that is sent. Report::Model writes what the three kinds share and
 * asks the virtual Category for the part that each kind keeps in its own enum. Clan and chat
 * reports start from that model and add their own members, while a player's report is sent as the
 * base has it. The kind itself, Type(), isn't in the model.
 */
#include "game/support/SupportReport.h"

#include <nlohmann/json.hpp>

#include "engine/core/DateText.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Text.h"

namespace Rivoze::Support {
namespace {

using Engine::Json;

std::string TimeText(Engine::DateTime time) { return Engine::FormatDate(time, "yyyy-MM-ddTHH:mm:ss.fffzzz"); }

// The text sent is made from the enumerator's name: HATE_SPEECH becomes "hate_speech". Renaming an
// enumerator therefore changes what the service receives.
template <class E>
std::string InSmallLetters(E category) {
    return Engine::ToLower(Engine::NameOf(category));
}

}  // namespace

Json Report::Model() const {
    // Lists of pairs that begin with a text become JSON objects. A single element of another shape
    // would turn its list into an array.
    return {{"claimant", {{"support_id", claimantId}, {"name", claimantName}}},
            {"defendant", {{"support_id", defendantId}, {"name", defendantName}}},
            {"report_details",
             {{"report_id", id},
              {"category", Category()},
              {"reason", reason},
              {"reported_at", TimeText(reportedAt)}}}};
}

std::string PlayerReport::Category() const { return InSmallLetters(category); }

std::string ClanReport::Category() const { return InSmallLetters(category); }

Json ClanReport::Model() const {
    Json model = Report::Model();
    // The base has already made "defendant" an object, so this adds to it and leaves the id and
    // name there.
    model["defendant"]["description"] = defendantDescription;
    return model;
}

std::string ChatReport::Category() const { return InSmallLetters(category); }

Json ChatReport::Model() const {
    Json model = Report::Model();
    // The message gets an object of its own beside the shared ones, with its time in the same
    // format as the report's.
    model["comment"] = {
        {"message_id", messageId}, {"message_text", messageText}, {"posted_at", TimeText(messagePostedAt)}};
    return model;
}

}  // namespace Rivoze::Support
