namespace Quellor;

// How the gun is held, and how the dressed model follows the pivots.
public sealed partial class EnemyBody
{
    private void ResetGun() { }

    /// <summary>Whether the gun is up: while it aims, fires or moves sideways, and for a moment after.</summary>
    private bool UpdateEngaged(float pitch) => false;

    /// <summary>Turns the gun pivot towards the low ready or the carry at a run.</summary>
    private void PoseCarry(bool engaged, float pitch, float delta) { }

    /// <summary>Asks the clips for what the body does, then puts hands, knees, feet and head where the pivots want them.</summary>
    private void PosePuppet(in BodyPose pose, float delta) { }
}
