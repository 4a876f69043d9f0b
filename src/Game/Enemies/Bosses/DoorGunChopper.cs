/*
 * Takes a helicopter through its landings and aims the bursts of its door gunners. The nested Arms
 * does the work and keeps the current step in the boss's Phase: Begin picks a place and a number
 * of soldiers, Attack gives the course and moves on from Approaches through Flares and Stands to
 * Lifts, and Level sets the height for each step. Leave finishes a landing and sets the time of
 * the next, while Fires places the rounds of a burst.
 */
namespace Quellor;

/// <summary>
/// It weaves beside the squad, one flank to it, and a machine gun in each door walks its bursts onto people.
/// Every half minute it sets down on open ground and lets soldiers out: while it stands there it is easily hit.
/// </summary>
public sealed partial class DoorGunChopper : HeliMove
{
    private const byte Approaches = 1, Flares = 2, Stands = 3, Lifts = 4;

    private const float FirstDrop = 18f, DropEvery = 32f, DropAgain = 6f;
    private const int LeastTroops = 2, MostTroops = 4, TroopsAlive = 5;

    /// <summary>Seconds after which each step of a landing ends, whatever has come of it.</summary>
    private const float ApproachAtMost = 14f, FlareAtMost = 9f, StandsFor = 4.2f, LiftAtMost = 6f;

    private const float FlareSpeed = 6.5f, LiftSpeed = 8f, LiftBy = 6f, OverPlace = 3.5f, Touches = 0.5f;

    /// <summary>
    /// Four soldiers leave at about 0.7, 1.45, 2.2 and 2.95 s, within the 4.2 s of StandsFor. More
    /// of them or longer gaps must still fit in there.
    /// </summary>
    private const float FirstOut = 0.7f, NextOut = 0.75f, OutAside = 1.6f, OutBehind = 1.4f;

    public override bool IsDangerous => false;

    public override string StateWord => Phase is 0 or Lifts ? "" : "LANDING";

    internal override KiteArms Arm(KiteFlight flight) => new Arms(flight, this);

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => Define<DoorGunChopper>(EnemyRole.DoorGunChopper);

    private sealed class Arms(KiteFlight flight, DoorGunChopper boss) : DoorGunners(flight)
    {
        private const float Weaves = 7f, WeavesPerSecond = 0.11f;
        private const int Rounds = 12;
        private const float RoundEvery = 0.1f, RoundWorth = 0.8f, RoundPatch = 1.1f;

        /// <summary>Metres before somebody at which a burst begins, and the share of it after which it has reached him.</summary>
        private const float WalksFrom = 9f, WalksFor = 0.6f;

        private float _nextDrop = Clock.Time + FirstDrop, _weave, _nextOut;
        private LandingPlace _place;
        private int _troops, _out, _turned;

        public override (float From, float To) Circle => (22f, 32f);

        public override (float From, float To) Height => (13f, 19f);

        public override float Pace => Flight.Type.walkSpeed;

        public override bool MustSee => false;

        protected override float AimsFor => 0.7f;

        protected override float RestsFor => boss.Rest(Dice.Rules.Range(2.2f, 3.4f));

        public override bool IsDue(float left) => Clock.Time >= _nextDrop;

        public override Vector3 Weave(Vector3 goal, float delta)
        {
            // Swings up to 7 m to either side, at right angles to the line to the focus; at 0.11 a
            // second, one full swing takes about 9 s.
            _weave += delta;
            var way = Flight.ToFocus.Direction();
            return goal + new Vector3(way.Z, 0f, -way.X) * (Weaves * MathF.Sin(MathF.Tau * WeavesPerSecond * _weave));
        }

        public override bool Begin(Combatant target)
        {
            // Set before anything can refuse, so that a failed try is repeated after 6 s and not
            // at once. Leave puts the longer pause in its place.
            _nextDrop = Clock.Time + DropAgain;
            var alive = boss.Enemy.BossEscort.Count(static man => man.Exists() && !man.IsDead);
            // With four of his escort alive, the Math.Min below leaves room for one soldier only,
            // fewer than LeastTroops.
            if (alive >= TroopsAlive || WaveDirector.I.Live() is null) return false;
            if (LandingPlace.Near(Flight, _turned) is not { } place)
            {
                // Around whoever stays where he is, the same places would be no good each time.
                _turned++;
                return false;
            }

            (_place, _troops, _out) = (place, Math.Min(Dice.Rules.Range(LeastTroops, MostTroops + 1), TroopsAlive - alive), 0);
            boss.Phase = Approaches;
            return true;
        }

