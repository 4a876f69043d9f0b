/*
 * Plays a scripted fight and takes pictures of the display at its turning points: countdown, wave
 * title, own shots, fire from enemies, last enemies, low health, report and promotion. The order
 * is that of one running wave, so each part starts from the state the last one left. Shooting,
 * UnderFire and OnEachScreen are iterators: their steps happen only while Play walks through them.
 * Until moves the game on to a condition, and OnEachScreen repeats a moment at each screen size.
 */
namespace Quellor.Content;

/// <summary>What the display says in a fight on the first map, on a small, a common and a very wide screen.</summary>
public sealed class FightDisplay : Shot
{
    private static readonly (int Width, int Height)[] Screens = [(1280, 720), (1920, 1080), (3440, 1440)];

    private static readonly List<(string Name, Vector3 Place, float Yaw)> Places = [];

    public override string Name => "fight-display";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        // Nobody else may take the last enemies.
        GameSession.SquadInstead = [];
        Scenes.LoadNow("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        var director = WaveDirector.I!;
        Run(1f);
        var player = PlayerCombat.Local!;
        player.Object.Get<PlayerMotor>()!.Teleport(new Vector3(-1f, 0.1f, 9f), 10f);
        player.AddWeapon(GameAssets.I!.weapons.First(gun => gun.Name == "Kestrel"), equip: true);
        director.BeginIntermission(3, 3f);
        Run(1.2f);
        yield return "countdown";
        // With the 1.2 s before, this passes the end of the 3 s countdown, so the wave's title is
        // up.
        Run(3.2f);
        foreach (var picture in OnEachScreen("title")) yield return picture;

        foreach (var picture in Shooting(player)) yield return picture;

        foreach (var picture in UnderFire(player)) yield return picture;

        // Two are left: one ahead, one behind.
        Until(() => EnemyAI.Alive.Count >= 2);
        // Keeps the player alive while the wave is thinned out; the same holder lets go below.
        player.health!.Invulnerable.HoldWhile(director, true);
        Until(() =>
        {
            // Spares the first two and is repeated on each try, because more enemies may still
            // arrive while the wave has some to send. No attacker is named, unlike in the final
            // kills.
            foreach (var enemy in EnemyAI.Alive.Skip(2).ToArray()) enemy.Health!.ApplyDamage(new DamageInfo { amount = 1e5f, kind = DamageKind.Bullet });
            return director.EnemiesRemaining <= 2;
        });

        player.health.Invulnerable.HoldWhile(director, false);
        var motor = player.Object.Get<PlayerMotor>()!;
        motor.Teleport(new Vector3(-1f, 0.1f, 9f), Look.YawOf(EnemyAI.Alive[0].Transform.Position - player.Transform.Position) + 12f);
        Loop.StepFor(11f, 1f / 30f);
        player.health.Heal(1000f);
        // Turned 55 degrees away from the first enemy, so the display has to point to it from the
        // side.
        motor.Teleport(new Vector3(-1f, 0.1f, 9f), Look.YawOf(EnemyAI.Alive[0].Transform.Position - player.Transform.Position) + 55f);
        Run(0.1f);
        foreach (var picture in OnEachScreen("markers")) yield return picture;

        player.health.ServerSetCurrent(40f);
        // From 40 the fall takes 24, which leaves 16 if nothing softens it. Taken as damage, not
        // set directly, so that the display reacts to a hit.
        player.health.ApplyDamage(new DamageInfo { amount = 24f, kind = DamageKind.Fall });
        Run(0.4f);
        foreach (var picture in OnEachScreen("low-health")) yield return picture;

        player.health.Heal(1000f);
        foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.Health!.ApplyDamage(new DamageInfo { amount = 1e5f, kind = DamageKind.Bullet, attacker = player.Object });
        Until(() => director.Phase == WavePhase.WaveComplete);
        Run(1f);
        yield return "cleared";
        Until(() => PlayerHud.Local!.Report.Visible);
        Run(2.8f);
        foreach (var picture in OnEachScreen("report")) yield return picture;
        Until(() => !WaveReportPanel.AnyOpen);
        PromotionHud.Enqueue(new PromotionHud.Promotion(11, 12, UnlockKinds.InfoAt(12)));
        Run(2.5f);
        yield return "promoted";
    }

