namespace Quellor;

/// <summary>
/// Keeps far away and takes his time: a laser on somebody, three beeps, and one heavy bullet that goes through thin walls. Then he runs to
/// another place. Whoever comes near or hurts him sees him vanish in smoke, out of which he goes on shooting; a blast or a flash ends that.
/// </summary>
public sealed partial class SniperAce : BossMove
{
    private const byte Aims = 1, Moves = 2, Smokes = 3, Staggers = 4;
    private const float AimFor = 1.2f, LocksAt = 0.85f, MoveAtMost = 3.5f, SmokeFor = 0.6f, StaggerFor = 1.5f;
    private const float FirstAfter = 2f, Pause = 1f, PauseWhenBroken = 2f;
    private const float Nearest = 12f, Farthest = 60f, KnowsFor = 3f;
    private const float SpoiltBy = 0.12f, StaggeredFrom = 4.5f;

    /// <summary>Metres within which he has his pistol out, and within which he fights with it rather than hide in smoke.</summary>
    private const float DrawsWithin = 16f, PistolRange = 14f;

    /// <summary>What a player's pistol does in his hands.</summary>
    private const float PistolShare = 0.2f;

    private const float TurnRate = 240f;

    /// <summary>Seconds between two searches for a place with a view.</summary>
    private const float LooksEvery = 3.5f;

    /// <summary>Seconds from one flight before somebody who is close to the next.</summary>
    private const float BacksOffEvery = 15f;

    /// <summary>Seconds without a player's hit after which nobody seems to find him.</summary>
    private const float ComesUnhurtFor = 10f;

    private static readonly Posture Steady = new() { Kneels = true },
        Drops = new() { Bend = 20f, LeftHand = new Vector3(-0.3f, 0.55f, 0.45f), InLeftHand = "SmokeCanister" },
        Reels = new() { Bend = 32f, Turn = 18f, GunUp = -40f, Crouches = true, LeftHand = new Vector3(-0.05f, 0.62f, 0.2f) };

    private readonly Replicated<bool> _closeBy = new();
    private float _nextShotAt, _movesUntil, _looksAgainAt, _backsOffAgainAt;
    private float _hurtAt = -99f;
    private Vector3 _aim, _perch;
    private Vector3? _refuge;

    /// <summary>His last bullet didn't get as far as he aimed. He kneels to shoot, and sees over more when he stands.</summary>
    private bool _endedInWall;

    public override bool IsDangerous => Phase is Aims or Smokes || InSmoke;

    public override string StateWord => Phase switch { Aims => "AIMING", Staggers => "STAGGERED", _ => "" };

    public override Posture Posture => Phase switch
    {
        Aims => Steady,
        Smokes => Drops,
        Staggers => Reels,
        _ => base.Posture with { Sidearm = _closeBy.Value },
    };

    public override (int State, float Seconds) Ending => (BodyStates.BossSpin, 1.3f);

    /// <summary>He would rather not be seen.</summary>
    protected override float ArrivesFor => 0f;

    private bool MayShoot(float distance) => Clock.Time >= _nextShotAt && distance is >= Nearest and <= Farthest && Enemy.Target is { IsTargetable: true }
        && (!InCloud || CloudLeft - AimFor >= LeavesSmokeAt);

    public override void Begin(EnemyArchetype type)
    {
        (_nextShotAt, _cloudUntil, _threwAt, _backsOffAgainAt, _endedInWall, Phase) = (Clock.Time + FirstAfter, -1f, -99f, 0f, false, 0);
        // The rifle is for his own shots; what he fires like any soldier is a pistol.
        if (EnemyLoadout.WoundSidearm.Live() is { } pistol) Enemy.Arm(pistol, PistolShare);
    }

    protected override void Enrage() { }

    public override bool Steer(float distance)
    {
        _closeBy.Value = Enemy.SeesTarget && distance <= DrawsWithin;
        NoteSmoke();
        if (Phase is Aims or Smokes or Staggers)
        {
            Enemy.Doing = EnemyAI.State.Engage;
            return true;
        }

        if (Phase == Moves)
        {
            if (!Enemy.Walk.IsNear(1.2f) && distance > PistolRange && Clock.Time < _movesUntil)
            {
                Enemy.Walk.Go(_perch, run: true);
                Enemy.Doing = EnemyAI.State.Vantage;
                return true;
            }

            Phase = 0;
        }

        if (!Comes && WantsSmoke(distance)) ThrowSmoke();
        else if (MayShoot(distance) && KnownShot(KnowsFor) is { } aim) TakeAim(aim);
        else if (distance < PistolRange) BackOff(distance);
        else if (Comes) Come(distance);
        else if (InCloud)
        {
            if (CloudLeft <= LeavesSmokeAt) Move(outOfSight: true);
            else Enemy.Walk.Halt();
        }
        else if (Enemy.SeesTarget) Move(outOfSight: true);
        else if (Clock.Time >= _looksAgainAt) Seek(distance);
        return true;
    }

