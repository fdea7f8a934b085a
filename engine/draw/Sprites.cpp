#include "engine/draw/Sprites.h"

#include <zlib.h>

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/core/Journal.h"
#include "engine/data/ReadData.h"
#include "engine/draw/Picture.h"
#include "engine/storage/Content.h"
#include "engine/storage/Files.h"

namespace Engine {
namespace {

// One picture as the build lists it.
struct Listed {
    static auto Fields() {
        return Members<&Listed::page, &Listed::at, &Listed::scale, &Listed::size, &Listed::offset,
                       &Listed::pivot, &Listed::slices>();
    }

    std::uint8_t page = 0;
    Rect at;  // in pixels from the page's upper left
    // Pixels on the page for each unit of the picture's size: 50 pixels at a scale of 0.5 fill 100
    // units.
    float scale = 1;
    Vec2 size, offset, pivot{0.5f, 0.5f};
    std::vector<float> slices;  // left, top, right, bottom

    Sprite On(Vec2 pageSize) const {
        Sprite sprite;
        sprite.page = page;
        // In shares of the page, so it holds whatever size the page is.
        sprite.texture = {at.x / pageSize.x, at.y / pageSize.y, at.width / pageSize.x,
                          at.height / pageSize.y};
        sprite.size = size;
        sprite.trimmed = {offset.x, offset.y, at.width / scale, at.height / scale};
        sprite.pivot = pivot;
        // Any other number of slices leaves the borders as they are by default.
        if (slices.size() == 4) {
            sprite.left = slices[0], sprite.top = slices[1];
            sprite.right = slices[2], sprite.bottom = slices[3];
        }
        return sprite;
    }
};

void ExpectWhole(const Sprites::Page& page) {
    const auto file = Content::Current().Find(page.file, {""});
    if (!file) throw DataError("this page is missing", page.file);
    const std::string bytes = ReadWholeFile(*file).value_or("");
    const auto sum = crc32(0, reinterpret_cast<const Bytef*>(bytes.data()), static_cast<uInt>(bytes.size()));
    if (sum != page.sum) throw DataError("this page is damaged", page.file);
}

Sprite StandIn(std::size_t page) {
    Sprite sprite;
    sprite.page = static_cast<std::uint8_t>(page);
    sprite.texture = {0, 0, 1, 1};
    sprite.size = {100, 100};
    sprite.trimmed = {0, 0, 100, 100};
    return sprite;
}

}  // namespace

// Shares count from the bottom up, but the page from the top down, hence 1 - share.y.
Vec2 Sprite::OnPage(Vec2 share) const {
    return {texture.x + share.x * texture.width, texture.y + (1 - share.y) * texture.height};
}

// From and to are shares of the whole picture, while only its trimmed part lies on the page. Each
// edge is therefore turned into a share of that part. With a size of 100 and a trimmed part from
// 20 to 80, cutting from 0.5 to 1 gives low 0.5 and high 1, so 50 to 80 is left, on the right half
// of the texture. Size and pivot stay, so the cut keeps its place in the whole.
Sprite Sprite::Cut(Vec2 from, Vec2 to) const {
    const auto share = [](float at, float start, float length) { return Clamp01((at - start) / length); };
    const Vec2 low{share(from.x * size.x, trimmed.x, trimmed.width),
                   share(from.y * size.y, trimmed.y, trimmed.height)};
    const Vec2 high{share(to.x * size.x, trimmed.x, trimmed.width),
                    share(to.y * size.y, trimmed.y, trimmed.height)};
    const Vec2 left = (high - low) * trimmed.Size(), upperLeft = OnPage({low.x, high.y});
    Sprite cut = *this;
    cut.trimmed = {trimmed.x + low.x * trimmed.width, trimmed.y + low.y * trimmed.height, left.x, left.y};
    cut.texture = {upperLeft.x, upperLeft.y, texture.width * (high.x - low.x),
                   texture.height * (high.y - low.y)};
    return cut;
}

// Holds a folder's pictures open; when the last owner lets go, they are closed.
class Sprites::Bundle {
public:
    Bundle(std::weak_ptr<Sprites*> door, Listing listing)
        : door(std::move(door)),
          listing(std::move(listing)) {}
    // A copy would give the same pages back twice.
    Bundle(const Bundle&) = delete;
    Bundle& operator=(const Bundle&) = delete;
    ~Bundle() {
        // The door is gone once Load has made a new one. The listing's numbers then belong to
        // older pages, and closing them would free those of others.
        if (const auto open = door.lock()) (*open)->Close(listing);
    }

private:
    std::weak_ptr<Sprites*> door;
    Listing listing;
};

// --- Lists of pictures

void Sprites::Load() {
    // Set before reading, as Put would otherwise call Load again without end.
    isLoaded = true;
    // Shuts out the bundles opened before, whose page numbers are about to lose their meaning.
    door = std::make_shared<Sprites*>(this);
    pages.clear();
    freePages.clear();
    expected.clear();
    bundles.clear();
    places.clear();
    reported.clear();
    // Takes up entry 0, so that no real picture gets the number that means none.
    sprites.assign(1, {});
    try {
        Read("");
    } catch (const DataError& error) {
        LogError("No pictures: " + std::string(error.what()));
    }
    // Its page is the empty one added right after. This is also done when reading failed, so Get
    // has something to return.
    sprites[0] = StandIn(pages.size());
    pages.emplace_back();
}

Sprites::Listing Sprites::Read(const std::string& folder) {
    const std::string file = folder + "sprites";
    Listing listing;
    DataReader::Within(file, [&] {
        const std::optional<std::string> text = Content::Current().Text(file);
        if (!text) throw DataError("there is no such file");
        const Json json = ParseJson(*text);
        for (const char* part : {"pages", "pageSizes", "sprites"})
            if (!json.contains(part)) throw DataError("this part is missing", part);
        const DataReader reader;
        std::vector<Vec2> pageSizes;
        std::vector<std::string> files;
        std::vector<std::uint32_t> sums;
        DataReader::Within("pages", [&] { reader.Read(json["pages"], files); });
        DataReader::Within("pageSizes", [&] { reader.Read(json["pageSizes"], pageSizes); });
        if (json.contains("pageSums"))
            DataReader::Within("pageSums", [&] { reader.Read(json["pageSums"], sums); });
        // One for each file, so that the index below stays in range when sums are missing.
        sums.resize(files.size());
        // The checks come before the first TakePage, so a faulty list takes no pages and adds no
        // names.
        DataReader::Expect(HasRoomFor(files.size()), "there are too many pages");
        std::vector<Sprite> read;
        for (const auto& [name, element] : json["sprites"].items()) {
            DataReader::Within(name, [&] {
                const Listed listed = ReadAs<Listed>(element, reader);
                // There may be fewer sizes than files, and the page is used as an index into both.
                DataReader::Expect(listed.page < std::min(files.size(), pageSizes.size()),
                                   "there is no such page");
                read.push_back(listed.On(pageSizes[listed.page]));
                listing.names.emplace_back(name);
            });
        }
        pageSizes.resize(files.size());
        for (std::size_t i = 0; i < files.size(); ++i) {
            listing.pages.push_back(
                TakePage({.file = folder + files[i], .sum = sums[i], .size = pageSizes[i]}));
        }
        for (std::size_t i = 0; i < read.size(); ++i) {
            // From the page's index within this list to the number that it was given among all
            // pages.
            read[i].page = listing.pages[read[i].page];
            Put(listing.names[i], read[i]);
        }
    });
    return listing;
}

Result<std::shared_ptr<const Sprites::Bundle>> Sprites::Open(const std::string& folder) {
    // Must come before the search, as Load clears the bundles.
    if (!isLoaded) Load();
    const auto known = bundles.find(folder);
    if (known != bundles.end()) {
        if (std::shared_ptr<const Bundle> open = known->second.lock()) return open;
    }
    try {
        Listing listing = Read(folder + "/");
        // Copied, as the listing is moved into the bundle on the next line.
        const std::vector<std::uint8_t> numbers = listing.pages;
        // Made before the pages are checked: if one is damaged, the bundle's end frees the pages
        // and names again.
        auto bundle = std::make_shared<const Bundle>(door, std::move(listing));
        // One that was whole before still is.
        if (known == bundles.end()) {
            for (const std::uint8_t number : numbers) ExpectWhole(pages[number]);
        }
        // Noted only after the check, so a folder that failed is checked again next time.
        bundles[folder] = bundle;
        return std::shared_ptr<const Bundle>(std::move(bundle));
    } catch (const DataError&) {
        return CaughtException();
    }
}

void Sprites::Close(const Listing& listing) {
    for (const Name name : listing.names) places[name.Number()] = 0;
    for (const std::uint8_t page : listing.pages) FreePage(page);
}

void Sprites::Expect(Name name) {
    if (Contains(name)) expected.push_back(sprites[places[name.Number()]].page);
}

// --- Pages

bool Sprites::HasRoomFor(std::size_t morePages) const {
    return pages.size() - freePages.size() + morePages <= std::numeric_limits<std::uint8_t>::max();
}

std::uint8_t Sprites::TakePage(Page page) {
    if (freePages.empty()) {
        // A new page is first added as a free one, so that both cases go on alike.
        freePages.push_back(static_cast<std::uint8_t>(pages.size()));
        pages.emplace_back();
    }
    const std::uint8_t number = freePages.back();
    freePages.pop_back();
    // Tells the new content from what had the same number before.
    page.changes = ++pageChanges;
    pages[number] = std::move(page);
    return number;
}

void Sprites::FreePage(std::uint8_t page) {
    pages[page] = {"", nullptr, ++pageChanges};
    freePages.push_back(page);
}

// --- Single pictures

void Sprites::Put(Name name, const Sprite& sprite) {
    if (!isLoaded) Load();
    if (places.size() <= name.Number()) places.resize(name.Number() + 1);
    // A name that was there already now leads to the newer picture.
    places[name.Number()] = static_cast<std::uint32_t>(sprites.size());
    sprites.push_back(sprite);
}

bool Sprites::Add(Name name, Picture picture) {
    // Comes first, so that replacing an added picture works even when all pages are taken, as its
    // own page is free by then. It also sees to it that the lists are loaded.
    Remove(name);
    if (!HasRoomFor(1)) return false;
    Sprite sprite;
    sprite.texture = {0, 0, 1, 1};
    sprite.size = {static_cast<float>(picture.width), static_cast<float>(picture.height)};
    sprite.trimmed = {0, 0, sprite.size.x, sprite.size.y};
    sprite.page =
        TakePage({.picture = std::make_shared<const Picture>(std::move(picture)), .size = sprite.size});
    Put(name, sprite);
    return true;
}

void Sprites::Remove(Name name) {
    if (!Contains(name)) return;
    const std::uint8_t page = sprites[places[name.Number()]].page;
    // Only pages from Add hold a picture in memory. Those from a list may be shared by many names
    // and are freed with their bundle.
    if (!pages[page].picture) return;
    FreePage(page);
    places[name.Number()] = 0;
}

bool Sprites::Contains(Name name) {
    if (!isLoaded) Load();
    return name.Number() < places.size() && places[name.Number()] != 0;
}

const Sprite& Sprites::Get(Name name) {
    if (Contains(name)) return sprites[places[name.Number()]];
    // Get may be called in every frame, so each missing name is logged once until the next Load.
    if (std::ranges::find(reported, name) == reported.end()) {
        reported.push_back(name);
        LogError("There is no picture '" + name.Text() + "'");
    }
    return sprites[0];
}

const std::vector<Sprites::Page>& Sprites::Pages() {
    if (!isLoaded) Load();
    return pages;
}

}  // namespace Engine
