/*
 * Names three news routes of one shape, Empty in and NewsFeed out, so Ack's message can't say
 * which items are meant.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class NewsFeed;
}

namespace Rivoze::Server::Routes {

struct NewsRoutes {
    static constexpr Route<Empty, protos::NewsFeed> GetNewsFeed{"news.getNewsFeed"};
    static constexpr Route<Empty, protos::NewsFeed> GetNonAckNewsFeed{"news.getNonAckNewsFeed"};
    static constexpr Route<Empty, protos::NewsFeed> Ack{"news.ack"};
};

}  // namespace Rivoze::Server::Routes
