/*
 * Describes a small map to the base class: seed, extent, starts, materials and places. Define
 * registers it with Scenes once the code is loaded, and BuildPlaces fills it, the yard first, then
 * the bounds and the mood.
 */
namespace Quellor.Content;

/// <summary>A yard with a store in it.</summary>
public sealed partial class Depot : MapDefinition
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Define() => Scenes.Define<Depot>();

    public override IEnumerable<float> Prepare() => Surfaces.Paint(Surfaces.Earth, Surfaces.Brick, Surfaces.Concrete, Surfaces.Planks);

    private protected override int Seed => 7;

    private protected override ((float From, float To) X, (float From, float To) Z) Reach => ((-30f, 30f), (-30f, 30f));

    private protected override (Vector3 At, float Yaw)[] Starts => [(new Vector3(0f, 0f, 0f), 180f), (new Vector3(2f, 0f, 0f), 180f)];

    /// <summary>
    /// Goes 10 m beyond Reach on each side, and from 1 m below the ground to 9 m above it.
    /// </summary>
    private protected override Bounds Walkable => new(new Vector3(-40f, -1f, -40f), new Vector3(40f, 9f, 40f));

    private protected override Palette Materials() =>
        new() { Brick = Surfaces.Brick("#e0c8b0"), Dirt = new Dirt("Sand", new Color(0.8f, 0.68f, 0.5f), 0.6f, Color.Hex("#c0a070")) };

    private protected override void BuildPlaces()
    {
        BuildYard();
        _kit.KeepIn(Reach.X, Reach.Z, 9f);
        _kit.Mood("Overcast", MoodPresets.All());
    }
}
