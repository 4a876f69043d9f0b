/*
 * Plays sounds through the game's own calls and checks what the mixer gives out, how many voices
 * it plays or how loud the listener is set. The constructor puts the ears at the origin, so a
 * position in a test is also the way from them. Usually a recording is opened first, the loop is
 * stepped to let sound pass, and Loudness turns a stretch of samples into one number to compare
 * with another stretch. Stretches are cut by Mixer.Rate, the samples in a second, so they depend
 * on the times stepped before. Settings, pauses and filters are set ahead of what they should act
 * on.
 */
namespace Quellor.Game.Tests;

/// <summary>What the game lets its player hear, measured from recordings.</summary>
public sealed class SoundTests : GameTest
{
    /// <summary>Each copy of the game has its own.</summary>
    private static SoundRecording? _stings;

    private readonly WeaponData _rifle = new("Kestrel");

    public SoundTests() => new SceneObject("Ear").Add<SoundListener>();

    [Fact]
    public void A_shot_tells_how_far_away_and_where_it_was_fired()
    {
        var near = Hear(new Vector3(5f, 0f, 0f));
        var mid = Hear(new Vector3(-40f, 0f, 0f));
        var far = Hear(new Vector3(0f, 0f, 120f));
        // Loudness has to fall by a third at least from 5 m to 40 m, and again to 120 m.
        Assert.True(near.Loudness > mid.Loudness * 1.5f && mid.Loudness > far.Loudness * 1.5f, $"{near} {mid} {far}");
        Assert.True(near.Right > near.Left * 1.5f && mid.Left > mid.Right * 1.5f, $"{near} {mid}");
        // Straight ahead, so both ears get the same within 5 percent.
        Assert.Equal(1f, far.Left / far.Right, 0.05f);
        // From afar the crack is gone and the land answers longer.
        Assert.True(far.Highs < near.Highs * 0.3f, $"{near} {far}");
        // Highs and Tail are shares of the shot's own loudness, so that a far shot isn't dull or
        // long just for being quiet.
        Assert.True(far.Tail > near.Tail * 3f, $"{near} {far}");
        Assert.True(far.Loudness > 0.001f, $"{far}");
    }

    [Fact]
    public void Every_effect_and_every_gun_sounds_with_and_without_recordings()
    {
        // Get and Synth are both asked for each effect, so a recording can't hide a synthesized
        // sound that is silent or broken.
        foreach (var effect in Enum.GetValues<Sfx>())
        {
            AssertSounds(SoundBank.Get(effect));
            AssertSounds(SoundBank.Synth(effect));
        }

        foreach (var surface in Enum.GetValues<SurfaceType>())
        {
            AssertSounds(SoundBank.Footstep(surface));
            AssertSounds(SoundBank.Impact(surface)!);
            AssertSounds(SoundBank.GrenadeBounce(surface)!);
        }

        foreach (var kind in Enum.GetValues<GunMech>()) AssertSounds(SoundBank.Mech(_rifle, kind));
        AssertSounds(SoundBank.Gun(_rifle));
        AssertSounds(SoundBank.SynthGun(_rifle));
        // With a silencer a gun must have a clip of its own, not the same object again.
        Assert.NotSame(SoundBank.Gun(_rifle, suppressed: false), SoundBank.Gun(_rifle, suppressed: true));
    }

    /// <summary>The buzz means that something can't be done.</summary>
    [Fact]
    public void Nothing_that_works_sounds_refused()
    {
        // Compares two truths, so it works both ways: Deny has to have the buzz, and nothing else
        // may. The pitch is an argument of the choice, so the range from 0.5 to 2 is tried as
        // well.
        foreach (var effect in Enum.GetValues<Sfx>())
            for (var pitch = 0.5f; pitch < 2f; pitch += 0.1f)
                Assert.Equal(effect == Sfx.Deny, SoundBank.Get(effect, pitch).Name.StartsWith("UI/ui__deny"));
    }

    [Fact]
    public void A_gold_gun_has_the_voice_of_its_plain_twin()
    {
        var guns = GameAssets.I!.mapRewardWeapons.OfType<WeaponData>().ToArray();
        // Single also fails if a gold gun has no plain twin among the rewards, or more than one.
        foreach (var gold in guns.Where(static gun => RewardGunRules.IsGoldAsset(gun.Name)))
            Assert.Equal(Voice(guns.Single(gun => gun.Name == RewardGunRules.NormalAsset(gold.Name))), Voice(gold));

        static string? Voice(WeaponData gun) => SoundLibrary.I!.VoiceFor(gun, out _, out _)?.id;
    }

