namespace Quellor.Content;

/// <summary>
/// The cards of later starts: each map at ten of its places, and who waits there behind that wave. Put what it makes into the folder
/// Checkpoints, as a JPEG of 400 by 500.
/// </summary>
public sealed class CheckpointCards : Shot
{
    private const float EyeHeight = 1.35f, Field = 48f;

    /// <summary>Metres between the eyes of two cards, so that no place comes twice, as long as there are others.</summary>
    private const float Apart = 13f;

    /// <summary>Behind the lead: metres ahead, and aside.</summary>
    private static readonly (float Ahead, float Aside)[] Places = [(3.2f, -0.15f), (6f, 1.35f), (7.4f, -1.75f)];

    /// <summary>Who has no boss behind his wave.</summary>
    private static readonly Dictionary<int, EnemyRole[]> Usual = new()
    {
        [10] = [EnemyRole.Standard, EnemyRole.Flanker, EnemyRole.Rusher],
        [30] = [EnemyRole.Armored, EnemyRole.Standard, EnemyRole.Marksman],
        [50] = [EnemyRole.Heavy, EnemyRole.Leader, EnemyRole.Standard],
        [60] = [EnemyRole.Censer, EnemyRole.Armored, EnemyRole.Flanker],
        [80] = [EnemyRole.Bastion, EnemyRole.Armored, EnemyRole.Medic],
        [100] = [EnemyRole.FlameJuggernaut, EnemyRole.Heavy, EnemyRole.Heavy],
    };

    private readonly List<Vector3> _taken = [];
    private readonly List<SceneObject> _cast = [];
    private Camera _eyes = null!;

    public override string Name => "checkpoint-art";

    public override int Width => 800;

