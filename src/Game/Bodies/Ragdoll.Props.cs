namespace Quellor;

// What the fallen carried falls with them, and goes with them.
public sealed partial class Ragdoll
{
    /// <summary>Has a thing tumble beside the body until it lies flat.</summary>
    /// <param name="bounds">Its box, in its own space.</param>
    public void AddProp(Transform? thing, Bounds bounds, float mass)
    {
        if (Frozen || _limbs is not { } limbs || !thing.Exists()) return;
        thing.SetParent(Transform);
        thing.Object.Layer = GameLayers.Corpse;
        var box = thing.Object.Add<BoxCollider>(made => (made.Center, made.Size) = (bounds.Center, Vector3.Max(bounds.Size, new Vector3(0.03f))));
        foreach (var limb in limbs.Colliders) Physics.IgnorePair(limb, box);
        foreach (var other in _props)
            if (other.Box.Exists()) Physics.IgnorePair(other.Box, box);
        var body = thing.Object.Add<RigidBody>(made =>
        {
            (made.Mass, made.Drag, made.SpinDrag, made.Friction) = (mass, 0.05f, 1f, 0.8f);
            made.Continuous = true;
        });
        var prop = new CorpseProp(_anchor, body, box);
        _props.Add(prop);
        prop.Throw(limbs, Limb(RagdollPart.Chest)?.Velocity ?? Vector3.Zero);
    }
}
