using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// Walks through each map and looks for what pops, jumps or flickers. Three questions at each place: would one see simplified meshes change, as all detail shows
/// at once; does the picture depend on where one came from, as shadow maps follow in steps; and do pixels change and change back while one creeps on by
/// millimetres? The worst places are saved as pictures into artifacts/steps.
/// </summary>
public sealed class StepsBench : Bench
{
    private const int Width = 640, Height = 360, Block = 20, Places = 14, Worst = 2;
    private const float Apart = 2.2f, Creep = 0.004f, EyeHeight = 1.62f;

    /// <summary>Steps of brightness, of 255: by how much a spot may change, and a pixel while one creeps.</summary>
    private const float Seen = 4f;

    private const int Flickers = 14;

    private static readonly string[] Kinds = ["simplified", "jumps", "flickers"];

    private readonly List<(float By, string Kind, int Place, uint[] Before, uint[] After, int Block)> _worst = [];

    public override string Name => "steps";

    public override bool MindsNobody => true;

    public override void Run(Report report)
    {
        LoadHooks.AddAssembly(typeof(GameSession).Assembly);
        LoadHooks.AddAssembly(typeof(ContentRoot).Assembly);
        Loop.Begin();
        if (Only is null)
        {
            SideBySide.Run(report, Name, MapCatalog.All.Select(static map => map.sceneName));
            return;
        }

        using var window = new GlWindow("Bench", 64, 64, visible: false);
        foreach (var map in MapCatalog.All.Select(static map => map.sceneName).Where(map => Only.Contains(map, StringComparison.OrdinalIgnoreCase)))
        {
            Loop.Begin();
            Screen.Resize(Width, Height);
            using var renderer = new GlRenderer(window.Gl);
            Scenes.LoadNow(map);
            var from = GameSession.I!.playerSpawns[0].Position;
            var gates = Scenes.FindAll<SpawnRegion>().Select(static region => region.gate!.Position).ToArray();
            GameSession.I.Object.DestroyNow();
            Scenes.FindFirst<WaveDirector>()?.Object.SetActive(false);
            Walk(report, map, renderer, Way(from, gates));
        }
    }

    /// <summary>Places along a walk out to a gate, and on to the next.</summary>
    private static List<Vector3> Way(Vector3 from, Vector3[] gates)
    {
        var way = new List<Vector3>();
        var path = new NavigationPath();
        var at = from;
        foreach (var gate in gates)
        {
            if (!Navigation.Sample(gate, 4f, out var to) || !Navigation.FindPath(at, to, path)) continue;
            foreach (var corner in path.Corners)
                while (way.Count < Places && Vector3.Distance(at, corner) > Apart)
                {
                    at += (corner - at).Direction() * Apart;
                    // Straight on it may cut a corner, and end with the eyes in a railing.
                    way.Add(Navigation.Sample(at, Apart, out var ground) ? ground : at);
                }
        }

        return way;
    }

    private void Walk(Report report, string map, GlRenderer renderer, List<Vector3> way)
    {
        _worst.Clear();
        var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(static camera => (camera.Priority, camera.FieldOfView) = (100, 62f));
        Loop.StepFor(0.5f);
        RenderQuality.Use(QualityLevel.High);
        var found = new float[Kinds.Length];
        var triangles = 0L;
        for (var place = 0; place + 1 < way.Count; place++)
        {
            // Looks a little aside, past what it walks along.
            var (at, turn) = (way[place] + Vector3.UnitY * EyeHeight, Look.Euler(4f, Look.YawOf(way[place + 1] - way[place]) + (place % 2 == 0 ? 28f : -28f)));
            eyes.Transform.SetPose(at, turn);
            Loop.Step(1f / 30f);
            var picture = Draw(renderer);
            triangles += renderer.Triangles;
            var quality = RenderQuality.Now;
            RenderQuality.Use(quality with { Detail = 1000f });
            found[0] += Compare(0, place, picture, Draw(renderer));
            RenderQuality.Use(quality);
            eyes.Transform.SetPose(at - turn.Forward() * 40f, turn * Look.Yaw(120f));
            renderer.DrawFrame();
            eyes.Transform.SetPose(at, turn);
            found[1] += Compare(1, place, picture, Draw(renderer));
            var still = new uint[4][];
            for (var i = 0; i < still.Length; i++)
            {
                eyes.Transform.Position += eyes.Transform.Right * Creep;
                still[i] = Draw(renderer);
            }

            found[2] += Flicker(still, place);
        }

        for (var kind = 0; kind < Kinds.Length; kind++) report.Row($"{map}, {Kinds[kind]}", 1000f * found[kind] / (way.Count - 1), "of 1000");
        report.Row($"{map}, triangles a picture", triangles / (way.Count - 1), "");
        foreach (var (_, kind, place, before, after, block) in _worst) Save($"{map}-{kind}-{place}", before, after, block % (Width / Block) * Block, block / (Width / Block) * Block);
        eyes.Object.DestroyNow();
    }

