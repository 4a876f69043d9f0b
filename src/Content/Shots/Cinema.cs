using System.Globalization;

namespace Quellor.Content;

/// <summary>Everything that the story camera tells, each sequence as a strip.</summary>
public abstract class Cinema(string map) : Shot
{
    public override string Name => "cinema-" + map.ToLowerInvariant();

    public override int Width => 1920;

    public override int Height => 1080;

    private static PlayerCombat Player => PlayerCombat.Local!;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        Loop.Start("");
        GameSession.SquadInstead = [];
        Scenes.LoadNow(map);
        yield return Strip("intro", [0.1f, 0.6f, 1.05f, 1.4f, 2.4f, 3.3f, 3.75f, 4f, 4.6f]);
        Clear();
        Run(1f);
        BeginWave(EnemyRole.Rusher);
        yield return Strip("stranger", [0.05f, 0.5f, 1.2f, 1.8f, 2.2f, 3f]);
        Clear();
        Run(20f);
        BeginWave(EnemyRole.Warlord);
        yield return Strip("boss", [0.05f, 0.5f, 1.2f, 1.8f, 2.2f, 3f]);
        Clear();
        Player.health!.Invulnerable.Release(Player.Object);
        Player.health.Kill(new DamageInfo { amount = 999f, attacker = EnemyAI.Alive[0].Object, attackerTeam = Team.Enemies, origin = EnemyAI.Alive[0].Transform.Position, direction = Vector3.UnitX });
        yield return Strip("end", [0.15f, 0.8f, 1.6f, 2.6f, 3.6f, 4.6f, 5.6f, 8f, 13f]);
        Clear();
    }

    /// <summary>Until somebody is introduced.</summary>
    private static void BeginWave(EnemyRole role)
    {
        Player.health!.Invulnerable.Hold(Player.Object);
        WaveDirector.I!.StartWave(3, new WaveDef { pushes = [new PushDef { groups = [new GroupDef(role, 1, SpawnTactic.Assault)] }] });
        for (var i = 0; i < 900 && MatchCuts.I is { CutPlaying: false, PipPlaying: false }; i++) Run(1f / 30f);
    }

    private static void Clear() => Scenes.FindObject("Filmstrip")?.DestroyNow();

    /// <summary>From now on.</summary>
    /// <param name="moments">Seconds, nine at most.</param>
    private static string Strip(string name, float[] moments)
    {
        var (strip, time) = (new Filmstrip(), 0f);
        foreach (var moment in moments)
        {
            Run(moment - time);
            time = moment;
            strip.Take(moment.ToString("0.0# s", CultureInfo.InvariantCulture));
        }

        strip.Show();
        return name;
    }
}

/// <summary>A yard under the sky, with the player's start in a house.</summary>
public sealed class CinemaPort() : Cinema("Zirodidez");

/// <summary>A great hall with a broken roof.</summary>
public sealed class CinemaHall() : Cinema("Panefall");

/// <summary>At night, in the rain.</summary>
public sealed class CinemaNight() : Cinema("Nightweir");
