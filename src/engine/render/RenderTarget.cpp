#include "engine/render/RenderTarget.h"

#include <stdexcept>

RenderTarget::RenderTarget(const TargetOptions& targetOptions)
    : options(targetOptions), framebuffer(Gpu::MakeFramebuffer())
{
    Gpu::BindFramebuffer(framebuffer, options.width, options.height);
    if (options.color != ColorFormat::None) {
        const GLenum format = options.color == ColorFormat::Srgb    ? GL_SRGB8_ALPHA8
                              : options.color == ColorFormat::Plain ? GL_RGBA8
                                                                    : GL_RGBA16F;
        Attach(GL_COLOR_ATTACHMENT0, format, color, colorBuffer);
    }
    if (options.hasDepth)
        Attach(GL_DEPTH_ATTACHMENT, options.isCoarse ? GL_DEPTH_COMPONENT16 : GL_DEPTH_COMPONENT24, depth,
               depthBuffer);
    if (Gl::CheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw std::runtime_error("the graphics driver refuses a picture to draw into");
}

RenderTarget RenderTarget::ForWindow(int width, int height)
{
    RenderTarget window;
    window.options = {.width = width, .height = height, .color = ColorFormat::Plain};
    return window;
}

ColorFormat RenderTarget::FormatForLight()
{
    static const bool canFloat = !Gl::IsEmbedded() || Gl::HasExtension("GL_EXT_color_buffer_float");
    return canFloat ? ColorFormat::Float : ColorFormat::Srgb;
}

void RenderTarget::Attach(GLenum place, GLenum format, std::shared_ptr<Texture>& texture,
                          Gpu::Renderbuffer& buffer)
{
    if (options.samples > 1) {
        buffer = Gpu::MakeRenderbuffer();
        Gl::BindRenderbuffer(GL_RENDERBUFFER, buffer);
        Gl::RenderbufferStorageMultisample(GL_RENDERBUFFER, options.samples, format, options.width,
                                           options.height);
        Gl::FramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    } else {
        texture = Texture::MakeDrawable(format, options.width, options.height);
        Gl::FramebufferTexture2D(GL_FRAMEBUFFER, place, GL_TEXTURE_2D, texture->Object(), 0);
    }
}

void RenderTarget::Bind() const
{
    Gpu::BindFramebuffer(framebuffer, options.width, options.height);
    Gpu::SetEncoding(!IsWindow()); // whoever draws to the window writes sRGB itself
}

void RenderTarget::ShareDepth(const RenderTarget* other)
{
    const std::shared_ptr<Texture> shared = other ? other->depth : nullptr;
    if (options.hasDepth || depth == shared)
        return;
    depth = shared;
    Bind();
    Gl::FramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depth ? depth->Object() : 0,
                             0);
}

void RenderTarget::CopyTo(const RenderTarget& other, bool withColor, bool withDepth) const
{
    other.Bind();
    Gl::BindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
    Gl::BlitFramebuffer(0, 0, options.width, options.height, 0, 0, options.width, options.height,
                        (withColor ? GL_COLOR_BUFFER_BIT : 0u) | (withDepth ? GL_DEPTH_BUFFER_BIT : 0u),
                        GL_NEAREST);
    Gl::BindFramebuffer(GL_READ_FRAMEBUFFER, other.framebuffer);
}

Image RenderTarget::Read() const
{
    Bind();
    Image image{options.width, options.height, {}};
    image.pixels.resize(size_t(options.width) * size_t(options.height) * 4);
    Gl::ReadPixels(0, 0, options.width, options.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    return image;
}
