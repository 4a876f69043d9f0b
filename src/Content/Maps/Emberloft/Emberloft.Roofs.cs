namespace Quellor.Content;

/// <summary>The bodies of the houses, and how one gets from roof to roof.</summary>
public sealed partial class Emberloft
{
    private const float Skin = 0.04f;

    private static Material Tar => field ??= MapKit.Felt(new Color(2.3f, 2.1f, 1.92f));

    private void BuildRoofs()
    {
        _kit.Group("Houses");
        var (tar, zinc) = (Tar, Surfaces.Sheet("#8b8f8c"));
        //     name   x                z                 y   surface
        House("A",   (-15.5f, 12.5f), (18f, 40f),       A,   Surfaces.Slabs("#a99a88").With(Surfaces.Earth("#8d7a66"), 0.4f));
        House("B",   (-30f, 12.5f),   (-12.5f, 18f),    0f,  tar);
        House("C",   (-46f, -15.5f),  (18f, 40f),       C,   Surfaces.Planks("#a5835f"));
        House("D",   (-24f, 16.5f),   (-40f, -12.5f),   D,   tar);
        House("E",   (17.3f, 46f),    (12.6f, 40f),     A,   zinc);
        House("F",   (17.3f, 46f),    (-12.8f, 9f),     0f,  tar);
        House("pad", (16.5f, 42f),    (-42f, -12.8f),   Pad, Surfaces.Concrete("#8d8f8e").With(Surfaces.Earth("#8d7a66"), 0.42f));
    }

    /// <summary>A body of brick down to the street, and what one walks on.</summary>
    private void House(string name, (float From, float To) x, (float From, float To) z, float top, Material surface)
    {
        _kit.Block($"Brick house {name}", x, z, (Street - 1f, top - Skin), _kit.Palette.Brick);
        _kit.Land($"Concrete top {name}", x, z, top, surface, 1.7f, (px, pz) => new Color(1f, 0.95f, 0.9f).Times(0.72f + 0.5f * Noise.Layered(px * 0.17f + top, pz * 0.17f, 3)));
        // A cornice closes the edge.
        var trim = new MeshBuilder().Painted(new Color(0.66f, 0.6f, 0.54f), Color.White);
        foreach (var (at, size) in (ReadOnlySpan<(Vector3, Vector3)>)
                 [
                     (new((x.From + x.To) * 0.5f, top - 0.14f, z.From - 0.05f), new(x.To - x.From + 0.2f, 0.26f, 0.14f)), (new((x.From + x.To) * 0.5f, top - 0.14f, z.To + 0.05f), new(x.To - x.From + 0.2f, 0.26f, 0.14f)),
                     (new(x.From - 0.05f, top - 0.14f, (z.From + z.To) * 0.5f), new(0.14f, 0.25f, z.To - z.From - 0.06f)), (new(x.To + 0.05f, top - 0.14f, (z.From + z.To) * 0.5f), new(0.14f, 0.25f, z.To - z.From - 0.06f)),
                 ]) trim.BevelBox(at, size, 0.02f);
        _kit.Backdrop("Cornice", trim.Build("Cornice"), _kit.Palette.Painted);
    }

    private void BuildWays()
    {
        _kit.Group("Ways");
        var (iron, wood) = (_kit.Palette.Steel, _kit.Palette.Wood);
        _kit.Steps("Stone approach", (-2.6f, 0.2f), (11f, 17.99f), A, towards: 0f);
        _kit.Stairs("Metal east steps", (8.5f, 11f), (11f, 17.99f), A, towards: 0f, iron, rails: "EW");
        _kit.Stairs("Metal loft steps", (-17.8f, -15.56f), (23f, 36.6f), (C, A), towards: 180f, iron, rails: "W");
        _kit.Gallery("Metal loft landing", (-17.8f, -15.56f), (20.9f, 22.99f), (C, A), "W, S");
        _kit.Stairs("Wood garden steps", (-29f, -26.5f), (18.01f, 24.4f), (C, 0f), towards: 180f, wood, rails: "EW");
        Gantry("Metal north gantry", (26f, 29f), A);
        Gantry("Metal south gantry", (-3f, -0.4f), 0f);
        _kit.Stairs("Metal side stair", (30f, 32.5f), (5f, 12.55f), A, towards: 0f, iron, rails: "EW");
        _kit.Steps("Stone party steps W", (-13f, -10f), (-15f, -12.51f), (D, 0f), towards: 0f);
        _kit.Steps("Stone party steps E", (5f, 8f), (-15f, -12.51f), (D, 0f), towards: 0f);
        _kit.Stairs("Metal pad fire stair", (14.3f, 16.44f), (-38f, -21.5f), (D, Pad), towards: 0f, iron, rails: "W");
        _kit.Gallery("Metal pad landing W", (14.3f, 16.44f), (-21.49f, -20f), (D, Pad), "W, N");
        _kit.Stairs("Metal pad wall stair", (20f, 34.5f), (-12.74f, -10.6f), Pad, towards: 270f, iron, rails: "N");
        _kit.Gallery("Metal pad landing N", (17.5f, 19.99f), (-12.74f, -10.6f), Pad, "N, W");
        foreach (var (from, to) in (ReadOnlySpan<(Vector3, Vector3)>)
                 [
                     (new(12.5f, 3.5f, 26f), new(17.3f, 5f, 29f)), (new(12.5f, -0.5f, -3f), new(17.3f, 1f, -0.4f)), (new(30f, 0.4f, 5f), new(32.5f, 4.6f, 12.6f)), (new(14.3f, -0.8f, -38f), new(16.5f, 8.6f, -20f)),
                     (new(17.5f, 0.4f, -12.8f), new(34.5f, 8.6f, -10.6f)), (new(-17.8f, -3.1f, 20.9f), new(-15.5f, 4.6f, 36.6f)),
                 ]) _kit.Costly(from, to);
    }

