namespace Quellor;

// Poses over the walk: wounded on the ground, blinded, ducking, diving, a hand on a hurt arm; and the ring that warns of a blow.
public sealed partial class EnemyBody
{
    /// <summary>0 on its feet, 1 on its back.</summary>
    private float _woundBlend;

    private void ResetPoses()
    {
        if (_woundBlend > 0f) _woundBlend = 0f;
    }

    private void UpdateWoundedPose(float delta, ref Vector3? leftHand) { }

    /// <summary>Degrees by which the head turns.</summary>
    private Vector3 UpdateReactionPoses(float delta, ref Vector3? leftHand, out float kneeBend)
    {
        kneeBend = 0f;
        return Vector3.Zero;
    }

    private void UpdateMeleeTelegraph() { }
}
