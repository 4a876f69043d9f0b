namespace Quellor;

/// <summary>The pictures of the checkpoint cards. Each may be missing.</summary>
public static class CheckpointArt
{
    public const string Folder = "Checkpoints/";

    /// <param name="card">A checkpoint, or 100 for the waves beyond.</param>
    public static string Name(string mapId, int card, bool locked) =>
        card == NightmareRules.FinalWave ? $"{mapId.ToLowerInvariant()}_nightmare_{(locked ? "locked" : "unlocked")}" : CheckpointRules.ArtName(mapId, card, locked);

    public static Texture? Load(string mapId, int card, bool locked) => Assets.Load<Texture>(Folder + Name(mapId, card, locked));
}
