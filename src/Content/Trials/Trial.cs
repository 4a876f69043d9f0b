namespace Quellor.Content;

/// <summary>One match played by itself, headless, and what came of it.</summary>
public sealed record Trial(int Wave, int Kills, int Earned, float Seconds, float DamageTaken, bool Fell)
{
    /// <param name="seed">The same seed plays the same match.</param>
    /// <param name="lastWave">The match counts as won once this wave is cleared.</param>
    /// <param name="squad">Who comes along; left out, nobody.</param>
    public static Trial Play(string map, int seed, int lastWave, float longest = 3600f, Action<ScriptedPlayer>? prepare = null, Action? eachSecond = null, CompanionKind[]? squad = null) =>
        Play<ScriptedPlayer>(map, seed, lastWave, longest, prepare, eachSecond, squad);

    /// <typeparam name="TPlayer">Who plays.</typeparam>
    /// <param name="card">The checkpoint behind which the match begins; 0 for wave 1.</param>
    public static Trial Play<TPlayer>(string map, int seed, int lastWave, float longest = 3600f, Action<ScriptedPlayer>? prepare = null, Action? eachSecond = null, CompanionKind[]? squad = null, int card = 0)
        where TPlayer : ScriptedPlayer, new()
    {
        // Clocks and numbers of an earlier match would show in this one.
        if (Clock.Frame > 0) Loop.Begin();
        // What the game hangs on its scenes belongs to a match, too.
        Loop.Start("");
        Dice.Rules.Seed(seed);
        Dice.Effects.Seed(seed + 1);
        GameSession.SquadInstead = squad ?? [];
        // Nobody watches.
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        if (MapCatalog.ForScene(map) is { } place) CheckpointRun.Arm(place.id, card);
        Scenes.LoadNow(map);
        Loop.StepFor(0.3f, 1f / 30f);
        var player = PlayerCombat.Local!;
        var hand = player.Object.Add<TPlayer>();
        prepare?.Invoke(hand);
        var (kills, taken) = (0, 0f);
        EnemyAI.AnyKilled.ListenAlways(Count);
        player.health!.Damaged.ListenAlways(Hurt);
        var began = Clock.PreciseTime;
        var director = WaveDirector.I!;
        while (director.WavesCleared < lastWave && !GameSession.I!.IsGameOver && Clock.PreciseTime - began < longest)
        {
            // Nobody waits for a break to end.
            if (director.Phase == WavePhase.Intermission && director.IntermissionTimeLeft > 5f)
            {
                Shopping.Buy(player);
                director.ServerSetBreak(5f);
            }

            Loop.StepFor(1f, 1f / 30f);
            eachSecond?.Invoke();
        }

        EnemyAI.AnyKilled.Forget(Count);
        return new Trial(director.CurrentWave, kills, player.wallet.Live()?.LifetimeEarned ?? 0, (float)(Clock.PreciseTime - began), taken, GameSession.I!.IsGameOver);

        void Count(EnemyAI enemy, DamageInfo hit) => kills++;
        void Hurt(DamageInfo hit) => taken += hit.amount;
    }
}
