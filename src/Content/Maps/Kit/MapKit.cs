namespace Quellor.Content;

/// <summary>
/// What maps are built of. A map calls these pieces with the numbers of its plan; x is east, z north, ranges run from low to high.
/// </summary>
internal sealed partial class MapKit(Palette palette, int seed)
{
    private readonly Dice _dice = new(seed);

    /// <summary>For what nobody bumps into, so that more litter doesn't change what soldiers hide behind.</summary>
    private readonly Dice _looks = new(seed + 1);
    private Transform _group = new SceneObject("Map").Transform;

    public Palette Palette { get; } = palette;

    /// <summary>What the present group's pieces hang on.</summary>
    public Transform Root => _group;

    /// <summary>What follows hangs below an object of this name. Materials are no part of it: see <see cref="SurfaceLookup"/>.</summary>
    public void Group(string name) => _group = new SceneObject(name).Transform;

    /// <summary>True where none of these houses and pits stands; for what lies and grows on the ground.</summary>
    public static bool IsOutside(((float From, float To) X, (float From, float To) Z)[] footprints, float x, float z) =>
        !Array.Exists(footprints, house => x > house.X.From && x < house.X.To && z > house.Z.From && z < house.Z.To);

    public SceneObject Put(string name, Mesh mesh, Material material, Vector3 at, float yaw = 0f)
    {
        var made = new SceneObject(name, _group);
        made.Transform.SetPose(at, Look.Yaw(yaw));
        var renderer = made.Add<MeshRenderer>();
        (renderer.Mesh, renderer.Material, renderer.Static) = (mesh, material, true);
        return made;
    }

    /// <summary>The same with a box around it that one bumps into.</summary>
    /// <param name="felt">What players bump into, if a box around all would be mostly air. Shots and soldiers then meet what one sees.</param>
    public SceneObject PutSolid(string name, Mesh mesh, Material material, Vector3 at, float yaw = 0f, params ReadOnlySpan<Bounds> felt)
    {
        var made = Put(name, mesh, material, at, yaw);
        if (felt.IsEmpty) made.Add<BoxCollider>(box => (box.Center, box.Size) = (mesh.Bounds.Center, mesh.Bounds.Size));
        else AsSeen(made, felt);
        return made;
    }

    /// <summary>Furniture that is mostly air, such as shelves and desks: shots pass between its boards, people don't.</summary>
    public void PutOpen(string name, Mesh mesh, Material material, Vector3 at, float yaw = 0f) => PutSolid(name, mesh, material, at, yaw, mesh.Bounds);

    /// <summary>Something large that stops shots where one sees it. Players feel one box around it, so that nobody gets stuck below it or climbs it by its edges.</summary>
    public void PutMachine(string name, Mesh mesh, Vector3 at, float yaw = 0f) => PutSolid(name, mesh, Palette.Painted, at, yaw, mesh.Bounds);

    /// <summary>Lets shots and soldiers meet the very surface of a thing, and players these boxes.</summary>
    /// <param name="plain">That surface without what is too fine to bump into.</param>
    public static void AsSeen(SceneObject made, ReadOnlySpan<Bounds> felt, Mesh? plain = null)
    {
        made.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (plain ?? made.Get<MeshRenderer>()!.Mesh, false));
        var bar = new SceneObject("Bar", made.Transform) { Layer = GameLayers.PlayerClip };
        foreach (var part in felt) bar.Add<BoxCollider>(box => (box.Center, box.Size) = (part.Center, part.Size));
    }

    /// <summary>Something on wheels. The ground below it lies in the shade, also under a grey sky: otherwise it would hover.</summary>
    public SceneObject Park(string name, Mesh mesh, Vector3 at, float yaw = 0f, params ReadOnlySpan<Bounds> felt)
    {
        const float Around = 0.3f;
        var size = mesh.Bounds.Size * 0.5f;
        Spill("Shade", _underneath, at + new Vector3(0f, 0.016f, 0f), new Vector2(size.X + Around, size.Z + Around), yaw);
        return felt.IsEmpty ? PutSolid(name, mesh, Palette.Painted, at, yaw, mesh.Bounds) : PutSolid(name, mesh, Palette.Painted, at, yaw, felt);
    }

    private static readonly SurfaceEffect Underneath = new("shade underneath", "s.alpha *= (1.0 - smoothstep(0.5, 1.0, abs(uv.x))) * (1.0 - smoothstep(0.76, 1.0, abs(uv.y)));");

    private readonly Material _underneath = new("Shade") { Color = Color.Black.WithAlpha(0.74f), Smoothness = 0f, Blend = Blend.Alpha, Effect = Underneath, Queue = -4 };
}