    [Fact]
    public void In_the_thickest_fight_a_warning_and_a_near_blast_are_heard_to_their_end()
    {
        AudioPlayer.Play3D(SoundBank.Named("Explosions/explosion__near"), new Vector3(0f, 0f, 5f));
        AudioPlayer.Cue3D("Weapons/mortar__whistle", Sfx.Beep, new Vector3(9f, 0f, 0f), 0.4f, 1f);
        // Remembers each source with its clip, because a source taken over for a shot would still
        // be playing, only something else.
        var told = Scenes.FindAll<SoundSource>().Where(static source => source.Playing).Select(static source => (Source: source, source.Clip)).ToList();
        // 300 shots at 120 a second are 2.5 s of fire, far more than the 64 voices that may sound
        // together.
        for (var shot = 0; shot < 300; shot++)
        {
            AudioPlayer.Play3D(SoundBank.Gun(_rifle), new Vector3(shot % 7, 0f, 2f));
            Loop.Step(1f / 120f);
            Assert.InRange(Mixer.Playing, 1, 64);
            // Goes before the check: a sound within 0.05 s of its end may stop during the next
            // steps, and that is no loss. One that was cut off earlier stays in the list and
            // fails.
            told.RemoveAll(static one => one.Source.Time > one.Clip!.Length - 0.05f);
            Assert.All(told, static one => Assert.True(one.Source.Playing && one.Source.Clip == one.Clip));
        }
    }

    /// <summary>Words lie in the middle: the thump of guns stays. There is room from the first word on. Without anybody who speaks, all is as loud as ever.</summary>
    [Theory]
    [InlineData(1_000f, 0f, 0.6f)]
    [InlineData(50f, 0.45f, 1f)]
    public void A_fight_steps_back_for_whoever_speaks_and_then_returns(float hertz, float least, float most)
    {
        // The first half second has only the roar and gives the level to compare with. At 1000 Hz
        // it must drop to 0.6 of that or less, while at 50 Hz at least 0.45 has to stay.
        Roar(hertz);
        using var all = Mixer.Record();
        Loop.StepFor(0.5f);
        var mouth = Speak(0.2f);
        Loop.StepFor(0.1f);
        // A tenth of a second after Play the voice has not moved yet: its start is held back until
        // there is room.
        Assert.Equal(0f, mouth.Time);
        // The last 20 ms before the first word. That is one whole wave at 50 Hz and twenty at 1000
        // Hz, so the cut doesn't distort the measure.
        var breath = Loudness(all.Side(0)[^(Mixer.Rate / 50)..]);
        Loop.StepFor(mouth.Clip!.Length + 1.5f);
        var heard = all.Side(0);
        // Before is 0 to 0.5 s, during is 0.75 to 1 s, when words are already heard, and after is
        // the last quarter of a second, when the clip is long over.
        var (before, during, after) = (Loudness(heard[..(Mixer.Rate / 2)]), Loudness(heard[(Mixer.Rate * 3 / 4)..Mixer.Rate]), Loudness(heard[^(Mixer.Rate / 4)..]));
        Assert.InRange(breath, before * least, before * most);
        Assert.InRange(during, before * least, before * most);
        Assert.Equal(before, after, before * 0.02f);
    }

    /// <summary>Who has turned voices off, or pauses in the middle of a sentence, hears all else as it is.</summary>
    [Theory]
    [InlineData(0f, false)]
    [InlineData(0.2f, true)]
    public void Nothing_steps_back_for_words_that_are_not_heard(float voices, bool pauses)
    {
        Roar(1_000f);
        using var all = Mixer.Record();
        Loop.StepFor(0.5f);
        // Repeats without end, so that the level can't have come back just because the words were
        // over.
        Speak(voices).Loop = true;
        Loop.StepFor(0.3f);
        // Roar ignores the pause and goes on sounding, so the level can be measured while the
        // voice stands still.
        if (pauses) SoundListener.Paused.Hold(this);
        Loop.StepFor(2f);
        var heard = all.Side(0);
        var before = Loudness(heard[..(Mixer.Rate / 2)]);
        Assert.Equal(before, Loudness(heard[^(Mixer.Rate / 4)..]), before * 0.02f);
    }

