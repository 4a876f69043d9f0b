namespace Quellor.Content;

/// <summary>Puts what was recorded by <c>./voices</c> among the sounds of the game.</summary>
internal static class RecordedLines
{
    internal static string Folder => Path.Combine(AppContext.BaseDirectory, "assets", "Voices");

    public static void Record(Recordings recordings, IEnumerable<SpokenLine> said)
    {
        foreach (var lines in said.GroupBy(line => line.Key))
            recordings.Add(new SoundLibrary.ClipSet(lines.Key, [.. lines.Select(line => line.Who == Speaker.Command || lines.Key.StartsWith("Cinematic/", StringComparison.Ordinal) ? OverRadio(Open(line)) : Open(line))]));
    }

    /// <summary>What the file holds; it is unpacked when first heard. A line that nobody has recorded yet, or whose file is damaged, passes silently.</summary>
    private static SoundClip Open(SpokenLine line)
    {
        var name = $"{line.Key}__{line.Take:00}";
        try
        {
            return OpusFile.Open(name, File.ReadAllBytes(PathOf(line)));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or InvalidDataException or ArgumentException)
        {
            Log.Warn($"[Voices] There is no recording of \"{line.Words}\" ({line.File}).");
            return new SoundClip(name, Mixer.Rate, new float[Mixer.Rate]);
        }
    }

    internal static string PathOf(SpokenLine line) => Path.Combine(Folder, line.File);

    /// <summary>A set opens, somebody speaks through a small loudspeaker, the set closes.</summary>
    private static SoundClip OverRadio(SoundClip spoken) => new(spoken.Name, Mixer.Rate, spoken.Length + 0.45f, () =>
    {
        var end = 0.14f + spoken.Length;
        var tape = new Tape(spoken.Length + 0.45f, (int)StableHash.Of(spoken.Name)).Lay(spoken, 0.14f);
        tape.High(420f).High(380f).Low(3_000f).Drive(2.5f);
        tape.Hiss(0f, 0.25f, 0.004f, 0.03f, 800f, 3_500f)
            .Hiss(0.03f, 0.06f, 0.05f, end * 0.7f, 600f, 3_200f)
            .Hiss(end + 0.06f, 0.3f, 0.01f, 0.025f, 900f, 3_800f);
        return [tape.Master(0.5f)];
    });
}
