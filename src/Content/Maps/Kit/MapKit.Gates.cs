namespace Quellor.Content;

/// <summary>Where enemies come from: a closed room outside the map, with a gate into it.</summary>
internal sealed partial class MapKit
{
    private const float RoomWidth = 11f;
    private const float RoomDepth = 7.5f;
    private const float RoomHeight = 3.6f;
    private const float GateWidth = 3.2f;
    private const float GateHeight = 3f;

    private readonly Material _stop = Surfaces.Glowing(Color.Hex("#ff3a22"), 2.6f);

    /// <summary>Where they stand: along the edge of the map and outwards, from the gate.</summary>
    private static readonly Vector2[] Places = [new(-4.2f, 4f), new(-4.2f, 6.2f), new(-1.4f, 5.2f), new(1.4f, 5.2f), new(4.2f, 6.2f), new(4.2f, 4f)];

    /// <param name="at">On the floor, at the inner face of the map's wall; farther out, frame and sign would vanish in it.</param>
    /// <param name="out">Yaw that leads out of the map.</param>
    /// <param name="gap">Width of the gap in the map's wall, when it is wider than the gate and as high as the wall.</param>
    public SpawnRegion Gate(string zone, string landmark, Vector3 at, float @out, int fromWave, GateFace? face = null, float gap = 0f)
    {
        face ??= GateFace.Shed;
        var turn = Look.Yaw(@out);
        var root = new SceneObject(zone, _group);
        root.Transform.SetPose(at, turn);
        var region = root.Add<SpawnRegion>();
        (region.zone, region.landmark, region.openFromWave) = (zone, landmark, fromWave);
        region.gate = Point("Entrance", Vector3.Zero);
        region.points = new Transform[Places.Length];
        for (var i = 0; i < Places.Length; i++) region.points[i] = Point($"Point {i}", new Vector3(Places[i].X, 0f, Places[i].Y));

        const float Half = RoomWidth * 0.5f, Door = GateWidth * 0.5f, Front = 0.31f;
        var shell = new Piece("Shed wall");
        var door = Corners(-Door, Door, -1f, GateHeight, -1f, 1f);
        Part(shell, -Half, Half, 0f, RoomHeight, Front, 0.6f, door);
        if (gap > GateWidth) Part(shell, gap * -0.5f, gap * 0.5f, 0f, RoomHeight, 0f, 0.3f, door);
        Part(shell, -Half, -Half + 0.3f, 0f, RoomHeight, 0.6f, RoomDepth);
        Part(shell, Half - 0.3f, Half, 0f, RoomHeight, 0.6f, RoomDepth);
        Part(shell, -Half, Half, 0f, RoomHeight, RoomDepth, RoomDepth + 0.3f);
        Part(shell, -2.6f, 2.6f, 0f, 2.6f, 2.4f, 2.6f);
        Grime(shell.Shape, (at.Y, at.Y + RoomHeight));
        shell.Stand(_group, face.Shell(Palette));
        // A hair above the land outside, so that the two floors don't flicker.
        var floor = new Piece("Shed floor");
        Part(floor, -Half, Half, -0.5f, 0.004f, 0f, RoomDepth);
        floor.Stand(_group, Palette.Concrete);
        var top = new Piece("Shed roof");
        Part(top, -Half, Half, RoomHeight, RoomHeight + 0.25f, Front, RoomDepth + 0.3f);
        if (gap > GateWidth) Part(top, gap * -0.5f, gap * 0.5f, RoomHeight, RoomHeight + 0.25f, 0f, Front);
        top.Stand(_group, Palette.Roof);
        // The hill outside would run through the room. It is cut within the walls, the floor and the roof, where nobody sees its edges.
        var (low, high) = Corners(0.15f - Half, Half - 0.15f, -0.25f, RoomHeight + 0.12f, 0f, RoomDepth + 0.15f);
        foreach (var land in _farLand)
            if (land.Mesh!.Bounds.Overlaps(new Bounds(low, high))) land.Mesh = new MeshBuilder().Append(land.Mesh).Hollow(new Bounds(low, high)).Build(land.Mesh.Name);
        // No player waits in there for those who come: red light says so, and whoever is pushed in comes out again.
        var (a, b) = Corners(-Door, Door, 0f, GateHeight, 0f, 2.2f);
        Bar(a, b);
        // Sunk a little, or its feet would share the floor's plane.
        var front = Backdrop(face.Name, Model(face.Name, face.Model), Palette.Painted, at - new Vector3(0f, 0.01f, 0f), @out, shadows: true);
        front.Layer = GameLayers.Planted;
        AsSeen(front, Leaves(front.Get<MeshRenderer>()!.Mesh!));
        Backdrop("Stop light", Model("Stop light", StopLight), _stop, at, @out);
        if (landmark.Length > 0 && face.SignAt > 0f)
        {
            Backdrop("Sign board", Model("Sign board", () => new MeshBuilder().Painted(Color.Hex("#27434c"), Color.Hex("#7f949a")).BevelBox(Vector3.Zero, new Vector3(3.4f, 0.74f, 0.06f), 0.02f)
                    .Box(new Vector3(-1.2f, -0.15f, 0.065f), new Vector3(0.1f, 0.3f, 0.08f)).Box(new Vector3(1.2f, -0.15f, 0.065f), new Vector3(0.1f, 0.3f, 0.08f)).Build("Sign board")),
                Palette.Painted, at + Vector3.Transform(new Vector3(0f, face.SignAt, -0.1f), turn), @out, shadows: true);
            Sign(landmark.ToUpperInvariant(), at + Vector3.Transform(new Vector3(0f, face.SignAt, -0.14f), turn), @out, Math.Min(0.44f, 3.65f / landmark.Length), Color.Hex("#f1e6c8"));
        }

        if (face.SignAt > 0f) WallLamp(at + Vector3.Transform(new Vector3(0f, Math.Min(face.SignAt, 4.08f) - 0.73f, -face.LampOut), turn), @out + 180f, 7f, 10f);
        return region;

        Transform Point(string name, Vector3 local)
        {
            var point = new SceneObject(name, root.Transform);
            point.Transform.LocalPosition = local;
            point.Transform.LocalRotation = Look.Yaw(180f);
            return point.Transform;
        }

        void Part(Piece piece, float left, float right, float low, float high, float near, float far, params ReadOnlySpan<(Vector3, Vector3)> holes)
        {
            var (from, to) = Corners(left, right, low, high, near, far);
            piece.Block(from, to, holes);
        }

        (Vector3 From, Vector3 To) Corners(float left, float right, float low, float high, float near, float far)
        {
            Vector3 one = at + Vector3.Transform(new Vector3(left, low, near), turn), other = at + Vector3.Transform(new Vector3(right, high, far), turn);
            return (Vector3.Min(one, other), Vector3.Max(one, other));
        }
    }

    /// <summary>What of a gate stands so far before the wall, on both sides of the opening, that a player could hide in it from shots.</summary>
    private static Bounds[] Leaves(Mesh gate)
    {
        const float Hides = 0.5f;
        var (left, right) = (Bounds.Empty, Bounds.Empty);
        foreach (var corner in gate.Positions)
        {
            if (corner.Y > 2f || corner.Z > 0f || MathF.Abs(corner.X) < GateWidth * 0.5f) continue;
            ref var side = ref corner.X < 0f ? ref left : ref right;
            side = side.With(corner with { Y = 0f }).With(corner with { Y = GateHeight, Z = 0f });
        }

        return Array.FindAll([left, right], static side => side.Size.Z > Hides);
    }

    /// <summary>A lamp on either jamb of the opening, and a line across the floor.</summary>
    private static Mesh StopLight()
    {
        var shape = new MeshBuilder().Box(new Vector3(0f, 0.014f, -0.22f), new Vector3(GateWidth - 0.1f, 0.016f, 0.07f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) shape.BevelBox(new Vector3(side * (GateWidth * 0.5f - 0.03f), 1.45f, -0.185f), new Vector3(0.07f, 0.5f, 0.12f), 0.01f);
        return shape.Build("Stop light");
    }
}
