namespace Quellor;

// What players ask for: a gun, its rounds, or a place for one of their own. Whatever can't be is passed over in silence.
public sealed partial class WeaponDropServer
{
    /// <summary>Metres, level and up or down, from which a gun can be taken, and within which one falls to the ground.</summary>
    private const float Reach = 3f, ReachUp = 2.5f;

    private readonly Dictionary<ulong, Permit> _permits = new(4);

    private record struct Permit(int Count, float At);

    /// <summary>Whoever gives a player a gun lets him lay down the one that has to go for it.</summary>
    public static void GrantDropPermit(PlayerCombat? buyer)
    {
        if (Active is not { } guns || !buyer.Exists() || !Net.IsServer) return;
        guns.Grant(buyer.Object.Get<NetworkObject>() is { IsSpawned: true } body ? body.OwnerId : Net.LocalClientId);
    }

    public static void Claim(int id, ulong client) => Active?.TryClaim(id, client);

    public static void ClaimAmmo(int id, int want, ulong client) => Active?.TryAmmo(id, want, client);

    public static void LayDown(int weapon, int mag, int reserve, int token, Vector3 position, float yaw, ulong client) => Active?.PlayerDrop(weapon, mag, reserve, token, position, yaw, client);

    public void Grant(ulong client)
    {
        var (count, at) = _permits.GetValueOrDefault(client, new Permit(0, -999f));
        GunDropRules.Grant(ref count, ref at, Clock.Time);
        _permits[client] = new Permit(count, at);
    }

    public void TryClaim(int id, ulong client)
    {
        if (IndexOf(id) is not (>= 0 and var index) || PlayerWithin(client, _live[index].Position) is not { } player) return;
        var drop = _live[index];
        _live.RemoveAt(index);
        Grant(client);
        // His own gun is as good as it was; anybody else only knows its rounds.
        GunsOf(player)?.PickUp(drop.Gun, drop.Shots, client == drop.Dropper ? drop.Tier : 1);
        PresentationNet.GunTaken(drop, client);
    }

    public void TryAmmo(int id, int want, ulong client)
    {
        if (want < 1 || IndexOf(id) is not (>= 0 and var index) || PlayerWithin(client, _live[index].Position) is not { } player) return;
        var drop = _live[index];
        // Rounds make no gun.
        if (GunsOf(player) is { } carried && !carried.Has(drop.Gun)) return;
        var given = Math.Min(want, drop.Mag + drop.Reserve);
        if (given < 1) return;
        var spare = Math.Min(given, drop.Reserve);
        var shots = drop.Shots * given / (drop.Mag + drop.Reserve);
        drop = drop with { Reserve = drop.Reserve - spare, Mag = drop.Mag - (given - spare), Shots = drop.Shots - shots };
        if (drop.Mag + drop.Reserve == 0 && GunDropRules.GoesWhenEmpty(drop.Dropper, client)) _live.RemoveAt(index);
        else _live[index] = drop;
        GunsOf(player)?.PickUp(drop.Gun, shots, 1);
        PresentationNet.GunAmmo(drop, client, given);
    }

    /// <param name="weapon">As <see cref="Ballistics.WeaponIndex"/> numbers it. A client can only lay down what the host knows it to have.</param>
    public void PlayerDrop(int weapon, int mag, int reserve, int token, Vector3 position, float yaw, ulong client)
    {
        if (client != Net.LocalClientId && !UsePermit(client)) return;
        if (WaveDirector.I.Live() is not { } director || !GunDropRules.TakesPlayerDrop(director.Phase) || !float.IsFinite(yaw)) return;
        if (Ballistics.WeaponByIndex(weapon) is not { } gun || PlayerOf(client) is not { } player) return;
        mag = Math.Clamp(mag, 0, 2 * gun.magSize + 1);
        reserve = Math.Clamp(reserve, 0, GunLedger.MostGrowth * gun.maxReserve);
        var (tier, shots) = GunsOf(player)?.LayDown(gun) ?? (1, GunLedger.ShotsOf(mag + reserve));
        if (tier == 0) return;
        // Only his own game counts his rounds, but it can't make any.
        mag = Math.Min(mag, shots);
        reserve = Math.Min(reserve, shots - mag);
        var feet = PlayerEquipment.PlaceBeside(player.Object, position);
        if (!((position - feet).Flat().LengthSquared() <= Reach * Reach)) position = feet;
        if (!WeaponDrops.Beside(feet, position, GroundWithin, out var spot)) spot = WeaponDrops.Below(feet);
        Add(new Drop(0, gun, spot, yaw, mag, reserve, shots, client, token, tier, 0), WeaponDrops.NoOne);
    }

    private bool UsePermit(ulong client)
    {
        if (!_permits.TryGetValue(client, out var permit)) return false;
        var (count, at) = permit;
        var may = GunDropRules.Use(ref count, ref at, Clock.Time);
        _permits[client] = new Permit(count, at);
        return may;
    }

    private static PlayerCombat? PlayerOf(ulong client) => NetworkManager.Current?.PlayerOf(client).Live()?.Object.Get<PlayerCombat>();

    /// <summary>The player, if he is up and can reach this place.</summary>
    private static PlayerCombat? PlayerWithin(ulong client, Vector3 place)
    {
        if (PlayerOf(client) is not { } player || player.health.Live() is not { IsAlive: true, IsDowned: false }) return null;
        var way = place - PlayerEquipment.PlaceBeside(player.Object, place);
        return way.Flat().LengthSquared() <= Reach * Reach && Math.Abs(way.Y) <= ReachUp ? player : null;
    }

    /// <summary>Null for the host's own player, who is trusted.</summary>
    private static GunLedger? GunsOf(PlayerCombat player) => player.Object.Get<PlayerNet>() is { IsOwner: false } guest ? guest.Guns : null;
}
