#pragma once

#include <stdexcept>
#include <string>

namespace VUV::Liveops::Wheel {

// Why a wheel wasn't turned, or no ticket was sold.
enum class WheelSpinErrorType { InvalidWheelId, Other, NoTicketAvailable, InvalidTicket, NoVisibleWheel };
enum class WheelPurchaseErrorType {
    IAPUndefinedError,
    IAPCancel,
    IAPFail,
    IAPPending,
    ConfirmPurchaseError,
    UndefinedError,
    NoVisibleWheel
};

template <class Type>
class WheelError : public std::runtime_error {
public:
    WheelError(Type type, const std::string& message) : std::runtime_error(message), type(type) {}
    Type type;
};
using WheelSpinError = WheelError<WheelSpinErrorType>;
using WheelPurchaseError = WheelError<WheelPurchaseErrorType>;

// As analytics names them: "no_ticket_available".
std::string Told(WheelSpinErrorType type);
std::string Told(WheelPurchaseErrorType type);

}  // namespace VUV::Liveops::Wheel
