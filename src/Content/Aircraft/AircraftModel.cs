namespace Quellor.Content;

/// <summary>A craft on the drawing board: its body, and the parts that hang on it by name. Metres; z is forward, the middle of the body is the origin.</summary>
internal sealed class AircraftModel
{
    private readonly List<(string Name, string? On, Vector3 At, Quaternion Turn, MeshBuilder? Shape)> _parts = [];

    public MeshBuilder Body { get; } = new();

    /// <summary>Of the first and the second part of every mesh.</summary>
    private static Material[] Looks => [AircraftPaint.Skin, AircraftPaint.Glass];

    /// <param name="on">The part that it hangs on; null is the body.</param>
    public AircraftModel Add(string name, Vector3 at, MeshBuilder? shape = null, Quaternion? turn = null, string? on = null)
    {
        _parts.Add((name, on, at, turn ?? Quaternion.Identity, shape));
        return this;
    }

    /// <summary>All of it in one piece, as it stands still, without what hangs on its parts.</summary>
    /// <param name="colours">What some parts are painted with, by their names.</param>
    public MeshBuilder Whole(IReadOnlyDictionary<string, Color> colours)
    {
        var whole = new MeshBuilder().Append(Body.Build("Whole"));
        foreach (var (name, on, at, turn, shape) in _parts)
            if (shape is not null && on is null) whole.Painted(colours.GetValueOrDefault(name, Color.White)).Push(at, turn).Append(shape.Build(name)).Pop();
        return whole;
    }

    public static void Define(string name, Func<AircraftModel> draw) => Templates.Define(name, Builder(name, draw));

    /// <summary>Meshes are made with the first copy, and shared by all.</summary>
    public static Action<SceneObject> Builder(string name, Func<AircraftModel> draw)
    {
        (string Name, string? On, Vector3 At, Quaternion Turn, Mesh? Mesh)[]? parts = null;
        return craft =>
        {
            parts ??= Bake(name, draw());
            var made = new Dictionary<string, Transform>();
            foreach (var (part, on, at, turn, mesh) in parts)
            {
                var holder = part == name ? craft : new SceneObject(part, on is null ? craft.Transform : made[on]);
                if (part != name) (holder.Transform.LocalPosition, holder.Transform.LocalRotation) = (at, turn);
                made[part] = holder.Transform;
                if (mesh is not null) holder.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Materials) = (mesh, Looks[..Math.Max(1, mesh.Parts.Length)]));
            }
        };
    }

    private static (string, string?, Vector3, Quaternion, Mesh?)[] Bake(string name, AircraftModel drawn) =>
    [
        (name, null, Vector3.Zero, Quaternion.Identity, drawn.Body.VertexCount > 0 ? drawn.Body.Build(name) : null),
        .. drawn._parts.Select(part => (part.Name, part.On, part.At, part.Turn, part.Shape?.Build($"{name} {part.Name}"))),
    ];
}
