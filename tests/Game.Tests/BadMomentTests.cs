/*
 * Runs a host and one or two guests side by side and checks what each sees when somebody leaves,
 * joins or drops out at an awkward moment, such as during a film, on the report or while the map
 * loads. Plain statements act on the host, whereas partner.Do and partner.Get run their delegate
 * on the guest, and Get brings back its answer. Partner.Play lets game time pass for both, so each
 * test acts, plays on and then compares. AtTheReport, Films and Ada prepare the states from which
 * tests start.
 */
namespace Quellor.Game.Tests;

/// <summary>Partners come and go when it suits least.</summary>
public sealed class BadMomentTests : GameTest
{
    [Theory]
    [InlineData("film")]
    [InlineData("shop")]
    [InlineData("down")]
    [InlineData("away")]
    public void Whose_host_leaves_reads_one_notice_and_is_free_again(string moment)
    {
        using var partner = Coop.Match("Zirodidez");
        partner.Do(Films);
        Partner.Play(1f);
        // The hold is keyed by this test object, so the downed case has to release it with the
        // same key before damage can count.
        foreach (var player in GameSession.I!.players) player.health!.Invulnerable.Hold(this);
        switch (moment)
        {
            case "film":
                WaveDirector.I!.StartWave(25);
                // Waits at most 100 × 0.2 = 20 seconds of game time. The assertion after the loop
                // tells a film that has started from a wait that ran out.
                for (var left = 100; left > 0 && !partner.Get(static () => MatchCuts.I!.PipPlaying); left--) Partner.Play(0.2f);
                Assert.True(partner.Get(static () => MatchCuts.I!.PipPlaying));
                break;
            case "shop":
                partner.Do(static () => ArmoryMenu.For(PlayerCombat.Local!).Open(Interactable.All.OfType<Armory>().First()));
                Partner.Play(0.3f);
                Assert.True(partner.Get(static () => PlayerCombat.Local!.Object.Get<ArmoryMenu>()!.IsOpen));
                break;
            case "away":
                Coop.Uncover(partner);
                partner.Do(static () =>
                {
                    Options.PauseOnFocusLoss.Set(true);
                    // The guest is paused when the host goes, so this is the case in which the
                    // later check for a clock scale of 1 matters most.
                    Device.NoteFocus(false);
                });
                Partner.Play(0.3f);
                Assert.True(partner.Get(static () => GameSession.I!.IsPaused));
                break;
            default:
                Coop.Uncover(partner);
                Partner.Play(0.2f);
                // The guest is players[1]. Only his hold is released, so the host stays unhurt
                // while the guest goes down.
                GameSession.I.players[1].health!.Invulnerable.Release(this);
                GameSession.I.players[1].health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
                Partner.Play(0.5f);
                Assert.True(partner.Get(static () => PlayerCombat.Local!.health!.IsDowned));
                break;
        }

        NetSession.I!.LeaveToMenu("MainMenu");
        Partner.Play(2f);
        Assert.Equal((true, 1f), partner.Get(static () => (ConfirmDialog.IsOpen, Clock.Scale)));
        partner.Do(static () => Scenes.FindObject("Yes")!.Get<UiButton>()!.Click());
        Partner.Play(2f);
        // One click has to do: had a second notice followed the first, IsOpen would still be true
        // here.
        Assert.Equal(("MainMenu", false, 1f), partner.Get(static () => (Scenes.Active.Name, ConfirmDialog.IsOpen, Clock.Scale)));
        Assert.DoesNotContain(partner.Lines, static line => line.StartsWith("Error"));
        Assert.Empty(Errors);
    }

    /// <summary>Each has read his report. No notice comes between the guest and the menu that he has chosen.</summary>
    [Theory]
    [InlineData(0f)]
    [InlineData(0.3f)]
    public void Who_leaves_the_report_with_his_host_presses_once(float later)
    {
        using var partner = AtTheReport();
        InputDevices.Tap("key/escape");
        // With 0 both keys are pressed before any time passes; with 0.3 the host's leaving is
        // already under way when the guest presses.
        Partner.Play(later);
        partner.Do(static () => InputDevices.Tap("key/escape"));
        Partner.Play(3f);
        Assert.Equal("MainMenu", Scenes.Active.Name);
        Assert.Equal(("MainMenu", false), partner.Get(static () => (Scenes.Active.Name, ConfirmDialog.IsOpen)));
        Assert.Empty(Errors);
    }

