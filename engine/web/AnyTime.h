#pragma once

#include <curl/curl.h>

namespace Engine {

// For servers on this machine, and for those that the game is led to. Whoever runs them has handed out the
// certificate that vouches for them, perhaps years ago, and some devices don't know the time.
void TrustAtAnyTime(CURL* connection);

}  // namespace Engine
