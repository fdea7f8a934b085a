#pragma once

#include <string>
#include <string_view>

#include "engine/core/Result.h"
#include "engine/data/ReadData.h"

namespace Brannock {

// Turns what isn't a message of the schema into JSON and back: records that list their members, lists, texts.
class JsonSerializer {
public:
    using UnknownMembers = Engine::DataReader::UnknownMembers;

    explicit JsonSerializer(UnknownMembers unknown = UnknownMembers::Refused) : unknown(unknown) {}

    template <class T>
    std::string Encode(const T& value) const {
        return Engine::WriteJson(Engine::DataWriter().Write(value));
    }

    template <class T>
    Engine::Result<T> Decode(std::string_view json) const {
        try {
            return Engine::ReadAs<T>(Engine::ParseJson(json), Engine::DataReader(unknown));
        } catch (const Engine::DataError&) {
            return Engine::CaughtException();
        }
    }

private:
    UnknownMembers unknown;
};

}  // namespace Brannock
