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

    /// <summary>Whole names of what flashes, with all that hangs below it.</summary>
    public string[] flashNames = ["Beacon"];

    /// <summary>Beginnings of the names of what blinks, with all that hangs below it.</summary>
    public string[] blinkPrefixes = ["ObsLight_"];

    public string spinName = "Radar";

    /// <summary>What flashes too, whatever its name.</summary>
    public Light[] extraLights = [];

    public Renderer[] extraGlows = [];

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
        Collect<Renderer>(static group => group.Renderers);
        Collect<Light>(static group => group.Lights);
        foreach (var head in Scenes.FindAll<MeshRenderer>(includeInactive: true))
            if (spinName.Length > 0 && head.Object.Name == spinName && !head.Static) _spins.Add(head.Transform);
        _flash.Lights.AddRange(extraLights);
        _flash.Renderers.AddRange(extraGlows);
        _flicker.Lights.AddRange(flickerLights);
        _flicker.Renderers.AddRange(flickerGlows);
        // What changes all the time must not be drawn together with its neighbours.
        foreach (var renderer in (IEnumerable<Renderer>)[.. _flash.Renderers, .. _blink.Renderers, .. _flicker.Renderers]) renderer.Static = false;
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

    /// <param name="prefix">A key need only be the beginning of the name.</param>
    internal static bool Matches(string name, string[] keys, bool prefix)
    {
        foreach (var key in keys)
            if (key.Length > 0 && (prefix ? name.StartsWith(key, StringComparison.Ordinal) : name == key)) return true;
        return false;
    }

    /// <summary>A dying tube: it drops out now and then, and once in a cycle it goes dark for a while and catches twice before it burns again.</summary>
    internal static bool FlickerOn(int slot)
    {
        var cycle = FloorDiv(slot, Cycle);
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

    /// <summary>Rounds down below zero too.</summary>
    private static int FloorDiv(int number, int by) => number < 0 ? (number - by + 1) / by : number / by;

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
