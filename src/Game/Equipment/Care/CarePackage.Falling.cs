namespace Quellor;

// How it comes down, and how it lies there.
public sealed partial class CarePackage
{
    private void Build()
    {
        _crate = new SceneObject("Crate", Transform);
        SupportArt.Visual(SupportArt.Crate, _crate.Transform);
        _chute = SupportArt.Visual(SupportArt.Parachute, _crate.Transform);
        _plane = SupportArt.Visual(SupportArt.DropPlane, Transform);
        _strobe = new SceneObject("Strobe", _crate.Transform).Add<Light>(light => (light.Color, light.Range, light.Intensity) = (MarkerColor, 6f, 0f));
        _strobe.Transform.LocalPosition = new Vector3(0.42f, 0.95f, 0.2f);
    }

    private float LiftTo(float since) => AirSpace.Lift(part => (Flight(part * since).Place, part * part));

    private void Pose()
    {
        var since = _age - PlaneOver;
        if (_plane.Exists())
        {
            _plane.SetActive(_age < PlaneGone);
            var (at, rises) = Flight(since);
            _plane.Transform.SetPose(at, Look.Along(_heading + Vector3.UnitY * rises) * Look.Euler(0f, 0f, 2f * MathF.Sin(0.7f * _age)));
        }

        if (Landed) return;
        if (_age >= LandsAfter)
        {
            TouchDown();
            return;
        }

        _crate!.SetActive(since >= 0f);
        if (since < 0f) return;
        const float drop = 0.5f * 9.81f;
        var hangs = since - FreeFall;
        var height = hangs < 0f ? CareDropSpot.DropHeight - drop * since * since : (CareDropSpot.DropHeight - drop * FreeFall * FreeFall) * (1f - Maths.Clamp01(hangs / (LandsAfter - PlaneOver - FreeFall)));
        // It comes to the ground as it will lie there.
        var sway = Maths.Clamp01(height / SwaysFrom);
        _crate.Transform.SetLocalPose(
            new Vector3(0.25f * sway * MathF.Sin(1.3f * since), height, -CareDropSpot.Drift * (1f - Maths.Clamp01(since / (LandsAfter - PlaneOver)))),
            Look.Euler(6f * sway * MathF.Sin(1.7f * since), LiesTurned + Turns * (since - (LandsAfter - PlaneOver)), 5f * sway * MathF.Cos(1.4f * since)));
        OpenChute(hangs / OpensIn);
    }

    /// <summary>Where the plane is, and how steeply it rises: it comes and leaves over the slopes around a map.</summary>
    /// <param name="since">Seconds since it was over the place.</param>
    private (Vector3 Place, float Rises) Flight(float since)
    {
        var (lift, all) = since < 0f ? (_liftIn, -PlaneOver) : (_liftOut, PlaneGone - PlaneOver);
        var part = since / all;
        return (Transform.Position + Vector3.UnitY * (CareDropSpot.PlaneHeight + lift * part * part) + _heading * (since * PlaneSpeed), 2f * lift * part / (all * PlaneSpeed));
    }

    /// <param name="part">0 while it is packed, 1 when it is full of air.</param>
    private void OpenChute(float part)
    {
        if (!_chute.Exists()) return;
        _chute.SetActive(part >= 0f);
        var open = Maths.Clamp01(part);
        ScaleChute(new Vector3(0.2f + 0.8f * open, 0.4f + 0.6f * open, 0.2f + 0.8f * open), 0f);
    }

    /// <summary>Its lines always end at the ring over the crate.</summary>
    /// <param name="lean">Degrees to the side.</param>
    private void ScaleChute(Vector3 scale, float lean)
    {
        var turn = Look.Euler(0f, 0f, lean);
        _chute!.Transform.LocalScale = scale;
        _chute.Transform.SetLocalPose(Ring - Vector3.Transform(Ring * scale, turn), turn);
    }

    private void TouchDown()
    {
        _landedAt = Clock.Time - (_age - LandsAfter);
        _box.Enabled = true;
        _crate!.SetActive(true);
        _crate.Transform.SetLocalPose(Vector3.Zero, Look.Yaw(LiesTurned));
        _chuteLeans = RoomBeside(1f) >= RoomBeside(-1f) ? -ChuteLeans : ChuteLeans;
        if (_age > LandsAfter + 1f) return;
        var at = Transform.Position;
        if (!AudioPlayer.Cue3D("Impacts/thud__crate", Sfx.Land, at, 0.9f, 0.5f, 45f)) AudioPlayer.Play3D(Sfx.BodyFall, at, 1f, 0.55f, 45f);
        Fx.Impact(at + Vector3.UnitY * 0.05f, Vector3.UnitY, SurfaceType.Concrete, decal: false, -Vector3.UnitY, 2.5f, silent: true);
        CamShake.At(at, 0.2f, 12f);
    }

    /// <summary>Metres to the next wall on one side, as far as the chute reaches there.</summary>
    /// <param name="side">1 on its right, -1 on its left.</param>
    private float RoomBeside(float side) =>
        Physics.SphereCast(Transform.Position + Vector3.UnitY, ChuteHalf, _crate!.Transform.Right * side, ChuteReach, Combatant.EnvMask, out var wall) ? wall.Distance : ChuteReach;

    /// <summary>The chute sinks beside it, where there is room, and a light says where it lies.</summary>
    private void Rest()
    {
        if (!Opened) _strobe.Intensity = Maths.Repeat(Clock.Time, 1.1f) < 0.12f ? 5f : 0.25f;
        if (!_chute.Exists() || !_chute.ActiveSelf) return;
        var sunk = Maths.Clamp01((Clock.Time - _landedAt!.Value) / Deflates);
        _chute.SetActive(true);
        // It leans over while its air goes out, then lies flat on the ground.
        var fall = sunk * sunk * (3f - 2f * sunk);
        ScaleChute(new Vector3(Maths.Lerp(1f, 0.07f, fall), Maths.Lerp(1f, 0.45f, fall), Maths.Lerp(1f, 0.6f, fall)), _chuteLeans * fall);
    }
}
