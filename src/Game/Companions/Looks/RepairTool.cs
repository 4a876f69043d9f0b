namespace Quellor;

/// <summary>Dunlin at work: he kneels, holds a torch to what he mends, and sparks fly.</summary>
public sealed class RepairTool : BodyProp
{
    private const float SparksEvery = 0.45f, ClankChance = 0.6f;

    private CompanionTools? _kit;
    private Transform? _torch, _nozzle;
    private float _works, _nextSparks;

    /// <summary>For bodies on stages: he repairs what is before him.</summary>
    public bool shown;

    public override bool TakesHands => _works > 0.3f;

    private bool Wanted => _kit.Live()?.IsWorking ?? shown;

    protected override void OnStarted() => _kit = Object.Get<CompanionTools>();

    public override void Dress(ArmedBody body)
    {
        _torch = Make("RepairTorch", body.Root);
        _works = 0f;
        if (!_torch.Exists()) return;
        _nozzle = _torch.FindDeep("Nozzle");
        _torch.Object.SetActive(false);
    }

    public override void Pose(ArmedBody body, ref HumanoidPuppet.Frame frame, float delta)
    {
        _works = Maths.MoveTowards(_works, Wanted ? 1f : 0f, 3f * delta);
        body.Legs.SetKneel(Wanted);
        if (!_torch.Exists()) return;
        _torch.Object.SetActive(TakesHands);
        if (!TakesHands) return;
        // The flame wanders over a hand's breadth of metal.
        var time = Clock.Time;
        var weld = Transform.TransformPoint(new Vector3(0.05f + 0.05f * MathF.Sin(1.7f * time), 0.74f + 0.03f * MathF.Sin(3.1f * time), 0.82f));
        frame.rightHand = weld - Transform.Forward * 0.32f + Transform.Right * 0.07f - Vector3.UnitY * 0.05f;
        frame.leftHand = weld - Transform.Right * 0.24f + Vector3.UnitY * 0.10f - Transform.Forward * 0.12f;
        (frame.palmR, frame.palmL, frame.fistR, frame.fistL) = (-Transform.Right, -Vector3.UnitY, true, false);
        (frame.aimDir, frame.headW) = ((weld - body.Puppet.Bone(HumanBone.Head)!.Position).Direction(), 0.85f);
        Spark(weld);
    }

    public override void Place(ArmedBody body)
    {
        if (!_torch.Exists() || !TakesHands) return;
        Vector3 elbow = body.Puppet.Bone(HumanBone.RightLowerArm)!.Position, wrist = body.Puppet.Bone(HumanBone.RightHand)!.Position;
        _torch.SetPose(wrist + (wrist - elbow).Direction() * 0.085f, Look.Along(Transform.Forward + 0.1f * Vector3.UnitY));
    }

    private void Spark(Vector3 weld)
    {
        if (_works < 1f || Clock.Time < _nextSparks) return;
        _nextSparks = Clock.Time + SparksEvery * Dice.Effects.Range(0.8f, 1.25f);
        Fx.Impact(_nozzle.Live()?.Position ?? weld, -Transform.Forward, SurfaceType.Metal, decal: false, Transform.Forward, 1f, silent: true);
        if (Dice.Effects.Chance(ClankChance)) AudioPlayer.Play3D(Sfx.ArmorHit, weld, 0.32f, Dice.Effects.Range(1.15f, 1.35f), 18f);
    }
}
