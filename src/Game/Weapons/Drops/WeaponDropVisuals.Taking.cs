namespace Quellor;

// What the player gets from the ground, and what he lays there.
public sealed partial class WeaponDropVisuals
{
    /// <summary>Seconds after which a gun that the host didn't lay down is forgotten.</summary>
    private const float ForgetsAfter = 5f;

    /// <summary>By their numbers: who takes his own gun back gets the very same one.</summary>
    private readonly Dictionary<int, (WeaponInstance Gun, float At)> _ownDrops = new(4);

    private int _nextToken = 1;

    /// <summary>The long gun that the local player has laid down last, while it lies there.</summary>
    public static WeaponInstance? LaidDown => Local is not { } guns ? null
        : guns._ownDrops.Where(own => PlayerCombat.IsPrimaryWeapon(own.Value.Gun.data) && guns.LiesThere(own.Key)).OrderBy(static own => own.Key).LastOrDefault().Value.Gun;

    /// <summary>The local player has another gun instead of this one.</summary>
    public static void DropSwapped(PlayerCombat player, WeaponInstance? gone)
    {
        if (gone is not null && player == PlayerCombat.Local.Live()) Local?.DropOwn(player, gone);
    }

    public void Taken(int id, ulong taker, int weapon, int mag, int reserve, ulong dropper, int token)
    {
        var mine = dropper == Net.LocalClientId && _ownDrops.Remove(token, out var own) ? own.Gun : null;
        var at = _views.GetValueOrDefault(id)?.Model.Center;
        Remove(id, taken: true);
        if (taker != Net.LocalClientId)
        {
            if (at is { } place) AudioPlayer.Cue3D("Foley/pickup__ammo", Sfx.Pickup, place, 0.35f, 1f, 18f);
            return;
        }

        _pendingId = -1;
        if (PlayerCombat.Local.Live() is not { } player || Ballistics.WeaponByIndex(weapon) is not { } gun) return;
        if (player.Owns(gun, out var carried))
        {
            GiveAmmo(player, carried!, mag + reserve);
            return;
        }

        var taken = mine ?? new WeaponInstance(gun, full: false) { Scavenged = true, RewardLevel = MapRewardGuns.UpgradeLevel(gun) };
        // A partner's magazine may hold more than a new one.
        var loaded = Math.Min(mag, taken.MagSize + 1);
        taken.SetAmmo(loaded, reserve + mag - loaded);
        if (!player.TakePickup(taken, out var replaced)) replaced = taken;
        DropSwapped(player, replaced);
    }

    public void Ammo(int id, ulong taker, int weapon, int amount, int remaining)
    {
        if (_views.GetValueOrDefault(id) is { } view)
        {
            (view.Ammo, view.Claimed) = (remaining, taker == Net.LocalClientId ? 0 : view.Claimed);
            if (remaining < 1 && GunDropRules.GoesWhenEmpty(view.Dropper, taker)) Remove(id, taken: true);
        }

        if (taker == Net.LocalClientId && PlayerCombat.Local.Live() is { } player && player.Owns(Ballistics.WeaponByIndex(weapon), out var gun)) GiveAmmo(player, gun!, amount);
    }

    private static void GiveAmmo(PlayerCombat player, WeaponInstance gun, int amount)
    {
        if (gun.AddAmmo(amount) is not (> 0 and var added)) return;
        player.ShowToast($"+{added} AMMO");
        if (!AudioPlayer.Cue2D("Foley/pickup__ammo", Sfx.Pickup, 0.5f, 1f)) AudioPlayer.Play2D(Sfx.MagIn, 0.3f, 1.15f);
    }

    /// <summary>At his feet, if the host agrees.</summary>
    private void DropOwn(PlayerCombat player, WeaponInstance gun)
    {
        const float ahead = 0.55f, lifted = 0.1f, turned = 25f;
        var token = _nextToken++;
        _ownDrops[token] = (gun, Clock.Time);
        var yaw = player.motor.Live()?.Yaw ?? Look.YawOf(player.Transform.Forward);
        var place = player.Transform.Position + Look.Yaw(yaw).Forward() * ahead + Vector3.UnitY * lifted;
        PresentationNet.GunDrop(gun, token, place, yaw + 90f + Dice.Effects.Range(-turned, turned));
    }

    private bool LiesThere(int token)
    {
        foreach (var view in _views.Values)
            if (view.Token == token && view.Dropper == Net.LocalClientId) return true;
        return false;
    }
}
