/*
 * Runs one gunner's burst as a cycle of phases. From phase 0 Steer either starts an aim, if MayAim
 * allows it, or a rage, through Mourn; otherwise he spreads out or thinks as a soldier. Act then
 * carries the phase on frame by frame, and Break leads back to 0 with a pause before the next aim.
 * The gunners take turns through their BossTeam, which holds how many stand, when the last aim
 * began and how much damage a target has been dealt.
 */
namespace Quellor;

/// <summary>
/// Three gunners with one health. Each in his turn paints somebody with his laser for a second, then fires a long burst; two at most do so at
/// once. One falls at each third of their health, and the last one roars.
/// </summary>
public sealed partial class GunTrio : BossMove
{
    /// <summary>
    /// Phase 0 is none of these: he is free to walk, and only from there does an aim or a rage
    /// begin.
    /// </summary>
    private const byte Aims = 1, Fires = 2, Rages = 3;
    private const float AimFor = 0.9f, FireFor = 2f, RageFor = 1.4f, LosesAfter = 0.3f;
    private const float FirstAfter = 3f, PauseWhenBroken = 2f, PauseWhenLost = 1f;
    private const float Farthest = 38f, Spread = 1.4f, Apart = 1f;

    /// <summary>Whoever has taken enough is missed by this much: to the side, and up.</summary>
    private const float WideLeast = 1.6f, WideMost = 2.6f, HighLeast = 0.4f, HighMost = 1f;

    /// <summary>By how many of them stand: how many attack at once, and how long each rests.</summary>
    private static readonly int[] AtOnce = [0, 1, 2, 2];
    /// <summary>
    /// Indexed by how many stand, so the last one rests for 1.4 s and each of three for 3 s, before
    /// Rest has its say.
    /// </summary>
    private static readonly float[] Rests = [1.4f, 1.4f, 2.2f, 3f];

    private static readonly Posture
        Braced = new() { Bend = 10f, Crouches = true },
        BracedHigh = Braced with { Crouches = false },
        Roars = new() { Bend = -14f, GunUp = 70f, GunMoved = new Vector3(0.1f, 0.3f, 0.1f), LeftHand = new Vector3(-0.45f, 1.05f, 0.1f) },
        Signals = new() { LeftHand = new Vector3(-0.35f, 1.05f, 0.15f) };

    private readonly Replicated<bool> _signals = new();

    /// <summary>What he sees over would hide the target from him if he crouched.</summary>
    private readonly Replicated<bool> _stands = new();

    private float _nextAimAt, _signalsUntil;
    /// <summary>
    /// How many stood at his last count; 0 means that he hasn't counted yet.
    /// </summary>
    private int _stood;
    private bool _raged;
    private Vector3 _aim;

    /// <summary>They beat their chests.</summary>
    protected override Posture Greeting => new() { Bend = -4f, GunUp = 30f, LeftHand = new Vector3(-0.06f, 0.66f, 0.24f + 0.16f * MathF.Abs(MathF.Sin(7f * ArrivedFor))) };

    public override Posture Posture => Phase switch
    {
        Aims or Fires => _stands.Value ? BracedHigh : Braced,
        Rages => Roars,
        _ => _signals.Value ? Signals : base.Posture,
    };

    public override (int State, float Seconds) Ending => (BodyStates.BossDrivenBack, 1.3f);

    public override string StateWord => Phase == Rages ? "ENRAGED" : "";

    private int Standing => Enemy.BossTeam?.Standing ?? 1;

    /// <summary>
    /// The random part puts his first aim between 3 and 4.2 s from now, so that the gunners don't
    /// all become ready together.
    /// </summary>
    public override void Begin(EnemyArchetype type) =>
        (_nextAimAt, _raged, _stood, Phase) = (Clock.Time + FirstAfter + Dice.Rules.Range(0f, 1.2f), false, 0, 0);

    public override bool Steer(float distance)
    {
        if (Phase == 0)
        {
            // Counted only in phase 0, so a fall during a burst is noticed once the burst is over.
            // The first count is compared with the team's full size, which catches a gunner who
            // fell before it. Without a team both numbers are 1, and nobody is mourned.
            var standing = Standing;
            if (standing < (_stood > 0 ? _stood : Enemy.BossTeam?.Size ?? 1)) Mourn(standing);
            _stood = standing;
        }

        // Asked again because Mourn may just have begun the rage.
        if (Phase != 0)
        {
            Enemy.Doing = EnemyAI.State.Engage;
            return true;
        }

        if (MayAim(distance)) Aim();
        else if (!SpreadsOut()) Enemy.ThinkAsSoldier(distance);
        return true;
    }

