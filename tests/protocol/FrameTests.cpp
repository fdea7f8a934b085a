#include "protocol/connection/Frame.h"

#include <gtest/gtest.h>

#include <vector>

#include "protocol/JsonSerializer.h"
#include "protocol/connection/Handshake.h"

using namespace Brannock;
using namespace std::literals;

TEST(Frames, ArriveWholeHoweverTheyWereCut) {
    const std::vector<Frame> sent{{FrameKind::Request, 0x01020304, "metagame.match3.start", "\0\xff body"s},
                                  {FrameKind::Heartbeat},
                                  {FrameKind::Answer, 0xffffffff, "", std::string(5000, 'x')},
                                  {FrameKind::Push, 0, std::string(255, 'n'), ""}};
    std::string bytes;
    for (const Frame& frame : sent) bytes += ToBytes(frame);
    for (const std::size_t piece : {1UL, 3UL, 4096UL, bytes.size()}) {
        FrameReader reader(longestFromGame);
        std::vector<Frame> received;
        for (std::size_t at = 0; at < bytes.size(); at += piece) {
            reader.Add(std::string_view(bytes).substr(at, piece));
            for (auto next = reader.Next(); *next; next = reader.Next()) received.push_back(**next);
        }
        EXPECT_EQ(received, sent) << "in pieces of " << piece;
    }
}

TEST(Frames, TellABrokenPeer) {
    const std::string_view broken[]{
        "\0\0\0\5\2aaaa"sv,    // shorter than any
        "\0\0\1\0"sv,          // longer than this reader takes, before it has come
        "\0\0\0\6\0aaaa\0"sv,  // of no kind
        "\0\0\0\6\x0c"
        "aaaa\0"sv,             // of no kind either
        "\0\0\0\7\2aaaa\2n"sv,  // a name that goes on behind the end
    };
    for (const std::string_view bytes : broken) {
        FrameReader reader(100);
        reader.Add(bytes);
        EXPECT_FALSE(reader.Next());
        reader.Add(ToBytes({}));
        EXPECT_FALSE(reader.Next()) << "It can't be trusted again";
    }
    EXPECT_THROW(ToBytes({FrameKind::Request, 1, std::string(256, 'n')}), std::length_error);
}

TEST(Frames, HandshakesComeFromNewerGamesToo) {
    Handshake handshake;
    handshake.accountID = "ann";
    const JsonSerializer json(JsonSerializer::UnknownMembers::Ignored);
    std::string text = json.Encode(handshake);
    text.insert(1, R"("isNew":true,)");
    EXPECT_EQ(*json.Decode<Handshake>(text), handshake);
}
