namespace Quellor;

/// <summary>A launcher that is slung across the back, and lies on the right shoulder when it is used.</summary>
public abstract class ShoulderTube : BodyProp
{
    private const float RaisesIn = 0.8f, KickFades = 5f;

    /// <summary>Kilograms.</summary>
    private const float Mass = 7f;

    private static readonly Vector3 Shoulder = new(0.17f, 0.56f, 0.06f);
    private static readonly Quaternion BackTurn = Look.Along(new Vector3(0.62f, 1f, -0.05f), -Vector3.UnitZ);

    private BackMount _mount;
    private float _up, _kick;

    public override bool TakesHands => _up > 0.5f;

    protected Transform? Tube { get; private set; }

    protected abstract string Model { get; }

    /// <summary>It is to be on the shoulder.</summary>
    protected abstract bool Wanted { get; }

    protected virtual bool Carried => true;

    /// <summary>The point of the tube that lies on the shoulder, and both wrists, as the model has them.</summary>
    protected abstract (Vector3 Middle, Vector3 Right, Vector3 Left) Places { get; }

    /// <summary>Of that point, on the back of a standing body.</summary>
    protected virtual Vector3 BackPlace => new(-0.02f, 1.36f, -0.20f);

    protected void Kick() => _kick = 1f;

    public override void Dress(ArmedBody body)
    {
        Tube = Make(Model, body.Root);
        _mount = new BackMount(body, BackPlace, BackTurn);
        (_up, _kick) = (0f, 0f);
    }

    public override void Pose(ArmedBody body, ref HumanoidPuppet.Frame frame, float delta)
    {
        (_up, _kick) = (Maths.MoveTowards(_up, Wanted && !body.Legs.IsAtWork ? 1f : 0f, delta / RaisesIn), Maths.MoveTowards(_kick, 0f, KickFades * delta));
        if (!Tube.Exists()) return;
        if (Tube.Object.ActiveSelf != Carried) Tube.Object.SetActive(Carried);
        if (_up <= 0f) return;
        var part = Maths.SmoothStep(0f, 1f, _up);
        var aim = Look.Along(frame.aimDir) * Look.Euler(-8f * _kick, 0f);
        // The shoulders of somebody who lies are far lower than his upright pivots have them, and on stairs a little.
        var shoulder = body.Torso.TransformPoint(Shoulder) + body.Root.TransformVector(body.Puppet.AnimShoulderOffset * body.Legs.ProneWeight) + body.Root.Up * body.Puppet.GroundDrop;
        Lay(Vector3.Lerp(_mount.Position, shoulder - aim.Forward() * (0.1f * _kick), part), Quaternion.Slerp(_mount.Rotation, aim, part));
        if (_up < 0.5f) return;
        (frame.rightHand, frame.leftHand) = (Tube.TransformPoint(Places.Right), Tube.TransformPoint(Places.Left));
        (frame.palmR, frame.palmL, frame.fistR, frame.fistL) = (-Tube.Right, Tube.Up, true, true);
    }

    public override void Place(ArmedBody body)
    {
        if (Tube.Exists() && _up <= 0f) Lay(_mount.Position, _mount.Rotation);
    }

    public override void Fall(Ragdoll corpse)
    {
        if (Tube.Live() is { Object.Active: true } tube) corpse.AddProp(tube, GunArt.LocalBounds(tube), Mass);
        Tube = null;
    }

    private void Lay(Vector3 middle, Quaternion turn) => Tube!.SetPose(middle - Vector3.Transform(Places.Middle, turn), turn);
}
