namespace Quellor;

/// <summary>
/// A tall column of coloured smoke over a burning flare, which shows from afar where something is about to happen. It hides nobody.
/// </summary>
public sealed class SignalSmoke : StandingThing
{
    /// <summary>Seconds from the flare to the horn, and those for which the last smoke drifts, when it may and when it must go.</summary>
    private const float HornAfter = 0.15f, Drifts = 7f, Hurries = 2.5f;

    /// <summary>Metres from its middle within which one sees little.</summary>
    private const float Thick = 1.5f;

    private static readonly Tint Danger = new(new Color(0.9f, 0.26f, 0.18f, 0.6f), new Color(0.78f, 0.18f, 0.12f, 0.6f), new Color(1f, 0.15f, 0.08f));
    private static readonly Tint Safety = new(new Color(0.24f, 0.85f, 0.3f, 0.6f), new Color(0.16f, 0.68f, 0.24f, 0.6f), new Color(0.2f, 1f, 0.3f));

    private static readonly Announcement<(Vector3 ground, Seconds seconds)> Burns = new(SendTo.Clients, static it => Create(it.ground, it.seconds));

    private Tint _tint;
    private float _seconds;
    private float _age;
    private bool _horn;
    private Particles _column = null!;
    private Light _flare = null!;

    /// <summary>Two colours between which the smoke lies, and that of its flare.</summary>
    private readonly record struct Tint(Color One, Color Other, Color Flare);

    /// <summary>Nothing else that stands here would light it for whoever joins late.</summary>
    public bool StandsAlone { get; set; }

    /// <summary>Clears soon after its end instead of drifting away.</summary>
    public bool FadeFast { get; set; }

    /// <param name="seconds">How long it burns, at least one.</param>
    /// <param name="horn">A warning sounds over the map.</param>
    /// <param name="safe">Green: a place to go to.</param>
    public static SignalSmoke Create(Vector3 ground, float seconds, bool horn = false, bool safe = false)
    {
        var place = new SceneObject("SignalSmoke");
        place.Transform.Position = ground;
        return place.Add<SignalSmoke>(smoke => (smoke._seconds, smoke._horn, smoke._tint) = (Math.Max(1f, seconds), horn, safe ? Safety : Danger));
    }

    /// <summary>Some of it hangs before the second point, or around it.</summary>
    public static bool Veils(Vector3 eye, Vector3 point)
    {
        foreach (var smoke in Scenes.FindAll<SignalSmoke>())
        {
            var way = (point - eye).Flat();
            var middle = smoke.Transform.Position + new Vector3(0.2f, 0f, 0f);
            var part = Math.Clamp(Vector3.Dot(middle - eye, way) / Math.Max(way.LengthSquared(), 0.01f), 0f, 1f);
            if ((middle - eye - part * way).Flat().Length() < Thick) return true;
        }

        return false;
    }

    /// <summary>Burns no longer, and warns no more.</summary>
    public void Stop() => (_seconds, _horn) = (Math.Min(_seconds, _age), false);

    protected override void ShowTo(ulong newcomer)
    {
        if (StandsAlone && _age < _seconds) Burns.Send((Transform.Position, _seconds - _age), newcomer);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _column = new CloudLayer("Column", FxMaterials.LitSmoke, 0.3f, Emitter.Cone(7f, 0.35f), 260)
        {
            Life = (4f, 6f), Size = (1.7f, 2.6f), Speed = (2.5f, 4f), Weight = -0.02f, Growth = (0.5f, 2.6f), Colours = (_tint.One, _tint.Other),
            Fade = new Gradient([(0f, Color.White), (1f, new Color(0.8f, 0.55f, 0.5f))], [(0f, 0f), (0.1f, 1f), (0.7f, 0.6f), (1f, 0f)]),
        }.Build(Transform);
        _column.Transform.LocalRotation = Look.Euler(-90f, 0f);
        _column.Drift = (new Vector3(-0.3f, 0f, -0.3f), new Vector3(0.5f, 0f, 0.3f));
        _column.Cloud = new Bounds(Transform.Position + new Vector3(-1.2f, -8f, -1.5f), Transform.Position + new Vector3(1.8f, 24f, 1.5f));
        _flare = new SceneObject("Flare", Transform).Add<Light>(light => (light.Color, light.Range, light.Intensity) = (_tint.Flare, 9f, 3f));
        _flare.Transform.LocalPosition = Vector3.UnitY * 0.5f;
        AudioPlayer.Cue3D("Weapons/flare__pop", Sfx.Explosion, Transform.Position, 0.35f, 2.6f, 120f);
    }

    protected override void OnUpdate()
    {
        _age += Clock.Delta;
        if (_horn && _age >= HornAfter)
        {
            _horn = false;
            AudioPlayer.Cue3D("Device/heavy__warning", Sfx.Deny, Transform.Position + Vector3.UnitY * 2f, 1f, 0.6f, 200f);
            AudioPlayer.Cue2D("Device/heavy__warning", Sfx.Deny, 0.45f, 0.6f);
        }

        var burns = _age < _seconds;
        _column.Rate = burns ? Maths.Lerp(16f, 28f, FxQuality.Smoke) : 0f;
        _flare.Intensity = burns ? 2.4f + 2f * Noise.At(_age * 9f, 0.3f) : Maths.MoveTowards(_flare.Intensity, 0f, 3f * Clock.Delta);
        if (!burns && FadeFast) _column.TimeScale = 3.5f;
        if (_age > _seconds + (FadeFast ? Hurries : Drifts)) Object.Destroy();
    }
}
