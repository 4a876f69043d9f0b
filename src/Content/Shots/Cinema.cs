/*
 * Plays story sequences on a map and captures each as a strip of frames. Play brings about an
 * event, such as a new wave, a kill or the player's death, and yields the name that Strip returns;
 * Clear then removes that strip before the next event. Time in Strip and BeginWave passes through
 * Go, which the version with a partner overrides to advance both sides. The derived classes choose
 * the map, and CinemaPartner also has its own run of events.
 */
using System.Globalization;

namespace Quellor.Content;

/// <summary>Everything that the story camera tells, each sequence as a strip.</summary>
public abstract class Cinema(string map) : Shot
{
    public override string Name => "cinema-" + map.ToLowerInvariant();

    public override int Width => 1920;

    public override int Height => 1080;

    /// <summary>
    /// There is a local player only once a map is loaded, so this isn't to be used before that.
    /// </summary>
    protected static PlayerCombat Player => PlayerCombat.Local!;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        Loop.Start("");
        GameSession.SquadInstead = [];
        Scenes.LoadNow(map);
        yield return Strip("intro", [0.1f, 0.6f, 1.05f, 1.4f, 2.4f, 3.3f, 3.75f, 4f, 4.6f]);
        Clear();
        Run(1f);
        WaveDirector.I!.StartWave(2);
        yield return Strip("wave", [0.05f, 0.3f, 1.5f]);
        Clear();
        BeginWave(EnemyRole.Rusher);
        yield return Strip("stranger", [0.05f, 0.5f, 1.2f, 1.8f, 2.2f, 3f]);
        Clear();
        EnemyAI.Alive[0].Health!.ApplyDamage(new DamageInfo { amount = 1e5f, attackerTeam = Team.Players });
        // Waits up to three seconds for the wave to end, so that the strip starts at that moment
        // and not at the shot.
        for (var i = 0; i < 90 && WaveDirector.I.Phase == WavePhase.Active; i++) Run(1f / 30f);
        yield return Strip("last-kill", [0.1f, 0.4f, 1f]);
        Clear();
        Run(20f);
        BeginWave(EnemyRole.Warlord);
        yield return Strip("boss", [0.05f, 0.5f, 1.2f, 1.8f, 2.2f, 3f]);
        Clear();
        // BeginWave holds the player invulnerable under this same object, so the hold has to be
        // released before he can die.
        Player.health!.Invulnerable.Release(Player.Object);
        Player.health.Kill(new DamageInfo { amount = 999f, attacker = EnemyAI.Alive[0].Object, attackerTeam = Team.Enemies, origin = EnemyAI.Alive[0].Transform.Position, direction = Vector3.UnitX });
        yield return Strip("end", [0.15f, 0.8f, 1.6f, 2.6f, 3.6f, 4.6f, 5.6f, 8f, 13f]);
        Clear();
    }

    /// <summary>Until somebody is introduced.</summary>
    protected void BeginWave(EnemyRole role)
    {
        Player.health!.Invulnerable.Hold(Player.Object);
        // A wave with a single enemy, so whoever is introduced has the wanted role and is the one
        // at index 0 of the living.
        WaveDirector.I!.StartWave(3, new WaveDef { pushes = [new PushDef { groups = [new GroupDef(role, 1, SpawnTactic.Assault)] }] });
        // Waits at most 30 seconds for a cut or a small picture. The pattern also fails on null,
        // so the wait ends at once without a MatchCuts.
        for (var i = 0; i < 900 && MatchCuts.I is { CutPlaying: false, PipPlaying: false }; i++) Go(1f / 30f);
    }

    protected static void Clear() => Scenes.FindObject("Filmstrip")?.DestroyNow();

    protected virtual void Go(float seconds) => Run(seconds);

    /// <summary>From now on.</summary>
    /// <param name="moments">Seconds, nine at most.</param>
    protected string Strip(string name, float[] moments)
    {
        var (strip, time) = (new Filmstrip(), 0f);
        foreach (var moment in moments)
        {
            // Moments count from the start of the strip and must ascend, because the difference is
            // played: 0.1, 0.6 and 1.05 run 0.1, 0.5 and 0.45 seconds.
            Go(moment - time);
            time = moment;
            // The invariant culture keeps the decimal point, so 4 reads "4.0 s" and 1.05 reads
            // "1.05 s".
            strip.Take(moment.ToString("0.0# s", CultureInfo.InvariantCulture));
        }

        // Shown after the last frame is taken, so the strip doesn't appear in its own pictures.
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

/// <summary>With a partner: somebody new in a small picture, and whoever dies follows him.</summary>
public sealed class CinemaPartner() : Cinema("Zirodidez")
{
    /// <summary>
    /// CinemaPort uses the same map, so the name built from the map would occur twice.
    /// </summary>
    public override string Name => "cinema-partner";

    public override IEnumerable<string> Play()
    {
        // Disposed when the enumeration ends or is given up, not after the first picture.
        using var partner = TwoPlayers.Begin("Zirodidez");
        CinematicDirector.Boot();
        MatchCuts.Boot();
        WaveDirector.I!.Enabled = true;
        TwoPlayers.Only();
        Player.motor!.Teleport(new Vector3(-1f, 0.1f, 9f), 90f);
        var mate = GameSession.I!.players.First(player => player != Player);
        mate.Object.Get<PlayerNet>()!.ServerTeleport(new Vector3(9f, 0.1f, 11f), 200f);
        Partner.Play(1f);
        BeginWave(EnemyRole.Rusher);
        yield return Strip("stranger", [0.3f, 1.2f, 4f]);
        Clear();
        // A wave that is won would bring him back.
        WaveDirector.I.Enabled = false;
        Player.health!.Invulnerable.Release(Player.Object);
        Player.health.Kill(new DamageInfo { amount = 999f, attackerTeam = Team.Enemies, direction = Vector3.UnitX });
        yield return Strip("death", [0.3f, 1f, 2f, 2.6f, 3f, 4f]);
        Clear();
        Player.health.Revive(1f);
        yield return Strip("back", [0.05f, 0.3f, 0.8f]);
    }

    protected override void Go(float seconds) => Partner.Play(seconds);
}
