namespace Quellor;

/// <summary>
/// A body that has fallen: limp at first, a still corpse after a few seconds, and one day it sinks into the ground. It sits on the body's
/// model, which outlives the fighter. Every peer lets its own bodies fall. Pushes are in Ragdoll.Pushes, the end in Ragdoll.Corpses.
/// </summary>
[Order(late: 300)]
public sealed partial class Ragdoll : Component
{
    private const int MostMoving = 8, MostMovingOnPhones = 5;

    /// <summary>An enemy's fall never stops one that has begun so recently.</summary>
    private const float LeastMoving = 1.5f;

    private const float RestSpeed = 0.25f, RestSpin = 0.4f;

    /// <summary>Whoever moves no faster than this is tipped over after so long, and calmed when he has been down for a while.</summary>
    private const float TipAfter = 0.35f, CalmAfter = 1.5f, CalmSpeed = 1.3f;

    /// <summary>Who leans on something so long may stay so; who slips on so slowly even then, as on a stair, is stopped.</summary>
    private const float SitAtMost = 2.5f, SlipAtMost = 3.7f;

    /// <summary>Seconds: before the body may rest at all, how long it rests until it is still for good, and when it is in any case.</summary>
    private const float Grace = 0.6f, RestTime = 3f, MostTime = 10f, PhoneRestTime = 1.5f, PhoneMostTime = 6f;

    /// <summary>The oldest first.</summary>
    private static readonly List<Ragdoll> Moving = [];

    private readonly List<CorpseProp> _props = [];
    private HumanRagdoll? _limbs;
    private Transform _anchor = null!;
    private float _born;

    /// <summary>When he fell, or a blast has thrown him last.</summary>
    private float _thrown;

    private float _rested;
    private bool _headPosed;

    /// <param name="Space">Stands, faces and is sized like the fighter.</param>
    /// <param name="Velocity">How fast it was moving.</param>
    /// <param name="MassScale">1 for a person of 67 kg.</param>
    /// <param name="SinkDepth">Metres that the corpse sinks in the end; 0 leaves it to its size.</param>
    public readonly record struct Setup(Transform Space, Vector3 Velocity = default, float MassScale = 1f, float SinkDepth = 0f);

    /// <summary>What hangs on the chest goes here.</summary>
    public Transform? ChestBone { get; private set; }

    /// <summary>Never counted, stopped or cleared away for others: the body of a player or companion, and a dog while its charge burns.</summary>
    public bool Pinned { get; set; }

    /// <summary>It has stopped moving for good.</summary>
    public bool Frozen { get; private set; }

    /// <summary>It lies still, though something may push it yet.</summary>
    public bool AtRest => Frozen || (Rests(RagdollPart.Pelvis) && Rests(RagdollPart.Chest) && Rests(RagdollPart.Head));

    /// <summary>
    /// Lets a body go limp in the pose that it has, and takes its model away from the fighter. Null when the body lacks the bones for it,
    /// or when too many others fall at this moment.
    /// </summary>
    /// <param name="priority">It has to be shown, whoever else is falling.</param>
    public static Ragdoll? Create(Skeleton body, Setup setup, bool priority = false)
    {
        if (!MakeRoom(priority)) return null;
        if (HumanRagdoll.Build(body.Bone, setup.Space, GameLayers.Corpse, setup.Velocity, setup.MassScale) is not { } limbs) return null;
        if (body.Object.Get<Animator>() is { } animator) animator.Enabled = false;
        body.Transform.SetParent(null);
        var ragdoll = body.Object.Add<Ragdoll>(made =>
        {
            made._limbs = limbs;
            made.ChestBone = body.Bone(HumanBone.UpperChest) ?? body.Bone(HumanBone.Chest) ?? body.Bone(HumanBone.Spine);
            made.Register(body.Bone(HumanBone.Hips)!, limbs.Scale, setup.SinkDepth);
        });
        Moving.Add(ragdoll);
        return ragdoll;
    }

    /// <summary>Stops it for good, as it lies.</summary>
    public void Freeze()
    {
        if (Frozen) return;
        Appear();
        if (!Retiring)
            foreach (var prop in _props) prop.LayDown();
        Frozen = true;
        Moving.Remove(this);
        _limbs?.Freeze();
        foreach (var prop in _props) prop.Freeze();
    }

    protected override void OnUpdate()
    {
        Housekeep();
        if (!Frozen) Watch(Clock.Delta);
        if (Clock.Time >= _sinkAt) Sink();
    }

    protected override void OnLateUpdate()
    {
        if (_headPosed) return;
        _limbs?.PoseHead();
        _headPosed = Frozen;
    }

    protected override void OnDestroyed()
    {
        Moving.Remove(this);
        Corpses.Remove(this);
    }

    private void Watch(float delta)
    {
        foreach (var prop in _props) prop.Watch(delta);
        var (age, falls) = (Clock.Time - _born, Clock.Time - _thrown);
        // Who is thrown up is slow for a moment, too, and mustn't stay in the air.
        if (falls > TipAfter && Limb(RagdollPart.Chest) is { } chest && chest.Velocity.Length() < CalmSpeed)
        {
            if (falls > SlipAtMost && !AtRest) Freeze();
            else if (falls > SitAtMost) _limbs!.Calm = 3;
            else if (_limbs!.Calm == 0 && LieDown() && falls > CalmAfter) _limbs.Calm = 1;
        }

        if (age > Grace) _rested = AtRest ? _rested + delta : 0f;
        if (_rested > 0f) Appear();
        if (_rested >= (Device.IsMobile ? PhoneRestTime : RestTime) || (age >= (Device.IsMobile ? PhoneMostTime : MostTime) && !Flies)) Freeze();
    }

    /// <summary>A blast has just thrown him up again; stopped now, he would stay in the air.</summary>
    private bool Flies => Clock.Time - _thrown < LeastMoving && !AtRest;

    private bool Rests(RagdollPart part) =>
        _limbs?[part].Live() is not { Asleep: false } body || (body.Velocity.Length() <= RestSpeed && body.Spin.Length() <= RestSpin);

    /// <summary>Whoever hasn't been seen yet would appear on his feet.</summary>
    private bool MayBeStopped => !Pinned && _unseen.Count == 0;

    /// <summary>Stops the oldest who doesn't fly so that one more may fall.</summary>
    private static bool MakeRoom(bool priority)
    {
        while (Moving.Count >= (Device.IsMobile ? MostMovingOnPhones : MostMoving))
        {
            if (Moving.Find(static one => one.MayBeStopped) is not { } oldest) return true;
            var down = Moving.Find(static one => one.MayBeStopped && Clock.Time - one._born >= LeastMoving && !one.Flies);
            if (!priority && down is null) return false;
            (down ?? oldest).Freeze();
        }

        return true;
    }

    /// <summary>The fallen bump into the world and one another, never into those who are up, nor into what only shots feel: on the leaf of a gate they would hang upright.</summary>
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void PassTheLiving()
    {
        foreach (var layer in (ReadOnlySpan<int>)[GameLayers.Player, GameLayers.Enemy, GameLayers.Ally, GameLayers.ViewModel, GameLayers.PlayerClip, GameLayers.Planted])
            Physics.IgnoreLayers(GameLayers.Corpse, layer);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Moving.Clear();
        Corpses.Clear();
        _nextHousekeep = 0f;
    }
}