    /// <summary>The host's next match doesn't take him along.</summary>
    [Theory]
    [InlineData(0f)]
    [InlineData(0.3f)]
    public void Who_leaves_the_report_as_his_host_plays_again_comes_to_the_menu(float earlier)
    {
        using var partner = AtTheReport();
        partner.Do(static () => InputDevices.Tap("key/escape"));
        Partner.Play(earlier);
        GameSession.I!.Restart();
        Partner.Play(5f);
        // SessionKind.None shows that he belongs to no match any more, and the hidden loading
        // screen that the restart isn't pulling him into the new map. The host must then be the
        // one player left in his match.
        Assert.Equal(("MainMenu", SessionKind.None.ToString(), false), partner.Get(static () => (Scenes.Active.Name, $"{NetSession.I!.Kind}", LoadingScreen.Visible)));
        Assert.Equal(("Zirodidez", 1), (Scenes.Active.Name, GameSession.I!.players.Count));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("film")]
    [InlineData("last second")]
    [InlineData("twice at once")]
    public void Whoever_comes_then_plays_in_the_same_wave(string moment)
    {
        Coop.MatchAlone("Zirodidez");
        Films();
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        WaveDirector.I!.StartWave(25);
        if (moment == "film")
        {
            // No guest exists yet, so stepping the host's loop alone is enough.
            for (var left = 100; left > 0 && !MatchCuts.I!.CutPlaying; left--) Loop.StepFor(0.2f);
            Assert.True(MatchCuts.I!.CutPlaying);
        }

        using var guest = Coop.Guest(Ada);
        // The twin is prepared by the same Ada as the guest, so two machines ask to join as one
        // player. In the other cases it is null.
        using var twin = moment == "twice at once" ? Coop.Guest(Ada) : null;
        Partner.Play(0.1f);
        if (moment == "last second") WaveDirector.I.CompleteWave();
        Partner.Play(6f);
        Assert.Equal(2, GameSession.I!.players.Count);
        // Single throws unless exactly one guest has a living player. A null twin compares as not
        // true and drops out. Together with the count of 2, which is the host and one guest, this
        // proves that the twins got one place between them.
        var here = new[] { guest, twin }.Single(static one => one?.Get(static () => PlayerCombat.Local is { health.IsAlive: true }) == true)!;
        Assert.Equal((WaveDirector.I.CurrentWave, (int)WaveDirector.I.Phase, 1f), here.Get(static () => (WaveDirector.I!.CurrentWave, (int)WaveDirector.I.Phase, Clock.Scale)));
        Assert.Equal(1f, Clock.Scale);
        Assert.DoesNotContain(here.Lines, static line => line.StartsWith("Error"));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Wave 2 is ended by hand to reach the intermission. If each key press began a wave of its
    /// own, the number would come to 4 instead of 3.
    /// </summary>
    [Fact]
    public void Two_who_are_ready_in_the_same_moment_begin_one_wave()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.StartWave(2);
        Partner.Play(0.2f);
        EnemyPool.DespawnAll();
        WaveDirector.I.CompleteWave();
        for (var left = 100; left > 0 && WaveDirector.I.Phase != WavePhase.Intermission; left--) Partner.Play(0.1f);
        Partner.Play(0.5f);
        // No time is played between the two taps, so neither side has heard of the other's when it
        // presses.
        partner.Do(static () => InputDevices.Tap("key/enter"));
        InputDevices.Tap("key/enter");
        Partner.Play(8f);
        Assert.Equal((3, 2, WavePhase.Active), (WaveDirector.I.CurrentWave, WaveDirector.I.WavesCleared, WaveDirector.I.Phase));
        Assert.Equal((3, false), partner.Get(static () => (WaveDirector.I!.CurrentWave, WaveDirector.I.LocalReady)));
        Assert.Empty(Errors);
    }

    /// <summary>He would look into a world where nobody is, not even himself.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whose_line_breaks_while_the_map_loads_sees_its_picture_until_he_is_in_or_told_that_it_is_lost(bool comesBack)
    {
        using var partner = Coop.Lobby();
        NetSession.I!.LoadMatch("Zirodidez");
        // A single frame passes after the order to load, so the line is cut before the guest can
        // be in the match.
        Partner.Step(1f / 60f);
        partner.Cut();
        Partner.Play(7f);
        Assert.Equal(("Zirodidez", true), partner.Get(static () => (Scenes.Active.Name, LoadingScreen.Visible)));
        Assert.StartsWith("HOST NOT RESPONDING", partner.Get(static () => Scenes.FindFirst<SilenceNote>()?.Text ?? ""));
        if (comesBack) partner.Cut(cut: false);
        Partner.Play(5f);
        // Twelve seconds after the cut the picture is gone either way. If the line came back he
        // has a player and no dialog; if not, he has the dialog and no player.
        Assert.Equal((false, comesBack, !comesBack), partner.Get(static () => (LoadingScreen.Visible, PlayerCombat.Local.Exists(), ConfirmDialog.IsOpen)));
        Assert.Empty(Errors);
    }

    /// <summary>A match of two whose run has just ended.</summary>
    private static Partner AtTheReport()
    {
        // The caller owns the returned partner and has to dispose of it.
        var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        GameSession.I!.ServerEndRun();
        Partner.Play(5f);
        return partner;
    }

    /// <summary>
    /// Affects whichever machine runs it: the guest through partner.Do, the host when called
    /// directly. The setting is made before both Boot calls.
    /// </summary>
    private static void Films()
    {
        GameSettings.SetCinematics(GameSettings.CinematicsFull);
        CinematicDirector.Boot();
        MatchCuts.Boot();
    }

    private static void Ada()
    {
        Preferences.Set("quellor.coop.player", "Ada");
        Preferences.Set("zorvik.prestige.owner", "ada");
    }
}
