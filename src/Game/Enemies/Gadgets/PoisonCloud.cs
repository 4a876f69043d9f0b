/*
 * Runs the players' poison from the throw to the last puff. Throw makes a canister fly on each
 * peer, its burst calls Open, and that announcement swaps the canister for a cloud on each peer.
 * Every cloud ages by itself in Step, which sets only its looks, while Bite runs on the host
 * alone, deals the damage and notes in the shared SlowUntil who is slowed. SpeedScale reads that
 * table, so the slowdown is known only where Bite runs. Throw and Open both count on Send having
 * run the local handler before it returns.
 */
namespace Quellor;

/// <summary>Poison of the players' side: it hurts soldiers and slows them down, and leaves people alone. Each peer has its own cloud, and the host's does the harm.</summary>
public sealed class PoisonCloud : StandingCloud
{
    /// <summary>
    /// Sets the reach of the harm, the ring and the shade. The emitters have sizes of their own
    /// (2.6, 3.2 and 3.4 m), so the smoke doesn't grow with it.
    /// </summary>
    public const float Radius = 4f;

    /// <summary>Seconds until it hurts, until no more comes out, until it hurts no longer, and until the last puff is gone.</summary>
    private const float Bloom = 0.6f, Flows = 4.8f, Hurts = 6f, Gone = 9.5f;

    /// <summary>Damage a second, seconds between two bites, and what is left of them on heavies and bosses.</summary>
    private const float Harm = 20f, Every = 0.25f, OnHeavies = 0.6f, OnBosses = 0.4f;

    /// <summary>Share of their speed, and seconds for which it lasts beyond the next bite.</summary>
    private const float Slow = 0.8f, SlowLasts = 0.5f;

    private const float Height = 3f;

    private static readonly Color Toxic = new(0.62f, 0.9f, 0.1f);
    private static readonly Gradient Fade = new([(0f, Color.White), (1f, new Color(0.85f, 1f, 0.8f))], [(0f, 0f), (0.25f, 1f), (0.7f, 0.75f), (1f, 0f)]);

    private static readonly Announcement<(int canister, Vector3 at, Seconds age)> Opened = new(SendTo.Everyone, it =>
    {
        Canister.Remove(it.canister);
        Create(it.at, it.age);
    });

    private static readonly Announcement<(int id, Vector3 origin, Vector3 velocity)> Thrown = new(SendTo.Everyone, it => PoisonCanister.Create(it.id, it.origin, it.velocity));

    private static readonly List<PoisonCloud> Clouds = new(4);
    /// <summary>
    /// The Clock.Time at which each enemy's slowdown ends. All clouds share it, so overlapping ones
    /// prolong the slowdown but don't deepen it, whereas their damage adds up.
    /// </summary>
    private static readonly Dictionary<EnemyAI, float> SlowUntil = [];
    /// <summary>
    /// Scratch list for Bite, which fills and empties it within one call.
    /// </summary>
    private static readonly List<EnemyAI> Inside = new(32);

    private SceneObject? _owner;
    private float _age;
    private float _nextBite;
    private GroundRing _ring = null!;
    private Particles _high = null!, _low = null!, _motes = null!;

    public static IReadOnlyList<PoisonCloud> Active => Clouds;

    public bool Damaging => _age is >= Bloom and <= Hurts;

    /// <summary>Host: a can of it flies, for everybody.</summary>
    public static void Throw(SceneObject owner, Vector3 origin, Vector3 velocity)
    {
        var id = EnemyAI.NextGrenadeId();
        Thrown.Send((id, origin, velocity));
        // The owner isn't part of the message; only the host's canister learns it, and passes it
        // on to Open when it bursts.
        if (Canister.Find(id) is PoisonCanister own) own.Owner = owner;
    }

    /// <summary>Host: poison for everybody to see.</summary>
    /// <param name="owner">Who is credited with what it does.</param>
    /// <param name="canister">What it comes from, which goes then.</param>
    public static void Open(Vector3 at, SceneObject? owner, int canister = 0)
    {
        Opened.Send((canister, at, 0f));
        // The cloud just made is the last in the list, because OnCreated appends it during Send.
        // Were the handler to run later, this would credit another cloud or fail on an empty list.
        Clouds[^1]._owner = owner;
    }

