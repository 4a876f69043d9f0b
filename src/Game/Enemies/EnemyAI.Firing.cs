namespace Quellor;

// Bursts for riflemen, a laser and one shot for marksmen, spin-up, fire and vent for heavies.
public sealed partial class EnemyAI
{
    private const float MarksmanWindup = 0.85f;
    private const float HeavySpin = 1.2f;
    private const float HeavyFireTime = 3f;
    private const float HeavyCool = HeavyVentSeconds;

    /// <summary>Seconds that a heavy's gun cools.</summary>
    public const float HeavyVentSeconds = 2.5f;

    private const float HeavyLongRange = 25f;
    private const float HeavyLongRangeAccuracy = 0.7f;
    private const float HeavyReSpinAfter = 1f;
    private const float AimScatter = 0.1f, SparesBy = 1.6f;

    private float _burstPause;
    private int _shotsInBurst;
    private int _burstShot;
    private float _telegraphTimer;
    private float _heavyCycle;
    private float _rangedBlocked;
    private float _nextLaserAimCheck;
    private bool _laserAtHead;

    /// <summary>Known on the host.</summary>
    public float LastShotTime { get; private set; } = -99f;

    /// <summary>What it has in its hands; known on the host.</summary>
    internal WeaponInstance? Gun => _weapon;

    /// <summary>What its ordinary fire does to somebody within a moment, at most; some bosses keep their strength for something better.</summary>
    internal (DamageWindow Dealt, float Damage)? Restraint { get; set; }

    private float PauseScale => (1f + 1.5f * Suppression) * (Scaling.burstPause > 0f ? Scaling.burstPause : 1f);

    /// <summary>No burst begins for this long.</summary>
    internal void PauseBurst(float seconds) => _burstPause = Math.Max(_burstPause, seconds);

    /// <summary>That, and the aim begins anew.</summary>
    internal void DisturbAim(float seconds)
    {
        _telegraphTimer = 0f;
        PauseBurst(seconds);
    }

    /// <summary>Not a shot for this long, also when the target is in sight.</summary>
    internal void HoldFire(float seconds) => _reactionLeft = Math.Max(_reactionLeft, seconds);

    /// <summary>The target has been in sight for this much longer.</summary>
    internal void Settle(float delta) => _losTime += delta;

    /// <summary>One shot at the target from another gun than its own.</summary>
    internal bool FireWith(WeaponInstance gun, float distance, float errorScale) => AimPoint() is { } aim && Fire(gun, aim, AimError(distance) * errorScale);

    private bool TryShoot(float distance, bool moving, int burstIndex)
    {
        _weapon!.ReleaseTrigger();
        return _weapon.CanFireNow(Clock.PreciseTime) && AimPoint() is { } aim && Fire(_weapon, aim, Spread(distance, moving, burstIndex));
    }

    /// <summary>What it sees of the target now: the chest, else the head.</summary>
    internal Vector3? ShownPoint()
    {
        var eye = EyePoint;
        return Sees(eye, _target!.ChestPoint) ? _target.ChestPoint : Sees(eye, _target.HeadPoint) ? _target.HeadPoint : null;
    }

    /// <summary>The pane or net of wire behind which it sees the target. Shots get through, but no flames, and nobody.</summary>
    internal Collider? SeenThrough => SeesTarget && ShownPoint() is { } shown && Physics.Line(EyePoint, shown, Combatant.EnvMask, out var between) ? between.Collider : null;

    /// <summary>What a shot is aimed at. Whoever has just ducked away is out of sight from now on.</summary>
    private Vector3? AimPoint()
    {
        var point = ShownPoint();
        if (point is null) SeesTarget = false;
        return point;
    }

    private bool Fire(WeaponInstance gun, Vector3 aim, float spread)
    {
        var target = _target.Live();
        if (target is not null && Restraint is { } most && !most.Dealt.Allows(target, ThreatTuning.PlayerShotDamage(gun.data.DamageAt(Vector3.Distance(EyePoint, aim)) * gun.damageScale), most.Damage))
            aim += Vector3.Cross(aim - EyePoint, Vector3.UnitY).Direction() * (Dice.Rules.Chance(0.5f) ? SparesBy : -SparesBy);
        if (!FireAt(gun, aim + Dice.Rules.InsideSphere() * AimScatter, spread, out var report)) return false;
        if (target is not null) Restraint?.Dealt.Add(target, report.damageDealt);
        return true;
    }

    /// <summary>Toward this point, whoever stands there, as soon as the gun is ready.</summary>
    /// <param name="spread">Degrees.</param>
    internal bool FireAt(WeaponInstance gun, Vector3 point, float spread, out ShotReport report)
    {
        var eye = EyePoint;
        var direction = (point - eye).Direction();
        var muzzle = Body.Live()?.MuzzlePosition ?? eye + direction * 0.6f;
        if (!gun.TryFire(Clock.PreciseTime, new ShotAim(eye, direction, Vector3.UnitY, spread, muzzle), Object, Team.Enemies, out report)) return false;
        Body.Live()?.Kick();
        LastShotTime = Clock.Time;
        return true;
    }

