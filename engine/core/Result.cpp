#include "engine/core/Result.h"

namespace Engine {
namespace {

// Keeps the original exception alive, since an object of unknown type can't be copied out of the catch.
template <class E>
Exception Hold(std::exception_ptr keeper, const E& caught) {
    auto owner = std::make_shared<std::exception_ptr>(std::move(keeper));
    return {std::move(owner), &caught};
}

}  // namespace

Exception CaughtException() {
    std::exception_ptr keeper = std::current_exception();
    try {
        std::rethrow_exception(keeper);
    } catch (const std::exception& caught) {
        return Hold(keeper, caught);
    } catch (...) {
        return MakeError("An exception of unknown kind");
    }
}

void Detail::ThrowNoValue(const Exception& failure) {
    throw std::logic_error("There is no value, as the operation failed: " + Describe(failure));
}

std::string Describe(const Exception& exception) { return exception ? exception->what() : "unknown error"; }

}  // namespace Engine
