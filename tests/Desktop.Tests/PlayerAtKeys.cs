using System.Diagnostics;
using SDL;

namespace Quellor.Desktop.Tests;

/// <summary>
/// Plays one of the <see cref="Evenings"/> in the process of a game. He looks at what is on the screen, never at the time, so a busy machine only makes him slow.
/// When something doesn't come, he says what he waits for and what he sees instead, and ends the game with an error.
/// </summary>
internal static class PlayerAtKeys
{
    public const string EveningVariable = "QUELLOR_TEST_EVENING";

    /// <summary>Seconds for one thing to come. With two processors for all tests, a map takes minutes to load.</summary>
    private const double Patience = 600;

    /// <summary>A second. Without a screen to wait for, a game would draw as many as it can.</summary>
    private const int Frames = 20;

    private static IEnumerator<Sight>? _evening;
    private static Sight? _waitsFor;
    private static double _since, _nextTry;
    private static long _triedAt;

    /// <param name="What">He waits for, in words.</param>
    /// <param name="Tries">What he does meanwhile, again and again.</param>
    /// <param name="Every">Seconds, and some frames: people look before they press again.</param>
    public sealed record Sight(string What, Func<bool> IsThere, Action? Tries = null, double Every = 0.3);

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void SitDown()
    {
        if (Environment.GetEnvironmentVariable(EveningVariable) is not { } name) return;
        _evening = Evenings.Named(name).GetEnumerator();
        // Before the window's own events are read.
        Loop.On(FramePhase.Devices, "Player at the keys", Play, order: -1);
    }

    public static Sight Press(SDL_Scancode key, string until, Func<bool> isThere) => new(until, isThere, () => Keys.Tap(key));

    private static void Play()
    {
        Display.FrameCap = Frames;
        try
        {
            if (_waitsFor is { } sight && !sight.IsThere())
            {
                if (Clock.RealTime - _since > Patience) GiveUp($"{sight.What} didn't come");
                if (sight.Tries is null || Clock.RealTime < _nextTry || (sight.Every > 0 && Clock.Frame - _triedAt < 5)) return;
                (_nextTry, _triedAt) = (Clock.RealTime + sight.Every, Clock.Frame);
                sight.Tries();
                return;
            }

            if (_evening?.MoveNext() != true) return;
            (_waitsFor, _since) = (_evening.Current, Clock.RealTime);
            Log.Info($"[Player] waits for {_waitsFor.What}");
        }
        catch (Exception fault)
        {
            GiveUp($"{fault}");
        }
    }

    private static void GiveUp(string why)
    {
        Log.Info($"[Player] {why}. On the screen: {Scenes.Active.Name}, {MenuScreen.Top?.GetType().Name ?? "no menu"}, \"{UiEvents.Selected?.Name}\" chosen; "
            + string.Join(" | ", Scenes.FindAll<UiText>().Select(static text => text.Text).Where(static text => text.Length > 0).Distinct().Take(60)));
        Console.Out.Flush();
        // At once, whatever the program hangs on.
        using var program = Process.GetCurrentProcess();
        program.Kill();
    }
}