    /// <summary>A bridge of scaffold over the alley.</summary>
    private void Gantry(string name, (float From, float To) z, float floor)
    {
        _kit.Block(name, (12.5f, 17.3f), z, (floor - 0.2f, floor - 0.012f), Surfaces.Plates("#9c958a"));
        _kit.Rails((12.4f, 17.4f), z, floor, "N, S");
        var steel = new MeshBuilder().Painted(Color.Hex("#7a3f2c"), Color.Hex("#c08a70"));
        foreach (var side in (ReadOnlySpan<float>)[z.From + 0.15f, z.To - 0.15f])
        {
            steel.Box(new Vector3(14.9f, floor - 0.36f, side), new Vector3(4.8f, 0.3f, 0.16f));
            foreach (var x in (ReadOnlySpan<float>)[12.45f, 17.35f]) steel.Cylinder(new Vector3(x, floor - 2.6f, side), new Vector3(14.9f, floor - 0.5f, side), 0.06f, 5, caps: false);
        }

        _kit.Backdrop("Gantry steel", steel.Build("Gantry steel"), _kit.Palette.Painted, shadows: true);
    }

    /// <summary>Old houses tower around the block. Behind some windows somebody has left the light on; behind others it burns.</summary>
    private void BuildTenements()
    {
        _kit.Group("Tenements");
        var (brick, rose, ochre) = (_kit.Palette.Brick, Surfaces.Plaster("#b98d74"), Surfaces.Plaster("#c2a078"));
        _kit.Wall("Brick tenements N", (-46f, 46f), (40f, 40.3f), (C, 10f), brick, (30.4f, 33.6f, A - 0.5f, A + 3f));
        _kit.Wall("Stone tenements E", (46f, 46.3f), (-12.8f, 40f), (-2f, 10f), ochre, (-4.6f, -1.4f, -0.5f, 3f), (18.4f, 21.6f, A - 0.5f, A + 3f));
        _kit.Wall("Stone tenement W", (-46.3f, -46f), (17.6f, 40f), (C, 6f), rose, (31.1f, 34.3f, C, C + 3f));
        _kit.Wall("Brick laundry", (-30.3f, -30f), (-12.5f, 18f), 6f, brick, (-8.6f, -5.4f, 0f, 3f));
        _kit.Wall("Stone tenement SW", (-24.3f, -24f), (-40f, -12.5f), (D, 5f), rose);
        _kit.Wall("Stone tenement SW side", (-30.3f, -24.3f), (-12.8f, -12.5f), (D, 5f), rose);
        _kit.Wall("Brick tenement S", (-24f, 16.5f), (-40.3f, -40f), (D, 6f), brick, (-21.6f, -18.4f, D, D + 3f), (4.4f, 7.6f, D, D + 3f));
        // From the pad one could jump over it or around its end, and onto the tenement in the east. No way leads back from the sheds behind them.
        _kit.Bar(new Vector3(-24.3f, 6f, -40.3f), new Vector3(16.5f, 20f, -40f));
        _kit.Bar(new Vector3(16.2f, 0f, -56f), new Vector3(16.5f, 20f, -40.3f));
        _kit.Bar(new Vector3(46f, 10f, -12.8f), new Vector3(46.3f, 20f, 40f));
        _kit.Wall("Stone tenement C", (-46f, -30.2f), (17.6f, 17.9f), (C - 0.2f, 6f), ochre);
        _kit.Block("Brick corner", (-30.3f, -30f), (17.7f, 18f), (C, 0f), brick);
        Windows('N', 40f, (-46f, 46f), (5f, 9.6f), (29f, 35f));
        Windows('N', 40f, (-46f, -16f), (-2.6f, 3f), default);
        Windows('E', 46f, (-12.8f, 40f), (5.4f, 9.8f), (17f, 23f));
        Windows('E', 46f, (-12.8f, 9f), (0.8f, 4.4f), (-7f, 1f));
        Windows('W', -46f, (18f, 40f), (-2.6f, 5.6f), (29.6f, 35.8f));
        Windows('W', -30f, (-12.5f, 18f), (0.8f, 5.6f), (-10f, -4f));
        Windows('W', -24f, (-40f, -12.5f), (-0.4f, 4.6f), default);
        Windows('S', -12.5f, (-30f, -24f), (0.8f, 4.4f), default);
        Windows('S', -40f, (-24f, 16.5f), (-0.4f, 5.6f), (-23f, -17f), (3f, 9f));
        Windows('S', 17.9f, (-46f, -30f), (-2.6f, 5.6f), default);
        // The sides of the alleys, all the way down.
        Windows('W', 12.5f, (-12f, 39f), (Street + 2f, -1.5f), default);
        Windows('E', 17.3f, (-12f, 39f), (Street + 2f, -1.5f), (8.3f, 13.3f));
        Windows('S', 9f, (18f, 45f), (Street + 2f, -1.2f), default);
        Windows('N', 12.6f, (18f, 45f), (Street + 2f, 2.8f), default);
        Hang();
    }

