namespace Quellor;

/// <summary>What a rank allows, in the words of the menus.</summary>
public static class CompanionRules
{
    /// <summary>A kind that came over the net.</summary>
    public static CompanionKind Sanitize(byte raw) => raw < CompanionDefs.Count ? (CompanionKind)raw : CompanionKind.Wren;

    public static bool IsUnlocked(CompanionDef def, int rank) => def.paid || rank >= def.unlockRank;

    /// <summary>On a card; empty once it is open.</summary>
    public static string LockTag(CompanionDef def, int rank) => IsUnlocked(def, rank) ? "" : $"RANK {def.unlockRank}";

    /// <summary>What there is to do for it, in a sentence.</summary>
    public static string LockLine(CompanionDef def, int rank) => $"{def.displayName}: unlocks at rank {def.unlockRank} (you are rank {rank}).";
}
