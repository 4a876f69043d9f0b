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
        {
            var seed = (int)StableHash.Of(key) + take * 7919;
            clips[take] = new SoundClip($"{key}__{take + 1:00}", Mixer.Rate, seconds, () =>
            {
                var tape = new Tape(seconds, seed);
                record(tape);
                return [tape.Master(peak)];
            });
        }

        Sets.Add(new SoundLibrary.ClipSet(key, clips));
    }
}
