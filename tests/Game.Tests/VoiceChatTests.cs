/*
 * Puts voice chat through its paces from microphone to loudspeaker, partly with a bare VoiceSender
 * and VoiceStream, partly with two players in a simulated room. Meet opens the room as host "ann"
 * and Enter lets a guest in under a given name; MeetOnMap takes both on into a match. Statics such
 * as VoiceChat.I and Preferences mean the host's when used directly, and the guest's inside
 * guest.Do or guest.Get. The game's time moves on through Play, Partner.Step or Loop.Step, so a
 * check has to come after the steps that its effect needs.
 */
using Quellor.Content;
using Quellor.Contract;

namespace Quellor.Game.Tests;

/// <summary>What one player says, and what the other hears of it.</summary>
public sealed class VoiceChatTests : GameTest
{
    /// <summary>
    /// Seconds in one step of the game. One step goes with one block of VoiceSender.Frame samples,
    /// so the count of steps is also the count of blocks: 2 seconds are 100.
    /// </summary>
    private const float Frame = 0.02f;

    /// <summary>Open loudspeakers play a fight into an open microphone, from the first moment on. Then somebody speaks over it, with headphones on.</summary>
    [Fact]
    public void The_game_itself_is_never_sent_but_who_speaks_is()
    {
        var source = new SceneObject("Fight").Add<SoundSource>();
        (source.Clip, source.Loop) = (Fight(), true);
        using var played = Mixer.Record();
        // One sender lives through all four stages, so whatever it has learned of the echo in one
        // goes with it into the next. The noise has a fixed seed and is the same in each run.
        var (sender, sent, room) = (new VoiceSender(), 0, new WhiteNoise(3));
        var line = Speech();
        // Loud echo from a cold start, loud echo for longer, faint echo as with headphones, then
        // speech over the faint echo. The first three may not send a single packet. The last has 4
        // / 0.02 = 200 blocks, of which at least 60 must go out.
        foreach (var (seconds, echo, speaks, least, most) in new[] { (2f, 0.6f, false, 0, 0), (8f, 0.6f, false, 0, 0), (6f, 0.02f, false, 0, 0), (4f, 0.02f, true, 60, 200) })
        {
            source.Play();
            sent = 0;
            for (var at = 0; at < seconds / Frame; at++)
            {
                // The step comes first, so that the mixer has already played the sound whose echo
                // the block below picks up.
                Loop.Step(Frame);
                var heard = new float[VoiceSender.Frame];
                for (var i = 0; i < heard.Length; i++)
                {
                    // A tenth of a second through speakers, room and microphone.
                    var from = played.Samples.Length / 2 - heard.Length + i - Mixer.Rate / 10;
                    // Room noise, echo and speech add up as they would in a real microphone. The
                    // recording holds two sides in turn, so from * 2 picks one of them; before the
                    // first tenth of a second has passed, from is negative and there is no echo
                    // yet.
                    heard[i] = 0.001f * room.Next() + (from >= 0 ? echo * played.Samples[from * 2] : 0f) + (speaks ? line[(at * heard.Length + i) % line.Length] : 0f);
                }

                // The sender gets the block together with how loud the game has been lately, which
                // lets it tell an echo from a voice. The callback runs once for each packet that
                // would go out.
                sender.Take(heard, Mixer.Lately, _ => sent++);
            }

            Assert.InRange(sent, least, most);
        }
    }

    /// <summary>Every twentieth packet is lost and others overtake each other: the words stay in shape.</summary>
    [Fact]
    public void A_bad_line_costs_no_words()
    {
        var good = Through(static _ => (false, 0));
        // Next(0, 3) holds a packet back by 0, 1 or 2 steps. One sent at step 10 with 2 arrives at
        // 12, after the one sent at 11 with 0. The seed makes losses and delays the same in each
        // run.
        var dice = new Random(5);
        var bad = Through(_ => (dice.NextDouble() < 0.05, dice.Next(0, 3)));
        // The bad line is measured against the good one, so that what coding alone does to the
        // sound isn't blamed on the losses. The next check holds the good line against the speech
        // itself.
        Assert.InRange(Likeness(good, bad), 0.93f, 1f);
        Assert.InRange(Likeness(Loudness(Speech()), good), 0.9f, 1f);
    }

