#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game {

// A kind of prize that was won at the machine, and how much of it.
class UIPrizeItem : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&UIPrizeItem::prizeImage, &UIPrizeItem::prizeAmount>(); }

    void SetPrizeAmount(Engine::Name picture, const std::string& amount);

private:
    Engine::Handle<Engine::Image> prizeImage;
    Engine::Handle<Engine::Label> prizeAmount;
};

}  // namespace Game
