namespace Quellor.Content;

/// <summary>All human movements by name, and the controller that plays them. Made once in a process: they never change.</summary>
internal static class ClipBook
{
    /// <summary>Armed ones hold a rifle in their pictures.</summary>
    public static readonly (string Kind, bool Armed, Func<IEnumerable<Movement>> Movements)[] Kinds =
    [
        ("walking", true, WalkingClips.All),
        ("standing", true, StandingClips.All),
        ("hits", true, HitClips.All),
        ("falls", false, FallClips.All),
        ("ends of bosses", true, BossClips.All),
        ("lying", true, LyingClips.All),
        ("guns", true, HandClips.WithGuns),
        ("throwing", false, HandClips.WithoutRifle),
        ("helping", false, HelpClips.All),
    ];

    private static readonly Dictionary<string, Movement> Movements = Kinds.SelectMany(kind => kind.Movements()).ToDictionary(movement => movement.Name);

    public static IReadOnlyCollection<Movement> All => Movements.Values;

    /// <summary>The controller wants nearly all clips, so they are recorded side by side.</summary>
    public static AnimationController Controller
    {
        get
        {
            if (field is not null) return field;
            Parallel.ForEach(Movements.Values, movement => _ = movement.Clip);
            return field = HumanController.Build(Find);
        }
    }

    public static Clip Find(string name) => Movements[name].Clip;
}
