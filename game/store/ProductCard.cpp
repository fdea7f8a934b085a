#include "game/store/ProductCard.h"

#include "engine/core/EnumNames.h"
#include "engine/scene/Templates.h"
#include "engine/ui/AnimatedButton.h"
#include "game/store/GoodsRow.h"
#include "game/utils/NumberLocalizationExtensions.h"
#include "rules/Goods.h"

namespace Game {

using Rivoze::Global::Scripts::Utils::NumberLocalizationExtensions;

ProductCard& ProductCard::Make(const std::string& folder, const StoreProduct& product,
                               Engine::SceneObject& place) {
    const Engine::Template<ProductCard> looks(folder + '/' + std::string(Engine::NameOf(product.type)));
    ProductCard& card = looks.Make(&place);
    card.Show(product);
    // So that driven games can choose.
    card.Object().GetInChildren<Engine::AnimatedButton>(true)->Object().SetName("buy-" + product.sold.id);
    return card;
}

void ProductCard::Show(StoreProduct newProduct) {
    product = std::move(newProduct);
    if (title) title->SetText(product->title);
    if (picture) {
        const bool isHeap = product->picture.Empty() && !product->currencies.empty();
        picture->SetSprite(isHeap ? product->PictureOf(product->currencies.front()) : product->picture);
    }
    if (price) {
        price->SetText(product->cost
                           ? NumberLocalizationExtensions::LocalizeIntegralNoDecimals(product->cost->amount)
                           : product->price);
    }
    if (currency) {
        currency->Object().SetActive(product->cost.has_value());
        if (product->cost) currency->SetSprite(Rules::KindOf(product->cost->kind).picture);
    }
    // Those of a card within this one are its own.
    for (GoodsRow* row : Object().GetAllInChildren<GoodsRow>(true)) {
        if (row->Object().GetInParents<ProductCard>() == this) row->Fill(*product);
    }
}

}  // namespace Game
