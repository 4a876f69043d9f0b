namespace Quellor.Content;

/// <summary>Places without a body that the match looks for.</summary>
internal sealed partial class MapKit
{
    private readonly List<CoverSurvey.Spot> _cover = [];

    public void CoverSpot(Vector3 at, Vector3 towards, bool low) => _cover.Add(new CoverSurvey.Spot(at, towards, low));

    public Transform Spawn(int index, Vector3 at, float yaw)
    {
        var made = new SceneObject($"PlayerSpawn_{index}", _group);
        made.Transform.SetPose(at, Look.Yaw(yaw));
        return made.Transform;
    }

    /// <summary>How far the fight reaches: what circles over it, the radar, and the first picture of a match go by it.</summary>
    public void PlayArea((float From, float To) x, (float From, float To) z, float ground = 0f, Func<float, float, float>? slopes = null)
    {
        var made = new SceneObject("Play area", _group);
        made.Transform.Position = new Vector3((x.From + x.To) * 0.5f, ground, (z.From + z.To) * 0.5f);
        made.Add<PlayArea>(area => (area.halfExtents, area.groundY, area.slopes) = (new Vector2(x.To - x.From, z.To - z.From) * 0.5f, ground, slopes));
    }

    /// <summary>A station, at its foot; players stand on the side that its yaw leads to.</summary>
    public void Station(ArmoryKind kind, Vector3 at, float yaw)
    {
        var made = Put($"{kind} station", StationModels.Cabinet(kind), Palette.Painted, at, yaw);
        Backdrop("Station light", Model("Station light", () => new MeshBuilder().Box(Vector3.Zero, new Vector3(1.4f, 0.03f, 0.05f)).Build("Station light")),
            Surfaces.Glowing(StationModels.Accent(kind), 3.5f), made.Transform.TransformPoint(new Vector3(0f, 1.865f, 0.3f)), yaw);
        Sign(kind.ToString().ToUpperInvariant(), made.Transform.TransformPoint(new Vector3(0f, 2.14f, 0.4f)), yaw + 180f, 0.2f, Color.Hex("#f3ead0"));
        AsSeen(made, [new Bounds(new Vector3(-0.8f, 0f, -0.4f), new Vector3(0.8f, 2f, 0.4f))]);
        made.Add<Armory>(station => station.kind = kind);
    }

    /// <summary>Call it last: walks the finished map for its ground and its cover.</summary>
    public void Survey(Bounds walkable)
    {
        var root = new SceneObject("Ground plan");
        // Roofs and stacks aren't part of the ground: only what hangs together with the yard is kept.
        root.Add<NavigationSurface>(surface => (surface.Area, surface.Settings) = (walkable, new NavigationSettings { SmallestIsland = 900f, Mask = Combatant.EnvMask }));
        root.Add<CoverSurvey>(survey => survey.Spots = _cover);
    }

    /// <summary>A ledge from which soldiers jump down.</summary>
    public void Ledge(Vector3 top, Vector3 down)
    {
        var made = new SceneObject("Ledge", _group);
        made.Transform.Position = top;
        made.Add<NavigationDrop>(drop => drop.To = down);
    }

    /// <summary>Ground that costs some of those who walk it dearly: stairs, ledges, dead ends.</summary>
    public void Costly(Vector3 from, Vector3 to)
    {
        var made = new SceneObject("Costly ground", _group);
        made.Transform.Position = (from + to) * 0.5f;
        made.Add<NavigationVolume>(volume => (volume.Size, volume.Area) = (to - from, CostlyArea));
    }

    private const byte CostlyArea = 3;
}
