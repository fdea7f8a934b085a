#pragma once

#include <cstdint>
#include <stdexcept>
#include <type_traits>

namespace Engine {

// Counts the lives of one Handled object. A handle remembers which life it was made in.
struct Life {
    std::uint32_t generation = 0;
};

class DeadHandleError : public std::logic_error {
public:
    DeadHandleError() : std::logic_error("The object behind this handle is gone") {}
};

// Something that others refer to without owning it. They hold handles, which read as absent once it is
// destroyed, or once it was given back to its pool, even when it came out again as something else.
class Handled {
public:
    Handled();
    Handled(const Handled&) : Handled() {}
    Handled& operator=(const Handled&) { return *this; }
    virtual ~Handled();

    // Ends every handle given out so far; handles made from now on are alive.
    void RenewHandles() { ++life->generation; }

private:
    template <class T>
    friend class Handle;

    Life* life;
};

template <class T>
class Handle {
public:
    Handle() = default;
    Handle(std::nullptr_t) {}
    Handle(T* object) : object(object) {
        if (!object) return;
        life = static_cast<const Handled*>(object)->life;
        generation = life->generation;
    }
    Handle(T& object) : Handle(&object) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Handle(const Handle<U>& other)
        : object(other.object),
          life(other.life),
          generation(other.generation) {}

    T* Get() const { return life && life->generation == generation ? object : nullptr; }
    explicit operator bool() const { return Get() != nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        T* alive = Get();
        if (!alive) throw DeadHandleError();
        return *alive;
    }

    // Two handles are equal when they name the same object in the same life; all dead ones are alike.
    friend bool operator==(const Handle& a, const Handle& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Handle& a, const T* b) { return a.Get() == b; }

private:
    template <class U>
    friend class Handle;

    T* object = nullptr;
    const Life* life = nullptr;
    std::uint32_t generation = 0;
};

}  // namespace Engine
