namespace Quellor;

/// <summary>
/// Near misses: the whizz past the ear, the shaking aim, the dark edges, and the head that turns away from a hit.
/// Runs after the combat; only the local player feels anything.
/// </summary>
[Order(update: 20)]
public sealed partial class PlayerSuppression : Component
{
    /// <summary>Metres from the head at which a bullet suppresses, whizzes and cracks, and from the body at which it has hit.</summary>
    private const float NearMissRadius = 1.5f, WhizRadius = 2f, CrackRadius = 1.2f, HitRadius = 0.55f;

    private const float WhizPause = 0.06f;

    private static readonly List<PlayerSuppression> Locals = [];

    /// <summary>Seconds for which it holds, and how fast it goes afterwards.</summary>
    public float holdTime = 0.45f, decayPerSecond = 0.4f;

    /// <summary>Added by every hit.</summary>
    public float hitSuppression = 0.12f;

    /// <summary>Degrees that the head jerks for each point of damage, and its limits.</summary>
    public float flinchPerDamage = 0.08f, flinchMin = 0.5f, flinchMax = 3.5f, adsFlinchScale = 0.45f;

    private PlayerCombat? _combat;
    private PlayerVitals? _vitals;
    private Health? _health;
    private PlayerPerks? _perks;
    private SuppressionOverlay? _edges;
    private float _lastBump = -99f;
    private float _lastWhiz = -99f;

    /// <summary>The flash of the last bullet, 0 to 1.</summary>
    private float _pulse;

    /// <summary>0 to 1.</summary>
    public float Suppression01 { get; private set; }

    /// <summary>Strength and place of a bullet that passed close.</summary>
    public Signal<float, Vector3> NearMiss { get; } = new();

    private bool Feels => _combat.Live() is { Running: true } && _vitals.Live() is not { localFeedback: false } && _health.Live() is { IsDead: false };

    private Vector3 Head => _combat.Live()?.rig.Live()?.AimOrigin ?? Transform.Position + Vector3.UnitY * 1.6f;

    /// <summary>An enemy's shot on the host.</summary>
    public static void EnemyShot(Vector3 origin, ReadOnlySpan<Vector3> ends, WeaponData gun)
    {
        for (var i = Locals.Count - 1; i >= 0; i--) Locals[i].Hear(origin, ends, gun);
    }

    /// <summary>A shot that the host has sent.</summary>
    public static void RemoteShot(in ShotFx shot, WeaponData gun)
    {
        if (shot.ends is null || Locals.Count == 0 || !EnemyLoadout.IsEnemyWeapon(gun)) return;
        foreach (var friend in Combatant.PlayerSide)
            if (friend.IsActive && Vector3.DistanceSquared(friend.Transform.Position + Vector3.UnitY * 1.2f, shot.muzzle) < 2.5f * 2.5f) return;
        EnemyShot(shot.muzzle, shot.ends, gun);
    }

    public static float Strength(WeaponData? gun, int pellets) =>
        gun.Exists() ? Math.Clamp(gun.damage * Math.Max(pellets, 1) * 0.012f, 0.1f, 0.35f) : 0.18f;

    /// <summary>Each adds less the more there is.</summary>
    public void Bump(float amount)
    {
        if (amount <= 0f) return;
        amount *= _perks.Live()?.SuppressionScale ?? 1f;
        Suppression01 = Maths.Clamp01(Suppression01 + amount * (1f - 0.5f * Suppression01));
        _pulse = Maths.Clamp01(_pulse + 2f * amount);
        _lastBump = Clock.Time;
    }

    protected override void OnCreated()
    {
        _combat = Object.Get<PlayerCombat>();
        _vitals = Object.Get<PlayerVitals>();
        _health = Object.Get<Health>();
        _perks = Object.Get<PlayerPerks>();
    }

    protected override void OnEnabled()
    {
        Locals.Add(this);
        if (_health.Exists()) _health.Damaged.Listen(this, OnDamaged);
    }

