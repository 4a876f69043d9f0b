using static Quellor.LateEnemyRules;

namespace Quellor;

/// <summary>
/// The air strike that follows a squad leader's red smoke: four shells within a second, five seconds after it lies. It comes even when he is
/// dead by then.
/// </summary>
public sealed class LeaderStrike : Shelling
{
    private const float FirstAt = 5f, ShellGap = 0.25f, PassesAt = 3f, WhistlesAt = 3.7f;

    /// <summary>Metres above the mark up to which something is the ground, and by which shells over a roof burst higher.</summary>
    private const float GroundUpTo = 1.5f, RoofHeight = 3.2f;

    /// <summary>Health that no strike takes from a companion.</summary>
    private const float CompanionKeeps = 15f;

    private const float Ring = StrikeRing + StrikeShellRadius;

    private static readonly Charge Bomb = new(StrikeShellRadius, StrikeShellDamage, StrikeShellEdge);

    private static readonly Announcement<(int id, ulong leader, Vector3 origin, Vector3 velocity, Factor scale)> Thrown =
        new(SendTo.Everyone, it => SignalCanister.Create(it.id, it.leader, it.origin, it.velocity, it.scale));

    private static readonly Announcement<int> Fizzled = new(SendTo.Everyone, id =>
    {
        if (Canister.Find(id) is not { } can) return;
        Fx.Impact(can.Transform.Position, Vector3.UnitY, SurfaceType.Dirt, decal: false, -Vector3.UnitY, 0.6f, silent: true);
        can.GoOut();
    });

    private static readonly Announcement<(int canister, ulong leader, Vector3 mark, int seed, Factor scale, Seconds age)> Called =
        new(SendTo.Everyone, it => Create(it.canister, it.leader, it.mark, it.seed, it.scale, it.age));

    private static readonly List<LeaderStrike> Live = new(2);

    private int _seed;
    private ulong _leader;
    private float _scale;

    /// <summary>Seconds for which its smoke was on the way.</summary>
    private float _flight = 1f;

    protected override float RingRadius => Ring;

    /// <summary>Something is to fall that the player should be warned of.</summary>
    public static bool AnyPending => Live.Count > 0 || Canister.All.Count > 0;

    /// <summary>Tells of each strike, and of each canister on its way to where one will fall, whose ring somebody stands in: where, how soon from 0 to 1, and how close.</summary>
    public static void FindDangers(Vector3 at, Action<Vector3, float, float> tell)
    {
        foreach (var strike in Live)
        {
            var distance = Vector3.Distance(at, strike.Transform.Position);
            if (strike.IsPending && distance < strike.RingRadius) tell(strike.Transform.Position, Nears(strike.Age + strike._flight, strike._flight), 1f - distance / strike.RingRadius);
        }

        foreach (var canister in Canister.All)
            if (canister is SignalCanister { IsDud: false } signal && Vector3.Distance(at, signal.Lands) is var away && away < Ring) tell(signal.Lands, Nears(signal.FlownFor, signal.Flight), 1f - away / Ring);

        static float Nears(float sinceThrown, float flight) => Maths.Clamp01(sinceThrown / (flight + FirstAt));
    }

    /// <summary>Host: the smoke leaves his hand, for everybody.</summary>
    public static void Throw(EnemyAI leader, Vector3 hand, Vector3 velocity) =>
        Thrown.Send((EnemyAI.NextGrenadeId(), leader.ObjectId, hand, velocity, Math.Clamp(leader.Scaling.damage, 0.1f, 1f)));

    /// <summary>Host: it lies here. Nobody comes for a leader who has died meanwhile.</summary>
    internal static void Landed(int canister, ulong leader, Vector3 mark, float scale)
    {
        if (EnemyAI.MatchOver || NetworkObject.Find(leader)?.Object.Get<EnemyAI>() is not { IsDead: false }) Fizzled.Send(canister);
        else Called.Send((canister, leader, mark, Dice.Rules.Range(1, int.MaxValue), scale, 0f));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Live.Add(this);
    }

    protected override void OnDestroyed() => Live.Remove(this);

    protected override void ShowTo(ulong newcomer)
    {
        if (IsPending) Called.Send((0, _leader, Transform.Position, _seed, _scale, Age), newcomer);
    }

    private static void Create(int canister, ulong leader, Vector3 mark, int seed, float scale, float age)
    {
        var flight = Canister.Find(canister) is SignalCanister can ? can.Flight : 1f;
        Canister.Remove(canister);
        var place = new SceneObject("LeaderStrike");
        place.Transform.Position = mark;
        var strike = place.Add<LeaderStrike>(made => (made._leader, made._seed, made._scale, made._flight, made.Age) = (leader, seed, scale, flight, age));
        strike.Mark(Aim(mark, MathF.Tau * new Dice(seed).Value));
    }

    private static Shell[] Aim(Vector3 mark, float turn)
    {
        var shells = new Shell[StrikeShells];
        for (var i = 0; i < shells.Length; i++)
        {
            var aside = LateEnemyRules.ShellOffset(i, turn);
            var point = mark + new Vector3(aside.X, 0f, aside.Y);
            if (Physics.Ray(point + Vector3.UnitY * 30f, -Vector3.UnitY, 45f, Combatant.EnvMask, out var ground)) point = ground.Point;
            var onRoof = point.Y < mark.Y + GroundUpTo && SkyCheck.Covered(point);
            shells[i] = new Shell(onRoof ? point + Vector3.UnitY * RoofHeight : point, FirstAt + ShellGap * i, onRoof);
        }

        return shells;
    }

    protected override void Fall(float before)
    {
        if (Passes(PassesAt)) AudioPlayer.Cue3D("Air/strike__pass", Sfx.Explosion, Transform.Position + Vector3.UnitY * 6f, 0.9f, 1f, 220f);
        if (Passes(WhistlesAt)) Whistle(Transform.Position, 110f);
        base.Fall(before);

        bool Passes(float time) => before < time && Age >= time;
    }

    protected override void Land(in Shell shell)
    {
        Fx.Explosion(shell.Point, 1.3f);
        var leader = NetworkObject.Find(_leader)?.Object;
        Burst(shell, leader, _scale, Bomb, (body, amount) => Ease(body, amount, leader));
    }

    /// <summary>Companions survive it: nobody can tell them to run in time.</summary>
    internal static float Ease(Combatant body, float amount, SceneObject? attacker)
    {
        if (body is not { isHuman: false, isHired: false } || body.health is not { team: Team.Players } health || !Combatant.PlayerSide.Contains(body)) return amount;
        // Whatever the wave and the map make of it counts too.
        var worth = health.WorthOf(new DamageInfo { amount = 1f, attacker = attacker, attackerTeam = Team.Enemies, kind = DamageKind.Explosion });
        return LateSquadRules.CompanionStrikeAmount(amount, health.Current, health.Armor, health.EffectiveArmorAbsorb, worth, CompanionKeeps);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Live.Clear();
}
