/*
 * Draws the navigation mesh and the agents' paths anew from the current state in late update. The
 * ground becomes one mesh, rebuilt when Navigation.Version changes: AddPatch lays plates over the
 * level stretches of a patch and AddEdges puts strips along borders without a neighbour. The ways
 * are renewed on every late update with a pool of line renderers that grows on demand. Disabling
 * the component hides both but keeps them for the next time.
 */
namespace Quellor.Engine;

/// <summary>
/// Shows where one can walk, for shots and for finding faults. Ground is green and dear ground orange, patch by patch; its edges are bright.
/// Lines are the ways that agents are on, red ones when they don't lead all the way.
/// </summary>
[Order(late: 10_000)]
public sealed class NavigationView : Component
{
    /// <summary>Above the ground, so that it shows on top.</summary>
    private const float Lift = 0.03f;

    private static readonly Color Ground = Color.Hex("#2fae7a"), Dear = Color.Hex("#f08a2e"), Edge = Color.Hex("#d8ffe9");
    private static readonly Color Way = Color.Hex("#ffe14d"), HalfWay = Color.Hex("#ff5a4d");

    private readonly List<LineRenderer> _lines = [];
    private readonly Material _lineMaterial = new("Ways") { Shading = Shading.Unlit, Blend = Blend.Alpha };
    private MeshRenderer _renderer = null!;
    private int _version = -1;

    /// <summary>0 is invisible, 1 solid.</summary>
    public float Strength { get; set; } = 0.5f;

    protected override void OnCreated()
    {
        _renderer = Object.Add<MeshRenderer>();
        _renderer.Material = new Material("Ground") { Shading = Shading.Unlit, Blend = Blend.Alpha, Color = Color.White.WithAlpha(Strength) };
    }

    protected override void OnEnabled() => _renderer.Enabled = true;

    protected override void OnDisabled()
    {
        _renderer.Enabled = false;
        foreach (var line in _lines) line.Enabled = false;
    }

    protected override void OnLateUpdate()
    {
        ShowGround();
        ShowWays();
    }

    private void ShowGround()
    {
        // Building walks through every square of every patch, so it is done once per version.
        // Without a mesh the version is not noted, and the next mesh is still picked up.
        if (Navigation.Mesh is not { } mesh || _version == Navigation.Version) return;
        _version = Navigation.Version;
        var builder = new MeshBuilder();
        // Patch numbers run through all tiles with room for MostPatches in each, so patch 3 of
        // tile 2 is 2 * MostPatches + 3. TileOf and PatchOf work with the same numbers.
        for (var tile = 0; tile < mesh.Tiles.Length; tile++)
            for (var i = 0; i < mesh.Tiles[tile].PatchCount; i++)
                AddPatch(builder, mesh, tile * MeshTile.MostPatches + i);
        // The new mesh replaces the renderer's reference to the old one, so the old one has to be
        // destroyed first.
        _renderer.Mesh.Live()?.Destroy();
        _renderer.Mesh = builder.Build("Ground");
    }

    private void ShowWays()
    {
        var count = 0;
        foreach (var agent in AgentCrowd.All)
        {
            if (!agent.HasPath) continue;
            // Lines are handed out in order, not tied to an agent, so colour, count and points are
            // all set again below.
            if (count == _lines.Count) _lines.Add(NewLine());
            var line = _lines[count++];
            var corners = agent.Path.Corners;
            line.Enabled = true;
            line.StartColor = line.EndColor = agent.PathStatus == PathStatus.Complete ? Way : HalfWay;
            line.Count = corners.Count;
            for (var i = 0; i < corners.Count; i++) line[i] = corners[i] + Vector3.UnitY * 0.15f;
        }

        // Lines left from a time when more agents had a path would otherwise go on showing old
        // ways.
        for (var i = count; i < _lines.Count; i++) _lines[i].Enabled = false;
    }

    private LineRenderer NewLine()
    {
        var line = new SceneObject("Way", Transform).Add<LineRenderer>();
        (line.Material, line.Width) = (_lineMaterial, 0.06f);
        return line;
    }

