#pragma once

#include <filesystem>
#include <fstream>
#include <vector>

#include "metrics/IVellocStreamer.h"

namespace Vuderaz::Graphics {

// Records every value of every frame, for tools to draw. The file begins with the number of figures and their
// names; then follow frames, each a 0 and its values as floats, and between them a 1 and a marker's name
// wherever one begins or ends. Numbers are little-endian, a text comes after its length.
class ReadingsFile : public IVellocStreamer {
public:
    // Throws std::runtime_error when the file can't be written.
    ReadingsFile(const std::filesystem::path& path, const std::vector<LoggerPtr>& figures);

    void StartMarker(const std::string& marker) override { WriteMarker(marker); }
    void StopMarker(const std::string& marker) override { WriteMarker(marker); }
    void PreVellocTick() override { file.put(0); }
    void AddFloat(const VellocLogger& logger, float value) override;

private:
    void WriteNumber(std::uint32_t number);
    void WriteText(const std::string& text);
    void WriteMarker(const std::string& marker);

    std::ofstream file;
};

}  // namespace Vuderaz::Graphics
