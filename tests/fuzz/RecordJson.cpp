#include <cstddef>
#include <cstdint>
#include <cstdlib>

#include "engine/data/ReadData.h"

// Named, since clang spells the members of what has no name otherwise.
namespace Fuzz {

enum class Fruit { Pear, Apple = 5, Fig = -1 };

struct Basket {
    static auto Fields() {
        return Engine::Members<&Basket::fruit, &Basket::count, &Basket::weight, &Basket::label,
                               &Basket::inner, &Basket::shares, &Basket::notes>();
    }
    Fruit fruit = Fruit::Pear;
    std::uint8_t count = 0;
    float weight = 0;
    std::optional<std::string> label;
    std::vector<Basket> inner;
    Engine::OrderedMap<std::string, std::int64_t> shares;
    Engine::Json notes;
};

}  // namespace Fuzz

// Whatever can be read as a record can be written and reads back the same.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    using namespace Engine;
    using Fuzz::Basket;
    const auto write = [](const Basket& basket) {
        return WriteJson(DataWriter(DataWriter::Enums::AsNames).Write(basket));
    };
    std::string first;
    try {
        first = write(ReadAs<Basket>(ParseJson({reinterpret_cast<const char*>(data), size})));
    } catch (const DataError&) {
        return 0;
    }
    if (write(ReadAs<Basket>(ParseJson(first))) != first) std::abort();
    return 0;
}
