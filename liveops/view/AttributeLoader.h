#pragma once

#include <any>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/core/OrderedMap.h"

namespace VUV::Liveops::DynamicRenderer {

// Texts that a template calls by name: a label that says "price" shows what the offer costs.
class IAttributeLoader {
public:
    using Value = std::function<std::string()>;

    virtual ~IAttributeLoader() = default;
    virtual bool Exists(std::string_view attributeName) const = 0;
    // The name itself when nobody knows it.
    virtual std::string GetValue(const std::string& attributeName) const = 0;
    // Throws std::invalid_argument for a name that is taken.
    virtual void RegisterAttribute(const std::string& attributeName, Value value) = 0;
};

// Names that every offer knows. Each is asked about the offer that shows it.
class GlobalAttributeLoader {
public:
    using Value = std::function<std::string(const std::any& context)>;

    static GlobalAttributeLoader& Instance();

    bool Exists(std::string_view attributeName) const { return attributes.contains(attributeName); }
    // Empty when nobody knows the name.
    std::string GetValue(const std::any& context, std::string_view attributeName) const;
    // A later one takes the place of an earlier one.
    void RegisterAttribute(const std::string& attributeName, Value value);
    // Back to a fresh process, for tests.
    void Reset() { attributes.clear(); }

private:
    std::map<std::string, Value, std::less<>> attributes;
};

// The names of one offer, and after them those that all offers know.
class AttributeLoader final : public IAttributeLoader {
public:
    explicit AttributeLoader(std::any context = {},
                             const Engine::OrderedMap<std::string, std::string>& attributes = {});

    bool Exists(std::string_view attributeName) const override;
    std::string GetValue(const std::string& attributeName) const override;
    void RegisterAttribute(const std::string& attributeName, Value value) override;

private:
    std::any context;
    std::map<std::string, Value, std::less<>> attributes;
};

}  // namespace VUV::Liveops::DynamicRenderer