    /// <summary>Share of the picture that has changed.</summary>
    private float Compare(int kind, int place, uint[] before, uint[] after)
    {
        var changes = Changes(before, after);
        var worst = Array.IndexOf(changes, changes.Max());
        Note(changes[worst], kind, place, before, after, worst);
        return changes.Count(static change => change > Seen) / (float)changes.Length;
    }

    private static uint[] Draw(GlRenderer renderer)
    {
        renderer.DrawFrame();
        return renderer.Capture();
    }

    private static int Light(uint pixel) => (int)((pixel & 255) * 3 + (pixel >> 8 & 255) * 6 + (pixel >> 16 & 255)) / 10;

    /// <summary>How much each block of the picture has changed, a pixel.</summary>
    private static float[] Changes(uint[] before, uint[] after)
    {
        var sums = new float[Width / Block * (Height / Block)];
        for (var y = 0; y < Height; y++)
            for (var x = 0; x < Width; x++) sums[y / Block * (Width / Block) + x / Block] += Math.Abs(Light(after[y * Width + x]) - Light(before[y * Width + x])) / (float)(Block * Block);
        return sums;
    }

    /// <summary>Share of the pixels that change and change back.</summary>
    private float Flicker(uint[][] still, int place)
    {
        var blocks = new int[Width / Block * (Height / Block)];
        var all = 0;
        for (var i = 0; i < Width * Height; i++)
            for (var k = 1; k + 1 < still.Length; k++)
            {
                int here = Light(still[k][i]), before = here - Light(still[k - 1][i]), after = here - Light(still[k + 1][i]);
                if (Math.Sign(before) != Math.Sign(after) || Math.Min(Math.Abs(before), Math.Abs(after)) < Flickers) continue;
                all++;
                blocks[i / Width / Block * (Width / Block) + i % Width / Block]++;
                break;
            }

        var worst = Array.IndexOf(blocks, blocks.Max());
        Note(blocks[worst], 2, place, still[1], still[2], worst);
        return all / (float)(Width * Height);
    }

    private void Note(float by, int kind, int place, uint[] before, uint[] after, int block)
    {
        _worst.Add((by, Kinds[kind], place, before, after, block));
        _worst.Sort(static (a, b) => b.By.CompareTo(a.By));
        if (_worst.Count(one => one.Kind == Kinds[kind]) > Worst) _worst.RemoveAt(_worst.FindLastIndex(one => one.Kind == Kinds[kind]));
    }

    /// <summary>Both pictures side by side with a frame around the spot, and below it from near.</summary>
    private static void Save(string name, uint[] before, uint[] after, int left, int low)
    {
        const int Near = 4, Around = 80, High = Height + Around * Near;
        var all = new uint[Width * 2 * High];
        for (var side = 0; side < 2; side++)
        {
            var picture = side == 0 ? before : after;
            int startX = Math.Clamp(left + Block / 2 - Around, 0, Width - 2 * Around), startY = Math.Clamp(low + Block / 2 - Around / 2, 0, Height - Around);
            for (var y = 0; y < High; y++)
                for (var x = 0; x < Width; x++)
                {
                    var far = y >= Around * Near;
                    var (fromX, fromY) = far ? (x, y - Around * Near) : (startX + x / Near, startY + y / Near);
                    var rim = far && fromX >= left - 1 && fromX <= left + Block && fromY >= low - 1 && fromY <= low + Block && (fromX == left - 1 || fromX == left + Block || fromY == low - 1 || fromY == low + Block);
                    all[y * Width * 2 + side * Width + x] = rim ? 0xFF0000FF : picture[fromY * Width + fromX];
                }
        }

        Picture.SavePng(Path.Combine("artifacts", "steps", $"{name}.png"), all, Width * 2, High);
    }
}
