namespace Quellor;

public enum EnemyGrenadeKind : byte { Frag, Stun }

/// <summary>
/// What sets an enemy's grenade apart from a player's: the host runs its fuse, everybody near is warned, and whoever is quick throws it
/// back. Thrown back, it is the players' grenade.
/// </summary>
public sealed partial class EnemyGrenade : StandingThing
{
    public const float FragFuse = 3f, StunFuse = 1.8f;

    /// <summary>Of one that falls from a dying hand.</summary>
    public const float DropFuse = 2.4f;

    public const float FragRadius = 5.5f, FragDamage = 140f;

    /// <summary>Share of the damage at the rim.</summary>
    public const float FragEdge = 0.2f;

    /// <summary>Share of the damage that the enemy's own people take.</summary>
    public const float AllyDamageScale = 0.5f;

    public const float StunRadius = 10f;

    /// <summary>Metres within which the display warns.</summary>
    public const float DangerRadius = 7f;

    private const float ShakeRadius = 18f;

    /// <summary>Metres from a stun grenade at which one needn't run any more, and those of height at which any of them still counts.</summary>
    private const float StunAvoid = 4f, SameFloor = 2.5f;

    /// <summary>In the order in which they were thrown.</summary>
    public static List<EnemyGrenade> Live { get; } = new(8);

    public int GrenadeId { get; private set; }

    public EnemyGrenadeKind Kind { get; private set; }

    public Team Team { get; private set; }

    public float FuseTotal { get; private set; }

    public float FuseEnd { get; private set; }

    public float SpawnTime { get; private set; }

    /// <summary>The player who threw it back; 0 for an enemy's own.</summary>
    public ulong ThrowerObjectId { get; private set; }

    /// <summary>Host: who is credited with what it does.</summary>
    public SceneObject? Attacker { get; set; }

    /// <summary>Host: to people in its middle.</summary>
    public float Damage { get; set; } = FragDamage;

    /// <summary>Has gone off, or has been taken: nothing more comes of it.</summary>
    public bool Consumed { get; set; }

    public bool IsEnemy => Team == Team.Enemies;

    public float FuseLeft => Math.Max(0f, FuseEnd - Clock.Time);

    /// <summary>0 when it is thrown, 1 when it goes off.</summary>
    public float Urgency => FuseTotal <= 0.01f ? 1f : Maths.Clamp01(1f - FuseLeft / FuseTotal);

    public Vector3 Position => Transform.Position;

    /// <param name="age">Seconds that it has burnt already.</param>
    public static EnemyGrenade Create(int id, EnemyGrenadeKind kind, Team team, Vector3 origin, Vector3 velocity, float fuse, ulong thrower, float age = 0f)
    {
        Remove(id);
        var stun = kind == EnemyGrenadeKind.Stun;
        var flying = stun ? ThrownGrenade.SpawnFlash(id, origin, velocity, null) : ThrownGrenade.Spawn(id, origin, velocity, null);
        flying.BurnFor(fuse);
        flying.Object.Name = (stun ? "EnemyStun_" : "EnemyFrag_") + id;
        flying.SolidGlass = team == Team.Enemies;
        var grenade = flying.Object.Add<EnemyGrenade>(made =>
        {
            (made.GrenadeId, made.Kind, made.Team, made.ThrowerObjectId) = (id, kind, team, thrower);
            (made.FuseTotal, made.SpawnTime) = (Math.Max(fuse, 0.05f) + age, Clock.Time - age);
            made.FuseEnd = made.SpawnTime + made.FuseTotal;
        });
        Live.Add(grenade);
        if (team == Team.Enemies) DangerZone.Mark(grenade, stun ? StunAvoid : FragRadius, height: SameFloor);
        return grenade;
    }

    public static EnemyGrenade? Find(int id)
    {
        foreach (var grenade in Live)
            if (grenade.Exists() && grenade.GrenadeId == id) return grenade;
        return null;
    }

    public static void Remove(int id)
    {
        if (Find(id) is not { } grenade) return;
        grenade.Consumed = true;
        Live.Remove(grenade);
        grenade.Object.Destroy();
    }

    /// <summary>What everybody sees, hears and feels of the blast.</summary>
    public static void Boom(int id, Vector3 at, EnemyGrenadeKind kind)
    {
        Remove(id);
        if (kind == EnemyGrenadeKind.Frag)
        {
            Fx.Explosion(at, 0.95f);
            AudioPlayer.Play3D(Sfx.Explosion, at, 1f, Dice.Effects.Range(0.9f, 1.05f), 120f);
            CamShake.At(at, 0.6f, ShakeRadius);
            return;
        }

        Flashbang(at, 1f, StunRadius);
    }

    /// <summary>A flash and a crack, which blind and deafen whoever looks that way.</summary>
    /// <param name="strength">Factor on what it does to the player here.</param>
    /// <param name="radius">Metres within which it does anything.</param>
    public static void Flashbang(Vector3 at, float strength, float radius)
    {
        Fx.Explosion(at, Fx.BlastKind.Flashbang, 1f);
        AudioPlayer.Cue3D("Weapons/flash__bang", Sfx.Explosion, at, 1f, 1.7f, 90f, Dice.Effects.Range(0.96f, 1.04f));
        StunLocal(at, strength, radius);
    }

    /// <summary>Whoever looks into the flash is blinded longest; behind a wall nothing happens.</summary>
    /// <param name="away">0 in the middle, 1 at the rim.</param>
    private static float StunStrength(float away, float facing) => MathF.Pow(1f - away, 0.6f) * (0.3f + 0.7f * facing);

    private static void StunLocal(Vector3 at, float scale, float radius)
    {
        if (WaveDirector.I.Live() is { Extracted: true } || PlayerCombat.Local.Live() is not { } player || player.rig.Live() is not { } rig || player.health.Live() is { IsDead: true }) return;
        var way = at + Vector3.UnitY * 0.15f - rig.AimOrigin;
        var distance = way.Length();
        if (distance > radius || (distance > 0.3f && !Combatant.CanReach(rig.AimOrigin, rig.AimOrigin + way))) return;
        var facing = distance <= 0.01f ? 1f : Maths.Clamp01(Vector3.Dot(way / distance, rig.AimForward) * 0.5f + 0.5f);
        var strength = StunStrength(distance / radius, facing) * scale;
        GrenadeIndicator.Flash(strength);
        BlastConcussion.Ring(0.7f * strength, sawIt: false);
        rig.AddTrauma(0.35f * strength * FxQuality.BlastShakeScale);
    }

    protected override bool RunsOut => true;

    protected override void ShowTo(ulong newcomer)
    {
        if (!Consumed) EnemyAI.ShowGrenade(this, newcomer);
    }

    protected override void OnUpdate()
    {
        if (Net.IsServer && !Consumed && Clock.Time >= FuseEnd) EnemyAI.ServerDetonateGrenade(this);
    }

    protected override void OnDestroyed() => Live.Remove(this);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Live.Clear();
}
