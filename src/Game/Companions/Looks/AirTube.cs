namespace Quellor;

/// <summary>Rey's launcher against aircraft: slung across her back, and on her right shoulder when she uses it.</summary>
public sealed class AirTube : BodyProp
{
    private const float RaisesIn = 0.8f, KickFades = 5f;

    private static readonly Vector3 BackPlace = new(-0.02f, 1.36f, -0.20f), Shoulder = new(0.17f, 0.56f, 0.06f);
    private static readonly Quaternion BackTurn = Look.Along(new Vector3(0.62f, 1f, -0.05f), -Vector3.UnitZ);

    private AirLauncher? _kit;
    private Transform? _tube;
    private BackMount _mount;
    private float _up, _kick;

    /// <summary>For bodies on stages: she raises it.</summary>
    public bool shown;

    public override bool TakesHands => _up > 0.5f;

    private bool Wanted => _kit.Live()?.IsUp ?? shown;

    protected override void OnStarted()
    {
        _kit = Object.Get<AirLauncher>();
        if (_kit.Exists()) _kit.Fired.Listen(this, () => _kick = 1f);
    }

    public override void Dress(ArmedBody body)
    {
        _tube = Make("AirLauncher", body.Root);
        _mount = new BackMount(body, BackPlace, BackTurn);
        (_up, _kick) = (0f, 0f);
    }

    public override void Pose(ArmedBody body, ref HumanoidPuppet.Frame frame, float delta)
    {
        (_up, _kick) = (Maths.MoveTowards(_up, Wanted && body.Legs.BaseHold == 0 ? 1f : 0f, delta / RaisesIn), Maths.MoveTowards(_kick, 0f, KickFades * delta));
        if (!_tube.Exists() || _up <= 0f) return;
        var part = Maths.SmoothStep(0f, 1f, _up);
        var aim = Look.Along(frame.aimDir) * Look.Euler(-8f * _kick, 0f);
        _tube.SetPose(Vector3.Lerp(_mount.Position, body.Torso.TransformPoint(Shoulder) - aim.Forward() * (0.1f * _kick), part), Quaternion.Slerp(_mount.Rotation, aim, part));
        if (_up < 0.5f) return;
        (frame.rightHand, frame.leftHand) = (_tube.TransformPoint(new Vector3(0.045f, -0.12f, 0.02f)), _tube.TransformPoint(new Vector3(-0.05f, -0.13f, 0.28f)));
        (frame.palmR, frame.palmL, frame.fistR, frame.fistL) = (-_tube.Right, _tube.Up, true, true);
    }

    public override void Place(ArmedBody body)
    {
        if (_tube.Exists() && _up <= 0f) _tube.SetPose(_mount.Position, _mount.Rotation);
    }
}
