namespace Quellor.Content;

/// <summary>
/// What a gate looks like from the map, so that nobody mixes two up. Models stand in the opening, 3.2 m wide and 3 high around x 0, with the map's
/// wall from z 0 to 0.3; what closes it half-way tells players that it isn't for them.
/// </summary>
/// <param name="Shell">What the room behind it is made of.</param>
/// <param name="SignAt">Height of the board with its name; 0 for none, nor a lamp over it: the map has its own.</param>
/// <param name="LampOut">From the map's wall to its lamp, which hangs in front of the lintel.</param>
internal sealed record GateFace(string Name, Func<Mesh> Model, Func<Palette, Material> Shell, float SignAt = 4.08f, float LampOut = 0.12f)
{
    public static GateFace Shed { get; } = new("Shed gate", GateModels.Shed, palette => palette.Sheet);

    public static GateFace Hangar { get; } = new("Hangar door", GateModels.Hangar, palette => palette.Sheet, LampOut: 0.25f);

    public static GateFace Tunnel { get; } = new("Tunnel mouth", GateModels.Tunnel, palette => palette.Brick, 4.5f, 0.29f);

    public static GateFace Shop { get; } = new("Shop shutter", GateModels.Shop, palette => palette.Plaster, 3.95f, 0.28f);

    public static GateFace Garage { get; } = new("Garage door", GateModels.Garage, palette => palette.Brick);

    /// <summary>Also for corridors, which have low ceilings.</summary>
    public static GateFace Stairwell { get; } = new("Stair door", GateModels.Stairwell, palette => palette.Plaster, 3.42f);

    public static GateFace Yard { get; } = new("Yard gate", GateModels.Yard, palette => palette.Sheet);

    public static GateFace Culvert { get; } = new("Culvert mouth", GateModels.Culvert, palette => palette.Concrete, 4.3f, 0.45f);
}
