/*
 * Flies an orb that turns towards an enemy, strikes at those near its path and bursts close to its
 * target or at the end of its life. Steer looks for a target through Seek and bends the velocity,
 * while OnUpdate draws the glow and runs Zap on a fixed beat. The orb deals no damage itself: whom
 * a zap reaches goes to the callback given to Spawn, and the burst is reported through the one
 * handed to Launch. ShowBurst needs no orb, only a place, and leaves behind a Crackle that ends by
 * itself.
 */
namespace Quellor;

/// <summary>A ball of lightning: it follows enemies, strikes at those it passes, and bursts at the one it reaches.</summary>
public sealed class RewardOrb : LaunchedRound
{
    /// <summary>
    /// Seconds between searches. Steering towards the held target goes on in between; at 18 metres
    /// a second the orb covers about 2.2 metres from one search to the next.
    /// </summary>
    private const float SeeksEvery = 0.12f;

    /// <summary>Seconds for which the air crackles where it has burst.</summary>
    private const float Lingers = 0.7f;

    /// <summary>
    /// Reused by each zap and handed to the callback as it is, so a receiver that wants the names
    /// later has to copy them before the next zap clears the list.
    /// </summary>
    private readonly List<Combatant> _near = [];
    /// <summary>
    /// May be null: the arcs are then still drawn, but nobody is told to strike.
    /// </summary>
    private Action<RewardOrb, List<Combatant>>? _onZap;
    /// <summary>
    /// Can die or vanish between two searches, so it is read through Live().
    /// </summary>
    private Combatant? _target;
    /// <summary>
    /// These run on different clocks: _nextSeek is compared with Clock.Time, _nextZap with Age, and
    /// _nextArc is kept by Fx.OrbGlow. The first two start at zero, so the first search and the
    /// first zap come without a wait.
    /// </summary>
    private float _nextSeek, _nextZap, _nextArc;

    private static RewardGunRules.Spec Spec => RewardGunRules.OrbSpec;

    protected override float ProbeRadius => 0.12f;

    protected override float ArmDistance => 0f;

    protected override float PaneKeep => 1f;

    protected override float MuzzleBlend => 0.2f;

    /// <param name="onZap">Host: it strikes at these.</param>
    public static RewardOrb Spawn(int id, Transform? owner, Vector3 origin, Vector3 velocity, Vector3 muzzle, Action<LaunchedRound, Vector3>? onBurst, Action<RewardOrb, List<Combatant>>? onZap)
    {
        var orb = Launch<RewardOrb>($"ShockOrb_{id}", "", id, owner, origin, velocity, muzzle, onBurst);
        orb._onZap = onZap;
        orb.Object.Add<Light>(glow => (glow.Kind, glow.Color, glow.Range, glow.Intensity, glow.Shadows) = (LightKind.Point, new Color(0.45f, 0.65f, 1f), 7f, 3.2f, false));
        return orb;
    }

    /// <summary>What is seen where one has burst.</summary>
    public static void ShowBurst(Vector3 at)
    {
        Fx.ShockNova(at, Spec.splash);
        AudioPlayer.Cue3D("Explosions/burst__small", Sfx.Explosion, at, 0.7f, 1.6f, 60f);
        // An object of its own, so that the crackling doesn't depend on the orb still being there.
        new SceneObject("Crackle") { Transform = { Position = at } }.Add<Crackle>();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        // The base update may have ended the flight; without this check a stopped orb would go on
        // glowing and zapping.
        if (HasStopped) return;
        Fx.OrbGlow(Model, Velocity, Clock.Delta, ref _nextArc);
        // The end of its life goes before a zap that is due in the same frame. With a life of 3.35
        // s and a beat of 0.25 s, the last beat falls at 3.25 s.
        if (Age >= Spec.orbLife) Burst(Transform.Position);
        else if (Age >= _nextZap) Zap();
    }

    protected override void Steer(float delta)
    {
        if (Clock.Time >= _nextSeek) Seek();
        // Without a target the velocity stays as it is and the orb flies straight on.
        if (_target.Live() is not { } target) return;
        var way = target.ChestPoint - Transform.Position;
        // Nearness is tested before turning, so that it bursts beside its target instead of
        // circling it. Otherwise the heading turns by a limited angle, scaled by delta to be
        // independent of the frame rate, and the speed is set anew to projectileSpeed.
        if (way.Length() <= RewardGunRules.OrbFuse) Burst(Transform.Position);
        else Velocity = Look.RotateTowards(Look.Along(Velocity), Look.Along(way), RewardGunRules.OrbTurn(Spec.seekTurn, way.Length()) * delta).Forward() * Spec.projectileSpeed;
    }

    /// <summary>
    /// Nothing of its own happens on a dud, whereas a rocket clinks and removes itself.
    /// </summary>
    protected override void OnDud(in RayHit hit) { }

    private void Seek()
    {
        _nextSeek = Clock.Time + SeeksEvery;
        // A held target is kept while it is active and within the losing angle, even if another
        // would now score better. This stops the orb from wavering between enemies; range and
        // sight count only when choosing a new one.
        if (_target.Live() is { IsActive: true } held && Look.Angle(Velocity, held.ChestPoint - Transform.Position) <= RewardGunRules.OrbLoseAngle) return;
        // Cleared first, so that a search that finds nobody leaves no old target behind.
        _target = null;
        var least = float.MaxValue;
        foreach (var body in Combatant.EnemySide)
        {
            if (!body.IsTargetable) continue;
            var way = body.ChestPoint - Transform.Position;
            var score = RewardGunRules.OrbSeekScore(Look.Angle(Velocity, way), way.Length(), Spec.seekCone, Spec.seekRange);
            // The lowest score wins and a negative one rules a body out. Sight is tested last, so
            // the check is made only for a body that would beat the best so far.
            if (score >= 0f && score < least && !Combatant.SightBlocked(Transform.Position, body.ChestPoint)) (_target, least) = (body, score);
        }
    }

    /// <summary>The nearest ones in reach.</summary>
    private void Zap()
    {
        // Counted from the time it was due, not from now, so that the beat doesn't drift. After a
        // long frame, missed zaps are made up one per frame.
        _nextZap += Spec.zapTick;
        _near.Clear();
        foreach (var body in Combatant.EnemySide)
            if (body.IsTargetable && Away(body) <= Spec.zapRadius && !Combatant.SightBlocked(Transform.Position, body.ChestPoint)) _near.Add(body);
        // Sorting has to come before the cut, or those dropped would be arbitrary. With five in
        // reach and zapTargets at 3, the two farthest go.
        _near.Sort((one, other) => Away(one).CompareTo(Away(other)));
        if (_near.Count > Spec.zapTargets) _near.RemoveRange(Spec.zapTargets, _near.Count - Spec.zapTargets);
        foreach (var body in _near) Fx.ShockZap(Model, body);
        if (_near.Count > 0) _onZap?.Invoke(this, _near);
    }

    private float Away(Combatant body) => Vector3.Distance(body.ChestPoint, Transform.Position);

    private sealed class Crackle : Component
    {
        private float _age, _next;

        protected override void OnUpdate()
        {
            _age += Clock.Delta;
            if (_age >= Lingers) Object.Destroy();
            else if (_age >= _next)
            {
                // Counted from the present age, so a slow frame skips puffs and doesn't make up
                // for them later.
                _next = _age + Dice.Effects.Range(0.04f, 0.1f);
                Fx.ShockLinger(Transform.Position, Spec.splash * 0.5f);
            }
        }
    }
}
