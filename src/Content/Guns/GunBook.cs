namespace Quellor.Content;

/// <summary>Collects the sheets of <see cref="GunTable"/> into finished guns.</summary>
internal sealed class GunBook
{
    private readonly Dictionary<string, WeaponData> _byName = [];
    private readonly List<WeaponData> _guns = [];

    public WeaponData[] All => [.. _guns];

    public WeaponData this[string name] => _byName[name];

    public void Sell(string name, string shownAs, WeaponClass kind, int price, int ammoPrice, string blurb)
    {
        var gun = new WeaponData(name) { displayName = shownAs, weaponClass = kind, price = price, ammoPrice = ammoPrice, blurb = blurb };
        _byName.Add(name, gun);
        _guns.Add(gun);
    }

    public void Bullets(string name, double near, double far, double from, double to, double reach, double head, int pellets = 1)
    {
        var gun = this[name];
        (gun.damage, gun.minDamage, gun.pellets) = ((float)near, (float)far, pellets);
        (gun.falloffStart, gun.falloffEnd, gun.range) = ((float)from, (float)to, (float)reach);
        gun.headMultiplier = (float)head;
    }

    public void Fire(string name, double rpm, bool automatic, int magazine, int spare, double reload, double draw)
    {
        var gun = this[name];
        (gun.rpm, gun.automatic) = ((float)rpm, automatic);
        (gun.magSize, gun.maxReserve) = (magazine, spare);
        (gun.reloadTime, gun.equipTime) = ((float)reload, (float)draw);
    }

    public void Aim(string name, double time, double view, double speed, double hip, double aimed, double aShot, double most, double recovery, double moving)
    {
        var gun = this[name];
        (gun.adsTime, gun.adsFov, gun.moveSpeedMultiplier) = ((float)time, (float)view, (float)speed);
        (gun.hipSpread, gun.adsSpread, gun.moveSpreadPenalty) = ((float)hip, (float)aimed, (float)moving);
        (gun.bloomPerShot, gun.maxBloom, gun.bloomRecovery) = ((float)aShot, (float)most, (float)recovery);
    }

    public void Recoil(string name, double up, double aside, double returns, double shake)
    {
        var gun = this[name];
        (gun.recoilVertical, gun.recoilHorizontal) = ((float)up, (float)aside);
        (gun.recoilRecovery, gun.shakeOnFire) = ((float)returns, (float)shake);
    }

    public void Sound(string name, double pitch, double body, double decay, double volume, double tracers)
    {
        var gun = this[name];
        (gun.soundPitch, gun.soundBody, gun.soundDecay) = ((float)pitch, (float)body, (float)decay);
        (gun.soundVolume, gun.tracerChance) = ((float)volume, (float)tracers);
    }
}
