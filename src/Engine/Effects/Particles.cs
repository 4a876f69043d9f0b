namespace Quellor.Engine;

/// <summary>How one particle begins. What isn't given comes from the system's own settings.</summary>
public readonly record struct ParticleStart(Vector3 Position, Vector3 Velocity)
{
    /// <summary>Metres: wide, high, and deep for little models. Streaks and what lies flat go by the first alone.</summary>
    public Vector3? Size { get; init; }

    /// <summary>Seconds.</summary>
    public float? Life { get; init; }

    public Color? Color { get; init; }

    /// <summary>Degrees. Particles that face the camera use z only.</summary>
    public Vector3? Angles { get; init; }

    /// <summary>Degrees a second.</summary>
    public Vector3? Spin { get; init; }
}

/// <summary>
/// A cloud of sparks, smoke, flakes or casings in world space. Others place particles into it one by one with <see cref="Emit(in ParticleStart)"/>,
/// or it emits by itself. It moves between the updates and the late updates, seen or not, headless too.
/// </summary>
public sealed partial class Particles : Renderer
{
    private struct Particle
    {
        public Vector3 Position;
        public float Age;
        public Vector3 Velocity;
        public float Life;
        public Vector3 Size;
        public float Chance;
        public Vector3 Angles;
        public int Tile;
        public Vector3 Spin;
        public bool Resting;
        public Vector4 Tint;
    }

    /// <summary>How many are looked at to find one that can go, and how far apart they lie: neighbours are of one age.</summary>
    private const int Looks = 8, Apart = 37;

    /// <summary>Nothing lives for fewer frames. What an update throws has lived through one before it is drawn, and on slow machines that is longer than a flash.</summary>
    private const float LeastFrames = 1.75f;

    private static readonly List<Particles> Systems = [];

    private Particle[] _particles = [];
    private float _time;
    private float _due;
    private int _burst;
    private int _looked;
    private Vector3 _lastPlace;

    /// <summary>Particles alive.</summary>
    public int Count { get; private set; }

    /// <summary>True while it emits by itself.</summary>
    public bool Playing { get; private set; }

    /// <summary>Seconds by which this frame moves it on.</summary>
    private float FrameTime => Math.Min((Unscaled ? Clock.UnscaledDelta : Clock.Delta) * TimeScale, Clock.LongestDelta * Math.Max(1f, TimeScale));

    /// <summary>Adds one particle; nothing when the system is full.</summary>
    public void Emit(in ParticleStart start)
    {
        if (Count >= Max && !DropOldest()) return;
        if (Count == 0) (_low, _high) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        if (Count == _particles.Length) Array.Resize(ref _particles, Math.Min(Max, Math.Max(16, Count * 2)));
        var dice = Dice;
        ref var particle = ref _particles[Count++];
        var color = start.Color ?? (OtherColor is { } other ? Color.Lerp(Color, other, dice.Value) : Color);
        particle = new Particle
        {
            Position = start.Position, Velocity = start.Velocity, Life = Math.Max(Math.Max(1e-4f, LeastFrames * FrameTime), start.Life ?? Life.Pick(dice)),
            Size = start.Size ?? new Vector3(Size.Pick(dice)), Chance = dice.Value,
            Angles = (start.Angles ?? PickAngles(dice)) * Maths.DegreesToRadians,
            Spin = (start.Spin ?? new Vector3(0f, 0f, Spin.Pick(dice))) * Maths.DegreesToRadians,
            Tile = SheetSide > 1 ? dice.Range(0, SheetSide * SheetSide) : Meshes.Length > 1 ? dice.Range(0, Meshes.Length) : 0,
            Tint = new Vector4(color.ToLinear(), color.A),
        };
        Cover(particle.Position, particle.Size);
    }

    public void Emit(Vector3 position, Vector3 velocity, float size, float life, Color color) =>
        Emit(new ParticleStart(position, velocity) { Size = new Vector3(size), Life = life, Color = color });

