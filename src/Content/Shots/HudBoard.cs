namespace Quellor.Content;

/// <summary>A match on the first map through the player's own eyes, in the moments that matter.</summary>
public sealed class HudBoard : Shot
{
    public override string Name => "hud";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new Zirodidez().Build();

    public override IEnumerable<string> Play()
    {
        var director = WaveDirector.I!;
        Run(1f);
        var player = PlayerCombat.Local!;
        player.Object.Get<PlayerMotor>()!.Teleport(new Vector3(-1f, 0.1f, 9f), 10f);
        player.AddWeapon(GameAssets.I!.weapons.First(gun => gun.Name == "Kestrel"), equip: true);
        director.BeginIntermission(3, 24f);
        Run(2f);
        yield return "break";
        director.StartWave(3);
        Run(1.2f);
        yield return "wave";
        Run(11f);
        if (EnemyAI.Alive.Count > 0)
        {
            var enemy = EnemyAI.Alive[0];
            player.Object.Get<PlayerMotor>()!.Teleport(player.Transform.Position, Look.YawOf(enemy.Transform.Position - player.Transform.Position));
        }

        player.wallet!.Add(60, "HEADSHOT");
        player.wallet.Add(150, "REVIVE");
        InputDevices.Feed("mouse/leftButton", 1);
        Run(0.32f);
        yield return "fight";
        InputDevices.Feed("mouse/leftButton", 0);
        player.wallet.Add(40, "KILL");
        DamageNumbers.SetOn(true);
        foreach (var enemy in EnemyAI.Alive.Take(2))
            enemy.Health!.ApplyDamage(new DamageInfo { amount = 34f, kind = DamageKind.Explosion, attacker = player.Object, point = enemy.Combatant!.ChestPoint });
        Run(0.12f);
        yield return "kill";
        DamageNumbers.SetOn(false);
        Fx.Explosion(player.Transform.Position + player.Transform.Forward * 5f, 1f);
        Run(0.25f);
        yield return "blast";
        Run(6f);
        yield return "later";
    }
}
