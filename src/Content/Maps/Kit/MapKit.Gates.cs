namespace Quellor.Content;

/// <summary>Where enemies come from: a closed room outside the map, with a gate into it.</summary>
internal sealed partial class MapKit
{
    private const float RoomWidth = 11f;
    private const float RoomDepth = 7.5f;
    private const float RoomHeight = 3.6f;
    private const float GateWidth = 3.2f;
    private const float GateHeight = 3f;

    /// <summary>Where they stand: along the edge of the map and outwards, from the gate.</summary>
    private static readonly Vector2[] Places = [new(-4.2f, 4f), new(-4.2f, 6.2f), new(-1.4f, 5.2f), new(1.4f, 5.2f), new(4.2f, 6.2f), new(4.2f, 4f)];

    /// <param name="out">Yaw that leads out of the map.</param>
    public SpawnRegion Gate(string zone, string landmark, Vector3 at, float @out, int fromWave)
    {
        var turn = Look.Yaw(@out);
        var root = new SceneObject(zone, _group);
        root.Transform.SetPose(at, turn);
        var region = root.Add<SpawnRegion>();
        (region.zone, region.landmark, region.openFromWave) = (zone, landmark, fromWave);
        region.gate = Point("Entrance", Vector3.Zero);
        region.points = new Transform[Places.Length];
        for (var i = 0; i < Places.Length; i++) region.points[i] = Point($"Point {i}", new Vector3(Places[i].X, 0f, Places[i].Y));

        // A hair above the land outside, so that the two floors don't flicker.
        const float Half = RoomWidth * 0.5f, Door = GateWidth * 0.5f, Gap = 2.5f;
        var shell = new Piece("Shed wall");
        // The map's own wall has a gap around the gate, and covers the rest of the front.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Part(shell, side * Door, side * Gap, 0f, RoomHeight, 0f, 0.3f);
            Part(shell, side * Gap, side * Half, 0f, RoomHeight, 0.31f, 0.6f);
        }

        Part(shell, -Door, Door, GateHeight, RoomHeight, 0f, 0.3f);
        Part(shell, -Half, -Half + 0.3f, 0f, RoomHeight, 0.3f, RoomDepth);
        Part(shell, Half - 0.3f, Half, 0f, RoomHeight, 0.3f, RoomDepth);
        Part(shell, -Half, Half, 0f, RoomHeight, RoomDepth, RoomDepth + 0.3f);
        Part(shell, -2.6f, 2.6f, 0f, 2.6f, 2.4f, 2.6f);
        Weather(shell.Shape, at.Y, at.Y + RoomHeight);
        shell.Stand(_group, Palette.Sheet);
        var floor = new Piece("Shed floor");
        Part(floor, -Half, Half, -0.5f, 0f, 0f, RoomDepth);
        floor.Stand(_group, Palette.Concrete);
        var top = new Piece("Shed roof");
        Part(top, -Gap, Gap, RoomHeight, RoomHeight + 0.25f, 0f, 0.31f);
        Part(top, -Half, Half, RoomHeight, RoomHeight + 0.25f, 0.31f, RoomDepth + 0.3f);
        top.Stand(_group, Palette.Roof);
        // No player waits in there for those who come.
        var (a, b) = Corners(-Door, Door, 0f, GateHeight, 0f, 0.3f);
        Bar(a, b);
        Put("Gate frame", Model("Gate frame", GateModel), Palette.Painted, at, @out);
        if (landmark.Length > 0)
        {
            Backdrop("Sign board", Model("Sign board", () => new MeshBuilder().Painted(Color.Hex("#27434c"), Color.Hex("#7f949a")).BevelBox(Vector3.Zero, new Vector3(3.4f, 0.74f, 0.06f), 0.02f).Build("Sign board")),
                Palette.Painted, at + Vector3.Transform(new Vector3(0f, GateHeight + 1.08f, -0.1f), turn), @out, shadows: true);
            Sign(landmark.ToUpperInvariant(), at + Vector3.Transform(new Vector3(0f, GateHeight + 1.08f, -0.14f), turn), @out, 0.44f, Color.Hex("#f1e6c8"));
        }

        WallLamp(at + Vector3.Transform(new Vector3(0f, GateHeight + 0.35f, -0.12f), turn), @out + 180f, 7f, 10f);
        return region;

        Transform Point(string name, Vector3 local)
        {
            var point = new SceneObject(name, root.Transform);
            point.Transform.LocalPosition = local;
            point.Transform.LocalRotation = Look.Yaw(180f);
            return point.Transform;
        }

        void Part(Piece piece, float left, float right, float low, float high, float near, float far)
        {
            var (from, to) = Corners(left, right, low, high, near, far);
            piece.Block(from, to);
        }

        (Vector3 From, Vector3 To) Corners(float left, float right, float low, float high, float near, float far)
        {
            Vector3 one = at + Vector3.Transform(new Vector3(left, low, near), turn), other = at + Vector3.Transform(new Vector3(right, high, far), turn);
            return (Vector3.Min(one, other), Vector3.Max(one, other));
        }
    }

    /// <summary>Posts in warning colours and a rolled-up door.</summary>
    private static Mesh GateModel()
    {
        // Sunk a little into the floor.
        var shape = new MeshBuilder().Push(new Vector3(0f, -0.01f, 0f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            for (var i = 0; i < 8; i++)
            {
                shape.Painted(i % 2 == 0 ? Color.Hex("#d0a233") : Color.Hex("#2c2d2e"));
                shape.Box(new Vector3(side * (GateWidth * 0.5f + 0.02f), (i + 0.5f) * GateHeight / 8f, 0.1f), new Vector3(0.16f, GateHeight / 8f, 0.56f));
            }

        shape.Painted(Color.Hex("#6c757a"), Color.Hex("#a4adb2")).BevelBox(new Vector3(0f, GateHeight + 0.03f, 0.1f), new Vector3(GateWidth + 0.5f, 0.2f, 0.6f), 0.02f);
        shape.Painted(Color.Hex("#7c8487"));
        shape.Cylinder(new Vector3(-GateWidth * 0.5f, GateHeight - 0.1f, 0.48f), new Vector3(GateWidth * 0.5f, GateHeight - 0.1f, 0.48f), 0.19f, 10);
        return shape.Build("Gate frame");
    }
}