    /// <summary>Begins to emit, from the first burst on.</summary>
    public void Play()
    {
        Playing = true;
        _time = _due = 0f;
        _burst = 0;
        _lastPlace = Transform.Position;
    }

    /// <summary>Emits no more; what is there lives on.</summary>
    public void Stop() => Playing = false;

    public void Clear() => Count = 0;

    /// <summary>Moves time on for this system alone, for clouds that should have been there for a while and for hand-stepped stages.</summary>
    public void Advance(float seconds)
    {
        // Longer than any particle lives; and with a number too large for steps this would never end.
        const float longest = 1f / 30f, most = 60f;
        seconds = Math.Min(seconds, most);
        while (seconds > 0f)
        {
            var step = Math.Min(seconds, longest);
            Move(step);
            if (Playing) EmitDue(step);
            seconds -= step;
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Systems.Add(this);
        if (PlayOnStart) Play();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Systems.Remove(this);
        Clear();
        Stop();
    }

    /// <summary>Of a few, the one with the least of its life left.</summary>
    private bool DropOldest()
    {
        if (!MakesRoom || Count == 0) return false;
        var (oldest, most) = (0, -1f);
        for (var i = 0; i < Looks; i++)
        {
            _looked += Apart;
            if (_looked >= Count) _looked %= Count;
            ref readonly var particle = ref _particles[_looked];
            if (particle.Age / particle.Life is var part && part > most) (oldest, most) = (_looked, part);
        }

        _particles[oldest] = _particles[--Count];
        return true;
    }

    private Vector3 PickAngles(Dice dice) =>
        Shape is ParticleShape.Mesh && RandomTurn ? new Vector3(dice.Range(0f, 360f), dice.Range(0f, 360f), dice.Range(0f, 360f))
        : new Vector3(Shape is ParticleShape.Flat ? 90f : 0f, 0f, RandomTurn ? dice.Range(0f, 360f) : 0f);

    private void EmitDue(float delta)
    {
        var place = Transform.Position;
        var before = _time;
        _time += delta;
        _due += Rate * delta;
        var count = (int)_due;
        _due -= count;
        for (var i = 0; i < count; i++) EmitOne(Vector3.Lerp(_lastPlace, place, (i + 1f) / count) - place);
        while (_burst < Bursts.Length && Bursts[_burst].At <= _time)
            for (var left = Bursts[_burst++].Count; left > 0; left--) EmitOne(Vector3.Zero);
        _lastPlace = place;
        if (_time < Duration || before >= Duration) return;
        if (!Looping) Playing = false;
        _time -= Duration;
        _burst = 0;
    }

    /// <param name="behind">From the object back to where it was when this one was due.</param>
    private void EmitOne(Vector3 behind)
    {
        var (place, way) = From.Pick(Dice);
        var turn = Transform.Rotation;
        var before = Count;
        Emit(new ParticleStart(Transform.Position + behind + Vector3.Transform(place, turn), Vector3.Transform(way, turn) * Speed.Pick(Dice)));
        if (StopsAt == 0 || Count == before) return;
        if (ComesThroughRoof(_particles[before])) Count = before;
        else EndWhereItStrikes(ref _particles[before]);
    }

    internal static void AdvanceAll()
    {
        for (var i = Systems.Count - 1; i >= 0; i--)
        {
            var system = Systems[i];
            if (!Diorama.Moves(system)) continue;
            var delta = system.FrameTime;
            if (system.Paused || delta <= 0f) continue;
            system.Advance(delta);
            if (system is { DestroyWhenEmpty: true, Playing: false, Count: 0 }) system.Object.Destroy();
        }
    }

    [LoadHook(LoadPhase.CodeLoaded, -60)]
    internal static void HookLoop() => Loop.On(FramePhase.Animation, "Particles", AdvanceAll, 100);

    [LoadHook(LoadPhase.StaticReset, 50)]
    internal static new void ResetStatics() => Systems.Clear();
}
