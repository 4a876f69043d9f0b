namespace Quellor;

// What a saved run takes along. The owner knows what he carries, the host what stands about.
public sealed partial class PlayerEquipment
{
    /// <summary>All that can be thrown, set up or called.</summary>
    internal readonly record struct Pouch(int Frags, int Flashbangs, int Claymores, int C4, int Sentries, SupportKind? Support, bool Shield, int Rockets);

    /// <summary>The long gun that waits for the rocket launcher to be empty.</summary>
    public WeaponInstance? RunSaveStowedPrimary => _stowed;

    /// <summary>With what the hand has taken out and still holds.</summary>
    internal Pouch InPouch
    {
        get
        {
            var support = _pending == EquipmentUse.StrikeMarker ? _markerKind : _support;
            return new Pouch(
                Frags + Taken(EquipmentUse.Frag), Flashbangs + Taken(EquipmentUse.Flashbang), Claymores + Taken(EquipmentUse.Claymore), C4 + Taken(EquipmentUse.C4),
                Sentries, support, HasShield, _launcher?.TotalAmmo ?? 0);

            int Taken(EquipmentUse use) => _pending == use ? 1 : 0;
        }
    }

    public void RunSaveCaptureOwner(RunSaveKit kit)
    {
        var pouch = InPouch;
        (kit.frags, kit.flashbangs, kit.claymores, kit.c4) = (pouch.Frags, pouch.Flashbangs, pouch.Claymores, pouch.C4);
        (kit.sentries, kit.sentryIsGrenade) = (Sentries, CarriedSentryIsGrenade);
        kit.supportSlot = pouch.Support is { } kind ? (int)kind : -1;
        kit.shield = HasShield;
        kit.rocketsLeft = _launcher?.TotalAmmo ?? 0;
        kit.rocket = kit.rocketsLeft > 0;
    }

    /// <summary>Nobody gets more than anybody can carry, and what is no support he can hold is dropped.</summary>
    /// <param name="placeTaken">A long gun is where a shield or a launcher would be.</param>
    /// <param name="stowed">Waits for the launcher to be empty.</param>
    /// <returns>The rocket launcher, if there was one.</returns>
    public WeaponInstance? RunSaveRestoreOwner(RunSaveKit kit, bool placeTaken = false, WeaponInstance? stowed = null)
    {
        if (IsSpawned && !IsOwner) return null;
        // Whoever has another perk instead of his bandolier by now still has what was in it.
        var kept = PlayerPerks.MostExtraCarry - ExtraCarry;
        (Frags, Flashbangs) = (Math.Clamp(kit.frags, 0, FragCap + kept), Math.Clamp(kit.flashbangs, 0, FlashCap + kept));
        (Claymores, C4) = (Math.Clamp(kit.claymores, 0, ClaymoreCap + kept), Math.Clamp(kit.c4, 0, C4Cap + kept));
        (Sentries, CarriedSentryIsGrenade) = (Math.Clamp(kit.sentries, 0, MaxSentries), kit is { sentries: > 0, sentryIsGrenade: true });
        ClearSupportSlot();
        TryGiveSupport((SupportKind)kit.supportSlot);
        OwnerDropShield(told: false);
        (_launcher, _stowed, _rocketEmptyAt, _rocketState.Value) = (null, null, -1f, (byte)RocketState.None);
        if (placeTaken) return null;
        if (kit.shield) TakeShield();
        else if (kit is { rocket: true, rocketsLeft: > 0 })
        {
            _launcher = _combat!.Loaded(RocketLauncherWeapon.Data);
            _launcher.SetAmmo(1, Math.Min(kit.rocketsLeft, RocketLauncherWeapon.Rounds) - 1);
            (_stowed, _rocketState.Value) = (stowed, (byte)RocketState.Slung);
        }

        return _launcher;
    }

    /// <summary>Host: what a client has been given back.</summary>
    internal void RunSaveStock(RunSaveKit kit)
    {
        ServerSetStock(kit.frags, kit.flashbangs, kit.claymores, kit.c4);
        if (kit.sentries > 0) ServerStock(SentryIn(kit));
        if (kit.supportSlot >= 0) ServerStock((SupportKind)kit.supportSlot);
        if (kit.rocket) _rocketsLeft = Math.Min(kit.rocketsLeft, RocketLauncherWeapon.Rounds);
    }

    /// <summary>Host: a save is no way to gear that a client never had.</summary>
    internal void RunSaveCheck(RunSaveKit kit)
    {
        (kit.frags, kit.flashbangs) = (Most(EquipmentUse.Frag, kit.frags), Most(EquipmentUse.Flashbang, kit.flashbangs));
        (kit.claymores, kit.c4) = (Most(EquipmentUse.Claymore, kit.claymores), Most(EquipmentUse.C4, kit.c4));
        if (!_bought.Contains(SentryIn(kit))) kit.sentries = 0;
        if (!_bought.Contains((SupportKind)kit.supportSlot)) kit.supportSlot = -1;
        kit.rocketsLeft = Math.Min(kit.rocketsLeft, _rocketsLeft);
        kit.rocket &= kit.rocketsLeft > 0;

        int Most(EquipmentUse use, int claimed) => Math.Min(claimed, _stock.GetValueOrDefault(use));
    }

    private static SupportKind SentryIn(RunSaveKit kit) => kit.sentryIsGrenade ? SupportKind.GrenadeSentry : SupportKind.Sentry;

    /// <summary>Host: what the player has left standing, to be given back when the run goes on.</summary>
    public void RunSaveCaptureHost(RunSavePlayer player)
    {
        if (!IsSpawned || !IsServer) return;
        player.selfRevive = HasSelfRevive;
        (player.placedClaymores, player.liveC4) = (Math.Min(_placed.Count, RunSaveFormat.MaxStanding), Math.Min(_liveC4.Count, RunSaveFormat.MaxStanding));
        if (TeamAlive > 0)
        {
            (player.teamKind, player.teamAlive, player.teamSize) = ((int)TeamKindHeld, TeamAlive, Math.Max(TeamSize, TeamAlive));
            player.teamPaid = AlliedTeam.LatestOf(_combat)?.Paid ?? 0;
        }

        foreach (var sentry in _sentries)
            player.sentries.Add(new RunSaveSentry { grenade = sentry.View.Grenade, armored = sentry.View.Armored, hp = Maths.Clamp01(sentry.View.Fraction) });

        // Packages that nobody has opened are gone when the run goes on, and so is whatever is still on its way. Everybody has read what is in a package:
        // with all of its price back, he would open only the best, and call others for the rest.
        var package = Price(SupportKind.CarePackage);
        var packages = _drops.Sum(drop => drop.Supply ? 0 : Math.Min(package, CareDropRules.Worth(drop.Content, drop.Cash))) + Thrown(SupportKind.CarePackage) * package;
        var strikes = _strikes.Count(static strike => strike.Fired == 0) + Thrown(SupportKind.AirStrike);
        var owed = packages + strikes * Price(SupportKind.AirStrike) + (_missile is null ? 0 : Price(SupportKind.GuidedMissile));
        player.money = Math.Min(player.money + owed, RunSaveFormat.MaxMoney);

        int Thrown(SupportKind kind) => _markers.Values.Count(marker => marker.Live() is { IsUnderWay: true } thrown && thrown.Kind == kind);

        int Price(SupportKind kind) => PrestigeHooks.SupportPrice(kind, SupportStation.PriceOf(kind), _combat);
    }
}
