#pragma once

#include <string>

namespace Engine {

class TextLayout;

// Components that show a text implement this, so that others can write it, or find its letters and move them.
class HasTextLayout {
public:
    virtual ~HasTextLayout() = default;
    virtual void SetText(const std::string& newText) = 0;
    // Of the text as it stands now. What was moved stays so until the text is set anew.
    virtual TextLayout& Layout() const = 0;
};

}  // namespace Engine
