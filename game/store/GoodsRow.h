#pragma once

#include "engine/scene/Templates.h"
#include "game/park/gains/RewardCard.h"
#include "game/store/StoreProduct.h"

namespace Game {

// What a product brings, side by side. Where it brings nothing of the kind, the row takes no room.
class GoodsRow : public Engine::Component {
public:
    enum class Goods { All, Currencies, Items };

    static auto Fields() {
        return Engine::Members<&GoodsRow::shows, &GoodsRow::card, &GoodsRow::areHeaped,
                               Engine::Optional(&GoodsRow::frame)>();
    }

    // Once.
    void Fill(const StoreProduct& product);

private:
    Goods shows = Goods::All;
    Engine::Template<RewardCard> card;
    // Tickets and coins lie in a heap that is as large as the product.
    bool areHeaped = true;
    // What goes with the row when there is nothing in it; alone, the row does.
    Engine::Handle<Engine::SceneObject> frame;
};

}  // namespace Game
