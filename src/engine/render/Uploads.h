// Brings textures and meshes to the graphics card a little each frame, so that loading never makes a hitch.
//
// A loader thread reads and decodes; only the copying happens on the main thread.
#pragma once

#include <functional>
#include <memory>

// Something that reaches the graphics card in steps of well under a millisecond.
class Uploadable {
public:
    virtual ~Uploadable() = default;
    virtual bool UploadSome() = 0; // true: that was all
};

namespace Uploads {

void Add(std::weak_ptr<Uploadable> item);

// Runs `read` on the loader thread, then uploads the item that it prepared.
void ReadThenAdd(std::function<std::shared_ptr<Uploadable>()> read);

void Run(double milliseconds); // once a frame
bool Finish();                 // waits until nothing is left, and tells whether there was anything

}
