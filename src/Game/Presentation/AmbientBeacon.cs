namespace Quellor;

/// <summary>A warning light that turns: it spins up and down softly, and flares when it looks at the viewer.</summary>
public sealed class AmbientBeacon : Component
{
    /// <summary>Share of full light that comes or goes in a second.</summary>
    private const float Switching = 2f;

    private float _level;
    private bool _dark;

    /// <summary>The part that spins.</summary>
    public Transform? rotor;

    public Light? lamp;
    public Renderer? lens;
    public Renderer? glow;

    public Color lensColor = new(4f, 1.9f, 0.35f);
    public Color glowColor = new(2.2f, 1f, 0.18f);
    public float degreesPerSecond = 300f;

    /// <summary>Of the lamp at full light.</summary>
    public float intensity = 2.2f;

    public bool alwaysOn;

    /// <summary>The switch.</summary>
    public bool on;

    protected override void OnCreated() => GoDark();

    protected override void OnUpdate()
    {
        _level = Maths.MoveTowards(_level, on || alwaysOn ? 1f : 0f, Switching * Clock.Delta);
        if (_level <= 0f)
        {
            if (!_dark) GoDark();
            return;
        }

        _dark = false;
        // In hours of small turns their rounding would stretch it.
        if (rotor.Exists()) rotor.LocalRotation = Quaternion.Normalize(rotor.LocalRotation * Look.Yaw(degreesPerSecond * Clock.Delta));
        if (lamp.Exists()) (lamp.Enabled, lamp.Intensity) = (true, _level * intensity);
        Apply(Facing() * _level);
    }

    /// <summary>How much of its light goes to the viewer, 0 to 1.</summary>
    private float Facing()
    {
        const float Unknown = 0.6f, Aside = 0.25f, Shortest = 1e-4f;
        if (Camera.Main is not { } eyes || !rotor.Exists()) return Unknown;
        Vector3 way = (eyes.Transform.Position - rotor.Position).Flat(), beam = rotor.Forward.Flat();
        if (way.LengthSquared() <= Shortest || beam.LengthSquared() <= Shortest) return Unknown;
        return Aside + (1f - Aside) * MathF.Pow(Math.Max(Vector3.Dot(way.Direction(), beam.Direction()), 0f), 6f);
    }

    private void Apply(float light)
    {
        if (lens.Exists()) lens.Override = new MaterialOverride(Glow: lensColor.Times(light));
        if (glow.Exists()) glow.Override = new MaterialOverride(Color: glowColor.Times(light));
    }

    private void GoDark()
    {
        _dark = true;
        Apply(0f);
        if (lamp.Exists()) lamp.Enabled = false;
    }
}
