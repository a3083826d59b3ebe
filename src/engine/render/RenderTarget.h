// A picture that is drawn into: colour, depth, or both, with one or more samples for each pixel.
#pragma once

#include "engine/render/Texture.h"

enum class ColorFormat : uint8_t { None, Srgb, Plain, Float }; // 8 bits a channel, or 16-bit floats

struct TargetOptions {
    int width = 0;
    int height = 0;
    ColorFormat color = ColorFormat::Srgb;
    bool hasDepth = true;
    bool isCoarse = false; // 16 bits of depth do
    int samples = 1;
    bool operator==(const TargetOptions&) const = default;
};

class RenderTarget {
public:
    explicit RenderTarget(const TargetOptions& targetOptions);
    static RenderTarget ForWindow(int width, int height);
    static ColorFormat FormatForLight(); // beyond white, where the driver can

    bool IsWindow() const { return framebuffer == 0; }
    const TargetOptions& Options() const { return options; }
    int Width() const { return options.width; }
    int Height() const { return options.height; }

    void Bind() const; // and lets drawing reach all of it

    // For one without depth of its own: what is drawn hides behind what another shows. None: no more.
    void ShareDepth(const RenderTarget* other);

    // None with several samples.
    const std::shared_ptr<Texture>& Color() const { return color; }
    const std::shared_ptr<Texture>& Depth() const { return depth; }

    // To one of the same size; merges samples.
    void CopyTo(const RenderTarget& other, bool withColor, bool withDepth) const;
    Image Read() const; // the first row is the one at texture coordinate y = 0

private:
    RenderTarget() = default;
    void Attach(GLenum place, GLenum format, std::shared_ptr<Texture>& texture, Gpu::Renderbuffer& buffer);

    TargetOptions options;
    Gpu::Framebuffer framebuffer;
    std::shared_ptr<Texture> color;
    std::shared_ptr<Texture> depth;
    Gpu::Renderbuffer colorBuffer;
    Gpu::Renderbuffer depthBuffer;
};
