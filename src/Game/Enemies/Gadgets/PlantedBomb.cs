namespace Quellor;

/// <summary>
/// Something that soldiers leave on the ground: it blinks, and goes off soon after somebody has come near, or at once when it is shot.
/// Each peer has its own; the host's decides.
/// </summary>
public abstract class PlantedBomb : StandingThing
{
    /// <summary>Metres above it from which its blast spreads.</summary>
    private const float BlastUp = 0.15f;

    /// <summary>Metres that its blast reaches.</summary>
    public const float BlastRadius = 4f;

    /// <summary>Far more than any shot takes. It goes off instead of dying, so nobody is told of a kill.</summary>
    private const float BodyHealth = 100_000f;

    private static readonly Color Red = new(1f, 0.08f, 0.05f);
    private static readonly List<PlantedBomb> Standing = new(16);

    private static readonly Announcement<(int id, Seconds seconds)> Fused = new(SendTo.Clients, it => Find(it.id)?.BeginFuse(it.seconds));
    private static readonly Announcement<(int id, Vector3 at)> Blown = new(SendTo.Everyone, it => Blow(it.id, it.at));

    private Light _light = null!;
    private Collider _shootable = null!;
    private float _blink;
    private float _fuseLeft;

    /// <summary>The player who has set it off; null when somebody has stepped on it.</summary>
    private SceneObject? _credit;

    /// <summary>Every one that is left, the oldest first.</summary>
    public static IReadOnlyList<PlantedBomb> All => Standing;

    public int BombId { get; protected set; }

    /// <summary>Host: who has planted it.</summary>
    public EnemyAI? Owner { get; protected set; }

    /// <summary>Seconds since it was planted.</summary>
    public float Age { get; protected set; }

    public bool Armed => Age >= ArmsAfter;

    public bool Fusing { get; private set; }

    /// <summary>Nothing more comes of it.</summary>
    public bool Done { get; protected set; }

    /// <summary>Where to aim at it.</summary>
    public Vector3 AimPoint => Transform.Position + Vector3.UnitY * BlastUp;

    protected abstract float ArmsAfter { get; }

    /// <summary>Seconds from a step to the blast.</summary>
    protected abstract float Fuse { get; }

    protected abstract float Toughness { get; }

    /// <summary>Share of its damage that the enemy's own people take.</summary>
    protected virtual float FriendsShare => 0.5f;

    /// <summary>Share of the damage at the rim of its blast.</summary>
    protected virtual float Edge => 0.25f;

    /// <summary>Seconds between two blinks, and the share of them that is lit.</summary>
    protected abstract (float Every, float Lit) Blinks { get; }

    protected static PlantedBomb? Find(int id)
    {
        foreach (var bomb in Standing)
            if (bomb.BombId == id) return bomb;
        return null;
    }

    /// <summary>One of them is here, so a blast from here is its own.</summary>
    public static bool IsAt(Vector3 place) => Standing.Exists(bomb => Vector3.DistanceSquared(bomb.Transform.Position, place) < 0.01f);

    /// <summary>Burns from now on, unless it does already.</summary>
    public virtual void BeginFuse(float seconds)
    {
        if (!Fusing && !Done) (Fusing, _fuseLeft) = (true, seconds);
    }

    /// <summary>Somebody is near enough now.</summary>
    protected abstract bool IsTripped();

    /// <summary>Host: what it does to the players' side. Gives its damage at the centre.</summary>
    protected abstract float Harm(Vector3 at, float radius, float edge, SceneObject attacker);

    /// <summary>Host: whatever is left of the fuse, for all.</summary>
    protected void SetOff(float seconds, SceneObject? credit = null)
    {
        if (Fusing || Done) return;
        _credit = credit;
        BeginFuse(seconds);
        Fused.Send((BombId, seconds));
    }

    /// <summary>Can't be shot any more.</summary>
    protected void Defuse() => _shootable.Enabled = false;

    protected void Glow(float intensity) => _light.Intensity = intensity;

    protected override void OnCreated()
    {
        base.OnCreated();
        Standing.Add(this);
        Object.Layer = GameLayers.Planted;
        _light = new SceneObject("Blink", Transform).Add<Light>(light => (light.Color, light.Range, light.Intensity) = (Red, 3f, 0f));
        _light.Transform.LocalPosition = Vector3.UnitY * 0.2f;
        var health = Object.Add<Health>(body => (body.team, body.IsMirror) = (Team.Enemies, !IsServer));
        health.ResetFull(BodyHealth);
        Object.Add<Hitbox>(box => box.owner = health);
        _shootable = Object.Add<SphereCollider>(ball => (ball.Radius, ball.Center) = (0.35f, Vector3.UnitY * BlastUp));
        health.Damaged.Listen(this, hit =>
        {
            if (BodyHealth - health.Current >= Toughness) OnShot(hit);
        });
    }

    protected override void OnDestroyed() => Standing.Remove(this);

    protected override void OnUpdate()
    {
        if (Done) return;
        Age += Clock.Delta;
        var (every, lit) = Blinks;
        _blink = (_blink + Clock.Delta) % every;
        Glow(_blink < lit * every ? Fusing ? 5f : 3f : 0.3f);
        if (!IsServer || EnemyAI.MatchOver) return;
        if (Fusing && (_fuseLeft -= Clock.Delta) <= 0f) Detonate(_credit);
        else if (!Fusing && Armed && IsTripped()) SetOff(Fuse);
    }

    /// <summary>Somebody who can be fought stands within this distance on the ground.</summary>
    protected bool StandsNear(List<Combatant> side, float distance, float height)
    {
        foreach (var body in side)
        {
            if (!body.IsTargetable) continue;
            var way = body.Transform.Position - Transform.Position;
            if (Math.Abs(way.Y) <= height && way.Flat().LengthSquared() <= distance * distance) return true;
        }

        return false;
    }

    private void OnShot(DamageInfo hit)
    {
        if (IsServer) Detonate(hit.attackerTeam == Team.Players ? hit.attacker : null);
    }

    private void Detonate(SceneObject? shooter)
    {
        if (Done || EnemyAI.MatchOver) return;
        Done = true;
        var at = Transform.Position + Vector3.UnitY * BlastUp;
        var damage = Harm(at, BlastRadius, Edge, Owner.Live()?.Object ?? Object);
        Explosions.ServerDamage(at, BlastRadius, damage * FriendsShare, shooter, Team.Players, Edge);
        Blown.Send((BombId, at));
    }

    /// <summary>What everybody sees and hears of it when it goes off by itself or is shot.</summary>
    protected virtual void ShowBlast(Vector3 at)
    {
        Fx.Explosion(at, 0.9f);
        AudioPlayer.Play3D(Sfx.Explosion, at, 1f, 1.05f, 90f);
        CamShake.At(at, 0.5f, 14f);
    }

    private static void Blow(int id, Vector3 at)
    {
        if (Find(id) is not { } bomb) return;
        bomb.ShowBlast(at);
        bomb.Done = true;
        bomb.Object.Destroy();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Standing.Clear();
}
