namespace Quellor;

/// <summary>
/// Host: what a sentry decides. It looks for somebody to shoot at, turns towards him and fires; with nobody in sight it sweeps to and fro. While
/// it is carried it only rests.
/// </summary>
internal abstract class Sentry(PlayerEquipment owner, SentryView view)
{
    private const float GroundRange = 32f, ScanEvery = 0.2f, SpinUp = 0.3f, FireCone = 6f;
    private const float SweepDegrees = 55f, SweepRate = 0.8f;

    /// <summary>Degrees: how far it tilts up, up to aircraft, and down.</summary>
    private const float MostUp = -40f, MostUpToAir = -75f, MostDown = 35f;

    /// <summary>Another one takes its aim away only within this share of the target's distance.</summary>
    private const float StealsFrom = 0.6f;

    private Combatant? _target;
    private float _yaw, _pitch, _wantedYaw, _wantedPitch, _sweep;
    private float _scanTimer = ScanEvery * 0.5f;
    private float _fireTimer;
    private float _spinUp;
    private bool _locked, _seesOnlyHead;

    public PlayerEquipment Owner { get; } = owner;

    public SentryView View { get; } = view;

    /// <summary>Where it was set down, and which way.</summary>
    public (Vector3 At, float Yaw) Place { get; private set; } = (view.Transform.Position, view.FacingYaw);

    /// <summary>What clients were last told, and when.</summary>
    public SentryNews Told { get; set; }

    public float ToldAt { get; set; } = -99f;

    /// <summary>0 to 1.</summary>
    public virtual float Heat => 0f;

    /// <summary>Too hot to fire, or being loaded.</summary>
    public abstract bool Busy { get; }

    public SentryNews News => new(View.SentryId, _yaw, _pitch, _locked, (int)MathF.Ceiling(View.Health.Current), Heat, Busy);

    protected abstract float TurnRate { get; }

    /// <summary>Metres within which it shoots at nobody, and at which it reaches aircraft.</summary>
    protected virtual float LeastRange => 0f;

    protected virtual float AirRange => 0f;

    protected Vector3 Pivot => Place.At + Vector3.UnitY * SentryView.PivotHeight;

    protected Vector3 Aim => Look.Euler(_pitch, _yaw).Forward();

    /// <summary>The point of a body that it aims at.</summary>
    protected virtual Vector3 AimAt(Combatant target) => _seesOnlyHead ? target.EyePoint : target.ChestPoint;

    /// <summary>Degrees that it aims above a target at this distance.</summary>
    protected virtual float HoldOver(float range) => 0f;

    /// <summary>Nothing is in the way of a look, or of what it fires.</summary>
    protected virtual bool Sees(Combatant enemy) => enemy.ShownTo(Pivot) is not null;

    /// <summary>One shot.</summary>
    /// <returns>Seconds to add until the next one.</returns>
    protected abstract float Fire();

    /// <summary>What goes on whether it fires or not.</summary>
    protected abstract void Rest(float delta, bool firing, bool idle);

    public void PickedUp()
    {
        Lose();
        View.Pose(_yaw, _pitch, null);
    }

    public void SetDown(Vector3 at, float yaw)
    {
        Place = (at, yaw);
        (_yaw, _pitch, _sweep, _spinUp, _scanTimer) = (yaw, 0f, 0f, 0f, ScanEvery * 0.5f);
        Lose();
    }

    public void Tick(float delta)
    {
        PrestigeHooks.ServerRepair(Owner, View.Health, delta);
        if (View.Carried)
        {
            Rest(delta, firing: false, idle: false);
            return;
        }

        if ((_scanTimer -= delta) <= 0f)
        {
            _scanTimer = ScanEvery;
            _target = FindTarget();
            _seesOnlyHead = _target.Exists() && !Combatant.CanSee(Pivot, _target.ChestPoint);
        }

        if (_target.Live() is not { IsTargetable: true } || Jamming.Reaches(Place.At)) _target = null;
        Turn(delta);
        View.Pose(_yaw, _pitch, _target);
        var firing = Shoot(delta);
        Rest(delta, firing, idle: !_target.Exists());
        View.SetHeat(Heat, Busy);
    }

