/*
 * Carries an enemy grenade from the throw to the blast. LaunchGrenade announces it to all peers,
 * and ServerDetonateGrenade deals the damage on the host and announces the boom. In between a
 * player may ask to throw it back: ServerThrowBack checks the request and replaces the grenade
 * with a new one on the players' side, under a new id. Both ends set Consumed, so a grenade either
 * goes off or changes hands, and does so once. The blast and stun methods also serve callers other
 * than grenades.
 */
namespace Quellor;

// How the enemy's grenades fly, what they do when they go off, and how one changes hands. The host decides.
public sealed partial class EnemyAI
{
    /// <summary>
    /// Metres from the player's feet to the grenade and to the point he throws from, then the
    /// highest speed he can give it.
    /// </summary>
    private const float ThrowBackFrom = 3.5f, ThrowBackOrigin = 3f, ThrowBackFastest = 22f;
    private const float ThrownBackNoise = 40f, StructureDamage = 280f;
    private const float StunMin = 1f, StunMax = 2.5f;

    private const float LaunchSpeedCap = 21f;

    private static readonly Announcement<(int id, EnemyGrenadeKind kind, Team team, Vector3 origin, Vector3 velocity, Seconds fuse, ulong thrower, Seconds age)> Launch = new(
        SendTo.Everyone, it => EnemyGrenade.Create(it.id, it.kind, it.team, it.origin, it.velocity, it.fuse, it.thrower, it.age));

    private static readonly Announcement<(int id, Vector3 at, EnemyGrenadeKind kind)> GrenadeBoom = new(
        SendTo.Everyone, it => EnemyGrenade.Boom(it.id, it.at, it.kind));

    private static readonly Announcement<(int id, Vector3 origin, Vector3 velocity)> GrenadeThrowBack = new(
        SendTo.Host, it => ServerThrowBack(it.id, it.origin, it.velocity));

    private static readonly Announcement<(int oldId, int newId, EnemyGrenadeKind kind, Vector3 origin, Vector3 velocity, Seconds fuse, ulong thrower)> GrenadeThrownBack = new(
        SendTo.Everyone, it => ShowThrownBack(it.oldId, it.newId, it.kind, it.origin, it.velocity, it.fuse, it.thrower));

    private static readonly Announcement<(ulong thrower, Tally kills)> GrenadeKillCredit = new(SendTo.Everyone, it => CreditKills(it.thrower, it.kills));

    /// <summary>
    /// Filled and emptied within one call of ServerDamageEnemies. The copy keeps the loop steady if
    /// a death changes the list of enemies.
    /// </summary>
    private static readonly List<Combatant> BlastScratch = new(32);

    private static int _nextGrenadeId = 1;

    private float _stunnedUntil;

    /// <summary>Blinded by the players; known on the host.</summary>
    public bool ServerStunned => Clock.Time < _stunnedUntil;

    /// <summary>Known on the host.</summary>
    public float LastThrowTime { get; private set; } = -99f;

    public static int NextGrenadeId() => _nextGrenadeId++;

    /// <summary>Host: a grenade of this enemy flies, for everybody.</summary>
    public void LaunchGrenade(EnemyGrenadeKind kind, Vector3 origin, Vector3 velocity, float fuse, float fastest = LaunchSpeedCap, float damage = EnemyGrenade.FragDamage)
    {
        LastThrowTime = Clock.Time;
        var id = NextGrenadeId();
        // Thrower 0 means no player, and age 0 a fresh throw. ShowGrenade sends the true age to a
        // client who has to be shown it later.
        Launch.Send((id, kind, Team.Enemies, origin, velocity.Capped(fastest), fuse, 0, 0f));
        // Attacker and damage aren't in the message, so they are set on the host's own copy, which
        // Send has to have created by now.
        if (EnemyGrenade.Find(id) is { } grenade) (grenade.Attacker, grenade.Damage) = (Object, damage);
    }

    /// <summary>Host: as it flies or lies now.</summary>
    internal static void ShowGrenade(EnemyGrenade grenade, ulong client) => Launch.Send(
        (grenade.GrenadeId, grenade.Kind, grenade.Team, grenade.Position, grenade.Object.Get<ThrownGrenade>()!.Velocity, grenade.FuseLeft, grenade.ThrowerObjectId, grenade.FuseTotal - grenade.FuseLeft), client);

