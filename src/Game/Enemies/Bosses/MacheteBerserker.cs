/*
 * Drives a boss through a roar, a straight charge and a stumble, with phase 0 for his ordinary
 * behaviour. Steer starts the roar when MayCharge agrees; Act carries it on, first following the
 * target, then fixing the way in SetOut and moving along it in Run. A run ends with a hit, which
 * leads straight back to phase 0, or in Stumble; Damaged and Interrupted can end it sooner. The
 * replicated _goal is the far end of the lane that ShowLane draws, while _way, _from and _length
 * hold the run itself.
 */
namespace Quellor;

/// <summary>
/// He storms at people with two blades. Now and then he stops, roars, and a red lane on the ground shows where he is about to run: step out of
/// it, or put a wall into it, and he stumbles. No wave brings him yet.
/// </summary>
public sealed class MacheteBerserker : BossMove
{
    private const byte Roars = 1, Charges = 2, Stumbles = 3;
    private const float RoarTime = 1f, StumbleTime = 1.5f, FirstAfter = 3f, Pause = 8f, BrokenPause = 2f;

    /// <summary>Metres to the target, and how much higher or lower it may be.</summary>
    private const float Nearest = 4.5f, Farthest = 16f, MostHeight = 1.2f, TooNear = 0.5f;

    /// <summary>Metres a second; metres by which he runs past the target, and the longest way.</summary>
    private const float Speed = 11f, Beyond = 3f, Longest = 18f;

    /// <summary>Share of his way that he must make, or something is in it.</summary>
    private const float Blocked = 0.35f;

    private const float Slash = 22f, SlashReach = 1.1f, Knock = 1.2f, SecondAfter = 0.25f, SecondReach = 2.5f, BlowAfter = 0.8f;

    /// <summary>What makes him stumble: a shot this strong, or a blast this strong.</summary>
    private const float HeavyHit = 70f, HeavyBlast = 20f;

    private static readonly Color Rage = new(1f, 0.15f, 0.05f);
    private static readonly Posture Guard = new() { LeftHand = new Vector3(-0.44f, 0.42f, 0.26f), InLeftHand = "BossKukri", Bend = 8f };
    private static readonly Posture Howl = new() { LeftHand = new Vector3(-0.52f, 1.16f, -0.04f), InLeftHand = "BossKukri", GunUp = 62f, GunMoved = new Vector3(0.24f, 0.3f, 0f), Bend = -18f };
    private static readonly Posture Rush = new() { LeftHand = new Vector3(-0.52f, 0.56f, -0.2f), InLeftHand = "BossKukri", GunUp = 20f, Bend = 30f };
    private static readonly Posture Spent = new() { LeftHand = new Vector3(-0.2f, 0.1f, 0.34f), InLeftHand = "BossKukri", GunUp = -50f, Bend = 44f };

    /// <summary>
    /// Carries the place along, so that each peer plays the sound where the blow fell.
    /// </summary>
    private static readonly RemoteCall<MacheteBerserker, Vector3> Slashed = new(
        SendTo.Everyone, static (_, at) => AudioPlayer.Cue3D("Body/windup__melee", Sfx.FleshHit, at, 1f, 1.2f, 30f));

    /// <summary>
    /// During the roar the target's position, from SetOut on the end of the run.
    /// </summary>
    private readonly Replicated<Vector3> _goal = new();
    private float _nextCharge;
    /// <summary>
    /// Set by SetOut and unchanged while he runs: a level direction of length one, and where he
    /// started.
    /// </summary>
    private Vector3 _way, _from;
    private float _length;
    private Combatant? _second;
    /// <summary>
    /// MaxValue means that no second blow is due.
    /// </summary>
    private float _secondAt = float.MaxValue;
    private GroundRing? _lane;
    /// <summary>
    /// Follows him until he charges, then stays where he set out.
    /// </summary>
    private Vector3 _laneFrom;
    private Light? _glow;

    public override bool IsDangerous => Phase is Roars or Charges;

    public override (int State, float Seconds) Ending => (BodyStates.BossRunsDown, 0.9f);

    public override Posture Posture => Phase switch { Roars => Howl, Charges => Rush, Stumbles => Spent, _ => Guard };

    public override void Begin(EnemyArchetype type)
    {
        (_nextCharge, _secondAt) = (Clock.Time + FirstAfter, float.MaxValue);
        Phase = 0;
    }

