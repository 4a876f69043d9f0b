namespace Quellor;

/// <summary>
/// Marks a body that fights and can be fought. While enabled it stands in one of three lists, which everybody walks
/// instead of searching the scene. Its side is fixed when it is enabled.
/// </summary>
[Order(late: 0)]
public sealed class Combatant : Component
{
    /// <summary>Metres within which somebody counts as keeping to one place.</summary>
    private const float StillWithin = 2.5f;

    /// <summary>How fast <see cref="Velocity"/> follows the body: by a fifth in a sixtieth of a second.</summary>
    private const float VelocityFollows = 13.4f;

    private static readonly RayHit[] SightHits = new RayHit[16];
    private static int _envMask = -1;

    private Vector3 _lastPos;
    private Vector3 _anchor;
    private float _stillSince;

    /// <summary>Players, companions and hired troops.</summary>
    public static List<Combatant> PlayerSide { get; } = [];

    public static List<Combatant> EnemySide { get; } = [];

    /// <summary>What players have set up.</summary>
    public static List<Combatant> Structures { get; } = [];

    public Health? health;

    /// <summary>The middle of the head, or where a player looks from; without one a point above the chest.</summary>
    public Transform? eye;

    /// <summary>Metres above the ground.</summary>
    public float chestHeight = 1.25f;

    /// <summary>Metres from the chest to the skin of something far larger than a person: there a blast already does its worst.</summary>
    public float hullRadius;

    /// <summary>A player's own body.</summary>
    public bool isHuman;

    /// <summary>Bought for a while: counts neither for the size of waves nor for the end of the squad.</summary>
    public bool isHired;

    /// <summary>A structure that players have set up. Set it before the body is enabled.</summary>
    public bool isStructure;

    /// <summary>Whom this body fights at the moment.</summary>
    public Combatant? engaging;

    public string callsign = "Player";

    /// <summary>Nobody aims at it, though it is there.</summary>
    public Held<bool> Hidden { get; } = Held.Flag();

    public bool IsDowned { get; set; }

    /// <summary>Metres by which his chest is lower now than <see cref="chestHeight"/>: he crouches.</summary>
    public float Lowered { get; set; }

    /// <summary>Host: when this player last had an enemy in his own sight, or none was there to be seen.</summary>
    public float LastFoeTime { get; set; }

    /// <summary>Smoothed, in metres a second.</summary>
    public Vector3 Velocity { get; set; }

    /// <summary>Seconds for which it has kept to one place.</summary>
    public float StillFor => Clock.Time - _stillSince;

    public bool IsActive => Running && health.Live() is { IsDead: false };

    public bool IsTargetable => !IsDowned && !Hidden && IsActive;

    public Vector3 ChestPoint => Transform.Position + Vector3.UnitY * (chestHeight - Lowered);

    public Vector3 EyePoint => eye.Exists() ? eye.Position : ChestPoint + Vector3.UnitY * 0.4f;

    /// <summary>Where a shot at the head goes. Of whom only the eyes show above a wall, it would hit the wall.</summary>
    public Vector3 HeadPoint => EyePoint - Vector3.UnitY * 0.1f;

    /// <summary>The point between feet and chest that is nearest to another one.</summary>
    public Vector3 NearestPoint(Vector3 to)
    {
        var feet = Transform.Position + Vector3.UnitY * 0.2f;
        return feet with { Y = Math.Clamp(to.Y, feet.Y, Math.Max(feet.Y, ChestPoint.Y)) };
    }

    /// <summary>What stops a look or a blast: the world, never a body.</summary>
    public static int EnvMask => _envMask != -1 ? _envMask : _envMask = ~Layers.Mask("Player", "Enemy", "Ally", "ViewModel", "Corpse", "UI", "NoQuery", "PlayerClip", "Planted");

    /// <summary>The same, and what stands out before it in nobody's way: rock, the leaves of gates.</summary>
    public static int ShownMask => EnvMask | 1 << GameLayers.Planted;

