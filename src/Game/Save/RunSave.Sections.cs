/*
 * Lets other features keep their own text in a saved run, each under its key. CaptureSections asks
 * the registered providers for data while a file is being filled, and DeliverSections hands them
 * what Resumed holds. MatchStarting resets _delivers and Delivered; once DeliverSections has set
 * _delivers, a provider that registers late gets its section at once.
 */
namespace Quellor;

public static partial class RunSave
{
    private static readonly List<IRunSaveSection> Providers = [];
    private static readonly HashSet<string> Delivered = [];
    private static bool _delivers;

    /// <summary>One provider a key; a new one takes the place of the old.</summary>
    public static void Register(IRunSaveSection provider)
    {
        Providers.RemoveAll(known => known.SaveKey == provider.SaveKey);
        Providers.Add(provider);
        if (_delivers) DeliverSections();
    }

    public static void Unregister(IRunSaveSection provider) => Providers.Remove(provider);

    internal static void CaptureSections(RunSaveFile file)
    {
        foreach (var provider in Providers)
        {
            // A null, returned or left by a fault, leaves the key free, so the last loop carries
            // over the section from Resumed.
            if (Try(provider, static one => one.CaptureRunState()) is not { } data) continue;
            if (data.Length <= RunSaveFormat.MaxSectionChars) Add(file, RunSaveCodec.CleanText(provider.SaveKey), data);
            else if (Troubles.Add(provider.SaveKey)) Log.Error($"[RunSave] Section '{provider.SaveKey}' is left out: it has {data.Length} characters, and may have {RunSaveFormat.MaxSectionChars}");
        }

        // What nobody speaks for now may be wanted by the next one who goes on.
        foreach (var section in Resumed?.sections ?? []) Add(file, section.key, section.data);
    }

    /// <summary>Gives everybody what he had kept, each once a match.</summary>
    internal static void DeliverSections()
    {
        if (Resumed is not { } file) return;
        _delivers = true;
        // Runs over a copy, since a provider may register or unregister one while it restores.
        // Delivered takes the key before the call, so a restore that throws is not tried again in
        // this match.
        foreach (var provider in Providers.ToArray())
            if (file.Section(provider.SaveKey) is { } data && Delivered.Add(provider.SaveKey))
                Try(provider, one =>
                {
                    one.RestoreRunState(data);
                    return null;
                });
    }

    private static void Add(RunSaveFile file, string key, string data)
    {
        // The first to take a key keeps it, so fresh data wins over what Resumed still holds.
        if (key.Length == 0 || file.Section(key) is not null) return;
        if (file.sections.Count < RunSaveFormat.MaxSections) file.SetSection(key, data);
        else Log.Error($"[RunSave] No room for section '{key}'");
    }

    /// <summary>No feature's fault costs the player the run.</summary>
    private static string? Try(IRunSaveSection provider, Func<IRunSaveSection, string?> step)
    {
        try
        {
            return step(provider);
        }
        catch (Exception fault)
        {
            Log.Error($"[RunSave] Section '{provider.SaveKey}': {fault}");
            return null;
        }
    }
}
