/*
 * Carries a throw from its owner to the host, which checks and numbers it and has every machine
 * fly its own copy, kept in _thrown under that number. Only the host's copy gets a callback for
 * the end of the fuse. That callback deals the damage or blinds enemies, then sends the burst, on
 * which each machine removes its copy and shows the bang.
 */
namespace Quellor;

// Frags and flashbangs, from the hand to the bang.
public sealed partial class PlayerEquipment
{
    public const float FragRadius = 6.5f, FragDamage = 170f;

    private const float FlashRadius = 12f, FlashBlindMin = 2f, FlashBlindMax = 4f, FlashHeard = 40f;

    /// <summary>Players are blinded half as much by their own side.</summary>
    private const float FlashSelfScale = 0.5f;

    private static readonly RemoteCall<PlayerEquipment, (Vector3 origin, Vector3 velocity, Seconds cooked)> ThrowFrag =
        new(SendTo.Host, (gear, thrown) => gear.ServerThrow(thrown.origin, thrown.velocity, thrown.cooked));

    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 origin, Vector3 velocity, Seconds cooked)> FragThrown =
        new(SendTo.Everyone, (gear, thrown) => gear.FlyFrag(thrown.id, thrown.origin, thrown.velocity, thrown.cooked));

    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 at)> FragBurst = new(SendTo.Everyone, (gear, blast) =>
    {
        gear.Forget(blast.id);
        Blast(blast.at, 1f, claymore: false);
    });

    private static readonly RemoteCall<PlayerEquipment, (Vector3 origin, Vector3 velocity)> ThrowFlash =
        new(SendTo.Host, (gear, thrown) => gear.ServerThrowFlash(thrown.origin, thrown.velocity));

    /// <summary>
    /// The other machines get null for the callback: their grenade is only seen, and waits for
    /// FlashBurst to end it.
    /// </summary>
    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 origin, Vector3 velocity)> FlashThrown = new(SendTo.Everyone, (gear, thrown) =>
        gear._thrown[thrown.id] = ThrownGrenade.SpawnFlash(thrown.id, thrown.origin, thrown.velocity, gear.IsServer ? gear.ServerDetonateFlash : null));

    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 at)> FlashBurst = new(SendTo.Everyone, (gear, bang) =>
    {
        gear.Forget(bang.id);
        EnemyGrenade.Flashbang(bang.at, FlashSelfScale, FlashRadius);
    });

    /// <summary>In the air or rolling, by its number.</summary>
    private readonly Dictionary<int, ThrownGrenade> _thrown = [];

    /// <summary>
    /// Sends a throw, or a frag whose time ran out in the hand. The latter starts at the body
    /// without speed and with the whole fuse used up.
    /// </summary>
    private void SendFrag()
    {
        var (origin, velocity) = Launch(EquipmentUse.Frag);
        // Copied because the fields are reset before the throw is sent.
        var cooked = _cooked;
        if (_inHand) (origin, velocity, cooked) = (Transform.Position + Vector3.UnitY * 1.2f + Transform.Forward * 0.2f, Vector3.Zero, ThrownGrenade.Fuse);
        else Whoosh();
        (_cooked, _inHand, _pinAt) = (0f, false, -1f);
        ThrowFrom(origin, velocity, cooked);
    }

    internal void ThrowFrom(Vector3 origin, Vector3 velocity, float cooked = 0f) => ThrowFrag.Send(this, (origin, velocity, cooked));

    private void SendFlash()
    {
        var (origin, velocity) = Launch(EquipmentUse.Flashbang);
        Whoosh();
        ThrowFlash.Send(this, (origin, velocity));
    }

    private void ServerThrow(Vector3 origin, Vector3 velocity, float cooked)
    {
        if (!MayUse(EquipmentUse.Frag, origin, velocity)) return;
        // The cooked time comes from the thrower, so it is held between 0 and the whole fuse.
        // Written as >= 0, the test also turns NaN into 0, where Math.Min would pass it on.
        FragThrown.Send(this, (++_lastId, origin, velocity.Capped(FastestThrow), cooked >= 0f ? Math.Min(cooked, ThrownGrenade.Fuse) : 0f));
    }

    private void ServerThrowFlash(Vector3 origin, Vector3 velocity)
    {
        if (MayUse(EquipmentUse.Flashbang, origin, velocity)) FlashThrown.Send(this, (++_lastId, origin, velocity.Capped(FastestThrow)));
    }

    private void FlyFrag(int id, Vector3 origin, Vector3 velocity, float cooked)
    {
        var frag = _thrown[id] = ThrownGrenade.Spawn(id, origin, velocity, IsServer ? ServerDetonateFrag : null, cooked);
        // Enemies are the host's business, so only its copy is reported, with the time left after
        // cooking and the reach of the blast.
        if (IsServer) Reactions.Track(frag.Transform, frag.FuseLeft, FragRadius);
    }

    private void ServerDetonateFrag(ThrownGrenade grenade, Vector3 at)
    {
        if (!IsSpawned) return;
        // The thrower's own share is dealt separately and without the squad's scale, so a perk
        // that strengthens the blast doesn't hurt him more.
        Explosions.ServerDamage(at, FragRadius, FragDamage * PrestigeHooks.SquadBlastScale(this), Object, Team.Players, out var kills);
        Explosions.ServerSelfDamage(at, FragRadius, FragDamage, Object);
        CreditExplosiveKills(kills);
        FragBurst.Send(this, (grenade.ThrownId, at));
    }

    private void ServerDetonateFlash(ThrownGrenade grenade, Vector3 at)
    {
        if (!IsSpawned) return;
        // Enemies are blinded and alerted here, on the host alone; players are blinded on their
        // own machines when FlashBurst arrives.
        EnemyAI.ServerPlayerFlashAt(at, FlashRadius, FlashBlindMin, FlashBlindMax);
        NoiseBus.Emit(at, FlashHeard, Team.Players);
        FlashBurst.Send(this, (grenade.ThrownId, at));
    }

    private void Forget(int id)
    {
        // An unknown number or a grenade that is already gone is no error: the entry is dropped
        // and nothing else happens.
        if (_thrown.Remove(id, out var grenade) && grenade.Exists()) grenade.Object.Destroy();
    }

    private void ClearThrown() => DestroyAll(_thrown);
}
