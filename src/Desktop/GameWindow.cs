using System.Diagnostics;
using System.Runtime;
using System.Runtime.InteropServices;

namespace Quellor.Desktop;

/// <summary>The game in a window: events in, a frame, the picture out.</summary>
internal static class GameWindow
{
    private const string Title = "Quellor";

    /// <summary>Enough for a partner over the net while nothing is drawn here.</summary>
    private const int HiddenFrames = 30;

    /// <param name="device">Pretends to run on this; the mouse is its finger.</param>
    /// <param name="shot">Shows this view instead of the game. The player's own files stay untouched then.</param>
    /// <param name="moment">Of the view, to go on from.</param>
    /// <param name="choose">What else was asked for, before anything is shown.</param>
    public static int Run(DeviceProfile? device = null, Shot? shot = null, string? moment = null, Action? choose = null)
    {
        try
        {
            AskForOpenSsl();
            using var window = new GlWindow(Title, 1280, device is null ? 720 : 1280 * device.Height / device.Width, visible: true);
            using var renderer = new GlRenderer(window.Gl);
            Run(window, renderer, device, shot, moment, choose);
        }
        catch (PlatformNotSupportedException fault)
        {
            GlWindow.Complain(Title, fault.Message);
            return 1;
        }

        if (Device.RestartAsked) StartAnew();
        return 0;
    }

    private static void Run(GlWindow window, GlRenderer renderer, DeviceProfile? device, Shot? shot, string? moment, Action? choose)
    {
        if (shot is null) DataFolder.Claim(DataFolder.OfUser(Title));
        using var log = shot is null ? new LogFile(DataFolder.Path) : null;
        AppDomain.CurrentDomain.UnhandledException += static (_, end) => Log.Error($"[{Title}] {end.ExceptionObject}");
        Log.Info($"[{Title}] {Device.AppVersion} on {RuntimeInformation.OSDescription}, drawn by {window.GpuName}");
        if (shot is null) Preferences.Open(DataFolder.Path);
        using var events = new WindowEvents(window);
        using var speakers = new Speakers();
        using var microphone = new SystemMicrophone();
        Microphone.Device = microphone;
        Loop.Begin();
        if (shot is null)
        {
            // Else the first match of every evening would begin with the same luck.
            Dice.Rules.Seed(Random.Shared.Next());
            Dice.Effects.Seed(Random.Shared.Next());
        }

        if (Device.DrawsInSoftware) Quality.MachineLevel = QualityLevel.Software;
        if (device is not null) Device.Profile = device;
        else if (shot is null) Display.Show(WindowKind.Borderless, 0, 0);
        choose?.Invoke();
        if (shot is null && Device.IsMobile) PretendedStore.Open();
        events.FitScreen();
        if (shot is null) Online.Use(RealServices.Make(new ServicePlace()));
        LanDiscovery.Speaks = shot is null;
        if (shot is not null) Scenes.Define(shot.Name, () => shot);
        Loop.On(FramePhase.Devices, "Window", events.Pump);
        using var shortcuts = shot is null && OperatingSystem.IsWindows() ? new HelpShortcuts() : null;
        if (shortcuts is not null) Loop.On(FramePhase.Devices, "Help shortcuts", shortcuts.Follow);
        var (isOpen, isPainting) = (shot is null, false);
        Loop.On(FramePhase.Draw, "Picture", () =>
        {
            if (events.Hidden || !isOpen) return;
            var (width, height) = window.PixelSize;
            renderer.DrawOnWindow(width, height, Show);
            isPainting = true;
            if (Device.DrawsInSoftware) window.Gl.Flush();
            else Show();
        });
        Loop.Start(shot?.Name);
        if (shot is not null) GoTo(shot, moment);
        isOpen = true;
        ThermalGuard.FramesAreReal = shot is null;
        if (UiTheme.Emblem is { } emblem) window.Icon = emblem.Texture;
        // From here on a stutter costs more than some memory does.
        GCSettings.LatencyMode = GCLatencyMode.SustainedLowLatency;
        // The computer shuts down, the player logs out, or he ends the terminal from which he has started it. Windows sends no such word to games: matches also save when their player turns to something else.
        using var shutdown = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        var pacer = new FramePacer();
        while (!Device.QuitAsked)
        {
            var cap = events.Hidden ? HiddenFrames : Display.FrameCap;
            if (!pacer.IsDue(cap) || Scenes.Pending is not null) Show();
            Loop.Step(pacer.Next(cap), DateTime.UtcNow);
        }

        Loop.Quit();
        RealServices.Finish();
        Preferences.Close();
        DataFolder.Release();

        // As the window's button does, with everything saved. Systems may ask more than once, but a player who does so won't wait.
        static void End(PosixSignalContext signal)
        {
            signal.Cancel = signal.Signal != PosixSignal.SIGINT || !Device.QuitAsked;
            Device.Quit();
        }

        // Without a graphics processor this waits until all is painted. When the next frame is due before that, the game thinks on meanwhile.
        void Show()
        {
            if (!isPainting) return;
            isPainting = false;
            renderer.Complete();
            window.Swap();
        }
    }

    /// <summary>Plays a view up to a moment. Without one, a view with a player in it is his at once, and any other goes on from its first.</summary>
    private static void GoTo(Shot shot, string? moment)
    {
        Loop.StepFor(0.1f);
        if (moment is null && PlayerCombat.Local.Exists()) return;
        // Never disposed, as the view would clear away what it shows.
        var moments = shot.Play().GetEnumerator();
        while (moments.MoveNext() && !moments.Current.StartsWith(moment ?? "", StringComparison.Ordinal))
        {
        }
    }

    /// <summary>Without it the runtime ends the whole program at the first signature, and says so on a console that nobody sees.</summary>
    private static void AskForOpenSsl()
    {
        if (!OperatingSystem.IsLinux()) return;
        foreach (var name in (ReadOnlySpan<string>)["libssl.so.3", "libssl.so.1.1", "libssl.so"])
            if (NativeLibrary.TryLoad(name, out _)) return;
        throw new PlatformNotSupportedException($"{Title} needs OpenSSL, which this system lacks. Install the package \"libssl3\" or \"openssl\", and start the game again.");
    }

    private static void StartAnew()
    {
        var program = Environment.ProcessPath!;
        // Started as "dotnet Quellor.dll", the program is an argument of another one.
        string[] before = Path.GetFileNameWithoutExtension(program) == "dotnet" ? [Environment.GetCommandLineArgs()[0]] : [];
        using var next = Process.Start(program, [.. before, .. Environment.GetCommandLineArgs()[1..]]);
    }
}
