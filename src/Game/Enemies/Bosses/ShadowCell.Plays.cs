namespace Quellor;

// What the leader has the others do: go around the prey, cut it off, blind it, or come through smoke.
public sealed partial class ShadowCell
{
    private const float PlayEvery = 15f, Flank = 80f, FlankFrom = 11f, TightFlankFrom = 8f, LeadsBy = 2.2f, RunsFrom = 4f;
    private const float CutOffEvery = 7f, CutOffAgain = 0.5f, CutOffBeside = 6f;

    /// <summary>Seconds after first contact, and from one to the next; who camps is flashed by so much sooner, and a play gets its smoke if the last is old enough.</summary>
    private const float FirstFlash = 12f, FlashEvery = 17f, CampsSooner = 5f, FirstSmoke = 6f, SmokeEvery = 17f, SmokeWithPlay = 12f;

    /// <summary>Metres to the thrower, and over which smoke is thrown; how far before the prey it stands.</summary>
    private const float FlashFrom = 5f, FlashTo = 28f, SmokeFrom = 4f, SmokeTo = 34f, SmokeLeast = 5f, SmokeMost = 9f, SmokeShare = 0.4f, SmokeApart = 4f;

    /// <summary>Seconds after which whoever is aiming throws too, and how near somebody first goes up when nobody is in reach.</summary>
    private const float FlashOverdue = 2f, SmokeOverdue = 3f, GoesUpTo = 16f;

    /// <summary>Seconds until they look again whether smoke still stands there.</summary>
    private const float SmokeStands = 2f;

    /// <summary>Metres before the thrower at which smoke stands when the prey is out of reach.</summary>
    private const float SmokeBefore = 14f;

    private const float ThrowFor = 0.6f, BusyWithOther = 8f, StopsAiming = 0.3f;

    /// <summary>Seconds ahead of a runner, the best first.</summary>
    private static readonly float[] AheadBy = [2.2f, 1.1f, 0.55f];

    private readonly Replicated<bool> _holdsSmoke = new();
    private Vector3 _throwAt;

    /// <summary>A few times a second, by whoever leads them. Only to play with them he needs his own hands.</summary>
    private void Lead()
    {
        if (!AllAreDown) return;
        var squad = Squad;
        squad.LookAround();
        if (squad.Prey is not { } prey) return;
        if (squad.NextFlash < 0f)
        {
            (squad.NextPlay, squad.NextFlash, squad.NextSmoke) = (Clock.Time, Clock.Time + FirstFlash, Clock.Time + FirstSmoke);
            Enemy.Bark(EnemyVoice.Line.TargetSpotted);
        }

        if (squad.PreyRuns is { } run && Clock.Time >= squad.NextCutOff) squad.NextCutOff = Clock.Time + (CutsOff(run) ? CutOffEvery : CutOffAgain);
        if (Clock.Time >= squad.NextPlay && Phase == 0)
        {
            squad.NextPlay = Clock.Time + Rest(PlayEvery);
            if (Clock.Time - squad.LastSmoke >= SmokeWithPlay) squad.NextSmoke = Math.Min(squad.NextSmoke, Clock.Time + 0.7f);
            Play(prey);
        }
        else if (Clock.Time >= squad.NextFlash - (squad.PreyCamps ? CampsSooner : 0f) && Flashes()) squad.NextFlash = Clock.Time + FlashEvery;
        else if (Clock.Time >= squad.NextSmoke && Smokes()) (squad.LastSmoke, squad.NextSmoke) = (Clock.Time, Clock.Time + SmokeEvery);
    }

    /// <summary>He lifts a fist, and they go around on both sides.</summary>
    private void Play(Combatant prey)
    {
        var at = Squad.PreyAt;
        if (prey.Velocity.Length() > RunsFrom) at += prey.Velocity.Flat() * LeadsBy;
        var here = (Transform.Position - at).Flat();
        here = here.Length() > 0.1f ? here.Direction() : -Transform.Forward;
        var side = 0f;
        foreach (var mate in Squad.Operators)
        {
            if (mate == this || !mate.Stands || mate.Phase is Rides or Slides or Steadies) continue;
            // The first keeps the side he is on.
            side = side != 0f ? -side : Vector3.Cross(here, mate.Transform.Position - at).Y >= 0f ? 1f : -1f;
            if (!mate.FindsPlace(at, Vector3.Transform(here, Look.Yaw(side * Flank)), Squad.IsTight ? TightFlankFrom : FlankFrom, out var place)) continue;
            mate.Send(place);
            mate.Enemy.TellFlank(place);
        }

        Phase = Signals;
        Enemy.Bark(EnemyVoice.Line.MovingUp);
        Enemy.CancelMelee();
        Enemy.Walk.Halt();
    }

    /// <summary>To where somebody will be who runs this way.</summary>
    private bool CutsOff(Vector3 run)
    {
        var (across, sent) = (Vector3.Cross(Vector3.UnitY, run.Direction()), false);
        foreach (var mate in Squad.Operators)
        {
            if (mate == this || !mate.Stands || mate.Phase is not (0 or Locks)) continue;
            foreach (var seconds in AheadBy)
            {
                if (!mate.FindsPlace(Squad.PreyAt + run * seconds, across * (mate.Slot == 1 ? 1f : -1f), CutOffBeside, out var place)) continue;
                mate.Send(place);
                mate.Enemy.TellFlank(place);
                sent = true;
                break;
            }
        }

        return sent;
    }

