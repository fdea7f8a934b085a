#include "apps/pack-pictures/Atlas.h"

#include <stb/stb_rect_pack.h>
#include <zlib.h>

#include <algorithm>
#include <fstream>
#include <future>
#include <span>
#include <stdexcept>

#include "apps/pack-pictures/WebpFile.h"

using Engine::Picture;

namespace {

constexpr int pageSize = 2048;
// The game keeps each page at half and at a quarter of its size as well, where so many neighbours become one.
constexpr int becomeOne = 4;
// Keeps neighbours from shining through where a picture is drawn smaller or between two pixels.
constexpr int border = becomeOne;

// Where pictures lie on a page, and which found no room there.
struct Layout {
    int width = 0, height = 0;
    std::vector<stbrp_rect> places, rest;
    int Area() const { return width * height; }
};

Layout Lay(std::vector<stbrp_rect> places, int width) {
    stbrp_context context;
    std::vector<stbrp_node> nodes(width);
    stbrp_init_target(&context, width, pageSize, nodes.data(), width);
    stbrp_pack_rects(&context, places.data(), int(places.size()));
    const auto rest = std::ranges::stable_partition(places, [](auto& place) { return place.was_packed; });
    int height = 0;
    for (const stbrp_rect& place : std::span(places.begin(), rest.begin()))
        height = std::max(height, place.y + place.h);
    return {width, (height + 3) / 4 * 4, {places.begin(), rest.begin()}, {rest.begin(), rest.end()}};
}

// As many as fit, on the smallest page that holds them: the game keeps it in memory as it is.
Layout LayTightly(const std::vector<stbrp_rect>& places) {
    const int widest = std::ranges::max(places, {}, &stbrp_rect::w).w;
    Layout best = Lay(places, pageSize);
    for (int width = pageSize - 4; width >= widest; width -= 4) {
        Layout next = Lay(places, width);
        if (std::pair(next.rest.size(), next.Area()) < std::pair(best.rest.size(), best.Area()))
            best = std::move(next);
    }
    return best;
}

void Save(const std::filesystem::path& path, const std::string& bytes) {
    std::ofstream stream(path, std::ios::binary);
    if (!stream.write(bytes.data(), std::ssize(bytes)).flush())
        throw std::runtime_error(path.string() + " can't be written");
}

}  // namespace

// The smallest area that holds everything to be seen; one pixel of a picture that shows nothing.
Atlas::Area Atlas::Visible(const Picture& picture) {
    int left = picture.width, top = picture.height, right = 0, bottom = 0;
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            if (picture.At(x, y)[3] == 0) continue;
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = std::max(bottom, y + 1);
        }
    }
    if (right == 0) return {0, 0, 1, 1};
    return {left, top, right - left, bottom - top};
}

// With its border, which continues the picture: what it shows there, or at its own edge the last pixel again,
// so that tiles join without a seam.
void Atlas::Paint(Picture& page, const Picture& picture, Area visible, int x, int y) {
    for (int dy = -border; dy < visible.height + border; ++dy) {
        for (int dx = -border; dx < visible.width + border; ++dx) {
            const std::uint8_t* pixel = picture.At(std::clamp(visible.x + dx, 0, picture.width - 1),
                                                   std::clamp(visible.y + dy, 0, picture.height - 1));
            std::copy_n(pixel, 4, page.At(x + dx, y + dy));
        }
    }
}

void Atlas::Add(Page page) {
    const auto same = std::ranges::find(pages, page.file, &Page::file);
    if (same != pages.end())
        throw std::runtime_error("'" + same->of + "' and '" + page.of + "' both make a page " + page.file);
    pages.push_back(std::move(page));
}

void Atlas::AddAlone(const Source& source) {
    const Picture& picture = source.picture;
    std::string file = source.name;
    std::ranges::replace(file, '/', '-');
    Add({source.name, file, picture, false});
    List(source, {0, 0, picture.width, picture.height}, 0, 0);
}

void Atlas::AddSheet(const std::string& sheet, const std::vector<Source>& sources) {
    // With which of these neighbours a picture begins would be seen at its edges, so it is always the first.
    const auto room = [&](int length) {
        const int whole = length + 2 * border;
        return isExact ? (whole + becomeOne - 1) / becomeOne * becomeOne : whole;
    };
    std::vector<Area> visible;
    std::vector<stbrp_rect> waiting;
    for (const Source& source : sources) {
        const Picture& picture = source.picture;
        visible.push_back(source.slices.empty() ? Visible(picture)
                                                : Area{0, 0, picture.width, picture.height});
        stbrp_rect& place = waiting.emplace_back();
        place.id = int(waiting.size()) - 1;
        place.w = room(visible.back().width);
        place.h = room(visible.back().height);
        if (place.w > pageSize || place.h > pageSize) {
            throw std::runtime_error(source.name + " is larger than a page");
        }
    }
    for (int number = 0; !waiting.empty(); ++number) {
        Layout page = LayTightly(waiting);
        Add({sheet, sheet + "-" + std::to_string(number), Picture(page.width, page.height), isExact});
        for (const stbrp_rect& place : page.places) {
            const Source& source = sources[place.id];
            const int x = place.x + border, y = place.y + border;
            Paint(pages.back().picture, source.picture, visible[place.id], x, y);
            List(source, visible[place.id], x, y);
        }
        waiting = std::move(page.rest);
    }
}

// The game counts upwards from a picture's lower left corner.
void Atlas::List(const Source& source, Area visible, int x, int y) {
    const double scale = source.density;
    const double width = source.picture.width / scale;
    const double height = source.picture.height / scale;
    Json& sprite = sprites[source.name];
    sprite["page"] = pages.size() - 1;
    sprite["at"] = {x, y, visible.width, visible.height};
    sprite["scale"] = scale;
    sprite["size"] = {width, height};
    sprite["offset"] = {visible.x / scale, height - (visible.y + visible.height) / scale};
    sprite["pivot"] = {0.5, 0.5};
    if (!source.pivot.empty()) {
        sprite["pivot"] = {source.pivot.at(0) / width, 1 - source.pivot.at(1) / height};
    }
    sprite["slices"] = source.slices.empty() ? std::vector<double>(4) : source.slices;
}

void Atlas::Write(const std::filesystem::path& folder) const {
    std::filesystem::remove_all(folder / "atlas");
    std::filesystem::create_directories(folder / "atlas");
    Json list;
    for (const char* part : {"pages", "pageSizes", "pageSums"}) list[part] = Json::array();
    std::vector<std::future<std::uint32_t>> sums;
    for (const Page& page : pages) {
        const std::string file = "atlas/" + page.file + ".webp";
        list["pages"].push_back(file);
        list["pageSizes"].push_back({page.picture.width, page.picture.height});
        sums.push_back(std::async(std::launch::async, [&page, path = folder / file] {
            const std::string bytes = AsWebp(page.picture, page.isExact);
            Save(path, bytes);
            return static_cast<std::uint32_t>(
                crc32(0, reinterpret_cast<const Bytef*>(bytes.data()), static_cast<uInt>(bytes.size())));
        }));
    }
    for (std::future<std::uint32_t>& sum : sums) list["pageSums"].push_back(sum.get());
    list["sprites"] = sprites;
    Save(folder / "sprites.json", list.dump() + '\n');
}
