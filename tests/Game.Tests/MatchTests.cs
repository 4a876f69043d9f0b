/*
 * Plays matches on one scene and checks their course: what the first waves pay, that a seed
 * repeats exactly, that a fallen squad can begin anew, and that the break stands still behind the
 * loading screen. Trial.Play runs whole matches; the last test steps the loop by hand. Singletons
 * such as WaveDirector.I are read anew after a load or restart.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>Whole matches on the first map, played with a player's own hands.</summary>
public sealed class MatchTests : GameTest
{
    [Fact]
    public void A_match_goes_through_its_first_waves_and_pays_for_them()
    {
        // Incoming damage is held at a twentieth, so that a weak fight doesn't end the run before
        // wave 3.
        var trial = Trial.Play("Zirodidez", 1, lastWave: 3, prepare: hand => hand.Object.Get<Health>()!.IncomingScale.Hold(hand.Object, 0.05f));
        Assert.Equal((3, false), (trial.Wave, trial.Fell));
        Assert.InRange(trial.Kills, 15, 60);
        Assert.True(trial.Earned > 900, $"{trial}");
        Assert.Empty(Errors);
    }

    /// <summary>To the last bit, whatever the process did before, and however long other threads keep one waiting.</summary>
    [Fact]
    public void The_same_seed_plays_the_same_match()
    {
        var (trial, seconds) = Play();
        // Shifts whatever the process counts up per object, so a match that leaned on such a count
        // would differ.
        for (var i = 0; i < 7; i++) new SceneObject().DestroyNow();
        // Never disposed: on a busy machine some begin to wait only after the test.
        var end = new ManualResetEventSlim();
        // The blocked items occupy the thread pool, so work that a match left to it would come
        // late.
        for (var i = 0; i < 100; i++) ThreadPool.QueueUserWorkItem(_ => end.Wait());
        var (again, secondsAgain) = Play();
        end.Set();
        Assert.Equal(trial, again);
        // An equal outcome could hide a detour; these hashes also show the first second that
        // differs.
        Assert.Equal(seconds, secondsAgain);

        static (Trial, List<int>) Play()
        {
            var seconds = new List<int>();
            return (Trial.Play("Zirodidez", 3, lastWave: 2, longest: 90f, eachSecond: () => seconds.Add(Everything())), seconds);
        }

        static int Everything()
        {
            // HashCode is seeded per process and depends on order: sums compare only within one
            // run of the tests, and the order of the components counts, too.
            var all = new HashCode();
            foreach (var part in Scenes.FindAll<Component>(includeInactive: true))
            {
                all.Add(StableHash.Of(part.Object.Name));
                all.Add(part.Transform.LocalPosition);
                all.Add(part.Transform.LocalRotation);
            }

            return all.ToHashCode();
        }
    }

    [Fact]
    public void A_squad_that_falls_ends_the_run_and_may_play_again()
    {
        // Without its hand the player does nothing, and the squad falls before wave 9.
        var trial = Trial.Play("Zirodidez", 2, lastWave: 9, prepare: hand => hand.Destroy());
        Assert.True(trial.Fell);
        Assert.Equal(WavePhase.Halted, WaveDirector.I!.Phase);

        GameSession.I!.Restart();
        Loop.StepFor(2f);
        Assert.False(GameSession.I!.IsGameOver);
        Assert.Equal(WavePhase.Intermission, WaveDirector.I!.Phase);
        // Nothing earned in the fallen run is carried over.
        Assert.Equal(500, PlayerCombat.Local!.wallet!.Money);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_break_waits_until_the_player_sees_the_map()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(1f);
        var director = WaveDirector.I!;
        director.BeginIntermission(4, 5f);
        LoadingScreen.Begin(MapCatalog.ForScene("Zirodidez"));
        // With the seconds below, more than the break's 5 pass, yet exactly 5 must be left.
        Loop.StepFor(3f);
        // Whoever is impatient neither walks off nor shoots, and isn't ready yet.
        var place = PlayerCombat.Local!.Transform.Position;
        Press("key/w", held: 1f);
        Press("key/enter");
        Press("mouse/leftButton");
        Loop.StepFor(3f);
        Assert.InRange(Vector3.Distance(place, PlayerCombat.Local.Transform.Position), 0f, 0.01f);
        Assert.Equal((true, WavePhase.Intermission, 5f), (LoadingScreen.Visible, director.Phase, director.IntermissionTimeLeft));
        // A full magazine shows that no shot was fired.
        Assert.Equal((false, PlayerCombat.Local.Current!.MagSize), (director.LocalReady, PlayerCombat.Local.Current.Mag));

        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(4f);
        Assert.False(LoadingScreen.Visible);
        WaveDirector.I!.BeginIntermission(4, 5f);
        Loop.StepFor(6f);
        Assert.Equal(WavePhase.Active, WaveDirector.I!.Phase);
    }
}
