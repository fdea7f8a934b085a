/*
 * Reads offers, products and deliveries so that a JSON null gives an entry marked isNull, with its
 * other fields left untouched.
 */
#include "liveops/sdk/offers/Offer.h"

#include <nlohmann/json.hpp>

#include "engine/data/DataReader.h"

namespace VUV::Liveops::Offers {
namespace {

template <class Entry>
void ReadUnlessNull(const Engine::Json& json, Entry& entry) {
    // Written both ways, so an entry read again doesn't keep an old mark.
    entry.isNull = json.is_null();
    if (!entry.isNull) Engine::DataReader().ReadFields(json, entry);
}

}  // namespace

void ReadFrom(const Engine::Json& json, Offer& offer) { ReadUnlessNull(json, offer); }
void ReadFrom(const Engine::Json& json, Product& product) { ReadUnlessNull(json, product); }
void ReadFrom(const Engine::Json& json, Delivery& delivery) { ReadUnlessNull(json, delivery); }

}  // namespace VUV::Liveops::Offers