    [Fact]
    public void Who_is_muted_blocked_or_turned_off_isnt_heard_at_all()
    {
        var guest = Meet();
        // The same static property gives two answers, since Get reads it in the guest's world:
        // each side names the other.
        Assert.Equal(("bo", "ann"), (VoiceChat.PartnerId, guest.Get(static () => VoiceChat.PartnerId)));

        Assert.False(Hears());
        guest.Do(static () => VoiceChat.I.PressMic());
        // Nobody has told her yet how people talk here.
        Assert.False(Hears());
        // The guest's microphone has been open since before, so the host's consent alone must be
        // enough to make him audible.
        Preferences.Set("quellor.voice.rulesOk", 1);
        Assert.True(Hears());
        VoiceChat.I.PressMute();
        Assert.False(Hears());
        VoiceChat.I.PressMute();
        Assert.True(Hears());
        // The host opens a microphone of his own, so that the block can be seen to work both ways:
        // he no longer hears "bo", and his own microphone closes too.
        Microphone.Device = new Speaker();
        VoiceChat.I.PressMic();
        Assert.True(VoiceChat.I.MicOn);
        VoiceChat.I.SetBlocked("bo", true);
        Assert.Equal((false, false), (Hears(), VoiceChat.I.MicOn));
        Microphone.Device = null;
        VoiceChat.I.SetBlocked("bo", false);
        VoiceChat.Loudness.Set(0f);
        Assert.False(Hears());
        VoiceChat.Loudness.Set(1f);
        Assert.True(Hears());

        // The radio of the match is another thing.
        foreach (var other in new[] { Options.RadioVolume, Options.MusicVolume, Options.EffectsVolume }) other.Set(0f);
        Play(2f);
        // Radio, music and effects are at zero by now, so a loudness of at least 0.005 on this
        // side has to come from the voice.
        using (var heard = Mixer.Record())
        {
            Assert.True(Hears());
            Assert.InRange(VoiceSender.LoudnessOf(heard.Side(0)), 0.005f, 1f);
        }

        // From here on the guest's Speaker returns -1 from Read. His side has to turn that into a
        // note for him, and the host simply hears nobody.
        guest.Do(static () => ((Speaker)Microphone.Device!).Pulled = true);
        Assert.False(Hears());
        Assert.Equal("NO MIC FOUND", guest.Get(static () => VoiceChat.I.Note));
        Assert.Empty(Errors);

        // The first 0.6 seconds let speech still under way from before the last change run out.
        // Then 50 steps, one second, are watched, and a single one with the partner talking is
        // enough, because speech has pauses.
        static bool Hears()
        {
            Play(0.6f);
            var heard = false;
            for (var i = 0; i < 50; i++)
            {
                Play(Frame);
                heard |= VoiceChat.I.PartnerTalking;
            }

            return heard;
        }
    }

    /// <summary>The microphone stays open for a friend who comes back.</summary>
    [Theory]
    [InlineData("bo", true)]
    [InlineData("cy", false)]
    public void Whoever_takes_a_partners_place_doesnt_overhear_what_is_meant_for_that_one(string next, bool hears)
    {
        using var first = Meet();
        // Without this, PressMic would bring up the rules instead of opening the microphone.
        Preferences.Set("quellor.voice.rulesOk", 1);
        Microphone.Device = new Speaker();
        VoiceChat.I.PressMic();
        Play(0.1f);
        // The guest leaves from his side. The host's room stays open with nobody else in it, which
        // is why Enter can use its code again below.
        first.Do(static () => NetSession.I!.EndLobby());
        Play(1f);
        Assert.Equal((false, true), (Net.HasRemotePeers, VoiceChat.I.MicOn));
        using var second = Enter(next);
        Play(0.1f);
        // The same player finds the microphone still open; another one finds it closed, although
        // the host hasn't touched it.
        Assert.Equal((next, hears), (VoiceChat.PartnerId, VoiceChat.I.MicOn));
        Microphone.Device = null;
    }

    /// <summary>Quick match would bring the two together again. In the next room nobody remembers him.</summary>
    [Fact]
    public void Whoever_is_rude_and_leaves_at_once_can_still_be_blocked()
    {
        VoiceChat.Boot();
        using var rude = Meet();
        rude.Do(static () => NetSession.I!.EndLobby());
        Play(1f);
        // The id outlives the connection, for blocking needs it. It is forgotten once the host
        // closes the room himself.
        Assert.Equal((false, "bo"), (Net.HasRemotePeers, VoiceChat.PartnerId));
        NetSession.I!.EndLobby();
        Play(0.1f);
        Assert.Equal("", VoiceChat.PartnerId);
    }

