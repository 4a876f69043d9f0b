/*
 * Scripts a first-person scene in which the local player sets up two sentries, watches them fire,
 * carries one elsewhere and sees one destroyed. Play is an iterator: it advances the game with Run
 * and yields a name at each moment worth showing, so nothing after a yield happens until the
 * caller asks for the next name. Go, Press and Soldier hold the repeated steps, and places are
 * measured from Stand along and across Yaw.
 */
namespace Quellor.Content;

/// <summary>A player sets up both sentries, and they do their work: through his eyes, and from beside them.</summary>
public sealed class SentriesAtWork : Shot
{
    private const float Yaw = 117.4f;

    private static readonly Vector3 Stand = new(-29.3f, 0f, 10.2f);

    public override string Name => "sentries";

    private static Vector3 Ahead => Look.Yaw(Yaw).Forward();

    private static Vector3 Right => Look.Yaw(Yaw).Right();

    private static PlayerCombat Player => PlayerCombat.Local!;

    public override void Build() => new Zirodidez().Build();

    public override IEnumerable<string> Play()
    {
        Run(1f);
        WaveDirector.I!.Enabled = false;
        foreach (var companion in Scenes.FindAll<CompanionAI>()) companion.NetworkObject!.Despawn();
        var gear = Player.Object.Get<PlayerEquipment>()!;
        Go(Stand, 8f);
        gear.AddSentries(1);
        Run(0.4f);
        yield return "pouch";
        Press("key/3", 0.5f);
        yield return "ghost";
        Press("mouse/leftButton", 1f);
        yield return "stands";
        Go(Stand + Right * 1.6f, 8f);
        gear.AddGrenadeSentry();
        Press("key/3", 0.5f);
        Press("mouse/leftButton", 0.5f);
        gear.ServerFitArmor();
        Run(0.5f);
        yield return "both";

        foreach (var (ahead, aside) in (ReadOnlySpan<(float, float)>)[(17f, -2f), (19f, 1f), (21f, 3f)]) Soldier(ahead, aside);
        Go(Stand - Ahead * 1.5f - Right * 1.2f, 4f);
        Run(1.1f);
        yield return "firing";
        // From 3.4 m ahead and 2.2 m to the left, a turn of 125 degrees to the right looks back
        // across the sentries.
        Go(Stand + Ahead * 3.4f - Right * 2.2f, 2f, Yaw + 125f);
        Run(2.6f);
        yield return "glowing";
        Run(0.9f);
        yield return "venting";

        Go(Stand + Ahead * 0.1f - Right * 0.2f, 18f);
        Run(0.3f);
        yield return "move";
        // Fed by hand because Press lets go after 0.1 s; here the key stays down through the whole
        // 0.85 s.
        InputDevices.Feed("key/f", 1f);
        Run(0.85f);
        InputDevices.ReleaseAll();
        Run(0.3f);
        yield return "carried";
        Press("mouse/leftButton", 1f);
        Go(Stand - Ahead * 2f, 6f);
        gear.AddSentries(1);
        Press("key/3", 0.5f);
        yield return "replaces";
        Press("mouse/rightButton", 0.2f);
        gear.WeakestSentry!.Health.ApplyDamage(new DamageInfo { amount = 5_000f, attackerTeam = Team.Enemies });
        Run(0.12f);
        yield return "destroyed";
    }

    private static void Soldier(float ahead, float aside)
    {
        var enemy = EnemyPool.Spawn(GameAssets.I!.Enemy(EnemyRole.Standard), Stand + Ahead * ahead + Right * aside, Look.Yaw(Yaw + 180f), EnemyScaling.Default, EnemyVariant.None)!;
        // They serve as targets: no damage counts and their own behaviour is off, so they stay
        // where they were put.
        enemy.Health!.Invulnerable.Hold(enemy);
        enemy.Enabled = false;
    }

    private static void Go(Vector3 place, float down, float yaw = Yaw)
    {
        Player.motor!.Teleport(place, yaw);
        Player.motor.SetLook(yaw, down);
        Run(0.1f);
    }

    /// <summary>
    /// Holds the key for 0.1 s of game time, releases all input, then lets wait seconds pass for
    /// the effect to show.
    /// </summary>
    private static void Press(string key, float wait)
    {
        InputDevices.Feed(key, 1f);
        Run(0.1f);
        InputDevices.ReleaseAll();
        Run(wait);
    }
}
