namespace Quellor;

/// <summary>
/// A charge that the Demolition Chief throws. It flies where the host has foretold, sticks there, and is armed a second later; from then on it
/// waits for his remote. Shot, it only pops. All of one man's charges go off at once, and nobody dies of several at a time.
/// </summary>
public sealed class BossC4 : PlantedBomb
{
    public const float Arms = 1f;

    /// <summary>Of its blast, in metres.</summary>
    public const float Radius = 6f;

    private const float Damage = 85f, RimShare = 0.25f, EnemyShare = 0.5f;

    /// <summary>The most that a player takes of one detonation, however many charges there are.</summary>
    private const float MostAtOnce = 90f;

    private const float PopDamage = 35f;

    /// <summary>Metres above the surface from which it blows, and metres from there within which nothing can be in between.</summary>
    private const float BlastOff = 0.15f, Touching = 0.3f;

    private const float SpinX = 540f, SpinY = 220f, LiesOn = 1.5f;

    /// <summary>Metres off a surface from which it is felt for, and how deep; those that a charge falls at most, and a second.</summary>
    private const float FeltFrom = 0.05f, FeltFor = 0.15f, FallsAtMost = 30f, FallSpeed = 6f;

    private static readonly Announcement<(int id, ulong chief, Vector3 from, Vector3 to, Vector3 normal, Span flight, Metres apex, Seconds age)> Thrown = new(
        SendTo.Everyone, it => Create(it.id, it.chief, new ChargeArc(it.from, it.to, it.normal, it.flight, it.apex), it.age));

    private static readonly Announcement<(int id, Vector3 at)> WentOff = new(SendTo.Everyone, it => ShowDetonation(it.id, it.at));
    private static readonly Announcement<ulong> Disarmed = new(SendTo.Everyone, DisarmAllOf);

    private ulong _chief;
    private ChargeArc _arc;
    private Transform _model = null!;

    /// <summary>What it sticks to, or will.</summary>
    private Collider? _ground;

    private bool _stuck;
    private float _beepedAt;
    private float _lies;

    /// <summary>Where it lies, or will.</summary>
    public Vector3 DangerPoint => _arc.To;

    /// <summary>0 to 1.</summary>
    public float DangerUrgency => Detonating ? 1f : Age >= _arc.Flight ? 0.35f : 0.2f;

    protected override bool RunsOut => true;

    protected override float ArmsAfter => _arc.Flight + Arms;

    protected override float Fuse => 0f;

    protected override float Toughness => 15f;

    protected override float FriendsShare => 1f;

    protected override float Edge => 0.3f;

    protected override (float, float) Blinks => (Pause, Detonating ? 1f : 0.3f);

    /// <summary>His thumb is on the key.</summary>
    private bool Detonating => Armed && NetworkObject.Find(_chief)?.Object.Get<DemolitionChief>() is { IsDetonating: true };

    private float Pause => Detonating ? 0.08f : Armed ? 1f : 0.5f;

    private Vector3 BlastPoint => Transform.Position + _arc.Normal * BlastOff;

    /// <summary>Host: one more, for everybody.</summary>
    public static void Throw(EnemyAI chief, in ChargeArc arc) => Thrown.Send((EnemyAI.NextGrenadeId(), chief.ObjectId, arc.From, arc.To, arc.Normal, arc.Flight, arc.Apex, 0f));

    public static int CountOf(EnemyAI chief, bool armed = false)
    {
        var count = 0;
        foreach (var bomb in All)
            if (bomb is BossC4 { Done: false } charge && charge._chief == chief.ObjectId && (!armed || charge.Armed)) count++;
        return count;
    }

    /// <summary>Metres from a chief's armed charges to the nearest fighter on the players' side.</summary>
    public static float NearestPlayerTo(EnemyAI chief)
    {
        var nearest = float.MaxValue;
        foreach (var bomb in All)
        {
            if (bomb is not BossC4 { Done: false, Armed: true } charge || charge._chief != chief.ObjectId) continue;
            foreach (var body in Combatant.PlayerSide)
                if (body.IsActive) nearest = Math.Min(nearest, Vector3.Distance(charge._arc.To, body.ChestPoint));
        }

        return nearest;
    }