    [Fact]
    public void A_microphone_can_be_tried_out_before_the_partner_hears_it()
    {
        var guest = Meet();
        guest.Do(static () => SettingsMenu.Open(section: "VOICE CHAT"));
        Play(0.2f);
        guest.Do(static () => Scenes.FindFirst<MicTest>()!.Toggle());
        Play(0.2f);
        Assert.Equal("SPEAK NOW", guest.Get(static () => Scenes.FindFirst<MicTest>()!.Says));
        Assert.False(guest.Get(static () => VoiceChat.I.MicOn));
    }

    /// <summary>He hears nothing before he has read how people talk here, and his partner begins just when a wave is announced.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void That_a_partner_speaks_is_told_as_soon_as_there_is_room_for_it(bool atShelf)
    {
        var guest = MeetOnMap();
        HudCentre.Push(CentreChannel.Banner, CentrePrio.Streak, 5f);
        if (atShelf) PlayerHud.Silenced.Hold(this);
        guest.Do(static () => VoiceChat.I.PressMic());
        // 500 steps of 0.05 are 25 seconds, far longer than the banner's 5. The hint has to
        // outlast the silence of the HUD, not just the banner. The loop after it waits up to 30
        // seconds and ends as soon as the hint is there.
        for (var left = atShelf ? 500 : 0; left > 0; left--) Partner.Step(0.05f);
        PlayerHud.Silenced.Release(this);
        for (var left = 600; left > 0 && !IsTold(); left--) Partner.Step(0.05f);
        Assert.True(IsTold());
        Assert.Empty(Errors);
    }

    [Fact]
    public void That_a_partner_speaks_is_told_again_if_a_warning_came_over_it()
    {
        MeetOnMap().Do(static () => VoiceChat.I.PressMic());
        Until(told: true);
        HudCentre.Push(CentreChannel.Banner, CentrePrio.Danger, 3f);
        Until(told: false);
        Until(told: true);

        // Waits up to 30 seconds for the hint to come or go. The check after the loop makes a wait
        // that ran out fail here.
        static void Until(bool told)
        {
            for (var left = 600; left > 0 && IsTold() != told; left--) Partner.Step(0.05f);
            Assert.Equal(told, IsTold());
        }
    }

    /// <summary>The partner begins to speak while the player is in the menu.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_mutes_his_partner_isnt_told_how_to_hear_him(bool mutes)
    {
        var guest = MeetOnMap();
        GameSession.I!.SetPaused(true);
        guest.Do(static () => VoiceChat.I.PressMic());
        // Three seconds of speech fall within the pause, so the hint is already due when the menu
        // closes, unless the mute pressed there has made it pointless.
        for (var left = 60; left > 0; left--) Partner.Step(0.05f);
        if (mutes) VoiceChat.I.PressMute();
        Partner.Step(0.05f);
        GameSession.I.SetPaused(false);
        var isTold = false;
        for (var left = 200; left > 0 && !isTold; left--)
        {
            Partner.Step(0.05f);
            isTold = IsTold();
        }

        Assert.Equal(!mutes, isTold);
    }

    /// <summary>Where little is shown, the squad's row comes only for a reason, and what hangs below it moves.</summary>
    [Fact]
    public void The_row_of_the_squad_stays_while_a_partner_who_speaks_takes_breath()
    {
        HudPrefs.SetMode(HudMode.Minimal);
        Preferences.Set("quellor.voice.rulesOk", 1);
        var guest = MeetOnMap();
        Partner.Play(0.5f);
        Assert.False(IsShown());
        guest.Do(static () => VoiceChat.I.PressMic());
        for (var left = 100; left > 0 && !IsShown(); left--) Partner.Step(0.05f);
        // A second press closes the guest's microphone. One second later the row must still be
        // there, and after three more it must be gone.
        guest.Do(static () => VoiceChat.I.PressMic());
        Partner.Play(1f);
        Assert.Equal((false, true), (VoiceChat.I.PartnerTalking, IsShown()));
        Partner.Play(3f);
        Assert.False(IsShown());

        static bool IsShown() => Scenes.FindObject("SquadStrip") is not null;
    }

