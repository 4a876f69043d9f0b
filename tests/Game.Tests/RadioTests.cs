/*
 * Checks what is heard and read of the radios and the music. RadioVoice queues the announcer's
 * lines by urgency and lets a companion talk in between, RadioChatter shows the commander's
 * subtitles over a hiss, and MusicDirector blends two beds by the state of the fight. RadioVoice
 * has to be booted before a line is said and moves on with Loop, while RadioChatter and
 * MusicDirector move only when a test ticks them, so their tests do both in step. The rest covers
 * the texts made from kills and directions, and the synthesised radio sounds.
 */
namespace Quellor.Game.Tests;

public sealed class RadioTests : GameTest
{
    /// <summary>
    /// Filled by the callbacks given to Talk. The test framework makes a new instance for each test
    /// case, so it starts empty.
    /// </summary>
    private readonly List<string> _heard = [];

    [Fact]
    public void The_most_urgent_speaks_first_and_old_news_is_dropped()
    {
        RadioVoice.Boot();
        RadioVoice.Say(RadioLine.TangoDown);
        RadioVoice.Say(RadioLine.TangoDown);
        RadioVoice.Say(RadioLine.LosingGround);
        // Talk is accepted although the announcer has lines waiting, but the companion's callback
        // runs only when his turn comes. One of the two callbacks tells that he spoke, the other
        // that he was dropped.
        Assert.True(RadioVoice.Talk(40, 0.5f, 8f, () => _heard.Add("companion"), () => _heard.Add("dropped")));
        Loop.Step(0.05f);
        Assert.True(RadioVoice.Speaking);
        Assert.Empty(_heard);
        Loop.StepFor(1f);
        Assert.Equal(0.63f, RadioVoice.MusicDuck, 0.01f);
        Loop.StepFor(5f);
        Assert.Equal(["companion"], _heard);
        Assert.False(RadioVoice.Speaking);
        Assert.Equal(1f, RadioVoice.MusicDuck);
        // LosingGround was spoken some six seconds ago, and the same line isn't taken up again so
        // soon.
        RadioVoice.Say(RadioLine.LosingGround);
        Loop.Step(0.05f);
        Assert.False(RadioVoice.Speaking);
    }

    /// <summary>Whoever pauses as a helicopter comes is told of it when he is back, and hears nothing of it in the menu.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(19)]
    public void What_waits_for_its_turn_is_still_said_after_a_pause(int hours)
    {
        RadioVoice.Boot();
        RadioVoice.Say(RadioLine.LosingGround);
        Assert.True(RadioVoice.Talk(40, 0.5f, 8f, () => _heard.Add("companion"), () => _heard.Add("dropped")));
        Loop.Step(0.05f);
        SoundListener.Paused.Hold(this);
        // Nineteen hours are 68400 steps of a second. Beyond 65536 neighbouring floats lie 1/128
        // apart, wider than the frames of 1/220 that follow, so time summed up in a float would go
        // wrong there.
        for (var left = hours * 3600; left > 0; left--) Loop.Step(1f);
        Loop.StepFor(20f, 1f / 220f);
        Assert.Empty(_heard);
        SoundListener.Paused.Release(this);
        // Only "companion" may be in the list: the time spent in the pause must not have made his
        // words too old.
        Loop.StepFor(6f);
        Assert.Equal(["companion"], _heard);
    }

    [Theory]
    [InlineData(RadioLine.CarePackageInbound, RadioLine.None)]
    [InlineData(RadioLine.GetToExtraction, RadioLine.EnemyHelicopterInbound)]
    public void A_wave_is_announced_and_then_what_comes_with_it(RadioLine line, RadioLine moreUrgent)
    {
        RadioVoice.Boot();
        var radio = Scenes.FindObject("[RadioVoice]")!.Get<SoundSource>()!;
        RadioVoice.Say(RadioLine.TroopsInContact);
        Loop.Step(0.05f);
        // TroopsInContact is still being spoken, so this line has to wait. In the second row a
        // more urgent one is said 2.4 seconds later, and the longer wait of 5.5 seconds leaves
        // room for it; the line must still get its turn afterwards.
        RadioVoice.Say(line);
        Loop.StepFor(2.4f);
        RadioVoice.Say(moreUrgent);
        Loop.StepFor(moreUrgent == RadioLine.None ? 2f : 5.5f);
        Assert.Equal(RadioLineRules.Clip(line), radio.Clip);
    }

