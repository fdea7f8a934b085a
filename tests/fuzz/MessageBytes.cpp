#include <cstddef>
#include <cstdint>
#include <cstdlib>

#include "protocol/Messages.h"
#include "protocol/startup.pb.h"

// Whatever can be read as a message can be written and read again.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    protos::StartupResponse read, again;
    if (!Protocol::Decode({reinterpret_cast<const char*>(data), size}, read)) return 0;
    if (!Protocol::Decode(Protocol::Encode(read), again) || !Protocol::Equal(read, again)) std::abort();
    Protocol::ToJson(read);
    return 0;
}