    /// <summary>The service takes a moment to say whom to write to.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_report_is_told_of_unless_the_player_fights_again(bool fights)
    {
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", new SimulatedLine { Delay = 0.2f }));
        Coop.MatchAlone("Zirodidez");
        GameSession.I!.SetPaused(true);
        VoiceChat.I.PressReport();
        // The report is under way, but the answer takes 0.2 seconds. Going back to the fight
        // before it comes must keep the dialog from covering the game.
        if (fights) GameSession.I.SetPaused(false);
        Loop.StepFor(1f);
        Assert.Equal(!fights, ConfirmDialog.IsOpen);
    }

    [Fact]
    public void Whoever_presses_again_until_the_service_answers_reports_once()
    {
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", new SimulatedLine { Delay = 1f }));
        Coop.MatchAlone("Zirodidez");
        GameSession.I!.SetPaused(true);
        VoiceChat.I.PressReport();
        Loop.StepFor(0.7f);
        // With a delay of 1 second, a report sent by this press would be answered at about 1.7
        // seconds. The dialog is closed at 1.6 and the test watches until 2.6, so a second answer
        // would show.
        VoiceChat.I.PressReport();
        Loop.StepFor(0.8f);
        // Nor does he close the answer unread.
        Scenes.FindObject("Yes")!.Get<UiButton>()!.Click();
        Loop.StepFor(0.1f);
        Assert.True(ConfirmDialog.IsOpen);
        ConfirmDialog.CloseAll();
        Loop.StepFor(1f);
        Assert.False(ConfirmDialog.IsOpen);
    }

    [Fact]
    public void Whoever_presses_again_until_the_service_answers_reads_the_rules_once()
    {
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", new SimulatedLine { Delay = 3f }));
        Coop.MatchAlone("Zirodidez");
        GameSession.I!.SetPaused(true);
        VoiceChat.I.PressMic();
        Loop.StepFor(1.7f);
        VoiceChat.I.PressMic();
        Loop.StepFor(0.5f);
        // The rules are up at 2.2 seconds, although the service is 3 seconds late: they don't wait
        // for it. The test goes on to 4.2 seconds, past the late answer and past the end of a like
        // wait begun by the press at 1.7.
        Assert.True(ConfirmDialog.IsOpen);
        ConfirmDialog.CloseAll();
        Loop.StepFor(2f);
        Assert.False(ConfirmDialog.IsOpen);
    }

    /// <summary>
    /// A volume between the steps counts as LOW and goes on to 0.7, so 0.15 and 0.5 fare alike.
    /// From silence the round begins at 0.35, and from full volume it goes back to silence.
    /// </summary>
    [Theory]
    [InlineData(0f, "OFF", 0.35f)]
    [InlineData(0.15f, "LOW", 0.7f)]
    [InlineData(0.5f, "LOW", 0.7f)]
    [InlineData(1f, "HIGH", 0f)]
    public void Loudness_goes_round_in_steps(float volume, string name, float next) => Assert.Equal((name, next), (VoiceRules.LevelName(volume), VoiceRules.NextLevel(volume)));

    [Fact]
    public void A_voice_whose_numbers_jump_goes_on()
    {
        using var voice = new VoiceStream();
        // Packet numbers are 16 bits wide and wrap round. From 0 to 32,768 is exactly half the
        // ring, a distance of -32,768 as a signed number, whose absolute value doesn't fit into a
        // short. From 0 to 65,535 is one step back. The test passes if nothing throws.
        foreach (ushort number in (ReadOnlySpan<ushort>)[0, 32_768, 0, 65_535, 32_767]) voice.Put(number, [1, 2, 3]);
    }

    [Theory]
    [InlineData("desktop")]
    [InlineData("small")]
    public void Whoever_pauses_can_read_all_around_the_voices(string device)
    {
        // A name missing from Simulated falls back to the desktop profile.
        Device.Profile = DeviceProfile.Simulated.GetValueOrDefault(device, DeviceProfile.Desktop);
        Profile.AddXP(Profile.XpForRank(4));
        Meet();
        NetSession.I!.LoadMatch("Zirodidez");
        // Waits up to 100 rounds for the loading screen to go and for both players to be in the
        // session. The pattern also holds the loop while there is no session at all.
        for (var left = 100; left > 0 && (LoadingScreen.Visible || GameSession.I is not { players.Count: 2 }); left--) Partner.Play(0.1f);
        GameSession.I!.SetPaused(true);
        foreach (var language in Loc.Codes.Where(Loc.HasTable))
        {
            Loc.Choice = language;
            LocText.TranslateAll();
            Partner.Play(0.6f);
            // A hidden button could not be in the way of anything, so the check of the layout
            // would say little without this one.
            Assert.True(Scenes.FindObject("Report")!.Active);
            Assert.Empty(ScreenFit.Faults(MenuScreen.Find<PauseMenu>()!.Transform.Find("Canvas")!.Object));
        }
    }

