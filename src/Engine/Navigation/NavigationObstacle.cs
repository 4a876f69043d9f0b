namespace Quellor.Engine;

/// <summary>
/// Takes its place out of the navigation mesh while it runs and stands still. Its colliders are no part of the ground,
/// so the way is free again when it is switched off.
/// </summary>
public sealed class NavigationObstacle : Component
{
    /// <summary>Seconds that it must rest after a move.</summary>
    private const float RestTime = 0.5f;

    private static readonly List<NavigationObstacle> All = [];

    private Footprint? _carved;
    private Vector3 _lastPosition;
    private float _lastYaw;
    private float _rested;

    public Vector3 Center { get; set; }

    /// <summary>Full edge lengths. A round obstacle is as wide as <c>Size.X</c>.</summary>
    public Vector3 Size { get; set; } = Vector3.One;

    /// <summary>An upright pillar instead of a box.</summary>
    public bool Round { get; set; }

    /// <summary>Carves every obstacle anew into a mesh that was just built.</summary>
    internal static void CarveAll()
    {
        foreach (var obstacle in All)
        {
            obstacle._carved = null;
            obstacle.Carve();
        }
    }

    protected override void OnEnabled()
    {
        All.Add(this);
        Carve();
    }

    protected override void OnUpdate()
    {
        if (Vector3.DistanceSquared(Transform.Position, _lastPosition) > 0.01f || MathF.Abs(Maths.DeltaAngle(Transform.Angles.Y, _lastYaw)) > 5f)
        {
            Restore();
            Remember();
        }
        else if (_carved is null && (_rested += Clock.Delta) >= RestTime)
        {
            Carve();
        }
    }

    protected override void OnDisabled()
    {
        All.Remove(this);
        Restore();
    }

    private void Remember()
    {
        _lastPosition = Transform.Position;
        _lastYaw = Transform.Angles.Y;
        _rested = 0f;
    }

    private void Carve()
    {
        Remember();
        var footprint = new Footprint(Transform.TransformPoint(Center), Vector3.Abs(Size * Transform.Scale) * 0.5f, _lastYaw, Round);
        if (Navigation.Block(footprint)) _carved = footprint;
    }

    private void Restore()
    {
        if (_carved is { } carved) Navigation.Free(carved);
        _carved = null;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => All.Clear();
}
