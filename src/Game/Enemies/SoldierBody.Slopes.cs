namespace Quellor;

// Whoever lies does so along the ground: on a slope or a stair as on the level.
public sealed partial class SoldierBody
{
    private const float SlopeCheckEvery = 0.2f, Steepest = 35f, SlopeFollow = 8f;

    /// <summary>Metres to either side of his place at which the ground is felt, and how far up and down it is looked for.</summary>
    private const float FeltAhead = 0.7f, FeltAside = 0.25f, FeltAbove = 0.8f, FeltBelow = 0.8f;

    private float _slopeCheckAt;

    /// <summary>Degrees that the ground goes down ahead of him, and to his left: as it is, and as he lies.</summary>
    private Vector2 _slope, _lean;

    private bool _rootLeans;

    /// <summary>Which way the ground faces on which he lies.</summary>
    private Vector3 GroundUp => Vector3.Transform(Vector3.UnitY, Transform.Rotation * Look.Euler(_lean.X, 0f, _lean.Y));

    private void ResetSlope() => (_slopeCheckAt, _slope, _lean, _rootLeans) = (0f, Vector2.Zero, Vector2.Zero, false);

    /// <summary>After the poses that lay him down.</summary>
    private void LieAlongGround(float delta)
    {
        var lies = Math.Max(Math.Max(_woundPoseW, _divePose), _body.Legs.ProneWeight);
        if (lies <= 0f)
        {
            if (_rootLeans) _body.Root.SetLocalPose(Vector3.Zero, Quaternion.Identity);
            ResetSlope();
            return;
        }

        if (Clock.Time >= _slopeCheckAt)
        {
            _slopeCheckAt = Clock.Time + SlopeCheckEvery;
            _slope = new Vector2(Falls(Transform.Forward, FeltAhead), Falls(-Transform.Right, FeltAside));
        }

        _lean += (_slope * lies - _lean) * Maths.Approach(SlopeFollow, delta);
        var turn = Look.Euler(_lean.X, 0f, _lean.Y);
        // Wounds and dives pose the whole body anew in each frame, and lying down doesn't.
        var (place, pose) = _rootPosed || _rootDived ? (_body.Root.LocalPosition, _body.Root.LocalRotation) : (Vector3.Zero, Quaternion.Identity);
        _body.Root.SetLocalPose(Vector3.Transform(place, turn), turn * pose);
        _rootLeans = true;
    }

    /// <summary>Degrees by which the ground falls along a way; level where there is none.</summary>
    private float Falls(Vector3 way, float reach)
    {
        var at = Transform.Position;
        return Physics.Ray(at + way * reach + Vector3.UnitY * FeltAbove, -Vector3.UnitY, FeltAbove + FeltBelow, Combatant.EnvMask, out var ahead)
            && Physics.Ray(at - way * reach + Vector3.UnitY * FeltAbove, -Vector3.UnitY, FeltAbove + FeltBelow, Combatant.EnvMask, out var behind)
            ? Math.Clamp(MathF.Atan2(behind.Point.Y - ahead.Point.Y, 2f * reach) * Maths.RadiansToDegrees, -Steepest, Steepest) : 0f;
    }
}
