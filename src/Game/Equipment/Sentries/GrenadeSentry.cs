namespace Quellor;

/// <summary>Lobs grenades at whoever isn't too close, from a drum that takes its time to be changed.</summary>
internal sealed class GrenadeSentry(PlayerEquipment owner, SentryView view) : Sentry(owner, view)
{
    /// <summary>Grenades in a drum, seconds until the next one is in, and metres within which it shoots at nobody.</summary>
    public const int Drum = 6, ReloadTime = 4, Nearest = 5;

    private const float Interval = 1.2f, FeetHeight = 0.2f;

    /// <summary>Metres above the ground up to which a blast down there does for a drone.</summary>
    private const float LowFlight = 3f;

    /// <summary>Of the circle around its aim, a metre ahead, in which a grenade leaves.</summary>
    private const float Scatter = 0.020947013f;

    private int _fired;
    private float _reloadLeft;

    public override bool Busy => _reloadLeft > 0f;

    protected override float TurnRate => 120f;

    protected override float LeastRange => Nearest;

    /// <summary>At the feet, or below a drone, so that whatever misses goes off beside them; over what hides those, at the chest.</summary>
    protected override Vector3 AimAt(Combatant target)
    {
        var feet = target.Transform.Position + Vector3.UnitY * FeetHeight;
        if (Physics.Ray(feet, -Vector3.UnitY, LowFlight, Combatant.EnvMask, out var ground)) feet = ground.Point + Vector3.UnitY * FeetHeight;
        return Combatant.SightBlocked(Pivot, feet) ? base.AimAt(target) : feet;
    }

    /// <summary>Glass roofs, which one sees through, stop grenades.</summary>
    protected override bool Sees(Combatant enemy)
    {
        if (enemy.ShownTo(Pivot) is not { } shown) return false;
        var way = shown - Pivot;
        return !ThrowGlass.Cast(Pivot, ThrowForm.Shell.Radius, way.Direction(), out _, way.Length(), Combatant.EnvMask, StartOverlap.Skip);
    }

    protected override float HoldOver(float range) => LauncherGrenade.HoldOverDegrees(range);

    protected override float Fire()
    {
        var off = Dice.Rules.InsideCircle() * Scatter;
        var aim = Aim;
        Owner.ServerSentryGrenade(View, (aim + Look.Yaw(Look.YawOf(aim)).Right() * off.X + Vector3.UnitY * off.Y).Direction() * LauncherGrenade.MuzzleSpeed);
        if (++_fired >= Drum) Reload();
        return Interval;
    }

    /// <summary>With nobody about, a drum that was begun is changed too.</summary>
    protected override void Rest(float delta, bool firing, bool idle)
    {
        if (idle && _fired > 0 && !Busy) Reload();
        if (!Busy || (_reloadLeft -= delta) > 0f) return;
        (_fired, _reloadLeft) = (0, 0f);
        Begin();
    }

    private void Reload() => _reloadLeft = ReloadTime * PrestigeHooks.SentryCoolScale(Owner);
}