    public override bool Steer(float distance)
    {
        // The distance counts only for the start. Once a phase runs, this returns true until Act
        // brings it back to 0.
        if (Phase == 0 && !MayCharge(distance)) return false;
        if (Phase == 0)
        {
            Phase = Roars;
            Enemy.CancelMelee();
        }

        Enemy.Doing = EnemyAI.State.Charge;
        return true;
    }

    public override bool Act(float delta)
    {
        // Stands before the switch because a hit has already put the phase back to 0 when the
        // second blow falls due.
        StrikeAgain();
        switch (Phase)
        {
            case Roars:
                Enemy.Walk.Halt();
                // Written anew on each call, so the lane swings after the target until SetOut
                // fixes it.
                _goal.Value = Enemy.Target!.Transform.Position;
                if (PhaseTime >= RoarTime) SetOut();
                return true;
            case Charges:
                Run(delta);
                return true;
            case Stumbles:
                Enemy.Walk.Halt();
                if (PhaseTime >= StumbleTime) Phase = 0;
                return true;
            default:
                return false;
        }
    }

    public override void Damaged(DamageInfo hit)
    {
        // Blasts have the lower bar: 30 from an explosion makes him stumble, 30 from a bullet does
        // not.
        if (Phase is Roars or Charges && hit.amount >= (hit.kind == DamageKind.Explosion ? HeavyBlast : HeavyHit)) Stumble();
    }

    public override void Interrupted(Interruption why)
    {
        // A stumble is not cut short; it runs its full time in Act.
        if (Phase is not (Roars or Charges)) return;
        // Blinding costs him the stumble and the long pause. Anything else drops him to phase 0 at
        // once, and he may charge again after 2 seconds.
        if (why == Interruption.Blinded) Stumble();
        else (Phase, _nextCharge) = (0, Clock.Time + BrokenPause);
    }

    protected override void ShowPhase(byte before, byte now)
    {
        if (now == Roars) AudioPlayer.Cue3D("Boss/berserker__roar", Sfx.Downed, Enemy.EyePoint, 1f, 0.62f, 80f, 0.85f, Transform);
        else if (now == Charges) AudioPlayer.Cue3D("Cinematic/dive__whoosh", Sfx.Beep, Enemy.EyePoint, 0.8f, 0.7f, 40f);
        else if (now == Stumbles) AudioPlayer.Cue3D("Body/body__slam", Sfx.Land, Transform.Position, 0.9f, 0.8f, 40f);
    }

    protected override void ShowFrame(float delta)
    {
        // Death counts as phase 0 here, which hides the lane and lets the light fade whatever the
        // phase still says.
        var phase = Enemy.IsDead ? (byte)0 : Phase;
        if (phase != Charges) _laneFrom = Transform.Position;
        ShowLane(phase);
        if (!_glow.Exists())
        {
            _glow = new SceneObject("Rage", Transform).Add<Light>();
            (_glow.Range, _glow.Color, _glow.Intensity) = (3.5f, Rage, 0f);
            _glow.Transform.LocalPosition = new Vector3(0f, 1.4f, 0.4f);
        }

        // At 20 a second the light needs 0.2 seconds to reach the 4 of the roar.
        _glow.Intensity = Maths.MoveTowards(_glow.Intensity, phase switch { Roars => 4f, Charges => 2.5f, _ => 0f }, 20f * delta);
        _glow.Enabled = _glow.Intensity > 0.01f;
    }

    private bool MayCharge(float distance)
    {
        if (Clock.Time < _nextCharge || !Enemy.SeesTarget || distance is < Nearest or > Farthest || Enemy.Target is not { IsTargetable: true } target) return false;
        var goal = target.Transform.Position;
        // The way is tested from where the target stands now; it may move during the roar, so Run
        // still has to watch for obstacles.
        return Math.Abs(goal.Y - Transform.Position.Y) < MostHeight && Enemy.Walk.OnMesh && !Navigation.Ray(Transform.Position, goal, out _);
    }

    private void SetOut()
    {
        // Level, so that a difference in height neither lengthens the run nor tilts it. A target
        // 10 m off gives a run of 13 m; one that has got 25 m away gives only 18, and he stops
        // short of it.
        var way = (_goal.Value - Transform.Position).Flat();
        // So close, the direction would mean little, and he stumbles instead of running.
        if (way.Length() < TooNear)
        {
            Stumble();
            return;
        }

        (_way, _from, _length) = (way.Direction(), Transform.Position, Math.Min(way.Length() + Beyond, Longest));
        // Moves the end from the target to where the run really stops, so the drawn lane matches
        // it.
        _goal.Value = _from + _way * _length;
        Phase = Charges;
    }

