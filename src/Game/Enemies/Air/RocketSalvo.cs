/*
 * Plays one volley from the host's order to its last blast. Fired runs Create on every peer, which
 * makes a Shot for each impact. From then on OnUpdate advances _age, and Step takes each Shot
 * through launch, flight and landing by comparing that age with the times in AirUnitRules, so no
 * further message is needed. Damage and fires are left to the server, in Land and Hurt. Live holds
 * the salvos that StruckNear searches, and Near is a scratch list that Hurt fills and empties
 * within one call.
 */
namespace Quellor;

/// <summary>
/// A handful of rockets on their way. Around most places a ring closes until the rocket strikes. Every peer flies its own; the host's hurt,
/// and never take all that somebody has.
/// </summary>
public sealed partial class RocketSalvo : StandingThing
{
    /// <summary>
    /// Rises is in metres, the others in seconds. StaysFor has to outlast RingFades, or the last
    /// ring vanishes half faded, and also the half second for which StruckNear still answers after
    /// an impact.
    /// </summary>
    private const float Rises = 0.8f, WhistlesBefore = 0.9f, RingFades = 0.4f, StaysFor = 0.8f;

    /// <summary>Metres to a ring within which the player is warned, and told to run.</summary>
    private const float NearRing = 8.6f, InRing = 2.9f;

    /// <summary>Seconds between the beeps: three for who stands in a ring, one for who stands near one.</summary>
    private const float BeepEvery = 0.14f;

    /// <summary>Metres from where a rocket strikes up to the feet of those whom it hurts.</summary>
    private const float Lowest = -1.2f, Highest = 2.4f;

    /// <summary>Damage a second of the fires that they leave.</summary>
    private const float RocketBurn = 9f, MissileBurn = 12f;

    private const float MissileFlare = 1.8f;

    /// <summary>
    /// The age is 0 for a fresh salvo and the age reached so far for a newcomer. The owner travels
    /// as an id and may no longer be found, so Create has to accept null.
    /// </summary>
    private static readonly Announcement<(ulong enemy, Vector3[] impacts, Factor scale, Warhead filled, Seconds age)> Fired =
        new(SendTo.Everyone, it => Create(NetworkObject.Find(it.enemy)?.Object.Get<EnemyAI>(), it.impacts, it.scale, it.filled, it.age));

    private static readonly List<RocketSalvo> Live = [];
    private static readonly List<Combatant> Near = new(16);

    /// <summary>
    /// Health that this salvo has already taken from each human, summed over its rockets so that
    /// the cap holds for all of them together. Only the server fills it.
    /// </summary>
    private readonly Dictionary<Health, float> _dealt = [];
    /// <summary>
    /// May be shot down while its rockets fly, so each use goes through Live and has an answer for
    /// null.
    /// </summary>
    private EnemyAI? _owner;
    private Shot[] _rockets = [];
    /// <summary>
    /// _age is the salvo's own clock in seconds. Launches, impacts, rings and beeps all run on it,
    /// not on Clock.Time.
    /// </summary>
    private float _scale, _age, _nextBeep;
    private int _beeps;
    private Warhead _filled;

    /// <summary>
    /// One rocket. Its flags are only ever set, and Landed ends everything but the fading of its
    /// ring.
    /// </summary>
    private sealed class Shot
    {
        public Vector3 From, To;
        public GroundRing? Ring;
        /// <summary>
        /// Stays null for a rocket that had landed before this peer heard of it. Step returns early
        /// for those, so Land never touches it.
        /// </summary>
        public DangerZone Danger = null!;
        public SceneObject? Rocket;
        public LightSpot? Flare;
        public bool Launched, Whistled, Landed;
    }

    /// <summary>A rocket strikes here about now: that is what somebody was hit by.</summary>
    public static bool StruckNear(Vector3 point)
    {
        foreach (var salvo in Live)
            for (var i = 0; i < salvo._rockets.Length; i++)
            {
                var way = point - salvo._rockets[i].To;
                // The window is half a second to either side of the impact: a rocket due at 2.0 is
                // found from 1.5 to 2.5. Distance is measured flat, height on its own.
                if (Math.Abs(salvo._age - AirUnitRules.ImpactAt(i)) <= 0.5f && way.Flat().Length() < 3.2f && way.Y is > -1.5f and < 3f) return true;
            }

        return false;
    }

    protected override bool RunsOut => true;

