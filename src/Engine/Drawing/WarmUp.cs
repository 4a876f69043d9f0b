namespace Quellor.Engine;

/// <summary>
/// Draws every way of shading once, unseen, while a game loads. Drivers make a program ready when it first draws, which would
/// stall the game in the middle of its first explosion.
/// </summary>
public static class WarmUp
{
    private static readonly List<Material> Waiting = [];
    private static int _done;
    private static bool _begun;

    /// <summary>Adds a material that scenes don't show from the start, such as an effect's. One of each name is enough.</summary>
    /// <returns>The material.</returns>
    public static Material Add(Material material)
    {
        if (!Waiting.Exists(one => one.Name == material.Name)) Waiting.Add(material);
        return material;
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
        while (_done < Waiting.Count && System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds < milliseconds)
            renderer.DrawSample(Waiting[_done++]);
        return Waiting.Count == 0 ? 1f : _done / (float)Waiting.Count;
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
        _done = 0;
        _begun = false;
    }
}
