/*
 * Plays sources through the mixer and checks the recorded samples, their loudness and brightness,
 * or how far a source's time has come. The constructor sets up the listener that the tests share,
 * Source makes a source with one second of noise, and Hear measures one at a given place. Sound
 * advances as Loop is stepped, so a recording has to be opened before the steps it should hold.
 * Tests of real output go through Speakers, either with an SDL driver chosen by a hint beforehand
 * or with Headphones, which play only when told to.
 */
namespace Quellor.Engine.Tests;

/// <summary>What the ear gets, measured from recordings.</summary>
public sealed class SoundTests : EngineTest
{
    private static readonly SoundClip Hiss = Noise("Hiss", 1f);

    public SoundTests() => new SceneObject("Ear").Add<SoundListener>();

    [Fact]
    public void Distance_makes_a_sound_quiet_and_dull_and_its_side_stays()
    {
        var near = Hear(new Vector3(5f, 0f, 0f));
        var far = Hear(new Vector3(40f, 0f, 0f));
        var farther = Hear(new Vector3(-120f, 0f, 0f));
        // Compares ranges and not exact values, so that the falloff may be tuned: eight times the
        // distance must cost 6 to 16 times the loudness.
        Assert.InRange(near.Loudness / far.Loudness, 6f, 16f);
        Assert.InRange(far.Loudness / farther.Loudness, 2f, 8f);
        Assert.True(near.Brightness > far.Brightness * 1.3f && far.Brightness > farther.Brightness * 1.3f, $"{near} {far} {farther}");
        Assert.True(near.Right > near.Left * 3f && farther.Left > farther.Right * 3f, $"{near} {farther}");
    }

    [Fact]
    public void A_pause_holds_a_sound_and_everything_that_does_not_ignore_it()
    {
        var (held, exempt) = (Source(), Source());
        exempt.IgnorePause = true;
        held.Play();
        exempt.Play();
        Loop.StepFor(0.3f);
        SoundListener.Paused.Hold(this);
        // The clip lasts 1 s. The exempt source reaches 0.3 + 0.8 = 1.1 s and ends, while the held
        // one stays at 0.3 s.
        Loop.StepFor(0.8f);
        Assert.Equal(0.3f, held.Time, 0.02f);
        // A source held by the listener still counts as playing; after its own Pause, further
        // down, it does not.
        Assert.True(held.Playing);
        Assert.False(exempt.Playing);
        SoundListener.Paused.Release(this);
        held.Pause();
        Loop.StepFor(0.2f);
        Assert.False(held.Playing);
        held.Resume();
        Loop.StepFor(0.5f);
        // The 0.2 s under its own pause add nothing: 0.3 + 0.5 = 0.8 s. Another 0.3 s then carry
        // it past the end of the clip.
        Assert.Equal(0.8f, held.Time, 0.03f);
        Loop.StepFor(0.3f);
        Assert.False(held.Playing);
    }

    /// <summary>Whoever pauses in the middle of gas hears menus and music as always.</summary>
    [Fact]
    public void What_is_heard_in_a_pause_is_not_muffled()
    {
        var music = Source();
        (music.IgnorePause, music.Loop) = (true, true);
        music.Play();
        // The filter stays held through the pause, so the brighter sound can only come from the
        // pause lifting it, and the last check finds it back at work.
        SoundListener.HoldFilter(this, 500f);
        var muffled = Listen();
        SoundListener.Paused.Hold(this);
        Assert.True(Listen() > 2f * muffled);
        SoundListener.Paused.Release(this);
        Assert.Equal(muffled, Listen(), 0.1f);

        static float Listen()
        {
            using var recording = Mixer.Record();
            Loop.StepFor(0.2f);
            return Brightness(recording.Side(0));
        }
    }

