namespace Quellor;

/// <summary>Counts of a match's shots and damage on both sides, for diagnostics.</summary>
[Pending("Squad tallies and damage shares")]
public static class CombatStats
{
    public static void Reset() { }

    public static void Shot(Team team, bool hit) { }
}
