namespace Quellor.Engine;

/// <summary>The settings of a system. All can be changed while it runs; over-life curves run from 0 at birth to 1 at death.</summary>
public sealed partial class Particles
{
    private Ramp? _size, _color;

    /// <summary>Most particles alive at once. Whatever comes when it is full is dropped, unless it <see cref="MakesRoom"/>.</summary>
    public int Max { get; set; } = 100;

    /// <summary>When it is full, what others place takes the place of something that has almost gone.</summary>
    public bool MakesRoom { get; set; }

    /// <summary>Where chance comes from. Give it a source of its own to play the same every time.</summary>
    public Dice Dice { get; set; } = Dice.Effects;

    // ---- How particles begin, when whoever emits them doesn't say.

    /// <summary>Seconds.</summary>
    public Between Life { get; set; } = 1f;

    /// <summary>Metres.</summary>
    public Between Size { get; set; } = 1f;

    /// <summary>Metres a second, along the emitter's way.</summary>
    public Between Speed { get; set; } = 0f;

    public Color Color { get; set; } = Color.White;

    /// <summary>If set, each particle has some colour between the two.</summary>
    public Color? OtherColor { get; set; }

    public bool RandomTurn { get; set; }

    /// <summary>Degrees a second.</summary>
    public Between Spin { get; set; } = 0f;

    // ---- Emitting by itself.

    public Emitter From { get; set; } = Emitter.Point;

    /// <summary>Particles a second.</summary>
    public float Rate { get; set; }

    public ParticleBurst[] Bursts { get; set; } = [];

    /// <summary>Seconds of one round.</summary>
    public float Duration { get; set; } = 5f;

    public bool Looping { get; set; } = true;

    public bool PlayOnStart { get; set; }

    /// <summary>Ends its object once it has stopped and the last particle is gone.</summary>
    public bool DestroyWhenEmpty { get; set; }

    // ---- Time.

    /// <summary>Moves only by <see cref="Advance"/>.</summary>
    public bool Paused { get; set; }

    /// <summary>Ignores pause and slow motion.</summary>
    public bool Unscaled { get; set; }

    public float TimeScale { get; set; } = 1f;

    // ---- Motion.

    /// <summary>Share of the world's gravity; negative ones rise.</summary>
    public float Gravity { get; set; }

    /// <summary>Share of the speed lost in a second, roughly.</summary>
    public float Drag { get; set; }

    /// <summary>Metres a second squared, in world space.</summary>
    public Vector3 Force { get; set; }

    /// <summary>Carries each particle along, somewhere between these two speeds, without changing its own.</summary>
    public (Vector3 Low, Vector3 High) Drift { get; set; }

    /// <summary>Metres a second that particles are stirred with.</summary>
    public float Noise { get; set; }

    /// <summary>Swirls a metre.</summary>
    public float NoiseScale { get; set; } = 0.5f;

    /// <summary>How fast the swirls change.</summary>
    public float NoiseSpeed { get; set; } = 0.2f;

    public ParticleCollision? Collision { get; set; }

    /// <summary>What the system emits by itself ends where it strikes something on these layers, and doesn't begin below it. Looked up once for each, at birth.</summary>
    public int StopsAt { get; set; }

    // ---- Looks.

    public ParticleShape Shape { get; set; }

    /// <summary>Length of a stretched one: its speed times x plus its size times y. It lies around its place, its texture runs forwards.</summary>
    public Vector2 Stretch { get; set; } = new(0.03f, 1.5f);

    /// <summary>Each particle is one of these.</summary>
    public Mesh[] Meshes { get; set; } = [];

    /// <summary>Factor on the size.</summary>
    public Curve? SizeOverLife { get; set { field = value; _size = value is null ? null : new Ramp(value); } }

    /// <summary>Multiplied with each particle's own colour.</summary>
    public Gradient? ColorOverLife { get; set { field = value; _color = value is null ? null : new Ramp(value); } }

    /// <summary>The texture holds this many pictures a side, and each particle shows one of them.</summary>
    public int SheetSide { get; set; } = 1;

    /// <summary>How many times the pictures play one after another over a particle's life; 0 when each keeps its own.</summary>
    public int SheetPlays { get; set; }

    /// <summary>Largest share of the picture's height that one may cover.</summary>
    public float MaxOnScreen { get; set; } = 4f;

    /// <summary>The cloud that all puffs are part of, in world space: on its far side from the light they lie in its shade.</summary>
    public Bounds? Cloud { get; set; }

    /// <summary>Height of the ground that it lies on. Where soft edges cost too much, it fades out towards there instead of ending in a line.</summary>
    public float? Ground { get; set; }

    /// <summary>Metres by which the whole system counts as nearer than it is, when see-through things are put in line.</summary>
    public float SortBias { get; set; }

    /// <summary>
    /// For a system that serves a whole map: its particles are put in line with other see-through things a few metres at a time. Else whatever goes on, or
    /// ends, at one place would bring all of it before or behind the others at another.
    /// </summary>
    public bool InSlices { get; set; }
}
