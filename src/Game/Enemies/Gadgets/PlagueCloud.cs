namespace Quellor;

/// <summary>
/// Gas of the plague doctor, or the bank of fog in which he slips away. Each peer has its own; <see cref="PlagueGas"/> says what it does to those inside.
/// </summary>
public sealed class PlagueCloud : StandingCloud
{
    public const int Most = 6;

    private const float Bloom = 0.6f, Stains = 0.45f, Thins = 1.5f, LastPuffs = 4f, Rim = 0.3f, ShownRim = 0.34f;

    /// <summary>Metres above and below its middle.</summary>
    private const float Height = 3f, FogHeight = 4f;

    /// <summary>Share of the way at which fog bends around a corner.</summary>
    private const float BendsAt = 0.75f;

    private static readonly Color Warning = new(0.58f, 0.66f, 0.3f), Stain = new(0.46f, 0.53f, 0.24f);
    private static readonly Gradient Fade = new([(0f, Color.White), (1f, new Color(0.92f, 0.96f, 0.84f))], [(0f, 0f), (0.25f, 1f), (0.7f, 0.8f), (1f, 0f)]);

    private static readonly Announcement<(Vector3 at, Metres radius, Seconds seconds, bool fog, ulong owner, Seconds age)> Opened = new(
        SendTo.Everyone, static it => Create(it.at, it.radius, it.seconds, it.fog, it.owner, it.age));

    /// <summary>The host says which one makes room. Another peer may count one more or fewer for a moment, and somebody would be hurt by gas that he doesn't see.</summary>
    private static readonly Announcement<Vector3> Thinned = new(SendTo.Everyone, static at =>
    {
        if (Oldest(at) is { } old) old._seconds = Math.Min(old._seconds, old._age + Thins);
    });

    private static readonly List<PlagueCloud> Clouds = new(8);

    private float _age, _seconds;
    private bool _fog;
    private ulong _owner;
    private GroundRing _ring = null!;
    private Particles _high = null!, _low = null!;
    private DangerZone _danger = null!;

    public static IReadOnlyList<PlagueCloud> Active => Clouds;

    public float Radius { get; private set; }

    public bool Damaging => _age >= Bloom && _age <= _seconds;

    /// <summary>Whose it is, if he still stands about.</summary>
    public SceneObject? Owner => NetworkObject.Find(_owner)?.Object;

    /// <summary>Host: a bank of fog for everybody.</summary>
    public static void OpenFog(Vector3 at, float radius, float seconds, EnemyAI owner) => Opened.Send((at, radius, seconds, true, owner.ObjectId, 0f));

    /// <param name="age">Seconds that it has stood already.</param>
    public static PlagueCloud Create(Vector3 at, float radius, float seconds, bool fog, ulong owner, float age = 0f)
    {
        // Those that are shown anew have already made room for one another.
        if (age <= 0f && Net.IsServer && Clouds.Count >= Most && Oldest() is { } old) Thinned.Send(old.Transform.Position);
        var body = new SceneObject(fog ? "PlagueFogBank" : "PlagueCloud");
        body.Transform.Position = at;
        var cloud = body.Add<PlagueCloud>(made => (made.Radius, made._seconds, made._fog, made._owner) = (Math.Max(radius, 0.5f), Math.Max(seconds, 1f), fog, owner));
        cloud.CatchUp(age, cloud._low, cloud._high);
        PlagueGas.Ensure();
        return cloud;
    }

    /// <summary>The cloud in whose gas a place lies.</summary>
    /// <param name="damaging">Only one that hurts already.</param>
    public static PlagueCloud? At(Vector3 point, bool damaging)
    {
        foreach (var cloud in Clouds)
            if ((cloud.Damaging || (!damaging && cloud._age <= cloud._seconds)) && cloud.Covers(point)) return cloud;
        return null;
    }

    /// <summary>The cloud that somebody breathes. Walls keep gas out; fog finds its way around them.</summary>
    public static PlagueCloud? BreathedBy(Combatant body)
    {
        foreach (var cloud in Clouds)
            if (cloud.Damaging && cloud.Covers(body.Transform.Position) && cloud.Reaches(body)) return cloud;
        return null;
    }

