using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>
/// A picture on the GPU that the renderer draws into, with depth if it needs one. With several samples a pixel, fine edges neither break
/// up nor crawl; before such a picture is read, <see cref="Settle"/> makes one sample of them.
/// </summary>
internal sealed unsafe class Surface : IDisposable
{
    /// <summary>Leaves the order to the driver, which takes that of the pixels it is offered.</summary>
    private const InternalFormat BlueFirst = InternalFormat.Rgba;

    private readonly GL _gl;
    private readonly uint _readable, _sampledColor, _sampledDepth;
    private uint _withoutDepth;

    public Surface(GL gl, int width, int height, InternalFormat format, bool depth, int samples = 1)
    {
        _gl = gl;
        Width = width;
        Height = height;
        Framebuffer = _readable = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Framebuffer);
        Color = format == BlueFirst ? Make(format, PixelFormat.Bgra, PixelType.UnsignedByte, linear: true) : Make(format, PixelFormat.Rgba, PixelType.Float, linear: true);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, Color, 0);
        if (depth)
        {
            Depth = Make(InternalFormat.DepthComponent24, PixelFormat.DepthComponent, PixelType.UnsignedInt, linear: false);
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, Depth, 0);
        }

        if (samples > 1)
        {
            Framebuffer = gl.GenFramebuffer();
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, Framebuffer);
            _sampledColor = MakeSampled(format, FramebufferAttachment.ColorAttachment0, samples);
            if (depth) _sampledDepth = MakeSampled(InternalFormat.DepthComponent24, FramebufferAttachment.DepthAttachment, samples);
        }

        if (gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer) != GLEnum.FramebufferComplete)
            throw new PlatformNotSupportedException($"This graphics driver can't draw into a {format} picture of {width} x {height}.");
    }

    /// <summary>
    /// Eight bits a colour, for finished pictures. Drivers without a graphics processor paint and stretch those quickest that begin with blue, as windows
    /// have them.
    /// </summary>
    public static InternalFormat Finished => RenderQuality.Fast && Device.DrawsInSoftware ? BlueFirst : InternalFormat.Rgba8;

    public int Width { get; }

    public int Height { get; }

    /// <summary>It has several samples a pixel, which can't be read before <see cref="Settle"/>.</summary>
    public bool IsSampled => Framebuffer != _readable;

    public uint Color { get; }

    public uint Depth { get; }

    /// <summary>What is drawn into.</summary>
    public uint Framebuffer { get; }

    /// <summary>Draws into the colours alone, while the depth is read.</summary>
    public uint WithoutDepth
    {
        get
        {
            if (_withoutDepth != 0) return _withoutDepth;
            _withoutDepth = _gl.GenFramebuffer();
            _gl.BindFramebuffer(FramebufferTarget.Framebuffer, _withoutDepth);
            if (_sampledColor != 0) _gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, RenderbufferTarget.Renderbuffer, _sampledColor);
            else _gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, Color, 0);
            return _withoutDepth;
        }
    }

    /// <summary>Frame in which it was last asked for.</summary>
    public int UsedIn { get; set; }

    public void Bind()
    {
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, Framebuffer);
        _gl.Viewport(0, 0, (uint)Width, (uint)Height);
    }

    /// <summary>Makes what was drawn so far readable through <see cref="Color"/> and <see cref="Depth"/>.</summary>
    public void Settle(ClearBufferMask what)
    {
        if (!IsSampled) return;
        _gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, Framebuffer);
        _gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, _readable);
        _gl.BlitFramebuffer(0, 0, Width, Height, 0, 0, Width, Height, what, BlitFramebufferFilter.Nearest);
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, Framebuffer);
    }

    /// <summary>
    /// Its depth is bound, and looked up pixel by pixel from now on. How it would be smoothed doesn't matter then; set as the textures of surfaces are, it can
    /// take turns with them (pictures.glsl).
    /// </summary>
    public void SetDepthAsSurfaces()
    {
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMaxLevel, 0);
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.LinearMipmapLinear);
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)TextureWrapMode.Repeat);
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)TextureWrapMode.Repeat);
    }

    public void Dispose()
    {
        _gl.DeleteFramebuffer(Framebuffer);
        if (Framebuffer != _readable) _gl.DeleteFramebuffer(_readable);
        if (_sampledColor != 0) _gl.DeleteRenderbuffer(_sampledColor);
        if (_sampledDepth != 0) _gl.DeleteRenderbuffer(_sampledDepth);
        if (_withoutDepth != 0) _gl.DeleteFramebuffer(_withoutDepth);
        _gl.DeleteTexture(Color);
        if (Depth != 0) _gl.DeleteTexture(Depth);
    }

    private uint MakeSampled(InternalFormat kind, FramebufferAttachment place, int samples)
    {
        var name = _gl.GenRenderbuffer();
        _gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, name);
        _gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)samples, kind, (uint)Width, (uint)Height);
        _gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, place, RenderbufferTarget.Renderbuffer, name);
        return name;
    }

    private uint Make(InternalFormat kind, PixelFormat pixels, PixelType type, bool linear)
    {
        var name = _gl.GenTexture();
        _gl.BindTexture(TextureTarget.Texture2D, name);
        _gl.TexImage2D(TextureTarget.Texture2D, 0, kind, (uint)Width, (uint)Height, 0, pixels, type, null);
        var filter = (int)(linear ? TextureMinFilter.Linear : TextureMinFilter.Nearest);
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, filter);
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, filter);
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        return name;
    }
}

/// <summary>What a surface serves for. Two purposes never share one.</summary>
internal enum SurfaceUse { Scene, Behind, Graded, Screen, Glow0, Glow1, Glow2, Glow3, Heights, Corners }

/// <summary>Lends surfaces by purpose and size, so that cameras of different sizes can take turns without making them anew.</summary>
internal sealed class SurfacePool(GL gl) : IDisposable
{
    /// <summary>Short, as a window that is being resized asks for another size each frame.</summary>
    private const int IdleFrames = 12;

    private readonly Dictionary<(SurfaceUse, int, int, InternalFormat, int), Surface> _surfaces = [];
    private readonly List<(SurfaceUse, int, int, InternalFormat, int)> _idle = [];
    private readonly int _mostSamples = gl.GetInteger(GLEnum.MaxSamples);

    private int _frame;

    public Surface Get(SurfaceUse use, int width, int height, InternalFormat format = InternalFormat.Rgba16f, bool depth = false, int samples = 1)
    {
        var key = (use, Math.Max(1, width), Math.Max(1, height), format, Math.Min(samples, _mostSamples));
        if (!_surfaces.TryGetValue(key, out var surface)) _surfaces[key] = surface = new Surface(gl, key.Item2, key.Item3, format, depth, key.Item5);
        surface.UsedIn = _frame;
        return surface;
    }

    /// <summary>Frees what hasn't been asked for lately.</summary>
    public void Begin(int frame)
    {
        _frame = frame;
        foreach (var (key, surface) in _surfaces)
            if (surface.UsedIn < frame - IdleFrames) _idle.Add(key);
        foreach (var key in _idle)
        {
            _surfaces[key].Dispose();
            _surfaces.Remove(key);
        }

        _idle.Clear();
    }

    public void Dispose()
    {
        foreach (var surface in _surfaces.Values) surface.Dispose();
    }
}
