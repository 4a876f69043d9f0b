namespace Quellor;

// Which gun he has in hand, when he loads it, and what he may carry as the waves go by.
public sealed partial class CompanionAI
{
    public const int MaxUpgradeTier = 3;

    /// <summary>Free refills at a crate in one wave.</summary>
    private const int CrateRefills = 1;

    private const float FieldKitArmor = 50f, FieldKitArmorCap = 100f, VeteranBleedout = 1.5f;

    // One column a tier: none, field kit, heavy loadout, veteran.
    private static readonly float[] TierDamage = [1f, 1f, 1.15f, 1.25f], TierRevive = [1f, 1.25f, 1.25f, 2f];

    private float _equipLeft;
    private int _refillsUsed, _tier;
    private bool _owedLoadout;
    private (float solo, float coop) _bleedout;

    public WeaponInstance? Primary { get; private set; }

    public WeaponInstance? Sidearm { get; private set; }

    /// <summary>What he has in his hands; known on the host.</summary>
    public WeaponInstance? Current { get; private set; }

    /// <summary>Share of the rounds that he can carry.</summary>
    private float AmmoLeft => (Primary ?? Sidearm)?.AmmoFraction ?? 0f;

    /// <summary>He has nothing left to fire, whatever he carries.</summary>
    private bool IsEmpty
    {
        get
        {
            var empty = Primary is not { IsTotallyEmpty: false } && Sidearm is not { IsTotallyEmpty: false };
            foreach (var kit in _kits) empty &= !kit.IsLoaded;
            return empty;
        }
    }

    private float ReviveSpeed => TierRevive[_tier] * Def.reviveScale * PrestigeHooks.ReviveScale(this);

    private static int UpcomingWave => Math.Max(1, WaveDirector.I.Live()?.UpcomingWave ?? 1);

    /// <summary>What a client has in his hands only his own game knows; here is what he has paid for.</summary>
    private static float BestPriceOf(PlayerCombat? leader) => leader is null ? 0f
        : leader == PlayerCombat.Local ? Math.Max(leader.Waiting?.data.price ?? 0, leader.slots.Select(static gun => gun.data.price).DefaultIfEmpty().Max())
        : leader.Object.Get<PlayerNet>()?.Guns.BestPrice ?? 0f;

    /// <summary>Host: the leader has bought this tier for him.</summary>
    public void ServerSetUpgradeTier(int tier)
    {
        if (!IsServer) return;
        var before = _tier;
        _tier = Math.Clamp(tier, 0, MaxUpgradeTier);
        _tierShown.Value = (byte)_tier;
        ApplyTier();
        if (_tier <= before) return;
        WearArmor();
        if (_tier < 2) return;
        if (Health.IsDead) _owedLoadout = true;
        else TakeFromLadder();
    }

    /// <summary>Host: his leader's prestige has become known, or he has another leader.</summary>
    public void ServerRefreshPrestige()
    {
        var (wounded, before) = (Health.Current < Health.max - 0.5f, Health.Current);
        Health.Strengthen(PrestigeHooks.HealthScale(this));
        // A wound isn't healed by it.
        if (wounded) Health.RestoreState(before, Health.Armor);
        ApplyTier();
    }

    /// <summary>Host: as he was, without a word. A tier never falls.</summary>
    /// <param name="armor">Null leaves what he has.</param>
    public void RunSaveRestore(int tier, float? armor)
    {
        if (!IsServer) return;
        if (tier > _tier)
        {
            _tier = Math.Min(tier, MaxUpgradeTier);
            _tierShown.Value = (byte)_tier;
            ApplyTier();
        }

        // By now it is known which guns his leader has.
        TakeFromLadder();
        if (armor is { } worn && Health.IsAlive) Health.RestoreState(Health.Current, Math.Clamp(worn, 0f, 1000f));
    }