    private bool Flashes()
    {
        var (aim, overdue) = (Squad.PreyAt, Clock.Time > Squad.NextFlash + FlashOverdue);
        if (Navigation.Sample(aim, 2f, out var ground)) aim = ground;
        if (Thrower(aim, FlashFrom, FlashTo, overdue) is not { } thrower)
        {
            // Whoever keeps his distance from all of them isn't safe for it: the next look finds somebody in reach.
            if (overdue) Nearest(aim, null)?.GoesUp(aim, GoesUpTo);
            return false;
        }

        if (!thrower.Enemy.PlanGrenade(thrower.Enemy.HandPoint(), aim, EnemyGrenade.StunFuse, hurts: false, out _) && !overdue) return false;
        Squad.Flashed(aim);
        thrower.Throw(aim, smoke: false);
        // Somebody else goes in meanwhile.
        if (Nearest(aim, thrower) is { } follower) follower.GoesUp(aim, CutOffBeside);
        return true;
    }

    /// <summary>Whoever stands nearest to a place and has nothing else to do.</summary>
    private ShadowCell? Nearest(Vector3 to, ShadowCell? but)
    {
        ShadowCell? nearest = null;
        foreach (var one in Squad.Operators)
            if (one != but && one is { Stands: true, Phase: 0, _goal: null } && (nearest is null || GapTo(one) < GapTo(nearest))) nearest = one;
        return nearest;

        float GapTo(ShadowCell one) => Maths.FlatDistance(one.Transform.Position, to);
    }

    /// <summary>Comes closer, from the side on which he is.</summary>
    private void GoesUp(Vector3 prey, float to)
    {
        var from = (Transform.Position - prey).Flat();
        if (FindsPlace(prey, from.Length() > 0.1f ? from.Direction() : Vector3.UnitZ, to, out var place)) Send(place);
    }

    private bool Smokes()
    {
        var (prey, overdue) = (Squad.PreyAt, Clock.Time > Squad.NextSmoke + SmokeOverdue);
        if ((Thrower(prey, SmokeFrom, SmokeTo, overdue) ?? (overdue && Phase == 0 ? this : null)) is not { } thrower) return false;
        var (at, hand) = (thrower.Transform.Position, thrower.Enemy.HandPoint());
        var back = (at - prey).Flat();
        var aim = OnGround(back.Length() <= SmokeTo ? prey + back.Direction() * Math.Clamp(SmokeShare * back.Length(), SmokeLeast, SmokeMost) : at - back.Direction() * SmokeBefore);
        if (!overdue && SmokeScreen.Near(aim, SmokeApart))
        {
            Squad.NextSmoke = Clock.Time + SmokeStands;
            return false;
        }

        // Where no arc leads, half the way is better than nothing; and if it can't wait, any smoke is.
        if (!EnemyAI.PlanThrow(hand, aim, out _))
        {
            var half = OnGround(at - back * 0.5f);
            if (EnemyAI.PlanThrow(hand, half, out _)) aim = half;
            else if (!overdue) return false;
        }

        thrower.Throw(aim, smoke: true);
        return true;

        static Vector3 OnGround(Vector3 point) => Navigation.Sample(point, 3f, out var ground) ? ground : point;
    }

    /// <summary>The nearest who has nothing else to do; it may be the leader himself.</summary>
    /// <param name="evenAiming">It can't wait for whoever takes aim.</param>
    private ShadowCell? Thrower(Vector3 aim, float from, float to, bool evenAiming)
    {
        ShadowCell? best = null;
        var least = float.MaxValue;
        foreach (var one in Squad.Operators)
        {
            // Whoever is blinded or throws himself down would do it seconds later, to where nobody is any more.
            if (!one.Stands || one.Enemy.IsFlashed || one.Enemy.IsDiving || (one.Phase != 0 && !(evenAiming && one.Phase == Locks))) continue;
            var distance = Maths.FlatDistance(one.Transform.Position, aim);
            var score = distance + (one._goal is null ? 0f : BusyWithOther);
            if (distance < from || distance > to || score >= least) continue;
            (best, least) = (one, score);
        }

        return best;
    }

    private void Throw(Vector3 aim, bool smoke)
    {
        if (Phase == Locks) Break(StopsAiming);
        (_throwAt, _holdsSmoke.Value) = (aim, smoke);
        Phase = Throws;
        Enemy.CancelMelee();
        Enemy.Walk.Halt();
        Enemy.Bark(smoke ? EnemyVoice.Line.SmokeOut : EnemyVoice.Line.StunOut);
    }

    private void TickThrow()
    {
        if (PhaseTime < ThrowFor) return;
        var hand = EnemyGrenade.ClearOf(Enemy.EyePoint, FistPoint);
        if (_holdsSmoke.Value)
        {
            EnemyAI.PlanThrow(hand, _throwAt, out var velocity);
            SmokeScreen.Throw(hand, velocity);
        }
        else
        {
            Enemy.PlanGrenade(hand, _throwAt, EnemyGrenade.StunFuse, hurts: false, out var velocity);
            Enemy.LaunchGrenade(EnemyGrenadeKind.Stun, hand, velocity, EnemyGrenade.StunFuse);
        }

        Phase = 0;
    }
}
