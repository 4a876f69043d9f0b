/*
 * Drives the local player's real input and weapons through three series: a shot and the bolt work
 * after it from the hip and aimed, three reloads, and the first shot of four guns towards a
 * soldier. Play steps time between pictures and yields their names; Take equips a gun and waits
 * 1.5 seconds before anything is asked of it.
 */
namespace Quellor.Content;

/// <summary>What hands do with a gun, from close by, and whom a flash hides: a soldier four metres away.</summary>
public sealed class Handling : Shot
{
    public override string Name => "handling";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new Zirodidez().Build();

    public override IEnumerable<string> Play()
    {
        Run(1f);
        WaveDirector.I!.Object.DestroyNow();
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(new Vector3(-29.3f, 0f, 10.2f), 117.4f);
        foreach (var aimed in (bool[])[false, true])
        {
            Take(player, "Homestead");
            InputDevices.Feed("mouse/rightButton", aimed ? 1f : 0f);
            Run(0.8f);
            InputDevices.Tap("mouse/leftButton");
            Run(0.2f);
            // Four pictures, 0.37, 0.54, 0.71 and 0.88 seconds after the tap.
            for (var i = 1; i < 5; i++)
            {
                Run(0.17f);
                yield return $"bolt-{(aimed ? "aimed" : "hip")}-{i}";
            }

            InputDevices.ReleaseAll();
        }

        foreach (var (name, rounds) in ((string, int)[])[("Locust", 5), ("Pike9", 0), ("Kestrel", 5)])
        {
            Take(player, name);
            player.Current!.SetAmmo(rounds, 90);
            player.Current.StartReload();
            // Read only once the reload has begun. Pictures fall at 1/9 to 8/9 of its length, and
            // the two extra steps after the loop carry it past the end before the next gun is
            // taken.
            var step = player.Current.CurrentReloadDuration / 9f;
            for (var i = 1; i < 9; i++)
            {
                Run(step);
                yield return $"reload-{name}-{i}";
            }

            Run(step * 2f);
        }

        // A yaw of -62.6 is 117.4 less 180, so he faces the player.
        var soldier = Templates.Find("Body_Soldier_01")!.Spawn(player.Transform.Position + Look.Yaw(117.4f).Forward() * 4f, Look.Yaw(-62.6f)).Get<Animator>()!;
        soldier.Controller = Assets.Load<AnimationController>("Human");
        foreach (var name in (string[])["Pike9", "Kestrel", "Bison", "Mauler"])
        {
            Take(player, name);
            var rounds = player.Current!.Mag;
            InputDevices.Feed("mouse/leftButton", 1f);
            // Steps single frames until the magazine count changes, so the picture falls on the
            // frame of the shot; after 30 frames it goes on regardless.
            for (var frame = 0; frame < 30 && player.Current.Mag == rounds; frame++) Run(1f / 60f);
            yield return $"flash-{name}";
            InputDevices.ReleaseAll();
        }
    }

    private static void Take(PlayerCombat player, string gun)
    {
        player.AddWeapon(EnemyLoadout.W(gun), equip: true);
        Run(1.5f);
    }
}
