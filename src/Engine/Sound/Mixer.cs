namespace Quellor.Engine;

/// <summary>
/// Mixes all voices once a frame, shortly before it is drawn. With speakers it keeps them a little ahead; without, sounds pass silently
/// at the pace of the clock, and are mixed only while somebody records.
/// </summary>
public static class Mixer
{
    /// <summary>Samples a second, on each side.</summary>
    public const int Rate = 48_000;

    private const int MostVoices = 160;
    private const int BlockFrames = 1_024;

    /// <summary>Metres a second. A faster one hasn't flown: the picture has cut to another place.</summary>
    private const float FastestEar = 150f;

    private static readonly Voice[] Voices = [.. Enumerable.Range(0, MostVoices).Select(_ => new Voice())];
    private static readonly MixBuffer Buffer = new(BlockFrames);
    private static readonly MixBuffer Speech = new(BlockFrames);

    /// <summary>What one voice adds, while somebody records a part of all that sounds.</summary>
    private static readonly MixBuffer Alone = new(BlockFrames);

    private static readonly float[] Interleaved = new float[BlockFrames * 2];
    private static readonly List<SoundRecording> Recordings = [];

    /// <summary>The loudest of each twentieth of a second, for as long as an echo of it may last.</summary>
    private static readonly float[] Loudest = new float[10];

    private static Filter _muffleLeft, _muffleRight;
    private static Limiter _limiter;
    private static SpeechRoom _room;
    private static Vector3 _earWas;
    private static double _due;
    private static long _mixed;

    /// <summary>What is made only as it is heard, such as somebody's voice. It is muffled, paused and slowed down by nobody.</summary>
    public static List<ISoundStream> Streams { get; } = [];

    /// <summary>How loud the speakers have been within the last half second.</summary>
    public static float Lately => Loudest.Max();

    /// <summary>Where the mix goes; null while there are no speakers.</summary>
    public static ISoundOutput? Output { get; set; }

    /// <summary>Sounds that play right now.</summary>
    public static int Playing
    {
        get
        {
            var count = 0;
            foreach (var voice in Voices)
                if (!voice.Free) count++;
            return count;
        }
    }

    /// <summary>Keeps everything that is heard from now on, also without speakers, until the recording is disposed of.</summary>
    public static SoundRecording Record()
    {
        var recording = new SoundRecording();
        Recordings.Add(recording);
        return recording;
    }

    /// <summary>Keeps only what some clips add to the mix, before anything works on it as a whole.</summary>
    public static SoundRecording Record(Predicate<SoundClip> only)
    {
        var recording = new SoundRecording(only, BlockFrames);
        Recordings.Add(recording);
        return recording;
    }

    internal static void Stop(SoundRecording recording) => Recordings.Remove(recording);

    internal static Voice Start(SoundSource source, SoundClip clip, float volume, float delay)
    {
        var voice = Voices[0];
        foreach (var candidate in Voices)
        {
            if (candidate.Free)
            {
                voice = candidate;
                break;
            }

            // The least important one goes, and of equals the one that has sounded longest.
            if (candidate.Priority > voice.Priority || candidate.Priority == voice.Priority && candidate.Time > voice.Time) voice = candidate;
        }

        voice.End();
        voice.Start(source, clip, volume, source.IsSpeech ? Math.Max(delay, SpeechRoom.Breath) : delay);
        return voice;
    }

    internal static void Silence(SoundSource source)
    {
        foreach (var voice in Voices)
            if (voice.Source == source) voice.Release();
    }

    /// <summary>Once a frame, after everything that moves sources or sets their volume.</summary>
    internal static void Run()
    {
        var delta = Clock.UnscaledDelta;
        var ear = FindEar(delta);
        var frames = Output?.CountWanted() ?? -1;
        var speaks = frames >= 0;
        if (!speaks) frames = CountPassed(delta);
        if (!speaks && Recordings.Count == 0)
        {
            foreach (var voice in Voices)
                if (!voice.Free) voice.Advance(frames);
            // They go on all the same, unheard.
            for (; frames > 0 && Streams.Count > 0; frames -= BlockFrames) AddStreams(Math.Min(frames, BlockFrames));
            return;
        }

        // Speakers take nothing in some frames. Who flies past is followed all the same, as his pitch goes by how fast he is.
        if (frames == 0)
            foreach (var voice in Voices) voice.Source?.Hear(ear, delta);
        for (; frames > 0; frames -= BlockFrames) Mix(Math.Min(frames, BlockFrames), ear, delta, speaks);
    }