    internal static void ServerDetonateGrenade(EnemyGrenade grenade)
    {
        if (grenade.Consumed) return;
        // Set before any damage, so that nothing the blast sets off can detonate it again or throw
        // it back.
        grenade.Consumed = true;
        var at = grenade.Position;
        if (!MatchOver)
        {
            // An enemy's stun grenade fits neither branch: from here it gets only the boom below.
            if (!grenade.IsEnemy) DetonateThrownBack(grenade, at);
            else if (grenade.Kind == EnemyGrenadeKind.Frag)
            {
                // Players and structures are hurt only while a wave is live; the enemy's own men
                // are hurt regardless.
                if (WaveLive)
                {
                    Explosions.ServerDamage(at, EnemyGrenade.FragRadius, grenade.Damage, grenade.Attacker, Team.Enemies, EnemyGrenade.FragEdge);
                    Explosions.ServerDamageStructures(at, EnemyGrenade.FragRadius, StructureDamage, grenade.Attacker, EnemyGrenade.FragEdge);
                }

                // Takes the standard frag damage, not what LaunchGrenade was given, and credits
                // nobody.
                ServerDamageEnemies(at, EnemyGrenade.FragRadius, EnemyGrenade.FragDamage * EnemyGrenade.AllyDamageScale, EnemyGrenade.FragEdge);
            }
        }

        // Sent even when the match is over, so that the grenade ends on every peer.
        GrenadeBoom.Send((grenade.GrenadeId, at, grenade.Kind));
    }

    private static void DetonateThrownBack(EnemyGrenade grenade, Vector3 at)
    {
        NoiseBus.Emit(at, ThrownBackNoise, Team.Players);
        if (grenade.Kind == EnemyGrenadeKind.Stun)
        {
            ServerStunEnemies(at, EnemyGrenade.StunRadius, StunMin, StunMax);
            return;
        }

        Explosions.ServerDamage(at, EnemyGrenade.FragRadius, EnemyGrenade.FragDamage, grenade.Attacker, Team.Players, out var kills, EnemyGrenade.FragEdge);
        // The thrower's own share is a separate call, so it doesn't enter the kills counted above.
        Explosions.ServerSelfDamage(at, EnemyGrenade.FragRadius, EnemyGrenade.FragDamage, grenade.Attacker, EnemyGrenade.FragEdge);
        if (kills > 0 && grenade.ThrowerObjectId != 0) GrenadeKillCredit.Send((grenade.ThrowerObjectId, kills));
    }

    /// <summary>The enemy's own carelessness: a blast that hurts nobody but the enemy.</summary>
    /// <param name="spares">Whom it doesn't hurt, however near.</param>
    /// <param name="credit">The player who gets what comes of it; nobody when left out.</param>
    public static void ServerDamageEnemies(Vector3 at, float radius, float damage, float edge, Predicate<Combatant>? spares = null, SceneObject? credit = null)
    {
        BlastScratch.AddRange(Combatant.EnemySide);
        var (eye, kills) = (Explosions.BlastEye(at), 0);
        foreach (var body in BlastScratch)
        {
            // Skipping the dead here means that the count below holds only those whom this blast
            // killed.
            if (!body.Exists() || body.health.Live() is not { IsDead: false } health || spares?.Invoke(body) == true) continue;
            var way = body.ChestPoint - eye;
            var distance = way.Length();
            // The ray ends 0.3 m before the chest, so that what lies right at the body doesn't
            // shield it. Nearer than that there is no ray to cast.
            if (distance > radius || (distance > 0.3f && Physics.Ray(eye, way, distance - 0.3f, Combatant.EnvMask, out _))) continue;
            // At the very centre there is no direction to divide out, so the push goes upwards.
            var direction = distance > 0.01f ? way / distance : Vector3.UnitY;
            // Damage falls evenly from full at the centre to the share given by edge: with an edge
            // of 0.4, half the radius gives 0.7. Without credit the team is Neutral, so such a
            // blast doesn't stagger a SniperAce.
            health.ApplyDamage(new DamageInfo
            {
                amount = damage * (1f + (edge - 1f) * Maths.Clamp01(distance / radius)), point = body.ChestPoint, direction = direction,
                origin = at, attacker = credit, attackerTeam = credit.Exists() ? Team.Players : Team.Neutral, kind = DamageKind.Explosion,
            });
            if (health.IsDead) kills++;
        }

        BlastScratch.Clear();
        PlayerEquipment.CreditExplosiveKills(credit, kills);
    }

    /// <summary>Blinds and deafens whoever is near and has nothing solid in between. Returns how many.</summary>
    public static int ServerStunEnemies(Vector3 at, float radius, float minSeconds, float maxSeconds)
    {
        var stunned = 0;
        foreach (var enemy in Alive.Backwards())
        {
            // The flash is lifted a little, so that the ground it lies on doesn't block the view.
            var (eye, flash) = (enemy.EyePoint, at + Vector3.UnitY * 0.15f);
            var distance = Vector3.Distance(eye, flash);
            if (enemy.IsDead || distance > radius || !Combatant.CanReach(eye, flash, enemy.OwnSmoke)) continue;
            // The range check above keeps this between 0 at the rim and 1 at the eye.
            enemy.Stun(1f - distance / radius, minSeconds, maxSeconds);
            stunned++;
        }

        return stunned;
    }

