namespace Quellor;

/// <summary>How companions walk and stand about: each can be told from the others against the light.</summary>
public static class CompanionManners
{
    /// <summary>Upright and light on his feet.</summary>
    private static readonly Manner Wren = new()
    {
        Cadence = 1.04f, Lean = -2f, Bounce = 0.016f, Sway = 0.01f, Swing = 5f, GunTurn = Look.Euler(30f, -30f, 6f), GunAt = new(-0.02f, -0.2f, 0.02f),
    };

    /// <summary>Small steps behind the shield.</summary>
    private static readonly Manner Rook = new() { Cadence = 1.06f, Lean = 3f, Width = 0.03f, Sway = 0.02f };

    /// <summary>Stalks: low, with long slow steps that don't rock her rifle.</summary>
    private static readonly Manner Finch = new()
    {
        Cadence = 0.9f, Lean = 12f, Low = 0.1f, GunTurn = Look.Euler(46f, -12f, 4f), GunAt = new(0.05f, -0.25f, 0.03f),
    };

    /// <summary>Rolls from foot to foot like a bear, the launcher at his hip.</summary>
    private static readonly Manner Brant = new()
    {
        Cadence = 0.82f, Lean = 1f, Width = 0.075f, Sway = 0.05f, Bounce = 0.012f, Roll = 7f, Swing = 7f, GunTurn = Look.Euler(-20f, -20f), GunAt = new(0.05f, -0.37f, 0f),
    };

    /// <summary>Bent forward under his tools, in quick short steps, the machine gun level at his hip.</summary>
    private static readonly Manner Dunlin = new()
    {
        Cadence = 1.16f, Lean = 11f, Low = 0.02f, Width = 0.02f, Roll = 3f, GunTurn = Look.Euler(6f, -34f, 0f), GunAt = new(0.02f, -0.3f, 0f),
    };

    /// <summary>Tall and proud, hips swinging, the muzzle to the sky.</summary>
    private static readonly Manner Rey = new()
    {
        Cadence = 0.94f, Lean = -6f, Sway = 0.03f, Swing = 9f, Roll = -2f, GunTurn = Look.Euler(-52f, -38f), GunAt = new(-0.03f, -0.14f, 0.03f),
    };

    public static Manner Of(CompanionKind who) => who switch
    {
        CompanionKind.Shield => Rook,
        CompanionKind.Marksman => Finch,
        CompanionKind.Grenadier => Brant,
        CompanionKind.Engineer => Dunlin,
        CompanionKind.Harrier => Rey,
        _ => Wren,
    };
}
