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
        for (var i = 0; i < CompanionDefs.Count; i++) Stand(CompanionDefs.All[i], new Vector3((i - (CompanionDefs.Count - 1) * 0.5f) * Apart, 0f, 0f), 180f + 24f);
    }

    /// <summary>One of them on the stage, with his best gun.</summary>
    internal static PlayerBody Stand(CompanionDef who, Vector3 at, float yaw)
    {
        var one = new SceneObject(who.displayName);
        one.Transform.SetPose(at, Look.Yaw(yaw));
        CompanionLook.Dress(one, who);
        var body = one.Get<PlayerBody>()!;
        body.Preview = Standing(who);
        return body;
    }

    internal static PlayerBody.State Standing(CompanionDef who) => new(0, 4f, Ballistics.WeaponIndex(GameAssets.I!.Find(who.ladder[^1])));

    public override IEnumerable<string> Play()
    {
        Run(1f);
        yield return "all";
        var eyes = Camera.Main!;
        // As players see them.
        eyes.FieldOfView = 52f;
        foreach (var metres in (int[])[5, 20, 40])
        {
            eyes.Transform.SetPose(new Vector3(0f, 1.65f, -metres), Quaternion.Identity);
            Run(0.1f);
            yield return $"{metres}m";
        }

        foreach (var body in Scenes.FindAll<PlayerBody>()) Blacken(body);
        yield return "outlines";
        foreach (var body in Scenes.FindAll<PlayerBody>().ToArray()) body.Object.DestroyNow();
        eyes.Transform.SetPose(new Vector3(0f, 1.5f, -7.2f), Look.Euler(4f, 0f));
        foreach (var moment in Work()) yield return moment;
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

    /// <summary>What is left of somebody against the light.</summary>
    internal static void Blacken(PlayerBody body)
    {
        var parts = new List<Renderer>();
        body.Object.GetInChildren(parts);
        BodyTint.Rest(parts, Color.Black);
    }

    /// <summary>Each at what he does best, and one who falls.</summary>
    private static IEnumerable<string> Work()
    {
        var engineer = Stand(CompanionDefs.Engineer, new Vector3(-5f, 0f, 0f), 118f);
        engineer.Object.Get<RepairTool>()!.shown = true;
        var box = Primitives.Make("Job", Primitives.Cube, Surfaces.Plain("#5a6258", 0.3f));
        (box.Transform.Position, box.Transform.LocalScale) = (new Vector3(-4.1f, 0.45f, -0.5f), new Vector3(0.5f, 0.9f, 0.5f));
        var brant = Stand(CompanionDefs.Grenadier, new Vector3(-2.6f, 0f, 0f), 205f);
        brant.Preview = brant.Preview!.Value with { Stance = PlayerNet.StanceAds };
        Stand(CompanionDefs.Harrier, new Vector3(-0.8f, 0f, 0f), 150f).Object.Get<AirTube>()!.shown = true;
        var medic = Stand(CompanionDefs.Harrier, new Vector3(1.0f, 0f, 0f), 150f);
        var helper = Stand(CompanionDefs.Wren, new Vector3(2.4f, 0f, 0f), 90f);
        helper.Preview = helper.Preview!.Value with { Stance = PlayerNet.StanceReviving };
        var wounded = Stand(CompanionDefs.Marksman, new Vector3(3.3f, 0f, 0f), 270f);
        wounded.Preview = wounded.Preview!.Value with { Downed = true };
        var dead = new SceneObject("Rook");
        dead.Transform.SetPose(new Vector3(5.1f, 0f, 0f), Look.Yaw(205f));
        var life = dead.Add<Health>(health => health.team = Team.Players);
        CompanionLook.Dress(dead, CompanionDefs.Shield);
        dead.Get<PlayerBody>()!.Preview = Standing(CompanionDefs.Shield);
        Run(1.6f);
        medic.Object.Get<MedkitToss>()!.Begin(new Vector3(1f, 0f, -3f));
        Run(0.25f);
        life.ApplyDamage(new DamageInfo { amount = 1000f, direction = Vector3.UnitZ, point = dead.Transform.Position + Vector3.UnitY * 1.3f, attackerTeam = Team.Enemies });
        brant.Object.Get<ShoulderedLauncher>()!.Kick();
        Run(0.06f);
        yield return "work-1";
        Run(0.25f);
        yield return "work-2";
        Run(0.8f);
        yield return "work-3";
    }

    private static void See(Camera watch, PlayerCombat player, float towards, float away)
    {
        var (at, turn) = (player.Transform.Position + Vector3.UnitY * 1.2f, Look.Euler(18f, towards));
        watch.Transform.SetPose(at - turn.Forward() * away, turn);
    }
}