    private readonly MeshBuilder _frames = new(), _panes = new(), _burning = new();

    /// <summary>Rows of windows on a wall, seen by whoever looks towards that side.</summary>
    private void Windows(char looking, float at, (float From, float To) run, (float From, float To) y, params ReadOnlySpan<(float From, float To)> without)
    {
        const float Storey = 3.1f, Apart = 2.7f;
        var dice = new Dice((int)(at * 10f + run.From));
        var (yaw, left) = looking switch { 'N' => (0f, new Vector3(run.From, 0f, at)), 'S' => (180f, new Vector3(run.To, 0f, at)), 'E' => (90f, new Vector3(at, 0f, run.To)), _ => (270f, new Vector3(at, 0f, run.From)) };
        foreach (var mesh in (ReadOnlySpan<MeshBuilder>)[_frames, _panes, _burning]) mesh.Push(left, Look.Yaw(yaw));
        var length = run.To - run.From;
        int columns = Math.Max(1, (int)(length / Apart)), rows = Math.Max(1, (int)((y.To - y.From + 0.9f) / Storey));
        for (var row = 0; row < rows; row++)
            for (var i = 0; i < columns; i++)
            {
                var x = length * (i + 0.5f) / columns;
                var world = looking is 'N' or 'W' ? run.From + x : run.To - x;
                var isFree = true;
                foreach (var (from, to) in without) isFree &= world < from || world > to;
                if (!isFree) continue;
                float low = y.From + row * Storey + 0.3f, high = low + 1.75f;
                var kind = dice.Range(0, 20);
                if (kind == 5 && low < 0f) _burning.Quad(new(x - 0.48f, low, -0.012f), new(x - 0.48f, high, -0.012f), new(x + 0.48f, high, -0.012f), new(x + 0.48f, low, -0.012f), -Vector3.UnitZ);
                else Interiors.Add(_panes, x - 0.48f, x + 0.48f, low, high, shop: false, kind < 5 ? 0.9f + 0.02f * kind : kind * 0.034f);
                _frames.Painted(new Color(0.74f, 0.67f, 0.58f), Color.White);
                // Nobody sees what lies on the wall, or the edges of the thin bars: there are hundreds of windows.
                var (tall, middle) = (high - low, (low + high) * 0.5f);
                foreach (var post in (ReadOnlySpan<float>)[-0.53f, 0.53f]) _frames.Box(new Vector3(x + post, middle, -0.04f), new Vector3(0.12f, tall, 0.08f), Vector3.UnitZ, Vector3.UnitY, -Vector3.UnitY);
                _frames.Box(new Vector3(x, low - 0.06f, -0.08f), new Vector3(1.36f, 0.12f, 0.17f), Vector3.UnitZ).Box(new Vector3(x, high + 0.09f, -0.06f), new Vector3(1.3f, 0.18f, 0.13f), Vector3.UnitZ);
                foreach (var bar in (ReadOnlySpan<(Vector3 At, Vector3 Size)>)[(new(x, middle, -0.02f), new(0.05f, tall, 0.04f)), (new(x, low + 1.1f, -0.0175f), new(1f, 0.05f, 0.035f))])
                    _frames.Box(bar.At, bar.Size, Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY);
            }

        foreach (var mesh in (ReadOnlySpan<MeshBuilder>)[_frames, _panes, _burning]) mesh.Pop();
    }

    private void Hang()
    {
        _kit.Backdrop("Window frames", _frames.Build("Window frames"), _kit.Palette.Painted);
        _kit.Backdrop("Windows", _panes.Build("Windows"), Interiors.Panes);
        _kit.Backdrop("Burning windows", _burning.Build("Burning windows"), Surfaces.Glowing(Color.Hex("#ff6a22"), 3f));
    }
}
