namespace Quellor;

/// <summary>
/// High up, without a gun. It looks for somebody with a tone that he hears as if it were in his ear; when the tone stands still, four to six
/// rockets leave, and every other one sets the ground on fire. Loading takes it long.
/// </summary>
public sealed partial class RocketHeli : HeliMove
{
    private const byte Locks = 1, Found = 2, Loads = 3;

    private const float LocksFor = 2.2f, FoundFor = 0.55f, LoadsFor = 6f, PauseShare = 0.75f, MissedFrom = 3f, MissedTo = 5f;
    private const int LeastRockets = 4;

    public override bool IsDangerous => Phase is Locks or Found;

    public override string StateWord => Phase switch { Locks => "LOCKING ON", Found => "LOCKED ON", Loads => "RELOADING", _ => "" };

    internal override KiteArms Arm(KiteFlight flight) => new Arms(flight, this);

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => Define<RocketHeli>(EnemyRole.RocketHeli);

    private sealed class Arms(KiteFlight flight, RocketHeli boss) : KiteArms(flight)
    {
        public override (float From, float To) Height => (24f, 34f);

        /// <summary>Whoever stands under a roof can be seen from the side, but no rocket gets to him.</summary>
        public override bool Reaches(Vector3 from, Combatant body) => base.Reaches(from, body) && RocketSalvo.Reaches(from, body);

        public override bool Begin(Combatant target)
        {
            boss.Phase = Locks;
            Flight.Aim(target.Transform.Position);
            Flight.Show(KiteSign.Winding, true);
            return true;
        }

        public override Course? Attack(float delta)
        {
            if (boss.Phase == Loads) return boss.PhaseTime < boss.Rest(LoadsFor) ? Hover(Flight.Transform.Position + Flight.ToFocus, 1.4f) : Leave(Pause(PauseShare));
            // Whoever goes down is left to those who help him up.
            if (Flight.Target.Live() is not { IsTargetable: true } target) return Leave(Dice.Rules.Range(MissedFrom, MissedTo));
            Flight.Aim(target.Transform.Position);
            if (boss.Phase == Locks && boss.PhaseTime >= LocksFor) boss.Phase = Found;
            else if (boss.Phase == Found && boss.PhaseTime >= FoundFor)
            {
                if (!RocketSalvo.FireAt(target, Flight, AirUnitRules.SalvoPlaces.AsSpan(0, Dice.Rules.Range(LeastRockets, AirUnitRules.SalvoRockets + 1)), Warhead.Burning)) return Leave(Dice.Rules.Range(MissedFrom, MissedTo));
                boss.Phase = Loads;
                Flight.Show(KiteSign.Winding, false);
            }

            return Hover(target.Transform.Position, 1.4f);
        }

        public override void End() => boss.Phase = 0;

        private Course? Leave(float pause)
        {
            boss.Phase = 0;
            Flight.EndAttack(pause);
            return null;
        }
    }
}
