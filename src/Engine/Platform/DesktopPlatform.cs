using System.Net.NetworkInformation;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Quellor.Engine;

/// <summary>The desktop around a real window.</summary>
internal sealed unsafe class DesktopPlatform : IPlatform, IDisposable
{
    /// <summary>Other programs fetch it whenever somebody pastes there.</summary>
    private static byte[] _png = [], _bmp = [];

    private readonly GlWindow _window;
    private readonly PadEvents _pads;
    private readonly bool _hearsNetwork;
    private volatile bool _online;

    public DesktopPlatform(GlWindow window, PadEvents pads)
    {
        _window = window;
        _pads = pads;
        try
        {
            _online = NetworkInterface.GetIsNetworkAvailable();
            NetworkChange.NetworkAvailabilityChanged += NoteNetwork;
            _hearsNetwork = true;
        }
        catch (Exception fault) when (fault is NetworkInformationException or IOException or UnauthorizedAccessException)
        {
            // A sandbox may hide it. Whoever wants to go online finds out by trying.
            _online = true;
        }
    }

    public NetworkReach Network => _online ? NetworkReach.Local : NetworkReach.None;

    /// <summary>Pixels an inch on the screen where the window is now, as far as its owner's settings tell.</summary>
    public float Dpi => 96f * Math.Max(1f, SDL_GetWindowDisplayScale(_window.Handle));

    public string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value);
    }

    public IReadOnlyList<ScreenMode> ScreenModes
    {
        get
        {
            using var modes = SDL_GetFullscreenDisplayModes(SDL_GetDisplayForWindow(_window.Handle));
            var found = new List<ScreenMode>();
            for (var i = 0; i < (modes?.Count ?? 0); i++) found.Add(ModeOf(modes![i]));
            return found;
        }
    }

    public ScreenMode DesktopMode
    {
        get
        {
            var mode = SDL_GetDesktopDisplayMode(SDL_GetDisplayForWindow(_window.Handle));
            return mode == null ? default : ModeOf(*mode);
        }
    }

    public double RefreshRate
    {
        get
        {
            var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(_window.Handle));
            return mode == null ? 0 : mode->refresh_rate;
        }
    }

    private static string Language
    {
        get
        {
            // On Linux it goes before all else, and SDL doesn't know it.
            if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("LC_ALL") is { Length: > 0 } all) return all;
            using var locales = SDL_GetPreferredLocales();
            return locales is { Count: > 0 } && Marshal.PtrToStringUTF8((nint)locales[0].language) is { Length: > 0 } language ? language : "en";
        }
    }

    public bool CopyPicture(byte[] png, byte[] bmp)
    {
        (_png, _bmp) = (Pinned(png), Pinned(bmp));
        fixed (byte* first = "image/png\0"u8, second = "image/bmp\0"u8)
        {
            var kinds = stackalloc byte*[] { first, second };
            return SDL_SetClipboardData(&Copied, null, 0, kinds, 2);
        }

        static byte[] Pinned(byte[] data)
        {
            var pinned = GC.AllocateUninitializedArray<byte>(data.Length, pinned: true);
            data.CopyTo(pinned, 0);
            return pinned;
        }
    }

    public bool OpenPage(string address) => SDL_OpenURL(address);

    public void KeepAwake(bool awake)
    {
        if (awake) SDL_DisableScreenSaver();
        else SDL_EnableScreenSaver();
    }

    public void LockPointer(bool locked) => SDL_SetWindowRelativeMouseMode(_window.Handle, locked);

    public void ShowPointer(bool visible)
    {
        if (visible) SDL_ShowCursor();
        else SDL_HideCursor();
    }

    public void Rumble(Gamepad pad, float heavy, float light, float seconds) => _pads.Rumble(pad, heavy, light, seconds);

    public void Vibrate(ReadOnlySpan<(int Milliseconds, float Strength)> steps)
    {
        // No desktop has a vibrator.
    }

    public void ShowWindow(WindowKind kind, int width, int height)
    {
        SDL_DisplayMode mode;
        var exclusive = kind == WindowKind.FullScreen
            && SDL_GetClosestFullscreenDisplayMode(SDL_GetDisplayForWindow(_window.Handle), width, height, 0f, false, &mode);
        SDL_SetWindowFullscreenMode(_window.Handle, exclusive ? &mode : null);
        SDL_SetWindowFullscreen(_window.Handle, kind != WindowKind.Window);
        // The desktop takes its time. A window has its frame only then, and what is built next should know the size.
        SDL_SyncWindow(_window.Handle);
        if (kind != WindowKind.Window) return;
        // One that its owner has made as large as the screen takes no size before it is let go.
        SDL_RestoreWindow(_window.Handle);
        SDL_SyncWindow(_window.Handle);
        _window.Resize(width, height);
        SDL_SyncWindow(_window.Handle);
    }

    public void SetVerticalSync(bool on) => _window.VerticalSync = on;

    /// <summary>The machine as far as a program can tell.</summary>
    public DeviceProfile Describe(string gpu) => DeviceProfile.Desktop with
    {
        GpuName = gpu,
        Language = Language,
        KeyLetters = KeyPlaces.Letters(),
        Dpi = Dpi,
        RefreshRates = [.. ScreenModes.Append(DesktopMode).Select(mode => mode.RefreshRate).Where(rate => rate > 0).DefaultIfEmpty(60).Distinct().Order()],
        Network = Network,
    };

    public void Dispose()
    {
        if (_hearsNetwork) NetworkChange.NetworkAvailabilityChanged -= NoteNetwork;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static nint Copied(nint nothing, byte* kind, nuint* length)
    {
        var data = Marshal.PtrToStringUTF8((nint)kind) switch { "image/png" => _png, "image/bmp" => _bmp, _ => [] };
        *length = (nuint)data.Length;
        return data.Length == 0 ? 0 : Marshal.UnsafeAddrOfPinnedArrayElement(data, 0);
    }

    /// <summary>Comes from another thread; the window looks at it once a frame.</summary>
    private void NoteNetwork(object? sender, NetworkAvailabilityEventArgs change) => _online = change.IsAvailable;

    private static ScreenMode ModeOf(in SDL_DisplayMode mode) =>
        new((int)MathF.Round(mode.w * mode.pixel_density), (int)MathF.Round(mode.h * mode.pixel_density), mode.refresh_rate);
}
