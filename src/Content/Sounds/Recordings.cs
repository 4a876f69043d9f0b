namespace Quellor.Content;

/// <summary>Collects what is recorded. Each take is made when it is first heard, and no two takes of a key are quite alike.</summary>
internal sealed class Recordings
{
    public List<SoundLibrary.ClipSet> Sets { get; } = [];

    /// <param name="takes">How many there are to choose from; what is heard often needs more.</param>
    /// <param name="peak">Height of the loudest sample: how loud it is against everything else.</param>
    public void Add(string key, int takes, float seconds, float peak, Action<Tape> record)
    {
        var clips = new SoundClip[takes];
        for (var take = 0; take < takes; take++)
            clips[take] = Take($"{key}__{take + 1:00}", seconds, (int)StableHash.Of(key) + take * 7919, peak, record);
        Sets.Add(new SoundLibrary.ClipSet(key, clips));
    }

    /// <summary>One take by each of these recipes.</summary>
    public void AddEach(string key, float seconds, float peak, Action<Tape>[] recipes)
    {
        var clips = new SoundClip[recipes.Length];
        for (var i = 0; i < clips.Length; i++) clips[i] = Take($"{key}__{i + 1:00}", seconds, (int)StableHash.Of(key) + i * 7919, peak, recipes[i]);
        Sets.Add(new SoundLibrary.ClipSet(key, clips));
    }

    public void Add(SoundLibrary.ClipSet set) => Sets.Add(set);

    /// <summary>A sound without beginning or end. A steady beat has to fit into its seconds a whole number of times, or it stumbles at the seam.</summary>
    public void AddLoop(string key, float seconds, float peak, Action<Tape> record) => Sets.Add(new SoundLibrary.ClipSet(key, Looped($"{key}__01", seconds, peak, record)));

    /// <summary>Half a second more is recorded than is kept; it hides the seam.</summary>
    public static SoundClip Looped(string name, float seconds, float peak, Action<Tape> record) => new(name, Mixer.Rate, seconds, () =>
    {
        var tape = new Tape(seconds + 0.5f, (int)StableHash.Of(name));
        record(tape);
        tape = tape.Loop(0.5f);
        Synth.Normalize(tape.Samples, peak);
        return [tape.Samples];
    });

    private static SoundClip Take(string name, float seconds, int seed, float peak, Action<Tape> record) => new(name, Mixer.Rate, seconds, () =>
    {
        var tape = new Tape(seconds, seed);
        record(tape);
        return [tape.Master(peak)];
    });
}
