/*
 * Pairs each message about guns with the side that receives it and the handler that runs there,
 * and wraps it in a public method that packs the values. Messages to everyone end in
 * WeaponDropVisuals.Local and do nothing on a peer without one; messages to the host end in
 * WeaponDropServer. A gun travels as its index from Ballistics.WeaponIndex, so an index has to
 * mean the same gun on each peer.
 */
namespace Quellor;

// Guns on the ground: what the host announces, and what players ask it for.
public sealed partial class PresentationNet
{
    /// <summary>
    /// Ammo is magazine and reserve in one sum: 30 and 90 arrive as 120.
    /// </summary>
    private static readonly Announcement<(int id, int weapon, Vector3 at, Degrees yaw, int ammo, ulong dropper, int token, ulong corpse)> Spawned =
        new(SendTo.Everyone, static it => WeaponDropVisuals.Local?.Spawn(it.id, it.weapon, it.at, it.yaw, it.ammo, it.dropper, it.token, it.corpse));

    private static readonly Announcement<int> Removed = new(SendTo.Everyone, static id => WeaponDropVisuals.Local?.Remove(id));

    /// <summary>
    /// Keeps magazine and reserve apart, where Spawned and AmmoTaken give only their sum.
    /// </summary>
    private static readonly Announcement<(int id, ulong taker, int weapon, int mag, int reserve, ulong dropper, int token)> Taken =
        new(SendTo.Everyone, static it => WeaponDropVisuals.Local?.Taken(it.id, it.taker, it.weapon, it.mag, it.reserve, it.dropper, it.token));

    private static readonly Announcement<(int id, ulong taker, int weapon, int amount, int remaining)> AmmoTaken =
        new(SendTo.Everyone, static it => WeaponDropVisuals.Local?.Ammo(it.id, it.taker, it.weapon, it.amount, it.remaining));

    /// <summary>
    /// The message names no client; who asks is read from RemoteCall.Caller when it arrives. The
    /// same holds for the two below.
    /// </summary>
    private static readonly Announcement<int> GunClaimed = new(SendTo.Host, static id => WeaponDropServer.Claim(id, RemoteCall.Caller));

    private static readonly Announcement<(int id, int want)> AmmoClaim = new(SendTo.Host, static it => WeaponDropServer.ClaimAmmo(it.id, it.want, RemoteCall.Caller));

    private static readonly Announcement<(int weapon, int mag, int reserve, int token, Vector3 at, Degrees yaw)> LaidDown =
        new(SendTo.Host, static it => WeaponDropServer.LayDown(it.weapon, it.mag, it.reserve, it.token, it.at, it.yaw, RemoteCall.Caller));

    /// <param name="corpse">The soldier out of whose hands it falls, or <see cref="WeaponDrops.NoOne"/>.</param>
    /// <param name="only">The one client that has to hear it.</param>
    public static void GunSpawned(in WeaponDropServer.Drop drop, ulong corpse, ulong? only = null) =>
        Spawned.Send((drop.Id, Ballistics.WeaponIndex(drop.Gun), drop.Position, drop.Yaw, drop.Mag + drop.Reserve, drop.Dropper, drop.Token, corpse), only);

    public static void GunRemoved(int id) => Removed.Send(id);

    public static void GunTaken(in WeaponDropServer.Drop drop, ulong taker) =>
        Taken.Send((drop.Id, taker, Ballistics.WeaponIndex(drop.Gun), drop.Mag, drop.Reserve, drop.Dropper, drop.Token));

    /// <param name="drop">As it is now.</param>
    public static void GunAmmo(in WeaponDropServer.Drop drop, ulong taker, int amount) =>
        AmmoTaken.Send((drop.Id, taker, Ballistics.WeaponIndex(drop.Gun), amount, drop.Mag + drop.Reserve));

    public static void GunClaim(int id) => GunClaimed.Send(id);

    public static void GunAmmoClaim(int id, int want) => AmmoClaim.Send((id, want));

    /// <summary>
    /// Reads magazine and reserve at the moment of the call, so it has to come before the gun is
    /// emptied or changed.
    /// </summary>
    public static void GunDrop(WeaponInstance gun, int token, Vector3 at, float yaw) =>
        LaidDown.Send((Ballistics.WeaponIndex(gun.data), gun.Mag, gun.Reserve, token, at, yaw));
}
