namespace Quellor;

// Three layers: the thick body, a skirt that rolls out over the ground, a crown that drifts off.
public sealed partial class SmokeScreen
{
    /// <summary>Seconds that its last puffs live on.</summary>
    private const float LastPuffs = 6f;

    /// <summary>Share of the puffs that the body of the smoke has at every quality: whoever stands behind it is hidden on all machines.</summary>
    private const float LeastBody = 0.6f;

    private const int MostBody = 180;

    /// <summary>Pace of the last puffs. They are gone when the smoke no longer blinds soldiers: else it would still hide them from players.</summary>
    private const float Clears = 2.2f;

    /// <summary>Heights of the picture that a puff may cover. Through a scope, smaller ones would leave gaps around whoever stands among them.</summary>
    private const float Largest = 60f;

    private static readonly Gradient BodyFade = Fading((0f, 0f), (0.1f, 1f), (0.7f, 0.9f), (1f, 0f));
    private static readonly Gradient EdgeFade = Fading((0f, 0f), (0.2f, 1f), (0.65f, 0.6f), (1f, 0f));

    private Particles _body = null!, _skirt = null!, _crown = null!;

    private static float BodyShare => Math.Max(FxQuality.ParticleScale, LeastBody);

    private static Gradient Fading(params (float At, float Alpha)[] alphas) => new([(0f, Color.White), (1f, new Color(0.95f, 0.95f, 0.94f))], alphas);

    private void BuildLook()
    {
        // Fewer puffs have to be larger to hide as much.
        var (grow, r, smoke) = (Maths.Lerp(1.25f, 1f, FxQuality.Smoke), Radius / DefaultRadius, FxMaterials.LitSmoke);
        _body = new CloudLayer("SmokeBody", smoke, 1.45f, BodyShape(0f), MostBody)
        {
            Life = (4f, 5.5f), Size = ((2.4f * r + 0.6f) * grow, (3.4f * r + 0.8f) * grow), Speed = (0.05f, 0.3f), Weight = -0.004f, Growth = (0.6f, 1.3f), Fade = BodyFade, Stir = 0.25f,
            Colours = (new Color(0.84f, 0.85f, 0.86f), new Color(0.7f, 0.72f, 0.74f)),
        }.Build(Transform);
        (_body.Max, _body.MaxOnScreen) = ((int)(MostBody * BodyShare), Largest);
        _body.Bursts = [new ParticleBurst(0f, (int)(28 * BodyShare))];
        // Only once: a second cloud would stand there when the smoke hides nobody any more.
        (_body.Duration, _body.Looping) = (_seconds, false);
        _skirt = new CloudLayer("SmokeSkirt", smoke, 0.55f, Emitter.Ring(0.85f * Radius, 0.4f), 50)
        {
            Life = (3f, 4.5f), Size = (2.2f * grow, 3.2f * grow), Speed = (0.8f, 1.6f), Growth = (0.6f, 1.6f), Fade = EdgeFade, Stir = 0.35f, Before = -2f,
            Colours = (new Color(0.8f, 0.8f, 0.81f, 0.7f), new Color(0.72f, 0.73f, 0.74f, 0.7f)),
        }.Build(Transform);
        _crown = new CloudLayer("SmokeCrown", smoke, 2.8f, Emitter.Ring(0.55f * Radius), 50)
        {
            Life = (3.5f, 5f), Size = ((2.2f * r + 0.4f) * grow, (3f * r + 0.6f) * grow), Speed = (0.1f, 0.3f), Weight = -0.012f, Growth = (0.6f, 1.3f), Fade = EdgeFade, Stir = 0.35f, Before = 2f,
            Colours = (new Color(0.86f, 0.87f, 0.88f, 0.75f), new Color(0.78f, 0.79f, 0.8f, 0.75f)),
        }.Build(Transform);
        CloudLayer.Shade(Transform.Position + Vector3.UnitY * 1.5f, new Vector3(0.75f * Radius, 1.8f, 0.75f * Radius), _body, _skirt, _crown);
    }

    private void StepLook()
    {
        var (r, stands) = (Radius / DefaultRadius, _age < _seconds - Thin);
        var scale = FxQuality.ParticleScale;
        _body.Rate = stands ? 36f * r * r * BodyShare : 0f;
        if (_age < Bloom + 0.2f) _body.From = BodyShape(_age);
        _skirt.Rate = _age < 0.8f ? 40f * scale : stands ? 8f * r * scale : 0f;
        _crown.Rate = stands && _age > 0.72f ? 9f * r * scale : 0f;
        if (!stands) Hurry(Math.Max(Clears, _body.TimeScale));
    }

    /// <summary>It swells from a third of its size.</summary>
    private Emitter BodyShape(float age) => Emitter.Ball(0.62f * Radius * (0.35f + 0.65f * Maths.Clamp01(age / Bloom)), squash: new Vector3(1f, 0.5f, 1f));

    private void Hurry(float pace) => (_body.TimeScale, _skirt.TimeScale, _crown.TimeScale) = (pace, pace, pace);
}