    /// <summary>A new one has a row among the rules and words among what is spoken.</summary>
    [Fact]
    public void Every_line_of_the_announcer_has_its_urgency_and_its_recording() => Assert.All(Enum.GetValues<RadioLine>()[1..], static line =>
    {
        // The slice above skips the lowest value of the enum, which needs neither urgency nor
        // recording.
        Assert.InRange(RadioLineRules.Priority(line), 1, 10);
        Assert.NotNull(RadioLineRules.Clip(line));
    });

    [Fact]
    public void Whoever_lies_dead_is_not_told_to_watch_his_ammunition()
    {
        RadioVoice.Boot();
        var radio = Scenes.FindObject("[RadioVoice]")!.Get<SoundSource>()!;
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.StartWave(1);
        // The wave has begun but its director no longer updates, so the fight stays as it is
        // during both checks.
        WaveDirector.I.Enabled = false;
        var player = PlayerCombat.Local!;
        player.health!.Kill(default);
        // One round and none in reserve stay that way until the end, so only being dead or alive
        // differs between the two checks.
        player.Current!.SetAmmo(1, 0);
        Assert.False(IsTold());
        player.health.Revive(1f);
        Assert.True(IsTold());

        bool IsTold()
        {
            var line = RadioLineRules.Clip(RadioLine.WatchYourAmmo);
            // Looks every half second, for 16 * 0.5 = 8 seconds at most, and stops as soon as the
            // announcer's source holds the clip.
            for (var left = 16; left > 0 && radio.Clip != line; left--) Partner.Play(0.5f, 1f / 30f);
            return radio.Clip == line;
        }
    }

    [Fact]
    public void Music_follows_the_fight_and_keeps_its_place_while_silent()
    {
        var host = new SceneObject("Host");
        var music = new MusicDirector();
        music.Init(host);
        var sources = new List<SoundSource>();
        host.GetInChildren(sources);
        Play(new MusicState(false, WavePhase.Intermission, 20f, 0, 0f, false), 3f);
        Assert.Equal(0.18f, sources[0].Volume, 0.005f);
        Assert.Equal(0f, sources[1].Volume);
        Play(new MusicState(false, WavePhase.Active, 0f, 10, 0f, false), 5f);
        Assert.Equal(0f, sources[0].Volume);
        Assert.Equal(0.27f, sources[1].Volume, 0.005f);
        // The first bed played for 3 seconds and then while it faded. Eight seconds have passed by
        // now, so a place below 7 shows that it stopped once silent; below, the place must not
        // have moved at all.
        var place = sources[0].Time;
        Assert.InRange(place, 3f, 7f);
        Play(new MusicState(true, WavePhase.Halted, 0f, 0, 0f, false), 3f);
        Assert.Equal(0f, sources[1].Volume);
        Assert.Equal(place, sources[0].Time);

        void Play(MusicState state, float seconds)
        {
            for (var left = seconds; left > 0f; left -= 0.05f)
            {
                music.Tick(state);
                Loop.Step(0.05f);
            }
        }
    }

    /// <summary>Whoever pauses in the middle of a sentence and sets the music's loudness hears how loud it will be.</summary>
    [Fact]
    public void Music_steps_back_for_nobody_in_a_pause()
    {
        RadioVoice.Boot();
        var host = new SceneObject("Host");
        var music = new MusicDirector();
        music.Init(host);
        RadioVoice.Say(RadioLine.LosingGround);
        AudioPlayer.MakeRoom(1f);
        Play(0.5f);
        Assert.True(RadioVoice.Speaking);
        Assert.Equal(0.6f, SoundListener.Loudness, 0.001f);
        // Game time stands still from here, so neither the music nor the loudness may depend on it
        // to come back up. 0.18 is the bed's full level between waves, without any stepping back
        // for the voice.
        TimeScale.Hold(this, 0f);
        SoundListener.Paused.Hold(this);
        Play(3f);
        Assert.Equal(0.18f, host.Get<SoundSource>()!.Volume, 0.005f);
        Assert.Equal(1f, SoundListener.Loudness, 0.001f);

        void Play(float seconds)
        {
            for (var left = seconds; left > 0f; left -= 0.05f)
            {
                music.Tick(new MusicState(false, WavePhase.Intermission, 20f, 0, 0f, false));
                Loop.Step(0.05f);
            }
        }
    }

