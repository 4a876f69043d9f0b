/*
 * Decides on the host what happens to the breakable things of the map. BeginServer listens to each
 * thing's Health, to explosions, to damage at large and to the wave phases; EndServer takes all
 * that back. Hits and blasts end in ServerDamage, which lowers hp and, once it is used up, lights
 * a fuse or breaks the thing at once. Detonate breaks an explosive and passes its blast on to its
 * neighbours, which is how chains arise. In the intermission OnPhase puts explosives back where
 * nobody and nothing is in the way.
 */
namespace Quellor;

// What the host decides: damage, fuses, blasts, and what stands there again after a wave.
public sealed partial class DestructibleManager
{
    /// <summary>
    /// Assumed for an explosion known only from a hit, which tells neither radius nor full damage.
    /// Hits below the minimum are not taken for a blast.
    /// </summary>
    private const float FallbackRadius = 5f;
    private const float FallbackDamage = 150f;
    private const float FallbackMinAmount = 30f;
    private const float RestockClearance = 1.4f;

    /// <summary>Metres from the middle of a sentry: nothing comes back inside one.</summary>
    private const float SentryClearance = 0.7f;

    /// <summary>Metres from the middle of a thing to a gun on the ground, a mine or a charge: nobody would get at one below a drum, or see it.</summary>
    private const float GunClearance = 0.9f;

    /// <summary>
    /// Reports within this many seconds and metres of each other count as one blast.
    /// </summary>
    private const float SameBlastTime = 0.25f;
    private const float SameBlastReach = 0.6f;

    private static readonly List<(Vector3 pos, float time)> RecentBlasts = new(8);

    /// <summary>
    /// Runs parallel to items. The delegates are kept because EndServer needs the very same ones to
    /// stop listening.
    /// </summary>
    private Action<DamageInfo>?[] _hitHandlers = [];
    private bool _serverActive;

    /// <summary>Something went through a pane.</summary>
    public static void ThrownThrough(Destructible? item)
    {
        if (I.Live() is { _serverActive: true } manager && item.Live() is { isBroken: false, kind: DestructibleKind.Glass } pane) manager.ServerBreak(pane);
    }

    public void ServerDamage(Destructible item, float amount, SceneObject? attacker, Team team, bool explosive)
    {
        // Written as a negation so that NaN is turned away as well as zero and less.
        if (!item.Exists() || !(amount > 0f) || item.isBroken) return;
        // Whoever has set it off keeps what comes of it, whoever hits it while it burns.
        var isTaken = item.burning && item.lastTeam == Team.Players && item.lastAttacker.Exists();
        // A neutral hit without an attacker leaves the earlier credit alone.
        if (!isTaken && (team != Team.Neutral || attacker.Exists())) (item.lastAttacker, item.lastTeam) = (attacker, team);
        item.hp -= amount;
        if (item.hp > 0f) return;
        switch (item.kind)
        {
            case DestructibleKind.GasCanister when !item.burning:
                // The canister's hp stays at zero or below, so any further hit goes to the next
                // case and cuts the fuse to 0.05 seconds at most.
                Ignite(item, explosive ? DestructibleTuning.CanisterChainFuse : DestructibleTuning.CanisterFuse);
                break;
            case DestructibleKind.GasCanister:
                item.fuseAt = Math.Min(item.fuseAt, Clock.Time + 0.05f);
                break;
            case DestructibleKind.ExplosiveBarrel when !item.burning:
                // Filled up again, so a burning barrel has to be shot down a second time before
                // its fuse gets shorter.
                item.hp = DestructibleTuning.BarrelHp;
                // Barrels lit by one blast draw their fuses from a range and so can go off one
                // after another.
                Ignite(item, explosive ? Dice.Rules.Range(DestructibleTuning.BarrelChainFuseMin, DestructibleTuning.BarrelChainFuseMax) : DestructibleTuning.BarrelFuse);
                break;
            case DestructibleKind.ExplosiveBarrel:
                // The minimum means that a hit can only shorten the fuse: with 0.05 seconds left,
                // it stays at 0.05.
                item.fuseAt = Math.Min(item.fuseAt, Clock.Time + (explosive ? 0.2f : 0.1f));
                break;
            default:
                ServerBreak(item);
                break;
        }
    }

