using System.Globalization;

namespace Quellor;

/// <summary>What is kept of the first lesson: whether it is still to be given, what of it was done, and which hints were shown.</summary>
public static class TutorialState
{
    public const string MapId = "zirodidez";

    private const string KeyState = "quellor.tutorial.v1", KeySteps = "quellor.tutorial.steps.v1", KeyJit = "quellor.tutorial.jit.v1", KeyFunnel = "quellor.tutorial.funnel.v1";

    private static bool _refused;

    /// <summary>The player has asked for the lesson; until he is back in the menu, or plays on after it.</summary>
    public static bool Replay { get; private set; }

    /// <summary>He has asked for the lesson, and not refused it since.</summary>
    public static bool Repeats => Replay && !_refused;

    /// <summary>Done unless <see cref="Greet"/> has found somebody new.</summary>
    public static TutState State
    {
        get => (TutState)Preferences.GetInt(KeyState, (int)TutState.Done);
        set => Keep(KeyState, (int)value);
    }

    public static int Steps => Preferences.GetInt(KeySteps, 0);

    public static int Jit => Preferences.GetInt(KeyJit, 0);

    /// <param name="seconds">From when it was first asked for.</param>
    public static void MarkStep(TutStep step, float seconds)
    {
        if (TutorialRules.Has(Steps, (int)step)) return;
        Preferences.Set(KeyFunnel, TutorialRules.FunnelSet(Preferences.GetString(KeyFunnel, ""), step, seconds));
        Keep(KeySteps, TutorialRules.With(Steps, (int)step));
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"[Tutorial] {TutorialRules.Tag(step)} done {seconds:0.0}s"));
    }

    public static void MarkJit(TutJit hint)
    {
        if (TutorialRules.Has(Jit, (int)hint)) return;
        Keep(KeyJit, TutorialRules.With(Jit, (int)hint));
        Log.Info($"[Tutorial] {TutorialRules.Tag(hint)} shown");
    }

    /// <summary>Begins the first map with the lesson, whatever was done of it. Whether it was done already stays known.</summary>
    public static void StartReplay()
    {
        if (MapCatalog.Get(MapId) is not { InBuild: true } map)
        {
            Log.Warn("[Tutorial] replay: Zirodidez is not in this build");
            return;
        }

        Keep(KeySteps, 0);
        Keep(KeyJit, 0);
        (Replay, _refused) = (true, false);
        SettingsMenu.CloseIfOpen();
        RunSave.CancelPending();
        (MatchConfig.mapId, MatchConfig.mode) = (map.id, MatchMode.Solo);
        MainMenu.StartSolo();
    }

    public static void Refuse()
    {
        _refused = true;
        State = TutState.Skipped;
    }

    /// <summary>The map begins anew. After the lesson that is a run like any other, unless it would take the place of one that waits there.</summary>
    public static void PlayOn() => Replay = Replay && (TutorialCoach.CoreRunning || RunSave.Peek(MapId) is not null);

    /// <summary>The program starts: whoever has never played is to have the lesson.</summary>
    public static void Greet()
    {
        if (!Preferences.Has(KeyState))
        {
            State = Profile.XP > 0 ? TutState.Done : TutState.Pending;
            Log.Info($"[Tutorial] first boot of this version: {(State == TutState.Done ? "done (existing save)" : "pending (new install)")}");
        }
        else if (!Enum.IsDefined(State)) State = TutState.Done;
    }

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void Boot() => Scenes.Loaded += EndReplay;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Replay = _refused = false;
        Scenes.Loaded -= EndReplay;
    }

    private static void EndReplay(Scene scene) => Replay &= MapCatalog.ForScene(scene.Name) is not null;

    private static void Keep(string key, int value)
    {
        if (Preferences.GetInt(key, -1) == value) return;
        Preferences.Set(key, value);
        Preferences.Flush();
    }
}
