/*
 * Turns error types into the words that analytics gets, by splitting the enumerator's name at its
 * capitals. Spin errors are joined with underscores and purchase errors with hyphens, apart from a
 * few fixed words.
 */
#include "liveops/sdk/wheels/WheelErrors.h"

#include "engine/core/EnumNames.h"

namespace VUV::Liveops::Wheel {
namespace {

// "NoTicketAvailable" is told as "no_ticket_available", or with other signs between the words.
std::string Told(std::string_view name, char between) {
    std::string text;
    for (std::size_t i = 0; i < name.size(); ++i) {
        const bool isLarge = name[i] >= 'A' && name[i] <= 'Z';
        const bool begins = isLarge && i > 0 && !(name[i - 1] >= 'A' && name[i - 1] <= 'Z');
        // Ends a run of capitals before its last letter, if a small one follows: "IAPCancel"
        // splits at the C and gives "iap-cancel".
        const bool endsShort = isLarge && i > 1 && i + 1 < name.size() && name[i + 1] >= 'a';
        if (begins || endsShort) text += between;
        text += isLarge ? static_cast<char>(name[i] + 'a' - 'A') : name[i];
    }
    return text;
}

}  // namespace

std::string Told(WheelSpinErrorType type) {
    // By the general rule, InvalidWheelId would be "invalid_wheel_id".
    return type == WheelSpinErrorType::Other            ? "error"
           : type == WheelSpinErrorType::InvalidWheelId ? "invalid_id"
                                                        : Told(Engine::NameOf(type), '_');
}

std::string Told(WheelPurchaseErrorType type) {
    // The same word that UndefinedError gets, so analytics can't tell these two apart.
    return type == WheelPurchaseErrorType::NoVisibleWheel ? "undefined-error"
                                                          : Told(Engine::NameOf(type), '-');
}

}  // namespace VUV::Liveops::Wheel
