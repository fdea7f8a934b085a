#pragma once

namespace Engine {

// While it lives, the game runs many times as fast: so many frames pass for each picture, each as long as any
// other. What runs in them ends as it does at the usual pace, which it wouldn't with longer frames.
class QuickFrames {
public:
    explicit QuickFrames(int framesAPicture);
    ~QuickFrames();
    QuickFrames(const QuickFrames&) = delete;
    QuickFrames& operator=(const QuickFrames&) = delete;
};

}  // namespace Engine
