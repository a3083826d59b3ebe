/*
 * Loads pictures from files or memory and brings them to the graphics card in small steps. Load
 * finds the size at once and Want queues the reading; Prepare then builds the levels in memory,
 * and UploadSome copies them until the texture is ready. Until then Object gives the white texture
 * instead. SetImage does all of this in one go, and MakeDrawable skips it, as there are no pixels
 * to copy.
 */
#include "engine/render/Texture.h"

#include "engine/content/Content.h"
#include "engine/content/Problems.h"
#include "engine/core/Log.h"

#include <algorithm>
#include <filesystem>
#include <unordered_map>

static Image Checker()
{
    Image image{8, 8, {}};
    for (int i = 0; i < 64; ++i) {
        // The row number is added because rows are 8 wide: pixels 0 and 8 are both even and would
        // make stripes, but 1 + 8 is odd, so the second row starts black.
        const bool isMagenta = (i / 8 + i) % 2 == 0;
        image.pixels.insert(image.pixels.end(),
                            {uint8_t(isMagenta ? 255 : 0), 0, uint8_t(isMagenta ? 255 : 0), 255});
    }
    return image;
}

Texture::Texture(std::string textureName, const TextureOptions& textureOptions)
    : name(std::move(textureName)), options(textureOptions)
{
}

// Gives the same texture to all who ask for a path while somebody still holds it. The map has only
// weak pointers, so it keeps nothing alive. Colour and data versions of one file are stored in
// different formats and so have separate keys; the remaining options are those of the first
// caller.
std::shared_ptr<Texture> Texture::Load(const std::string& path, const TextureOptions& options)
{
    static std::unordered_map<std::string, std::weak_ptr<Texture>> loaded;
    std::weak_ptr<Texture>& known = loaded[path + (options.content == TextureContent::Data ? " data" : "")];
    if (std::shared_ptr<Texture> texture = known.lock()) {
        // Whoever loaded it first may have put off the reading, which this caller needs now.
        if (!options.isReadLate)
            texture->Want();
        return texture;
    }

    auto texture = std::make_shared<Texture>(std::filesystem::path(path).stem().string(), options);
    known = texture;
    // Only the size is read here, so width and height are known long before the pixels come. A
    // missing file gives a checker that is ready at once.
    if (!Image::ReadSize(path, texture->width, texture->height)) {
        Problems::Add(path + ": no such picture");
        texture->SetImage(Checker());
        return texture;
    }
    texture->unread = path;
    if (!options.isReadLate)
        texture->Want();
    return texture;
}

void Texture::Want()
{
    if (unread.empty())
        return;
    // Taking the path out of unread makes later calls return early, so the file is queued once.
    // The job holds a shared pointer, which keeps the texture alive until it is done, and Prepare
    // makes no GL calls.
    Uploads::ReadThenAdd([path = std::exchange(unread, {}), texture = shared_from_this()] {
        try {
            texture->Prepare(Image::Read(path));
        } catch (const std::exception& error) {
            // The checker takes the picture's place, so the upload goes on as usual and the error
            // shows on screen.
            Log::Error("{}", error.what());
            texture->Prepare(Checker());
        }
        return texture;
    });
}

std::shared_ptr<Texture> Texture::Make(std::string name, Image image, const TextureOptions& options)
{
    auto texture = std::make_shared<Texture>(std::move(name), options);
    texture->SetImage(std::move(image));
    return texture;
}

std::shared_ptr<Texture> Texture::MakeDrawable(GLenum format, int width, int height)
{
    const bool isDepth = format == GL_DEPTH_COMPONENT24 || format == GL_DEPTH_COMPONENT16;
    auto texture = std::make_shared<Texture>(
        "", TextureOptions{.repeats = false, .isSmooth = !isDepth, .hasMipMaps = false});
    texture->width = width;
    texture->height = height;
    texture->object = Gpu::MakeTexture();
    // This also binds the texture that TexImage2D then gives its storage. Depth is sampled without
    // smoothing unless the owner changes that, as ShadowMap does.
    texture->SetSampling();
    // No pixels are passed, but ES still demands a format and type that fit the internal format.
    Gl::TexImage2D(GL_TEXTURE_2D, 0, GLint(format), width, height, 0, isDepth ? GL_DEPTH_COMPONENT : GL_RGBA,
                   isDepth                ? GL_UNSIGNED_INT
                   : format == GL_RGBA16F ? GL_HALF_FLOAT
                   : format == GL_RGBA32F ? GL_FLOAT
                                          : GL_UNSIGNED_BYTE,
                   nullptr);
    texture->isReady = true;
    return texture;
}

