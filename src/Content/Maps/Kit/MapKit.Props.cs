namespace Quellor.Content;

/// <summary>Containers, and the low things that one takes cover behind.</summary>
internal sealed partial class MapKit
{
    private static readonly Vector3 ContainerSize = new(6.1f, 2.6f, 2.44f);

    /// <summary>Whose containers they are.</summary>
    private static readonly string[] Owners = ["SALTWAY", "NORVIK", "CALDERA"];

    private readonly Dictionary<string, Mesh> _models = [];
    private int _numbered;

    private void Container(Place place, float floor)
    {
        var (x, z, along, high) = place;
        for (var i = 0; i < high; i++)
        {
            var tone = _dice.Range(0, Palette.Containers.Length);
            // Hands and cranes never put them down quite straight.
            var yaw = (along == 'x' ? 0f : 90f) + (_dice.Chance(0.5f) ? 180f : 0f) + (i > 0 ? _dice.Range(-1.5f, 1.5f) : 0f);
            var (owner, at) = (AnyOwner(), new Vector3(x, floor + i * ContainerSize.Y, z));
            PutSolid($"Cont_{tone}", ContainerOf(owner), Palette.Containers[tone], at, yaw);
            Number(owner, Palette.Containers[tone], at, yaw);
        }

        var half = (along == 'x' ? new Vector2(ContainerSize.X, ContainerSize.Z) : new Vector2(ContainerSize.Z, ContainerSize.X)) * 0.5f;
        foreach (var sx in (ReadOnlySpan<float>)[-1f, 1f])
            foreach (var sz in (ReadOnlySpan<float>)[-1f, 1f])
            {
                // Behind each corner one stands at the narrow end and looks along the side.
                var at = new Vector3(x + sx * (half.X - (along == 'x' ? -0.7f : 0.6f)), floor, z + sz * (half.Y - (along == 'x' ? 0.6f : -0.7f)));
                CoverSpot(at, along == 'x' ? new Vector3(-sx, 0f, 0f) : new Vector3(0f, 0f, -sz), low: false);
            }
    }

    public void Bollard(Vector3 foot) => PutSolid("Steel bollard", Model("Bollard", () => new MeshBuilder { Paint = Color.Hex("#3c4245") }
        .Lathe([new(0.26f, 0f), new(0.26f, 0.06f), new(0.16f, 0.1f), new(0.15f, 0.34f), new(0.24f, 0.4f), new(0.24f, 0.5f), new(0f, 0.54f)], 12).Build("Bollard")), Palette.Painted, foot);

    /// <summary>Containers that are only seen, behind the walls.</summary>
    public void FarStack(Vector3 foot, int high)
    {
        for (var i = 0; i < high; i++)
        {
            var (owner, paint, at, yaw) = (AnyOwner(), _dice.Pick(Palette.Containers), foot + Vector3.UnitY * (i * ContainerSize.Y), 90f + _dice.Range(-2f, 2f));
            Backdrop("Far stack", ContainerOf(owner), paint, at, yaw);
            Number(owner, paint, at, yaw);
        }
    }

    /// <summary>A container that a crane carries; its origin is its middle.</summary>
    public SceneObject CarriedContainer()
    {
        var middle = new SceneObject("Carried container", _group);
        MovingPart("Far container", middle.Transform, ContainerOf(Owners[0]), Palette.Containers[0], new Vector3(0f, ContainerSize.Y * -0.5f, 0f)).Transform.LocalRotation = Look.Yaw(90f);
        return middle;
    }

    /// <summary>A row of a plan, see <see cref="Place.Read"/>: low things to take cover behind, of whatever lies about here.</summary>
    /// <param name="models">Those of the palette, unless it is something special.</param>
    public void Cover(string row, float floor = 0f, params ReadOnlySpan<CoverModel> models)
    {
        foreach (var place in Place.Read(row)) CoverBlock(place, floor, models.IsEmpty ? _dice.Pick(Palette.Cover) : models[_dice.Range(0, models.Length)]);
    }