    /// <summary>
    /// Sends the places and the age as they are now, so that the newcomer's Create can skip what
    /// has already struck. Once the last rocket is down there is nothing left to show.
    /// </summary>
    protected override void ShowTo(ulong newcomer)
    {
        if (!_rockets[^1].Landed) Fired.Send((_owner.Live()?.ObjectId ?? 0, Array.ConvertAll(_rockets, static shot => shot.To), _scale, _filled, _age), newcomer);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Live.Add(this);
    }

    protected override void OnDestroyed() => Live.Remove(this);

    protected override void OnUpdate()
    {
        // While the clock stands still, neither rockets nor beeps may advance.
        if (Clock.Delta <= 0f) return;
        // In the last film it would come down beside the helicopter, out of an empty sky.
        if (WaveDirector.I.Live() is { Extracted: true })
        {
            Object.Destroy();
            return;
        }

        _age += Clock.Delta;
        // _nextBeep starts at 0, so the first beep sounds on the first update and the others
        // follow 0.14 seconds apart.
        if (_beeps > 0 && _age >= _nextBeep)
        {
            (_beeps, _nextBeep) = (_beeps - 1, _age + BeepEvery);
            AudioPlayer.Cue2D("UI/beep__warn", Sfx.Beep, 0.6f, 1.15f, 0.82f);
        }

        for (var i = 0; i < _rockets.Length; i++) Step(_rockets[i], i);
        if (_age > AirUnitRules.ImpactAt(_rockets.Length - 1) + StaysFor) Object.Destroy();
    }

    private static void Create(EnemyAI? owner, Vector3[] impacts, float scale, Warhead filled, float age)
    {
        // An empty salvo has no last rocket, which ShowTo, Warn and OnUpdate all ask for.
        if (impacts.Length == 0) return;
        var salvo = new SceneObject("RocketSalvo").Add<RocketSalvo>(made => (made._owner, made._scale, made._filled, made._age) = (owner, scale, filled, age));
        // However many a message has room for.
        salvo._rockets = new Shot[Math.Min(impacts.Length, AirUnitRules.SalvoRockets)];
        for (var i = 0; i < salvo._rockets.Length; i++)
        {
            var at = impacts[i];
            // For a newcomer, a rocket whose time has passed gets neither ring nor danger zone and
            // will not explode again. One that should be in the air is launched by the first Step
            // and put at once where its age says.
            salvo._rockets[i] = age >= AirUnitRules.ImpactAt(i) ? new Shot { To = at, Landed = true }
                : new Shot { To = at, Ring = filled == Warhead.Plain ? RingAt(at, salvo.Transform) : null, Danger = DangerZone.Mark(salvo, AirUnitRules.BlastRadius + DangerZone.Margin, at) };
        }

        if (filled == Warhead.Plain) salvo.Warn();
    }

    private static GroundRing RingAt(Vector3 at, Transform carrier)
    {
        var ring = GroundRing.Create("SalvoRing", carrier).SetDisc(AirUnitRules.BlastRadius);
        (ring.Tint, ring.Fill, ring.Edge, ring.EdgeGlow, ring.Glow) = (new Color(0.95f, 0.06f, 0.03f), 0.4f, 0.18f, 1.8f, 0.12f);
        ring.Place(at);
        return ring;
    }

    private void Warn()
    {
        // Only the living player of this peer is warned; each peer decides that for itself.
        if (PlayerCombat.Local.Live() is not { health.IsDead: false } player) return;
        var (least, isInside) = (float.MaxValue, false);
        foreach (var rocket in _rockets)
        {
            // Flat distance picks the warning, and height counts only for being inside. Two metres
            // from the centre on the same floor gives three beeps; with the ring on a roof four
            // metres overhead, way.Y is -4 and one beep remains.
            var way = player.Transform.Position - rocket.To;
            var away = way.Flat().Length();
            least = Math.Min(least, away);
            // Nobody can step out of a ring that lies on the roof over him.
            isInside |= away < InRing && way.Y is >= Lowest and <= Highest;
        }

        if (least >= NearRing) return;
        PlayerHud.Local.Live()?.ShowToast(isInside ? "ROCKET SALVO - GET OUT OF THE RED RINGS" : "ROCKET SALVO INCOMING", outdated: () => _age >= AirUnitRules.ImpactAt(_rockets.Length - 1));
        _beeps = isInside ? 3 : 1;
    }