    public void Ignite(Destructible item, float fuse)
    {
        Light(item, fuse);
        item.danger = DangerZone.Mark(item, DestructibleTuning.BlastOf(item.kind).Radius);
        // The id travels as one byte, so only ids from 0 to 255 arrive unchanged.
        if (IsSpawned && IsServer) IgniteCall.Send(this, ((byte)item.id, fuse));
    }

    /// <summary>Hurts whoever is near. Enemies it kills are credited to the player who set it off.</summary>
    public void Detonate(Destructible item)
    {
        if (!item.Exists() || item.isBroken) return;
        // Read before the break, so that nothing done to the item there can change the place of
        // the blast or its credit.
        var (center, team, attacker) = (item.Center, item.lastTeam, item.lastAttacker);
        // Blast passes over broken things, so breaking first keeps this one out of its own
        // explosion.
        ServerBreak(item);
        var (radius, damage) = DestructibleTuning.BlastOf(item.kind);
        Blast(center, radius, damage, attacker, team);
        // Dealt once in the name of each side. The attacker is passed on only if the players' side
        // set it off; a drum lit by an enemy credits nobody. Blast has noted the centre by now, so
        // a report of these calls from the same spot is not counted again.
        Explosions.ServerDamage(center, radius, damage, team == Team.Players ? attacker : null, Team.Players, DestructibleTuning.EdgeFraction);
        Explosions.ServerDamage(center, radius, damage, null, Team.Enemies, DestructibleTuning.EdgeFraction);
    }

    public void Blast(Vector3 pos, float radius, float damage, SceneObject? attacker, Team team)
    {
        if (!(radius > 0f) || !(damage > 0f)) return;
        if (WasCounted(pos))
        {
            // A repeated report does no more damage, but one from a player may still take over the
            // credit.
            if (team == Team.Players && attacker.Exists()) Credit(pos, radius, attacker);
            return;
        }

        RecentBlasts.Add((pos, Clock.Time));
        var mask = Combatant.EnvMask & ~(1 << Layer);
        var eye = Explosions.BlastEye(pos);
        for (var i = 0; i < Count; i++)
        {
            if (items[i].Live() is not { isBroken: false } item) continue;
            var way = item.Center - eye;
            var distance = way.Length();
            // The ray ends 0.3 metres short of the middle, so that the last stretch, where the
            // thing itself stands, doesn't count as cover. Within 0.4 metres there is no test at
            // all.
            if (distance > radius || (distance > 0.4f && Physics.Ray(eye, way, distance - 0.3f, mask, out _))) continue;
            // Falls evenly from full damage in the middle to EdgeFraction of it at the rim. With a
            // radius of 6, a thing 3 metres away loses half of that drop. Explosives only get a
            // fuse from this, so a chain runs on over time and not through nested calls.
            ServerDamage(item, damage * (1f - (1f - DestructibleTuning.EdgeFraction) * Maths.Clamp01(distance / radius)), attacker, team, explosive: true);
        }
    }

    public void ServerBreak(Destructible item)
    {
        if (!item.Exists() || item.isBroken) return;
        SetBit(item.id, true);
        ApplyBroken(item, fx: true);
    }

    /// <summary>A player has set off an enemy's charge. Its blast was reported as the enemy's first, but what it has lit is his, too.</summary>
    private void Credit(Vector3 pos, float radius, SceneObject player)
    {
        // Only what burns on the enemies' account changes hands; walls between are not considered.
        foreach (var item in _live)
            if (item.burning && item.lastTeam == Team.Enemies && Vector3.Distance(item.Center, pos) <= radius) (item.lastAttacker, item.lastTeam) = (player, Team.Players);
    }

    /// <summary>The same explosion is reported by its maker, by its damage and by what it sets off.</summary>
    private static bool WasCounted(Vector3 pos)
    {
        // Backwards, as entries are removed on the way. A match doesn't renew the time, so the
        // window runs from the first report.
        for (var i = RecentBlasts.Count - 1; i >= 0; i--)
        {
            if (Clock.Time - RecentBlasts[i].time > SameBlastTime) RecentBlasts.RemoveAt(i);
            else if (Vector3.DistanceSquared(RecentBlasts[i].pos, pos) < SameBlastReach * SameBlastReach) return true;
        }

        return false;
    }

