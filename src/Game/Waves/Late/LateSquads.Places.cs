namespace Quellor;

// Where mortar teams, squads on ropes and heavy guns may go, in metres.
public static partial class LateSquads
{
    internal const float PitMinFromPlayers = 25f, PitMinFromHoldout = 35f, PitMinFromGate = 10f;

    /// <summary>A longer walk makes a pit no better.</summary>
    internal const float PitBestPath = 95f;

    internal const float RopeMin = 12f, RopeMax = 25f, RopeMinFromGate = 8f;

    /// <summary>Places chosen by hand may lie farther away.</summary>
    internal const float RopePlacedMax = 45f;

    internal const float HoldoutRadius = 8f;

    internal const float LaneMin = 25f, LaneMax = 40f, LaneMinFromPlayers = 10f;

    /// <summary>Height of a heavy gun's barrel.</summary>
    internal const float MuzzleY = 0.8f;
}