    /// <summary>Both beds have the same chords in the same bars, so that one can give way to the other anywhere.</summary>
    [Fact]
    public void The_bed_that_comes_back_joins_the_other_in_the_same_bar()
    {
        // Samples in one round of chords: bars times four beats, times 60 / Tempo seconds a beat,
        // times the sample rate. Eight bars at 120 beats a minute would be 32 * 0.5 = 16 seconds.
        const int cycle = (int)(MusicDirector.CycleBars * 4 * 60f / MusicDirector.Tempo * Mixer.Rate);
        var host = new SceneObject("Host");
        var music = new MusicDirector();
        music.Init(host);
        var beds = new List<SoundSource>();
        host.GetInChildren(beds);
        // A bed that holds whole rounds starts again on a round's first sample, so looping doesn't
        // shift it against the other.
        Assert.All(beds, static bed => Assert.Equal(0, bed.Clip!.Count % cycle));
        var together = 0;
        for (var i = 0; i < 6; i++)
        {
            var state = new MusicState(false, i % 2 == 0 ? WavePhase.Intermission : WavePhase.Active, 20f, 10, 0f, false);
            // From 17 to 57 steps, 0.85 to 2.85 seconds, so that the state changes at different
            // places in the bars.
            for (var step = 0; step < 17 + 8 * i; step++)
            {
                music.Tick(state);
                Loop.Step(0.05f);
                if (!beds[0].Playing || !beds[1].Playing) continue;
                Assert.Equal(0, (beds[0].Sample - beds[1].Sample) % cycle);
                // Without this count the test would pass even if the beds never sounded together
                // and nothing was compared.
                together++;
            }
        }

        Assert.True(together > 0, "One gives way to the other");
    }

    [Theory]
    [InlineData(EnemyRole.Heavy,      "Bulwark",       0, "BULWARK DOWN",             "Bulwark")]
    [InlineData(EnemyRole.Kite,       "Rocket gunship", 0, "ROCKET GUNSHIP SHOT DOWN", "Rocket gunship")]
    [InlineData(EnemyRole.SniperAce,  "Sniper ace",    0, "SNIPER ACE DOWN",          "Sniper ace")]
    [InlineData(EnemyRole.ShotgunTwins, "Shotgun twins", 0, "SHOTGUN TWINS DOWN",     "Shotgun Twins neutralised")]
    [InlineData(EnemyRole.GunTrio,    "Gun trio",      2, "GUN TRIO: 2 LEFT",         null)]
    [InlineData(EnemyRole.Sapper,     "Sapper",        0, "SAPPER NEUTRALISED",       null)]
    [InlineData(EnemyRole.Standard,   "Raider",        0, null,                       null)]
    public void Feed_and_radio_name_who_fell(EnemyRole role, string name, int standing, string? title, string? praised)
    {
        var news = KillNews.Of(role, name, standing);
        Assert.Equal(title, news?.Title);
        // No news at all isn't Boss either, so the rows without praise cover both the plain raider
        // and lesser callouts.
        Assert.Equal(praised is not null, news is { Style: CalloutStyle.Boss });
        // Praise works from the title alone, so a changed title in KillNews changes what the
        // commander says.
        if (praised is not null) Assert.StartsWith(praised, KillNews.Praise(title!), StringComparison.OrdinalIgnoreCase);
    }

    [Fact]
    public void The_commander_says_one_thing_at_a_time_and_what_matters_more_first()
    {
        GameSettings.SetSubtitles(true);
        var radio = new RadioChatter(new SceneObject("Host"));
        radio.Say("First", 1);
        radio.Say("Small talk", 1);
        radio.Say("Big news", 2);
        radio.Say("More news", 2);
        radio.Say("Too late", 1);
        var heard = new List<string>();
        for (var i = 0; i < 200; i++)
        {
            // Notes a text once, when it replaces another, and skips the silence between two.
            if (radio.Shown.Length > 0 && heard.LastOrDefault() != radio.Shown) heard.Add(radio.Shown);
            radio.Tick(0.05f);
            Loop.Step(0.05f);
        }

        Assert.Equal(["First", "Big news", "More news"], heard);
        radio.Say("Bulwark is down.", 2);
        // Its outdated says true from the start, so it must not follow when the first has been
        // read. Only the radio is ticked here: it counts its time by what Tick is given.
        radio.Say("One hostile left.", 2, outdated: static () => true);
        for (var i = 0; i < 60; i++) radio.Tick(0.05f);
        Assert.Equal("", radio.Shown);
        // Whoever switches subtitles off reads neither the rest of this nor what waits.
        radio.Say("Half read", 2);
        radio.Say("Unread", 2);
        GameSettings.SetSubtitles(false);
        for (var i = 0; i < 10; i++) radio.Tick(0.05f);
        radio.Say("Unread, too", 2);
        Assert.Equal("", radio.Shown);
    }

