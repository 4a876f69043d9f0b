namespace Quellor;

// How the gun is carried: up while there is something to shoot at, low while not, across the chest at a run.
public sealed partial class SoldierBody
{
    private const float EngagedFor = 1.5f;

    /// <summary>Metres a second from which a rifle is carried across the chest.</summary>
    private const float CarryFrom = 3.9f;

    /// <summary>Going aside or backwards, as one does who watches an enemy.</summary>
    private const float SidestepSpeed = 0.8f, SidestepAngle = 50f;

    private const float CoverCheckEvery = 0.3f;

    private float _engagedUntil;
    private float _coverCheckAt;
    private bool _nearLowCover;

    /// <summary>Shares of the carry at a run, of the low ready, and of a pistol held before the eyes.</summary>
    private float _carryW, _readyW, _pistolUpW;

    /// <summary>Metres by which somebody on his belly stretches the gun out before him.</summary>
    private static readonly Vector3 BeforeTheHead = new(0f, 0.22f, -0.22f);

    private bool HoldsPistolNow => _isPistol && !_sidearmShown;

    public override (Vector3 Place, Quaternion Turn)? HideHeldGun()
    {
        if (_primary is not { } gun || !gun.root.Exists() || !gun.root.Object.ActiveSelf) return null;
        gun.root.Object.SetActive(false);
        return (gun.root.Position, gun.root.Rotation);
    }

    private void ResetGun() => (_engagedUntil, _coverCheckAt, _carryW, _readyW, _pistolUpW) = (0f, 0f, 0f, 0f, 0f);

    /// <summary>Whether the gun is up: while it aims, fires or moves sideways, and for a moment after.</summary>
    private bool UpdateEngaged(float pitch)
    {
        LookForCover();
        if (Preview is { } shown) return shown.engaged;
        var busy = Mind.Live() is { LaserOn: true } or { SpinningUp: true } or { HeavyFiring: true } or { MeleeWindingUp: true } or { SpecialWindingUp: true };
        var way = _body.Velocity.Flat();
        var aside = way.LengthSquared() > SidestepSpeed * SidestepSpeed && Look.Angle(way, Transform.Forward) > SidestepAngle;
        if (busy || aside || Math.Abs(pitch) > 0.05f || Recoil > 0.01f) _engagedUntil = Clock.Time + EngagedFor;
        return Clock.Time < _engagedUntil;
    }

    private void LookForCover()
    {
        if (Clock.Time < _coverCheckAt && Preview is null) return;
        _coverCheckAt = Clock.Time + CoverCheckEvery;
        _nearLowCover = false;
        if (_isHeavy || _isBastion || _role == EnemyRole.Rusher) return;
        var at = Transform.Position;
        foreach (var cover in CoverPoint.All)
        {
            if (!cover.low) continue;
            var way = cover.Transform.Position - at;
            if (way.Flat().LengthSquared() >= 1.7f || Math.Abs(way.Y) >= 1f || !cover.IsForCrouching) continue;
            _nearLowCover = true;
            return;
        }
    }

    private void PoseCarry(bool engaged, float delta)
    {
        // One hand alone doesn't hold a rifle up while the other throws.
        var throws = _body.Legs is { UpperIsReload: false, UpperWeight: > 0f };
        var free = !_firesFromHip && !_isBastion && (!engaged || throws);
        _carryW = Maths.MoveTowards(_carryW, free && _body.Legs.Speed > CarryFrom ? 1f : 0f, 4f * delta);
        _readyW = Maths.MoveTowards(_readyW, free ? 1f : 0f, 3f * delta);
        _pistolUpW = Maths.MoveTowards(_pistolUpW, engaged && _isPistol ? 1f : 0f, 5f * delta);
        var pivot = _body.GunPivot;
        var low = Quaternion.Slerp(pivot.LocalRotation, _isPistol ? GunHold.PistolLow : GunHold.Ready, _readyW);
        pivot.LocalRotation = Quaternion.Slerp(low, _isPistol ? GunHold.PistolLow : GunHold.Carry, _carryW);
    }

    /// <summary>Metres by which the gun is moved from its pivot's usual place, as that sees it.</summary>
    private Vector3 GunExtra()
    {
        if (_isBastion) return new Vector3(0.08f, 0f, 0.1f) + _postureGun;
        if (HoldsPistolNow) return Vector3.Zero;
        var (run, low) = (_carryW, _readyW * (1f - _carryW));
        return _body.GunOffset(Math.Max(run, _flashW)) + new Vector3(0.04f, -0.18f, 0.05f) * low + _postureGun + WoundPistolReach() + BlowReach + BeforeTheHead * _divePose;
    }
}
