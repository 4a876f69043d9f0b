namespace Quellor;

/// <summary>
/// Gas that creeps over the ground. First a ring shows how far it will reach, then whoever stays in it is hurt, a little at a time. Each
/// peer has its own cloud, and the host's does the harm.
/// </summary>
public sealed partial class GasCloud : StandingCloud
{
    /// <summary>Damage a second, and seconds between two bites.</summary>
    private const float Harm = 8f, Every = 0.25f;

    /// <summary>No gas does more at once, and whoever was bitten may have moved on by this many metres.</summary>
    private const float LargestBite = 8.01f, MovedOn = 0.75f;

    /// <summary>Metres above and below its middle.</summary>
    private const float Height = 3f;

    private static readonly Announcement<(int canister, Vector3 at, Metres radius, Seconds seconds, Seconds grace, bool hurtsEnemies, Seconds age)> Opened = new(SendTo.Everyone, it =>
    {
        Canister.Remove(it.canister);
        Create(it.at, it.radius, it.seconds, it.grace, it.hurtsEnemies, it.age);
    });

    private static readonly Announcement<(int id, Vector3 origin, Vector3 velocity)> Thrown = new(SendTo.Everyone, it => GasCanister.Create(it.id, it.origin, it.velocity));

    private static readonly List<GasCloud> Clouds = new(8);
    private static readonly List<Combatant> Inside = new(16);

    private float _age;
    private float _seconds;

    /// <summary>Seconds until it hurts.</summary>
    private float _grace;

    private float _nextBite;
    private bool _hurtsEnemies;
    private DangerZone _danger = null!;

    public static IReadOnlyList<GasCloud> Active => Clouds;

    public float Radius { get; private set; }

    public bool Damaging => _age >= _grace && _age <= _seconds;

    /// <summary>Host: a can of it flies, for everybody.</summary>
    public static void Throw(Vector3 origin, Vector3 velocity) => Thrown.Send((EnemyAI.NextGrenadeId(), origin, velocity));

    /// <summary>Host: gas for everybody.</summary>
    /// <param name="canister">What it comes from, which goes then.</param>
    public static void Open(Vector3 at, float radius, float seconds, float grace, bool hurtsEnemies, int canister = 0) =>
        Opened.Send((canister, at, radius, seconds, grace, hurtsEnemies, 0f));

    /// <param name="age">Seconds that it has stood already.</param>
    public static GasCloud Create(Vector3 at, float radius, float seconds, float grace, bool hurtsEnemies, float age = 0f)
    {
        var body = new SceneObject("GasCloud");
        body.Transform.Position = at;
        var cloud = body.Add<GasCloud>(made =>
            (made.Radius, made._seconds, made._grace, made._hurtsEnemies) = (Math.Max(0.5f, radius), Math.Max(0.5f, seconds), Math.Max(0f, grace), hurtsEnemies));
        if (age > 0f) cloud.CatchUp(age, cloud._high, cloud._low);
        else AudioPlayer.Cue3D("Weapons/smoke__pop", Sfx.Land, at, 0.8f, 0.6f, 40f, Dice.Effects.Range(0.9f, 0.98f));
        return cloud;
    }

    /// <summary>Whether a hit comes from gas. Guests are told no more of it than of any other.</summary>
    public static bool IsBite(in DamageInfo hit) =>
        hit is { kind: DamageKind.Explosion, amount: <= LargestBite } && (!hit.attacker.Exists() ? InAnyCloud(hit.point, MovedOn) || IsPlague(hit) : IsPlague(hit) && hit.attacker.Get<PlagueDoctor>() is not null);

    /// <summary>The same of a plague doctor's.</summary>
    public static bool IsPlague(in DamageInfo hit) => PlagueCloud.At(hit.point - Vector3.UnitY, damaging: true) is not null;

    /// <summary>Also while it only threatens.</summary>
    /// <param name="margin">Metres beyond its edge.</param>
    public static bool InAnyCloud(Vector3 point, float margin)
    {
        foreach (var cloud in Clouds)
            if (cloud._age <= cloud._seconds && Maths.FlatDistance(cloud.Transform.Position, point) < cloud.Radius + margin) return true;
        return false;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Clouds.Add(this);
        _danger = DangerZone.Mark(this, Radius + DangerZone.Margin);
        BuildLook();
    }

    protected override void OnUpdate()
    {
        Step(Clock.Delta);
        if (!IsServer || !Damaging || EnemyAI.MatchOver || (_nextBite -= Clock.Delta) > 0f) return;
        _nextBite += Every;
        Bite(Combatant.PlayerSide, _hurtsEnemies ? Team.Neutral : Team.Enemies);
        if (_hurtsEnemies) Bite(Combatant.EnemySide, Team.Neutral);
    }

    protected override void OnDestroyed() => Clouds.Remove(this);

    protected override void ShowTo(ulong newcomer)
    {
        if (_age < _seconds) Opened.Send((0, Transform.Position, Radius, _seconds, _grace, _hurtsEnemies, _age), newcomer);
    }

    protected override void Step(float delta)
    {
        _age += delta;
        if (_age > _seconds) _danger.End();
        StepLook();
        if (_age > _seconds + LastPuffs) Object.Destroy();
    }

    private void Bite(List<Combatant> side, Team from)
    {
        // Whoever dies leaves the list.
        Inside.AddRange(side);
        var middle = Transform.Position;
        foreach (var body in Inside)
        {
            if (!body.Exists() || !body.IsActive || body.IsDowned) continue;
            var way = body.Transform.Position - middle;
            if (Math.Abs(way.Y) > Height || way.Flat().Length() > Radius || !Combatant.CanReach(middle + Vector3.UnitY, body.ChestPoint)) continue;
            body.health!.ApplyDamage(new DamageInfo
            {
                amount = Harm * Every, point = body.ChestPoint, direction = way.Flat().Length() < 0.1f ? Vector3.UnitY : way.Flat().Direction(), origin = middle,
                attackerTeam = from, kind = DamageKind.Explosion,
            });
        }

        Inside.Clear();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Clouds.Clear();
}
