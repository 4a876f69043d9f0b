namespace Quellor;

// Medics, jammers and squad leaders. Metres, seconds and points of damage.
public static partial class LateEnemyRules
{
    internal const float JamRadius = 15f;

    internal const float MedicSeekRadius = 25f, MedicMaxRise = 3f, MedicMinBleedLeft = 2f;

    /// <summary>How far a leader throws his smoke.</summary>
    internal const float LeaderThrowMin = 6f, LeaderThrowMax = 28f;

    internal const int StrikeShells = 4;

    /// <summary>All shells but the first land this far from the mark.</summary>
    internal const float StrikeRing = 2f;

    internal const float StrikeShellDamage = 140f, StrikeShellRadius = 6f;

    /// <summary>Share of the damage that is left at the rim.</summary>
    internal const float StrikeShellEdge = 0.1f;
}
