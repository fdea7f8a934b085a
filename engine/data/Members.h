#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <string>
#include <string_view>
#include <tuple>

namespace Engine {

// Some who read JSON want all members' names in small letters: PlayerId is "player_id", IDValue "i_d_value".
enum class MemberNames { AsListed, SnakeCase };
std::string ToSnakeCase(std::string_view name);

// A class lists its members that data may name, once:
//
//     static auto Fields() { return Members<&Crate::health, &Crate::color>(); }
//
// The names come from the code itself. Where a file spells one differently: `As("Width", &Level::width)`.
// A derived class adds to its base's list: `Base::Fields() + Members<...>()`.
template <std::size_t length, class Member>
struct As {
    std::array<char, length> text{};
    Member member;

    constexpr As(const char (&name)[length], Member member) : member(member) {
        std::copy_n(name, length, text.begin());
    }
    constexpr std::string_view Name() const { return {text.data(), length - 1}; }
};

// A field that data may leave out: `Members<&Crate::health, Optional(&Crate::lid)>()`. One that points
// elsewhere is needed otherwise, and the check of the content names it where it is missing.
template <class Member>
struct Optional {
    Member member;

    explicit constexpr Optional(Member member) : member(member) {}
};

namespace Detail {

template <auto member>
constexpr std::string_view SpelledMember() {
    // "... member = &Engine::Crate::health]", with the arguments behind an operation's name.
    constexpr std::string_view text = __PRETTY_FUNCTION__;
    std::string_view path = text.substr(text.find('&', text.find("member = ")) + 1);
    // Some compilers spell an unnamed namespace with brackets of its own.
    constexpr std::string_view unnamed = "(anonymous namespace)::";
    if (const std::size_t at = path.rfind(unnamed); at != path.npos) path.remove_prefix(at + unnamed.size());
    path = path.substr(0, path.find_first_of("];("));
    return path.substr(path.rfind(':') + 1);
}

template <auto member>
struct NamedMember {
    static constexpr std::string_view name = SpelledMember<member>();
    static_assert(!name.empty(), "This compiler spells members in another way");
    static constexpr auto pointer = member;
    static constexpr bool isOptional = false;
};
template <std::size_t length, class Member, As<length, Member> as>
struct NamedMember<as> {
    static constexpr std::string_view name = as.Name();
    static constexpr auto pointer = as.member;
    static constexpr bool isOptional = false;
};
template <class Member, Optional<Member> optional>
struct NamedMember<optional> : NamedMember<optional.member> {
    static constexpr bool isOptional = true;
};

}  // namespace Detail

template <auto... members>
struct Members {
    // Calls `visit(name, pointer)` for each, in the order listed.
    template <class Visit>
    static constexpr void ForEach(Visit&& visit) {
        (visit(Detail::NamedMember<members>::name, Detail::NamedMember<members>::pointer), ...);
    }

    // Only those that data may not leave out.
    template <class Visit>
    static constexpr void ForEachNeeded(Visit&& visit) {
        [[maybe_unused]] const auto visitNeeded = [&]<class Named>(Named) {
            if constexpr (!Named::isOptional) visit(Named::name, Named::pointer);
        };
        (visitNeeded(Detail::NamedMember<members>()), ...);
    }

    template <auto... more>
    constexpr auto operator+(Members<more...>) const {
        return Members<members..., more...>();
    }
};

template <class T>
concept HasFields = requires {
    T::Fields();
};

template <class T>
concept HasOperations = requires {
    T::Operations();
};

}  // namespace Engine
