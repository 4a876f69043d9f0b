namespace Quellor.Content;

/// <summary>All human movements, and the controller that plays them.</summary>
internal static class ClipBook
{
    /// <summary>Armed ones hold a rifle in their strips.</summary>
    public static readonly (string Kind, bool Armed, Func<IEnumerable<Clip>> Clips)[] Kinds =
    [
        ("walking", true, WalkingClips.All),
        ("standing", true, StandingClips.All),
        ("hits", true, HitClips.All),
        ("falls", false, FallClips.All),
        ("lying", true, LyingClips.All),
        ("hands", false, HandClips.All),
        ("helping", false, HelpClips.All),
    ];

    private static Dictionary<string, Clip>? _clips;

    /// <summary>Made once in a process: they never change.</summary>
    public static Dictionary<string, Clip> Clips => _clips ??= Kinds.SelectMany(kind => kind.Clips()).ToDictionary(clip => clip.Name);

    public static AnimationController Controller { get => field ??= HumanController.Build(name => Clips[name]); }
}
