/*
 * Chooses between two attacks and steps through them by the boss's phase. A gun run goes from
 * Marks through Strafes, or past it when the target is out of sight, to SpinsUp and Hammers;
 * missiles go from Locks to Launches. IsDue must come before Begin, because the time left that it
 * stores decides which attack starts. Attack then advances the phase and returns a course to fly,
 * or null once Leave has ended the attack. The phase constants and several timings also drive the
 * sounds and the dust.
 */
namespace Quellor;

/// <summary>
/// Dust runs along the ground towards somebody, and the helicopter comes after it, its cannon firing all the way. Then it stands in the air and
/// hammers at where he hides. Now and then two missiles set fire to what is left of his cover.
/// </summary>
public sealed partial class AttackHelicopter : HeliMove
{
    private const byte Marks = 1, Strafes = 2, SpinsUp = 3, Hammers = 4, Locks = 5, Launches = 6;

    /// <summary>
    /// MarksFor also times the dust, which thus reaches its end as the marking does.
    /// </summary>
    private const float MarksFor = 2.4f, SpinsFor = 0.9f, HammersFor = 3.4f, LocksFor = 0.8f, LaunchesFor = 0.9f;

    /// <summary>
    /// HammerRate sets both the rounds fired and the beats heard.
    /// </summary>
    private const float HammerRate = 5f, HammerWorth = 2.5f, HammerPatch = 2.6f;

    /// <summary>Seconds until the first missiles, between two pairs, and between them and a gun run.</summary>
    private const float FirstMissiles = 11f, MissilesFrom = 15f, MissilesTo = 20f, MissileGap = 3f;

    /// <summary>Seconds after an attack that came to nothing.</summary>
    private const float MissedFrom = 3f, MissedTo = 5f;

    /// <summary>Metres of dust before the target, and behind him.</summary>
    private const float DustBefore = 34f, DustBehind = 2f;

    /// <summary>
    /// RunBeats is half of Rate here; change them together to keep every other round heard.
    /// </summary>
    private static readonly GunRun.Manner Stream = new(
        Seconds: 2.6f, Before: 10f, Behind: 8f, Follows: 0.45f, FollowsTo: 5f, FollowSpeed: 3.5f, Rate: 14f, Worth: 2.5f, Width: 1.8f, Length: 1.2f, Advance: 12f);

    private static readonly (float, float)[] Missiles = [(0f, -1.8f), (0f, 1.8f)];

    /// <summary>
    /// Phase 0 means no attack. In Launches the missiles are already away.
    /// </summary>
    public override bool IsDangerous => Phase is not (0 or Launches);

    public override string StateWord => Phase switch { Marks => "GUN RUN", Locks => "MISSILES", _ => "" };

    internal override KiteArms Arm(KiteFlight flight) => new Arms(flight, this);

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => Define<AttackHelicopter>(EnemyRole.AttackHelicopter);

    private sealed class Arms(KiteFlight flight, AttackHelicopter boss) : KiteArms(flight)
    {
        private readonly GunRun _run = new(flight, Stream);
        private float _nextMissiles = Clock.Time + FirstMissiles, _left, _owed;
        private Vector3 _aim;

        public override (float From, float To) Height => (17f, 25f);

        public override bool IsDue(float left)
        {
            // Begin and the pause after the missiles both read this.
            _left = left;
            // At zero the gun run is due. Before that missiles may fill the wait, if more than
            // MissileGap remains of it.
            return left <= 0f || (left > MissileGap && Clock.Time >= _nextMissiles);
        }

        public override bool Begin(Combatant target)
        {
            Enter(_left > 0f ? Locks : Marks, KiteSign.Winding);
            Flight.Aim(target.ChestPoint);
            if (_left > 0f) return true;
            var (at, craft) = (target.Transform.Position, Flight.Transform.Position);
            var way = (at - craft).Flat();
            // The line starts no farther off than the craft itself: from 20 m away it is 22 m long
            // with DustBehind, from 50 m away 36 m.
            var from = at - way.Direction() * Math.Min(way.Length(), DustBefore);
            Dust.Send(boss, (from, at + way.Direction() * DustBehind));
            return true;
        }

