using System.Diagnostics;

namespace Quellor.Desktop;

/// <summary>The game in a window: events in, a frame, the picture out.</summary>
internal static class GameWindow
{
    private const double MinimisedFrame = 0.1;

    public static int Run()
    {
        GlWindow window;
        try
        {
            window = new GlWindow("Quellor", 1280, 720, visible: true);
        }
        catch (PlatformNotSupportedException fault)
        {
            Console.Error.WriteLine(fault.Message);
            return 1;
        }

        using (window)
        {
            DataFolder.Path = DataFolder.OfUser("Quellor");
            Preferences.Open(DataFolder.Path);
            var events = new WindowEvents(window);
            window.VerticalSync = true;
            using var renderer = new GlRenderer(window.Gl);
            Loop.Begin();
            if (Device.DrawsInSoftware) RenderQuality.Use(QualityLevel.Software);
            var (width, height) = window.PixelSize;
            Screen.Resize(width, height);
            Loop.On(FramePhase.Devices, "Window", events.Pump);
            Loop.On(FramePhase.Draw, "Picture", () =>
            {
                if (events.Minimised) return;
                renderer.DrawFrame();
                renderer.Present(Screen.Width, Screen.Height);
                window.Swap();
            });
            Loop.Start();
            Play(events);
            Loop.Quit();
            Preferences.Close();
            return 0;
        }
    }

    private static void Play(WindowEvents events)
    {
        var last = Stopwatch.GetTimestamp();
        while (!events.CloseAsked && !Device.QuitAsked)
        {
            if (events.Minimised) Thread.Sleep(TimeSpan.FromSeconds(MinimisedFrame));
            var now = Stopwatch.GetTimestamp();
            var delta = (float)Stopwatch.GetElapsedTime(last, now).TotalSeconds;
            last = now;
            Loop.Step(delta, DateTime.UtcNow);
        }
    }
}
