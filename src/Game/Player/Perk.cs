namespace Quellor;

/// <summary>What a player can train for the length of a run. The numbers travel and are saved.</summary>
public enum Perk
{
    None = 0,
    Quickhands = 1,
    SnapSight = 2,
    SteadyHands = 3,
    FleetFoot = 4,
    IronNerve = 5,
    FlakLiner = 6,
    Bandolier = 7,

    /// <summary>No longer taught; old saves may name it.</summary>
    TwinSlings = 8,

    LongStride = 9,
    QuickDraw = 10,
}
