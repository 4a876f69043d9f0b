namespace Quellor.Content;

/// <summary>What bullets and blasts can break: drums, canisters, panes, flood lights. All are handed to the match at the end.</summary>
internal sealed partial class MapKit
{
    /// <summary>Far more than the things themselves bear, which the match counts for itself.</summary>
    private const float BodyHealth = 100_000f;

    private readonly List<Destructible> _breakables = [];
    private readonly Material _drum = Surfaces.PaintedMetal("#b5382a");
    private Material? _pane;

    public Destructible[] Breakables => [.. _breakables];

    /// <summary>A red fuel drum. Burns a moment, then takes everybody near with it.</summary>
    public void Drum(float x, float z, float floor = 0f)
    {
        var item = Breakable("Fuel drum", DestructibleKind.ExplosiveBarrel, new Vector3(x, floor, z), _dice.Range(0f, 360f), Model("Drum", Props.Drum), _drum, new Vector3(0.6f, 0.9f, 0.6f));
        (item.fxLocal, item.fxLocalDir) = (new Vector3(0f, 0.9f, 0f), Vector3.UnitY);
    }

    /// <summary>A gas bottle: quicker and smaller.</summary>
    public void Canister(float x, float z, float floor = 0f)
    {
        var item = Breakable("Gas canister drum", DestructibleKind.GasCanister, new Vector3(x, floor, z), _dice.Range(0f, 360f), Model("Canister", Props.Canister), Palette.Painted, new Vector3(0.34f, 1.2f, 0.34f));
        (item.fxLocal, item.fxLocalDir) = (new Vector3(0f, 1.2f, 0f), Vector3.UnitY);
    }

    /// <summary>Crates on one another that a blast takes apart, 1.6 m high.</summary>
    public void CrateStack(float x, float z, float floor = 0f) =>
        Breakable("Crate stack", DestructibleKind.CrateStack, new Vector3(x, floor, z), _dice.Range(-12f, 12f), Model("Crate stack", Props.CrateStack), Palette.Wood, new Vector3(1.7f, 1.6f, 0.9f));

    /// <summary>Panes in all windows of a house.</summary>
    public void Glaze((float From, float To) x, (float From, float To) z, string openings, float floor = 0f)
    {
        foreach (var hole in Opening.Read(openings))
        {
            if (!hole.IsWindow) continue;
            var alongX = hole.Side is 'N' or 'S';
            var at = hole.Side switch { 'N' => z.To, 'S' => z.From, 'E' => x.To, _ => x.From } + (hole.Side is 'N' or 'E' ? -WallThick : WallThick) * 0.5f;
            var size = new Vector3(hole.Width, hole.Head - hole.Sill, 0.03f);
            var middle = floor + (hole.Sill + hole.Head) * 0.5f;
            var item = Breakable("Glass pane", DestructibleKind.Glass, alongX ? new Vector3(hole.At, middle, at) : new Vector3(at, middle, hole.At), alongX ? 0f : 90f,
                Model($"Pane {size}", () => new MeshBuilder().Box(Vector3.Zero, size).Build("Pane")), _pane ??= OneSided(Palette.Glass), size, centred: true);
            item.fxLocalDir = Vector3.UnitZ;
        }
    }

    /// <summary>Looks the same as a pane that is drawn on both sides, for half the work.</summary>
    private static Material OneSided(Material glass)
    {
        var pane = glass.Copy();
        var clear = 1f - glass.Color.A;
        (pane.TwoSided, pane.Color) = (false, glass.Color.WithAlpha(1f - clear * clear));
        return pane;
    }

    private Destructible Breakable(string name, DestructibleKind kind, Vector3 at, float yaw, Mesh mesh, Material material, Vector3 size, bool centred = false)
    {
        var root = new SceneObject(name, _group) { Layer = GameLayers.Destructible };
        root.Transform.SetPose(at, Look.Yaw(yaw));
        var look = new SceneObject(name, root.Transform) { Layer = GameLayers.Destructible };
        var renderer = look.Add<MeshRenderer>();
        (renderer.Mesh, renderer.Material) = (mesh, material);
        if (kind == DestructibleKind.Glass) renderer.Shadows = ShadowMode.Off;
        var middle = centred ? Vector3.Zero : new Vector3(0f, size.Y * 0.5f, 0f);
        var box = root.Add<BoxCollider>(solid => (solid.Center, solid.Size) = (middle, size));
        var health = root.Add<Health>(body => (body.team, body.max) = (Team.Neutral, BodyHealth));
        var item = root.Add<Destructible>();
        (item.kind, item.health, item.colliders, item.intact, item.extents) = (kind, health, [box], look, size * 0.5f);
        item.centerLocal = item.fxLocal = middle;
        if (!centred) item.obstacle = root.Add<NavigationObstacle>(obstacle => (obstacle.Center, obstacle.Size, obstacle.Round) = (middle, size, true));

        _breakables.Add(item);
        return item;
    }
}
