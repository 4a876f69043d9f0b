namespace Quellor;

// Poses over the walk: blinded, ducking, diving, a hand on a hurt arm.
public sealed partial class SoldierBody
{
    /// <summary>Shares of the poses, 0 to 1.</summary>
    private float _flashW, _duckW, _divePose;

    private float _flashStart, _diveStart;
    private bool _wasFlashed, _wasDiving;

    /// <summary>A dive has laid the whole body down.</summary>
    private bool _rootDived;

    private void ResetPoses()
    {
        (_flashW, _duckW, _divePose) = (0f, 0f, 0f);
        (_wasFlashed, _wasDiving, _rootDived) = (false, false, false);
        (_wasWindingUp, _drawn, _thrust) = (false, 0f, 0f);
        ResetWounded();
    }

    /// <summary>Degrees by which the head turns.</summary>
    private Vector3 UpdateReactionPoses(float delta, ref Vector3? leftHand, out float kneeBend)
    {
        kneeBend = 0f;
        var headTurn = Vector3.Zero;
        var size = _body.Root.LocalScale.Y;
        HoldWound(ref leftHand);
        Blinded(delta, size, ref leftHand, ref kneeBend, ref headTurn);
        Duck(delta, ref kneeBend, ref headTurn);
        Dive(delta, size, ref kneeBend, ref headTurn);
        return headTurn;
    }

    /// <summary>A shot into the left arm: it goes to the hip for a moment.</summary>
    private void HoldWound(ref Vector3? leftHand)
    {
        var hurt = Maths.SmoothStep(0f, 1f, _armHit.x.Y);
        if (hurt <= 0f || leftHand is not null) return;
        var wound = _body.Hips.TransformPoint(new Vector3(-0.24f, -0.06f, 0.06f));
        Reach(ref leftHand, wound, hurt);
    }

    /// <summary>The left hand goes there from the gun, even if that is put away, or from where else it is wanted.</summary>
    private void Reach(ref Vector3? leftHand, Vector3 place, float part) =>
        leftHand = Vector3.Lerp(leftHand ?? LeftAtGun ?? place, place, part);

    /// <summary>Bent back and swaying, the gun down, a hand over the eyes.</summary>
    private void Blinded(float delta, float size, ref Vector3? leftHand, ref float kneeBend, ref Vector3 headTurn)
    {
        var flashed = Preview?.blinded ?? Mind.Live() is { IsFlashed: true };
        if (flashed && !_wasFlashed) _flashStart = Clock.Time;
        _wasFlashed = flashed;
        _flashW = Maths.MoveTowards(_flashW, flashed ? 1f : 0f, (flashed ? 8f : 2.5f) * delta);
        if (_flashW <= 0.001f) return;
        var part = Maths.SmoothStep(0f, 1f, _flashW);
        var sway = 5f * part * MathF.Sin(6.5f * (Clock.Time - _flashStart));
        _body.Hips.LocalPosition -= Vector3.UnitY * (0.07f * part);
        _body.Torso.LocalRotation *= Look.Euler(-10f * part, 14f * part + 0.5f * sway, sway);
        _body.GunPivot.LocalRotation = Quaternion.Slerp(_body.GunPivot.LocalRotation, Look.Euler(50f, 0f), part);
        if (part > 0.3f && _body.Puppet.Bone(HumanBone.Head) is { } head)
            Reach(ref leftHand, head.Position + (Transform.Forward * 0.19f - Transform.Right * 0.09f - Transform.Up * 0.01f) * size, Maths.SmoothStep(0f, 1f, (part - 0.3f) / 0.6f));
        kneeBend += 25f * part;
        headTurn += new Vector3(24f * part, -16f * part, 0f);
    }

    private void Duck(float delta, ref float kneeBend, ref Vector3 headTurn)
    {
        var ducks = Mind.Live() is { IsDucking: true };
        _duckW = Maths.MoveTowards(_duckW, ducks ? 1f : 0f, (ducks ? 12f : 3f) * delta);
        if (_duckW <= 0.001f) return;
        var part = Maths.SmoothStep(0f, 1f, _duckW);
        _body.Hips.LocalPosition -= Vector3.UnitY * (0.04f * part);
        _body.Torso.LocalRotation *= Look.Euler(12f * part, 0f);
        _body.GunPivot.LocalRotation *= Look.Euler(-10f * part, 0f);
        kneeBend += 55f * part;
        headTurn.X += 16f * part;
    }

    /// <summary>Away from a grenade: a leap, then flat on the belly.</summary>
    private void Dive(float delta, float size, ref float kneeBend, ref Vector3 headTurn)
    {
        var dives = Preview?.dive ?? Mind.Live() is { IsDiving: true };
        if (dives && !_wasDiving) _diveStart = Clock.Time;
        _wasDiving = dives;
        var hop = 0f;
        if (dives)
        {
            var time = Clock.Time - _diveStart;
            _divePose = Math.Max(_divePose, Maths.SmoothStep(0f, 1f, (time - 0.05f) / 0.32f));
            if (time is > 0.1f and < 0.5f) hop = 0.35f * MathF.Sin((time - 0.1f) / 0.4f * MathF.PI);
        }
        else _divePose = Maths.MoveTowards(_divePose, 0f, 2f * delta);

        if (_divePose <= 0.001f)
        {
            if (_rootDived && !_rootPosed) _body.Root.SetLocalPose(Vector3.Zero, Quaternion.Identity);
            _rootDived = false;
            return;
        }

        // Whoever is wounded there comes onto his back from where he lies.
        var left = 1f - _woundPoseW;
        var part = _divePose * left;
        // He gets up by way of a crouch.
        var crouch = dives ? 0f : 4f * part * (1f - _divePose);
        _rootDived = true;
        var root = _body.Root;
        root.SetLocalPose(Vector3.Lerp(root.LocalPosition, Vector3.UnitY * (size * (hop + 0.06f * _divePose)), left), Quaternion.Slerp(root.LocalRotation, Look.Euler(84f * _divePose, 0f), left));
        _body.Hips.LocalPosition = Vector3.Lerp(_body.Hips.LocalPosition, new Vector3(0f, ArmedBody.HipsHeight, 0f), part) - Vector3.UnitY * (0.3f * crouch);
        TurnTo(_body.LegL, Look.Euler(-12f - 90f * crouch, 0f, -6f), part);
        TurnTo(_body.LegR, Look.Euler(-4f - 60f * crouch, 0f, 6f), part);
        TurnTo(_body.Torso, Look.Euler(-8f, 0f), part);
        TurnTo(_body.GunPivot, Look.Euler(-95f, 0f), part);
        kneeBend += 20f * part + 100f * crouch;
        headTurn.X -= 35f * part;
    }

    private static void TurnTo(Transform pivot, Quaternion turn, float part) => pivot.LocalRotation = Quaternion.Slerp(pivot.LocalRotation, turn, part);
}
