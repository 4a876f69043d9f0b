namespace Quellor;

/// <summary>How a pack of maps comes to a phone.</summary>
public enum PackDelivery { Base, AfterInstall, OnRequest }

/// <summary>Maps that are delivered together.</summary>
public sealed class MapPack
{
    /// <summary>As the store knows it.</summary>
    public string pack = "";

    public PackDelivery delivery;

    /// <summary>Ids of the maps in it.</summary>
    public string[] maps = [];

    /// <summary>Holds what all maps share, so that none works without it.</summary>
    public bool carriesShared;
}

/// <summary>What a store says of a pack.</summary>
/// <param name="Status">The store's own number, see <see cref="MapPackDelivery.Map"/>.</param>
/// <param name="Raw">Status and last error in the store's words.</param>
/// <param name="Size">Bytes; 0 when it doesn't know.</param>
public readonly record struct PackReport(string Pack, int Status, string Raw = "", long Size = 0, long Done = 0);

/// <summary>Where packs come from. It may answer on any thread.</summary>
public interface IMapPackStore
{
    void AskStates(string[] packs, Action<PackReport[]> answer);

    /// <param name="changed">Called whenever something is new, until it is there.</param>
    void Download(string pack, Action<PackReport> changed);

    /// <summary>Asks the player whether mobile data may be used.</summary>
    void AskForMobileData(Action<bool> answer);

    /// <summary>Where the files of a complete pack lie, or null.</summary>
    string? FolderOf(string pack);

    /// <summary>Makes a file of a pack ready for use; false when it is missing or damaged.</summary>
    bool Open(string path);
}

/// <summary>On a desktop all maps come with the game: every pack is complete from the start.</summary>
public sealed class LocalMapPacks : IMapPackStore
{
    private const int Completed = 4;

    public void AskStates(string[] packs, Action<PackReport[]> answer) => answer(Array.ConvertAll(packs, static pack => new PackReport(pack, Completed)));

    public void Download(string pack, Action<PackReport> changed) => changed(new PackReport(pack, Completed));

    public void AskForMobileData(Action<bool> answer) => answer(false);

    public string? FolderOf(string pack) => "";

    public bool Open(string path) => true;
}