    [Fact]
    public void Sounds_end_with_their_source_and_begin_after_their_delay()
    {
        var source = Source();
        // At double pitch the clip of 1 s lasts 0.5 s, so after a delay of 0.25 s it must be heard
        // from 0.25 to 0.75 s.
        source.Pitch = 2f;
        using var recording = Mixer.Record();
        source.Play(delay: 0.25f);
        Loop.StepFor(1f);
        var samples = recording.Side(0);
        Assert.Equal(0.25f, (float)Array.FindIndex(samples, sample => sample != 0f) / Mixer.Rate, 0.005f);
        Assert.Equal(0.75f, (float)Array.FindLastIndex(samples, sample => sample != 0f) / Mixer.Rate, 0.005f);
        source.Play();
        source.PlayOneShot(Hiss);
        Loop.StepFor(0.1f);
        // The source's own clip and the one-shot count separately, and both must end with the
        // object.
        Assert.Equal(2, Mixer.Playing);
        source.Object.DestroyNow();
        Loop.StepFor(0.1f);
        Assert.Equal(0, Mixer.Playing);
    }

    [Fact]
    public void A_part_of_all_that_sounds_is_recorded_by_itself_as_loud_as_it_is_in_the_whole()
    {
        var (one, other) = (Source(), Source());
        (other.Clip, other.Volume) = (Noise("Other", 1f), 0.3f);
        // The three recordings begin together, so equal indices mean the same moment. The two
        // filters divide the clips by name without overlap, which lets their sum equal the whole.
        using var all = Mixer.Record();
        using var part = Mixer.Record(static clip => clip.Name == "Other");
        using var rest = Mixer.Record(static clip => clip.Name != "Other");
        one.Volume = 0.3f;
        one.Play();
        Loop.StepFor(0.2f);
        other.Play();
        Loop.StepFor(0.2f);
        var (whole, first, second) = (all.Side(0), part.Side(0), rest.Side(0));
        // The partial recording keeps the silence before its first sound; if it began with the
        // sound, the samples below would not line up.
        Assert.Equal(0.2f, (float)Array.FindIndex(first, static sample => sample != 0f) / Mixer.Rate, 0.005f);
        for (var i = 0; i < whole.Length; i++) Assert.Equal(whole[i], first[i] + second[i], 1e-5f);
    }

    [Fact]
    public void A_source_without_a_place_or_a_reach_silences_nobody_else()
    {
        var (lost, tiny, sound) = (Source(), Source(), Source());
        lost.SpatialBlend = tiny.SpatialBlend = 1f;
        // A position that is not a number would spread through volume and panning into the sum and
        // spoil the sound of the others.
        lost.Transform.Position = new Vector3(float.NaN);
        tiny.MinDistance = tiny.MaxDistance = 0f;
        using var recording = Mixer.Record();
        foreach (var source in new[] { lost, tiny, sound }) source.Play();
        Loop.StepFor(0.2f);
        Assert.True(recording.Side(0).All(float.IsFinite));
        // Looks at the last hundred samples, as the healthy source must still be heard at the end
        // and not just at the start.
        Assert.Contains(recording.Side(0)[^100..], sample => sample != 0f);
        Assert.Empty(Errors);
    }

    /// <summary>A tone that is looped, moved, made louder, cut off and paused must not jump from one sample to the next.</summary>
    [Fact]
    public void Nothing_clicks()
    {
        var samples = new float[4_800];
        // The loop has no seam only if the samples hold whole waves: at a rate of 48,000, say, 200
        // * 4,800 / 48,000 = 20 of them. A part of a wave left over would be a jump in the clip
        // itself.
        for (var i = 0; i < samples.Length; i++) samples[i] = 0.5f * MathF.Sin(MathF.Tau * 200f * i / Mixer.Rate);
        var source = Source();
        (source.Clip, source.Loop, source.SpatialBlend, source.Pitch) = (new SoundClip("Tone", Mixer.Rate, samples), true, 1f, 1.03f);
        using var recording = Mixer.Record();
        source.Play();
        for (var i = 0; i < 40; i++)
        {
            // Throws the source from side to side in each frame, so that panning must be smoothed
            // between frames, as must the volume that alternates below.
            source.Transform.Position = new Vector3(MathF.Sin(i), 0f, 2f);
            source.Volume = i % 2 == 0 ? 0.5f : 1f;
            // Holds the pause in frames 21 to 24, so the tone has to fade out and in again in the
            // middle of a wave.
            SoundListener.Paused.HoldWhile(this, i is > 20 and < 25);
            // Leaves five frames after the stop, in which the end of the tone is recorded too.
            if (i == 35) source.Stop();
            Loop.Step(1f / 60f);
        }

        var heard = recording.Side(0);
        // Silence would pass the check for jumps, so make sure first that something was heard.
        Assert.True(Loudness(heard) > 0.05f);
        // At a rate of 48,000 the tone's own steepest step is about 0.5 * 2π * 206 / 48,000 =
        // 0.0135, so 0.03 leaves it room and still catches a cut.
        for (var i = 1; i < heard.Length; i++) Assert.True(Math.Abs(heard[i] - heard[i - 1]) < 0.03f, $"jumps at {i}");
    }

