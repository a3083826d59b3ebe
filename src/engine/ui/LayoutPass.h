// Lays out the groups whose content has changed, once before the picture is drawn or when somebody asks.
#pragma once

class Rectangle;
class SceneObject;

class LayoutPass {
public:
    // The groups at and above the element have to be laid out again.
    static void Mark(const SceneObject& element);
    static void NoteResized(const Rectangle& rectangle);

    static void Run();                      // all that is marked
    static void Rebuild(SceneObject& root); // now, with all below
    static bool IsIdle();
};