    public override int Height => 1000;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        foreach (var map in MapCatalog.All)
        {
            Scenes.LoadNow(map.sceneName);
            // Nobody plays here: only the place is wanted.
            Scenes.FindFirst<GameSession>()?.Object.DestroyNow();
            _eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>();
            _eyes.FieldOfView = Field;
            _taken.Clear();
            Run(0.1f);
            var views = Views();
            foreach (var card in CheckpointRules.Tuning.waves.Append(NightmareRules.FinalWave))
            {
                if (Next(views) is not var (at, yaw)) break;
                if (card == NightmareRules.FinalWave) FallsNight();
                Cast(map.id, card, at, yaw);
                _eyes.Transform.SetPose(at + Vector3.UnitY * EyeHeight, Look.Yaw(yaw));
                Run(0.9f);
                yield return CheckpointArt.Name(map.id, card, locked: false);
            }
        }
    }

    private (Vector3 At, float Yaw)? Next(List<(Vector3 At, float Yaw, float Worth)> views)
    {
        // A quarry has few places: the last cards then lie closer together.
        for (var apart = Apart; apart > 1f; apart *= 0.7f)
            foreach (var (at, yaw, _) in views)
            {
                if (_taken.Exists(other => Vector3.Distance(other, at) < apart)) continue;
                _taken.Add(at);
                return (at, yaw);
            }

        return null;
    }

    /// <summary>Every look along free ground that has something to show behind it, the best first.</summary>
    private static List<(Vector3 At, float Yaw, float Worth)> Views()
    {
        var ground = Navigation.Triangles();
        var sun = Scenes.FindAll<Light>().FirstOrDefault(static light => light.Kind == LightKind.Sun)?.Transform.Forward ?? Vector3.UnitZ;
        var views = new List<(Vector3 At, float Yaw, float Worth)>();
        for (var triangle = 0; triangle < ground.Count; triangle += Math.Max(1, ground.Count / 400))
        for (var yaw = 0f; yaw < 360f; yaw += 20f)
            if (Worth(ground.Center(triangle), yaw, sun) is > 0f and var worth) views.Add((ground.Center(triangle), yaw, worth));
        views.Sort(static (a, b) => b.Worth.CompareTo(a.Worth));
        return views;
    }

    private static float Worth(Vector3 at, float yaw, Vector3 sun)
    {
        var eyes = at + Vector3.UnitY * EyeHeight;
        var turn = Look.Yaw(yaw);
        foreach (var (ahead, aside) in Places)
        {
            var place = at + turn.Forward() * ahead + turn.Right() * aside;
            if (!Navigation.Sample(place, 0.6f, out var free) || MathF.Abs(free.Y - at.Y) > 0.5f) return 0f;
            if (Physics.SphereCast(eyes, 0.3f, (place + Vector3.UnitY * 1.2f - eyes).Direction(), ahead, Combatant.EnvMask, out _)) return 0f;
        }

        // No rail, well or crate stands before his legs.
        var feet = at + turn.Forward() * Places[0].Ahead + Vector3.UnitY * 0.4f;
        if (Physics.SphereCast(eyes, 0.15f, (feet - eyes).Direction(), Places[0].Ahead, Combatant.EnvMask, out _)) return 0f;

        // Walls to both sides frame it, buildings stand before the sky, and the middle goes far.
        var worth = 0f;
        foreach (var (aside, up) in (ReadOnlySpan<(float, float)>)[(-19f, 8f), (-10f, 12f), (0f, 9f), (10f, 12f), (19f, 8f), (0f, 0f), (-15f, 0f), (15f, 0f)])
        {
            var way = Look.Euler(-up, yaw + aside, 0f).Forward();
            if (!Physics.Ray(eyes, way, 90f, Combatant.EnvMask, out var hit)) continue;
            worth += hit.Distance < 6f ? 0.2f : hit.Distance < 14f ? 1f : 1.6f;
        }

        // Whoever stands in front has the sun in his face.
        var face = at + turn.Forward() * Places[0].Ahead + Vector3.UnitY * 1.5f;
        var lit = !Physics.Ray(face, -sun, 60f, Combatant.EnvMask, out _);
        return worth + (lit ? 4f : 1f) * Vector3.Dot(sun.Flat().Direction(), turn.Forward()) + (lit ? 3f : 0f);
    }

    private void Cast(string mapId, int card, Vector3 at, float yaw)
    {
        foreach (var one in _cast) one.DestroyNow();
        _cast.Clear();
        var roles = Usual.TryGetValue(card, out var usual) ? usual : [Boss(mapId, card), EnemyRole.Standard, EnemyRole.Armored];
        for (var i = 0; i < Places.Length; i++)
        {
            var place = at + Look.Yaw(yaw).Forward() * Places[i].Ahead + Look.Yaw(yaw).Right() * Places[i].Aside;
            Navigation.Sample(place, 1f, out place);
            if (Physics.Ray(place + Vector3.UnitY, -Vector3.UnitY, 2f, Combatant.EnvMask, out var ground)) place = ground.Point;
            var body = new SceneObject(roles[i].ToString()).Add<SoldierBody>();
            body.Transform.SetPose(place, Look.Yaw(yaw + 180f + (i - 1) * 12f));
            body.Preview = new SoldierBody.PreviewSignals { engaged = true };
            body.Build(GameAssets.I!.Enemy(roles[i]));
            _cast.Add(body.Object);
        }
    }

    /// <summary>The next one who comes on foot.</summary>
    private static EnemyRole Boss(string mapId, int card)
    {
        var wave = Enumerable.Range(card + 1, 10).First(BossSchedule.IsScheduleWave);
        var roles = BossSchedule.RolesAt(mapId, wave);
        var walking = Array.FindAll(roles, static role => !Bosses2.IsHeli(role));
        return walking.Length > 0 ? walking[0] : BossSchedule.FallbackFor(roles[0], roles);
    }

    private static void FallsNight()
    {
        foreach (var light in Scenes.FindAll<Light>())
            if (light.Kind == LightKind.Sun) (light.Color, light.Intensity) = (new Color(1f, 0.22f, 0.12f), light.Intensity * 0.8f);
    }
}
