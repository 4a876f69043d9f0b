namespace Quellor;

/// <summary>What explodes stands before the crates.</summary>
public enum DestructibleKind : byte { ExplosiveBarrel, GasCanister, CrateStack, Light, Glass }

/// <summary>Something of the map that can be broken. <see cref="DestructibleManager"/> decides when.</summary>
public sealed class Destructible : Component
{
    public DestructibleKind kind;

    /// <summary>Place in the manager's list, the same on every peer.</summary>
    public int id = -1;

    /// <summary>The body that bullets and blows hit. Give it far more hit points than the thing itself has.</summary>
    public Health? health;

    /// <summary>Gone once it is broken.</summary>
    public Collider[] colliders = [];

    /// <summary>Seen until it breaks. Lamps keep their housing.</summary>
    public SceneObject? intact;

    /// <summary>Seen from then on.</summary>
    public SceneObject? broken;

    public NavigationObstacle? obstacle;

    /// <summary>Parts of a lamp that shine.</summary>
    public Renderer[] glow = [];

    /// <summary>Metres within which lights go dark with the lamp.</summary>
    public float linkRadius = 2.5f;

    /// <summary>Drums and canisters stand there again in the next break.</summary>
    public bool restock = true;

    public Vector3 centerLocal;

    /// <summary>Where flames, sparks and shards begin.</summary>
    public Vector3 fxLocal;

    public Vector3 fxLocalDir = Vector3.UnitY;

    /// <summary>Half its size.</summary>
    public Vector3 extents = new(0.5f);

    internal float hp;
    internal bool isBroken;
    internal float brokenAt;
    internal bool burning;
    internal float fuseAt;
    internal float burnEndsAt;
    internal float emitCarry;
    internal float flickerUntil;
    internal SceneObject? lastAttacker;
    internal Team lastTeam;
    internal Light? burnLight;

    /// <summary>On the host, while it burns.</summary>
    internal DangerZone? danger;

    internal readonly List<(Light light, float intensity)> lights = [];
    internal readonly List<Renderer> extraGlow = [];

    public Vector3 Center => Transform.TransformPoint(centerLocal);

    public Vector3 FxPoint => Transform.TransformPoint(fxLocal);

    public Vector3 FxDir => Vector3.Transform(fxLocalDir, Transform.Rotation).Direction(Vector3.UnitY);
}

/// <summary>On a light that belongs to a lamp further away than its reach.</summary>
public sealed class DestructibleLightLink : Component
{
    public Destructible? fixture;
}
