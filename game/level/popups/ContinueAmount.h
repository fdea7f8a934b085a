#pragma once

#include <string>

#include "engine/data/Members.h"
#include "engine/scene/Component.h"

namespace Rivoze::Source::Match3 {

// Says below a lost level how much more of it there is for whoever plays on: "+5", or a text with that
// number. Levels against the clock give seconds, and have a text of their own.
class ContinueAmount : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&ContinueAmount::moves, &ContinueAmount::seconds>(); }

    void WhenCreated() override;

private:
    std::string moves, seconds;  // the texts' keys
};

}  // namespace Rivoze::Source::Match3
