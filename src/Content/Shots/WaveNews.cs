/*
 * Leads one player through the news of wave 7 and stops at each message for a picture. The wave
 * director gives the briefing and the start, then is switched off, and from there Kill supplies
 * the events. The presentation manager is added by hand because Play sets its challenges and drops
 * its pickups directly. The player has to stay at Stand, since enemies and boxes are placed from
 * there.
 */
namespace Quellor.Content;

/// <summary>What a player is told during a wave: the commander's words, who fell, challenges and their reward, and a box with armour.</summary>
public sealed class WaveNews : Shot
{
    private static readonly Vector3 Stand = new(-29.3f, 0f, 10.2f);

    public override string Name => "wave-news";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        Scenes.LoadNow("Zirodidez");
        GameSettings.SetSubtitles(true);
        HudPrefs.SetMode(HudMode.Full);
        GameSession.SquadInstead = [CompanionKind.Wren];
        var manager = new SceneObject("Presentation").Add<PresentationManager>();
        Run(1f);
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(Stand, 117.4f);
        var director = WaveDirector.I!;
        director.BeginIntermission(7, 4.5f);
        Run(0.6f);
        yield return "briefing";
        director.StartWave(7);
        Run(0.4f);
        director.Enabled = false;
        manager.Challenges.Set(ChallengeKind.Frenzy, ChallengeKind.ColdSteel);
        Run(6.5f);
        yield return "challenges";
        Kill(player, EnemyRole.Armored, DamageKind.Bullet);
        Run(0.4f);
        Kill(player, EnemyRole.Heavy, DamageKind.Bullet);
        Run(0.5f);
        yield return "fallen";
        // No step runs between the three kills, so they fall in the same moment; the next two
        // pictures come 0.8 and 4.3 s later.
        for (var i = 0; i < 3; i++) Kill(player, EnemyRole.Standard, DamageKind.Melee);
        Run(0.8f);
        yield return "done";
        Run(3.5f);
        yield return "again";
        HudPrefs.SetMode(HudMode.Clean);
        player.health!.AddArmor(1_000f, 1_000f);
        manager.Pickups.Drop(Stand + player.Transform.Forward * 3f);
        manager.Pickups.Drop(Stand + player.Transform.Forward * 9f + player.Transform.Right * 2f);
        Run(1f);
        yield return "armour";
        Kill(player, EnemyRole.Standard, DamageKind.Melee);
        Run(0.5f);
        yield return "clean";
    }

    /// <summary>
    /// The enemy appears 7 units ahead and dies before the game steps again, so it can't act. The
    /// killer is entered as attacker, which ties the death to him.
    /// </summary>
    private static void Kill(PlayerCombat killer, EnemyRole role, DamageKind how)
    {
        var enemy = EnemyPool.Spawn(role, Stand + killer.Transform.Forward * 7f, -60f);
        enemy.Health!.Kill(new DamageInfo { attacker = killer.Object, attackerTeam = Team.Players, kind = how, direction = killer.Transform.Forward });
    }
}