        public override Course? Attack(float delta)
        {
            var at = Flight.Transform.Position;
            var facing = Flight.Target.Live() is { IsActive: true } target ? target.Transform.Position - at : Flight.Velocity;
            // No step can last for ever: an approach or flare that takes too long gives up the
            // landing, while Stands passes on to Lifts.
            switch (boss.Phase)
            {
                case Approaches:
                    if (Maths.FlatDistance(_place.Ground, at) < OverPlace) boss.Phase = Flares;
                    return boss.PhaseTime > ApproachAtMost ? Leave() : new Course(_place.Ground, Flight.Type.runSpeed, Flight.Velocity);
                case Flares:
                    if (at.Y - _place.Stand < Touches) (boss.Phase, _nextOut) = (Stands, Clock.Time + FirstOut);
                    return boss.PhaseTime > FlareAtMost ? Leave() : new Course(_place.Ground, FlareSpeed, facing);
                case Stands:
                    if (_out < _troops && Clock.Time >= _nextOut) LetOut();
                    if (boss.PhaseTime > StandsFor) boss.Phase = Lifts;
                    return new Course(_place.Ground, 1f, facing);
                default:
                    // Its goal is where it is, so it only climbs, by the height from Level.
                    // Height.From is 13, so this ends more than 11 m above the ground, or after 6
                    // s.
                    return boss.PhaseTime > LiftAtMost || at.Y > _place.Ground.Y + Height.From - 2f ? Leave() : new Course(at, LiftSpeed, Flight.Velocity);
            }
        }

        /// <summary>
        /// While it flares and stands, the lower limit comes down to the standing height too, or it
        /// could keep the ship in the air. While it lifts, the goal stays 6 m above wherever it is,
        /// and the limit is never higher than the ship.
        /// </summary>
        public override (float Goal, float Lowest) Level(float goal, float lowest) => boss.Phase switch
        {
            Flares or Stands => (_place.Stand, _place.Stand),
            Lifts => (Flight.Transform.Position.Y + LiftBy, Math.Min(lowest, Flight.Transform.Position.Y)),
            _ => (goal, lowest),
        };

        public override void End()
        {
            base.End();
            boss.Phase = 0;
        }

        protected override bool Fires(DoorGunner man, Combatant target, int seat, float since, ref int fired)
        {
            if (fired == 0) Bursts.Send(boss, seat);
            // Catches up after a long frame: 0.35 s in with none fired, rounds 0 to 3 leave
            // together. The count belongs to the caller and lasts between calls, so no round is
            // repeated.
            for (; fired < Rounds && since >= fired * RoundEvery; fired++)
            {
                // Round 0 is aimed 9 m short of the target, round 6 has come 91 percent of the
                // way, and from round 7 on (7 / 11 / 0.6 is more than 1) the chest is the aim.
                var (muzzle, near) = (man.Muzzle, Maths.Clamp01(fired / (Rounds - 1f) / WalksFor));
                var way = (target.Transform.Position - muzzle).Flat().Direction();
                var aim = Vector3.Lerp(target.Transform.Position - way * WalksFrom + Vector3.UnitY * 0.3f, target.ChestPoint, near);
                Flight.Fire(muzzle, aim, way, new Vector2(RoundPatch), RoundWorth);
            }

            return fired >= Rounds;
        }

        private void LetOut()
        {
            _nextOut = Clock.Time + NextOut;
            // Numbers 0 and 1 step out left and right, 2 and 3 likewise but 1.4 m further back, so
            // nobody is put on top of another.
            var side = _out % 2 == 0 ? -1f : 1f;
            var (right, door) = (Flight.Transform.Right, boss.Ship?.DoorAt(side) ?? Flight.Transform.Position);
            var place = door + right * (OutAside * side) - Flight.Transform.Forward * (OutBehind * (_out / 2));
            WaveDirector.I.Live()?.ServerHeliTroop(boss.Enemy, place with { Y = _place.Ground.Y }, Look.Along(right * side), _out++);
        }

        private Course? Leave()
        {
            _nextDrop = Clock.Time + boss.Rest(DropEvery);
            boss.Phase = 0;
            Flight.EndAttack(0f);
            return null;
        }
    }
}
