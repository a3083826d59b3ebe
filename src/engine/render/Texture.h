// A picture on the graphics card.
//
// Texture coordinate (0, 0) is the top left corner, in files, made pictures and camera pictures alike. A
// texture keeps the name of its file without folder and extension: code compares textures by name.
#pragma once

#include "engine/render/Gpu.h"
#include "engine/render/Image.h"
#include "engine/render/Uploads.h"

enum class TextureContent : uint8_t { Color, Data }; // sRGB colours, or plain numbers such as normals

struct TextureOptions {
    TextureContent content = TextureContent::Color;
    bool repeats = true;
    bool isSmooth = true; // else the nearest pixel counts
    bool hasMipMaps = true;
    bool isReadLate = false; // when Want first asks for it
};

class Texture final : public Uploadable, public std::enable_shared_from_this<Texture> {
public:
    // The file is read in the background; until then the texture is plain white. A missing or broken file is
    // reported and shows as a magenta checker. Whoever loads a picture first decides on its options.
    static std::shared_ptr<Texture> Load(const std::string& path, const TextureOptions& options = {});
    void Want(); // reads it, if nobody has yet
    static std::shared_ptr<Texture> Make(std::string name, Image image, const TextureOptions& options = {});

    // To be drawn into; the format is OpenGL's. A depth picture is read as shadow or not, by comparison.
    static std::shared_ptr<Texture> MakeDrawable(GLenum format, int width, int height);

    static const std::shared_ptr<Texture>& White();
    static const std::shared_ptr<Texture>& Black();
    static const std::shared_ptr<Texture>& FlatNormal();

    const std::string& Name() const { return name; }
    int Width() const { return width; }
    int Height() const { return height; }

    void SetImage(Image image); // the same size as before, shown at once
    void Redraw(
        const Image& image); // the same without a copy, for pictures that change all the time; no mip levels

    bool IsReady() const { return isReady; }
    GLuint Object() const; // white's while its own isn't ready
    bool UploadSome() override;

    Texture(std::string textureName, const TextureOptions& textureOptions);

private:
    void Prepare(Image image); // on any thread
    void SetSampling() const;

    std::string name;
    std::string unread; // its file, until somebody wants it
    TextureOptions options;
    int width = 1;
    int height = 1;
    Gpu::TextureObject object;
    bool isReady = false;

    std::vector<Image> levels; // waiting for their upload
    size_t nextLevel = 0;
    int nextRow = 0;
};

bool ValueFromText(std::shared_ptr<Texture>& texture, std::string_view path); // "ui/dirt"
