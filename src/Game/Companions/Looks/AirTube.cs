namespace Quellor;

/// <summary>Rey's launcher against aircraft.</summary>
public sealed class AirTube : ShoulderTube
{
    private AirLauncher? _kit;

    /// <summary>For bodies on stages: she raises it.</summary>
    public bool shown;

    /// <summary>Where rockets are seen to leave it.</summary>
    public Vector3? Mouth => Tube.Live()?.FindDeep("Muzzle")?.Position;

    protected override string Model => "AirLauncher";

    protected override bool Wanted => _kit.Live()?.IsUp ?? shown;

    protected override (Vector3 Middle, Vector3 Right, Vector3 Left) Places => (default, new(0.045f, -0.12f, 0.02f), new(-0.05f, -0.13f, 0.28f));

    /// <summary>A rocket has left it.</summary>
    public void Fire() => Kick();

    protected override void OnStarted()
    {
        _kit = Object.Get<AirLauncher>();
        if (_kit.Exists()) _kit.Fired.Listen(this, Kick);
    }
}