    /// <summary>Whether somebody stands in it as he sees it: fog is fog, whatever is in the way.</summary>
    public static bool Shrouds(Combatant body)
    {
        foreach (var cloud in Clouds)
            if (cloud.Damaging && cloud.Covers(body.Transform.Position) && (cloud._fog || cloud.Reaches(body))) return true;
        return false;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Clouds.Add(this);
        _danger = DangerZone.Mark(this, Radius + DangerZone.Margin);
        _ring = GroundRing.Create("PlagueRing", Transform).SetDisc(Radius, 0.6f * Radius);
        (_ring.EdgeGlow, _ring.Fill, _ring.Glow) = (0.2f, 0.12f, 0f);
        _ring.Place(Transform.Position);
        var (k, wide, thick) = (0.25f * Radius, _fog ? 1.45f : 1f, _fog ? 0.3f : 0.36f);
        _low = new CloudLayer("PlagueLow", FxMaterials.GasSmoke, 0.35f, Emitter.Ring(0.84f * Radius, 0.6f), _fog ? 64 : 44)
        {
            Life = (3.2f, 4.4f), Size = ((2f * k + 0.8f) * wide, (2.8f * k + 1f) * wide), Speed = (0.15f, 0.5f), Weight = 0.002f, Growth = (0.65f, 1.45f), Fade = Fade, Stir = 0.3f, Before = -1f,
            Colours = (new Color(0.66f, 0.73f, 0.36f, thick), new Color(0.58f, 0.68f, 0.3f, thick)),
        }.Build(Transform);
        _high = new CloudLayer("PlagueHigh", FxMaterials.GasSmoke, _fog ? 1.4f : 1f, Emitter.Ball(0.7f * Radius, squash: new Vector3(1f, _fog ? 0.55f : 0.45f, 1f)), _fog ? 44 : 30)
        {
            Life = (2.6f, 3.8f), Size = ((1.6f * k + 0.7f) * wide, (2.4f * k + 0.9f) * wide), Speed = (0.1f, 0.35f), Weight = -0.01f, Growth = (0.65f, 1.3f), Fade = Fade, Stir = 0.3f, Before = 1f,
            Colours = (new Color(0.70f, 0.76f, 0.44f, 0.2f), new Color(0.62f, 0.71f, 0.38f, 0.2f)),
        }.Build(Transform);
        CloudLayer.Shade(Transform.Position + Vector3.UnitY * (_fog ? 1.2f : 0.8f), new Vector3(0.8f * Radius, _fog ? 1.8f : 1.2f, 0.8f * Radius), _low, _high);
    }

    protected override void OnUpdate() => Step(Clock.Delta);

    protected override void OnDestroyed() => Clouds.Remove(this);

    protected override void ShowTo(ulong newcomer)
    {
        if (_age < _seconds) Opened.Send((Transform.Position, Radius, _seconds, _fog, _owner, _age), newcomer);
    }

    /// <summary>The oldest one that would last on. Fog always does.</summary>
    /// <param name="at">Only of those here.</param>
    private static PlagueCloud? Oldest(Vector3? at = null)
    {
        PlagueCloud? oldest = null;
        foreach (var cloud in Clouds)
        {
            if (cloud._fog || cloud._seconds - cloud._age <= Thins || cloud.Transform.Position != (at ?? cloud.Transform.Position)) continue;
            if (oldest is null || cloud._age > oldest._age) oldest = cloud;
        }

        return oldest;
    }

    private bool Covers(Vector3 point)
    {
        var way = point - Transform.Position;
        return Math.Abs(way.Y) <= (_fog ? FogHeight : Height) && way.Flat().LengthSquared() < Radius * Radius;
    }

    private bool Reaches(Combatant body)
    {
        var (middle, chest) = (Transform.Position + Vector3.UnitY, body.ChestPoint);
        if (Combatant.CanReach(middle, chest)) return true;
        if (!_fog) return false;
        var bend = Vector3.Lerp(Transform.Position, body.Transform.Position, BendsAt) + Vector3.UnitY;
        return Combatant.CanReach(middle, bend) && Combatant.CanReach(bend, chest);
    }

    protected override void Step(float delta)
    {
        _age += delta;
        if (_age > _seconds) _danger.End();
        var (filled, stain) = (1f - Maths.Clamp01(_age / Bloom), Maths.Clamp01((_age - Bloom) / Stains));
        (_ring.Edge, _ring.Tint) = (Rim + (Radius - Rim) * (1f - filled * filled), Color.Lerp(Warning, Stain, stain));
        (_ring.Opacity, _ring.Visible) = ((ShownRim + (1f - stain) * 0.4f) * Maths.Clamp01(_seconds - _age), _age <= _seconds);
        var (k, scale) = (0.25f * Radius, Maths.Lerp(0.55f, 1f, FxQuality.Smoke));
        var flows = _age < _seconds - Thins;
        _low.Rate = !flows ? 0f : scale * (_age < Bloom ? 8f : k * (_fog ? 14f : 11f) + 4f);
        _high.Rate = !flows ? 0f : scale * (_age < Bloom ? 4f : k * (_fog ? 9f : 8f) + 3f);
        if (_age > _seconds + LastPuffs) Object.Destroy();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Clouds.Clear();
}
