namespace Quellor.Content;

/// <summary>Larger things that a port is made of.</summary>
internal sealed partial class MapKit
{
    /// <summary>A roof on four posts.</summary>
    public void Canopy(string name, (float From, float To) x, (float From, float To) z, float height)
    {
        var posts = new Piece(name + " steel");
        foreach (var px in (ReadOnlySpan<float>)[x.From + 0.1f, x.To - 0.1f])
            foreach (var pz in (ReadOnlySpan<float>)[z.From + 0.1f, z.To - 0.1f])
                posts.Bevelled(new Vector3(px - 0.07f, 0f, pz - 0.07f), new Vector3(px + 0.07f, height, pz + 0.07f), 0.015f);
        posts.Stand(_group, Palette.Trim);
        var top = new Piece(name + " roof");
        top.Block(new Vector3(x.From - 0.2f, height, z.From - 0.2f), new Vector3(x.To + 0.2f, height + 0.12f, z.To + 0.2f));
        top.Stand(_group, Palette.Roof);
    }

    public void SackStack((float From, float To) x, (float From, float To) z, float height) =>
        new Piece("Salt sack stack").Bevelled(new Vector3(x.From, 0f, z.From), new Vector3(x.To, height, z.To), 0.1f).Stand(_group, Palette.Painted);

    public void SaltPan((float From, float To) x, (float From, float To) z, float height) =>
        new Piece("Salt pan").Bevelled(new Vector3(x.From, 0f, z.From), new Vector3(x.To, height, z.To), 0.04f).Stand(_group, Palette.Steel);

    /// <summary>Anything round and upright.</summary>
    public void Tank(string name, Vector3 foot, float radius, float height)
    {
        var made = Put(name, new MeshBuilder().Cylinder(Vector3.Zero, new Vector3(0f, height, 0f), radius, 20).Build(name), Palette.Steel, foot);
        made.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (new MeshBuilder().Cylinder(Vector3.Zero, new Vector3(0f, height, 0f), radius, 12).Build(name), true));
    }

    /// <summary>A floor on posts with a railing on its open sides.</summary>
    public void Gallery(string name, (float From, float To) x, (float From, float To) z, float height) =>
        new Piece(name).Block(new Vector3(x.From, height - 0.16f, z.From), new Vector3(x.To, height, z.To)).Stand(_group, Palette.Steel);

    /// <summary>A heap of salt, too steep to walk on.</summary>
    public void Mound((float From, float To) x, (float From, float To) z, float height)
    {
        var size = new Vector3(x.To - x.From, height, z.To - z.From) * 0.5f;
        var heap = new MeshBuilder { Paint = new Color(0.97f, 0.97f, 0.98f) };
        heap.Push(Vector3.Zero, scale: new Vector3(size.X, 1f, size.Z)).Lathe([new(1f, 0f), new(0.62f, height * 0.55f), new(0.3f, height * 0.92f), new(0f, height)], 14, 80f).Pop();
        var mesh = heap.Build("Salt mound");
        var made = Put("Salt mound", mesh, Palette.Salt, new Vector3((x.From + x.To) * 0.5f, 0f, (z.From + z.To) * 0.5f));
        made.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (mesh, false));
    }
}