    /// <summary>What somebody takes of a detonation, before anything that protects him.</summary>
    /// <param name="distances">Metres to each charge that reaches him.</param>
    public static float DamageAt(ReadOnlySpan<float> distances)
    {
        var sum = 0f;
        foreach (var distance in distances)
            if (distance <= Radius) sum += Damage * (1f + (RimShare - 1f) * Math.Max(0f, distance / Radius));
        return Math.Min(sum, MostAtOnce);
    }

    /// <summary>Host: all armed charges of a chief go off.</summary>
    public static void ServerDetonate(EnemyAI chief)
    {
        if (EnemyAI.MatchOver) return;
        BossC4[] charges = [.. All.OfType<BossC4>().Where(charge => charge is { Done: false, Armed: true } && charge._chief == chief.ObjectId)];
        if (charges.Length == 0) return;
        foreach (var charge in charges) charge.Done = true;
        // Before anybody is hurt, as things break by whatever has struck somebody beside them, too.
        foreach (var charge in charges) Explosions.Exploded.Raise(new Blast(charge.BlastPoint, Radius, Damage * EnemyShare, chief.Object, Team.Enemies));
        foreach (var body in Combatant.PlayerSide.ToArray()) Hurt(body, charges, chief.Object);
        foreach (var charge in charges)
        {
            Explosions.ServerDamageStructures(charge.BlastPoint, Radius, Damage, chief.Object, RimShare);
            EnemyAI.ServerDamageEnemies(charge.BlastPoint, Radius, Damage * EnemyShare, RimShare);
            WentOff.Send((charge.BombId, charge.BlastPoint));
        }
    }

    /// <summary>Host: nobody can blow them any more.</summary>
    public static void ServerDisarm(EnemyAI chief) => Disarmed.Send(chief.ObjectId);

    protected override void OnCreated()
    {
        base.OnCreated();
        _model = Templates.Find("BossCharge")!.Spawn(Transform.Position, Transform.Rotation, Transform).Transform;
        DangerZone.Mark(this, Radius, _arc.To);
        if (Physics.Ray(_arc.To + _arc.Normal * FeltFrom, -_arc.Normal, FeltFor, Combatant.EnvMask, out var ground)) _ground = ground.Collider;
    }

    protected override void OnUpdate()
    {
        if (_lies > 0f)
        {
            if ((_lies -= Clock.Delta) <= 0f) Object.Destroy();
            return;
        }

        base.OnUpdate();
        if (Done) return;
        if (Age < _arc.Flight)
        {
            Fly(Age / _arc.Flight);
            return;
        }

        if (!_stuck) Stick();
        // Panes, crates and drums break.
        if (_ground is { Running: false }) Fall();
        var at = Transform.Position;
        if (at.Y > _arc.To.Y) Transform.Position = at with { Y = Maths.MoveTowards(at.Y, _arc.To.Y, FallSpeed * Clock.Delta) };
        if (Clock.Time < _beepedAt + Pause || EnemyAI.MatchOver) return;
        _beepedAt = Clock.Time;
        var (volume, pitch, range) = Detonating ? (0.9f, 2f, 45f) : (0.35f, 1.5f, 20f);
        AudioPlayer.Cue3D("Device/frag__beep", Sfx.Beep, Transform.Position, volume, pitch, range);
    }

    protected override bool IsTripped() => false;

    protected override float Harm(Vector3 at, float radius, float edge, SceneObject attacker)
    {
        Explosions.ServerDamage(at, radius, PopDamage, attacker, Team.Enemies, edge);
        return PopDamage;
    }

    /// <summary>It only pops.</summary>
    protected override void ShowBlast(Vector3 at)
    {
        Fx.Explosion(at, Fx.BlastKind.Small, 1f);
        AudioPlayer.Cue3D("Explosions/burst__small", Sfx.Explosion, at, 1f, 1.2f, 60f);
    }

