namespace Quellor;

/// <summary>A shield in the left hand, on the arm or on the back. Bullets that strike it do nothing.</summary>
public abstract class ShieldProp : BodyProp
{
    private const float Mass = 7f;

    private static readonly Vector3 Size = new(0.64f, 1.42f, 0.09f);

    /// <summary>Places before the hips.</summary>
    protected static readonly (Vector3 At, Quaternion Turn)
        Up = (new(-0.08f, 0.29f, 0.43f), Look.Euler(-5f, 0f)),
        AtSide = (new(-0.28f, 0.14f, 0.26f), Look.Euler(4f, -34f, 6f)),
        OnBack = (new(0f, 0.26f, -0.34f), Look.Euler(6f, 180f));

    /// <summary>Flat on the ground at the left of somebody who lies, seen from where he is; on narrow stairs at his right or behind him.</summary>
    private static readonly (Vector3 At, Quaternion Turn)[] Dropped =
        [(new(-0.78f, 0f, 0.1f), Look.Euler(90f, 12f)), (new(0.78f, 0f, 0.1f), Look.Euler(90f, -12f)), (new(0f, 0f, -0.85f), Look.Euler(90f, 90f))];

    /// <summary>Metres by which the ground below it may be uneven, and at which the box that looks for room has its middle.</summary>
    private const float Uneven = 0.15f, RoomAt = 0.07f;

    /// <summary>Seconds in which it gets there, and back.</summary>
    private const float DropTime = 0.5f;

    /// <summary>Metres beside it at which a shot still struck it: it has moved since. And how hard the arm gives way.</summary>
    private const float Beside = 0.12f, Shake = 0.8f;

    private static readonly List<ShieldProp> All = [];

    private Transform? _grip;
    private float _dropped;
    private int _side;
    private (Vector3 At, Quaternion Turn) _lies;
    private bool _struck, _grasped;

    /// <summary>He kneels between the enemy and whom he helps.</summary>
    public override bool HelpsFaceToFace => false;

    public override bool HasLeftHand => _grasped && Shield.Live() is { Object.ActiveSelf: true };

    protected Transform? Shield { get; private set; }

    protected abstract string Model { get; }

    /// <summary>Metres from its middle to the ground when it lies on its face.</summary>
    protected abstract float Lies { get; }

    /// <summary>A bullet has struck metal on somebody. If it was a shield, that shakes: it does no harm, so nothing else tells of it.</summary>
    public static void FeelShot(Vector3 point)
    {
        foreach (var carried in All)
        {
            if (carried.Shield.Live() is not { Object.Active: true } shield) continue;
            var off = Vector3.Abs(shield.InverseTransformPoint(point)) - Size * 0.5f;
            carried._struck |= Math.Max(off.X, Math.Max(off.Y, off.Z)) < Beside;
        }
    }

    protected override void OnEnabled() => All.Add(this);

    protected override void OnDisabled() => All.Remove(this);

    public override void Dress(ArmedBody body)
    {
        Shield = new SceneObject("Shield", body.Hips) { Layer = GameLayers.Player }.Transform;
        Shield.SetLocalPose(Up.At, Up.Turn);
        _grip = Make(Model, Shield)?.FindDeep("Grip");
        if (Object.Get<Health>() is not { } health) return;
        Shield.Object.Add<Hitbox>(box => (box.owner, box.multiplier) = (health, 0f));
        Shield.Object.Add<BoxCollider>(static box => (box.Size, box.LetsWalkersThrough) = (Size, true));
    }

    public override void Fall(Ragdoll corpse)
    {
        if (!Shield.Exists()) return;
        Shield.Object.Get<Hitbox>()?.DestroyNow();
        Shield.Object.Get<BoxCollider>()?.DestroyNow();
        corpse.AddProp(Shield, new Bounds(Size * -0.5f, Size * 0.5f), Mass);
        Shield = null;
    }

    /// <summary>Puts it where it belongs, or down while somebody lies there or is helped up.</summary>
    /// <returns>Whether he has it.</returns>
    protected bool Carry(ArmedBody body, Vector3 at, Quaternion turn, float delta)
    {
        if (_struck) body.Legs.PlayShieldBlock(Shake);
        _struck = _grasped = false;
        var lies = body.Legs.BaseHold == BodyStates.DownedAim || body.Legs.BaseHold == BodyStates.DownedLoop;
        if (lies) ChooseSide(_dropped == 0f ? 1f : Math.Min(6f * delta, 1f));
        _dropped = Maths.MoveTowards(_dropped, lies ? 1f : 0f, delta / DropTime);
        Shield!.SetLocalPose(at, turn);
        if (_dropped == 0f) return true;
        var down = Maths.SmoothStep(0f, 1f, _dropped);
        var (ground, flat) = OnGround(_lies);
        Shield.SetPose(Vector3.Lerp(Shield.Position, ground, down), Quaternion.Slerp(Shield.Rotation, flat, down));
        return _dropped <= 0.3f;
    }

    /// <summary>Whoever lies turns, and crawls.</summary>
    /// <param name="part">Of the way there.</param>
    private void ChooseSide(float part)
    {
        for (var i = 0; i < Dropped.Length; i++)
        {
            var side = (_side + i) % Dropped.Length;
            if (!HasRoom(Dropped[side])) continue;
            _side = side;
            break;
        }

        _lies = (Vector3.Lerp(_lies.At, Dropped[_side].At, part), Quaternion.Slerp(_lies.Turn, Dropped[_side].Turn, part));
    }

    /// <summary>Along a slope, and on the edges of steps.</summary>
    private (Vector3 At, Quaternion Turn) OnGround((Vector3 At, Quaternion Turn) place)
    {
        var at = Transform.TransformPoint(place.At);
        var (point, normal) = Physics.Ray(at + Vector3.UnitY * 0.7f, -Vector3.UnitY, 1.4f, Combatant.SolidMask, out var hit) ? (hit.Point, hit.Normal) : (at, Vector3.UnitY);
        return (point + normal * Lies, Look.FromTo(Vector3.UnitY, normal) * Transform.Rotation * place.Turn);
    }

    private bool HasRoom((Vector3 At, Quaternion Turn) place)
    {
        var (at, turn) = OnGround(place);
        var up = Vector3.Transform(Vector3.UnitZ, turn);
        if (up.Y < 0f) up = -up;
        if (Physics.CheckBox(at + up * (RoomAt - Lies), Size * 0.45f, turn, Combatant.EnvMask)) return false;
        foreach (var (x, y) in (ReadOnlySpan<(float, float)>)[(-0.45f, -0.45f), (-0.45f, 0.45f), (0.45f, -0.45f), (0.45f, 0.45f)])
            if (!Physics.Ray(at + Vector3.Transform(new Vector3(x * Size.X, y * Size.Y, 0f), turn) + up * Uneven, -up, 2f * Uneven + Lies, Combatant.SolidMask, out _)) return false;
        return true;
    }

    protected void Grasp(ArmedBody body, ref HumanoidPuppet.Frame frame)
    {
        if (!Shield.Exists() || !_grip.Exists()) return;
        _grasped = true;
        (frame.leftHand, frame.palmL, frame.handDirL) = (_grip.Position, (Shield.Right + Shield.Forward).Direction(), Vector3.Zero);
        frame.poleL = body.Puppet.Bone(HumanBone.LeftUpperArm)!.Position - 0.45f * Transform.Right - 0.55f * Transform.Up - 0.15f * Transform.Forward;
    }
}
