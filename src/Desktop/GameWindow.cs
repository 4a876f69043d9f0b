using System.Diagnostics;

namespace Quellor.Desktop;

/// <summary>The game in a window: events in, a frame, the picture out.</summary>
internal static class GameWindow
{
    private const string Title = "Quellor";

    /// <summary>Enough for a partner over the net while nothing is drawn here.</summary>
    private const int HiddenFrames = 30;

    public static int Run()
    {
        GlWindow window;
        try
        {
            window = new GlWindow(Title, 1280, 720, visible: true);
        }
        catch (PlatformNotSupportedException fault)
        {
            GlWindow.Complain(Title, fault.Message);
            return 1;
        }

        using (window) Run(window);
        if (Device.RestartAsked) StartAnew();
        return 0;
    }

    private static void Run(GlWindow window)
    {
        Preferences.Open(DataFolder.Claim(DataFolder.OfUser(Title)));
        using var events = new WindowEvents(window);
        using var renderer = new GlRenderer(window.Gl);
        Loop.Begin();
        if (Device.DrawsInSoftware) RenderQuality.Use(QualityLevel.Software);
        events.FitScreen();
        Loop.On(FramePhase.Devices, "Window", events.Pump);
        Loop.On(FramePhase.Draw, "Picture", () =>
        {
            if (events.Hidden) return;
            renderer.DrawFrame();
            var (width, height) = window.PixelSize;
            renderer.Present(width, height);
            window.Swap();
        });
        Loop.Start();
        var pacer = new FramePacer();
        while (!Device.QuitAsked) Loop.Step(pacer.Next(events.Hidden ? HiddenFrames : Display.FrameCap), DateTime.UtcNow);
        Loop.Quit();
        Preferences.Close();
        DataFolder.Release();
    }

    private static void StartAnew()
    {
        var program = Environment.ProcessPath!;
        // Started as "dotnet Quellor.dll", the program is an argument of another one.
        string[] before = Path.GetFileNameWithoutExtension(program) == "dotnet" ? [Environment.GetCommandLineArgs()[0]] : [];
        using var next = Process.Start(program, [.. before, .. Environment.GetCommandLineArgs()[1..]]);
    }
}