    /// <summary>Whoever has turned the fight off still hears music and voices, and no grenade makes them quieter.</summary>
    [Theory]
    [InlineData(0f, 1f)]
    [InlineData(1f, 0.6f)]
    public void Nothing_steps_back_for_a_warning_that_is_not_heard(float effects, float left)
    {
        // Room is asked for with effects off and on: the listener stays at 1 in the first case and
        // goes down to 0.6 in the second.
        Options.EffectsVolume.Set(effects);
        AudioPlayer.MakeRoom(1f);
        Loop.StepFor(0.5f);
        Assert.Equal(left, SoundListener.Loudness, 0.001f);
    }

    /// <summary>Whoever turns the fight down wants to hear words all the better.</summary>
    [Theory]
    [InlineData("Voice/ally__engaging")]
    [InlineData("Voice/radio__line")]
    [InlineData("Cinematic/entry__chatter")]
    [InlineData("Radio/squelch__open")]
    public void Words_are_as_loud_as_voices_are_set(string words)
    {
        // First effects off and words heard, then effects full and the radio at 0: silence.
        // Together they show which of the two settings rules these clips.
        Options.EffectsVolume.Set(0f);
        Assert.True(Say() > 0.001f);
        Options.EffectsVolume.Set(1f);
        Options.RadioVolume.Set(0f);
        Assert.Equal(0f, Say(), 1e-6f);

        // Each call has its own recording and waits half a second past the clip, so nothing of the
        // first try gets into the second.
        float Say()
        {
            using var heard = Mixer.Record();
            var clip = SoundBank.Named(words)!;
            AudioPlayer.Play2D(clip);
            Loop.StepFor(clip.Length + 0.5f);
            return Loudness(heard.Side(0));
        }
    }

    /// <summary>After one blast, the charge beside it has to be heard, and the helicopter that locks on.</summary>
    [Theory]
    [InlineData("Device/sapper__fuse")]
    [InlineData("Device/frag__beep")]
    [InlineData("Boss/rocketheli__solid")]
    public void Ringing_ears_hear_what_warns(string warning)
    {
        var clear = Beep();
        // Without this, two silent beeps would be equal and pass.
        Assert.True(clear > 0.001f);
        SoundListener.HoldFilter(this, 500f);
        Assert.Equal(clear, Beep(), clear * 0.05f);

        float Beep()
        {
            using var heard = Mixer.Record();
            AudioPlayer.Cue3D(warning, Sfx.Beep, new Vector3(0f, 0f, 3f), 0.8f, 1.7f, 40f);
            Loop.StepFor(1f);
            return Loudness(heard.Side(0));
        }
    }

    /// <summary>The fight stops where it was when the last one fell, and the report may be read for long.</summary>
    [Fact]
    public void Nothing_warns_any_more_once_the_run_is_lost()
    {
        TrickYard.Enter();
        var player = PlayerCombat.Local!;
        // Records only clips with these names, so that shots, steps and music can't spoil the
        // silence asked for at the end.
        using var warnings = Mixer.Record(static clip => clip.Name.StartsWith("Device/") || clip.Name.StartsWith("UI/grenade__warn") || clip.Name.StartsWith("Body/heart__beat"));
        var drone = TrickYard.Meet(EnemyRole.Hornet, 8f, walks: true);
        Assert.True(TrickYard.Until(() => drone.Object.Get<DroneFlight>()!.Phase == DronePhase.Lock, 10f));
        // Three warnings are brought about: a drone that has locked on, a charge a metre from the
        // player with 0.7 s to go, and his heart once he falls. Hearing them here gives the later
        // silence a meaning.
        SapperCharge.Plant(drone, player.Transform.Position + Vector3.UnitX, 0f, 1f);
        PlantedBomb.All[0].BeginFuse(0.7f);
        Loop.StepFor(0.3f);
        Assert.True(Loudness(warnings.Side(0)) > 0.001f);

        // The hold on his invulnerability has to go first, or the damage would do nothing.
        player.health!.Invulnerable.Release(player);
        player.health.canBeDowned = true;
        for (var falls = 0; falls < 2; falls++)
        {
            // Revived and without armor, he falls to each blow. The check after the loop makes
            // sure that the second one left him critical.
            player.health.Revive(1f);
            player.health.LoseArmor();
            player.health.ApplyDamage(new DamageInfo { amount = 1_000f, attackerTeam = Team.Enemies });
        }

        Assert.True(player.Object.Get<Downable>()!.IsCritical);
        GameSession.I!.ServerEndRun();
        // His heart may beat a few times in the last film.
        Loop.StepFor(6f);
        // Marks how much is recorded by now, so only the two seconds after it have to be silent,
        // and these to the last sample.
        var before = warnings.Side(0).Length;
        Loop.StepFor(2f);
        Assert.Equal(0f, Loudness(warnings.Side(0)[before..]));
        Assert.Empty(Errors);
    }

