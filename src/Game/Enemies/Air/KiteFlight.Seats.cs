namespace Quellor;

// What the men in its doors do, for all to see.
public sealed partial class KiteFlight
{
    private static readonly RemoteCall<KiteFlight, (int seat, bool on, ulong target, Vector3 at)> Aims = new(SendTo.Everyone, static (flight, said) =>
    {
        if (!said.on) flight.Gunner(said.seat)?.Lower();
        else flight.Gunner(said.seat)?.AimAt(said.at, NetworkObject.Find(said.target)?.Object.Get<Combatant>());
    });

    private static readonly RemoteCall<KiteFlight, int> Fires = new(SendTo.Everyone, static (flight, seat) => flight.Gunner(seat)?.ShowShot());

    private static readonly RemoteCall<KiteFlight, (int seat, bool falls, NetHealth.HitWord hit)> Hits = new(SendTo.Clients, static (flight, told) => flight.Gunner(told.seat)?.ShowHit(told.hit.Info(), told.falls));

    /// <summary>A bit for each man who has fallen.</summary>
    private readonly Replicated<byte> _fallen = new();

    internal bool HasFallen(int seat) => (_fallen.Value & 1 << seat) != 0;

    /// <summary>Host: his health is gone.</summary>
    internal void SeatFalls(int seat) => _fallen.Value |= (byte)(1 << seat);

    /// <param name="target">Null when he puts his rifle down.</param>
    internal void SeatAims(int seat, Combatant? target)
    {
        if (IsSpawned) Aims.Send(this, (seat, target.Exists(), target.Live()?.Object.GetInParents<NetworkObject>()?.ObjectId ?? 0, target.Live()?.ChestPoint ?? default));
    }

    internal void SeatFires(int seat)
    {
        if (IsSpawned) Fires.Send(this, seat);
    }

    /// <summary>Host: partners hear of each hit on him, as of those on every enemy.</summary>
    internal void SeatHit(int seat, bool falls, DamageInfo hit)
    {
        if (IsSpawned && Net.HasRemotePeers) Hits.Send(this, (seat, falls, NetHealth.HitWord.Of(hit)));
    }

    private DoorGunner? Gunner(int seat) => (Enemy.Body.Live() as KiteGunship)?.Gunners is { } men && (uint)seat < (uint)men.Length ? men[seat] : null;
}