    private void Step(Shot shot, int number)
    {
        float leaves = AirUnitRules.LaunchAt(number), lands = AirUnitRules.ImpactAt(number);
        // Comes before the return below, because the ring of a landed rocket still has to fade.
        if (shot.Ring.Live() is { } ring) Close(ring, shot.Landed, lands);
        if (shot.Landed || _age < leaves) return;
        // After a long frame, launch, whistle and landing may all happen in this one call. Their
        // order matters: Land uses the rocket and the From that Launch sets.
        if (!shot.Launched) Launch(shot, number);
        if (!shot.Whistled && _age >= lands - WhistlesBefore)
        {
            shot.Whistled = true;
            AudioPlayer.Play3D(SoundBank.Named("Weapons/mortar__whistle"), shot.To + Vector3.UnitY * 4f, 0.6f, Dice.Effects.Range(1.22f, 1.32f), 80f);
        }

        if (_age >= lands) Land(shot, number);
        else Fly(shot, (_age - leaves) / AirUnitRules.Flight);
    }

    private void Close(GroundRing ring, bool landed, float lands)
    {
        // From the impact on, the opacity falls from 0.95 to nothing: 0.1 seconds later it is 0.95
        // * 0.75, about 0.71.
        if (landed)
        {
            (ring.Opacity, ring.SecondRing) = (0.95f * Maths.Clamp01(1f - (_age - lands) / RingFades), default);
            return;
        }

        var waited = Maths.Clamp01(_age / lands);
        // The edge pulses between 0.44 and 1 times 1.9, and faster as the impact comes near.
        ring.EdgeGlow = (0.72f + 0.28f * MathF.Sin(_age * (9f + 21f * waited))) * 1.9f;
        ring.Fill = 0.4f + 0.22f * waited;
        // The inner ring shrinks with the time left: at half the wait it has half the blast
        // radius, and it reaches the centre on impact.
        ring.SecondRing = (AirUnitRules.BlastRadius * (1f - waited), 0.95f, 0, 0f);
    }

    private void Launch(Shot shot, int number)
    {
        shot.Launched = true;
        // PodAt gets the same number as in FireAt, so the rocket leaves from the side whose line
        // was tested for roofs. Without a gunship it comes from a point 22 metres above the target
        // and about 12 aside. Peers may differ in From, but not in To.
        shot.From = (_owner.Live()?.Body.Live() as KiteGunship)?.PodAt(number) ?? shot.To + new Vector3(6f, 22f, -10f);
        Fx.WorldMuzzleFlash(shot.From, (shot.To - shot.From).Direction(), null, false);
        AudioPlayer.Play3D(SoundBank.Named("Weapons/missile__boost"), shot.From, 0.6f, Dice.Effects.Range(1.15f, 1.3f), 120f);
        shot.Rocket = new SceneObject("Rocket", Transform);
        AircraftArt.Make(AircraftArt.Rocket, shot.Rocket.Transform)?.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        shot.Flare = new LightSpot(shot.Rocket.Transform, "Flare");
        // Placed before the trail is added, so that the smoke begins at the pod.
        shot.Rocket.Transform.Position = shot.From;
        shot.Rocket.Add<Trail>(trail =>
        {
            (trail.Material, trail.Life, trail.Step, trail.Width, trail.Shadows) = (FxMaterials.RocketTrail, _filled == Warhead.Missile ? 1.5f : 0.7f, 0.5f, _filled == Warhead.Missile ? 2.2f : 1f, ShadowMode.Off);
            trail.WidthCurve = Curve.Linear((0f, 0.85f), (0.65f, 0.42f), (1f, 0.16f));
            trail.Colors = new Gradient([(0f, new Color(0.62f, 0.62f, 0.62f)), (0.88f, new Color(0.8f, 0.79f, 0.76f)), (1f, new Color(1f, 0.82f, 0.5f))], [(0f, 0f), (0.75f, 0.45f), (1f, 0.85f)]);
        });
    }

    private void Fly(Shot shot, float part)
    {
        var size = _filled == Warhead.Missile ? MissileFlare : 1f;
        // The point slightly further along the path gives the direction of the nose, so the rocket
        // tips over with its arc.
        var (at, next) = (On(shot, part), On(shot, part + 0.02f));
        shot.Rocket!.Transform.SetPose(at, Look.Along(next - at));
        shot.Flare!.Show(at - (next - at).Direction() * 0.5f, 0.6f * size, 0.013f * size, new Color(2.4f, 1.1f, 0.35f).Times(Dice.Effects.Range(0.85f, 1.15f)));
    }