    private void BuildLoadout()
    {
        var sidearm = GameAssets.I?.startingSidearm.Live() ?? Array.Find(GameAssets.I?.weapons ?? [], static gun => gun.weaponClass == WeaponClass.Sidearm);
        if (sidearm is not null && Def.sidearm && !Def.HasCloseGun) Sidearm = NewWeapon(sidearm);
        if (!IsTeam) _bleedout = (Downable.bleedoutTimeSolo, Downable.bleedoutTimeCoop);
        TakeFromLadder();
        ApplyTier();
        if (Current is null) Equip(Primary ?? Sidearm);
        if (Current is null) Log.Error("[Companion] No weapons: GameAssets.startingSidearm / weapons missing");
    }

    private WeaponInstance NewWeapon(WeaponData gun)
    {
        var made = new WeaponInstance(gun) { damageScale = DamageScale(gun) };
        // A scope is only seen on it: he aims no slower for it.
        if (Def.mounted == Attachment.Suppressor && gun.displayName == Def.ladder[^1]) made.Mount(Def.mounted, paid: 0);
        return made;
    }

    /// <summary>What his leader has done for whatever he fires.</summary>
    internal float LeaderScale => TierDamage[_tier] * PrestigeHooks.DamageScale(this);

    private float DamageScale(WeaponData gun) => LeaderScale * GunScale(gun) * KitDamage
        * (WaveDirector.I.Live() is { } director ? ThreatTuning.FriendlySquadDamage(director.CurveWave) : 1f);

    private float KitDamage
    {
        get
        {
            var factor = 1f;
            foreach (var kit in _kits) factor *= kit.GunDamage;
            return factor;
        }
    }

    /// <summary>A plain sidearm is everybody's.</summary>
    private float GunScale(WeaponData gun) => gun.weaponClass != WeaponClass.Sidearm || Def.pistolOnly || gun.displayName == Def.closeGun ? Def.damageScale : 1f;

    private void ApplyTier()
    {
        if (Primary is { } primary) primary.damageScale = DamageScale(primary.data);
        if (Sidearm is { } sidearm) sidearm.damageScale = DamageScale(sidearm.data);
        if (IsTeam) return;
        var bleedout = _tier == MaxUpgradeTier ? VeteranBleedout : 1f;
        (Downable.bleedoutTimeSolo, Downable.bleedoutTimeCoop) = (_bleedout.solo * bleedout, _bleedout.coop * bleedout);
    }

    private void WearOwnArmor()
    {
        if (Health.IsAlive && Def.armor > Health.Armor) Health.AddArmor(Def.armor - Health.Armor, Def.armor);
    }

    /// <summary>His own, and what a field kit adds whenever he is up again.</summary>
    private void WearArmor()
    {
        WearOwnArmor();
        if (Health.IsAlive && _tier > 0) Health.AddArmor(FieldKitArmor, Math.Max(FieldKitArmorCap, Def.armor + FieldKitArmor));
    }

    /// <summary>Host: the gun that he had when the run was left, or when he went home. His leader may carry none as dear any more.</summary>
    internal void RunSaveArm(WeaponData? gun) => TakeIfBetter(gun);

    /// <summary>A better gun, if the ladder has one now. False when nothing changes.</summary>
    private bool TakeFromLadder() => TakeIfBetter(LadderPick(_tier, Leader));

    /// <summary>On every peer: with this tier he would have a better gun at once. Some always carry their own.</summary>
    internal bool GetsHeavierGun(int tier, PlayerCombat? leader) =>
        !Def.ownLadder && LadderPick(tier, leader) is { } gun && gun.price > (Ballistics.WeaponByIndex(WeaponShown)?.price ?? 0);

    private bool TakeIfBetter(WeaponData? gun)
    {
        if (gun is not { } pick || (Primary is { } old && (old.data == pick || old.data.price >= pick.price))) return false;
        var inHand = Current is null || Current == Primary || Current == Sidearm;
        Primary = NewWeapon(pick);
        if (inHand) Equip(Primary);
        return true;
    }

