namespace Quellor;

/// <summary>Dunlin at work: he kneels down, draws a torch, holds it to what he mends, and sparks fly.</summary>
public sealed class RepairTool : BodyProp
{
    private const float SparksEvery = 0.45f, ClankChance = 0.6f;

    private CompanionTools? _kit;
    private Transform? _torch, _nozzle;
    private float _nextSparks;
    private bool _works;

    /// <summary>Seconds since he began to work, or to stow his tools.</summary>
    private float _since = 99f;

    /// <summary>For bodies on stages: he repairs what is before him.</summary>
    public bool shown;

    public override bool TakesHands => _works || _since < AnimHookup.RepairGunInHands;

    private bool Wanted => _kit.Live()?.IsWorking ?? shown;

    private bool TorchIsOut => _works ? _since >= AnimHookup.RepairTorchInHand : _since < AnimHookup.RepairTorchStowed;

    protected override void OnStarted() => _kit = Object.Get<CompanionTools>();

    public override void Dress(ArmedBody body)
    {
        _torch = Make("RepairTorch", body.Root);
        (_works, _since) = (false, 99f);
        if (!_torch.Exists()) return;
        _nozzle = _torch.FindDeep("Nozzle");
        _torch.Object.SetActive(false);
    }

    public override void Pose(ArmedBody body, ref HumanoidPuppet.Frame frame, float delta)
    {
        _since += delta;
        if (_works != Wanted) Change(body.Legs);
        if (!_works) return;
        // Whoever has been thrown off his knees takes it up again.
        if (body.Legs.BaseHold != BodyStates.RepairLoop) body.Legs.PlayRepair(_since);
        (frame.aimDir, frame.headW) = ((Weld - body.Puppet.Bone(HumanBone.Head)!.Position).Direction(), 0.85f);
    }

    public override void Place(ArmedBody body)
    {
        if (!_torch.Exists()) return;
        _torch.Object.SetActive(TorchIsOut);
        if (!TorchIsOut) return;
        Vector3 elbow = body.Puppet.Bone(HumanBone.RightLowerArm)!.Position, wrist = body.Puppet.Bone(HumanBone.RightHand)!.Position;
        var grip = wrist + (wrist - elbow).Direction() * 0.085f;
        _torch.SetPose(grip, Look.Along(_works ? Weld - grip : wrist - elbow));
        if (_works && _since >= AnimHookup.RepairTorchOn) Spark();
    }

    /// <summary>The flame wanders over a hand's breadth of metal.</summary>
    private Vector3 Weld => Transform.TransformPoint(new Vector3(0.05f + 0.05f * MathF.Sin(1.7f * Clock.Time), 0.82f + 0.03f * MathF.Sin(3.1f * Clock.Time), 0.7f));

    private void Change(LocomotionDriver legs)
    {
        (_works, _since) = (Wanted, 0f);
        if (_works) legs.PlayRepair(0f);
        else legs.PlayRepairExit();
    }

    private void Spark()
    {
        if (Clock.Time < _nextSparks) return;
        _nextSparks = Clock.Time + SparksEvery * Dice.Effects.Range(0.8f, 1.25f);
        var at = _nozzle.Live()?.Position ?? Weld;
        Fx.Impact(at, -Transform.Forward, SurfaceType.Metal, decal: false, Transform.Forward, 1f, silent: true);
        if (Dice.Effects.Chance(ClankChance)) AudioPlayer.Play3D(Sfx.ArmorHit, at, 0.32f, Dice.Effects.Range(1.15f, 1.35f), 18f);
    }
}
