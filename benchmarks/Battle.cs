namespace Quellor.Benchmarks;

/// <summary>Forty soldiers among houses: each finds its way around the others, walks with a controller, moves its hit volumes and looks about.</summary>
internal sealed class Battle : SceneDefinition
{
    public const int Soldiers = 40;

    public override string Name => "Battle";

    public override void Build()
    {
        var dice = new Dice(21);
        Block(new Vector3(0f, -0.5f, 0f), new Vector3(120f, 1f, 120f), 0f);
        for (var x = -4; x <= 4; x++)
            for (var z = -4; z <= 4; z++)
            {
                var corner = new Vector3(x * 12f, 0f, z * 12f);
                Block(corner + new Vector3(0f, 2f, 0f), new Vector3(dice.Range(4f, 7f), 4f, dice.Range(4f, 7f)), dice.Range(-10f, 10f));
                for (var i = 0; i < 12; i++) Block(corner + new Vector3(dice.Range(-6f, 6f), 0.4f, dice.Range(-6f, 6f)), new Vector3(dice.Range(0.2f, 0.9f)), dice.Range(0f, 90f));
            }

        for (var i = 0; i < Soldiers; i++)
        {
            var soldier = new SceneObject("Soldier");
            soldier.Transform.Position = new Vector3(i % 8 * 12f - 42f, 0f, i / 8 * 12f - 30f);
            soldier.Add<BattleSoldier>();
        }
    }

    public static Vector3 Somewhere(Dice dice) => new(dice.Range(-50f, 50f), 0f, dice.Range(-50f, 50f));

    private static void Block(Vector3 center, Vector3 size, float yaw)
    {
        var block = new SceneObject("Block");
        block.Transform.SetPose(center, Look.Yaw(yaw));
        block.Add<BoxCollider>(box => box.Size = size);
    }
}

internal sealed class BattleSoldier : Component
{
    private const int Volumes = 12, Looks = 10;

    private static readonly List<BattleSoldier> All = [];

    private readonly Transform[] _bones = new Transform[Volumes];
    private NavigationAgent _agent = null!;
    private CharacterController _body = null!;
    private Dice _dice = null!;

    /// <summary>How many of the others the soldiers have seen.</summary>
    public static int Seen { get; private set; }

    public static float Walked { get; private set; }

    protected override void OnCreated()
    {
        _dice = new Dice(All.Count);
        All.Add(this);
        _agent = Object.Add<NavigationAgent>(agent => agent.MovesBody = false);
        _body = Object.Add<CharacterController>();
        Object.Layer = 9;
        Physics.IgnoreLayers(9, 10);
        for (var i = 0; i < Volumes; i++)
        {
            // Two chains of six, as arms and legs hang on a trunk.
            var bone = new SceneObject("Bone", i % 6 == 0 ? Transform : _bones[i - 1]) { Layer = 10 };
            bone.Transform.LocalPosition = new Vector3(0f, i % 6 == 0 ? 0.3f : 0.22f, 0f);
            bone.Add<CapsuleCollider>(limb => (limb.Radius, limb.Height) = (0.08f, 0.35f));
            _bones[i] = bone.Transform;
        }
    }

    protected override void OnUpdate()
    {
        if (!_agent.PathPending && _agent.RemainingDistance < 1f) _agent.SetDestination(Battle.Somewhere(_dice));
        var before = Transform.Position;
        _body.Move((_agent.NextPosition - before).Flat() - new Vector3(0f, 0.1f, 0f));
        Walked += Vector3.Distance(before, Transform.Position);
        // Something held it up that the agent doesn't know of.
        if (Vector3.Distance(_agent.NextPosition, Transform.Position) > 0.5f) _agent.NextPosition = Transform.Position;
    }

    protected override void OnLateUpdate()
    {
        var swing = MathF.Sin(Clock.Time * 7f) * 20f;
        for (var i = 0; i < Volumes; i++) _bones[i].LocalRotation = Look.Euler(i % 2 == 0 ? swing : -swing, 0f);
        var eye = Transform.Position + new Vector3(0f, 1.6f, 0f);
        for (var i = 0; i < Looks; i++)
        {
            var other = All[(int)(_dice.Range(0f, 0.999f) * All.Count)];
            if (!Physics.Line(eye, other.Transform.Position + new Vector3(0f, 1.2f, 0f), 1)) Seen++;
        }
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        All.Clear();
        Seen = 0;
        Walked = 0f;
    }
}