    /// <summary>
    /// Draws a patch row by row. The shade factor takes five values: numbers 0 to 4 give 0.75,
    /// 0.95, 1.15, 0.85 and 1.05, then it starts over.
    /// </summary>
    private static void AddPatch(MeshBuilder builder, NavigationMesh mesh, int number)
    {
        var cells = mesh.Cells;
        var patch = mesh.TileOf(number).Patch(number);
        var paint = patch.Area == NavigationArea.Walkable ? Ground : Dear;
        // Neighbours in slightly different shades can be told apart.
        builder.Painted(paint.Times(0.75f + number * 7 % 5 * 0.1f));
        for (var z = patch.FromZ; z <= patch.ToZ; z++)
        {
            var from = patch.FromX;
            for (var x = patch.FromX; x <= patch.ToX; x++)
            {
                var floor = FloorAt(mesh, x, z, number);
                AddEdges(builder, cells, z * cells.Width + x, floor);
                // Level stretches are drawn in one piece.
                if (x < patch.ToX && cells.Heights[FloorAt(mesh, x + 1, z, number)] == cells.Heights[floor]) continue;
                // The plate spans the squares from the last break to x, and its two ends need
                // their own floor index, since each column has its own.
                AddPlate(builder, cells, from, x, z, FloorAt(mesh, from, z, number), floor);
                from = x + 1;
            }
        }
    }

    /// <summary>
    /// Finds the floor of a patch within a column that may have several. The column must hold one,
    /// as the loop has no other end; callers stay inside the patch's rectangle.
    /// </summary>
    private static int FloorAt(NavigationMesh mesh, int x, int z, int patch)
    {
        var column = z * mesh.Cells.Width + x;
        var floor = mesh.Cells.Start[column];
        while (mesh.PatchOf[floor] != patch) floor++;
        return floor;
    }

    private static void AddPlate(MeshBuilder builder, WalkableCells cells, int fromX, int toX, int z, int fromFloor, int toFloor)
    {
        builder.Quad(Corner(fromX, fromFloor, -1f, -1f), Corner(fromX, fromFloor, -1f, 1f), Corner(toX, toFloor, 1f, 1f), Corner(toX, toFloor, 1f, -1f), Vector3.UnitY);

        Vector3 Corner(int x, int floor, float sideX, float sideZ)
        {
            // The sides are -1 or 1, so half a square leads from the middle to a corner. The
            // height is asked for at that corner, not taken from the middle.
            var corner = cells.Center(x, z, 0f) + new Vector3(sideX, 0f, sideZ) * (cells.Cell * 0.5f);
            return corner with { Y = cells.HeightAt(z * cells.Width + x, floor, corner) + Lift };
        }
    }

    private static void AddEdges(MeshBuilder builder, WalkableCells cells, int column, int floor)
    {
        const float width = 0.03f;
        var paint = builder.Paint;
        builder.Painted(Edge);
        for (var direction = 0; direction < 4; direction++)
        {
            if (cells.Beside(column, floor, direction) >= 0) continue;
            var half = cells.Cell * 0.5f;
            // A little higher than the plates, 0.039 m against 0.03 m, so that the strips are not
            // hidden in them.
            var middle = cells.Center(column, floor) + Vector3.UnitY * (Lift * 1.3f);
            var outward = direction switch { 0 => Vector3.UnitX, 1 => Vector3.UnitZ, 2 => -Vector3.UnitX, _ => -Vector3.UnitZ };
            // Swapping X and Z turns the outward direction into one along the border. With 0.2 m
            // squares the strip is 0.2 m long and reaches from 0.07 to 0.1 m off the middle.
            var along = new Vector3(outward.Z, 0f, outward.X) * half;
            Vector3 outer = middle + outward * half, inner = middle + outward * (half - width);
            builder.Quad(outer - along, outer + along, inner + along, inner - along, Vector3.UnitY);
        }

        // The caller set the patch's shade once for all its plates, so it must be put back after
        // each square.
        builder.Painted(paint);
    }
}