    /// <summary>Now and then he runs from somebody who has come close. Else he fights with the pistol, or nobody would ever catch him.</summary>
    private void BackOff(float distance)
    {
        if (Clock.Time >= _backsOffAgainAt) (_refuge, _backsOffAgainAt) = (FindPerch(outOfSight: true), Clock.Time + BacksOffEvery);
        if (_refuge is not { } refuge || _backsOffAgainAt - Clock.Time < BacksOffEvery - MoveAtMost || Vector3.Distance(refuge, Transform.Position) < 1.2f)
        {
            Enemy.ThinkAsSoldier(EnemyTactics.Snipes, distance);
            return;
        }

        Enemy.ReleaseCover();
        Enemy.Doing = EnemyAI.State.Engage;
        Enemy.Walk.Go(refuge, run: true);
    }

    /// <summary>To where he has somebody before his gun, or after him if there is no such place.</summary>
    private void Seek(float distance)
    {
        Move(outOfSight: false);
        if (Phase == 0) Enemy.Pursue(distance, mayRun: false);
    }

    /// <summary>Sent after somebody, he hides no more until a player has found him.</summary>
    private bool Comes => IsSentOut(ComesUnhurtFor);

    private void Come(float distance)
    {
        Enemy.Doing = EnemyAI.State.Engage;
        if (!Enemy.SeesTarget) Enemy.Pursue(distance, mayRun: true);
        // Also towards somebody on a roof, whom others don't leave once they see him.
        else if (_endedInWall || distance > Farthest) Enemy.PressOn(run: true);
        else Enemy.Walk.Halt();
    }

    public override bool Act(float delta)
    {
        switch (Phase)
        {
            case Staggers:
                Enemy.Walk.Halt();
                if (PhaseTime >= StaggerFor) Phase = 0;
                return true;
            case Smokes:
                Enemy.Walk.Halt();
                if (PhaseTime < SmokeFor) return true;
                OpenSmoke();
                Phase = 0;
                return true;
            case Aims:
                Enemy.Walk.Halt();
                // Whoever leaves the line after this moment is missed.
                if (PhaseTime < LocksAt && KnownShot(KnowsFor) is { } seen) _aim = seen;
                Enemy.ShowAim(_aim);
                Enemy.Walk.TurnTo(_aim - Transform.Position, TurnRate * delta);
                if (PhaseTime < AimFor) return true;
                Shoot();
                Move(outOfSight: true);
                return true;
            default:
                // Only the pistol fires by itself, and that doesn't reach far.
                return !_closeBy.Value;
        }
    }

    public override void Damaged(DamageInfo hit)
    {
        base.Damaged(hit);
        if (Phase == Aims && IsSpoiltAtOnceBy(hit, SpoiltBy)) Spoil();
        if (hit.attackerTeam != Team.Players || hit.amount <= 0f) return;
        _hurtAt = Clock.Time;
        if (hit.kind == DamageKind.Explosion && Vector3.Distance(hit.origin, Transform.Position) <= StaggeredFrom) Stagger();
    }

    public override void Interrupted(Interruption why)
    {
        if (why == Interruption.Blinded) Stagger();
        else if (Phase is Aims or Smokes) Spoil();
    }

    private void TakeAim(Vector3 aim)
    {
        (_aim, Phase) = (aim, Aims);
        Enemy.ShowAim(aim);
        Enemy.ReleaseCover();
        Enemy.Walk.Halt();
    }

    private void Spoil()
    {
        Phase = 0;
        _nextShotAt = Math.Max(_nextShotAt, Clock.Time + PauseWhenBroken);
    }

    private void Stagger()
    {
        if (Enemy.IsDead) return;
        ClearSmoke();
        _nextShotAt = Math.Max(_nextShotAt, Clock.Time + PauseWhenBroken);
        Phase = Staggers;
    }

    /// <summary>He never shoots twice from one place, as long as there is another, and between two shots nobody has to see him.</summary>
    private void Move(bool outOfSight)
    {
        _nextShotAt = Clock.Time + Rest(Pause);
        _looksAgainAt = Clock.Time + LooksEvery;
        if (Comes || FindPerch(outOfSight) is not { } perch)
        {
            Phase = 0;
            return;
        }

        (_perch, _movesUntil, Phase) = (perch, Clock.Time + MoveAtMost, Moves);
        Enemy.ReleaseCover();
        Enemy.Walk.Replan();
        Enemy.Walk.Go(perch, run: true);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<SniperAce>(EnemyRole.SniperAce);
}
