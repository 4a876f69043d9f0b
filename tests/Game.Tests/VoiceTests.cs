/*
 * Checks the spoken lines of companions and soldiers: their recordings, who may speak when, and
 * what the subtitles show of it. Most tests start a match through Match, which turns the waves off
 * and the subtitles on, then call Say or Bark and let the loop run before they read Subtitles. Say
 * answers whether a line was accepted, which isn't yet whether it is heard: it may wait for the
 * announcer and still be dropped or worded anew. Tests with a partner run the squad on the host
 * and read on both sides.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>Who says what, when, and how it is heard and read.</summary>
public sealed class VoiceTests : GameTest
{
    /// <summary>
    /// Where the player or a speaker stands in these tests; directions and distances are reckoned
    /// from here.
    /// </summary>
    private static readonly Vector3 Yard = new(-1f, 0.1f, 9f);

    [Fact]
    public void Every_line_is_recorded_with_the_words_it_has_now()
    {
        var files = SpokenLines.All.Select(line => (line, Data: File.ReadAllBytes(RecordedLines.PathOf(line)))).ToList();
        // The recording carries its words as its title, so whoever changes a line without
        // recording it again fails here.
        Assert.All(files, file => Assert.Equal(file.line.Words, OpusFile.TitleOf(file.Data)));
        // A recording that nobody says any more is left over.
        Assert.Equal(files.Count, Directory.GetFiles(RecordedLines.Folder, "*.opus", SearchOption.AllDirectories).Length);
        Assert.InRange(files.Sum(file => file.Data.Length), 100_000, 2_000_000);
        Assert.All(CompanionDefs.All, who => Assert.True(CompanionVoice.LinesOf(who.kind).Count() >= 8));
    }

    [Fact]
    public void A_line_without_a_recording_is_silent_and_leaves_all_others_as_they_are()
    {
        var (line, recordings) = (SpokenLines.All[0], new Recordings());
        // The line without a file comes first on purpose. It has to keep its place as a silent
        // clip, or the good one would move up and be played for the wrong words.
        RecordedLines.Record(recordings, [line with { Take = 99 }, line]);
        Assert.Equal([false, true], recordings.Sets.Single().clips.Select(static clip => clip.Samples.ToArray().Any(static sample => sample != 0f)));
        Assert.Empty(Errors);
    }

    [Fact]
    public void He_speaks_when_it_is_time_and_never_twice_the_same()
    {
        var wren = Match(CompanionKind.Wren).Voice;
        Assert.True(wren.Say(CompanionVoice.Line.Contact, Yard));
        // Refused because he is still speaking. That he is down himself is urgent enough to get
        // through at the same moment.
        Assert.False(wren.Say(CompanionVoice.Line.Reloading, Yard));
        Assert.True(wren.Say(CompanionVoice.Line.SelfDowned, Yard));
        Loop.StepFor(10f);
        // A contact is old news for 20 seconds; an order is answered at once.
        Assert.False(wren.Say(CompanionVoice.Line.Contact, Yard));
        var heard = new List<string>();
        for (var i = 0; i < 6; i++)
        {
            Assert.True(wren.Say(CompanionVoice.Line.AckHold, Yard));
            Loop.StepFor(2f);
            heard.Add(Subtitles.Shown);
            Loop.StepFor(1f);
        }

        // Neighbours must differ; a wording may come back after another one has been used.
        for (var i = 1; i < heard.Count; i++) Assert.NotEqual(heard[i - 1], heard[i]);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Before_the_first_wave_nobody_speaks_of_another()
    {
        var wren = Match(CompanionKind.Wren).Voice;
        // The same words twice, against the usual rule: the other wordings speak of an earlier
        // wave, and there has been none yet. BeginIntermission(2, 60f) makes them fit.
        Assert.Equal(["Here they come.", "Here they come."], [Says(), Says()]);
        WaveDirector.I!.BeginIntermission(2, 60f);
        Assert.NotEqual("Here they come.", Says());

        string Says()
        {
            Loop.StepFor(21f);
            Assert.True(wren.Say(CompanionVoice.Line.WaveStart, Yard));
            Loop.StepFor(1f);
            // Single throws unless exactly one wording is on the screen, so an empty subtitle
            // fails here as well.
            return CompanionVoice.Texts(CompanionKind.Wren, CompanionVoice.Line.WaveStart).Single(static text => Subtitles.Shown.Contains(text, StringComparison.Ordinal));
        }
    }

    [Fact]
    public void A_squad_lets_one_speak_at_a_time_and_echoes_nobody()
    {
        var gate = new SquadVoiceGate();
        Assert.True(gate.TryClaim(0, CompanionVoice.Line.Contact, 1, 100f));
        // Two seconds after speaker 0, another one with mere chatter is refused, while speaker 0
        // himself may go on. The third argument is the weight: with 3, speaker 1 gets in at 103.3.
        Assert.False(gate.TryClaim(1, CompanionVoice.Line.Reloading, 1, 102f));
        Assert.True(gate.TryClaim(0, CompanionVoice.Line.Reloading, 1, 102f));
        Assert.True(gate.TryClaim(1, CompanionVoice.Line.ReviveComing, 3, 103.3f));
        // Speaker 0 called the contact at 100. After 7.9 seconds it would still be an echo from
        // somebody else, after 8.1 it no longer is.
        Assert.False(gate.TryClaim(1, CompanionVoice.Line.Contact, 1, 107.9f));
        Assert.True(gate.TryClaim(1, CompanionVoice.Line.Contact, 1, 108.1f));
        // Four lines in fifteen seconds: whoever has only chatter waits, whoever is needed doesn't.
        Assert.False(gate.TryClaim(2, CompanionVoice.Line.WaveCleared, 1, 112f));
        // At 112 the claims of 100, 102, 103.3 and 108.1 all lie within the last fifteen seconds.
        Assert.True(gate.TryClaim(2, CompanionVoice.Line.Heavy, 3, 112f));
    }

    [Fact]
    public void The_newest_line_is_read_and_says_where()
    {
        var wren = Match(CompanionKind.Wren, CompanionKind.Shield);
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(Yard, 90f);
        Loop.StepFor(4f);
        // Turned to 90 degrees the player looks along +X, which puts -Z on his right.
        Assert.True(wren.Voice.Say(CompanionVoice.Line.Heavy, Yard + new Vector3(0f, 0f, -20f)));
        Loop.StepFor(1.5f);
        Assert.Matches("WREN:.*on your right", Subtitles.Shown);
        // The second companion speaks while the first line may still be up; the newer one has to
        // take its place.
        Assert.True(CompanionAI.All[1].Voice.Say(CompanionVoice.Line.AckFocus, Yard));
        Loop.StepFor(2f);
        Assert.Contains("Pushing that one!", Subtitles.Shown);
        // The plate follows the words into another language.
        Loc.Choice = "ru";
        LocText.TranslateAll();
        Loop.StepFor(0.1f);
        var strip = Scenes.FindObject("Subtitles")!.Transform;
        // The plate must be 20 to 50 wider than the text, measured after the change of language,
        // when the words have another length.
        Assert.InRange(strip.Find("Back")!.Object.Get<UiRect>()!.Size.X - strip.Find("Line")!.Object.Get<UiText>()!.PreferredWidth, 20f, 50f);
        Loop.StepFor(5f);
        Assert.Equal("", Subtitles.Shown);
        // One step away no direction is named. The point in the next check is 9 behind and 5 up,
        // which adds the height to the words.
        Assert.Equal("right on us", CompanionVoice.WayTo(player.Transform.Position + Vector3.UnitX, player.Transform));
        Assert.Equal("behind you, up high", CompanionVoice.WayTo(player.Transform.Position + new Vector3(-9f, 5f, 0f), player.Transform));
    }

    [Fact]
    public void A_warning_that_had_to_wait_says_where_for_whoever_has_turned_meanwhile()
    {
        var wren = Match(CompanionKind.Wren);
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(Yard, 90f);
        Loop.StepFor(4f);
        Assert.True(RadioVoice.Talk(100, seconds: 1f, staleAfter: 1f, static () => { }));
        Loop.StepFor(0.2f);
        // True although the announcer is speaking: the line is accepted and waits. The player
        // turns round meanwhile, so the side has to be worked out when the line is shown, and
        // right becomes left.
        Assert.True(wren.Voice.Say(CompanionVoice.Line.Heavy, Yard + new Vector3(0f, 0f, -20f)));
        player.motor.Teleport(Yard, 270f);
        Loop.StepFor(3f);
        Assert.Matches("WREN:.*on your left", Subtitles.Shown);
    }

    [Fact]
    public void Whoever_is_dead_reads_where_an_enemy_is_from_the_partner_whom_he_follows()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        using var partner = Coop.Match("Zirodidez");
        CinematicDirector.Boot();
        GameSettings.SetSubtitles(true);
        WaveDirector.I!.Enabled = false;
        Partner.Play(1f);
        // The dead player looks the opposite way from his partner. By his own view the enemy would
        // be on the left, so "on your right" can come from the partner's view alone.
        PlayerCombat.Local!.motor!.Teleport(Yard, 270f);
        PlayerCombat.Local.health!.Kill(default);
        GameSession.I!.players[1].Object.Get<PlayerNet>()!.ServerTeleport(Yard, 90f);
        Partner.Play(5f);
        Assert.True(CompanionAI.All[0].Voice.Say(CompanionVoice.Line.Heavy, Yard + new Vector3(0f, 0f, -20f)));
        Partner.Play(1.5f);
        Assert.Contains("on your right", Subtitles.Shown, StringComparison.Ordinal);
    }

    [Fact]
    public void Whoever_falls_before_his_turn_no_longer_says_that_he_comes()
    {
        var wren = Match(CompanionKind.Wren);
        Loop.StepFor(4f);
        Assert.True(RadioVoice.Talk(100, seconds: 1f, staleAfter: 1f, static () => { }));
        Loop.StepFor(0.2f);
        Assert.True(wren.Voice.Say(CompanionVoice.Line.ReviveComing, Yard));
        // He goes down while his promise still waits behind the announcer. It must be dropped, and
        // his own call for help must come in its place.
        wren.Health.LieDown();
        var read = new List<string>();
        // Read ten times a second for 4 seconds, since a line that comes and goes between two
        // checks would be missed.
        for (var i = 0; i < 40; i++)
        {
            Loop.StepFor(0.1f);
            read.Add(Subtitles.Shown);
        }

        Assert.True(IsRead(CompanionVoice.Line.SelfDowned));
        Assert.False(IsRead(CompanionVoice.Line.ReviveComing));

        bool IsRead(CompanionVoice.Line line) => CompanionVoice.Texts(CompanionKind.Wren, line).Any(text => read.Exists(one => one.Contains(text, StringComparison.Ordinal)));
    }

    /// <summary>He had waited for the announcer, and the report is coming up.</summary>
    [Fact]
    public void Nobody_calls_for_help_once_the_run_is_lost()
    {
        var wren = Match(CompanionKind.Wren);
        Loop.StepFor(4f);
        Assert.True(RadioVoice.Talk(100, seconds: 1f, staleAfter: 1f, static () => { }));
        Loop.StepFor(0.2f);
        wren.Health.LieDown();
        Loop.StepFor(0.1f);
        // With the companion down and the player dead, nobody is left and the run ends. The call
        // that was waiting must not come up over that.
        PlayerCombat.Local!.health!.Kill(default);
        Loop.StepFor(0.5f);
        Assert.True(GameSession.I!.IsGameOver);
        Assert.Equal("", Subtitles.Shown);
    }

    [Fact]
    public void A_partner_reads_the_same()
    {
        GameSession.SquadInstead = [CompanionKind.Engineer];
        var partner = Coop.Match("Zirodidez");
        partner.Do(() => GameSettings.SetSubtitles(true));
        WaveDirector.I!.Enabled = false;
        // The announcer has finished by then.
        Partner.Play(4f);
        // Said on the host, read on the partner's screen. The same call on the partner's side is
        // refused, so companions don't speak twice.
        Assert.True(CompanionAI.All[0].Voice.Say(CompanionVoice.Line.RepairDone, Yard));
        Partner.Play(1f);
        Assert.Contains("Sentry's patched up.", partner.Get(() => Subtitles.Shown));
        // What he wants to say himself nobody hears.
        Assert.False(partner.Get(() => CompanionAI.All[0].Voice.Say(CompanionVoice.Line.Contact, Vector3.Zero)));
    }

    /// <summary>Who has no words of his own for it borrows those of an answer, but doesn't get more talkative by that.</summary>
    [Fact]
    public void A_leader_who_goes_about_hardly_hears_that_he_is_followed()
    {
        var rook = Match(CompanionKind.Shield).Voice;
        var said = 0;
        // He is asked once a second for a minute and may speak three times at most. The order
        // right after it is still answered, so the borrowed words don't use up the answer's turn.
        for (var i = 0; i < 60; i++)
        {
            if (rook.Say(CompanionVoice.Line.MovingToYou, Yard)) said++;
            Loop.StepFor(1f);
        }

        Assert.InRange(said, 1, 3);
        Assert.True(rook.Say(CompanionVoice.Line.AckRegroup, Yard));
    }

    [Fact]
    public void Soldiers_shout_what_they_do_one_at_a_time_and_can_be_read()
    {
        Match(CompanionKind.Wren);
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(Yard, 90f);
        EnemyAI Soldier(float away) => EnemyPool.Spawn(EnemyRole.Standard, Yard + new Vector3(away, 0f, 0f));
        var (near, mate) = (Soldier(6f), Soldier(9f));
        foreach (var one in new[] { near, mate })
        {
            // Switched off and unhurt, the two do nothing of their own accord, and what is heard
            // comes from the calls below.
            one.Enabled = false;
            one.Health!.Invulnerable.Hold(this);
        }

        Loop.StepFor(6f);
        foreach (var line in Enum.GetValues<EnemyVoice.Line>())
        {
            Assert.NotNull(SoundBank.Named(EnemyVoice.KeyOf(line)));
            Assert.True(near.Bark(line), $"{line}");
            // The mate tries a different line from the one just shouted, so he is refused because
            // somebody is speaking and not because he repeats it.
            Assert.False(mate.Bark(line == EnemyVoice.Line.ManDown ? EnemyVoice.Line.Reloading : EnemyVoice.Line.ManDown));
            Loop.StepFor(0.3f);
            Assert.Contains(EnemyVoice.Texts(line), text => Subtitles.EnemiesShown.Contains(text, StringComparison.Ordinal));
            Loop.StepFor(2.4f);
        }

        // The loop has already had this one shouted, and it is too soon for it again, although the
        // pause was long enough for a new line.
        Assert.False(near.Bark(EnemyVoice.Line.FireMission));
        player.motor.Teleport(Yard + new Vector3(0f, 0f, -45f), 0f);
        Loop.StepFor(0.3f);
        Assert.False(near.Bark(EnemyVoice.Line.Reloading));
        // Whoever follows a partner hears what that one hears, however far away he has fallen himself.
        new SceneObject("Ear") { Transform = { Position = Yard } }.Add<SoundListener>();
        // Play goes past the checks in Bark and takes the wording by its index, so the first text
        // is the one to look for. The player is still 45 away; the new listener in the yard is
        // what brings it within hearing.
        EnemyVoice.Play(near, EnemyVoice.Line.Reloading, 0);
        Assert.Contains(EnemyVoice.Texts(EnemyVoice.Line.Reloading)[0], Subtitles.EnemiesShown, StringComparison.Ordinal);
    }

    /// <summary>The contrast that letters need, 4.5 to 1, on a map that is all snow.</summary>
    [Fact]
    public void Which_enemy_speaks_can_be_read_before_any_ground()
    {
        var plate = Subtitles.Plate;
        // The plate is partly transparent, so it is mixed with white first: the brightest ground
        // is the hardest for light letters.
        var ground = Light(Color.Lerp(Color.White, plate, plate.A));
        foreach (var palette in Enum.GetValues<GameSettings.Palette>())
        {
            Options.Palette.Set((int)palette);
            // Contrast is the ratio of both brightnesses with 0.05 added to each; white on black
            // would be 1.05 / 0.05 = 21. The ink is read anew for each palette.
            Assert.True((Light(Subtitles.EnemyInk) + 0.05f) / (ground + 0.05f) >= 4.5f, $"{palette}");
        }

        static float Light(Color colour) => 0.2126f * Linear(colour.R) + 0.7152f * Linear(colour.G) + 0.0722f * Linear(colour.B);
        static float Linear(float part) => part <= 0.04045f ? part / 12.92f : MathF.Pow((part + 0.055f) / 1.055f, 2.4f);
    }

    [Fact]
    public void Help_from_the_air_is_not_welcomed_again_at_once()
    {
        Match(CompanionKind.Wren);
        Assert.True(AlliedTeams.ServerCallIn(PlayerCombat.Local, TeamKind.Rifle));
        var (told, shown) = (0, "");
        for (var i = 0; i < 150; i++)
        {
            // Eight seconds after the team was called in, a second piece of help is announced. It
            // must not set off the same welcome again.
            if (i == 80) RadioVoice.OnCarePackageInbound();
            Loop.StepFor(0.1f);
            // Counts changes of the subtitle, so a line that stays up for many steps counts once.
            if (Subtitles.Shown != shown && Subtitles.Shown.Contains("cavalry", StringComparison.Ordinal)) told++;
            shown = Subtitles.Shown;
        }

        Assert.Equal(1, told);
    }

    private static CompanionAI Match(params CompanionKind[] squad)
    {
        // The squad has to be set before the start, which builds the match from it. At least one
        // companion is needed, as the first one is returned; others are reached through
        // CompanionAI.All.
        GameSession.SquadInstead = squad;
        Loop.Start("Zirodidez");
        WaveDirector.I!.Enabled = false;
        GameSettings.SetSubtitles(true);
        Loop.StepFor(0.5f);
        return CompanionAI.All[0];
    }
}