    /// <summary>Share of its speed that an enemy has left.</summary>
    public static float SpeedScale(EnemyAI enemy) => SlowUntil.Count > 0 && SlowUntil.TryGetValue(enemy, out var until) && Clock.Time < until ? Slow : 1f;

    protected override void OnCreated()
    {
        base.OnCreated();
        // Appended at the end, where Open looks for it.
        Clouds.Add(this);
        _ring = GroundRing.Create("PoisonRing", Transform).SetDisc(Radius);
        (_ring.Tint, _ring.Fill, _ring.Glow) = (Toxic, 0.16f, 0.45f);
        _ring.Place(Transform.Position);
        var deep = Color.Lerp(Toxic, new Color(0.2f, 0.55f, 0.05f), 0.45f);
        _high = new CloudLayer("PoisonHigh", FxMaterials.GasSmoke, 0.9f, Emitter.Ball(2.6f, squash: new Vector3(1f, 0.45f, 1f)), 90)
        {
            Life = (2f, 3f), Size = (1.78f, 2.78f), Speed = (0.15f, 0.45f), Weight = -0.02f, Growth = (0.6f, 1.3f), Fade = Fade, Stir = 0.4f, Before = 1f,
            Colours = (Toxic with { A = 0.24f }, deep with { A = 0.24f }),
        }.Build(Transform);
        _low = new CloudLayer("PoisonLow", FxMaterials.GasSmoke, 0.3f, Emitter.Ring(3.2f), 110)
        {
            Life = (2.4f, 3.4f), Size = (2.52f, 3.52f), Speed = (0.2f, 0.6f), Weight = 0.002f, Growth = (0.6f, 1.45f), Fade = Fade, Stir = 0.4f, Before = -1f,
            Colours = (Toxic with { A = 0.4f }, deep with { A = 0.4f }),
        }.Build(Transform);
        CloudLayer.Shade(Transform.Position + Vector3.UnitY * 0.8f, new Vector3(0.8f * Radius, 1.2f, 0.8f * Radius), _high, _low);
        var bright = new Color(0.75f, 1f, 0.3f, 0.95f);
        _motes = new CloudLayer("PoisonMotes", FxMaterials.Spark, 0.15f, Emitter.Ring(3.4f), 60)
        {
            Life = (0.9f, 1.6f), Size = (0.05f, 0.11f), Speed = (0.4f, 1.1f), Weight = -0.05f, Growth = (1f, 1f), Colours = (bright, bright),
            Fade = new Gradient([(0f, Color.White)], [(0f, 0f), (0.2f, 1f), (1f, 0f)]),
        }.Build(Transform);
        _motes.SheetSide = 1;
    }

    protected override void OnUpdate()
    {
        Step(Clock.Delta);
        // The countdown comes last in the condition, so it runs only on the host and while the
        // cloud hurts. It starts at 0, so the first bite falls in the first harmful frame.
        if (!IsServer || !Damaging || EnemyAI.MatchOver || (_nextBite -= Clock.Delta) > 0f) return;
        // Adding keeps the overshoot: from -0.016 the next wait is 0.234 s, so the bites average
        // four a second whatever the frame rate.
        _nextBite += Every;
        Bite();
    }

    protected override void OnDestroyed() => Clouds.Remove(this);

    protected override void ShowTo(ulong newcomer)
    {
        // Once it has stopped hurting, a newcomer is spared the remaining puffs. The age that goes
        // along keeps the pop silent for him and lets his cloud catch up.
        if (_age < Hurts) Opened.Send((0, Transform.Position, _age), newcomer);
    }

    private static void Create(Vector3 at, float age)
    {
        var body = new SceneObject("PoisonCloud");
        // Must come before Add, since OnCreated places the ring and the shade by this position.
        body.Transform.Position = at;
        var cloud = body.Add<PoisonCloud>();
        if (age <= 0f) AudioPlayer.Cue3D("Weapons/smoke__pop", Sfx.Land, at, 0.8f, 0.6f, 40f, Dice.Effects.Range(1.05f, 1.12f));
        cloud.CatchUp(age, cloud._high, cloud._low, cloud._motes);
    }