    private void Run(float delta)
    {
        // The body is turned by hand along the way, so the walk must not turn it as well.
        Enemy.Walk.TurnsBody = false;
        Transform.Rotation = Look.Along(_way);
        Enemy.Walk.Halt();
        var step = Speed * delta;
        // The level distance really made, which the last check compares with the step he wanted.
        var gone = Enemy.Walk.Step(_way * step).Flat().Length();
        var middle = Transform.Position + Vector3.UnitY;
        // The first body within reach takes the blow and ends the run, so one charge hits one
        // person at most. The check comes after the step and before the end of the way, so a hit
        // on the last step still counts.
        foreach (var body in Combatant.PlayerSide)
        {
            if (!body.IsActive || Vector3.Distance(middle, body.NearestPoint(middle)) > SlashReach) continue;
            Strike(body);
            var away = (body.Transform.Position - Transform.Position).Flat();
            // Pushes away from him, or along his way when both stand within 0.1 m and no direction
            // can be had.
            EnemyAI.Push(body, (away.Length() > 0.1f ? away.Direction() : _way) * Knock);
            (_second, _secondAt) = (body, Clock.Time + SecondAfter);
            (Phase, _nextCharge) = (0, Clock.Time + Pause);
            Enemy.RestFromBlows(BlowAfter);
            return;
        }

        // With frames of 0.02 seconds he wants 0.22 m and must make 0.077, or something blocks
        // him. Reaching the end without a hit is a stumble too.
        if (gone < Blocked * step || Maths.FlatDistance(Transform.Position, _from) >= _length) Stumble();
    }

    /// <summary>
    /// The pause starts with the stumble, so about 6.5 of its 8 seconds are left when he is up
    /// again.
    /// </summary>
    private void Stumble() => (Phase, _nextCharge) = (Stumbles, Clock.Time + Pause);

    private void StrikeAgain()
    {
        if (Clock.Time < _secondAt) return;
        // Cleared before the reach is tested: a victim more than 2.5 m away by then escapes the
        // second blow for good.
        _secondAt = float.MaxValue;
        if (_second.Live() is { IsActive: true } victim && Maths.FlatDistance(victim.Transform.Position, Transform.Position) <= SecondReach) Strike(victim);
    }

    private void Strike(Combatant body)
    {
        // The second blow comes through here too and still has the direction of the run.
        body.health!.ApplyDamage(new DamageInfo
        {
            amount = Slash * Enemy.Scaling.damage, point = body.ChestPoint, direction = _way, attacker = Object, origin = Transform.Position, attackerTeam = Team.Enemies, kind = DamageKind.Melee,
        });
        NetFxRelay.PlayForAll(Sfx.FleshHit, body.ChestPoint, 1f, 0.8f);
        if (IsSpawned) Slashed.Send(this, body.ChestPoint);
    }

    /// <summary>While he runs, what lies behind him is no longer drawn.</summary>
    private void ShowLane(byte phase)
    {
        var way = (_goal.Value - _laneFrom).Flat();
        var shown = phase is Roars or Charges && way.Length() > 0.4f;
        if (!_lane.Exists())
        {
            // The ring is made only once there is a lane to show, then kept and hidden between
            // charges.
            if (!shown) return;
            _lane = GroundRing.Create("Charge lane", Transform);
            (_lane.Tint, _lane.Fill, _lane.EdgeGlow, _lane.Glow, _lane.Pulse, _lane.RefitInterval, _lane.MoveTolerance) = (Rage, 0.35f, 0.9f, 0.5f, (0.2f, 3f), 0.1f, 0.2f);
        }

        _lane.Visible = shown;
        if (!shown) return;
        _lane.SetLane(way.Length(), 0.3f, -1f).Place(_laneFrom, Vector3.UnitY, way);
        // Grows from half to full over the first second, which is the whole roar.
        _lane.Opacity = phase == Roars ? 0.5f + 0.5f * Maths.Clamp01(PhaseTime) : 1f;
        // The share of the lane already run, less a little: 6.5 m into 13 gives 0.5 - 0.03 = 0.47.
        // The length cannot be zero here, since a lane under 0.4 m is not shown.
        _lane.Cut = phase == Roars ? -1f : Maths.Clamp01(Vector3.Dot(Transform.Position - _laneFrom, way) / way.LengthSquared()) - 0.03f;
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<MacheteBerserker>(EnemyRole.MacheteBerserker);
}
