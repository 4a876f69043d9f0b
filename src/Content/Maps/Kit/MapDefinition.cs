namespace Quellor.Content;

/// <summary>
/// A place to fight over. A map says what it is made of, how far it reaches and what stands on it; what every match needs comes with it.
/// </summary>
public abstract class MapDefinition : SceneDefinition
{
    private protected MapKit _kit = null!;

    public sealed override string Name => GetType().Name;

    /// <summary>What chance decides about looks is the same each time.</summary>
    private protected abstract int Seed { get; }

    /// <summary>How far the fight reaches: what circles over it, the radar, and the first picture of a match go by it.</summary>
    private protected abstract ((float From, float To) X, (float From, float To) Z) Reach { get; }

    /// <summary>Where players start: the place, and the yaw they look along. The first is the place to hold.</summary>
    private protected abstract (Vector3 At, float Yaw)[] Starts { get; }

    /// <summary>Everything that somebody could walk on, with the rooms behind the gates.</summary>
    private protected abstract Bounds Walkable { get; }

    public sealed override void Build()
    {
        _kit = new MapKit(Materials(), Seed);
        BuildPlaces();
        Daylight.Cast(new Bounds(new Vector3(Reach.X.From, Walkable.Min.Y + 0.6f, Reach.Z.From), new Vector3(Reach.X.To, MathF.Min(Walkable.Max.Y, 14f), Reach.Z.To)), Combatant.EnvMask & ~Layers.Mask("Destructible"));
        _kit.PlayArea(Reach.X, Reach.Z, slopes: Hillsides);
        MatchObjects.Place(_kit, Starts);
        _kit.Survey(Walkable);
    }

    /// <summary>Slopes around the map over which helicopters have to fly, see <see cref="PlayArea.slopes"/>.</summary>
    private protected virtual Func<float, float, float>? Hillsides => null;

    private protected abstract Palette Materials();

    private protected abstract void BuildPlaces();
}
