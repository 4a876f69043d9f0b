namespace Quellor;

/// <summary>
/// Brings a map's warning lights to life, found by the names of their objects: beacons flash, obstacle lights blink, radar heads turn, and broken
/// strip lights stutter. One to a scene.
/// </summary>
public sealed class BeaconBlink : Component
{
    /// <summary>Steps after which a stutter has had its outage.</summary>
    private const int Cycle = 120;

    private readonly Group _flash = new(), _blink = new(), _flicker = new();
    private readonly List<Transform> _spins = [];
    private bool _lowTier;
    private int _slot = int.MinValue;

    public string[] flashNames = ["Beacon"];
    public string[] blinkPrefixes = ["ObsLight_"];
    public string spinName = "Radar";

    /// <summary>Broken strip lights and their tubes.</summary>
    public Light[] flickerLights = [];

    public Renderer[] flickerGlows = [];

    // Seconds.
    public float flickerStep = 0.05f;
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
        foreach (var renderer in Scenes.FindAll<Renderer>(includeInactive: true))
            if (GroupOf(renderer.Object.Name) is { } group)
            {
                // What changes all the time must not be drawn together with its neighbours.
                renderer.Static = false;
                group.Renderers.Add(renderer);
            }
        foreach (var light in Scenes.FindAll<Light>(includeInactive: true))
            if (GroupOf(light.Object.Name) is { } group) group.Lights.Add(light);
        foreach (var renderer in Scenes.FindAll<MeshRenderer>(includeInactive: true))
            if (renderer.Object.Name == spinName && !renderer.Static) _spins.Add(renderer.Transform);
        _flicker.Lights.AddRange(flickerLights);
        _flicker.Renderers.AddRange(flickerGlows);
        Enabled = !(_flash.IsEmpty && _blink.IsEmpty && _flicker.IsEmpty && _spins.Count == 0);
    }

    protected override void OnUpdate()
    {
        _flash.Set(Maths.Repeat(Clock.Time, flashPeriod) < flashOn, !_lowTier);
        _blink.Set(Maths.Repeat(Clock.Time + blinkOffset, blinkPeriod) < blinkOn, !_lowTier);
        var slot = (int)MathF.Floor(Clock.Time / Math.Max(flickerStep, 0.02f));
        if (!_flicker.IsEmpty && slot != _slot) _flicker.Set(FlickerOn(_slot = slot), !_lowTier);
        foreach (var head in _spins)
            if (head.Exists()) head.Rotation = Look.Yaw(spinDegreesPerSecond * Clock.Delta) * head.Rotation;
    }

    /// <summary>A dying tube: it drops out now and then, and once in a cycle it goes dark for a while and catches twice before it burns again.</summary>
    internal static bool FlickerOn(int slot)
    {
        var cycle = (int)Math.Floor(slot / (double)Cycle);
        var step = slot - Cycle * cycle;
        var start = 20 + (int)(60f * Hash(3 * cycle + 1));
        var end = start + 8 + (int)(16f * Hash(5 * cycle + 17));
        if (step < start || step >= end) return Hash(7 * slot + 3) > 0.08f;
        var left = end - step;
        return left <= 4 && left % 2 == 0;
    }

    /// <summary>0 to 1, the same for the same number.</summary>
    internal static float Hash(int number)
    {
        unchecked
        {
            var state = (uint)number * 747_796_405u - 1_403_630_843u;
            var word = ((state >> (int)((state >> 28) + 4)) ^ state) * 277_803_737u;
            return (((word >> 22) ^ word) & 0xFF_FFFF) / 16_777_216f;
        }
    }

    private Group? GroupOf(string name) =>
        Array.IndexOf(flashNames, name) >= 0 ? _flash : Array.Exists(blinkPrefixes, prefix => prefix.Length > 0 && name.StartsWith(prefix, StringComparison.Ordinal)) ? _blink : null;
}
