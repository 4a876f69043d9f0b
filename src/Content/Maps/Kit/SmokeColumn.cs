namespace Quellor.Content;

/// <summary>Smoke of something large that burns: a column that leans with the wind and is seen from everywhere. It has risen for a while when a map begins.</summary>
internal sealed class SmokeColumn : Component
{
    private const float Life = 15f;

    private Particles _smoke = null!;

    /// <param name="size">Metres that it is wide at its foot.</param>
    /// <param name="wind">Metres a second that it drifts.</param>
    /// <param name="many">Clouds at a time: few for those far away.</param>
    public static void Build(Vector3 at, float size, Vector3 wind, int many, Color tone)
    {
        var made = new SceneObject("Smoke column") { Layer = GameLayers.NoQuery };
        made.Transform.Position = at;
        var smoke = made.Add<Particles>(cloud =>
        {
            cloud.Material = new Material("Smoke column") { Shading = Shading.Smoke, Blend = Blend.Alpha, Texture = FxTextures.Puff, Softness = size * 0.3f, Smoke = new SmokeLight(0.35f, 0.9f, 0.9f) };
            (cloud.Color, cloud.OtherColor) = (tone, tone.Times(1.5f));
            cloud.From = Emitter.Ball(size * 0.2f);
            (cloud.Rate, cloud.Max, cloud.Life, cloud.Size) = (many / Life, many + 8, (Life * 0.85f, Life * 1.1f), (size * 0.9f, size * 1.3f));
            cloud.Drift = (wind * 0.8f + Vector3.UnitY * (1.1f + size * 0.33f), wind * 1.1f + Vector3.UnitY * (1.4f + size * 0.46f));
            (cloud.RandomTurn, cloud.Spin, cloud.SheetSide, cloud.Noise, cloud.NoiseScale, cloud.Dice) = (true, (-5f, 5f), 2, size * 0.12f, 0.1f, new Dice(9));
            cloud.SizeOverLife = Curve.Linear((0f, 0.9f), (0.08f, 1.6f), (0.4f, 2.4f), (1f, 4.2f));
            cloud.ColorOverLife = new Gradient([(0f, Color.White)], [(0f, 0f), (0.06f, 0.9f), (0.25f, 0.75f), (0.45f, 0.4f), (0.7f, 0.14f), (1f, 0f)]);
            (cloud.Shadows, cloud.PlayOnStart) = (ShadowMode.Off, true);
        });
        made.Add<SmokeColumn>()._smoke = smoke;
    }

    protected override void OnStarted() => _smoke.Advance(Life);
}