    /// <summary>A player's flashbang goes off.</summary>
    public static int ServerPlayerFlashAt(Vector3 at, float radius, float minSeconds, float maxSeconds) =>
        Net.IsServer && !MatchOver ? ServerStunEnemies(at, radius, minSeconds, maxSeconds) : 0;

    /// <summary>
    /// Each timer takes the larger of old and new, so a weak flash never shortens a strong one.
    /// With 1 to 2.5 seconds and closeness 0.5, reaction waits 1.9, bursts 2 and the stun lasts
    /// 1.75, or 0.875 for one who lumbers.
    /// </summary>
    private void Stun(float closeness, float minSeconds, float maxSeconds)
    {
        Suppress(1f);
        _telegraphTimer = 0f;
        // Flashes that can last longer than StunMax stretch the two delays in proportion: a
        // maximum of 5 doubles them. Shorter ones don't shrink them.
        var longer = Math.Max(maxSeconds / StunMax, 1f);
        _reactionLeft = Math.Max(_reactionLeft, longer * (0.8f + 2.2f * closeness));
        _burstPause = Math.Max(_burstPause, longer * (1f + 2f * closeness));
        ReactFlash(closeness, minSeconds, maxSeconds);
        var seconds = (minSeconds + (maxSeconds - minSeconds) * closeness) * (Archetype?.Is(EnemyTraits.Lumbers) == true ? 0.5f : 1f);
        _stunnedUntil = Math.Max(_stunnedUntil, Clock.Time + seconds);
    }

    /// <summary>
    /// Only asks. Nothing changes hands until the host's answer reaches everybody.
    /// </summary>
    internal static void RequestGrenadeThrowBack(int id, Vector3 origin, Vector3 velocity) => GrenadeThrowBack.Send((id, origin, velocity));

    /// <summary>Grants what a player who stands there can do; anything else gets no answer.</summary>
    private static void ServerThrowBack(int id, Vector3 origin, Vector3 velocity)
    {
        // Numbers that aren't finite must go first: a comparison with NaN is false, so they would
        // pass the distance checks below. A grenade already thrown back isn't the enemy's any more
        // and can't be returned again.
        if (EnemyGrenade.Find(id) is not { Consumed: false, IsEnemy: true } grenade || !Maths.IsFinite(origin) || !Maths.IsFinite(velocity)) return;
        if (NetworkManager.Current?.PlayerOf(RemoteCall.Caller) is not { } thrower || thrower.Object.Get<PlayerCombat>()?.health.Live() is not { IsAlive: true }) return;
        var feet = PlayerEquipment.PlaceBeside(thrower.Object, origin);
        if (Maths.FlatDistance(grenade.Position, feet) > ThrowBackFrom || Vector3.Distance(origin, feet) > ThrowBackOrigin) return;
        grenade.Consumed = true;
        // The fuse goes on from where it was, but leaves at least 0.1 seconds of flight.
        GrenadeThrownBack.Send((id, NextGrenadeId(), grenade.Kind, origin, velocity.Capped(ThrowBackFastest), Math.Max(grenade.FuseLeft, 0.1f), thrower.ObjectId));
    }

    private static void ShowThrownBack(int oldId, int newId, EnemyGrenadeKind kind, Vector3 origin, Vector3 velocity, float fuse, ulong throwerId)
    {
        EnemyGrenade.Remove(oldId);
        var grenade = EnemyGrenade.Create(newId, kind, Team.Players, origin, velocity, fuse, throwerId);
        // Without the thrower the grenade still flies, but has no attacker and makes no sound.
        if (NetworkObject.Find(throwerId) is not { } thrower) return;
        if (Net.IsServer) grenade.Attacker = thrower.Object;
        if (!ReferenceEquals(thrower.Object.Get<PlayerCombat>(), PlayerCombat.Local))
            AudioPlayer.Play3D(Sfx.WeaponSwap, thrower.Transform.Position + Vector3.UnitY * 1.4f, 0.6f, 0.8f, 30f);
    }

    private static void CreditKills(ulong throwerId, int kills)
    {
        // Everybody gets the message, but only the peer that owns the thrower reports it. It
        // counts as one hit, however many died.
        if (NetworkObject.Find(throwerId) is { IsOwner: true } thrower && thrower.Object.Get<PlayerCombat>() is { } player)
            player.RaiseShotLanded(new ShotReport { hits = 1, kills = kills }, confirmed: true);
    }
}
