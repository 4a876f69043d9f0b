namespace Quellor;

/// <summary>
/// What the host knows of the guns that a client carries: those it began with and those it has paid for, their tiers, and how many rounds can
/// be left in them. Whoever gives a client a gun or rounds enters them here; everything else that it claims to fire is refused.
/// </summary>
public sealed class GunLedger
{
    /// <summary>Tiers, attachments, perks and kills together never triple what a gun holds.</summary>
    internal const int MostGrowth = 3;

    /// <summary>Two rifles may carry a launcher each.</summary>
    private const int MostGrenades = 2 * (WeaponInstance.LauncherCapacity + WeaponInstance.LauncherReserveMax);

    private readonly Dictionary<WeaponData, Entry> _guns = [];

    /// <summary>Grenades for a launcher under a barrel; -1 without one.</summary>
    private int _grenades = -1;

    /// <summary>The one gun of a map that he may have brought instead of his pistol. Only his own game knows what he has earned.</summary>
    private WeaponData? _brought;

    private sealed class Entry
    {
        public int Tier = 1, Rounds;
    }

    public bool Has(WeaponData gun) => _guns.ContainsKey(gun);

    /// <summary>Of the dearest gun.</summary>
    public int BestPrice => _guns.Keys.Select(static gun => gun.price).DefaultIfEmpty().Max();

    /// <summary>Price of the next tier; 0 when there is none.</summary>
    public int NextTierPrice(WeaponData gun) => _guns.TryGetValue(gun, out var entry) ? WeaponInstance.TierPrice(entry.Tier + 1) : 0;

    /// <summary>A new gun, or new rounds for one that is there, and for what may hang under its barrel.</summary>
    public void Fill(WeaponData gun)
    {
        if (!_guns.TryGetValue(gun, out var entry)) entry = _guns[gun] = new Entry();
        entry.Rounds = MostGrowth * (gun.magSize + 1 + gun.maxReserve);
        if (!Attachments.Fits(Attachment.Launcher, gun)) return;
        if (_grenades >= 0) _grenades = MostGrenades;
        if (Has(UnderShotgunWeapon.Data)) Fill(UnderShotgunWeapon.Data);
    }

    public void FillAll()
    {
        foreach (var gun in _guns.Keys) Fill(gun);
    }

    /// <summary>Shots that a gun may fire which nobody's ledger knows yet.</summary>
    public static int ShotsOf(int rounds) => MostGrowth * rounds;

    /// <summary>A gun from the ground, or only the rounds in it.</summary>
    /// <param name="shots">As <see cref="ShotsOf"/> or <see cref="LayDown"/> tells.</param>
    /// <param name="tier">Of a gun that isn't there yet.</param>
    public void PickUp(WeaponData gun, int shots, int tier)
    {
        if (!_guns.TryGetValue(gun, out var entry)) entry = _guns[gun] = new Entry { Tier = tier };
        entry.Rounds += shots;
    }

    /// <summary>A round that he can take back from where it sticks.</summary>
    public void Recover(WeaponData gun)
    {
        if (_guns.TryGetValue(gun, out var entry)) entry.Rounds++;
    }

    /// <summary>Leaves of what a client says he carries only what he can have: a save is no way to guns that were never bought.</summary>
    internal void Check(RunSaveKit kit)
    {
        kit.guns.RemoveAll(saved => RunSave.FindWeapon(saved.id) is not { } gun || !HasOrBrought(gun));
        foreach (var saved in kit.guns)
        {
            saved.tier = Math.Min(saved.tier, _guns[RunSave.FindWeapon(saved.id)!].Tier);
            if (_grenades < 0) saved.attachmentMask &= ~(1 << (int)Attachment.Launcher);
            if (!Has(UnderShotgunWeapon.Data)) saved.attachmentMask &= ~(1 << (int)Attachment.Shotgun);
        }
    }

    /// <summary>What a saved run had kept for the client.</summary>
    internal void Restore(RunSaveKit kit)
    {
        foreach (var saved in kit.guns)
        {
            if (RunSave.FindWeapon(saved.id) is not { } gun) continue;
            if (gun.IsRewardGun) _brought = gun;
            Fill(gun);
            _guns[gun].Tier = Math.Clamp(saved.tier, 1, WeaponInstance.MaxTier);
            foreach (var tube in (ReadOnlySpan<Attachment>)[Attachment.Launcher, Attachment.Shotgun])
                if ((saved.attachmentMask & (1 << (int)tube)) != 0) Mount(tube);
        }
    }

    /// <returns>The tier of the gun that is gone, 0 when it was never there, and the shots that were left in it.</returns>
    public (int Tier, int Shots) LayDown(WeaponData gun) => HasOrBrought(gun) && _guns.Remove(gun, out var entry) ? (entry.Tier, entry.Rounds) : default;

    /// <summary>A weapon under the barrel of one of the guns.</summary>
    public void Mount(Attachment tube)
    {
        if (tube == Attachment.Launcher) _grenades = MostGrenades;
        else if (tube == Attachment.Shotgun) Fill(UnderShotgunWeapon.Data);
    }

    /// <returns>False without a launcher, or when it has been empty for long.</returns>
    public bool Launch()
    {
        if (_grenades < 1) return false;
        _grenades--;
        return true;
    }

    public void Upgrade(WeaponData gun)
    {
        Fill(gun);
        _guns[gun].Tier = Math.Min(_guns[gun].Tier + 1, WeaponInstance.MaxTier);
    }

    /// <param name="tier">As the client says; as it was paid for afterwards.</param>
    /// <returns>False for a gun that isn't there, or has been empty for long.</returns>
    public bool Fire(WeaponData gun, ref int tier)
    {
        if (!HasOrBrought(gun) || _guns[gun] is not { Rounds: > 0 } entry) return false;
        entry.Rounds--;
        // What hangs under a barrel is as good as the gun above it.
        tier = Math.Min(tier, gun == UnderShotgunWeapon.Data ? _guns.Values.Max(static owned => owned.Tier) : entry.Tier);
        return true;
    }

    private bool HasOrBrought(WeaponData gun)
    {
        if (!_brought.Exists() && gun.IsRewardGun && !Has(gun)) Fill(_brought = gun);
        return Has(gun);
    }
}