    [Fact]
    public void A_hundred_loud_sounds_do_not_overdrive_the_speakers()
    {
        using var recording = Mixer.Record();
        // The sources share one clip and start in the same frame, so their samples add up a
        // hundredfold and do not cancel out.
        for (var i = 0; i < 100; i++) Source().Play();
        Loop.StepFor(0.5f);
        Assert.All(recording.Side(1), sample => Assert.InRange(sample, -1f, 1f));
    }

    /// <summary>Time runs on with a device, at its pace, and without one, at that of the frames.</summary>
    [Theory]
    [InlineData("dummy")]
    [InlineData("there is no such driver")]
    public void The_game_goes_on_with_and_without_a_sound_device(string driver)
    {
        SDL.SDL3.SDL_SetHint(SDL.SDL3.SDL_HINT_AUDIO_DRIVER, driver);
        using var speakers = new Speakers();
        var source = Source();
        // Silence is enough, as just the time is looked at, and 60 s keep the clip from ending
        // during the test.
        source.Clip = new SoundClip("Long", Mixer.Rate, new float[60 * Mixer.Rate]);
        source.Play();
        var start = System.Diagnostics.Stopwatch.GetTimestamp();
        // Takes at least 30 frames, then goes on until the source reaches 0.15 s; the cap of 3,000
        // ends a run in which time stands still.
        for (var i = 0; i < 30 || (source.Time < 0.15f && i < 3_000); i++)
        {
            Thread.Sleep(10);
            Loop.Step(0.01f);
        }

        // A busy machine sleeps longer than it was asked to.
        var passed = (float)System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalSeconds;
        // The source may be ahead of the clock by what is mixed in advance, for which 0.4 s are
        // allowed, but must not race on at the pace of the loop.
        Assert.InRange(source.Time, 0.15f, passed + 0.4f);
    }

    [Fact]
    public void Sounds_go_on_when_the_device_is_unplugged_and_the_next_one_takes_over()
    {
        var device = new Headphones();
        using var speakers = new Speakers(device);
        var source = Source();
        source.Clip = new SoundClip("Long", Mixer.Rate, new float[20 * Mixer.Rate]);
        source.Play();
        Listen(1f);
        Assert.InRange(source.Time, 1f, 1.1f);
        device.Plugged = false;
        // Unplugged headphones take nothing, so what is queued no longer shrinks. Within 2.1 s the
        // speakers must have given the device up.
        Listen(2.1f);
        Assert.False(speakers.IsOpen);
        var lost = source.Time;
        Listen(1f);
        // Without a device the frames drive the time, so a second of frames is a second of sound.
        Assert.Equal(lost + 1f, source.Time, 0.02f);
        device.Plugged = true;
        Listen(1.5f);
        Assert.True(speakers.IsOpen);
        var (found, heard) = (source.Time, device.Heard);
        Listen(1f);
        Assert.Equal(found + 1f, source.Time, 0.02f);
        // The device asks for exactly one second of frames here and counts those that were queued,
        // so a gap in the supply shows as a lower number; up to 500 frames may be missing.
        Assert.InRange(device.Heard - heard, Mixer.Rate - 500, Mixer.Rate);

        // However long he has played without any.
        device.Plugged = false;
        Listen(200f);
        device.Plugged = true;
        // The search must not grow rarer without limit: even after 200 s without a device, 31 s
        // have to suffice to find one.
        Listen(31f);
        Assert.True(speakers.IsOpen);

        void Listen(float seconds)
        {
            // Rounded, as a product such as 2.1 * 100 may not be whole in floats, and the loop
            // counts whole frames.
            for (var left = MathF.Round(seconds * 100f); left > 0f; left--)
            {
                // The device plays before the frame is stepped, so it can take only what earlier
                // frames have queued.
                device.Play(Mixer.Rate / 100);
                Loop.Step(0.01f);
            }
        }
    }

