namespace Quellor.Engine;

/// <summary>Simple bodies that everybody shares: never change these meshes.</summary>
public static class Primitives
{
    /// <summary>Edge 1, around the origin.</summary>
    public static Mesh Cube { get; } = new MeshBuilder().Box(Vector3.Zero, Vector3.One).Build("Cube");

    /// <summary>Diameter 1.</summary>
    public static Mesh Sphere { get; } = new MeshBuilder().Sphere(Vector3.Zero, 0.5f, 16).Build("Sphere");

    /// <summary>1 wide and 2 high.</summary>
    public static Mesh Cylinder { get; } = new MeshBuilder().Cylinder(-Vector3.UnitY, Vector3.UnitY, 0.5f, 16).Build("Cylinder");

    /// <summary>1 wide and 2 high, caps included.</summary>
    public static Mesh Capsule { get; } =
        new MeshBuilder().Capsule(new Vector3(0f, -0.5f, 0f), new Vector3(0f, 0.5f, 0f), 0.5f, 14).Build("Capsule");

    /// <summary>Edge 1, seen from -z.</summary>
    public static Mesh Quad { get; } = Flat();

    /// <summary>An object with a mesh, a material and, if wanted, a fitting collider.</summary>
    public static SceneObject Make(string name, Mesh mesh, Material material, Transform? parent = null, bool collider = false)
    {
        var made = new SceneObject(name, parent);
        var renderer = made.Add<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.Material = material;
        if (!collider) return made;
        if (ReferenceEquals(mesh, Sphere)) made.Add<SphereCollider>();
        else if (ReferenceEquals(mesh, Capsule) || ReferenceEquals(mesh, Cylinder)) made.Add<CapsuleCollider>();
        else made.Add<BoxCollider>(box => (box.Center, box.Size) = (mesh.Bounds.Center, mesh.Bounds.Size));
        return made;
    }

    /// <summary>A solid box with a mesh of its own size, so that its surface isn't stretched.</summary>
    public static SceneObject Block(string name, Material material, Vector3 center, Vector3 size)
    {
        var block = Make(name, new MeshBuilder().Box(Vector3.Zero, size).Build(name), material, collider: true);
        block.Transform.Position = center;
        return block;
    }

    private static Mesh Flat()
    {
        var mesh = new MeshBuilder().Quad(new(-0.5f, -0.5f, 0f), new(-0.5f, 0.5f, 0f), new(0.5f, 0.5f, 0f), new(0.5f, -0.5f, 0f), -Vector3.UnitZ).Build("Quad");
        mesh.Coordinates = [new(0f, 0f), new(0f, 1f), new(1f, 1f), new(1f, 0f)];
        return mesh.Changed();
    }
}
