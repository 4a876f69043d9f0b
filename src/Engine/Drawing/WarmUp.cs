namespace Quellor.Engine;

/// <summary>
/// Draws every way of shading once, unseen, while a game loads. Drivers make a program ready when it first draws, which would
/// stall the game in the middle of its first explosion.
/// </summary>
public static class WarmUp
{
    private static readonly List<Material> Waiting = [];
    private static readonly Queue<Action> Errands = [];
    private static int _done, _errandsDone;
    private static bool _begun;

    /// <summary>Adds a material that scenes don't show from the start, such as an effect's. One of each name is enough.</summary>
    /// <returns>The material.</returns>
    public static Material Add(Material material)
    {
        if (!Waiting.Exists(one => one.Name == material.Name)) Waiting.Add(material);
        return material;
    }

    /// <summary>Adds anything else that would stall a game later, such as taking pictures for its menus. Headless nobody waits for it.</summary>
    public static void Add(Action errand)
    {
        if (GlRenderer.Current is not null) Errands.Enqueue(errand);
    }

    /// <summary>Works for about this long. Call it each frame until it returns 1; headless it does at once.</summary>
    /// <returns>Share of the work that is done.</returns>
    public static float Step(float milliseconds)
    {
        if (GlRenderer.Current is not { } renderer) return 1f;
        if (!_begun) Waiting.InsertRange(0, CommonLooks());
        _begun = true;
        var start = System.Diagnostics.Stopwatch.GetTimestamp();
        if (_done == 0) renderer.DrawFinishSamples();
        while (System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds < milliseconds)
        {
            if (_done < Waiting.Count)
            {
                renderer.DrawSample(Waiting[_done++]);
                continue;
            }

            if (!Errands.TryDequeue(out var errand)) break;
            _errandsDone++;
            errand();
        }

        var left = Waiting.Count - _done + Errands.Count;
        return left == 0 ? 1f : (_done + _errandsDone) / (float)(_done + _errandsDone + left);
    }

    /// <summary>All combinations that maps, bodies and effects are made of.</summary>
    private static IEnumerable<Material> CommonLooks()
    {
        foreach (var blend in Enum.GetValues<Blend>())
            foreach (var shading in Enum.GetValues<Shading>())
                yield return new Material("Sample") { Shading = shading, Blend = blend, Color = Color.Clear };
        yield return new Material("Sample") { Shading = Shading.Unlit, Outline = 1f };
    }

    /// <summary>Another quality level has other programs.</summary>
    internal static void Restart() => _done = 0;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Waiting.Clear();
        Errands.Clear();
        _done = _errandsDone = 0;
        _begun = false;
    }
}