    protected override void OnDisabled()
    {
        Locals.Remove(this);
        if (_health.Exists()) _health.Damaged.Forget(OnDamaged);
        Suppression01 = 0f;
    }

    protected override void OnUpdate()
    {
        if (!Feels) Suppression01 = _pulse = 0f;
        else if (Clock.Time - _lastBump > holdTime) Suppression01 = Maths.MoveTowards(Suppression01, 0f, decayPerSecond * Clock.Delta);
        if (_combat.Live()?.rig.Live() is { } rig) rig.SetSuppression(Suppression01);
        _pulse = Maths.MoveTowards(_pulse, 0f, 3f * Clock.Delta);
        if (Suppression01 <= 0.001f && _pulse <= 0f) return;
        if (!_edges.Exists()) _edges = SuppressionOverlay.Create(Object.Get<PlayerHud>());
        if (_edges.Exists()) _edges.Set(Suppression01, _pulse);
    }

    private void Hear(Vector3 origin, ReadOnlySpan<Vector3> ends, WeaponData gun)
    {
        if (!Feels) return;
        var head = Head;
        var nearest = float.MaxValue;
        var at = Vector3.Zero;
        foreach (var end in ends)
        {
            // A hit speaks for itself.
            if (Distance(Transform.Position + Vector3.UnitY * 0.2f, head, end, out _) < HitRadius) return;
            if (Vector3.Dot(head - origin, end - origin) <= 0f) continue;
            var distance = Distance(origin, end, head, out var point);
            if (distance < nearest) (nearest, at) = (distance, point);
        }

        if (nearest >= WhizRadius) return;
        Whiz(at, nearest, gun, ends.Length);
        if (nearest >= NearMissRadius) return;
        var strength = Strength(gun, ends.Length) * (1f - 0.65f * nearest / NearMissRadius);
        Bump(strength);
        NearMiss.Raise(strength, at);
    }

    private void Whiz(Vector3 at, float distance, WeaponData gun, int pellets)
    {
        if (Clock.Time - _lastWhiz < WhizPause) return;
        _lastWhiz = Clock.Time;
        var close = 1f - distance / WhizRadius;
        AudioPlayer.Play3D(SoundBank.BulletWhiz(), at, 0.25f + 0.45f * close, Dice.Effects.Range(0.88f, 1.15f), 14f);
        if (gun.damage >= 9f && pellets <= 1 && distance < CrackRadius)
            AudioPlayer.Play3D(SoundBank.BulletCrack(), at, 0.3f + 0.35f * close, Dice.Effects.Range(0.94f, 1.08f), 14f);
    }

    private void OnDamaged(DamageInfo hit)
    {
        if (hit.amount <= 0f || !Feels || _combat!.rig.Live() is not { } rig) return;
        var flinch = Math.Clamp(hit.amount * flinchPerDamage, flinchMin, flinchMax) * Maths.Lerp(1f, adsFlinchScale, _combat.AdsBlend) * (_perks.Live()?.FlinchScale ?? 1f);
        if (hit.kind is DamageKind.Explosion or DamageKind.Fall) flinch *= 0.6f;
        if (_health is { IsDowned: true }) flinch *= 0.5f;
        var away = Vector3.Dot(PlayerVitals.Source(hit) - Transform.Position, Transform.Right) >= 0f ? -1f : 1f;
        rig.Flinch(flinch * Dice.Effects.Range(0.75f, 1f), away * flinch * Dice.Effects.Range(0.25f, 0.6f));
        Bump(hitSuppression);
    }

    private static float Distance(Vector3 from, Vector3 to, Vector3 point, out Vector3 nearest)
    {
        var way = to - from;
        var part = Maths.Clamp01(Vector3.Dot(point - from, way) / Math.Max(way.LengthSquared(), 0.0001f));
        nearest = from + way * part;
        return Vector3.Distance(nearest, point);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Locals.Clear();
}
