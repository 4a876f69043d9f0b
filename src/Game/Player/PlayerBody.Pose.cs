namespace Quellor;

// One frame of a partner's body: the legs move, the chest and the gun aim, the hands follow the gun.
public sealed partial class PlayerBody
{
    /// <summary>The back takes this share of a look up or down, the gun the rest; beyond this many degrees neither follows.</summary>
    private const float BackShare = 0.35f, MostPitch = 60f;

    /// <summary>Metres that the hips and degrees that the back go to the side, so that the head is where its owner looks from.</summary>
    private const float LeanHips = 0.1f, LeanBack = 24f;

    /// <summary>0 aims, 1 carries the gun across the chest.</summary>
    private float _carry;

    private float _lean;

    private bool _wasDown, _wasReloading, _wasReviving, _magazineDropped;

    private void Pose(in State now, float delta)
    {
        var (puppet, loco, gun) = (_puppet!, _loco!, _gunPivot!);
        ShowDowned(now.Downed);
        ShowReviving(now.Is(PlayerNet.StanceReviving) && !now.Downed);
        ShowReload(now);
        puppet.BeginFrame();
        _carry = Maths.MoveTowards(_carry, now.Is(PlayerNet.StanceSprint) ? 1f : 0f, 5f * delta);
        var pitch = now.Downed ? 0f : Math.Clamp(now.Pitch, -MostPitch, MostPitch);
        _lean = Maths.MoveTowards(_lean, now.Lean, 8f * delta);
        _pelvis!.LocalPosition = new Vector3(LeanHips * _lean, HipsHeight + loco.HipDrop + puppet.AnimHipsDy, 0f);
        _torso!.LocalRotation = Look.Euler(BackShare * pitch, 0f, -LeanBack * _lean);
        gun.LocalRotation = Quaternion.Slerp(Look.Euler((1f - BackShare) * pitch, 0f), _isPistol ? GunHold.PistolLow : GunHold.Carry, _carry);

        var prone = now.Is(PlayerNet.StanceProne);
        loco.Tick(delta, _velocity, new LocomotionDriver.Intent
        {
            crouch = now.Is(PlayerNet.StanceCrouch) && !prone, prone = prone, aim = 1f - _carry, allowSprint = now.Is(PlayerNet.StanceSprint),
        });
        puppet.PlaceGun(_gunFit + (GunHold.CarryDrop + _gunFitCarry) * _carry, 1f);
        var aim = Vector3.Transform(Transform.Forward, Look.Around(Transform.Right, pitch));
        if (_isPistol && _gun is not null) puppet.PlacePistol(_gun.gripR, aim, 1f - _carry, 1f);

        var frame = new HumanoidPuppet.Frame { twist = -loco.Lag, lean = loco.Lean, stanceWidth = loco.stance, footIK = now.Downed ? 0f : loco.Footing };
        if (!now.Downed && !_wasReviving) HoldGun(ref frame, aim);
        puppet.ApplyAnimated(frame);
    }

    private void HoldGun(ref HumanoidPuppet.Frame frame, Vector3 aim)
    {
        (frame.aimDir, frame.headW) = (aim, 0.6f);
        if (_gun is not { } gun) return;
        GunHold.Close(ref frame, _gunPivot!, _isPistol);
        frame.rightHand = GunHold.RightWrist(gun);
        frame.leftHand = GunHold.LeftWrist(gun, _puppet!);
        if (_loco!.Reload01 is not (>= 0f and var part)) return;
        if (part >= LocomotionDriver.MagazineOut && !_magazineDropped)
        {
            _magazineDropped = true;
            MagDrops.Drop(gun.magazine, Vector3.Zero);
        }

        var pouch = Vector3.Lerp(_pelvis!.TransformPoint(new Vector3(-0.16f, 0.04f, 0.13f)), Transform.TransformPoint(new Vector3(-0.18f, 0.12f, -0.1f)), _loco.ProneWeight);
        frame.leftHand = LocomotionDriver.ReloadHand(part, frame.leftHand.Value, GunHold.Magazine(gun), pouch, gun.root.Up);
        frame.palmL = Vector3.Zero;
    }

    private void ShowDowned(bool down)
    {
        if (_wasDown == down) return;
        _wasDown = down;
        if (down) _loco!.PlayDownedLoop(0f, 0.25f);
        else _loco!.PlayDownedGetUp(0f);
        _gunPivot!.Object.SetActive(!down);
    }

    /// <summary>Kneels beside a wounded one, with both hands free.</summary>
    private void ShowReviving(bool revives)
    {
        if (_wasReviving == revives) return;
        _wasReviving = revives;
        if (revives) _loco!.PlayRevive(0f);
        else _loco!.StopBaseHold(0.25f);
        _gunPivot!.Object.SetActive(!revives);
    }

    private void ShowReload(in State now)
    {
        var reloads = now.Is(PlayerNet.StanceReload);
        if (!reloads) _magazineDropped = false;
        if (reloads && !_wasReloading) _loco!.PlayReload(Ballistics.WeaponByIndex(now.Weapon)?.reloadTime ?? 2.2f);
        else if (!reloads && _wasReloading) _loco!.StopReload();
        _wasReloading = reloads;
    }

    private void Flinch(DamageInfo hit)
    {
        if (_loco is null || hit.kind == DamageKind.Fall || hit.amount <= 0f || _health.Live() is not { IsDowned: false, IsDead: false } health) return;
        var travel = hit.direction.LengthSquared() > 0.01f ? hit.direction : (hit.point - hit.origin).Direction();
        if (travel == Vector3.Zero) return;
        var local = Transform.InverseTransformDirection(travel);
        var big = hit.kind switch { DamageKind.Explosion => hit.amount >= 20f, DamageKind.Melee => true, _ => hit.amount >= 0.34f * health.max };
        var near = hit.origin == default ? float.MaxValue : Vector3.Distance(hit.origin, Transform.Position);
        var severity = Maths.Clamp01(hit.amount / Math.Max(health.max, 1f) / 0.4f);
        if (AnimHookup.ShouldStagger(hit.kind == DamageKind.Explosion && big, hit.kind == DamageKind.Bullet, big, near, heavy: false, _loco.Speed) && _loco.PlayStagger()) return;
        if (big) _loco.PlayHitReaction(local, 0.55f + 0.45f * severity);
        else if (AnimHookup.SmallFlinch(hit.kind == DamageKind.Bullet, big, hit.headshot, legHit: false, chip: false)) _loco.PlayHitReaction(local, AnimHookup.FlinchWeight(severity), big: false);
    }
}
