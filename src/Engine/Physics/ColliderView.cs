/*
 * Draws the running colliders on the chosen layers as a single mesh, built anew in each late
 * update. PaintOf picks the colour from the collider's present state, and Add turns its posed
 * shape into triangles in the shared builder. The renderer made in OnCreated holds the result and
 * is switched on and off along with this component.
 */
namespace Quellor.Engine;

/// <summary>
/// Shows all colliders as coloured glass, for shots and for finding faults. Scenery is grey, what has moved on its own blue,
/// triggers yellow, characters green, awake bodies orange and sleeping ones violet.
/// </summary>
[Order(late: 10_000)]
public sealed class ColliderView : Component
{
    private static readonly Color Scenery = Color.Hex("#9aa7b0"), Mover = Color.Hex("#3f8fe0"), Trigger = Color.Hex("#f2d23c");
    private static readonly Color Character = Color.Hex("#52c46a"), Awake = Color.Hex("#f08a2e"), Sleeping = Color.Hex("#9a6fd8");

    private readonly List<Collider> _colliders = [];
    private MeshRenderer _renderer = null!;

    /// <summary>The layers to show.</summary>
    public int Mask { get; set; } = Physics.Everything;

    /// <summary>0 is invisible, 1 solid.</summary>
    public float Strength { get; set; } = 0.45f;

    protected override void OnCreated()
    {
        _renderer = Object.Add<MeshRenderer>();
        _renderer.Material = new Material("Colliders") { Blend = Blend.Alpha, Color = Color.White.WithAlpha(Strength) };
    }

    protected override void OnEnabled() => _renderer.Enabled = true;

    protected override void OnDisabled() => _renderer.Enabled = false;

    protected override void OnLateUpdate()
    {
        Scenes.FindAll(_colliders);
        var builder = new MeshBuilder();
        foreach (var collider in _colliders)
            if (collider.Running && Layers.Contains(Mask, collider.Object.Layer)) Add(builder.Painted(PaintOf(collider)), collider.Posed());
        // A new mesh comes each frame, so the last one is destroyed first, or they would pile up.
        _renderer.Mesh.Live()?.Destroy();
        _renderer.Mesh = builder.Build("Colliders");
    }

    /// <summary>
    /// The order decides: a trigger stays yellow even on a body, and a kinematic body gets the
    /// sleeping colour while awake.
    /// </summary>
    private static Color PaintOf(Collider collider)
    {
        if (collider.IsTrigger) return Trigger;
        if (collider is CharacterController) return Character;
        if (collider.Carrier.Live() is { } body) return body.Asleep || body.Kinematic ? Sleeping : Awake;
        return collider.HasMoved ? Mover : Scenery;
    }

    private static void Add(MeshBuilder builder, in QueryShape shape)
    {
        // A hair larger than what it stands for, so that it shows on top.
        const float More = 0.004f;
        switch (shape.Kind)
        {
            case ShapeKind.Sphere:
                builder.Sphere(shape.Position, shape.Radius + More, 12);
                return;
            case ShapeKind.Capsule:
                // HalfCore reaches from the middle to the centre of each cap: with 0.5 and a
                // radius of 0.5 the drawn length is 2.008.
                builder.Capsule(shape.Position - shape.Up * shape.HalfCore, shape.Position + shape.Up * shape.HalfCore, shape.Radius + More, 12);
                return;
            case ShapeKind.Box:
                // Box takes full edges, so a half size of 0.5 becomes 1.008.
                builder.Push(shape.Position, shape.Rotation()).Box(Vector3.Zero, (shape.HalfSize + new Vector3(More)) * 2f).Pop();
                return;
            case ShapeKind.Surface:
                builder.Push(shape.Position, shape.Rotation());
                var corners = shape.Surface!.Corners;
                // Three corners in a row make one triangle, moved out along its own normal.
                for (var i = 0; i < corners.Length; i += 3)
                {
                    var normal = Vector3.Cross(corners[i + 1] - corners[i], corners[i + 2] - corners[i]).Direction();
                    builder.Triangle(corners[i] + normal * More, corners[i + 1] + normal * More, corners[i + 2] + normal * More, normal);
                }

                builder.Pop();
                return;
            default:
                builder.Push(shape.Position, shape.Rotation());
                AddHull(builder, shape.Hull!);
                builder.Pop();
                return;
        }
    }

    /// <summary>Each side of a hull as a fan of triangles around its middle.</summary>
    private static void AddHull(MeshBuilder builder, ConvexHull hull)
    {
        foreach (var plane in hull.Planes)
        {
            var normal = plane.AsVector3();
            // A corner belongs to this side when its distance along the normal matches W to within
            // 0.001. Each plane needs at least one such corner, since side[0] is read below.
            var side = hull.Corners.Where(corner => Math.Abs(Vector3.Dot(normal, corner) - plane.W) < 1e-3f).ToList();
            var middle = side.Aggregate(Vector3.Zero, (sum, corner) => sum + corner) / side.Count;
            var right = (side[0] - middle).Direction();
            var up = Vector3.Cross(normal, right);
            // Sorting by angle around the middle puts neighbours next to each other; unsorted, the
            // fan's triangles would overlap.
            side.Sort((a, b) => Turn(a).CompareTo(Turn(b)));
            // The remainder closes the fan: of four corners, the last pairs with the first.
            for (var i = 0; i < side.Count; i++) builder.Triangle(middle, side[i], side[(i + 1) % side.Count], normal);

            float Turn(Vector3 corner) => MathF.Atan2(Vector3.Dot(corner - middle, up), Vector3.Dot(corner - middle, right));
        }
    }
}
