#pragma once

#include <filesystem>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "engine/draw/Picture.h"

// Puts many pictures on few pages, and lists where each one went. A picture loses its empty margin; those
// that are stretched by slices keep it.
class Atlas {
public:
    using Json = nlohmann::ordered_json;

    struct Source {
        std::string name;  // "ui/btn-green"
        Engine::Picture picture;
        double density = 1;  // pixels for one unit of the layouts
        // In units, counted from the upper left as in the drawings.
        std::vector<double> slices;
        std::vector<double> pivot;
    };

    // One that is exact keeps every pixel of its sheets, and a picture looks the same wherever it lies on
    // one. Others lose what nobody sees, and are two thirds as large.
    explicit Atlas(bool isExact) : isExact(isExact) {}

    // A page for this picture alone, which is never exact.
    void AddAlone(const Source& source);
    // As many pages as the pictures need, called NAME-0, NAME-1 and so on.
    void AddSheet(const std::string& sheet, const std::vector<Source>& sources);

    // Writes the pages into FOLDER/atlas and the list to FOLDER/sprites.json.
    void Write(const std::filesystem::path& folder) const;

private:
    struct Page {
        std::string of;  // a picture or a sheet
        std::string file;
        Engine::Picture picture;
        bool isExact;
    };
    // Of a picture, counted from its upper left.
    struct Area {
        int x = 0, y = 0, width = 0, height = 0;
    };

    void Add(Page page);
    static Area Visible(const Engine::Picture& picture);
    static void Paint(Engine::Picture& page, const Engine::Picture& picture, Area visible, int x, int y);
    void List(const Source& source, Area visible, int x, int y);

    bool isExact;
    std::vector<Page> pages;
    Json sprites = Json::object();
};
