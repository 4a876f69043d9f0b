namespace Quellor;

/// <summary>A player's riot shield, as others see it and as bullets find it.</summary>
public sealed class PlayerShield : ShieldProp
{
    /// <summary>Seconds from the arm to the front and to the back, and for which a blow thrusts it forward.</summary>
    private const float RaiseTime = 0.22f, ArmTime = 0.3f, BashTime = 0.35f;

    /// <summary>How far to the right a pistol is held beside it.</summary>
    private const float PastEdge = 0.07f, PastRaised = 0.27f;

    /// <summary>Before the hips, and behind whatever he has on his back.</summary>
    private static readonly Vector3 Before = new(-0.14f, 0.29f, 0.43f), OverPack = new(0f, 0.22f, -0.49f);

    private static readonly Quaternion Upright = Look.Yaw(180f);

    private static readonly Vector3 Thrust = new(0f, 0.06f, 0.26f);

    private PlayerEquipment? _gear;
    private BackMount _back;
    private float _arm, _raise;

    /// <summary>For bodies on stages.</summary>
    public ShieldState shown;

    public override bool HelpsFaceToFace => !Carried;

    public override bool OnLeftArm => RiotShieldRules.IsOnArm(State);

    public override float GunAside => Maths.SmoothStep(0f, 1f, _arm) * Maths.Lerp(PastEdge, PastRaised, Maths.SmoothStep(0f, 1f, _raise));

    private ShieldState State => _gear.Live()?.ShieldState ?? shown;

    private bool Carried => State != ShieldState.None;

    protected override string Model => "RiotShield";

    protected override float Lies => 0.07f;

    public override void Dress(ArmedBody body)
    {
        _gear = Object.Get<PlayerEquipment>();
        base.Dress(body);
        _back = new BackMount(body, OverPack + ArmedBody.HipsHeight * Vector3.UnitY, Upright);
        Shield!.Object.SetActive(Carried);
    }

    public override void Pose(ArmedBody body, ref HumanoidPuppet.Frame frame, float delta)
    {
        if (!Shield.Exists()) return;
        if (Shield.Object.ActiveSelf != Carried) Shield.Object.SetActive(Carried);
        if (!Carried) return;
        _arm = Maths.MoveTowards(_arm, RiotShieldRules.IsOnArm(State) ? 1f : 0f, delta / ArmTime);
        _raise = Maths.MoveTowards(_raise, State == ShieldState.Raised ? 1f : 0f, delta / RaiseTime);
        var (arm, raise) = (Maths.SmoothStep(0f, 1f, _arm), Maths.SmoothStep(0f, 1f, _raise));
        var (at, turn) = (Vector3.Lerp(AtSide.At, Before, raise), Quaternion.Slerp(AtSide.Turn, Up.Turn, raise));
        var blow = (Clock.Time - (_gear.Live()?.LastShieldBashTime ?? -99f)) / BashTime;
        if (blow is > 0f and < 1f) at += Thrust * MathF.Sin(blow * MathF.PI);
        var held = Carry(body, Vector3.Lerp(OverPack, at, arm), Quaternion.Slerp(Upright, turn, arm), delta);
        if (held && _arm > 0.6f) Grasp(body, ref frame);
    }

    /// <summary>On the back of somebody who lies it lies as he does, or it would stand on him.</summary>
    public override void Place(ArmedBody body)
    {
        var lies = body.Legs.ProneWeight * (1f - Maths.SmoothStep(0f, 1f, _arm));
        if (!Shield.Exists() || lies <= 0f) return;
        Shield.SetPose(Vector3.Lerp(Shield.Position, _back.Position, lies), Quaternion.Slerp(Shield.Rotation, _back.Rotation, lies));
    }

    public override void Fall(Ragdoll corpse)
    {
        if (Carried) base.Fall(corpse);
    }
}
