namespace Quellor.Content;

/// <summary>Who may come along, side by side, and three of them in a match: on the way, in a fight, under orders, and beside somebody who is down.</summary>
public sealed class Companions : Shot
{
    private const float Apart = 1.7f;

    private static readonly Vector3 Yard = new(-1f, 0.1f, 9f);

    public override string Name => "companions";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build()
    {
        var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(camera => camera.FieldOfView = 32f);
        eyes.Transform.SetPose(new Vector3(0f, 1.5f, -10f), Look.Euler(2f, 0f));
        var sun = new SceneObject("Sun").Add<Light>();
        (sun.Kind, sun.Shadows, sun.Intensity) = (LightKind.Sun, true, 2.6f);
        sun.Transform.Angles = new Vector3(44f, -35f, 0f);
        var ground = Primitives.Make("Ground", Primitives.Cube, Surfaces.Plain("#8d8573", 0.05f), collider: true);
        ground.Transform.Position = new Vector3(0f, -0.5f, 0f);
        ground.Transform.LocalScale = new Vector3(400f, 1f, 400f);
        for (var i = 0; i < CompanionDefs.Count; i++)
        {
            var def = CompanionDefs.All[i];
            var body = new SceneObject(def.displayName).Add<PlayerBody>(body => body.model = $"Body_Companion_{def.displayName}");
            body.Transform.SetPose(new Vector3((i - (CompanionDefs.Count - 1) * 0.5f) * Apart, 0f, 0f), Look.Yaw(180f + 24f));
            body.Preview = new PlayerBody.State(0, 8f, Ballistics.WeaponIndex(GameAssets.I!.Find(def.ladder[^1])));
        }
    }

    public override IEnumerable<string> Play()
    {
        Run(1f);
        yield return "all";

        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Grenadier, CompanionKind.Harrier];
        Scenes.LoadNow("Zirodidez");
        Run(0.5f);
        var player = PlayerCombat.Local!;
        player.health!.Invulnerable.Hold(player);
        while (WaveDirector.I!.Phase != WavePhase.Active) Run(1f);
        WaveDirector.I.Enabled = false;
        EnemyPool.DespawnAll();
        player.motor!.Teleport(Yard, 90f);
        Run(4f);
        yield return "eyes";
        player.motor.SetLook(Look.YawOf(CompanionAI.All[0].Transform.Position - player.Transform.Position), 4f);
        InputDevices.Tap("key/x");
        Run(0.4f);
        yield return "order";
        InputDevices.Tap("key/z");
        player.motor.SetLook(90f, 0f);
        Run(3f);
        var watch = new SceneObject("Watch").Add<Camera>(camera => (camera.Priority, camera.FieldOfView) = (200, 55f));
        See(watch, player, 240f, 9f);
        yield return "follow";

        foreach (var (role, at) in ((EnemyRole, Vector3)[])[(EnemyRole.Standard, new(20f, 0f, 8f)), (EnemyRole.Standard, new(21f, 0f, 10f)), (EnemyRole.Armored, new(22f, 0f, 9f)), (EnemyRole.Standard, new(24f, 0f, 14f))])
            if (Navigation.Sample(at, 6f, out var spot)) EnemyPool.Spawn(GameAssets.I!.Enemy(role), spot, Look.Yaw(270f), EnemyScaling.Default, EnemyVariant.None);
        player.motor.SetLook(92f, 0f);
        for (var i = 0; i < 4; i++)
        {
            InputDevices.Tap("mouse/leftButton");
            Run(1f);
            See(watch, player, 240f, 9f);
            yield return $"fight-{i + 1}";
        }

        EnemyPool.DespawnAll();
        player.health.Invulnerable.Release(player);
        Hurt(player.health.Armor + 60f);
        for (var i = 0; i < 50 && Medkit.All.Count == 0; i++) Run(0.1f);
        Run(0.6f);
        See(watch, player, 30f, 6f);
        yield return "medkit";
        Hurt(300f);
        Run(4f);
        See(watch, player, 30f, 4f);
        yield return "revive";

        void Hurt(float amount) => player.health!.ApplyDamage(new DamageInfo { amount = amount, attackerTeam = Team.Enemies });
    }

    private static void See(Camera watch, PlayerCombat player, float towards, float away)
    {
        var (at, turn) = (player.Transform.Position + Vector3.UnitY * 1.2f, Look.Euler(18f, towards));
        watch.Transform.SetPose(at - turn.Forward() * away, turn);
    }
}