    /// <summary>Whoever is about to press MIC would mute his partner.</summary>
    [Fact]
    public void The_buttons_of_the_voices_stay_where_they_are_when_a_challenge_is_done()
    {
        Meet();
        NetSession.I!.LoadMatch("Zirodidez");
        for (var left = 100; left > 0 && (LoadingScreen.Visible || GameSession.I is not { players.Count: 2 }); left--) Partner.Play(0.1f);
        WaveDirector.I!.Enabled = false;
        new SceneObject("Presentation").Add<PresentationManager>();
        Partner.Play(0.2f);
        Tell(ChallengeState.Active);
        GameSession.I!.SetPaused(true);
        Partner.Play(1f);
        var before = Where();
        // That the challenge is listed here and gone below proves that the menu did change.
        // Without it, equal bounds would prove nothing.
        Assert.True(IsListed());
        Tell(ChallengeState.Complete);
        Partner.Play(1f);
        Assert.False(IsListed());
        Assert.Equal(before, Where());

        // Index, kind and numbers stay the same from call to call, so that both updates mean one
        // challenge and just its state moves on.
        static void Tell(ChallengeState state) => PresentationManager.I!.OnChallenge(new ChallengeUpdate(0, ChallengeKind.ColdSteel, state, 0, 3, 300));

        static Rect Where() => Scenes.FindObject("Mic")!.Get<UiRect>()!.CanvasBounds();

        static bool IsListed()
        {
            List<LocText> texts = [];
            MenuScreen.Find<PauseMenu>()!.Object.GetInChildren(texts);
            return texts.Exists(static text => text.Text == "MELEE KILLS");
        }
    }

    /// <summary>Both sit in one room. The guest knows how people talk here, the host hasn't read it yet.</summary>
    private static Partner Meet()
    {
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        // Begin starts the simulated world which Enter later joins through Shared, so the host has
        // to come first.
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", new SimulatedLine()));
        Scenes.LoadNow("MainMenu");
        var hosting = NetSession.Ensure().HostOnline();
        // The task is polled rather than awaited, because the game must keep stepping while the
        // room opens.
        for (var left = 300; left > 0 && !hosting.IsCompleted; left--) Play(0.05f);
        return Enter("bo");
    }

    private static Partner Enter(string player)
    {
        // The code is read out here, since inside guest.Do NetSession.I would be the guest's own
        // session.
        var (guest, code) = (new Partner(), NetSession.I!.HostRoomCode);
        guest.Link();
        guest.Do(() =>
        {
            Online.Use(SimulatedServices.Make(SimulatedWorld.Shared, player, new SimulatedLine()));
            Preferences.Set("quellor.voice.rulesOk", 1);
            Microphone.Device = new Speaker();
            Scenes.LoadNow("MainMenu");
            _ = NetSession.Ensure().JoinOnline(code);
        });
        Play(3f);
        return guest;
    }

    /// <summary>
    /// Rounds up to whole steps: 0.05 gives three of 0.02. The short sleep gives work on other
    /// threads some real time between steps.
    /// </summary>
    private static void Play(float seconds)
    {
        for (var left = seconds; left > 0f; left -= Frame)
        {
            Thread.Sleep(1);
            Partner.Step(Frame);
        }
    }

    /// <summary>The same, once both see the map.</summary>
    private static Partner MeetOnMap()
    {
        var guest = Meet();
        NetSession.I!.LoadMatch("Zirodidez");
        for (var left = 600; left > 0 && !(PlayerHud.Local.Exists() && guest.Get(static () => PlayerCombat.Local.Exists())); left--) Partner.Step(0.05f);
        Coop.Uncover(guest);
        return guest;
    }

    private static bool IsTold() => Scenes.FindAll<UiText>().Any(static text => text.Object.Name == "Toast" && text.Text.StartsWith("Your partner is talking", StringComparison.Ordinal));