    /// <summary>His radio hisses while one reads him, if one wants to hear radios at all.</summary>
    [Theory]
    [InlineData(0f, 1f, false)]
    [InlineData(1f, 0f, false)]
    [InlineData(1f, 1f, true)]
    public void The_commanders_radio_is_as_quiet_as_the_player_wants(float voices, float effects, bool hisses)
    {
        GameSettings.SetSubtitles(true);
        Options.RadioVolume.Set(voices);
        Options.EffectsVolume.Set(effects);
        var host = new SceneObject("Host");
        var radio = new RadioChatter(host);
        // A hundred characters take long to read, and the hiss has to last as long as the text is
        // shown. Either volume at 0 silences it.
        radio.Say(new string('!', 100), 1);
        radio.Tick(0.05f);
        var hiss = host.Get<SoundSource>()!;
        Assert.Equal(hisses, hiss.Volume > 0f);
        for (; radio.Shown.Length > 0; radio.Tick(0.05f))
        {
            Assert.True(hiss.Playing, "It ends before he does");
            Loop.Step(0.05f);
        }
    }

    /// <summary>He was just speaking when the player left.</summary>
    [Fact]
    public void The_commanders_radio_isnt_heard_in_the_menu()
    {
        GameSettings.SetSubtitles(true);
        PresentationManager.Boot();
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(1f);
        PresentationManager.I!.OnCallout("BULWARK DOWN", "", CalloutStyle.Boss);
        Loop.StepFor(0.5f);
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.1f);
        // Records only after the menu has loaded and had 0.1 seconds to settle, and only clips
        // under Radio/, so the menu's own sounds don't count.
        using var radio = Mixer.Record(static clip => clip.Name.StartsWith("Radio/", StringComparison.Ordinal));
        Loop.StepFor(1f);
        Assert.False(radio.Samples.ContainsAnyExcept(0f));
    }

    /// <summary>Without recordings a radio still clicks and hisses, no louder than they do.</summary>
    [Fact]
    public void A_radio_can_be_heard_without_recordings()
    {
        // Each sound is made twice from the same arguments: both must agree sample for sample, and
        // the loudest sample must reach the stated peak.
        foreach (var (sound, again, peak) in (ReadOnlySpan<(float[], float[], float)>)
        [
            (MusicSynth.RadioOpen(5), MusicSynth.RadioOpen(5), 0.8f), (MusicSynth.RadioClose(7), MusicSynth.RadioClose(7), 0.75f), (MusicSynth.RadioBed(9, 7f), MusicSynth.RadioBed(9, 7f), 0.7f),
        ])
        {
            Assert.Equal(peak, sound.Max(Math.Abs), 0.001f);
            Assert.Equal(sound, again);
        }

        Assert.Empty(MusicSynth.RadioBed(9, 0f));
    }

    /// <summary>He has missed the first push of the wave, and the next one may be the last.</summary>
    [Fact]
    public void Who_joins_in_the_middle_of_a_wave_is_told_of_its_final_push()
    {
        Coop.MatchAlone("Zirodidez");
        WaveDirector.I!.StartWave(8);
        Loop.StepFor(4f, 1f / 30f);
        using var late = Coop.Guest(static () =>
        {
            GameSettings.SetSubtitles(true);
            PresentationManager.Boot();
        });
        // Waits for the guest's display, 600 steps of 1/60 or ten seconds at most, since the
        // subtitle is read from his screen.
        for (var left = 600; left > 0 && late.Get(static () => PlayerHud.Local.Live()?.Root.Live() is null); left--) Partner.Step(1f / 60f);
        Partner.Play(0.5f);
        // Raised by hand in the guest's own game, after the four seconds of the wave he has
        // missed. NORTH is read out as the Hall.
        late.Do(static () => WaveDirector.PushAnnounced.Raise("NORTH", true));
        Partner.Play(0.1f);
        Assert.EndsWith("This is their final push. Everything they have, from the Hall.", late.Get(static () => Scenes.FindObject("RadioSubtitle")!.Transform.Find("Line")!.Object.Get<UiText>()!.Text), StringComparison.Ordinal);
    }

    /// <summary>
    /// A place named twice is said once, and PIER, which has no landmark here, adds nothing. The
    /// last two names are joined by "and".
    /// </summary>
    [Theory]
    [InlineData("NORTH / EAST / NORTH", "Hall and Stacks")]
    [InlineData("SOUTH-EAST",           "Silo")]
    [InlineData("NORTH / EAST / WEST / PIER", "Hall, Stacks and Office")]
    [InlineData("",                     "")]
    public void Directions_become_places(string directions, string said)
    {
        // The names belong to the map, so it has to be loaded before directions are looked up.
        Scenes.LoadNow("Zirodidez");
        var names = new List<string>();
        Landmarks.FromDirections(directions, names);
        Assert.Equal(said, Landmarks.Join(names));
    }
}
