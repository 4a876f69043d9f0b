namespace Quellor;

/// <summary>
/// Something that only some bodies carry: a shield, a second weapon, a tool. It is a component beside the <see cref="PlayerBody"/>, which asks
/// it in this order each frame, and shows what the minds tell all peers.
/// </summary>
public abstract class BodyProp : Component
{
    /// <summary>A weapon that the hands hold instead of their gun.</summary>
    public virtual GunArt? Instead => null;

    /// <summary>The gun is put away: the hands do something else.</summary>
    public virtual bool TakesHands => false;

    /// <summary>The weapon goes along with the right hand, which does something else with it than aim.</summary>
    public virtual bool InOneHand => false;

    /// <summary>It hangs on the left arm, so that there is no second gun of a pair in that hand.</summary>
    public virtual bool OnLeftArm => false;

    /// <summary>The left hand holds it now.</summary>
    public virtual bool HasLeftHand => false;

    /// <summary>Metres by which a pistol is held further to the right, past it.</summary>
    public virtual float GunAside => 0f;

    /// <summary>Whoever carries it can kneel down before somebody and pull him up.</summary>
    public virtual bool HelpsFaceToFace => true;

    /// <summary>A fresh body stands in its rest pose; what hung on an old one is gone with it.</summary>
    public abstract void Dress(ArmedBody body);

    /// <summary>Before the limbs are posed: they can be sent elsewhere.</summary>
    public virtual void Pose(ArmedBody body, ref HumanoidPuppet.Frame frame, float delta) { }

    /// <summary>After that: things go with hands and back.</summary>
    public virtual void Place(ArmedBody body) { }

    /// <summary>He falls, and this with him.</summary>
    public virtual void Fall(Ragdoll corpse) { }

    /// <summary>A thing by its name, below the body.</summary>
    protected static Transform? Make(string model, Transform parent) => Templates.Find(model)?.Spawn(parent.Position, parent.Rotation, parent).Transform;
}

/// <summary>A place on the back that moves with the chest, given as the standing body sees it.</summary>
public readonly struct BackMount
{
    private readonly Transform _chest;
    private readonly Vector3 _at;
    private readonly Quaternion _turn;

    /// <param name="body">In its rest pose.</param>
    public BackMount(ArmedBody body, Vector3 at, Quaternion turn)
    {
        _chest = body.Chest;
        _at = _chest.InverseTransformPoint(body.Root.TransformPoint(at));
        _turn = Quaternion.Conjugate(_chest.Rotation) * body.Root.Rotation * turn;
    }

    public Vector3 Position => _chest.TransformPoint(_at);

    public Quaternion Rotation => _chest.Rotation * _turn;
}
