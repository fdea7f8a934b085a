#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {

class TextLayout;

// Bends a text into an arch: its ends stay where they are and its middle rises. It may also let a wave run
// through it.
class CurvedText : public Component {
public:
    static auto Fields() {
        return Members<Optional(&CurvedText::textComponent), &CurvedText::staticUpdate,
                       &CurvedText::baseAmplitude, &CurvedText::waveAmplitude, &CurvedText::waveFrequency,
                       &CurvedText::wavePeriod>();
    }

    // The object that shows the text; its own without one.
    Handle<SceneObject> textComponent;
    bool staticUpdate = true;  // the arch alone, without the wave
    float baseAmplitude = 10;  // how high the middle rises, in units of the text
    float waveAmplitude = 2;
    float waveFrequency = 1;
    float wavePeriod = 1;  // how many half waves stand in the text

    // Makes the arch as wide as the text is now. Later texts are bent by the same arch.
    void FindExtents();
    void UpdateText();

    // Whoever made the text has filled it in by then.
    void FirstFrame() override { FindExtents(); }
    // Once all that changes texts has done so.
    void LateInFrame() override { UpdateText(); }

private:
    TextLayout* Text() const;

    float xMin = 0, deNom = 1;
};

}  // namespace Engine