    /// <summary>A row of a plan: containers, as many on one another as it says.</summary>
    public void Containers(string row, float floor = 0f)
    {
        foreach (var place in Place.Read(row)) Container(place, floor);
    }

    /// <summary>The ground that a row of containers takes, as far as blades beside it would grow into the steel.</summary>
    /// <param name="size">Of what stands there, if it isn't containers.</param>
    public static ((float From, float To) X, (float From, float To) Z)[] FootprintsOf(string row, Vector3? size = null) =>
        [.. Place.Read(row).Select(place =>
        {
            const float Blade = 0.3f;
            var half = (size ?? ContainerSize) * 0.5f;
            float along = half.X + Blade, across = half.Z + Blade;
            var (x, z) = place.Along == 'x' ? (along, across) : (across, along);
            return ((place.X - x, place.X + x), (place.Z - z, place.Z + z));
        })];

    /// <summary>One stands on both long sides of it.</summary>
    private void CoverBlock(Place place, float floor, CoverModel model)
    {
        // One needn't kneel behind what is as high as a man.
        const float High = 1.65f, Room = 0.7f;
        var at = new Vector3(place.X, floor, place.Z);
        var (made, felt) = (Put(model.Name, Model(model.Name, model.Mesh), model.Material, at, place.Along == 'x' ? 0f : 90f), new Bounds(model.Size * new Vector3(-0.5f, 0f, -0.5f), model.Size * new Vector3(0.5f, 1f, 0.5f)));
        if (model.IsOpen) AsSeen(made, [felt], model.Plain is { } plain ? Model(model.Name + " plain", plain) : null);
        else made.Add<BoxCollider>(box => (box.Center, box.Size) = (felt.Center, felt.Size));
        var across = place.Along == 'x' ? Vector3.UnitZ : Vector3.UnitX;
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) CoverSpot(at + across * (side * (model.Size.Z * 0.5f + Room)), across * -side, low: model.Size.Y < High);
    }

    /// <summary>Half of them don't say whose they are.</summary>
    private string AnyOwner() => _dice.Chance(0.5f) ? "" : Owners[_looks.Range(0, Owners.Length)];

    private Mesh ContainerOf(string owner) => Model("Container " + owner, () => ContainerModel(owner));

    /// <summary>No two of a map have the same. It isn't part of the model, which all of an owner share; those that stand together are drawn as one.</summary>
    private void Number(string owner, Material paint, Vector3 foot, float yaw)
    {
        // A step that shares no divisor with their count leads to each of them once.
        const int First = 1000, Count = 9000, Step = 3571;
        var text = $"{(owner.Length > 0 ? owner[..3] : "ZIR")} {First + (1638 + _numbered++ * Step) % Count}";
        var shape = new MeshBuilder();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) Stencil(shape, text, 0.13f, new Vector3(side * 2.2f, 2.24f, side * (ContainerSize.Z * 0.5f - 0.04f)));
        Backdrop("Container number", shape.Build("Container number"), paint, foot, yaw);
    }

    /// <summary>Painted onto the ribs: it shares their place in the texture.</summary>
    private static void Stencil(MeshBuilder shape, string text, float height, Vector3 at)
    {
        var word = Lettering.Word(text, height, depth: 0f);
        var turned = at.Z < 0f ? 1f : -1f;
        for (var i = 0; i < word.Positions.Length; i++) word.Coordinates[i] = new Vector2(at.X + turned * word.Positions[i].X, at.Y + word.Positions[i].Y);
        shape.Painted(new Color(0.95f, 0.94f, 0.9f)).Push(at, Look.Yaw(turned > 0f ? 0f : 180f)).Append(word).Pop();
    }

    private Mesh Model(string name, Func<Mesh> build)
    {
        if (!_models.TryGetValue(name, out var mesh)) _models[name] = mesh = build();
        return mesh;
    }

    private static Mesh ContainerModel(string line)
    {
        const float L = 6.1f, H = 2.6f, W = 2.44f;
        var shape = new MeshBuilder { Paint = new Color(0.9f, 0.9f, 0.9f) };
        shape.Box(new Vector3(0f, H * 0.5f, 0f), new Vector3(L - 0.12f, H - 0.12f, W - 0.1f));
        // Only the sides are ribbed: on the frame ribs would look like notches in its edges.
        shape.TextureScale = 0f;
        shape.Painted(new Color(0.78f, 0.78f, 0.78f), Color.White);
        foreach (var y in (ReadOnlySpan<float>)[0.08f, H - 0.08f])
        {
            foreach (var z in (ReadOnlySpan<float>)[-1f, 1f]) shape.BevelBox(new Vector3(0f, y, z * (W * 0.5f - 0.06f)), new Vector3(L, 0.16f, 0.12f), 0.015f);
            foreach (var x in (ReadOnlySpan<float>)[-1f, 1f]) shape.BevelBox(new Vector3(x * (L * 0.5f - 0.06f), y, 0f), new Vector3(0.12f, 0.16f, W), 0.015f);
        }

        foreach (var x in (ReadOnlySpan<float>)[-1f, 1f])
            foreach (var z in (ReadOnlySpan<float>)[-1f, 1f])
                shape.BevelBox(new Vector3(x * (L * 0.5f - 0.08f), H * 0.5f, z * (W * 0.5f - 0.08f)), new Vector3(0.16f, H, 0.16f), 0.02f);

        // Two doors with hinges, and locking bars that stand in brackets and have a handle each.
        const float Door = L * 0.5f - 0.055f;
        shape.Painted(new Color(0.2f, 0.2f, 0.2f)).Box(new Vector3(Door, H * 0.5f, 0f), new Vector3(0.016f, H - 0.32f, 0.03f));
        foreach (var z in (ReadOnlySpan<float>)[-0.85f, -0.3f, 0.3f, 0.85f])
        {
            shape.Painted(new Color(0.72f, 0.72f, 0.74f)).Cylinder(new Vector3(Door + 0.04f, 0.15f, z), new Vector3(Door + 0.04f, H - 0.15f, z), 0.022f, 6, caps: false);
            foreach (var y in (ReadOnlySpan<float>)[0.3f, 0.95f, 1.7f, 2.3f]) shape.Box(new Vector3(Door + 0.025f, y, z), new Vector3(0.05f, 0.07f, 0.12f));
            shape.Painted(new Color(0.5f, 0.5f, 0.52f)).Box(new Vector3(Door + 0.05f, 1.12f, z + (z > 0f ? 0.16f : -0.16f)), new Vector3(0.02f, 0.045f, 0.36f));
        }

        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shape.Painted(new Color(0.45f, 0.45f, 0.45f));
            foreach (var y in (ReadOnlySpan<float>)[0.4f, 1f, 1.6f, 2.2f]) shape.Box(new Vector3(Door + 0.01f, y, side * 1.08f), new Vector3(0.03f, 0.11f, 0.1f));
            // Pockets for the forks of a lift.
            foreach (var x in (ReadOnlySpan<float>)[-0.95f, 0.95f]) shape.Painted(new Color(0.12f, 0.12f, 0.12f)).Box(new Vector3(x, 0.08f, side * (W * 0.5f - 0.001f)), new Vector3(0.34f, 0.1f, 0.006f));
        }

        shape.TextureScale = 1f;
        shape.Repaint(static (at, _, color) => color.Times(0.4f + 0.1f * Maths.Clamp01(at.Y / 1.2f)));
        if (line.Length > 0)
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) Stencil(shape, line, 0.6f, new Vector3(0f, 1.35f, side * (W * 0.5f - 0.04f)));
        return shape.Build("Container " + line);
    }
}