    /// <summary>A guest hears of the won wave before he hears who was its last.</summary>
    [Fact]
    public void A_boss_who_was_the_last_of_his_wave_ends_it_with_one_sting_for_both_players()
    {
        using var partner = Coop.Match("Zirodidez");
        foreach (var player in GameSession.I!.players) player.health!.Invulnerable.Hold(this);
        WaveDirector.I!.StartWave(50, new WaveDef { modifier = WaveModifier.Boss, pushes = [new PushDef { groups = [new GroupDef(EnemyRole.SniperAce, 1, SpawnTactic.Assault)] }] });
        // Waits until the partner's copy knows the boss too, for 30 s at most. Both start to
        // listen only then, so that both recordings are equally long.
        for (var left = 60; left > 0 && partner.Get(static () => BossMove.All.Count) == 0; left--) Partner.Play(0.5f);
        Listen();
        partner.Do(Listen);
        BossMove.All[0].Enemy.Health!.Kill(default);
        Partner.Play(3f);
        // Two stings one after the other have twice the energy, which makes 1.41 times the
        // loudness. If only one player heard it twice, the ratio would be 1.41 or 0.71, both out
        // of range.
        Assert.InRange(partner.Get(Heard) / Heard(), 0.8f, 1.2f);

        static void Listen() => _stings = Mixer.Record(static clip => clip.Name.StartsWith("UI/stinger__waveend", StringComparison.Ordinal));
        static float Heard() => Loudness(_stings!.Side(0));
    }

    [Fact]
    public void Sounds_of_the_menu_are_heard_while_the_match_stands_still()
    {
        SoundListener.Paused.Hold(this);
        using var recording = Mixer.Record();
        AudioPlayer.Play3D(Sfx.Explosion, new Vector3(0f, 0f, 2f));
        Loop.StepFor(0.2f);
        // Exactly 0: the explosion isn't just quieter in a pause. The click after it goes into the
        // same recording.
        Assert.Equal(0f, Loudness(recording.Side(0)));
        AudioPlayer.Play2D(Sfx.UiConfirm, 1f, 1.2f);
        Loop.StepFor(0.2f);
        Assert.True(Loudness(recording.Side(0)) > 0.01f);
    }

    [Fact]
    public void The_report_turns_the_fight_down_but_not_its_own_sounds()
    {
        AudioFocusPause.Boot();
        AudioPlayer.Play2D(Sfx.UiClick);
        AudioFocusPause.ReportUp = true;
        Loop.StepFor(0.6f);
        // The report turns the fight down over some time, so it gets 0.6 s. Losing the focus
        // silences all within one step of 0.02 s, and coming back with the report closed restores
        // it just as fast.
        Assert.Equal(0.316f, SoundListener.Loudness, 0.001f);
        Assert.Equal(1f, AudioFocusPause.ExemptGain);
        Loop.Focus(false);
        Loop.Step(0.02f);
        Assert.Equal(0f, SoundListener.Loudness);
        Loop.Focus(true);
        AudioFocusPause.ReportUp = false;
        Loop.Step(0.02f);
        Assert.Equal(1f, SoundListener.Loudness);
    }

    /// <summary>The menu is there before its music is.</summary>
    [Fact]
    public void Music_begins_softly_however_long_it_takes_to_record()
    {
        using var recorded = new ManualResetEventSlim();
        Assets.Define("Music/Slow", () => new SoundClip("Slow", Mixer.Rate, 20f, () =>
        {
            // Holds the recording up until the test lets it go. The samples have to be made on
            // another thread, or this would stop the loop for good.
            recorded.Wait();
            // An even 0.5 has no waves, so the loudest sample tells directly how far the music has
            // been turned up.
            return [[.. Enumerable.Repeat(0.5f, 20 * Mixer.Rate)]];
        }));
        var ears = new Ears();
        Mixer.Output = ears;
        try
        {
            MenuMusic.Play("Music/Slow", 0.5f, report: false);
            Loop.StepFor(4f);
            Assert.Equal(0f, ears.Loudest);
            recorded.Set();
            // The samples come from a thread that runs in real time, so the test sleeps a little
            // between steps, and looks up to 5000 times for the first sound.
            for (var i = 0; i < 5_000 && ears.Loudest == 0f; i++)
            {
                Thread.Sleep(1);
                Loop.Step(0.01f);
            }

            // The fade has to begin with the first sample and not with Play. Had it run on during
            // the four silent seconds, the music would start near its full level, which is 0.5 of
            // the clip times 0.5 asked for, times the setting.
            Assert.InRange(ears.Loudest, 0.00001f, 0.01f);
            Loop.StepFor(3f);
            Assert.Equal(0.25f * GameSettings.MusicVolume, ears.Loudest, 0.01f);
        }
        finally
        {
            // Also after a failed check, so that no thread is left waiting. Setting it twice does
            // no harm.
            recorded.Set();
            Mixer.Output = null;
        }
    }

