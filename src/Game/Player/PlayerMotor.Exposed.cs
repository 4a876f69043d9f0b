namespace Quellor;

// The capsule that walks stays upright when the player leans, and rests while he climbs. What enemies see of him then can be hit all the same.
public sealed partial class PlayerMotor
{
    /// <summary>Metres around the line from the hips to the eyes, or from the shins while he climbs.</summary>
    private const float ExposedRadius = 0.17f;

    /// <summary>Shares of the height of his eyes.</summary>
    private const float HipsAt = 0.55f, ShinsAt = 0.2f;

    private CapsuleCollider? _exposed;

    private void ExposeBody()
    {
        if (Lean == 0f && !IsMantling)
        {
            if (_exposed.Exists()) _exposed.Enabled = false;
            return;
        }

        if (!cameraPivot.Exists()) return;
        if (!_exposed.Exists()) _exposed = new SceneObject("ExposedHit", Transform) { Layer = Object.Layer }.Add<CapsuleCollider>(static body => (body.Radius, body.LetsWalkersThrough) = (ExposedRadius, true));
        var head = new Vector3(LeanOffset, cameraPivot.LocalPosition.Y, 0f);
        var low = new Vector3(0f, head.Y * (IsMantling ? ShinsAt : HipsAt), 0f);
        _exposed.Transform.LocalPosition = (low + head) * 0.5f;
        _exposed.Transform.LocalRotation = Look.FromTo(Vector3.UnitY, head - low);
        _exposed.Height = Vector3.Distance(low, head) + 2f * ExposedRadius;
        _exposed.Enabled = true;
    }
}