    /// <summary>The best gun of his ladder that the wave allows and the leader could pay; a heavy loadout goes one step further.</summary>
    private WeaponData? LadderPick(int tier, PlayerCombat? leader)
    {
        if (GameAssets.I is not { } assets) return null;
        var (wave, cap) = (UpcomingWave, BestPriceOf(leader));
        var extra = -1;
        if (tier >= 2)
        {
            extra = Def.ladder.Length;
            while (extra > 0 && !(assets.Find(Def.ladder[extra - 1]) is { } gun && gun.price <= cap)) extra--;
        }

        WeaponData? pick = null;
        for (var step = Def.ladder.Length - 1; step >= 0 && pick is null; step--)
            if (wave >= Def.ladderFromWave[step] && assets.Find(Def.ladder[step]) is { } gun && (step == extra || gun.price <= cap || Def.ownLadder)) pick = gun;
        if (tier < 2 || assets.Find(Def.heavyFloor) is not { } floor || (floor.weaponClass == WeaponClass.Sidearm && !Def.pistolOnly)) return pick;
        return pick is null || pick.price < floor.price ? floor : pick;
    }

    private void Equip(WeaponInstance? gun)
    {
        if (gun is null || gun == Current) return;
        Current?.CancelReload();
        (Current, _burstLeft, _equipLeft) = (gun, 0, gun.data.equipTime);
    }

    private void TickGuns(float delta)
    {
        _equipLeft = Math.Max(0f, _equipLeft - delta);
        Current?.Tick(delta);
    }

    internal void RefillAmmo()
    {
        Primary?.RefillAll();
        Sidearm?.RefillAll();
        foreach (var kit in _kits) kit.Refill();
    }

    private void StartReload()
    {
        if (!Current!.StartReload()) return;
        _burstLeft = 0;
        if (_recent > 0) Say(CompanionVoice.Line.Reloading, Place);
    }

    /// <summary>Every thought: draws the other gun, loads when it is quiet, and stops loading when somebody comes running.</summary>
    private void ManageWeapons()
    {
        if (Current is not { } gun)
        {
            Equip(Primary ?? Sidearm);
            return;
        }

        if (_equipLeft > 0f) return;
        var (sees, distance) = _target is { visible: true } target ? (true, target.distance) : (false, 999f);
        var other = gun == Primary ? Sidearm : Primary;
        if (gun.IsTotallyEmpty)
        {
            if (other is { IsTotallyEmpty: false }) Equip(other);
        }
        else if (gun.IsReloading)
        {
            if (_rusherClose && gun.Mag > 0 && !gun.data.reloadPerShell) gun.CancelReload();
        }
        else if (gun.IsEmpty)
        {
            var draws = sees && gun == Primary && Sidearm is { IsEmpty: false } spare && distance < 18f && gun.ReloadTime > spare.data.equipTime + 0.6f;
            if (draws) Equip(Sidearm);
            else StartReload();
        }
        else if (sees && gun == Primary && Sidearm is { IsEmpty: false } && gun.data.weaponClass == WeaponClass.Marksman && distance < 7f) Equip(Sidearm);
        else if (sees && gun == Sidearm && Primary is { IsEmpty: false } && !_rusherClose && distance > 10f) Equip(Primary);
        else if (!_rusherClose && WantsFreshMagazine(gun, sees)) StartReload();
        else if (!sees && gun == Sidearm && Primary is { IsTotallyEmpty: false } && Clock.Time - _lastVisible > 0.8f) Equip(Primary);
    }

    private bool WantsFreshMagazine(WeaponInstance gun, bool sees)
    {
        if (!gun.CanReload) return false;
        var full = (float)gun.Mag / gun.MagSize;
        return (!sees && _inCover && full < 0.7f) || (Clock.Time - _lastVisible > 1.2f && full < 0.75f) || (!sees && full < 0.35f);
    }
}