    /// <summary>After a vent or a reload it has to get going again.</summary>
    protected void Begin() => _spinUp = SpinUp;

    private void Lose() => (_target, _locked) = (null, false);

    private void Turn(float delta)
    {
        var steepest = MostUp;
        if (_target.Exists())
        {
            var way = AimAt(_target) - Pivot;
            var range = way.Flat().Length();
            _wantedYaw = Look.YawOf(way);
            _wantedPitch = PitchTo(way) - HoldOver(range);
            if (IsAir(_target)) steepest = MostUpToAir;
            if (!_locked) Begin();
        }
        else
        {
            // It goes on from where it looks, instead of snapping back.
            if (_locked) _sweep = MathF.Asin(Math.Clamp(Maths.DeltaAngle(Place.Yaw, _yaw) / SweepDegrees, -1f, 1f)) / SweepRate;
            _sweep += delta;
            (_wantedYaw, _wantedPitch) = (Place.Yaw + SweepDegrees * MathF.Sin(SweepRate * _sweep), 0f);
        }

        _locked = _target.Exists();
        _wantedPitch = Math.Clamp(_wantedPitch, steepest, MostDown);
        _yaw = Maths.MoveTowardsAngle(_yaw, _wantedYaw, TurnRate * delta);
        _pitch = Maths.MoveTowards(_pitch, _wantedPitch, TurnRate * delta);
    }

    private bool Shoot(float delta)
    {
        _fireTimer -= delta;
        if (_locked) _spinUp -= delta;
        if (!_locked || Busy || _spinUp > 0f || Look.Angle(Aim, Look.Euler(_wantedPitch, _wantedYaw).Forward()) > FireCone)
        {
            _fireTimer = Math.Max(0f, _fireTimer);
            return false;
        }

        // A slow picture owes some shots; it never makes up for more than a few.
        const int most = 3;
        for (var shot = 0; shot < most && _fireTimer <= 0f && !Busy; shot++) _fireTimer += Fire();
        return true;
    }

    /// <summary>The nearest that it sees; it stays with the one it has unless another is much nearer.</summary>
    private Combatant? FindTarget()
    {
        var pivot = Pivot;
        var kept = _target.Live() is { IsTargetable: true } now && Reaches(now, pivot, out var away) && Sees(now) ? away : float.MaxValue;
        Combatant? best = null;
        var least = kept < float.MaxValue ? kept * StealsFrom : float.MaxValue;
        foreach (var enemy in Combatant.EnemySide)
        {
            if (enemy == _target || !enemy.IsTargetable || !Reaches(enemy, pivot, out var range) || range > least || !Sees(enemy)) continue;
            (best, least) = (enemy, range);
        }

        return best ?? (kept < float.MaxValue ? _target : null);
    }

    /// <summary>Near enough, and not so far above or below that it would only fire past him.</summary>
    private bool Reaches(Combatant enemy, Vector3 pivot, out float range)
    {
        var way = enemy.ChestPoint - pivot;
        range = way.Length();
        var (farthest, steepest) = IsAir(enemy) ? (AirRange, MostUpToAir) : (GroundRange * PrestigeHooks.SentryRangeScale(Owner), MostUp);
        return range >= LeastRange && range <= farthest && PitchTo(way) is var pitch && pitch >= steepest - FireCone && pitch <= MostDown + FireCone;
    }

    private static float PitchTo(Vector3 way) => -MathF.Atan2(way.Y, way.Flat().Length()) * Maths.RadiansToDegrees;

    /// <summary>Drones fly hardly higher than people stand. What reaches no aircraft reaches them all the same.</summary>
    private bool IsAir(Combatant enemy) => enemy.Object.Get<EnemyAI>() is { Flies: true, Archetype: { } type } && (AirRange > 0f || !type.IsDrone);
}
