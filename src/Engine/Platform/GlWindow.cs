using System.Runtime.InteropServices;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Quellor.Engine;

/// <summary>
/// A window, or an invisible stand-in for one, with an OpenGL 3.3 context that the calling thread may draw with.
/// </summary>
public sealed unsafe class GlWindow : IDisposable
{
    private SDL_GLContextState* _context;

    /// <param name="visible">False draws without any screen; pictures are made this way.</param>
    public GlWindow(string title, int width, int height, bool visible)
    {
        if (!visible) SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen");
        // Of two graphics processors in a laptop, the strong one draws for programs that use this library.
        if (OperatingSystem.IsWindows()) NativeLibrary.TryLoad("nvapi64.dll", out _);
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO | SDL_InitFlags.SDL_INIT_EVENTS))
            throw Refusal("There is no screen to open a window on");

        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GLContextFlag.SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        if (!visible) flags |= SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        Handle = SDL_CreateWindow(title, width, height, flags);
        if (Handle != null) _context = SDL_GL_CreateContext(Handle);
        // A Windows without the card's own driver gives what it has, which is OpenGL 1.1. This function came with 3.3.
        if (_context == null || SDL_GL_GetProcAddress("glVertexAttribDivisor") == 0) throw Refusal("This program draws with OpenGL 3.3, which the graphics driver doesn't offer");
        Gl = GL.GetApi(name => SDL_GL_GetProcAddress(name));
        GpuName = Gl.GetStringS(StringName.Renderer) ?? "";
        Device.Learn(Device.Machine with { GpuName = GpuName });
    }

    /// <summary>What draws, as the driver calls it.</summary>
    public string GpuName { get; }

    public GL Gl { get; }

    internal SDL_Window* Handle { get; private set; }

    /// <summary>Size of the picture in pixels, which on dense screens is more than the window's own measure.</summary>
    public (int Width, int Height) PixelSize
    {
        get
        {
            int width, height;
            SDL_GetWindowSizeInPixels(Handle, &width, &height);
            return (Math.Max(1, width), Math.Max(1, height));
        }
    }

    /// <summary>What the system shows for the game in lists of windows.</summary>
    public Texture Icon
    {
        set
        {
            if (value.Pixels is not { } pixels) return;
            // Systems count rows from the top.
            var rows = new uint[pixels.Length];
            for (var y = 0; y < value.Height; y++) pixels.AsSpan(y * value.Width, value.Width).CopyTo(rows.AsSpan((value.Height - 1 - y) * value.Width));
            fixed (uint* data = rows)
            {
                var surface = SDL_CreateSurfaceFrom(value.Width, value.Height, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, (nint)data, value.Width * sizeof(uint));
                SDL_SetWindowIcon(Handle, surface);
                SDL_DestroySurface(surface);
            }
        }
    }

    /// <summary>Makes the picture this many pixels large. A window that would stick out of its screen gets smaller in the same shape, or moves.</summary>
    public void Resize(int width, int height)
    {
        var density = Math.Max(1f, SDL_GetWindowPixelDensity(Handle));
        var (wide, high) = (width / density, height / density);
        SDL_Rect room;
        if (!SDL_GetDisplayUsableBounds(SDL_GetDisplayForWindow(Handle), &room))
        {
            SDL_SetWindowSize(Handle, (int)MathF.Round(wide), (int)MathF.Round(high));
            return;
        }

        int top, left, bottom, right, x, y;
        // Not every system tells how large the frame is. Then it has room enough above.
        if (!SDL_GetWindowBordersSize(Handle, &top, &left, &bottom, &right)) (top, left, bottom, right) = (room.h / 20, 0, 0, 0);
        var fits = Math.Min(1f, Math.Min((room.w - left - right) / wide, (room.h - top - bottom) / high));
        (width, height) = ((int)MathF.Round(wide * fits), (int)MathF.Round(high * fits));
        SDL_SetWindowSize(Handle, width, height);
        SDL_GetWindowPosition(Handle, &x, &y);
        SDL_SetWindowPosition(Handle, Math.Clamp(x, room.x + left, room.x + room.w - right - width), Math.Clamp(y, room.y + top, room.y + room.h - bottom - height));
    }

    public bool VerticalSync
    {
        // Not every screen can; then it simply stays off.
        set => SDL_GL_SetSwapInterval(value ? 1 : 0);
    }

    /// <summary>Tells the player why there is no window: on the console, and in a box for whoever has none.</summary>
    public static void Complain(string title, string message)
    {
        Console.Error.WriteLine(message);
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, message, null);
    }

    public void Swap() => SDL_GL_SwapWindow(Handle);

    public void Dispose()
    {
        if (_context != null) SDL_GL_DestroyContext(_context);
        if (Handle != null) SDL_DestroyWindow(Handle);
        _context = null;
        Handle = null;
    }

    private static PlatformNotSupportedException Refusal(string reason) => new($"{reason} ({SDL_GetError()}).");
}
