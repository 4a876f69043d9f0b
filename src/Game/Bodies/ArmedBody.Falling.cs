namespace Quellor;

// From a fighter to a body on the ground.
public sealed partial class ArmedBody
{
    /// <summary>
    /// Goes limp and drops the gun. The model belongs to the ragdoll from then on, and outlives its owner. Null while too many others fall.
    /// </summary>
    /// <param name="headTurn">What the last pose has added to the head; else the neck would stay bent as the last hit left it.</param>
    /// <param name="weight">1 for a person of 67 kg.</param>
    /// <param name="gunMass">Kilograms.</param>
    /// <param name="priority">It has to be shown, whoever else is falling.</param>
    public Ragdoll? Fall(Vector3 headTurn, float weight = 1f, float gunMass = 3.5f, bool priority = false)
    {
        if (Puppet.anim.Live()?.Skeleton.Live() is not { } body) return null;
        Puppet.AddHeadRotation(-headTurn);
        var fallen = Ragdoll.Create(body, new Ragdoll.Setup(Root, Velocity, weight, 0.6f * Root.Scale.Y), priority);
        if (fallen is null) return null;
        if (InHands is { } gun && GunArt.LocalBounds(gun.root) is { IsEmpty: false } size) fallen.AddProp(gun.root, size, gunMass);
        Gun = null;
        return fallen;
    }

    /// <summary>Middle of an upright chest.</summary>
    public Vector3 ChestPoint => _owner.Position + Vector3.UnitY * (1.3f * Root.Scale.Y);
}
