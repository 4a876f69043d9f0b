namespace Quellor;

/// <summary>Particle systems of the weather. What is missing is left alone, so that a map can do without any of them.</summary>
public abstract partial class MapWeather
{
    private static int _roofMask;

    /// <summary>What keeps the rain off: everything that stands, but no panes, drums or bodies.</summary>
    protected static int RoofMask => _roofMask != 0 ? _roofMask : _roofMask = ~Layers.Mask("Player", "Enemy", "Ally", "Corpse", "ViewModel", "PlayerClip", "Destructible", "NoQuery", "Planted");

    /// <summary>A system that goes along with the weather's own object. Particles stay where they are once they are out.</summary>
    /// <param name="shape">Size, life, drift: whatever it needs.</param>
    protected Particles? NewSystem(string name, Material? material, int max, Action<Particles> shape)
    {
        if (material is null) return null;
        var made = new SceneObject(name, Transform) { Layer = GameLayers.NoQuery };
        return made.Add<Particles>(particles =>
        {
            (particles.Material, particles.Max, particles.Shadows, particles.SortBias) = (material, Math.Min(max, Budget.Most), ShadowMode.Off, 10f);
            shape(particles);
        });
    }

    /// <summary>Particles appear and vanish softly, at shares of their lives.</summary>
    protected static Gradient Fade(float inAt, float outAt, float peak = 1f) => new([(0f, Color.White)], [(0f, 0f), (inAt, peak), (outAt, peak), (1f, 0f)]);

    /// <summary>How much of the view one particle may cover, at most.</summary>
    protected static void SetLargest(Particles? system, float usual, float affordable)
    {
        if (system.Exists()) system.MaxOnScreen = Math.Min(usual, affordable);
    }

    /// <summary>Particles a second. At 0 those in the air finish their lives.</summary>
    protected static void SetRate(Particles? system, float rate)
    {
        if (!system.Exists()) return;
        system.Rate = rate;
        if (rate > 0f && !system.Playing) system.Play();
        else if (rate <= 0f) system.Stop();
    }

    /// <summary>Somewhere around one of these places that is neither at the viewer's feet nor too far to be seen; null when none was found.</summary>
    /// <param name="radii">How far around; <paramref name="usual"/> where none is given.</param>
    protected static Vector3? Around(Vector3[] places, float[] radii, float usual, Vector3 eyes, float nearest, float farthest)
    {
        const int Tries = 6;
        for (var i = 0; i < Tries; i++)
        {
            var index = Dice.Effects.Range(0, places.Length);
            var place = places[index];
            if (Maths.FlatDistance(place, eyes) is var away && (away <= nearest || away >= farthest)) continue;
            var aside = Dice.Effects.InsideCircle() * (index < radii.Length ? radii[index] : usual);
            return place + new Vector3(aside.X, 0f, aside.Y);
        }

        return null;
    }

    /// <summary>Something solid within so many metres overhead.</summary>
    protected static bool UnderRoof(Vector3 eyes, float within) => Physics.Ray(eyes + Vector3.UnitY * 0.3f, Vector3.UnitY, within, RoofMask, out _);

    /// <summary>A low roof, and walls on three sides: neither a canopy nor a high hall.</summary>
    protected static bool DeepIndoors(Vector3 eyes)
    {
        const float Roof = 4f, Walls = 6f;
        if (!UnderRoof(eyes, Roof)) return false;
        var hits = 0;
        foreach (var side in (ReadOnlySpan<Vector3>)[Vector3.UnitZ, -Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitX])
            if (Physics.Ray(eyes, side, Walls, RoofMask, out _)) hits++;
        return hits >= 3;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _roofMask = 0;
}