    protected override void Step(float delta)
    {
        _age += delta;
        var (blooms, flows, scale) = (_age < Bloom, _age < Flows, FxQuality.ParticleScale);
        // Grows evenly from 0.3 m to the full radius: 2.15 m after 0.3 s, 4 m after 0.6 s. Opacity
        // falls during the last second before Hurts, so at 5.5 s it is half of 0.85.
        _ring.Edge = blooms ? 0.3f + (Radius - 0.3f) * _age / Bloom : Radius;
        (_ring.Opacity, _ring.Visible) = ((blooms ? 1f : 0.85f) * (1f - Maths.Clamp01(_age - Hurts + 1f)), _age <= Hurts);
        (_ring.Pulse, _ring.EdgeGlow) = blooms ? ((0.3f, 4.8f), 1.2f) : ((0.25f, 0.64f), 0.9f);
        _ring.SecondRing = (_ring.Edge * 0.7f, blooms ? 0f : 0.55f, 8, 0.07f);
        // Nothing more comes out after 4.8 s. The longest-lived puff lasts 3.4 s, so the smoke has
        // faded by about 8.2 s, before the object goes at 9.5 s.
        _high.Rate = flows ? (blooms ? 5f : 19.4f) * scale : 0f;
        _low.Rate = flows ? (blooms ? 7f : 20f) * scale : 0f;
        _motes.Rate = flows && !blooms ? 26f * scale : 0f;
        if (_age > Gone) Object.Destroy();
    }

    private void Bite()
    {
        // Whoever dies leaves the list.
        Inside.AddRange(EnemyAI.Alive);
        var middle = Transform.Position;
        foreach (var enemy in Inside)
        {
            // Checked anew for each, as an earlier hit in this loop may have changed who is still
            // alive.
            if (enemy.IsDead || enemy.Combatant.Live() is not { } body || enemy.Health.Live() is not { IsAlive: true } health) continue;
            var way = body.Transform.Position - middle;
            // A flat cylinder, 4 m around and 3 m up or down, and the chest must be in reach from
            // a point 1 m above the middle, so walls shelter from it.
            if (Math.Abs(way.Y) > Height || way.Flat().Length() > Radius || !Combatant.CanReach(middle + Vector3.UnitY, body.ChestPoint)) continue;
            // Lasts 0.75 s from this bite. The next one comes after 0.25 s and renews it, so the
            // slowdown doesn't flicker inside the cloud.
            SlowUntil[enemy] = Clock.Time + Every + SlowLasts;
            var type = enemy.Archetype!;
            // A bite is 20 × 0.25 = 5 before the enemy's own factors: 3 for one that lumbers, 2
            // for a boss. The boss is asked about first, so one that also lumbers gets 0.4, not
            // both. Right at the middle there is no sideways direction, so the push points up.
            health.ApplyDamage(new DamageInfo
            {
                amount = Harm * Every * type.damageTaken * Explosions.FriendlyBlast(body) * (enemy.IsBoss ? OnBosses : type.Is(EnemyTraits.Lumbers) ? OnHeavies : 1f),
                point = body.ChestPoint, direction = way.Flat().Length() < 0.1f ? Vector3.UnitY : way.Flat().Direction(), attacker = _owner, origin = middle,
                attackerTeam = Team.Players, kind = DamageKind.Explosion,
            });
        }

        Inside.Clear();
        // Removing during the loop is allowed for a Dictionary; adding would throw. This sweep
        // runs only with a bite, so stale entries can outlast the final cloud, which is why
        // SpeedScale compares the time itself.
        foreach (var (enemy, until) in SlowUntil)
            if (Clock.Time >= until || !enemy.Exists()) SlowUntil.Remove(enemy);
    }

    /// <summary>
    /// Statics outlive a scene, so clouds and enemies of the last one would otherwise stay listed.
    /// </summary>
    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Clouds.Clear();
        SlowUntil.Clear();
    }
}