    /// <summary>Degrees. The aim settles while the target stays in sight, and suffers from distance and speed.</summary>
    private float AimError(float distance)
    {
        var start = Scaling.settleStart > 0f ? Scaling.settleStart : 2f;
        var time = Scaling.settleTime > 0f ? Scaling.settleTime : 1.6f;
        var error = start + (1f - start) * Maths.Clamp01(_losTime / Math.Max(time, 0.1f));
        error *= MathF.Sqrt(Math.Max(distance / 20f, 0.4f));
        error *= Archetype!.aimError / Math.Max(Scaling.accuracy, 0.2f);
        error *= 1f + 0.12f * _target!.Velocity.Length();
        return _target.IsDowned ? error * 1.15f : error;
    }

    private float Spread(float distance, bool moving, int burstIndex)
    {
        var fire = Archetype!.fire;
        var spread = AimError(distance);
        if (moving) spread *= 1.5f;
        spread *= 1f + 2f * Suppression;
        spread *= 1f + Math.Max(Scaling.burstClimb, 0f) * Math.Min(burstIndex, ThreatTuning.BurstClimbCap);
        if (_target!.isHuman && _target.Object.Get<PlayerNet>() is { HoldsSuppressor: true }) spread *= 1.25f;
        if (_prone.Live() is { HasSettled: true }) spread *= LyingDown.AimScale;
        if (fire == EnemyFire.AimedShots) spread *= 1.06f;
        if (fire == EnemyFire.Rotary && distance > HeavyLongRange) spread /= HeavyLongRangeAccuracy;
        return spread;
    }

    private float AgentSpeedSquared => Walk.Velocity.LengthSquared();

    private void BurstFire(EnemyArchetype type, float delta, float distance)
    {
        var standing = AgentSpeedSquared <= 0.5f;
        if (!standing && !type.fireWhileMoving) return;
        if (_burstPause > 0f)
        {
            _burstPause -= delta;
            return;
        }

        if (_shotsInBurst < 1)
        {
            _shotsInBurst = Dice.Rules.Range(type.burstMin, type.burstMax + 1);
            _burstShot = 0;
        }

        if (!TryShoot(distance, !standing, _burstShot)) return;
        _burstShot++;
        if (--_shotsInBurst < 1) _burstPause = Dice.Rules.Range(type.burstPauseMin, type.burstPauseMax) * PauseScale;
    }

    private void MarksmanFire(EnemyArchetype type, float delta, float distance)
    {
        if (AgentSpeedSquared > 0.3f)
        {
            Telegraph(0);
            _telegraphTimer = 0f;
            return;
        }

        if (_burstPause > 0f)
        {
            _burstPause -= delta;
            // Disturbed while he aims, he still follows the target.
            if (LaserOn) PointLaser();
            return;
        }

        Telegraph(TeleLaser);
        _telegraphTimer += delta;
        PointLaser();
        if (_telegraphTimer < MarksmanWindup * (1f + 0.5f * Suppression)) return;
        _telegraphTimer = 0f;
        TryShoot(distance, moving: false, 0);
        _burstPause = Dice.Rules.Range(type.burstPauseMin, type.burstPauseMax) * PauseScale * 1.1f;
        Telegraph(0);
    }

    private void PointLaser()
    {
        if (Clock.Time >= _nextLaserAimCheck)
        {
            _nextLaserAimCheck = Clock.Time + 0.2f;
            _laserAtHead = !Combatant.CanSee(EyePoint, _target!.ChestPoint) && Combatant.CanSee(EyePoint, _target.HeadPoint);
        }

        ShowAim(_laserAtHead ? _target!.HeadPoint : _target!.ChestPoint);
    }

    private void HeavyFire(float delta, float distance, float blocked)
    {
        if (blocked > HeavyReSpinAfter)
        {
            if (_heavyCycle < 0f) _heavyCycle = -HeavySpin;
            else if (_heavyCycle < HeavyFireTime) _heavyCycle = HeavyFireTime;
        }

        _heavyCycle += delta;
        if (_heavyCycle < 0f) Telegraph(TeleSpin);
        else if (_heavyCycle < HeavyFireTime)
        {
            Telegraph(TeleHeavyFire);
            TryShoot(distance, AgentSpeedSquared > 0.3f, 0);
        }
        else if (_heavyCycle > HeavyFireTime + HeavyCool)
        {
            Telegraph(TeleSpin);
            _heavyCycle = -HeavySpin;
        }
        else Telegraph(TeleVent);
    }

    internal void StopRanged(float delta)
    {
        _telegraphTimer = 0f;
        _shotsInBurst = 0;
        _rangedBlocked += delta;
        if (_burstPause > 0f) _burstPause -= delta;
        if (Archetype?.fire != EnemyFire.Rotary || _heavyCycle < HeavyFireTime)
        {
            Telegraph(0);
            return;
        }

        _heavyCycle += delta;
        var cooled = _heavyCycle > HeavyFireTime + HeavyCool;
        if (cooled) _heavyCycle = -HeavySpin;
        Telegraph(cooled ? (byte)0 : TeleVent);
    }
}
