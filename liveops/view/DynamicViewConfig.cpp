/*
 * Reads the lengths that a template gives as text, and gathers the assets that its objects need.
 * Percentages stay relative, while lengths in view units are settled against the viewport. The
 * search for assets goes through the object tree depth first, with one set of known keys for all
 * levels.
 */
#include "liveops/view/DynamicViewConfig.h"

#include <unordered_set>

#include "liveops/html/css/CssLength.h"

namespace VUV::Liveops::DynamicRenderer {
namespace {

using Core::AssetLoader::AssetKeyType;
using Core::AssetLoader::AssetType;
using HtmlParser::CssLength;
using HtmlParser::CssUnit;

float Share(std::string_view text) {
    const CssLength length(text);
    // A bare "0" passes although it has no percent sign. Other texts that aren't percentages, such
    // as "10vh", give -1.
    return length.IsPercentage() || text == "0" ? static_cast<float>(length.Number()) : -1;
}

AssetKeyType AssetOf(const ImageConfig& image) { return {image.location, AssetType::Sprite}; }
// Timers come here too, since TimerConfig derives from LabelConfig, so their fonts are gathered as
// well.
AssetKeyType AssetOf(const LabelConfig& label) { return {label.font.family, AssetType::Font}; }
AssetKeyType AssetOf(const ButtonConfig&) { return {}; }
AssetKeyType AssetOf(const VideoConfig&) { return {}; }

void AddAssets(const std::vector<ObjectConfig>& objects, std::vector<AssetKeyType>& assets,
               std::unordered_set<std::string>& known) {
    for (const ObjectConfig& object : objects) {
        for (const ComponentConfig& component : object.components) {
            AssetKeyType asset = std::visit([](const auto& each) { return AssetOf(each); }, component);
            // An empty key means that there is nothing to load. The insert succeeds only for a new
            // key, so a repeated one keeps its first place.
            if (!asset.key.empty() && known.insert(asset.key).second) assets.push_back(std::move(asset));
        }
        AddAssets(object.objects, assets, known);
    }
}

}  // namespace

float PositionConfig::X() const { return Share(x); }
float PositionConfig::Y() const { return Share(y); }

SizeLength ParseSize(std::string_view text, const Viewport& viewport) {
    const CssLength length(text);
    const auto number = static_cast<float>(length.Number());
    if (length.IsPercentage()) return {SizeLength::Type::Percentage, number};
    if (length.HasError()) return {};
    // With a viewport 900 high, "20vh" becomes 20 / 100 * 900 = 180. Units other than these two
    // end in the default length of -1.
    if (length.Unit() == CssUnit::ViewHeight)
        return {SizeLength::Type::Fixed, number / 100 * viewport.height};
    if (length.Unit() == CssUnit::ViewWidth) return {SizeLength::Type::Fixed, number / 100 * viewport.width};
    return {};
}

std::vector<AssetKeyType> DynamicViewConfig::GetRequiredAssets() const {
    std::vector<AssetKeyType> assets;
    std::unordered_set<std::string> known;
    AddAssets(objects, assets, known);
    return assets;
}

}  // namespace VUV::Liveops::DynamicRenderer