    private static void Mix(int frames, in Ear ear, float delta, bool speaks)
    {
        Buffer.Clear(frames);
        var left = Buffer.Left.AsSpan(0, frames);
        var right = Buffer.Right.AsSpan(0, frames);
        AddVoices(Buffer, frames, ear, delta, speaks, clear: false);
        AddSpeech(frames, ear, delta, speaks);
        if (SoundListener.Cutoff < SoundListener.OpenCutoff)
        {
            _muffleLeft.LowPass(left, SoundListener.Cutoff, Rate);
            _muffleRight.LowPass(right, SoundListener.Cutoff, Rate);
        }

        AddClear(frames, ear, delta, speaks);
        AddStreams(frames);
        _limiter.Hold(left, right);
        var mixed = Interleaved.AsSpan(0, frames * 2);
        for (var i = 0; i < frames; i++) (mixed[i * 2], mixed[i * 2 + 1]) = (left[i], right[i]);
        NoteLoudness(mixed);
        foreach (var recording in Recordings) recording.Add(mixed);
        if (speaks) Output!.Push(mixed);
    }

    private static void AddVoices(MixBuffer to, int frames, in Ear ear, float delta, bool speaks, bool clear)
    {
        foreach (var voice in Voices)
            if (voice is { Free: false, IsSpeech: false } && voice.IgnoresFilter == clear) Add(voice, to, frames, ear, delta, speaks);
    }

    /// <summary>What is never muffled is heard beside speech, too, but doesn't cover it.</summary>
    private static void AddClear(int frames, in Ear ear, float delta, bool speaks)
    {
        if (_room.AtRest)
        {
            AddVoices(Buffer, frames, ear, delta, speaks, clear: true);
            return;
        }

        Speech.Clear(frames);
        AddVoices(Speech, frames, ear, delta, speaks, clear: true);
        var (from, until) = _room.Signals;
        MixBuffer.Add(Speech.Left.AsSpan(0, frames), Buffer.Left.AsSpan(0, frames), from, until);
        MixBuffer.Add(Speech.Right.AsSpan(0, frames), Buffer.Right.AsSpan(0, frames), from, until);
    }

    private static void AddSpeech(int frames, in Ear ear, float delta, bool speaks)
    {
        Speech.Clear(frames);
        var (spoken, heard) = (false, false);
        foreach (var voice in Voices)
        {
            if (voice is not { Free: false, IsSpeech: true }) continue;
            Add(voice, Speech, frames, ear, delta, speaks);
            spoken = true;
            heard |= voice.IsHeard;
        }

        if (spoken || !_room.AtRest) _room.Add(Speech, heard, Buffer.Left.AsSpan(0, frames), Buffer.Right.AsSpan(0, frames), Rate);
    }

    private static void Add(Voice voice, MixBuffer to, int frames, in Ear ear, float delta, bool speaks)
    {
        if (!Recordings.Exists(static recording => recording.IsPart))
        {
            voice.Mix(to, frames, ear, delta, waitForClip: !speaks);
            return;
        }

        Alone.Clear(frames);
        voice.Mix(Alone, frames, ear, delta, waitForClip: !speaks);
        Alone.AddTo(to, frames);
        foreach (var recording in Recordings) recording.Take(voice.Clip, Alone, frames);
    }

    private static void AddStreams(int frames)
    {
        foreach (var stream in Streams) stream.Add(Buffer.Left.AsSpan(0, frames), Buffer.Right.AsSpan(0, frames), SoundListener.Volume);
    }

    private static void NoteLoudness(ReadOnlySpan<float> mixed)
    {
        const int Part = Rate / 20;
        var (before, now) = (_mixed / Part, (_mixed += mixed.Length / 2) / Part);
        for (var part = before + 1; part <= now; part++) Loudest[part % Loudest.Length] = 0f;
        ref var loudest = ref Loudest[now % Loudest.Length];
        loudest = Math.Max(loudest, VoiceSender.LoudnessOf(mixed));
    }

    /// <summary>Samples that the clock has moved on by; what is left over counts next time.</summary>
    private static int CountPassed(float delta)
    {
        _due = Math.Min(_due + delta * (double)Rate, Rate);
        var frames = (int)_due;
        _due -= frames;
        return frames;
    }

    private static Ear FindEar(float delta)
    {
        if (SoundListener.Ear is not { } ear) return default;
        var place = ear.Position;
        var velocity = delta > 0f ? (place - _earWas) / delta : Vector3.Zero;
        if (velocity.Length() > FastestEar) velocity = Vector3.Zero;
        _earWas = place;
        return new Ear(true, place, ear.Right, ear.Forward, velocity);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void JoinFrame() => Loop.On(FramePhase.BeforeDraw, "Sound", Run, 1_000);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        foreach (var voice in Voices) voice.End();
        Recordings.Clear();
        Streams.Clear();
        Array.Clear(Loudest);
        (_muffleLeft, _muffleRight, _limiter, _room) = (default, default, default, default);
        (_earWas, _due, _mixed) = (default, 0, 0);
    }
}
