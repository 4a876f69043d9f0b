/*
 * Plays one kill, the pick-up of the gun that falls and a display of seven more, stepping the loop
 * at 60 frames a second and yielding a name whenever the scene stands ready for its picture. Play
 * runs the whole sequence; Go lets time pass, LookAt places and aims the player, and Press holds a
 * key briefly. The order counts: the soldier has to die and his gun has to lie there before its
 * place is looked up.
 */
namespace Quellor.Content;

/// <summary>A soldier dies and leaves his gun; the player looks at it, takes it, and lays down his own. Then one gun of each kind, side by side.</summary>
public sealed class GunsOnGround : Shot
{
    private const float Yaw = 117.4f;

    private static readonly Vector3 Stand = new(-29.3f, 0f, 10.2f);

    public override string Name => "dropped-guns";

    /// <summary>Seconds since the one before.</summary>
    private static readonly (string Name, float Wait)[] Moments = [("falls-1", 0.1f), ("falls-2", 0.15f), ("falls-3", 0.2f), ("lies", 1.5f)];

    private static Vector3 Ahead => Look.Yaw(Yaw).Forward();

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        Scenes.LoadNow("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        GameSession.SquadInstead = [];
        Go(0.5f);
        var director = WaveDirector.I!;
        director.StartWave(1);
        director.Enabled = false;
        // The list is copied first, because despawning may change Alive while it is being walked.
        foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.NetworkObject!.Despawn();
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(Stand, Yaw);
        Go(0.6f);

        var soldier = EnemyPool.Spawn(EnemyRole.Standard, Stand + Ahead * 3.2f, Yaw + 180f);
        Go(0.4f);
        soldier.Enabled = false;
        soldier.Health!.ApplyDamage(new DamageInfo
        {
            amount = 500f, point = soldier.Transform.Position + Vector3.UnitY * 1.3f, direction = Ahead, origin = Stand + Vector3.UnitY * 1.6f,
            attacker = player.Object, attackerTeam = Team.Players, kind = DamageKind.Bullet,
        });
        // The waits add up, so the pictures come 0.1, 0.25, 0.45 and 1.95 seconds after the hit.
        foreach (var (moment, wait) in Moments)
        {
            Go(wait);
            yield return moment;
        }

        var gun = WeaponDropVisuals.Local!.Places.First();
        LookAt(gun, 1.2f);
        yield return "offered";
        Press("key/f");
        Go(0.9f);
        yield return "taken";
        player.AddWeapon(EnemyLoadout.W("Bison"), equip: true);
        Go(0.5f);

        player.motor.Teleport(Stand, Yaw);
        var place = 0;
        foreach (var name in (string[])["Pike9", "Wasp", "Kestrel", "Mauler", "Homestead", "Farwatch", "Mammoth"])
        {
            // Guns lie in pairs, left then right, each pair 0.55 further off: places 0 and 1 at
            // 1.6 ahead, place 6 alone on the left at 3.25, where the last LookAt aims.
            var at = Stand + Ahead * (1.6f + 0.55f * (place / 2)) + Look.Yaw(Yaw).Right() * (place % 2 == 0 ? -0.6f : 0.6f);
            WeaponDropVisuals.Local!.Spawn(100 + place++, Ballistics.WeaponIndex(EnemyLoadout.W(name)), at, Yaw + 70f, 30, GunDropRules.Enemy, 0, WeaponDrops.NoOne);
        }

        player.motor.SetLook(Yaw, 38f);
        Go(0.5f);
        yield return "kinds";
        LookAt(Stand + Ahead * 3.2f + Look.Yaw(Yaw).Right() * -0.6f, 1f);
        yield return "locked";
    }

    private static void LookAt(Vector3 place, float from)
    {
        var motor = PlayerCombat.Local!.motor!;
        motor.Teleport((place - Ahead * from).Flat(), Yaw);
        // Measured from eye height after the teleport. A gun below the eye gives a negative Y,
        // which the minus sign turns into the positive pitch that looks down.
        var way = place - (motor.Transform.Position + Vector3.UnitY * 1.62f);
        motor.SetLook(Look.YawOf(way), -MathF.Asin(Vector3.Normalize(way).Y) * Maths.RadiansToDegrees);
        Go(0.4f);
    }

    private static void Press(string key)
    {
        InputDevices.Feed(key, 1f);
        Go(0.1f);
        InputDevices.ReleaseAll();
    }

    private static void Go(float seconds) => Loop.StepFor(seconds, 1f / 60f);
}
