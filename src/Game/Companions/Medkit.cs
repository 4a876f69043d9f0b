namespace Quellor;

/// <summary>
/// A medkit on the ground: whoever of ours stands beside it gets better, a little at a time, until it is used up. Every peer has its own,
/// and the host's heals.
/// </summary>
public sealed class Medkit : StandingThing
{
    private static readonly Announcement<(int id, Vector3 at, Seconds left)> Placed = new(SendTo.Everyone, it => Create(it.id, it.at, it.left));

    private static readonly Announcement<int> Spent = new(SendTo.Everyone, Remove);

    private static readonly List<Medkit> Lying = new(8);
    private static int _lastId;

    /// <summary>Seconds until the next dose. One step for all of them, so that nobody gets a double dose between two.</summary>
    private static float _untilDose;

    /// <summary>Seconds of a wave of its ring: as long as it has time, and in the last ones.</summary>
    private const float CalmWave = 1.6f, LastWave = 0.72f, WarnSeconds = 4f;

    private const float FadeSeconds = 0.5f;

    /// <summary>On ground that is no steeper than this the case leans with it.</summary>
    private const float Level = 0.866f;

    private GroundRing _ring = null!;
    private Transform? _case;
    private float _shown;
    private float? _spentAt;

    private int _id;
    private float _left, _health = MedkitRules.Pool, _squadGot;

    public static IReadOnlyList<Medkit> All => Lying;

    /// <summary>Host: one for everybody.</summary>
    public static Medkit Place(Vector3 at)
    {
        Placed.Send((++_lastId, at, MedkitRules.Lifetime));
        return Lying[^1];
    }

    public static bool Covers(Vector3 feet) => Lying.Exists(kit => MedkitRules.Reaches(kit.Transform.Position, feet));

    protected override void OnCreated()
    {
        base.OnCreated();
        Lying.Add(this);
        var ring = GroundRing.Create("HealingRing", Transform).SetDisc(MedkitRules.Radius, 0.1f);
        (ring.Tint, ring.Fill, ring.EdgeGlow, ring.Glow) = (new Color(0.3f, 1f, 0.45f), 0.1f, 1f, 0.35f);
        ring.Place(Transform.Position);
        _ring = ring;
        // To those who walk, stairs are a ramp.
        var (floor, up) = ShownGround.Below(Transform.Position + Vector3.UnitY * 0.5f, 1.2f, out var ground) ? (ground.Point, ground.Normal) : (Transform.Position, Vector3.UnitY);
        var lean = up.Y < Level ? Quaternion.Identity : Look.FromTo(Vector3.UnitY, up);
        _case = Templates.Find("MedkitCase")?.Spawn(floor, lean * Look.Yaw(Dice.Effects.Range(0f, 360f)), Transform).Transform;
        Show();
        AudioPlayer.Cue3D("Foley/medkit__place", Sfx.Pickup, Transform.Position + Vector3.UnitY * 0.2f, 0.75f, 1.1f, 35f);
    }

    protected override void OnUpdate()
    {
        _left -= Clock.Delta;
        _shown += Clock.Delta;
        Show();
        if (!IsServer || _spentAt is not null) return;
        if (Lying[0] == this && (_untilDose -= Clock.Delta) <= 0f)
        {
            _untilDose += MedkitRules.Every;
            foreach (var body in Combatant.PlayerSide) Heal(body);
        }

        if (_left <= 0f || _health <= 0.01f || RunEndRules.RunLostNow) Spent.Send(_id);
    }

    protected override void OnDestroyed() => Lying.Remove(this);

    protected override void ShowTo(ulong newcomer)
    {
        if (_spentAt is null) Placed.Send((_id, Transform.Position, _left), newcomer);
    }

    /// <summary>It pops up, waves run outwards in its ring, faster before it is gone, and then it sinks into itself.</summary>
    private void Show()
    {
        var size = _spentAt is { } spent ? Maths.Lerp(1f, 0.4f, Maths.SmoothStep(0f, 1f, (_shown - spent) / FadeSeconds))
            : Maths.Lerp(0.6f, 1f, Maths.SmoothStep(0f, 1f, _shown / 0.18f));
        if (_case.Exists()) _case.LocalScale = new Vector3(size);
        if (!_ring.Exists()) return;
        var period = _left > WarnSeconds ? CalmWave : LastWave;
        var wave = _shown % period / period;
        _ring.Opacity = 0.85f + 0.15f * MathF.Cos(MathF.Tau * wave);
        _ring.SecondRing = ((0.15f + 0.85f * wave) * MedkitRules.Radius, 0.75f * (1f - wave) * (1f - wave), 0, 0f);
    }

    private static void Heal(Combatant body)
    {
        if (body.health.Live() is not { IsAlive: true } health || health.Current >= health.max) return;
        Medkit? best = null;
        foreach (var kit in Lying)
            if (MedkitRules.Reaches(kit.Transform.Position, body.Transform.Position) && kit._health > (best?._health ?? 0f)) best = kit;
        if (best is null) return;
        var dose = MedkitRules.Dose(body.isHuman, health.max, health.max - health.Current, best._health, best._squadGot);
        if (dose <= 0f) return;
        health.Heal(dose);
        best._health -= dose;
        if (!body.isHuman) best._squadGot += dose;
    }

    private static void Remove(int id)
    {
        if (Lying.Find(kit => kit._id == id) is not { } kit) return;
        Lying.Remove(kit);
        kit._spentAt = kit._shown;
        kit._ring.FadeTo(0f, FadeSeconds);
        kit.Object.Destroy(FadeSeconds);
    }

    private static void Create(int id, Vector3 at, float left)
    {
        // Who was still loading when it was placed hears of it again.
        if (Lying.Exists(kit => kit._id == id)) return;
        var body = new SceneObject("Medkit");
        body.Transform.Position = at;
        body.Add<Medkit>(kit => (kit._id, kit._left) = (id, left));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Lying.Clear();
        (_lastId, _untilDose) = (0, 0f);
    }
}
