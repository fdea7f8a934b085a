#pragma once

#include <map>

namespace Rivoze::Global::Scripts::Utils {

// How many there are of each; of what was never counted, none. Promised to other programs.
template <class T>
class ObjectCounter {
public:
    void Increment(const T& object) { ++countMap[object]; }
    void Decrement(const T& object) { --countMap[object]; }
    void Set(const T& object, int count) { countMap[object] = count; }
    int Count(const T& object) const {
        const auto entry = countMap.find(object);
        return entry == countMap.end() ? 0 : entry->second;
    }
    void Reset(const T& object) { countMap.erase(object); }
    void ResetAll() { countMap.clear(); }

private:
    std::map<T, int> countMap;
};

}  // namespace Rivoze::Global::Scripts::Utils