    private void BeginServer()
    {
        if (_serverActive) return;
        _serverActive = true;
        _hitHandlers = new Action<DamageInfo>?[Count];
        for (var i = 0; i < Count; i++)
        {
            // Things without a Health get no handler, but blasts still reach them through items.
            if (items[i].Live() is not { } item || item.health.Live() is not { } health) continue;
            health.IsMirror = false;
            health.Damaged.Listen(this, _hitHandlers[i] = hit =>
            {
                if (_serverActive) ServerDamage(item, hit.amount, hit.attacker, hit.attackerTeam, hit.kind == DamageKind.Explosion);
            });
        }

        Explosions.Exploded.Listen(this, OnBlast);
        GameEvents.Damaged.Listen(this, OnAnyDamaged);
        WaveDirector.PhaseChanged.Listen(this, OnPhase);
    }

    private void EndServer()
    {
        if (!_serverActive) return;
        _serverActive = false;
        // Handlers are matched to things by index, so items must keep its order between
        // BeginServer and here.
        for (var i = 0; i < _hitHandlers.Length; i++)
            if (_hitHandlers[i] is { } handler && items[i].Live()?.health.Live() is { } health) health.Damaged.Forget(handler);
        _hitHandlers = [];
        Explosions.Exploded.Forget(OnBlast);
        GameEvents.Damaged.Forget(OnAnyDamaged);
        WaveDirector.PhaseChanged.Forget(OnPhase);
    }

    private void OnBlast(Blast blast) => Blast(blast.At, blast.Radius, blast.Damage, blast.Attacker, blast.AttackerTeam);

    private void OnAnyDamaged(Health body, DamageInfo hit)
    {
        // An origin of zero is taken as none given.
        if (!explosionEventFallback || hit.kind != DamageKind.Explosion || hit.amount < FallbackMinAmount || hit.origin.LengthSquared() < 1e-10f) return;
        // It was a rocket that struck, and there stands who fired it.
        if (hit.attacker.Live() is { } shooter && Vector3.DistanceSquared(hit.origin, shooter.Transform.Position) < 0.01f) return;
        // What begins in the body itself burns it, and is no blast.
        if (Maths.FlatDistance(hit.origin, body.Transform.Position) < 0.01f) return;
        // Breakable things are left out, as their own handlers deal with their hits. One explosion
        // that hurts several bodies comes here once for each, and WasCounted lets only the first
        // through.
        if (body.Object.Get<Destructible>() is null) Blast(hit.origin, FallbackRadius, FallbackDamage, hit.attacker, hit.attackerTeam);
    }

    private void OnPhase(WavePhase phase)
    {
        if (phase != WavePhase.Intermission || !restockExplosives) return;
        var restocked = 0;
        for (var i = 0; i < Count; i++)
        {
            // What is skipped because its place is occupied stays broken and is tried again in the
            // next intermission.
            if (items[i].Live() is not { isBroken: true, restock: true } item || !DestructibleTuning.Explodes(item.kind) || Occupied(item.Center, RestockClearance)) continue;
            // The index is used here and item.id in ServerBreak, so the two have to agree.
            SetBit(i, false);
            ApplyRestored(item);
            restocked++;
        }

        if (restocked > 0) Log.Info($"[Destructibles] restocked {restocked} explosives");
    }

    /// <summary>
    /// The radius applies to bodies only; the other tests bring their own distances.
    /// </summary>
    private static bool Occupied(Vector3 at, float radius) =>
        StandsNear(Combatant.PlayerSide, at, radius) || StandsNear(Combatant.EnemySide, at, radius) || SentryView.Crowded(at, SentryClearance) || WeaponDropServer.AnyNear(at, GunClearance)
        || PlayerEquipment.AnyPlanted(at, GunClearance) || EnemyMine.AnyNear(at, GunClearance) || KiteWreck.Covers(at);

    private static bool StandsNear(List<Combatant> bodies, Vector3 at, float radius)
    {
        foreach (var body in bodies)
        {
            var way = body.Transform.Position - at;
            // Somebody downed still counts, since IsActive doesn't ask for that. Height is tested
            // apart from the flat distance: a body 1 metre aside but 3 metres higher, on the next
            // floor, blocks nothing.
            if (body.IsActive && MathF.Abs(way.Y) <= 2f && way.Flat().LengthSquared() < radius * radius) return true;
        }

        return false;
    }
}
