namespace Quellor.Content;

/// <summary>The head-up display over the first map, in the moments that matter.</summary>
public sealed class HudBoard : Shot
{
    public override string Name => "hud";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new Zirodidez().Build();

    public override IEnumerable<string> Play()
    {
        var director = WaveDirector.I!;
        director.autoStart = false;
        Run(0.3f);
        var eye = new SceneObject("Eye") { Tag = "Main" };
        eye.Transform.SetPose(new Vector3(-2f, 1.65f, -3.95f), Look.Yaw(20f));
        eye.Add<Camera>(camera => (camera.FieldOfView, camera.Order) = (60f, 50));
        var player = new SceneObject("Player") { Layer = GameLayers.Player };
        player.Transform.Position = new Vector3(-2f, 0f, -3.95f);
        var health = player.Add<Health>();
        health.team = Team.Players;
        var wallet = player.Add<Wallet>();
        player.Add<Combatant>(body => body.isHuman = true);
        var combat = player.Add<PlayerCombat>();
        combat.Current = new WeaponInstance(GameAssets.I!.weapons.First(gun => gun.Name == "Kestrel"));
        player.Add<PlayerHud>();
        health.AddArmor(100f, 250f);
        Run(0.1f);
        director.BeginIntermission(3, 24f);
        Run(1.5f);
        yield return "break";
        director.StartWave(3);
        Run(1.2f);
        yield return "wave";
        Run(6f);
        wallet.Add(60, "HEADSHOT");
        wallet.Add(150, "REVIVE");
        health.ApplyDamage(new DamageInfo { amount = 170f, attackerTeam = Team.Enemies, direction = Vector3.UnitX, origin = new Vector3(5f, 1f, 9f) });
        PlayerHud.Local!.ShowToast("AIR STRIKE READY");
        Run(0.6f);
        yield return "hurt";
    }
}
