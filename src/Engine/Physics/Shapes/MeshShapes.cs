using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>What collisions need to know of meshes. Worked out once for each mesh and size, and shared by all colliders.</summary>
internal static class MeshShapes
{
    private static readonly Shared<TriangleSurface> Surfaces = new((mesh, scale) => new TriangleSurface(mesh.Positions, mesh.Indices, scale));

    private static readonly Shared<ConvexHull> Hulls = new((mesh, scale) => new ConvexHull(Array.ConvertAll(mesh.Positions, corner => corner * scale)));

    public static TriangleSurface Surface(Mesh mesh, Vector3 scale) => Surfaces.Of(mesh, scale);

    public static ConvexHull Hull(Mesh mesh, Vector3 scale) => Hulls.Of(mesh, scale);

    /// <summary>Forgets what belongs to meshes that are gone, and remakes what belongs to changed ones.</summary>
    private sealed class Shared<T>(Func<Mesh, Vector3, T> make)
    {
        private readonly ConditionalWeakTable<Mesh, Dictionary<(int Version, Vector3 Scale), T>> _known = [];

        public T Of(Mesh mesh, Vector3 scale)
        {
            var sizes = _known.GetOrCreateValue(mesh);
            if (sizes.TryGetValue((mesh.Version, scale), out var shape)) return shape;
            foreach (var size in sizes.Keys)
                if (size.Version != mesh.Version) sizes.Remove(size);
            return sizes[(mesh.Version, scale)] = make(mesh, scale);
        }
    }
}
