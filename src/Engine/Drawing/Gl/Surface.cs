using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>A picture on the GPU that the renderer draws into, with depth if it needs one. Remade when its size changes.</summary>
internal sealed unsafe class Surface(GL gl, InternalFormat format, bool depth) : IDisposable
{
    public int Width { get; private set; }

    public int Height { get; private set; }

    public uint Color { get; private set; }

    public uint Depth { get; private set; }

    public uint Framebuffer { get; private set; }

    public void Resize(int width, int height)
    {
        width = Math.Max(1, width);
        height = Math.Max(1, height);
        if (width == Width && height == Height) return;
        Dispose();
        Width = width;
        Height = height;
        Framebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Framebuffer);
        Color = Make(format, PixelFormat.Rgba, PixelType.Float, linear: true);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, Color, 0);
        if (depth)
        {
            Depth = Make(InternalFormat.DepthComponent24, PixelFormat.DepthComponent, PixelType.UnsignedInt, linear: false);
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, Depth, 0);
        }

        if (gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer) != GLEnum.FramebufferComplete)
            throw new PlatformNotSupportedException($"This graphics driver can't draw into a {format} picture of {width} x {height}.");
    }

    public void Bind()
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Framebuffer);
        gl.Viewport(0, 0, (uint)Width, (uint)Height);
    }

    public void Dispose()
    {
        if (Framebuffer == 0) return;
        gl.DeleteFramebuffer(Framebuffer);
        gl.DeleteTexture(Color);
        if (Depth != 0) gl.DeleteTexture(Depth);
        Framebuffer = Color = Depth = 0;
        Width = Height = 0;
    }

    private uint Make(InternalFormat kind, PixelFormat pixels, PixelType type, bool linear)
    {
        var name = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, name);
        gl.TexImage2D(TextureTarget.Texture2D, 0, kind, (uint)Width, (uint)Height, 0, pixels, type, null);
        var filter = (int)(linear ? TextureMinFilter.Linear : TextureMinFilter.Nearest);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, filter);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, filter);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        return name;
    }
}