    protected override void ShowTo(ulong newcomer)
    {
        if (!Done) Thrown.Send((BombId, _chief, _arc.From, _arc.To, _arc.Normal, _arc.Flight, _arc.Apex, Age), newcomer);
    }

    private static void Create(int id, ulong chief, ChargeArc arc, float age)
    {
        if (Find(id) is not null) return;
        var body = new SceneObject($"BossC4_{id}");
        body.Transform.Position = arc.From;
        body.Add<BossC4>(charge => (charge.BombId, charge._chief, charge._arc, charge.Age, charge.Owner) = (id, chief, arc, age, NetworkObject.Find(chief)?.Object.Get<EnemyAI>()));
        if (age <= 0f) AudioPlayer.Cue3D("Grenade/throw__whoosh", Sfx.WeaponSwap, arc.From, 0.9f, 0.8f, 40f);
    }

    /// <summary>Each charge that has a free way to him counts, but he is hit once.</summary>
    private static void Hurt(Combatant body, BossC4[] charges, SceneObject chief)
    {
        if (!body.Exists() || body.health.Live() is not { IsDead: false } health) return;
        var chest = body.ChestPoint;
        Span<float> reach = stackalloc float[charges.Length];
        var (count, nearest, from) = (0, float.MaxValue, chest);
        foreach (var charge in charges)
        {
            var way = chest - charge.BlastPoint;
            var distance = way.Length();
            if (distance > Radius || (distance > Touching && Physics.Ray(charge.BlastPoint, way, distance - Touching, Combatant.EnvMask, out _))) continue;
            reach[count++] = distance;
            if (distance < nearest) (nearest, from) = (distance, charge.BlastPoint);
        }

        if (count == 0) return;
        var direction = (chest - from).Direction();
        health.ApplyDamage(new DamageInfo
        {
            amount = DamageAt(reach[..count]) * PlayerPerks.BlastScaleFor(body), point = chest, direction = direction, attacker = chief, origin = from,
            attackerTeam = Team.Enemies, kind = DamageKind.Explosion,
        });
    }

    private void Fly(float part)
    {
        Glow(0f);
        Transform.Position = _arc.At(part);
        _model.LocalRotation = Look.Euler(SpinX * Age, SpinY * Age);
    }

    private void Stick()
    {
        _stuck = true;
        Transform.SetPose(_arc.To, Look.FromTo(Vector3.UnitY, _arc.Normal));
        _model.LocalRotation = Quaternion.Identity;
        AudioPlayer.Cue3D("Impacts/thud__crate", Sfx.Land, _arc.To, 0.6f, 1.4f, 25f, 1.3f);
    }

    /// <summary>Onto whatever is below.</summary>
    private void Fall()
    {
        _ground = null;
        if (!Physics.Ray(_arc.To, -Vector3.UnitY, FallsAtMost, Combatant.EnvMask, out var floor)) return;
        (_ground, _arc) = (floor.Collider, _arc with { To = floor.Point, Normal = floor.Normal });
        Transform.Rotation = Look.FromTo(Vector3.UnitY, floor.Normal);
    }

    private static void ShowDetonation(int id, Vector3 at)
    {
        Fx.Explosion(at, Fx.BlastKind.Mortar, 1f);
        AudioPlayer.Cue3D("Explosions/explosion__near", Sfx.Explosion, at, 1f, 0.85f, 120f);
        CamShake.At(at, 0.6f, 18f);
        if (Find(id) is not BossC4 charge) return;
        charge.Done = true;
        charge.Object.Destroy();
    }

    private static void DisarmAllOf(ulong chief)
    {
        foreach (var bomb in All)
        {
            if (bomb is not BossC4 { Done: false } charge || charge._chief != chief) continue;
            (charge.Done, charge._lies) = (true, LiesOn);
            charge.Defuse();
            charge.Glow(0f);
            AudioPlayer.Cue3D("Device/sapper__disarm", Sfx.Beep, charge.Transform.Position, 0.4f, 0.5f, 25f);
        }
    }
}