    public override bool Act(float delta)
    {
        if (_signals.Value && Clock.Time >= _signalsUntil) _signals.Value = false;
        if (Phase == 0) return true;
        Enemy.Walk.Halt();
        switch (Phase)
        {
            case Aims:
                // He follows the target while he knows a shot. Without one he gives up, but not
                // within the first 0.3 s.
                if (KnownShot(1f) is { } seen) _aim = seen;
                else if (PhaseTime > LosesAfter) Break(PauseWhenLost);
                // Break may have set the phase to 0 just above; without the first test a lost aim
                // would still turn into a burst.
                if (Phase == Aims && PhaseTime >= AimFor) Phase = Fires;
                break;
            case Fires:
                if (PhaseTime >= FireFor || Enemy.Gun is not { } gun) Break(Rest(Rests[Math.Clamp(Standing, 1, 3)]));
                else Fire(gun);
                break;
            case Rages when PhaseTime >= RageFor:
                Break(0.3f);
                break;
        }

        if (Phase is Aims or Fires) KeepUpWith(_aim, delta);
        Enemy.ShowAim(_aim);
        return true;
    }

    public override void Interrupted(Interruption why)
    {
        // Breaking off a rage doesn't bring it back later, as _raged stays set.
        if (Phase != 0) Break(why == Interruption.MatchOver ? 0f : PauseWhenBroken);
    }

    /// <summary>One of them has fallen.</summary>
    private void Mourn(int standing)
    {
        if (standing > 1)
        {
            // Just one gives the sign, the member with the lowest id; Act takes it down after 1.2
            // s.
            if (Enemy.BossTeam!.Members.MinBy(static one => one.ObjectId) == Enemy) (_signals.Value, _signalsUntil) = (true, Clock.Time + 1.2f);
            return;
        }

        if (_raged) return;
        _raged = true;
        Phase = Rages;
        Enemy.CancelMelee();
    }

    private bool MayAim(float distance)
    {
        // Aim relies on the gun and the target tested here, so it must not be called without this
        // check.
        if (Clock.Time < _nextAimAt || distance > Farthest || Enemy is not { Gun: not null, SeesTarget: true, Target.IsTargetable: true }) return false;
        if (Enemy.BossTeam is not { } team) return true;
        var busy = team.Members.Count(static one => one.BossMove is { Phase: Aims or Fires });
        // With three standing, a third must wait while two aim or fire. Even with a place free, a
        // second has to pass since the last aim began, so two bursts don't start together.
        return busy < AtOnce[Math.Clamp(team.Standing, 0, 3)] && Clock.Time - team.LastBegan >= Apart;
    }

    private void Aim()
    {
        Phase = Aims;
        if (Enemy.BossTeam is { } team) team.LastBegan = Clock.Time;
        (_spreadsUntil, _aim) = (0f, Enemy.Target!.ChestPoint);
        // Tests the line of sight from where his eyes would be if he crouched. If something blocks
        // it he stays upright for the whole burst.
        _stands.Value = !Combatant.CanSee(Enemy.EyePoint + Vector3.UnitY * (Enemy.Combatant!.Lowered - SoldierBody.CrouchDepth * EnemySize.Visual(Enemy.Archetype)), _aim);
        Enemy.ShowAim(_aim);
        Enemy.CancelMelee();
        Enemy.ReleaseCover();
        Enemy.Walk.Halt();
        Enemy.Gun!.CancelReload();
        // Each burst starts with a full magazine, and with at least another in reserve.
        Enemy.Gun.SetAmmo(Enemy.Gun.MagSize, Math.Max(Enemy.Gun.MagSize, Enemy.Gun.Reserve));
    }

    private void Fire(WeaponInstance gun)
    {
        // The window spans aim and burst together, 2.9 s, so he goes on firing at the last known
        // place when the target slips out of sight.
        if (KnownShot(FireFor + AimFor) is { } seen) _aim = seen;
        var eye = Enemy.EyePoint;
        var distance = Vector3.Distance(eye, _aim);
        gun.ReleaseTrigger();
        if (distance < 0.5f || !gun.CanFireNow(Clock.PreciseTime)) return;
        var at = _aim + Vector3.UnitY * Dice.Rules.Range(-0.15f, 0.2f);
        var (target, dealt) = (Enemy.Target.Live(), Enemy.BossTeam?.Dealt);
        // Asks beforehand whether the target may take this shot's damage at this distance. Only a
        // clear no makes him miss; without a team the answer is null and he aims true.
        if (target is not null && dealt?.Allows(target, ThreatTuning.PlayerShotDamage(gun.data.DamageAt(distance) * gun.damageScale)) == false)
        {
            // Level and at right angles to the line of fire, so the shot passes 1.6 to 2.6 m to
            // the left or right, and a little high.
            var side = Vector3.Cross(_aim - eye, Vector3.UnitY).Direction();
            at = _aim + side * (Dice.Rules.Range(WideLeast, WideMost) * (Dice.Rules.Chance(0.5f) ? -1f : 1f)) + Vector3.UnitY * Dice.Rules.Range(HighLeast, HighMost);
        }

        // Adds the damage reported for the shot, not the estimate above, to what the team has
        // dealt this target.
        if (Enemy.FireAt(gun, at, Spread, out var report) && target is not null) dealt?.Add(target, report.damageDealt);
    }

    private void Break(float pause)
    {
        // Never brings the next aim forward: a short pause can't cut a longer one that is still
        // running.
        _nextAimAt = Math.Max(_nextAimAt, Clock.Time + pause);
        Phase = 0;
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<GunTrio>(EnemyRole.GunTrio);
}
