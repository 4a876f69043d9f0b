namespace Quellor;

// One frame of a body: how it moves, then its poses one over the other.
public sealed partial class EnemyBody
{
    private static readonly int VelX = Animator.Hash("VelX");
    private static readonly int VelZ = Animator.Hash("VelZ");
    private static readonly int Aim = Animator.Hash("Aim");

    private Vector3 _lastPos;

    /// <summary>Metres a second over the ground.</summary>
    private float _speedSmoothed;

    private Vector3 _velSmoothed;

    /// <summary>The share of a limp that shows, and the leg that hurts: -1 left, 1 right.</summary>
    private float _limpW, _limpSide = 1f;

    /// <summary>The gun's jump after a shot, 1 to 0.</summary>
    private float _kick;

    /// <summary>0 standing, 1 on a knee, as far as the body poses that itself.</summary>
    private float _kneelBlend;

    private void ResetStep()
    {
        (_limpW, _kick, _kneelBlend, _speedSmoothed) = (0f, 0f, 0f, 0f);
        _velSmoothed = Vector3.Zero;
    }

    private void Step(float delta)
    {
        if (!_root.Exists()) return;
        Measure(delta);
        if (_deathT >= 0f)
        {
            StepDeath(delta);
            return;
        }

        if (delta <= 0f) return;
        if (Preview is { } signals) _limpSide = signals.limpSide < 0f ? -1f : 1f;
        var limping = Preview?.limp ?? _ai.Live()?.IsLimping == true;
        _limpW = Maths.MoveTowards(_limpW, limping ? Math.Abs(_limpSide) : 0f, (limping ? 5f : 1.2f) * delta);
        _kick = Maths.MoveTowards(_kick, 0f, 8f * delta);
        var pitch = Preview is { } shown ? shown.aimPitch : Math.Clamp(_ai.Live()?.AimPitch ?? 0f, -45f, 45f);
        var engaged = UpdateEngaged(pitch);
        PoseCarry(engaged, pitch, delta);
        Vector3? leftHand = null;
        UpdateWoundedPose(delta, ref leftHand);
        var headTurn = UpdateReactionPoses(delta, ref leftHand, out var kneeBend);
        UpdateMeleeTelegraph();
        PosePuppet(new BodyPose(pitch, engaged, leftHand, headTurn, kneeBend), delta);

        if (!_animator.Exists()) return;
        var way = Transform.InverseTransformDirection(_velSmoothed);
        _animator.Set(VelX, way.X);
        _animator.Set(VelZ, way.Z);
        _animator.Set(Aim, _ai.Live()?.Target.Exists() == true || _speedSmoothed < 2.5f ? 1f : 0f, 0.15f, delta);
    }

    private void Measure(float delta)
    {
        var position = Transform.Position;
        var moved = position - _lastPos;
        _lastPos = position;
        if (delta <= 0f) return;
        var share = Maths.Approach(13f, delta);
        _speedSmoothed += (moved.Flat().Length() / delta - _speedSmoothed) * share;
        if (_deathT < 0f) _velSmoothed += (moved / delta - _velSmoothed) * share;
    }

    /// <summary>What the poses of this frame have come to, for the model that follows them.</summary>
    /// <param name="Pitch">Degrees that the gun points down.</param>
    /// <param name="Engaged">The gun is up.</param>
    /// <param name="LeftHand">Where the left hand is wanted, if not on the gun.</param>
    /// <param name="HeadTurn">Degrees about the three axes.</param>
    /// <param name="KneeBend">Degrees by which both knees bend further.</param>
    private readonly record struct BodyPose(float Pitch, bool Engaged, Vector3? LeftHand, Vector3 HeadTurn, float KneeBend);
}
