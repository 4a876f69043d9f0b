namespace Quellor;

/// <summary>An enemy soldier on a <see cref="CineStage"/>. He walks where he is sent, and dies on cue.</summary>
[Order(late: 20)]
public sealed class CineEnemy : Component
{
    /// <summary>Seconds in which a blast throws somebody, and in which the living pose passes into the dying one.</summary>
    private const float FliesFor = 0.42f, Gives = 0.14f;

    private SoldierBody _body = null!;
    private Vector3? _mark;
    private float _speed;
    private Dying? _dying;

    /// <summary>How he falls: the movements of <see cref="LocomotionConfig.CineDeaths"/>, in their order.</summary>
    public enum Death { FromBack, FromRight, Backward, Pitch }

    /// <summary>What a blast does to him.</summary>
    /// <param name="Way">In which he flies, on the stage; as long as he flies far.</param>
    /// <param name="Hop">Metres that he leaves the ground.</param>
    /// <param name="Spin">Degrees that he turns in the air.</param>
    public readonly record struct Throw(Vector3 Way, float Hop, float Spin);

    /// <summary>A body that plays its last movement.</summary>
    private sealed record Dying(Skeleton Body, ClipMixer Clip, float From, (Vector3 At, Quaternion Turn)[] Before, Vector3 Place, float Yaw, Throw Thrown)
    {
        public float Age;
    }

    public Vector3 Place => Transform.LocalPosition;

    public bool IsDead => _dying is not null;

    /// <param name="yaw">He keeps it while he walks.</param>
    public static CineEnemy Create(CineStage stage, Vector3 at, float yaw, EnemyRole role = EnemyRole.Standard)
    {
        using var _ = stage.Enter();
        var one = new SceneObject($"{role}", stage.Root);
        one.Transform.SetLocalPose(at, Look.Yaw(yaw));
        var body = one.Add<SoldierBody>(static made => made.Preview = new SoldierBody.PreviewSignals { engaged = true });
        body.Build(GameAssets.I!.Enemy(role));
        return one.Add<CineEnemy>(made => made._body = body);
    }

    public void WalkTo(Vector3 mark, float speed) => (_mark, _speed) = (mark, speed);

    /// <param name="from">Seconds into the movement at which it begins.</param>
    public void Die(Death how, float from = 0f, Throw thrown = default)
    {
        if (IsDead || Object.GetInChildren<Skeleton>() is not { } body || LocomotionConfig.I is not { } clips) return;
        // From now on nobody but the movement has a say.
        _body.Enabled = false;
        body.Object.Get<Animator>()!.Enabled = false;
        if (Transform.FindDeep("Torso")?.Find("Gun") is { } gun && body.Bone(HumanBone.RightHand) is { } hand) gun.SetParent(hand);
        var clip = new ClipMixer(body);
        clip.SetWeight(clip.Add(clips.CineDeaths[(int)how]), 1f);
        _dying = new Dying(body, clip, from, [.. body.Bones.Select(static bone => (bone.LocalPosition, bone.LocalRotation))], Place, Look.YawOf(Transform.LocalRotation.Forward()), thrown);
    }

    protected override void OnUpdate()
    {
        if (IsDead || _mark is not { } mark) return;
        var way = (mark - Place).Flat();
        var step = _speed * Clock.Delta;
        if (way.Length() <= step) _mark = null;
        Transform.LocalPosition += way.Direction() * Math.Min(step, way.Length());
    }

    protected override void OnLateUpdate()
    {
        if (_dying is not { } dying) return;
        dying.Age += Clock.Delta;
        var part = Maths.Clamp01(dying.Age / FliesFor);
        var eased = 1f - (1f - part) * (1f - part);
        var height = dying.Thrown.Hop * MathF.Sin(MathF.PI * part) * (1f - 0.35f * part);
        Transform.SetLocalPose(dying.Place + dying.Thrown.Way * eased + Vector3.UnitY * height, Look.Yaw(dying.Yaw + dying.Thrown.Spin * eased));
        dying.Clip.SetTime(0, dying.From + dying.Age);
        dying.Clip.Evaluate();
        if (dying.Age >= Gives) return;
        var left = 1f - Maths.SmoothStep(0f, 1f, dying.Age / Gives);
        for (var i = 0; i < dying.Before.Length; i++)
        {
            var (bone, (at, turn)) = (dying.Body.Bones[i], dying.Before[i]);
            bone.SetLocalPose(Vector3.Lerp(bone.LocalPosition, at, left), Quaternion.Slerp(bone.LocalRotation, turn, left));
        }
    }
}
