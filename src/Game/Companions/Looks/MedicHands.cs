namespace Quellor;

/// <summary>How a medic treats somebody: the open case in his left hand, the right one on the patient.</summary>
public sealed class MedicHands : BodyProp
{
    private const float ReachesIn = 0.3f, WorksBy = 0.05f;

    /// <summary>Both wrists, seen from the chest.</summary>
    private static readonly Vector3 Case = new(-0.16f, 0.12f, 0.34f), Works = new(0.10f, 0.34f, 0.56f);

    private TeamMedic? _medic;
    private Transform? _case;
    private float _reach;

    /// <summary>For bodies on stages: he treats whoever is before him.</summary>
    public bool shown;

    public override bool TakesHands => Treats;

    private bool Treats => _medic.Live()?.IsTreating ?? shown;

    protected override void OnStarted() => _medic = Object.Get<TeamMedic>();

    public override void Dress(ArmedBody body)
    {
        _case = Make("MedkitCase", body.Root);
        _reach = 0f;
        if (_case.Exists()) _case.Object.SetActive(false);
    }

    public override void Pose(ArmedBody body, ref HumanoidPuppet.Frame frame, float delta)
    {
        _reach = Maths.MoveTowards(_reach, Treats ? 1f : 0f, delta / ReachesIn);
        if (_case.Exists() && _case.Object.ActiveSelf != Treats) _case.Object.SetActive(Treats);
        if (!Treats) return;
        var (torso, reach) = (body.Torso, Maths.SmoothStep(0f, 1f, _reach));
        var busy = new Vector3(MathF.Sin(5.3f * Clock.Time), MathF.Sin(7.1f * Clock.Time), 0f) * WorksBy;
        (frame.leftHand, frame.rightHand) = (torso.TransformPoint(Case), torso.TransformPoint(Vector3.Lerp(Case with { X = -Case.X }, Works + busy, reach)));
        (frame.palmL, frame.palmR, frame.rightHandOff) = (torso.Up, -torso.Up, 0f);
    }

    /// <summary>It lies on his palm.</summary>
    public override void Place(ArmedBody body)
    {
        if (!_case.Exists() || !Treats) return;
        Vector3 elbow = body.Puppet.Bone(HumanBone.LeftLowerArm)!.Position, wrist = body.Puppet.Bone(HumanBone.LeftHand)!.Position;
        _case.SetPose(wrist + (wrist - elbow).Direction() * 0.12f + Vector3.UnitY * 0.03f, body.Torso.Rotation);
    }
}