    /// <summary>
    /// A straight line with a hump of 0.8 metres at half way. The sine is zero at both ends, so it
    /// starts at From and ends at To.
    /// </summary>
    private static Vector3 On(Shot shot, float part) => Vector3.Lerp(shot.From, shot.To, part) + Vector3.UnitY * (Rises * MathF.Sin(MathF.PI * Maths.Clamp01(part)));

    private void Land(Shot shot, int number)
    {
        shot.Landed = true;
        shot.Danger.End();
        Fx.Explosion(shot.To + Vector3.UnitY * 0.3f, 0.95f);
        AudioPlayer.Play3D(Sfx.Explosion, shot.To, 0.9f, Dice.Effects.Range(0.92f, 1.05f), 130f);
        CamShake.At(shot.To, 0.4f, 14f);
        if (shot.Rocket.Live() is { } rocket)
        {
            // Its smoke outlives it.
            shot.Flare!.Hide();
            rocket.Get<Trail>()!.LeaveBehind();
            // The trail has been detached by now, so only model and flare go. The array is a copy,
            // since destroying changes the list of children.
            foreach (var part in rocket.Transform.Children.ToArray()) part.Object.DestroyNow();
        }

        // Everything above is show and runs on every peer; what follows changes the game and
        // belongs to the server.
        if (!IsServer || EnemyAI.MatchOver) return;
        if (EnemyAI.WaveLive) Hurt(shot.To);
        // Outside a live wave nobody is hurt, but the fire is still lit. With Burning, rockets 0,
        // 2 and 4 leave one; From tells RocketFire which way to look for floor.
        if (_filled == Warhead.Missile || (_filled == Warhead.Burning && number % 2 == 0)) RocketFire.Light(shot.To, shot.From, _filled == Warhead.Missile ? MissileBurn : RocketBurn, _owner.Live()?.Object);
    }

    private void Hurt(Vector3 at)
    {
        var (attacker, eye) = (_owner.Live()?.Object, Explosions.BlastEye(at));
        Explosions.Exploded.Raise(new Blast(at, AirUnitRules.BlastRadius, AirUnitRules.BlastDamage * _scale, attacker, Team.Enemies));
        // Copied, so that the loop does not depend on lists that a death might change.
        Near.AddRange(Combatant.PlayerSide);
        Near.AddRange(Combatant.Structures);
        foreach (var body in Near)
        {
            if (!body.Exists() || body.health.Live() is not { IsDead: false } health) continue;
            var (way, chest) = (body.Transform.Position - at, body.ChestPoint - eye);
            var amount = AirUnitRules.BlastAt(way.Flat().Length()) * _scale * PlayerPerks.BlastScaleFor(body);
            // The ray ends 0.3 metres before the chest: at 5 metres it tests 4.7. Closer than 0.3
            // there is no length left to test, and the blast always reaches.
            if (amount <= 0f || way.Y is < Lowest or > Highest || (chest.Length() > 0.3f && Physics.Ray(eye, chest, chest.Length() - 0.3f, Combatant.EnvMask, out _))) continue;
            amount = LeaderStrike.Ease(body, amount, attacker);
            if (body.isHuman)
            {
                // Whatever the wave and the map make of it counts too.
                var hit = new DamageInfo { amount = amount, point = body.ChestPoint, attacker = attacker, attackerTeam = Team.Enemies, kind = DamageKind.Explosion };
                // The cap counts in health really lost, so scale converts. If a hit of 20 is worth
                // 30, scale is 1.5, and 10 let through are entered as 15. Bodies that are not
                // human skip this and take the full amount.
                var (scale, before) = (health.WorthOf(hit) / amount, _dealt.GetValueOrDefault(health));
                amount = AirUnitRules.SalvoCapAmount(amount, scale, health.max, before);
                if (amount <= 0f) continue;
                _dealt[health] = before + scale * amount;
            }

            // A chest almost at the eye of the blast gives no usable direction, so the push goes
            // straight up.
            var direction = chest.Length() > 0.01f ? chest.Direction() : Vector3.UnitY;
            health.ApplyDamage(new DamageInfo
            {
                amount = amount, point = body.ChestPoint, direction = direction, attacker = attacker, origin = attacker?.Transform.Position ?? at, attackerTeam = Team.Enemies,
                kind = DamageKind.Explosion,
            });
        }

        // Left filled, the next rocket would go through the same bodies twice.
        Near.Clear();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        // Static lists can outlast the objects in them. A salvo left here would still answer
        // StruckNear, and an old entry in FiredAt could hold back a first salvo.
        Live.Clear();
        FiredAt.Clear();
    }
}