    /// <summary>The making of a map holds every sound up for a while: what still played would break off, and come back.</summary>
    [Fact]
    public void Music_has_gone_before_a_map_is_made_and_returns_when_none_is()
    {
        Assets.Define("Music/Even", static () => new SoundClip("Even", Mixer.Rate, [.. Enumerable.Repeat(0.5f, Mixer.Rate)]));
        using var heard = Mixer.Record();
        MenuMusic.Play("Music/Even", 0.5f, report: false);
        Assert.Equal(0.25f, HearAfter(3f), 0.01f);
        // A map begins to load, and within 0.3 s the music is gone entirely. Cancel means that
        // none is made, so it comes back to 0.5 times 0.5.
        LoadingScreen.Begin(MapCatalog.ForScene("Zirodidez"));
        Assert.Equal(0f, HearAfter(0.3f));
        LoadingScreen.Cancel();
        Assert.Equal(0.25f, HearAfter(3f), 0.01f);

        float HearAfter(float seconds)
        {
            Loop.StepFor(seconds);
            // Only the last hundredth of a second, so the fade before it isn't mixed in.
            return Loudness(heard.Side(0)[^(Mixer.Rate / 100)..]);
        }
    }

    /// <summary>It comes over the edge of the map, which may be near.</summary>
    [Fact]
    public void A_helicopter_that_appears_is_not_loud_at_once()
    {
        using var rotors = Mixer.Record();
        Airframe.Create(AircraftArt.Gunship, null)!.Transform.Position = new Vector3(0f, 30f, 60f);
        Loop.StepFor(2f);
        var heard = rotors.Side(0);
        // The recording was open before the helicopter was made, so it starts with its first
        // sample. That first tenth of a second is held against all that follows the first second.
        Assert.True(Loudness(heard[..(Mixer.Rate / 10)]) < 0.15f * Loudness(heard[Mixer.Rate..]));
    }

    [Fact]
    public void A_shout_comes_from_where_he_is_by_now_and_breaks_off_when_he_dies()
    {
        var man = new SceneObject("Man") { Transform = { Position = new Vector3(5f, 0f, 0f) } };
        var health = man.Add<Health>();
        Shout();
        man.Transform.Position = new Vector3(-5f, 0f, 0f);
        Loop.StepFor(0.1f);
        // The shout keeps its 1.6 m above the man's feet and has moved with him from the right
        // side to the left.
        Assert.Equal(new Vector3(-5f, 1.6f, 0f), Scenes.FindAll<SoundSource>().Single(static source => source.Playing).Transform.Position);
        health.Kill(default);
        Loop.StepFor(0.1f);
        Assert.Equal(0, Mixer.Playing);
        // His last cry is heard to its end.
        Shout();
        Loop.StepFor(0.1f);
        Assert.Equal(1, Mixer.Playing);

        void Shout() => AudioPlayer.Play3D(SoundBank.Named("Voice/effort__shout"), man.Transform.Position + Vector3.UnitY * 1.6f, by: man.Transform);
    }

