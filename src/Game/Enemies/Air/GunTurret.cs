namespace Quellor;

/// <summary>Gun runs. It stands still in the air while its light rests on somebody, then sweeps a stream of rounds over him and past him.</summary>
internal sealed class GunTurret(KiteFlight flight) : KiteArms(flight)
{
    private const float Windup = 1.5f, MissedPauseMin = 3f, MissedPauseMax = 5f;

    private static readonly GunRun.Manner Stream = new(
        Seconds: 2.2f, Before: 8f, Behind: 5f, Follows: 0.9f, FollowsTo: 6f, FollowSpeed: 4.5f, Rate: 20f, Worth: 1.75f, Width: 1.5f, Length: 1f, Advance: 5f);

    private readonly GunRun _run = new(flight, Stream);
    private float _left;

    public override bool Begin(Combatant target)
    {
        _left = Windup;
        Flight.Aim(target.ChestPoint);
        Flight.Show(KiteSign.Winding, true);
        return true;
    }

    public override Course? Attack(float delta)
    {
        if (_left > 0f) return WindUp(delta);
        var course = _run.Fire(delta);
        if (!_run.IsOver) return course;
        Flight.EndAttack(Pause());
        return null;
    }

    private Course? WindUp(float delta)
    {
        _left -= delta;
        // Whoever goes down in its light is fired at all the same.
        if (Flight.Target.Live() is not { IsActive: true } target) return Miss();
        Flight.Aim(target.ChestPoint);
        if (_left <= 0f)
        {
            if (!AirSpace.Sees(Flight.Muzzle, target)) return Miss();
            _run.Begin(target);
            Flight.Show(KiteSign.Winding, false);
            Flight.Show(KiteSign.Firing, true);
        }

        return Hover(target.Transform.Position, 1.8f);
    }

    private Course? Miss()
    {
        Flight.EndAttack(Dice.Rules.Range(MissedPauseMin, MissedPauseMax));
        return null;
    }
}
