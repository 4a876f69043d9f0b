namespace Quellor;

/// <summary>A run as it waits for its player.</summary>
public sealed class RunSaveFile
{
    /// <summary>The format it was read from.</summary>
    public int saveVersion = RunSaveFormat.Version;

    public string gameVersion = "";

    /// <summary>Counts the saves of this run.</summary>
    public uint seq;

    /// <summary>Names the run from its first wave to its end; never 0.</summary>
    public ulong runId;

    public string mapId = "";
    public int wavesCleared;

    /// <summary>0 alone, 1 with a partner.</summary>
    public byte mode;

    public long savedAtUtcTicks;

    /// <summary>Seconds played.</summary>
    public float elapsed;

    public int resumesLeft;
    public float paceBias;
    public int companionKills, companionHeadshots, companionDowns, companionRevives;
    public int teamKills, teamHeadshots;

    /// <summary>The host, then the partner.</summary>
    public List<RunSavePlayer> players = new(RunSaveFormat.MaxPlayers);

    public List<RunSaveSection> sections = [];

    public bool IsCoop => mode == 1;

    public RunSavePlayer? Player(int slot) => slot >= 0 && slot < players.Count && players[slot] is { present: true } player ? player : null;

    public string? Section(string key) => sections.Find(section => section.key == key)?.data;

    /// <summary>Replaces what stood under this key.</summary>
    public void SetSection(string key, string? data)
    {
        sections.RemoveAll(section => section.key == key);
        if (data is not null) sections.Add(new RunSaveSection { key = key, data = data });
    }
}

/// <summary>What a feature of its own keeps with a run.</summary>
public sealed class RunSaveSection
{
    public string key = "";
    public string data = "";
}
