namespace Quellor;

/// <summary>
/// What the host knows of the guns that a client carries: those it began with and those it has paid for, their tiers, and how many rounds can
/// be left in them. Whoever gives a client a gun or rounds enters them here; everything else that it claims to fire is refused.
/// </summary>
public sealed class GunLedger
{
    /// <summary>Tiers, attachments and perks together never double what a gun holds.</summary>
    private const int MostGrowth = 2;

    private readonly Dictionary<WeaponData, Entry> _guns = [];

    private sealed class Entry
    {
        public int Tier = 1, Rounds;
    }

    public bool Has(WeaponData gun) => _guns.ContainsKey(gun);

    /// <summary>Price of the next tier; 0 when there is none.</summary>
    public int NextTierPrice(WeaponData gun) => _guns.TryGetValue(gun, out var entry) ? WeaponInstance.TierPrice(entry.Tier + 1) : 0;

    /// <summary>A new gun, or new rounds for one that is there.</summary>
    public void Fill(WeaponData gun)
    {
        if (!_guns.TryGetValue(gun, out var entry)) entry = _guns[gun] = new Entry();
        entry.Rounds = MostGrowth * (gun.magSize + 1 + gun.maxReserve);
    }

    public void FillAll()
    {
        foreach (var gun in _guns.Keys) Fill(gun);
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
        if (!_guns.TryGetValue(gun, out var entry) || entry.Rounds < 1) return false;
        entry.Rounds--;
        tier = Math.Min(tier, entry.Tier);
        return true;
    }
}