    /// <summary>Loudness in steps of a frame, at the other end of a line.</summary>
    private static float[] Through(Func<int, (bool Lost, int Late)> line)
    {
        // Numbers start at 65,530, so the seventh packet wraps to 0 and the stream has to cope
        // with that on a good line too.
        var (sender, said, waiting, number) = (new VoiceSender(), Speech(), new List<(int Due, ushort Number, byte[] Packet)>(), (ushort)65_530);
        using var voice = new VoiceStream();
        using var heard = Mixer.Record();
        // 40 blocks of silence follow the speech, 0.8 seconds, so that packets held back and sound
        // still waiting in the stream get out. A last piece shorter than a block is left out and
        // stays silent.
        for (var at = 0; at < said.Length / VoiceSender.Frame + 40; at++)
        {
            var frame = new float[VoiceSender.Frame];
            if ((at + 1) * frame.Length <= said.Length) said.AsSpan(at * frame.Length, frame.Length).CopyTo(frame);
            sender.Take(frame, played: 0f, packet =>
            {
                // A lost packet uses up its number as well, which is how the receiver can see the
                // gap. The packet is copied because it is kept beyond the callback.
                var (lost, late) = line(number);
                if (!lost) waiting.Add((at + late, number, packet.ToArray()));
                number++;
            });
            // ToArray takes a snapshot, as the loop removes from the list it reads. A packet with
            // no delay is put in the same step in which it was sent.
            foreach (var one in waiting.Where(one => one.Due <= at).ToArray())
            {
                voice.Put(one.Number, one.Packet);
                waiting.Remove(one);
            }

            Loop.Step(Frame);
        }

        return Loudness(heard.Side(0));
    }

    private static float[] Loudness(float[] samples) => [.. samples.Chunk(VoiceSender.Frame).Select(static frame => VoiceSender.LoudnessOf(frame))];

    /// <summary>How well the loudness of both goes together, at the delay at which it does best: 1 for the same.</summary>
    private static float Likeness(float[] one, float[] other) => Enumerable.Range(-20, 41).Max(delay =>
    {
        // Products are summed and divided by the strength of both, so a voice that is merely
        // quieter scores the same. [1, 0] against [0, 1] gives 1 at a delay of one. Delays reach
        // 20 blocks, 0.4 seconds, either way; past the end counts as silence, and the tiny addend
        // turns a division by zero into 0.
        float both = 0f, first = 0f, second = 0f;
        for (var i = 0; i < one.Length; i++)
        {
            var there = i + delay >= 0 && i + delay < other.Length ? other[i + delay] : 0f;
            (both, first, second) = (both + one[i] * there, first + one[i] * one[i], second + there * there);
        }

        return both / MathF.Sqrt(first * second + 1e-12f);
    });

    private static float[] Speech()
    {
        // The longest line gives the tests the most speech to work with.
        var line = SpokenLines.All.MaxBy(static line => line.Words.Length)!;
        return OpusFile.Open(line.File, File.ReadAllBytes(RecordedLines.PathOf(line))).Samples.ToArray();
    }

    /// <summary>Shots and blasts over a rumble.</summary>
    private static SoundClip Fight()
    {
        var (noise, samples) = (new WhiteNoise(9), new float[3 * Mixer.Rate]);
        // A steady rumble, a shot each 5,200 samples and a blast each 61,000, both dying away. At
        // sample 5,200 the factor is 0.04 + 0.5 for the new shot + 0.45 left of the first blast,
        // about 0.99.
        for (var i = 0; i < samples.Length; i++) samples[i] = noise.Next() * (0.04f + 0.5f * MathF.Exp(-(i % 5_200) / 900f) + 0.8f * MathF.Exp(-(i % 61_000) / 9_000f));
        return new SoundClip("Fight", Mixer.Rate, samples);
    }

    /// <summary>Somebody who says the same line over and over, at the pace of the clock.</summary>
    private sealed class Speaker : IMicrophone
    {
        private readonly float[] _line = Speech();
        /// <summary>
        /// The moment up to which samples have been handed out. Open sets it to now, so nothing
        /// from before the opening is delivered.
        /// </summary>
        private double _readUntil;
        private int _at;

        public bool Pulled { get; set; }

        public bool Open()
        {
            _readUntil = Clock.RealTime;
            return !Pulled;
        }

        public int Read(Span<float> samples)
        {
            if (Pulled) return -1;
            // As many samples as time has passed for, but no more than fit. The time moves on by
            // what was delivered and not to now, so the rest, even a fraction of a sample, is due
            // at the next call.
            var count = Math.Min(samples.Length, (int)((Clock.RealTime - _readUntil) * Mixer.Rate));
            for (var i = 0; i < count; i++) samples[i] = _line[_at++ % _line.Length];
            _readUntil += (double)count / Mixer.Rate;
            return count;
        }

        public void Close() { }
    }
}