    /// <summary>Phones hold what is too far away to be heard.</summary>
    [Fact]
    public void The_sound_of_a_place_goes_on_when_somebody_comes_back()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        // It reaches 15 m, so 50 m is out of hearing.
        var fire = new SceneObject("Fire").Add<AmbientLoop>(static fire => (fire.key, fire.far, fire.Effort) = ("Ambience/fire__crackle", 15f, 1f));
        Loop.StepFor(1f);
        var source = fire.Object.Get<SoundSource>()!;
        var heard = source.Time;
        fire.Transform.Position = new Vector3(50f, 0f, 0f);
        Loop.StepFor(1f);
        fire.Transform.Position = Vector3.Zero;
        Loop.StepFor(0.1f);
        // Had the fire started anew, its time would be about 0.1 and below the range. Had it run
        // on unheard, it would be more than a second further.
        Assert.InRange(source.Time, heard, heard + 0.3f);
    }

    /// <summary>The bolt is worked a moment after the shot, but not by somebody who has taken another gun.</summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void A_bolt_rifle_is_heard_twice(bool switches, int bolts)
    {
        var player = new SceneObject("Player").Add<PlayerCombat>();
        var rifle = new WeaponInstance(new WeaponData("Farwatch") { weaponClass = WeaponClass.Marksman, rpm = 45f });
        var layers = new FeelV4Punch.Owner();
        layers.OnShot(player, rifle, null, 1f, 1f, 0f);
        Assert.Equal(1, Mixer.Playing);
        // At 0.36 s the shot is over and the bolt isn't due. It comes with the Tick at 0.40 s,
        // unless that one is given another weapon than the one fired.
        Loop.StepFor(0.36f);
        layers.Tick(player, rifle);
        Assert.Equal(0, Mixer.Playing);
        Loop.StepFor(0.04f);
        layers.Tick(player, switches ? new WeaponInstance(_rifle) : rifle);
        Assert.Equal(bolts, Mixer.Playing);
    }

    /// <summary>Somebody fires without end, also while the match stands still.</summary>
    private static void Roar(float hertz)
    {
        // One second of a sine wave, repeated. Whole numbers of hertz end on a whole wave, so
        // there is no click where it starts again.
        var guns = new SceneObject("Guns").Add<SoundSource>();
        (guns.Clip, guns.Loop, guns.IgnorePause) = (new SoundClip("Roar", Mixer.Rate, [.. Enumerable.Range(0, Mixer.Rate).Select(i => 0.3f * MathF.Sin(i * hertz * MathF.Tau / Mixer.Rate))]), true, true);
        guns.Play();
    }

    /// <summary>
    /// IsSpeech is what makes the fight step back. The source is returned so that a test can follow
    /// its time or let it repeat.
    /// </summary>
    private static SoundSource Speak(float volume)
    {
        var mouth = new SceneObject("Mouth").Add<SoundSource>();
        (mouth.Clip, mouth.Volume, mouth.IsSpeech) = (SoundBank.Named("Voice/radio__line"), volume, true);
        mouth.Play();
        return mouth;
    }

    private (float Loudness, float Left, float Right, float Highs, float Tail) Hear(Vector3 place)
    {
        using var recording = Mixer.Record();
        AudioPlayer.Play3D(SoundBank.Gun(_rifle), place, 1f, 1f, 90f);
        Loop.StepFor(2.5f);
        var (left, right) = (recording.Side(0), recording.Side(1));
        var loud = left.Zip(right, (a, b) => a + b).ToArray();
        var half = Mixer.Rate / 2;
        // Highs compares the steps from sample to sample with the samples themselves, and this
        // share grows with the pitch. Tail compares all that comes after the first half second
        // with that half second.
        return (Loudness(loud), Loudness(left), Loudness(right),
            Loudness([.. loud.Zip(loud.Skip(1), (a, b) => b - a)]) / Loudness(loud),
            Loudness(loud[half..]) / Loudness(loud[..half]));
    }

    /// <summary>
    /// Goes through all samples: none may be NaN or infinite, and the loudest has to be between
    /// 0.1, which can be heard, and 1, which is full scale.
    /// </summary>
    private static void AssertSounds(SoundClip clip)
    {
        var loudest = 0f;
        foreach (var sample in clip.Samples)
        {
            Assert.True(float.IsFinite(sample), clip.Name);
            loudest = Math.Max(loudest, Math.Abs(sample));
        }

        Assert.InRange(loudest, 0.1f, 1f);
    }

    /// <summary>
    /// Root of the mean square: a sine wave that reaches 0.3 gives about 0.21. An empty stretch
    /// gives NaN.
    /// </summary>
    private static float Loudness(float[] samples) => MathF.Sqrt(samples.Sum(sample => sample * sample) / samples.Length);

    /// <summary>Takes a hundredth of a second with each frame.</summary>
    private sealed class Ears : ISoundOutput
    {
        /// <summary>Of what was played last.</summary>
        public float Loudest { get; private set; }

        public int CountWanted() => Mixer.Rate / 100;

        public void Push(ReadOnlySpan<float> samples)
        {
            Loudest = 0f;
            foreach (var sample in samples) Loudest = Math.Max(Loudest, Math.Abs(sample));
        }
    }
}
