#pragma once

#include <functional>
#include <optional>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/store/StoreProduct.h"

namespace Game {

// Something that can be bought: what it brings and what it costs. Rows of goods may lie anywhere in it.
class ProductCard : public Engine::Component {
public:
    static auto Fields() {
        using Engine::Optional;
        using Self = ProductCard;
        return Engine::Members<Optional(&Self::title), Optional(&Self::picture), Optional(&Self::price),
                               Optional(&Self::currency), Optional(&Self::tag)>();
    }
    static auto Operations() { return Engine::Members<&ProductCard::PurchaseProduct>(); }

    // Its looks are a template of that folder, which has the name of the product's kind.
    static ProductCard& Make(const std::string& folder, const StoreProduct& product,
                             Engine::SceneObject& place);

    void Show(StoreProduct newProduct);
    void ShowTag() { tag->SetActive(true); }
    const StoreProduct& Product() const { return *product; }

    void PurchaseProduct() { onPurchase(*this); }
    std::function<void(ProductCard&)> onPurchase;

private:
    void ShowPrice();

    Engine::Handle<Engine::Label> title, price;
    Engine::Handle<Engine::Image> picture;
    // Beside the price, of what is paid where that isn't money.
    Engine::Handle<Engine::Image> currency;
    Engine::Handle<Engine::SceneObject> tag;  // "Best value"
    std::optional<StoreProduct> product;
};

}  // namespace Game
