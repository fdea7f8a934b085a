#include "game/store/ProductCard.h"

#include "engine/core/EnumNames.h"
#include "engine/scene/Templates.h"
#include "engine/ui/AnimatedButton.h"
#include "game/store/GoodsRow.h"
#include "game/ui/NumberText.h"
#include "rules/Goods.h"

namespace Game {

ProductCard& ProductCard::Make(const std::string& folder, const StoreProduct& product,
                               Engine::SceneObject& place) {
    const Engine::Template<ProductCard> looks(folder + '/' + std::string(Engine::NameOf(product.type)));
    ProductCard& card = looks.Make(&place);
    card.Show(product);
    return card;
}

void ProductCard::Show(StoreProduct newProduct) {
    product = std::move(newProduct);
    if (title) title->SetText(product->title);
    if (picture) {
        const bool isHeap = product->picture.Empty() && !product->currencies.empty();
        picture->SetSprite(isHeap ? product->PictureOf(product->currencies.front()) : product->picture);
    }
    if (price) ShowPrice();
    // Those of a card within this one are its own.
    for (GoodsRow* row : Object().GetAllInChildren<GoodsRow>(true)) {
        if (row->Object().GetInParents<ProductCard>() == this) row->Fill(*product);
    }
}

void ProductCard::ShowPrice() {
    const std::optional<Gain>& cost = product->cost;
    price->SetText(cost ? NumberText(cost->amount) : product->price);
    if (currency) currency->Object().SetActive(cost.has_value());
    if (currency && cost) currency->SetSprite(Rules::KindOf(cost->kind).picture);
    // So that driven games can choose.
    price->Object().GetInParents<Engine::AnimatedButton>()->Object().SetName("buy-" + product->sold.id);
}

}  // namespace Game
