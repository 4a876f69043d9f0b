namespace Quellor.Engine;

/// <summary>
/// Simpler versions of a mesh, for what is far away or casts a shadow. They are made aside when first wanted, and only drawn where nobody
/// can tell; until they are there, the mesh itself is drawn.
/// </summary>
internal sealed class CoarseMesh
{
    /// <summary>Meshes with fewer vertices cost less than the trouble.</summary>
    private const int Few = 48, FewInShadows = 24;

    /// <summary>A version that saves less than this share of the faces isn't worth its memory.</summary>
    private const float WorthKeeping = 0.8f;

    /// <summary>Every point may be off by what each version is allowed, and several together are seen sooner than one.</summary>
    private const float Caution = 0.6f;

    /// <summary>Metres by which each version may differ. Those between are only made where triangles are dear.</summary>
    private static readonly float[] Levels =
        [0.00125f, 0.0018f, 0.0025f, 0.0035f, 0.005f, 0.007f, 0.01f, 0.014f, 0.02f, 0.028f, 0.04f, 0.057f, 0.08f, 0.113f, 0.16f, 0.226f, 0.32f, 0.45f, 0.64f, 0.9f, 1.28f, 1.8f];

    private static readonly List<Task> Making = [];

    /// <summary>What is seen and what casts shadows, first for fine pictures, then where triangles are dear. Null until somebody asks.</summary>
    private readonly Mesh?[]?[] _kinds = new Mesh?[]?[4];

    /// <param name="unnoticed">Metres, in the mesh's own measure, that may go unnoticed.</param>
    /// <param name="outline">Only its outline counts.</param>
    public static Mesh For(Mesh mesh, float unnoticed, bool outline)
    {
        unnoticed *= Caution;
        if (unnoticed < Levels[0] || mesh.Positions.Length < (outline ? FewInShadows : Few)) return mesh;
        var rough = RenderQuality.Fast;
        ref var made = ref (mesh.Coarse ??= new CoarseMesh())._kinds[(rough ? 2 : 0) + (outline ? 1 : 0)];
        if (made is null)
        {
            made = new Mesh?[Levels.Length];
            Making.RemoveAll(static task => task.IsCompletedSuccessfully);
            Begin(mesh, outline, rough, made);
        }

        var level = Levels.Length - 1;
        while (unnoticed < Levels[level]) level--;
        return Volatile.Read(ref made[level]) ?? mesh;
    }

    /// <summary>Has the simpler versions ready before anybody sees it.</summary>
    public static void Prepare(Mesh mesh, bool casts)
    {
        For(mesh, 1f, outline: false);
        if (casts) For(mesh, 1f, outline: true);
    }

    /// <summary>How many meshes still lack theirs.</summary>
    public static int Waiting() => Making.Count(static task => !task.IsCompleted);

    /// <summary>Waits for all versions that are being made.</summary>
    /// <returns>False when there were none.</returns>
    public static bool Finish()
    {
        if (Making.Count == 0) return false;
        Task.WaitAll(Making);
        Making.Clear();
        return true;
    }

    private static void Begin(Mesh mesh, bool outline, bool rough, Mesh?[] made)
    {
        // Should the mesh change meanwhile, it gets other versions.
        var now = mesh.Same();
        Making.Add(Task.Run(() => Make(mesh, new MeshSimplifier(now, outline, rough), rough, made)));
    }

    private static void Make(Mesh mesh, MeshSimplifier simplifier, bool rough, Mesh?[] made)
    {
        var (last, faces) = (mesh, simplifier.Faces);
        for (var level = 0; level < Levels.Length; level++)
        {
            if (rough || level % 2 == 0) simplifier.Reduce(Levels[level]);
            if (simplifier.Faces < faces * WorthKeeping) (last, faces) = (simplifier.Build(), simplifier.Faces);
            Volatile.Write(ref made[level], last);
        }
    }
}