    /// <summary>The world, and what only cameras and the fallen feel: what hangs from ceilings, the edges of steps.</summary>
    public static int SolidMask => EnvMask | 1 << GameLayers.NoQuery;

    protected override void OnCreated()
    {
        if (!health.Exists()) health = Object.Get<Health>();
        _lastPos = _anchor = Transform.Position;
        _stillSince = LastFoeTime = Clock.Time;
    }

    protected override void OnEnabled()
    {
        var side = isStructure ? Structures : health.Live() is { team: Team.Enemies } ? EnemySide : PlayerSide;
        if (!side.Contains(this)) side.Add(this);
    }

    protected override void OnDisabled()
    {
        PlayerSide.Remove(this);
        EnemySide.Remove(this);
        Structures.Remove(this);
    }

    protected override void OnLateUpdate()
    {
        var position = Transform.Position;
        if (Clock.Delta > 0f) Velocity += ((position - _lastPos) / Clock.Delta - Velocity) * Maths.Approach(VelocityFollows, Clock.Delta);
        _lastPos = position;
        if ((position - _anchor).Flat().LengthSquared() > StillWithin * StillWithin || !IsTargetable) (_anchor, _stillSince) = (position, Clock.Time);
    }

    /// <summary>Nothing solid between the points, window panes excepted, no leaves, no cloth, no smoke, and not too much fog.</summary>
    /// <param name="ownSmoke">Of somebody whom it doesn't blind.</param>
    public static bool CanSee(Vector3 from, Vector3 to, SmokeScreen? ownSmoke = null) =>
        !IsVeiled(from, to, ownSmoke) && !SightBlocked(from, to);

    /// <summary>By what stops no shot.</summary>
    public static bool IsVeiled(Vector3 from, Vector3 to, SmokeScreen? ownSmoke = null) =>
        FogSight.Hides(from, to) || Thicket.Hides(from, to) || HungCloth.Hides(from, to) || SmokeScreen.Blocks(from, to, ownSmoke);

    /// <summary>What can be seen of this body from there: the chest, the head, or nothing.</summary>
    public Vector3? ShownTo(Vector3 from) => CanSee(from, ChestPoint) ? ChestPoint : CanSee(from, EyePoint) ? EyePoint : null;

    /// <summary>Nothing at all between the points: a pane of glass stops a blow.</summary>
    /// <param name="ownSmoke">Somebody's own cover, which stops nothing that comes to him.</param>
    public static bool CanReach(Vector3 from, Vector3 to, SmokeScreen? ownSmoke = null) => !Physics.Line(from, to, EnvMask) && !SmokeScreen.Blocks(from, to, ownSmoke);

    public static bool SightBlocked(Vector3 from, Vector3 to) => SightBlocked(from, to, out _);

    /// <param name="by">Where something stands in the way first, window panes excepted.</param>
    public static bool SightBlocked(Vector3 from, Vector3 to, out RayHit by)
    {
        by = default;
        var way = to - from;
        var distance = way.Length();
        if (distance < 0.00001f || !Physics.Ray(from, way / distance, distance, EnvMask, out by)) return false;
        if (!ThrowGlass.IsWindow(by.Collider)) return true;
        var count = Physics.RayAll(from, way / distance, distance, EnvMask, SightHits);
        foreach (ref readonly var hit in SightHits.AsSpan(0, count))
        {
            if (!hit.Collider.Exists() || ThrowGlass.IsWindow(hit.Collider)) continue;
            by = hit;
            return true;
        }

        return count >= SightHits.Length;
    }

    public static Combatant? NearestPlayerSide(Vector3 from, bool targetableOnly = true)
    {
        Combatant? nearest = null;
        var least = float.MaxValue;
        foreach (var body in PlayerSide)
        {
            if (!body.IsActive || (targetableOnly && !body.IsTargetable)) continue;
            var distance = Vector3.DistanceSquared(body.Transform.Position, from);
            if (distance >= least) continue;
            nearest = body;
            least = distance;
        }

        return nearest;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        PlayerSide.Clear();
        EnemySide.Clear();
        Structures.Clear();
        _envMask = -1;
    }
}
