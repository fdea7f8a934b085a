#pragma once

#include <string>
#include <vector>

#include "engine/core/Journal.h"
#include "engine/data/ReadData.h"

namespace Engine {

// A list that somebody else has written, be it a server or another player. An entry that can't be read is
// told in the log and left out, and costs none of the others.
template <class T>
struct TolerantList : std::vector<T> {
    using std::vector<T>::vector;
};

template <class T>
void ReadFrom(const Json& json, TolerantList<T>& list) {
    DataReader::Expect(json.is_array(), "a list belongs here");
    list.clear();
    for (const Json& entry : json) {
        try {
            list.push_back(ReadAs<T>(entry));
        } catch (const DataError& error) {
            LogWarning("Entry " + std::to_string(&entry - &json[0]) +
                       " of a list is left out: " + error.what());
        }
    }
}

template <class T>
Json WriteTo(const TolerantList<T>& list) {
    return DataWriter().Write(static_cast<const std::vector<T>&>(list));
}

}  // namespace Engine
