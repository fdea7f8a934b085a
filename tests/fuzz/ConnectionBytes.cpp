#include <cstddef>
#include <cstdint>
#include <cstdlib>

#include "protocol/JsonSerializer.h"
#include "protocol/connection/Frame.h"
#include "protocol/connection/Handshake.h"

// Whatever comes over a connection is the same frames, at once or byte by byte, and writes back as it came.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    using namespace Brannock;
    const std::string_view bytes(reinterpret_cast<const char*>(data), size);
    FrameReader whole(longestFromGame), slow(longestFromGame);
    whole.Add(bytes);
    std::size_t given = 0;
    while (true) {
        const auto frame = whole.Next();
        auto again = slow.Next();
        while (again && !*again && given < size) {
            slow.Add(bytes.substr(given++, 1));
            again = slow.Next();
        }
        if (frame.IsSuccessful() != again.IsSuccessful()) std::abort();
        if (!frame || !*frame) return 0;
        if (*frame != *again || !bytes.substr(0, given).ends_with(ToBytes(**frame))) std::abort();
        if ((*frame)->kind == FrameKind::Handshake && JsonSerializer().Decode<Handshake>((*frame)->body))
            continue;
    }
}
