namespace Quellor;

/// <summary>What a thermal scope shows: a grey world, the living white-hot in it, and no smoke or dust before them.</summary>
public sealed class RewardThermal : Component
{
    /// <summary>Seconds until whoever has come since is hot, too.</summary>
    private const float PaintEvery = 0.25f;

    private const float AboveMoods = 80f;

    private static readonly PostProfile Film = new() { Saturation = -100f, Contrast = 40f, Exposure = -0.9f, Filter = new Color(0.55f, 0.66f, 0.82f) };

    private static RewardThermal? _instance;

    private PostVolume _film = null!;
    private long _askedFrame;
    private float _paintAt;

    /// <summary>The living are white-hot, also for cameras that look past the scope.</summary>
    public static bool IsOn => _instance.Live() is { _film.Enabled: true };

    /// <summary>Somebody looks through one in this frame.</summary>
    public static void Show()
    {
        if (!_instance.Exists()) _instance = new SceneObject("Thermal view").Add<RewardThermal>();
        _instance._askedFrame = Clock.Frame;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _instance = null;

    protected override void OnCreated()
    {
        _film = Object.Add<PostVolume>(film => (film.Profile, film.Priority) = (Film, AboveMoods));
        _film.Enabled = false;
    }

    protected override void OnLateUpdate()
    {
        // A film isn't seen through it, also when it has begun in this frame.
        var shows = _askedFrame == Clock.Frame && !PlayerHud.LooksElsewhere;
        if (_film.Enabled != shows) Switch(shows);
        else if (shows && Clock.UnscaledTime >= _paintAt) Paint();
    }

    protected override void OnDisabled()
    {
        if (_film.Exists() && _film.Enabled) Switch(false);
    }

    private void Switch(bool on)
    {
        _film.Enabled = on;
        Fx.ThermalHideSmoke(on);
        if (on) Paint();
        else EnemyBody.ThermalAllCold();
    }

    private void Paint()
    {
        _paintAt = Clock.UnscaledTime + PaintEvery;
        foreach (var enemy in Combatant.EnemySide)
            if (enemy.Object.Get<EnemyBody>() is { } body) body.ThermalHot = true;
    }
}