        public override Course? Attack(float delta)
        {
            // These two phases come before the check of the target, so a run or a launch under way
            // goes on when he falls.
            if (boss.Phase == Strafes) return Strafe(delta);
            // Missiles use up part of the wait for the gun run: with 6 s left, 6 - 0.8 - 0.9
            // leaves 4.3 s. With 4 s left it would be 2.3, so MissileGap holds it at 3.
            if (boss.Phase == Launches) return boss.PhaseTime < LaunchesFor ? Hover(Flight.AimPoint, 1f) : Leave(Math.Max(_left - LocksFor - LaunchesFor, MissileGap));
            // Whoever goes down is left to those who help him up.
            if (Flight.Target.Live() is not { IsTargetable: true } target) return Leave(Dice.Rules.Range(MissedFrom, MissedTo));
            return boss.Phase switch { Marks => Mark(target), Locks => Lock(target), _ => Hammer(target, delta) };
        }

        public override void End() => boss.Phase = 0;

        private Course Mark(Combatant target)
        {
            Flight.Aim(target.ChestPoint);
            if (boss.PhaseTime >= MarksFor)
            {
                // Without a clear line from the muzzle the run is skipped, and it goes straight to
                // hammering at where he was last known.
                if (AirSpace.Sees(Flight.Muzzle, target))
                {
                    _run.Begin(target);
                    Enter(Strafes, KiteSign.Firing);
                }
                else SpinUp();
            }

            return Hover(target.Transform.Position, 1.5f);
        }

        private Course Strafe(float delta)
        {
            var course = _run.Fire(delta);
            if (_run.IsOver) SpinUp();
            return course;
        }

        /// <summary>At whoever it sees, or where he was seen last.</summary>
        private void SpinUp()
        {
            _aim = Flight.LastKnown + Vector3.UnitY;
            Enter(SpinsUp, KiteSign.Winding);
        }

        private Course? Hammer(Combatant target, float delta)
        {
            // Out of sight the aim stays where it was, so the rounds keep striking his cover.
            if (Flight.SeesTarget) _aim = target.ChestPoint;
            Flight.Aim(_aim);
            if (boss.Phase == SpinsUp && boss.PhaseTime >= SpinsFor)
            {
                // Starting with one round owed makes the first leave on the first step of Hammers,
                // not 0.2 s later.
                _owed = 1f;
                Enter(Hammers, KiteSign.Firing);
            }
            else if (boss.Phase == Hammers)
            {
                _owed += HammerRate * delta;
                // At most one round leaves per call; the remainder is carried over, so the rate
                // holds over uneven frames. In 3.4 s that comes to about 18 rounds.
                if (_owed >= 1f)
                {
                    _owed--;
                    Flight.Fire(Flight.Muzzle, _aim, (_aim - Flight.Transform.Position).Flat().Direction(), new Vector2(HammerPatch), HammerWorth);
                    Flight.Craft.Body.Live()?.Kick();
                }

                if (boss.PhaseTime >= HammersFor) return Leave(Pause());
            }

            return Hover(_aim, 1.2f);
        }

        private Course? Lock(Combatant target)
        {
            Flight.Aim(target.Transform.Position);
            if (boss.PhaseTime < LocksFor) return Hover(target.Transform.Position, 1.5f);
            // Set before the salvo is tried, so one that fails waits just as long for the next. A
            // target lost while locking never gets here, and the missiles stay due.
            _nextMissiles = Clock.Time + boss.Rest(Dice.Rules.Range(MissilesFrom, MissilesTo));
            if (!RocketSalvo.FireAt(target, Flight, Missiles, Warhead.Missile)) return Leave(Dice.Rules.Range(MissedFrom, MissedTo));
            Enter(Launches, KiteSign.None);
            return Hover(target.Transform.Position, 1.5f);
        }

        private void Enter(byte phase, KiteSign shows)
        {
            boss.Phase = phase;
            // Both signs are cleared first, so that the one of the last phase does not linger
            // beside the new one.
            Flight.Show(KiteSign.Winding | KiteSign.Firing, false);
            Flight.Show(shows, true);
        }

        private Course? Leave(float pause)
        {
            // The phase goes back to 0 along with the end of the attack, and the null tells the
            // caller that there is no course left to fly.
            boss.Phase = 0;
            Flight.EndAttack(pause);
            return null;
        }
    }
}
