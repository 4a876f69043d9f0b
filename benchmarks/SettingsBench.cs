/*
 * Times three things in turn: a changed setting with its flush, opening the preferences that those
 * writes left behind, and showing the controls tab. The first two share a temporary folder, and
 * the second depends on the first, since its journal is what the start has to read. OpenTabs comes
 * after that folder is gone.
 */
namespace Quellor.Benchmarks;

/// <summary>A slider that saves on every step, a start with what a long evening has left in the journal, and the longest tab.</summary>
public sealed class SettingsBench : Bench
{
    public override string Name => "settings";

    public override void Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("quellor-bench-").FullName;
        Preferences.Open(folder);
        for (var i = 0; i < 500; i++) Preferences.Set($"settings.option{i}", i);
        var step = 0;
        var flush = Measure.Of(() =>
        {
            // Counting up makes each value new (0.01, 0.02, and past 1 later on), so no step
            // writes what is already there.
            Preferences.Set("settings.volume", ++step / 100f);
            Preferences.Flush();
        }, 1_000);
        report.AtMost("slider step", flush.Microseconds, "us", 50);
        report.AtMost("slider step allocates", flush.Bytes, "bytes", 1_000);
        Preferences.Close();
        var start = System.Diagnostics.Stopwatch.GetTimestamp();
        Preferences.Open(folder);
        report.AtMost("start after 9,000 steps", System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms", 100);
        Preferences.Close();
        Directory.Delete(folder, recursive: true);
        OpenTabs(report);
    }

    private static void OpenTabs(Report report)
    {
        Loop.Begin();
        Gamepad.Connect("Pad");
        SettingsMenu.Open();
        var settings = Scenes.FindFirst<SettingsMenu>()!;
        var open = Measure.Of(() =>
        {
            // The canvas update is timed too, so layout work that Show leaves to it is counted.
            settings.Show(SettingsMenu.Tab.Controls);
            Canvas.UpdateAll();
        }, 20);
        report.Row("rows of the longest tab", Scenes.FindObject("SettingsRows")!.Transform.Children.Count, "");
        report.AtMost("opening it", open.Microseconds / 1000, "ms", 10);
        Loop.Begin();
    }
}
