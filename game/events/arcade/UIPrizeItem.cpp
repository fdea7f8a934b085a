#include "game/events/arcade/UIPrizeItem.h"

#include "engine/core/Format.h"
#include "engine/text/TextStyles.h"

namespace Game {

void UIPrizeItem::SetPrizeAmount(Engine::Name picture, int amount) {
    prizeImage->SetSprite(picture);
    prizeAmount->SetText(Engine::FormatFor(Engine::TextStyles::Current().language, "{0:N0}", amount));
}

}  // namespace Game
