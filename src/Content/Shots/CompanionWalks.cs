namespace Quellor.Content;

/// <summary>How each companion walks: a column is one of them at successive moments of a step, and the same again against the light.</summary>
public sealed class CompanionWalks : Shot
{
    private const int Moments = 4;
    private const float Apart = 2f, Floor = 2.35f, Pace = 1.45f, Lead = 2.4f;

    private readonly List<(PlayerBody Body, Vector3 At, float Delay)> _walkers = [];

    public override string Name => "companions-walking";

    public override int Width => 1500;

    public override int Height => 1240;

    public override void Build()
    {
        var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>();
        (eyes.DrawsSky, eyes.Background, eyes.Fog, eyes.Near) = (false, Color.Hex("#c9d0d4"), false, 50f);
        eyes.FieldOfView = 2f * MathF.Atan(Floor * Moments * 0.5f / 100f) * Maths.RadiansToDegrees;
        eyes.Transform.Position = new Vector3(0f, Floor * Moments * 0.5f - 0.12f, -100f);
        Light.Sun(2.4f, 38f, -30f, shadows: false);
        for (var row = 0; row < Moments; row++)
        {
            var ground = Primitives.Make("Ground", Primitives.Cube, Surfaces.Plain("#8d8478", 0.1f), collider: true);
            ground.Transform.Position = new Vector3(0f, row * Floor - 0.03f, 0f);
            ground.Transform.LocalScale = new Vector3(60f, 0.06f, 1.4f);
            for (var i = 0; i < CompanionDefs.Count; i++) Add(CompanionDefs.All[i], new Vector3((i - (CompanionDefs.Count - 1) * 0.5f) * Apart, row * Floor, 0f), row);
        }
    }

    public override IEnumerable<string> Play()
    {
        for (var time = 0f; time < Lead; time += 1f / 60f) Step(time);
        yield return "";
        foreach (var (body, _, _) in _walkers) Companions.Blacken(body);
        yield return "outlines";
        foreach (var (body, _, _) in _walkers) body.Object.DestroyNow();
        Swap();
        yield return "swap";
    }

    /// <summary>Brant puts the launcher over his shoulder and draws, and below takes it up again: a moment later in each column.</summary>
    private static void Swap()
    {
        const float between = 0.09f;
        var looks = new List<ShoulderedLauncher>();
        for (var row = 0; row < 2; row++)
        for (var i = 0; i < CompanionDefs.Count; i++)
        {
            var body = Companions.Stand(CompanionDefs.Grenadier, new Vector3((i - (CompanionDefs.Count - 1) * 0.5f) * Apart, (1 - row) * Floor, 0f), 205f);
            body.Preview = body.Preview!.Value with { Stance = PlayerNet.StanceAds };
            looks.Add(body.Object.Get<ShoulderedLauncher>()!);
            looks[^1].stowed = row == 1;
        }

        Run(1f);
        for (var i = CompanionDefs.Count - 1; i >= 0; i--)
        {
            looks[i].stowed = true;
            looks[i + CompanionDefs.Count].stowed = false;
            Run(between);
        }
    }

    private void Add(CompanionDef who, Vector3 at, int moment)
    {
        // They are seen half from the front, as faces and shoulders tell as much as legs.
        var body = Companions.Stand(who, at, 115f);
        _walkers.Add((body, at, moment * 0.14f));
    }

    /// <summary>Each row does the same a little later, and all stand in their columns at the end.</summary>
    private void Step(float time)
    {
        foreach (var (body, at, delay) in _walkers) body.Transform.Position = at + body.Transform.Forward * (Pace * (Math.Max(0f, time - delay) - (Lead - delay)));
        Run(1f / 60f);
    }
}
