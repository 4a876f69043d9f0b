namespace Quellor;

/// <summary>
/// Brings a map's warning lights to life, found by the names of their objects: beacons flash, obstacle lights blink, and radar heads turn.
/// One to a scene.
/// </summary>
public sealed class BeaconBlink : Component
{
    private readonly Group _flash = new(), _blink = new();
    private readonly List<Transform> _spins = [];
    private bool _lowTier;

    /// <summary>Whole names of what flashes, with all that hangs below it.</summary>
    public string[] flashNames = ["Beacon"];

    /// <summary>Beginnings of the names of what blinks, with all that hangs below it.</summary>
    public string[] blinkPrefixes = ["ObsLight_"];

    public string spinName = "Radar";

    /// <summary>What flashes too, whatever its name.</summary>
    public Light[] extraLights = [];

    public Renderer[] extraGlows = [];

    // Seconds.
    public float flashPeriod = 1.5f, flashOn = 0.3f;
    public float blinkPeriod = 2f, blinkOn = 0.9f, blinkOffset = 0.25f;

    public float spinDegreesPerSecond = 36f;

    private sealed class Group
    {
        private bool? _on;

        public List<Renderer> Renderers { get; } = [];

        public List<Light> Lights { get; } = [];

        public bool IsEmpty => Renderers.Count == 0 && Lights.Count == 0;

        /// <summary>Writes only what has changed.</summary>
        public void Set(bool on, bool lights)
        {
            if (_on == on) return;
            _on = on;
            foreach (var renderer in Renderers)
                if (renderer.Exists()) renderer.Hidden = !on;
            foreach (var light in Lights)
                if (light.Exists()) light.Enabled = on && lights;
        }
    }

    protected override void OnStarted()
    {
        _lowTier = RenderQuality.Level <= QualityLevel.Low;
        Collect<Renderer>(static group => group.Renderers);
        Collect<Light>(static group => group.Lights);
        foreach (var head in Scenes.FindAll<MeshRenderer>(includeInactive: true))
            if (spinName.Length > 0 && head.Object.Name == spinName && !head.Static) _spins.Add(head.Transform);
        _flash.Lights.AddRange(extraLights);
        _flash.Renderers.AddRange(extraGlows);
        // What changes all the time must not be drawn together with its neighbours.
        foreach (var renderer in (IEnumerable<Renderer>)[.. _flash.Renderers, .. _blink.Renderers]) renderer.Static = false;
        Enabled = !(_flash.IsEmpty && _blink.IsEmpty && _spins.Count == 0);
    }

    protected override void OnUpdate()
    {
        _flash.Set(Maths.Repeat(Clock.Time, flashPeriod) < flashOn, !_lowTier);
        _blink.Set(Maths.Repeat(Clock.Time + blinkOffset, blinkPeriod) < blinkOn, !_lowTier);
        foreach (var head in _spins)
            if (head.Exists()) head.Rotation = Look.Yaw(spinDegreesPerSecond * Clock.Delta) * head.Rotation;
    }

    /// <param name="prefix">A key need only be the beginning of the name.</param>
    internal static bool Matches(string name, string[] keys, bool prefix)
    {
        foreach (var key in keys)
            if (key.Length > 0 && (prefix ? name.StartsWith(key, StringComparison.Ordinal) : name == key)) return true;
        return false;
    }

    private void Collect<T>(Func<Group, List<T>> into) where T : Component
    {
        foreach (var part in Scenes.FindAll<T>(includeInactive: true))
            if (GroupOf(part.Transform) is { } group) into(group).Add(part);
    }

    /// <summary>That of the nearest name upwards which belongs to one.</summary>
    private Group? GroupOf(Transform part)
    {
        for (var at = part; at is not null; at = at.Parent)
        {
            if (Matches(at.Object.Name, flashNames, prefix: false)) return _flash;
            if (Matches(at.Object.Name, blinkPrefixes, prefix: true)) return _blink;
        }

        return null;
    }
}