const std::shared_ptr<Texture>& Texture::White()
{
    static const std::shared_ptr<Texture> white = Make("white", {1, 1, {255, 255, 255, 255}});
    return white;
}

const std::shared_ptr<Texture>& Texture::Black()
{
    static const std::shared_ptr<Texture> black = Make("black", {1, 1, {0, 0, 0, 255}});
    return black;
}

const std::shared_ptr<Texture>& Texture::FlatNormal()
{
    // 128 of 255 stands for about 0 once stretched to the range -1 to 1, and 255 for 1, so this
    // points straight out. As data it is spared the sRGB conversion.
    static const std::shared_ptr<Texture> flat =
        Make("flat normal", {1, 1, {128, 128, 255, 255}}, {.content = TextureContent::Data});
    return flat;
}

void Texture::SetImage(Image image)
{
    width = image.width;
    height = image.height;
    Prepare(std::move(image));
    // Runs every step now, so the texture is ready on return; it needs the GL context.
    while (!UploadSome()) {
    }
}

void Texture::Redraw(const Image& image)
{
    // Overwrites the top level in place and allocates nothing, so the texture must have been
    // uploaded before and be at least as large as the image.
    Gpu::BindForChange(object);
    Gl::TexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE,
                      image.pixels.data());
}

void Texture::Prepare(Image image)
{
    levels.clear();
    levels.push_back(std::move(image));
    // Goes on down to a single pixel, as sampling with mip maps needs the whole chain: 8 by 8
    // gives four levels, 8, 4, 2 and 1.
    while (options.hasMipMaps && (levels.back().width > 1 || levels.back().height > 1))
        levels.push_back(levels.back().Halved(options.content == TextureContent::Color));
}

void Texture::SetSampling() const
{
    const GLint wrap = options.repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    const GLint filter = options.isSmooth ? GL_LINEAR : GL_NEAREST;
    Gpu::BindForChange(object);
    Gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    Gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    Gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    // GL's default filter expects mip maps, and a texture without them would count as incomplete,
    // so this is set in either case.
    Gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                      options.hasMipMaps ? GL_LINEAR_MIPMAP_LINEAR : filter);
}

// One step copies at most 256 KB.
bool Texture::UploadSome()
{
    static constexpr int StepPixels = 65536;
    const bool isColor = options.content == TextureContent::Color;
    if (!object)
        object = Gpu::MakeTexture();
    Gpu::BindForChange(object);
    // The first step makes room for all levels, and later ones only fill in rows.
    if (nextLevel == 0 && nextRow == 0) {
        SetSampling();
        for (size_t level = 0; level < levels.size(); ++level)
            Gl::TexImage2D(GL_TEXTURE_2D, GLint(level), isColor ? GL_SRGB8_ALPHA8 : GL_RGBA8,
                           levels[level].width, levels[level].height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    }

    const Image& level = levels[nextLevel];
    // A level 2048 wide gets 32 rows a step, so 2048 rows take 64 steps. At least one row is
    // copied, or a very wide picture would never finish.
    const int rows = std::clamp(StepPixels / level.width, 1, level.height - nextRow);
    Gl::TexSubImage2D(GL_TEXTURE_2D, GLint(nextLevel), 0, nextRow, level.width, rows, GL_RGBA,
                      GL_UNSIGNED_BYTE, &level.pixels[size_t(nextRow) * size_t(level.width) * 4]);
    nextRow += rows;
    if (nextRow == level.height) {
        nextRow = 0;
        ++nextLevel;
    }
    if (nextLevel < levels.size())
        return false;
    // Starting again from the first level lets a later SetImage use the same object. The pixels in
    // memory are no longer needed.
    nextLevel = 0;
    levels.clear();
    levels.shrink_to_fit();
    isReady = true;
    return true;
}

GLuint Texture::Object() const
{
    // White is uploaded as it is made, so this never ends up asking for itself.
    return isReady ? object : White()->object;
}

static const AssetLoader<Texture> loader(
    {.name = "texture", .folders = {"textures"}, .extensions = {".png", ".jpg"}, .readsOnMainThread = true},
    [](const AssetFile& file) { return Texture::Load(file.file); });

bool ValueFromText(std::shared_ptr<Texture>& texture, std::string_view path)
{
    // A failed load leaves the caller's texture null, not as it was.
    texture = Content::Load<Texture>(path);
    return texture != nullptr;
}
