namespace Quellor;

/// <summary>What companions have to say.</summary>
[Pending("Companion voices")]
public static class CompanionVoice
{
    /// <summary>An occasion to speak. The numbers travel.</summary>
    public enum Line : byte
    {
        Contact, ContactMany, Rusher, Flanker, Marksman, Heavy, HeavyFlank, HeavyBackOpen, Surrounded, Reloading, Sidearm, LowAmmo, OutOfAmmo, Resupplied,
        MovingToYou, Retreat, TakingFire, Kill, FocusDown, ReviveComing, ReviveClear, ReviveReposition, ReviveStart, ReviveDone, ReviveAbort, SelfDowned,
        DownedHelp, DownedCant, SelfRevived, Respawned, WaveCleared, WaveStart, Upgrade, GiftThanks, AckFollow, AckHold, AckRegroup, AckDefend, AckFocus,
        FocusNone, TierFieldKit, TierHeavy, TierVeteran, RepairStart, RepairDone,
    }

    /// <param name="about">The place that it is about.</param>
    public static void Say(CompanionAI speaker, Line line, Vector3 about) { }
}
