/*
 * Collects the posed shapes of a scene's fixed colliders and answers two questions about them:
 * which surfaces lie under a point, and whether an upright capsule fits somewhere. OfScene picks
 * the colliders, and the constructor puts one box for each shape into a tree. A query walks that
 * tree with a small visitor struct, which gets the index of a box and tests the exact shape at the
 * same index. Each query makes its own visitor, so the results of one don't mix with those of
 * another. Dispose releases the tree, so it comes after the last query.
 */
using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>
/// A copy of everything in the scene that stands still, to be looked at from many threads while a mesh is built.
/// What can move or be cleared away isn't part of it: bodies, characters, and obstacles, which carve their own place.
/// </summary>
internal sealed class StaticGeometry : IDisposable
{
    public const int MostSurfaces = 32;

    private readonly QueryShape[] _shapes;
    private readonly BoxTree _tree = new();

    private StaticGeometry(QueryShape[] shapes)
    {
        _shapes = shapes;
        var boxes = new Bounds[shapes.Length];
        // Box i must belong to shape i, because the visitors use the tree's item number as an
        // index into the shapes.
        for (var i = 0; i < shapes.Length; i++)
        {
            boxes[i] = shapes[i].Bounds();
            Bounds = Bounds.With(boxes[i]);
        }

        _tree.Build(boxes);
    }

    /// <summary>A surface that faces up.</summary>
    public readonly record struct Surface(float Height, float NormalY);

    public Bounds Bounds { get; } = Bounds.Empty;

    public static StaticGeometry OfScene(int mask)
    {
        var shapes = new List<QueryShape>();
        foreach (var collider in Scenes.FindAll<Collider>())
        {
            // A layer counts when its bit is set in the mask: layer 3 needs bit 8.
            if (collider.IsTrigger || ((1 << collider.Object.Layer) & mask) == 0 || CanGoAway(collider.Object)) continue;
            shapes.Add(collider.Posed());
        }

        return new StaticGeometry([.. shapes]);
    }

    public void Dispose() => _tree.Dispose();

    public void AddTo(ref ContentHash hash)
    {
        foreach (ref readonly var shape in _shapes.AsSpan())
        {
            hash.Add((int)shape.Kind);
            hash.Add(shape.Position);
            hash.Add(shape.Up);
            hash.Add(shape.Forward);
            hash.Add(shape.HalfSize);
            hash.Add(shape.Radius);
            hash.Add(shape.HalfCore);
            foreach (var corner in shape.Surface is { } surface ? surface.Corners : shape.Hull?.Corners) hash.Add(corner);
        }
    }

    /// <summary>Every surface below a point, highest first.</summary>
    [SkipLocalsInit]
    public int SurfacesBelow(Vector3 from, Span<Surface> found)
    {
        var visitor = new SurfaceFinder { Shapes = _shapes, From = from, Found = found };
        // The ray ends 1 below the lowest box: from a height of 10 with the lowest point at -2 it
        // is 13 long, so the bottommost surface is still met.
        _tree.Ray(from, -Vector3.UnitY, Vector3.Zero, from.Y - Bounds.Min.Y + 1f, ref visitor);
        return visitor.Count;
    }

    /// <summary>True when an upright capsule touches nothing.</summary>
    public bool IsFree(Vector3 low, Vector3 high, float radius)
    {
        var visitor = new Bump { Shapes = _shapes, Body = new CapsuleVolume(low, high, radius) };
        // The box encloses the capsule with its round ends. Bump answers false at a touch, and
        // that becomes the result here.
        return _tree.Overlap(low - new Vector3(radius), high + new Vector3(radius), ref visitor);
    }

    private static bool CanGoAway(SceneObject thing) =>
        thing.GetInParents<RigidBody>() is not null || thing.GetInParents<CharacterController>() is not null
        || thing.GetInParents<NavigationAgent>() is not null || thing.GetInParents<NavigationObstacle>() is not null;

    private ref struct SurfaceFinder : IRayVisitor
    {
        public QueryShape[] Shapes;
        public Vector3 From;
        public Span<Surface> Found;
        public int Count;

        [SkipLocalsInit]
        public float Visit(int item, float reach)
        {
            ref readonly var shape = ref Shapes[item];
            var ray = new RayProbe(From, -Vector3.UnitY);
            if (shape.Surface is { } surface)
            {
                // One mesh may have several floors.
                Span<Contact> floors = stackalloc Contact[MostSurfaces];
                foreach (ref readonly var floor in floors[..surface.MeetsAll(shape, ray, reach, floors)]) Add(floor);
            }
            else if (ray.Meets(shape, reach, out var top))
            {
                Add(top);
            }

            // The reach stays as it was, since a shorter one would hide the surfaces further down.
            return reach;
        }

        private void Add(in Contact contact)
        {
            // The length of the caller's span caps the count.
            if (Count == Found.Length) return;
            var surface = new Surface(From.Y - contact.Distance, contact.Normal.Y);
            var at = Count++;
            // Lower surfaces move back one place to make room: with 5 and 1 found, a 3 pushes the
            // 1 to index 2 and lands at index 1.
            for (; at > 0 && Found[at - 1].Height < surface.Height; at--) Found[at] = Found[at - 1];
            Found[at] = surface;
        }
    }

    private struct Bump : IBoxVisitor
    {
        public QueryShape[] Shapes;
        public CapsuleVolume Body;

        public readonly bool Visit(int item) => !Body.Touches(Shapes[item]);
    }
}
