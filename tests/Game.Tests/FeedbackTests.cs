namespace Quellor.Game.Tests;

/// <summary>What players can say when something broke.</summary>
public sealed class FeedbackTests : GameTest
{
    [Fact]
    public void After_a_crash_in_wave_7_the_log_ends_with_its_cause_and_names_nobody()
    {
        var folder = DataFolder.Path;
        using var log = new LogFile(folder);
        GameSettings.SetCallsign("RAVEN-7");
        ServicePlace.Chosen = ServiceAddress.Parse("play.example.org");
        CrashReport.Boot();
        var session = NetSession.Ensure();
        Assert.True(session.StartSolo());
        session.LoadMatch("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.StartWave(7);
        Loop.StepFor(1.5f);
        try
        {
            throw new InvalidOperationException("RAVEN-7 lost 203.0.113.7 and PLAY.EXAMPLE.ORG");
        }
        catch (InvalidOperationException fault)
        {
            Log.Error($"[Quellor] {fault}");
        }

        var text = File.ReadAllText(Path.Combine(folder, "log.txt"));
        var end = text[text.LastIndexOf("Error:", StringComparison.Ordinal)..];
        Assert.StartsWith("Error: [Quellor] System.InvalidOperationException: <private> lost <address> and <private>  [map=zirodidez wave=7 mode=solo]", end);
        Assert.Contains("at Quellor.Game.Tests.FeedbackTests", end);
        Assert.DoesNotContain("RAVEN", text, StringComparison.OrdinalIgnoreCase);

        // Whoever wants none has none, from the next start on, too.
        CrashReport.Consent = false;
        Log.Info("[Test] unheard");
        Assert.Empty(Directory.GetFiles(folder, "log*"));
        CrashReport.Consent = true;
        CrashReport.DeleteLocalLogs(stopForSession: true);
        Log.Info("[Test] unheard");
        Assert.Empty(Directory.GetFiles(folder, "log*"));
    }
}