    /// <summary>Whoever fires is looked at, in the moment of the shot.</summary>
    private static IEnumerable<string> UnderFire(PlayerCombat player)
    {
        var motor = player.Object.Get<PlayerMotor>()!;
        var shooter = (SceneObject?)null;
        Ballistics.ServerShotResolved.ListenAlways(Note);
        Until(() => EnemyAI.Alive.Count >= 4);
        for (var picture = 1; picture <= 3; picture++)
        {
            player.health!.Heal(1000f);
            // The first shot only tells where to look. The shooter is then cleared, and the loop
            // goes on frame by frame until the next shot, at most 200 frames or 3.3 s, so the
            // picture falls in the very frame of that shot.
            Until(() => shooter.Exists());
            motor.SetLook(Look.YawOf(shooter!.Transform.Position - player.Transform.Position) + 8f, 1f);
            shooter = null;
            for (var frames = 0; frames < 200 && !shooter.Exists(); frames++) Loop.Step(1f / 60f);
            yield return "under-fire-" + picture;
            Run(1.5f);
            shooter = null;
        }

        Ballistics.ServerShotResolved.Forget(Note);

        // Keeps the latest enemy who fired; shots of other teams leave it as it was.
        void Note(SceneObject? who, Team team, bool hit) => shooter = team == Team.Enemies ? who : shooter;
    }

    /// <summary>The player's own shots, at a wall and across the yard, and a grenade.</summary>
    private static IEnumerable<string> Shooting(PlayerCombat player)
    {
        var motor = player.Object.Get<PlayerMotor>()!;
        // Copied into a list, since a span can't be kept across the yields of the next loop.
        foreach (var (name, place, yaw) in (ReadOnlySpan<(string, Vector3, float)>)[("wall", new Vector3(-1f, 0.1f, 9f), 10f), ("yard", new Vector3(-1f, 0.1f, 9f), 80f)]) Places.Add((name, place, yaw));
        foreach (var (name, place, yaw) in Places)
        {
            motor.Teleport(place, yaw);
            motor.SetLook(yaw, 2f);
            player.health!.Heal(1000f);
            Run(0.4f);
            InputDevices.Feed("mouse/leftButton", 1);
            Run(0.62f);
            yield return "shots-" + name;
            // Let go only after the yield, so the picture shows the gun still firing.
            InputDevices.Feed("mouse/leftButton", 0);
            Run(1f);
        }

        var enemy = EnemyPool.Spawn(GameAssets.I!.Enemy(EnemyRole.Standard), player.Transform.Position + player.Transform.Forward * 4f, Quaternion.Identity,
            ScalingTuning.ForWave(3, WaveModifier.None, false, EnemyRole.Standard), EnemyVariant.None)!;
        // Enough health to outlive the burst, so the picture shows a hit and not a kill. The
        // maximum goes up first, so that the new value fits below it.
        enemy.Health!.max = 1e5f;
        enemy.Health.ServerSetCurrent(1e5f);
        motor.SetLook(Look.YawOf(enemy.Transform.Position - player.Transform.Position), 3f);
        InputDevices.Feed("mouse/leftButton", 1);
        Run(0.3f);
        yield return "hit";
        InputDevices.Feed("mouse/leftButton", 0);
        enemy.Health.Kill(new DamageInfo { amount = 1e6f, attacker = player.Object, kind = DamageKind.Bullet });
        Run(5f);
        yield return "pool";
        Fx.Explosion(player.Transform.Position + player.Transform.Forward * 8f, 1f);
        Run(0.12f);
        yield return "grenade-1";
        Run(0.5f);
        yield return "grenade-2";
        Run(1.5f);
        yield return "grenade-3";
    }

    private static void Until(Func<bool> done)
    {
        // Looks before each step, so a condition that already holds costs no time. After 600
        // tries, 60 s of game time, it returns without telling, and the caller goes on either way.
        for (var tries = 0; tries < 600 && !done(); tries++) Loop.StepFor(0.1f, 1f / 30f);
    }

    private static IEnumerable<string> OnEachScreen(string moment)
    {
        var (width, height) = (Screen.Width, Screen.Height);
        foreach (var screen in Screens)
        {
            Screen.Resize(screen.Width, screen.Height);
            // A short run lets the display settle into the new size; the game moves on by 0.02 s a
            // screen.
            Run(0.02f);
            yield return $"{moment}-{screen.Width}";
        }

        // Reached only when the caller has walked through all the screens, which its foreach does.
        Screen.Resize(width, height);
    }
}
