/*
 * Makes a strip of nine stills per map, three from each of three boss introductions. Play loads
 * the map and keeps one running index through the boss list, while Film starts a wave with that
 * boss, waits for the cut, takes the stills and clears the field. Film also moves the player, so
 * the next boss on the map is met from another place.
 */
namespace Quellor.Content;

/// <summary>How bosses are introduced: three films on each map, each of another boss and from another place.</summary>
public sealed class BossFilms : Shot
{
    private const int PerMap = 3;

    private static readonly float[] Moments = [0.5f, 1.1f, 1.6f];

    public override string Name => "boss-films";

    public override int Width => 1920;

    public override int Height => 1080;

    private static PlayerCombat Player => PlayerCombat.Local!;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        // Partners come with those they belong to.
        var bosses = BossDefs.All.Concat(Bosses2.Rows).DistinctBy(static boss => boss.id).Where(static boss => boss.role != EnemyRole.CombatMedic).ToArray();
        // Runs on across maps: the first shows bosses 0 to 2, the second 3 to 5, and the remainder
        // starts over at the end of the list. It is 0 only before the first film, which is why the
        // loop is started just once.
        var next = 0;
        foreach (var map in MapCatalog.All)
        {
            if (next == 0) Loop.Start("");
            GameSession.SquadInstead = [];
            GameSettings.SetCinematics(GameSettings.CinematicsFull);
            Scenes.LoadNow(map.sceneName);
            Run(6f);
            Player.health!.Invulnerable.Hold(Player.Object);
            var strip = new Filmstrip();
            for (var i = 0; i < PerMap; i++) Film(bosses[next++ % bosses.Length], strip);
            strip.Show();
            yield return map.id;
            Scenes.FindObject("Filmstrip")?.DestroyNow();
        }
    }

    private static void Film(BossDef boss, Filmstrip strip)
    {
        WaveDirector.I!.StartWave(3, new WaveDef { pushes = [new PushDef { groups = [new GroupDef(boss.role, 1, SpawnTactic.Assault)] }] });
        // Waits at most 900 steps, 30 seconds. Without a MatchCuts the pattern doesn't match, so
        // there is neither a wait nor a warning, and the stills are taken regardless.
        for (var i = 0; i < 900 && MatchCuts.I is { CutPlaying: false }; i++) Run(1f / 30f);
        if (MatchCuts.I is { CutPlaying: false }) Log.Warn($"[BossFilms] No film of {boss.name} on {MapCatalog.Current!.id}");
        var time = 0f;
        foreach (var moment in Moments)
        {
            Run(moment - time);
            time = moment;
            strip.Take(FormattableString.Invariant($"{MapCatalog.Current!.id} {boss.name} {moment:0.0}"));
        }

        // The next one is met where this one came from.
        var stood = EnemyAI.Alive.FirstOrDefault(static enemy => enemy.Archetype!.role is var role && !Bosses2.IsHeli(role));
        // Must come before the despawn, which takes the boss's place away. The direction is worked
        // out before the move, so the player looks back to where he stood. After a helicopter he
        // stays put.
        if (stood.Exists()) Player.motor!.Teleport(stood.Transform.Position, Look.YawOf(Player.Transform.Position - stood.Transform.Position));
        foreach (var enemy in EnemyAI.Alive.ToArray()) EnemyPool.Despawn(enemy);
        // Ends the wave begun above, and the long run lets things settle before the next film
        // starts one.
        WaveDirector.I.CompleteWave();
        Run(20f);
    }
}
