/*
 * Times how long GameOverCinematic.Begin takes with the player at random places of each map, or of
 * the one that Only names. Run loads a map, steps it for a second and calls Plan twice; Plan moves
 * the local player about and returns the longest time, which is held against 8 ms.
 */
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>The frame in which a lost run's last film is planned, wherever on a map one may fall.</summary>
public sealed class CinemaBench : Bench
{
    private const int Places = 60;

    public override string Name => "cinema";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        foreach (var map in MapCatalog.All)
        {
            if (Only is not null && map.id != Only) continue;
            Loop.Begin();
            GameSettings.SetCinematics(GameSettings.CinematicsOff);
            Loop.Start(map.sceneName);
            Loop.StepFor(1f);
            var film = new GameOverCinematic(new SceneObject("Film"));
            // A first pass whose result is dropped, so that work done only once isn't counted in
            // the second.
            Plan(film);
            report.AtMost($"planning the last film, {map.displayName}", Plan(film), "ms", 8);
        }
    }

    /// <summary>The longest of many places.</summary>
    private static double Plan(GameOverCinematic film)
    {
        var (player, dice, longest) = (PlayerCombat.Local!, new Dice(5), 0.0);
        for (var i = 0; i < Places; i++)
        {
            var wanted = PlayArea.Centre + new Vector3(dice.Range(-1f, 1f) * PlayArea.HalfX, 0f, dice.Range(-1f, 1f) * PlayArea.HalfZ);
            // Places with no navigation within 12 are skipped, so fewer than 60 may be timed; with
            // none the result is 0.
            if (!Navigation.Sample(wanted, 12f, out var place)) continue;
            player.motor!.Teleport(place, dice.Range(0f, 360f));
            Loop.Step(1f / 60f);
            var from = new CinematicMoments.Pose(place + Vector3.UnitY * 1.6f, player.Transform.Rotation, 65f);
            var before = WorkClock.Milliseconds;
            film.Begin(new GameOverCinematic.Setup(player.Object.Get<Combatant>()!, from, FromEyes: true, Late: false));
            longest = Math.Max(longest, WorkClock.Milliseconds - before);
            film.End();
        }

        return longest;
    }
}
