/*
 * Turns an answer from the clan services into null when it went well, or into a ClanError of a
 * fitting kind. JudgeClanAnswer and JudgeRecommendation are the two ways in, one for each
 * ServiceClient of ClansCenter. Both settle success first, then ask CommonError, and look closer
 * when that returns null: one at the words of the refusal, the other at the status code.
 */
#include <algorithm>

#include "engine/core/EnumNames.h"
#include "engine/core/Text.h"
#include "platform/clans/ClanAnswers.h"
#include "platform/core/JsonText.h"

namespace Vuderaz::Platform::Clans {
namespace {

using enum ClanErrorType;

// The defaults stand when the body can't be read, so such an answer counts as refused, for an
// unknown reason.
struct Refusal {
    bool success = false;
    std::string reason = "Unknown reason", description = "Unknown reason";
    static auto Fields() {
        return Engine::Members<&Refusal::success, &Refusal::reason, &Refusal::description>();
    }
};

// The service explains itself in words alone. The first that fits counts.
constexpr struct {
    std::string_view phrase;
    ClanErrorType error;
    // Any when 0.
    int status = 0;
} phrases[] = {
    {"a search term was not provided to find a clan", InvalidInputData},
    {"doesn't own clan", Forbidden},
    {"game was not found", AppNotFound},
    {"player was not found", UserNotFound},
    {"clan was not found", ClanNotFound},
    {"membership was not found", MembershipNotFound},
    {"reached max clans", MaxClansReached},
    {"reached max members", MaxMembersReached},
    {"text index required", AppNotFound, 500},
    {"cannot delete membership for player", Forbidden},
    {"cannot promote member that is already level", MaxLevelReached},
    {"cannot demote member that is already level", MinLevelReached},
    {"cannot deny membership that was already approved or denied", AlreadyProcessed},
    {"cannot approve membership that was already approved or denied", AlreadyProcessed},
    {"cannot deny membership for player", Forbidden},
    {"cannot approve membership for player", Forbidden},
};

// The text is lowered before the search, so the phrases must be in lower case to match. "Clan was
// not found" gives ClanNotFound; "text index required" gives AppNotFound with status 500, but
// ServerError with 503.
ClanErrorType ErrorBehind(const std::string& reason, int status) {
    const std::string text = Engine::ToLower(reason);
    const auto found = std::ranges::find_if(phrases, [&](const auto& known) {
        return text.find(known.phrase) != text.npos && (known.status == 0 || known.status == status);
    });
    return found == std::end(phrases) ? ServerError : found->error;
}

Refusal RefusalIn(const PlatformAnswer& answer) {
    const Result<Refusal> read = FromJson<Refusal>(answer.rawData);
    return read ? *read : Refusal();
}

// What both services have in common; none for a failure that needs a closer look.
Exception CommonError(const PlatformAnswer& answer) {
    // An answer without an error still gets here when its body doesn't report success.
    if (!answer.error)
        return Engine::MakeError<ClanError>(ServerError, "An unknown error happened when making a request");
    if (answer.statusCode == 401)
        return Engine::MakeError<ClanError>(Forbidden, "Unauthorized request to Clans service");
    if (answer.deserializationException)
        return Engine::MakeError<ClanError>(ServerError,
                                            "Deserialization exception for request to Clans service");
    // A 400 ends here, so its words never reach the phrases; the reason is handed on as it came.
    if (answer.statusCode == 400)
        return Engine::MakeError<ClanError>(InvalidInputData, RefusalIn(answer).reason);
    return nullptr;
}

}  // namespace

// The base is built first and copies reason; after that it may be moved into the member.
ClanError::ClanError(ClanErrorType error, std::string reason)
    : std::runtime_error(std::string(Engine::NameOf(error)) + ": " + reason),
      error(error),
      reason(std::move(reason)) {}

Exception JudgeClanAnswer(const PlatformAnswer& answer) {
    const Refusal refusal = RefusalIn(answer);
    if (refusal.success && !answer.error) return nullptr;
    if (Exception common = CommonError(answer)) return common;
    return Engine::MakeError<ClanError>(ErrorBehind(refusal.reason, answer.statusCode), refusal.reason);
}

Exception JudgeRecommendation(const PlatformAnswer& answer) {
    // Unlike in JudgeClanAnswer, the status alone decides on success here, and the body has no
    // say.
    if (answer.statusCode == 200) return nullptr;
    if (Exception common = CommonError(answer)) return common;
    return Engine::MakeError<ClanError>(answer.statusCode == 404 ? AppNotFound : ServerError,
                                        RefusalIn(answer).description);
}

}  // namespace Vuderaz::Platform::Clans
