#include <gtest/gtest.h>

#include "platform/analytics/MessageEvent.h"
#include "protocol/catalog/dynamicoffers/offer_displayed.pb.h"
#include "protocol/catalog/modules/store/purchase_info.pb.h"

namespace Vuderaz::Platform::Analytics {
namespace {

TEST(MessageEventTest, FieldsBecomeParametersUnlessTheySayNothing) {
    ::catalog::modules::store::PurchaseInfo purchase;
    EXPECT_EQ(ParametersOf(purchase), TextMap());

    purchase.set_sku_reference_price(4.99);
    purchase.set_product_id("starter \"pack\"");
    auto& content = *purchase.mutable_content();
    auto& coins = *content.add_currencies();
    coins.set_currency_type("coins");
    coins.set_amount(500);
    content.add_currencies()->set_currency_type("gems");
    content.add_items()->set_item_id("hammer");
    purchase.mutable_currency_cost();
    EXPECT_EQ(ParametersOf(purchase),
              (TextMap{{"product_id", "starter \"pack\""},
                       {"content", R"({"currencies":[{"currency_type":"coins","amount":500},)"
                                   R"({"currency_type":"gems"}],"items":[{"item_id":"hammer"}]})"},
                       {"currency_cost", "{}"},
                       {"sku_reference_price", "4.99"}}));

    for (const auto& [price, text] : {std::pair(100'000.0, "100000"), std::pair(1.0, "1")}) {
        purchase.set_sku_reference_price(price);
        EXPECT_EQ(*ParametersOf(purchase).Find("sku_reference_price"), text);
    }
}

}  // namespace
}  // namespace Vuderaz::Platform::Analytics