    /// <summary>Else nothing would be heard until the game's next start.</summary>
    [Fact]
    public void A_sound_service_that_begins_after_the_game_is_found()
    {
        // Others bring their service with the system.
        if (!OperatingSystem.IsLinux()) return;
        SDL.SDL3.SDL_SetHint(SDL.SDL3.SDL_HINT_AUDIO_DRIVER, "there is no such driver");
        using var speakers = new Speakers();
        // Lets the first search fail and some time pass, so that the later success must come from
        // looking again.
        Loop.StepFor(5f);
        Assert.False(speakers.IsOpen);
        SDL.SDL3.SDL_SetHint(SDL.SDL3.SDL_HINT_AUDIO_DRIVER, "dummy");
        // Steps of 0.1 s after 5 ms of sleep let the game's time run ahead of the clock; the 600
        // tries cover 60 s of it.
        for (var left = 600; left > 0 && !speakers.IsOpen; left--)
        {
            // Other devices may still be on their way out.
            Thread.Sleep(5);
            Loop.Step(0.1f);
        }

        Assert.True(speakers.IsOpen);
    }

    /// <summary>
    /// For the silence of one that is gone, the game would keep a sound service that has ended, and find no new one. Devices that nobody used are still told of then.
    /// </summary>
    [Fact]
    public void A_microphone_that_is_gone_is_told_from_a_silent_one()
    {
        SDL.SDL3.SDL_SetHint(SDL.SDL3.SDL_HINT_AUDIO_DRIVER, "dummy");
        using var speakers = new Speakers();
        var (plugged, heard) = (true, new float[Mixer.Rate]);
        // Once plugged is false, the lookup gives the playback devices, among which the opened
        // microphone is not found. So it seems gone although its driver runs on.
        using var microphone = new SystemMicrophone(() => plugged ? SDL.SDL3.SDL_GetAudioRecordingDevices() : SDL.SDL3.SDL_GetAudioPlaybackDevices());
        Assert.True(microphone.Open());
        Assert.True(Stays());
        plugged = false;
        Assert.False(Stays());

        bool Stays()
        {
            // Covers 125 * 0.02 = 2.5 s of game time and at least 1.25 s of real time, enough for
            // the loss to be noticed on either clock.
            for (var i = 0; i < 125; i++)
            {
                if (microphone.Read(heard) < 0) return false;
                Thread.Sleep(10);
                Loop.Step(0.02f);
            }

            return true;
        }
    }

    /// <summary>At many frames a second, speakers take a part of the mix only now and then.</summary>
    [Fact]
    public void What_flies_away_sounds_deeper_at_any_frame_rate()
    {
        var device = new Headphones();
        using var speakers = new Speakers(device);
        var source = Source();
        (source.Clip, source.SpatialBlend, source.Doppler) = (new SoundClip("Long", Mixer.Rate, new float[20 * Mixer.Rate]), 1f, 1f);
        source.Play();
        for (var frame = 1; frame <= 288; frame++)
        {
            // Moves away at 60 m/s for 288 / 144 = 2 s.
            source.Transform.Position = Vector3.UnitZ * (60f * frame / 144f);
            // Takes three frames' worth in every third frame: the pace is right on average, but
            // two frames in three see no demand.
            if (frame % 3 == 0) device.Play(Mixer.Rate * 3 / 144);
            Loop.Step(1f / 144f);
        }

        // With sound at about 340 m/s, the pitch falls to 340 / 400 = 0.85, which plays about 1.7
        // s of the clip in 2 s. An unbent sound would be past the upper bound.
        Assert.InRange(source.Time, 1.7f, 1.8f);
    }

