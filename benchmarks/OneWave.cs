using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>A single wave on a map, played to its end by somebody who doesn't fall and has what one would have bought by then.</summary>
internal static class OneWave
{
    private const float Step = 1f / 30f, Between = 0.2f;

    /// <param name="gun">In his hands; otherwise he buys one.</param>
    /// <param name="mark">How often that has been upgraded.</param>
    /// <param name="look">Called five times a second while it lasts.</param>
    /// <param name="underSky">He holds out in the open, not where the map begins.</param>
    /// <param name="sparesWounded">He leaves whoever goes down to those who would help him up.</param>
    public static (float Seconds, bool Cleared) Play(string scene, int wave, string? gun, int mark, float longest, Action look, bool underSky = false, bool sparesWounded = false)
    {
        if (Clock.Frame > 0) Loop.Begin();
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Loop.Start("");
        Dice.Rules.Seed(wave);
        GameSession.SquadInstead = [];
        Scenes.LoadNow(scene);
        var director = WaveDirector.I!;
        director.startWave = wave;
        Loop.StepFor(0.3f, Step);
        var player = PlayerCombat.Local!;
        if (underSky) player.motor!.Teleport(NearestOpen(player.Transform.Position), 0f);
        MatchBench.Tough(player.Object.Add<ClimbingPlayer>(hand => hand.SparesWounded = sparesWounded));
        if (gun is null) player.wallet!.SetMoney(30_000);
        else player.AddWeapon(Array.Find(GameAssets.I!.weapons, one => one.Name == gun)!, equip: true);
        while (director.Phase != WavePhase.Active)
        {
            if (gun is null && director.Phase == WavePhase.Intermission) Shopping.Buy(player);
            if (director.Phase == WavePhase.Intermission && director.IntermissionTimeLeft > 4f) director.ServerSetBreak(3f);
            Loop.StepFor(0.5f, Step);
        }

        while (player.Current!.Tier < mark) player.Current.Upgrade(0);
        var began = Clock.PreciseTime;
        while (director.Phase == WavePhase.Active && Clock.PreciseTime - began < longest)
        {
            Loop.StepFor(Between, Step);
            look();
        }

        var cleared = director.Phase != WavePhase.Active;
        if (!cleared) Console.WriteLine($"{scene}, wave {wave}: still to come {director.EnemiesRemaining - EnemyAI.Alive.Count}; alive: {string.Join(", ", EnemyAI.Alive.Select(static enemy => $"{enemy.Archetype!.role} ({enemy.Health!.Fraction:P0}) at {enemy.Transform.Position:0}"))}; the player at {player.Transform.Position:0}");
        return ((float)(Clock.PreciseTime - began), cleared);
    }

    private static Vector3 NearestOpen(Vector3 from)
    {
        for (var away = 0f; away < 60f; away += 2f)
            for (var angle = 0f; angle < 360f; angle += 15f)
                if (Navigation.Sample(from + Look.Yaw(angle).Forward() * away, 1f, out var spot) && !SkyCheck.Covered(spot)) return spot;
        throw new InvalidOperationException($"No open sky within 60 m of {from}");
    }
}
