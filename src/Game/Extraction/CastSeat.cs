namespace Quellor;

/// <summary>How a figure of the last film rides along: its feet go with the cabin, and one of them turns his head to the door and nods.</summary>
public sealed class CastSeat : BodyProp
{
    private const float MostYaw = 26f, Nod = 9f;

    private ArmedBody? _body;

    /// <summary>He is carried, or was just put somewhere: his legs have nothing to do with that.</summary>
    public bool Rides
    {
        get;
        set
        {
            field = value;
            if (_body is not null) _body.Legs.Rides = value;
        }
    } = true;

    /// <summary>Seconds into the picture of his face; negative before.</summary>
    public float FaceTime { get; set; } = -1f;

    /// <summary>Where he turns to.</summary>
    public Vector3 Toward { get; set; }

    public override void Dress(ArmedBody body) => (_body = body).Legs.Rides = Rides;

    public override void Pose(ArmedBody body, ref HumanoidPuppet.Frame frame, float delta)
    {
        if (Rides) frame.footIK = 0f;
    }

    public override void Place(ArmedBody body)
    {
        if (FaceTime <= 0f) return;
        var yaw = Math.Clamp(Maths.DeltaAngle(Look.YawOf(Transform.Forward), Look.YawOf(Toward)), -MostYaw, MostYaw) * Maths.SmoothStep(0f, 1f, (FaceTime - 0.5f) / 0.8f);
        body.Puppet.AddHeadRotation(new Vector3(Nod * MathF.Sin(MathF.PI * Maths.Clamp01((FaceTime - 1.6f) / 0.6f)), yaw, 0f));
    }
}