    [Fact]
    public void A_cut_to_another_place_bends_no_sound()
    {
        var source = Source();
        (source.SpatialBlend, source.Doppler, source.Transform.Position) = (1f, 1f, Vector3.UnitZ * 100f);
        using var recording = Mixer.Record();
        source.Play();
        for (var frame = 0; frame < 50; frame++)
        {
            // Half the distance vanishes in one frame. Taken as speed, 50 m in 0.01 s would be
            // 5,000 m/s, and the source's time would leave the 0.5 s expected below.
            if (frame == 25) SoundListener.Ear!.Position = Vector3.UnitZ * 50f;
            Loop.Step(0.01f);
        }

        Assert.Equal(0.5f, source.Time, 0.002f);
    }

    private static (float Loudness, float Left, float Right, float Brightness) Hear(Vector3 place)
    {
        var source = Source();
        (source.SpatialBlend, source.MinDistance, source.Transform.Position) = (1f, 1f, place);
        using var recording = Mixer.Record();
        source.Play();
        Loop.StepFor(0.5f);
        source.Object.DestroyNow();
        // Lets the destroyed source fade out of the mixer, so that the next measurement does not
        // hear it.
        Loop.StepFor(0.1f);
        var (left, right) = (Loudness(recording.Side(0)), Loudness(recording.Side(1)));
        // Brightness is taken from the louder side, the one turned towards the source.
        return (left + right, left, right, Brightness(recording.Side(left > right ? 0 : 1)));
    }

    private static SoundSource Source()
    {
        var source = new SceneObject("Source").Add<SoundSource>();
        source.Clip = Hiss;
        return source;
    }

    private static SoundClip Noise(string name, float seconds)
    {
        // The seed is fixed, so each run, and each clip of the same length, gets the same samples;
        // clips differ by name alone.
        var noise = new WhiteNoise(1);
        var samples = new float[(int)(seconds * Mixer.Rate)];
        foreach (ref var sample in samples.AsSpan()) sample = noise.Next() * 0.5f;
        return new SoundClip(name, Mixer.Rate, samples);
    }

    /// <summary>
    /// The root of the mean square, so the sign of a sample does not matter. An empty array gives
    /// NaN, as it divides zero by zero.
    /// </summary>
    private static float Loudness(float[] samples) => MathF.Sqrt(samples.Sum(sample => sample * sample) / samples.Length);

    /// <summary>How much samples differ from their neighbours, against how loud they are: high tones change fast.</summary>
    private static float Brightness(float[] samples) =>
        Loudness([.. samples.Zip(samples.Skip(1), (a, b) => b - a)]) / Loudness(samples);

    /// <summary>Plays when it is told to.</summary>
    private sealed class Headphones : ISoundDevice
    {
        public bool Plugged { get; set; } = true;

        public int Heard { get; private set; }

        public int Queued { get; private set; }

        public void Play(int frames)
        {
            if (!Plugged) return;
            // Counts only frames that were really there, so a queue that runs dry shows up as
            // missing ones.
            Heard += Math.Min(frames, Queued);
            Queued = Math.Max(0, Queued - frames);
        }

        public bool Open() => Plugged;

        /// <summary>
        /// Samples come in pairs, left and right, while Queued counts frames: 960 samples are 480
        /// frames.
        /// </summary>
        public void Push(ReadOnlySpan<float> samples) => Queued += samples.Length / 2;

        public void Close() => Queued = 0;

        public void Dispose() { }
    }
}
