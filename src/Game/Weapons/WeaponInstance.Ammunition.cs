namespace Quellor;

/// <summary>Rounds in the gun and in the pouch, and what fills them.</summary>
public sealed partial class WeaponInstance
{
    /// <summary>Fractions of rounds that boosted refills of a reward gun still owe.</summary>
    private float _refillCarry;

    /// <summary>Special rounds that are loaded.</summary>
    public RoundsKind Rounds { get; private set; }

    public int RoundsLeft { get; private set; }

    /// <summary>Alternate rounds of a reward gun, such as explosive bolts.</summary>
    public int RewardAltLeft { get; set; }

    public bool IsEmpty => Mag < 1;

    public bool IsTotallyEmpty => Mag < 1 && Reserve < 1;

    public int TotalAmmo => Mag + Reserve;

    public float AmmoFraction => Math.Min(1f, (float)(Mag + Reserve) / Math.Max(1, MagSize + MaxReserve));

    public int LowAmmoThreshold => Math.Max(1, (MagSize + 4) / 5);

    public bool IsFull =>
        Mag >= MagSize && Reserve >= MaxReserve && LauncherFull && (data.rewardAltAmmo < 1 || RewardAltLeft >= data.rewardAltAmmo);

    /// <summary>Rounds that a reward gun which is never filled at once takes next; while it is full, what it would take.</summary>
    public int NextRefill
    {
        get
        {
            var (carry, room) = (_refillCarry, Math.Max(0, MagSize - Mag) + Math.Max(0, MaxReserve - Reserve));
            var rounds = RefillRounds(ref carry);
            return room > 0 ? Math.Min(rounds, room) : rounds;
        }
    }

    /// <summary>Rounds from the ground: heavy reward guns get a few at a time.</summary>
    public int TakesAtOnce => Math.Min(MaxReserve - Reserve, data.rewardResupply > 0 ? data.rewardResupply : int.MaxValue);

    /// <summary>Everything full, but for heavy reward guns, which get a few rounds; what is above full stays.</summary>
    public void RefillAll()
    {
        if (data.IsRewardGun && data.rewardResupply > 0)
        {
            RewardRefill(int.MaxValue);
            return;
        }

        RewardAltLeft = Math.Max(RewardAltLeft, data.rewardAltAmmo);
        FinishReload();
        Mag = Math.Max(Mag, MagSize);
        Reserve = Math.Max(Reserve, MaxReserve);
        RefillLauncher();
    }

    /// <summary>Fills the gun with special rounds.</summary>
    public void LoadRounds(RoundsKind kind)
    {
        RefillAll();
        Rounds = kind;
        RoundsLeft = kind == RoundsKind.None ? 0 : MagSize + MaxReserve;
    }

    public void ClearRounds()
    {
        Rounds = RoundsKind.None;
        RoundsLeft = 0;
    }

    public bool RoundsFull(RoundsKind kind) =>
        kind != RoundsKind.None && kind == Rounds && RoundsLeft >= MagSize + MaxReserve && Mag >= MagSize && Reserve >= MaxReserve;

    /// <summary>Into the pouch. Hands that reload go on, except with heavy reward guns.</summary>
    /// <returns>Rounds taken.</returns>
    public int AddAmmo(int amount)
    {
        if (data.IsRewardGun && data.rewardResupply > 0) return RewardRefill(amount);
        var before = Reserve;
        Reserve = Math.Max(before, Math.Min(MaxReserve, before + amount));
        return Reserve - before;
    }

    /// <summary>Reward guns take a few rounds at a time instead of a full load.</summary>
    /// <returns>Rounds taken.</returns>
    public int RewardRefill(int cap)
    {
        FinishReload();
        if (Mag >= MagSize && Reserve >= MaxReserve) return 0;
        var rounds = RefillRounds(ref _refillCarry);
        var before = Mag + Reserve;
        Reserve = RewardGunRules.Refill(Reserve, MaxReserve, Mag, MagSize, Math.Min(Math.Max(cap, 0), rounds), out var mag);
        Mag = mag;
        return Mag + Reserve - before;
    }

    public void TrimReserve(int most) => Reserve = Math.Clamp(Reserve, 0, Math.Max(most, 0));

    public void SetAmmo(int mag, int reserve)
    {
        CancelReload();
        Mag = Math.Clamp(mag, 0, MagSize + 1);
        Reserve = Math.Max(reserve, 0);
    }

    /// <summary>Puts back what a saved run held. Whatever doesn't fit any more is dropped.</summary>
    public void RestoreSaved(
        int tier, int upgradeSpend, int attachmentMask, int mag, int reserve, int tubeLoaded, int tubeReserve, bool scavenged, RoundsKind rounds, int roundsLeft)
    {
        Tier = Math.Clamp(tier, 1, MaxTier);
        UpgradeSpend = Math.Max(upgradeSpend, 0);
        Scavenged = scavenged;
        RestoreAttachments(attachmentMask);
        CancelReload();
        CancelLauncherReload();
        Mag = Math.Clamp(mag, 0, MagSize + 1);
        Reserve = Math.Clamp(reserve, 0, Math.Max(2 * data.maxReserve, MaxReserve));
        LauncherLoaded = HasUnderbarrelWeapon ? Math.Clamp(tubeLoaded, 0, TubeCapacity) : 0;
        LauncherReserve = HasUnderbarrelWeapon ? Math.Clamp(tubeReserve, 0, TubeReserveMax) : 0;
        var left = Math.Clamp(roundsLeft, 0, Math.Max(Mag + Reserve, MagSize + MaxReserve));
        (Rounds, RoundsLeft) = left > 0 && RoundsRules.Valid(rounds) ? (rounds, left) : (RoundsKind.None, 0);
    }

    /// <param name="carry">The part of a round that is left for the next time.</param>
    private int RefillRounds(ref float carry) =>
        RewardGunUpgrades.RefillRounds(data.rewardResupply, RewardGunUpgrades.RefillBoosted(data.rewardMech, RewardLevel), ref carry);

    /// <summary>Moves rounds from the pouch into the magazine.</summary>
    private void Fill(int upTo)
    {
        var taken = Math.Clamp(upTo - Mag, 0, Reserve);
        Mag += taken;
        Reserve -= taken;
    }
}
