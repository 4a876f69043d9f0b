namespace Quellor;

/// <summary>A ballistic shield that goes to the back when both hands are needed.</summary>
public sealed class FrontShield : ShieldProp
{
    /// <summary>Metres a second above which he carries it at his side and runs like anybody else.</summary>
    private const float RunsFrom = 2.8f, WalksFrom = 2.2f;

    /// <summary>Seconds without an enemy after which he sets it down and looks over it, and metres a second below which he can.</summary>
    private const float LowersAfter = 2f, StandsBelow = 0.3f;

    /// <summary>A pistol beside it is held further out.</summary>
    private static readonly Vector3 PastTheShield = new(0.16f, 0f, 0.06f);

    private static readonly (Vector3 At, Quaternion Turn) OnGround = (new(-0.12f, -0.11f, 0.44f), Look.Euler(-7f, -10f));

    /// <summary>Metres that the pistol is held out while it hangs low: else it would stick through the shield.</summary>
    private const float PistolOut = 0.27f;

    private float _aside, _back, _low, _out;

    /// <summary>Seconds that he has stood without anything to shoot at or to fear.</summary>
    private float _calm;

    private bool _flinched;
    private bool _runs;
    private TeamSoldier? _soldier;

    /// <summary>Set by whoever dresses him.</summary>
    public string model = "BallisticShield";

    protected override string Model => model;

    protected override float Lies => 0.035f;

    /// <summary>One hand is on his rope, the gun in the other.</summary>
    private bool Hangs => _soldier.Live() is { IsRoping: true };

    public override float GunAside => PistolOut * Maths.SmoothStep(0f, 1f, _out);

    protected override void OnStarted() => Object.Get<Health>()?.Damaged.Listen(this, _ => _flinched = true);

    public override void Dress(ArmedBody body)
    {
        base.Dress(body);
        body.GunPivot.LocalPosition += PastTheShield;
        _soldier = Object.Get<TeamSoldier>();
        if (Hangs) _back = 1f;
    }

    public override void Pose(ArmedBody body, ref HumanoidPuppet.Frame frame, float delta)
    {
        if (!Shield.Exists()) return;
        _runs = body.Speed > (_runs ? WalksFrom : RunsFrom);
        body.Legs.SetStyle(_runs ? LocomotionStyle.Rifle : LocomotionStyle.Shield);
        // Without a gun to hold, the hands help somebody up, or himself. On a rope, none is left for a shield.
        var busy = !body.GunPivot.Object.Active || Hangs;
        Brace(body.Legs, body.Aims && !busy && !_runs && body.Legs.BaseHold == 0);
        _out = Maths.MoveTowards(_out, body.Aims || busy || _runs ? 0f : 1f, 3f * delta);
        _aside = Maths.MoveTowards(_aside, _runs && !busy ? 1f : 0f, 4f * delta);
        _back = Maths.MoveTowards(_back, busy ? 1f : 0f, 3f * delta);
        var (aside, back) = (Maths.SmoothStep(0f, 1f, _aside), Maths.SmoothStep(0f, 1f, _back));
        _calm = body.Aims || _flinched || body.Speed > StandsBelow ? 0f : _calm + delta;
        _flinched = false;
        _low = Maths.MoveTowards(_low, _calm > LowersAfter ? 1f : 0f, (_calm > LowersAfter ? 1f : 5f) * delta);
        var low = Maths.SmoothStep(0f, 1f, _low);
        var (upAt, upTurn) = (Vector3.Lerp(Up.At, OnGround.At, low), Quaternion.Slerp(Up.Turn, OnGround.Turn, low));
        var held = Carry(body, Vector3.Lerp(Vector3.Lerp(upAt, AtSide.At, aside), OnBack.At, back), Quaternion.Slerp(Quaternion.Slerp(upTurn, AtSide.Turn, aside), OnBack.Turn, back), delta);
        if (held && back <= 0.4f) Grasp(body, ref frame);
    }

    /// <summary>Who shoots makes himself small behind it.</summary>
    private static void Brace(LocomotionDriver legs, bool on)
    {
        if (on == (legs.UpperHold != 0)) return;
        legs.SetUpperHold(on ? BodyStates.ShieldBrace : 0, BodyStates.ShieldRaise, AnimHookup.ShieldRaiseLength, 0.2f);
        if (!on) legs.PlayUpperOneShot(BodyStates.ShieldLower, AnimHookup.ShieldLowerLength, 0f, 0.08f);
    }
}
