using System.Security.Cryptography;
using System.Text;

namespace Quellor;

// A restore waits in a file for the next start: then it is there before anybody has read what it replaces.
public sealed partial class CloudSync
{
    private const string FolderName = "CloudSave", PendingName = "restore_pending.json";
    private const string PendingHashKey = "quellor.cloud.pendingHash", BackupKey = "quellor.cloud.replacedBackup";

    /// <summary>What is said of a restore that waits. Unless all of it is on disk, the player hasn't answered, and is asked again.</summary>
    private static readonly string[] Staged = [BackupKey, PendingHashKey, DeclinedKey, LastHashKey, AgreedProgressKey];

    public static string Folder => DataFolder.At(FolderName);

    /// <summary>A restore, or another machine's copy that was replaced, can be taken back.</summary>
    public static bool CanBringBack => Preferences.Has(BackupKey);

    public static string Sha256(string? text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text ?? "")));

    /// <returns>False when the disk refuses it; an older file of this name is still there then.</returns>
    public static bool WriteFile(string name, string text)
    {
        try
        {
            Directory.CreateDirectory(Folder);
            AtomicFile.Write(Path.Combine(Folder, name), Encoding.UTF8.GetBytes(text));
            return true;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"[CloudSync] could not write {name}: {fault.Message}");
            return false;
        }
    }

    /// <summary>Only the very text that this installation has set aside for it counts, and only once: what it says and the end of its waiting are one write.</summary>
    [LoadHook(LoadPhase.CodeLoaded, -400)]
    public static void ApplyPendingRestore()
    {
        var path = Path.Combine(Folder, PendingName);
        if (!File.Exists(path)) return;
        try
        {
            var (text, expected) = (File.ReadAllText(path), Preferences.GetString(PendingHashKey));
            var (read, snapshot, dropped) = (CloudRead.Corrupt, (CloudSnapshot?)null, 0);
            if (expected.Length > 0 && expected == Sha256(text)) read = CloudSyncRules.TryRead(text, out snapshot, out dropped);
            else Log.Warn("[CloudSync] pending restore ignored: not the file this game wrote");
            using (Preferences.Together())
            {
                if (snapshot is not null)
                {
                    // A gift may have come while the game waited for its restart. Nobody would pay it again.
                    GiftReceipts.MergeCloud(snapshot.prefs, new Dictionary<string, CloudPref> { [GiftReceipts.Key] = CloudPref.Str(Preferences.GetString(GiftReceipts.Key)) });
                    KeepNewName(snapshot);
                    ApplyToPrefs(snapshot);
                }

                Preferences.Delete(PendingHashKey);
            }

            if (snapshot is null) Log.Warn($"[CloudSync] pending restore ignored: {read}");
            else Log.Info($"[CloudSync] restored the cloud save ({CloudSyncRules.LevelText(snapshot.progress)}, {snapshot.prefs.Count} keys{(dropped > 0 ? $", {dropped} dropped" : "")})");
            // Not before it is certain: until then the file is all there is of it.
            if (Preferences.Flush(toDisk: true)) File.Delete(path);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // Somebody else holds the file. It waits for another start.
            Log.Warn($"[CloudSync] pending restore failed: {fault.Message}");
        }
    }

    /// <summary>The restart has waited until he had typed his word, and that may have been another name.</summary>
    private static void KeepNewName(CloudSnapshot next)
    {
        if (CloudSyncRules.TryRead(Preferences.GetString(BackupKey), out var replaced, out _) != CloudRead.Ok) return;
        var name = Preferences.GetString(CloudSyncRules.CallsignKey, GameSettings.DefaultCallsign);
        if (name != (replaced!.prefs.GetValueOrDefault(CloudSyncRules.CallsignKey).s ?? GameSettings.DefaultCallsign)) next.prefs[CloudSyncRules.CallsignKey] = CloudPref.Str(name);
    }

    /// <summary>The next start begins when this run has let go of its files.</summary>
    public static void Relaunch() => Device.Restart();

    /// <summary>
    /// The next start has this progress, and what there is now can be brought back. Broken off at any moment, it is one or the other.
    /// </summary>
    /// <returns>False when the disk refuses it; all stays as it is then.</returns>
    private static bool Stage(CloudSnapshot next, CloudSnapshot replaced, long answered)
    {
        var document = CloudSyncRules.Write(next);
        if (!WriteFile(PendingName, document)) return false;
        var before = Array.ConvertAll(Staged, static key => Preferences.GetString(key));
        using (Preferences.Together())
        {
            Preferences.Set(BackupKey, CloudSyncRules.Write(replaced));
            Preferences.Set(PendingHashKey, Sha256(document));
            Preferences.Set(DeclinedKey, Text(answered));
            Preferences.Delete(LastHashKey);
            Preferences.Delete(AgreedProgressKey);
        }

        if (Preferences.Flush(toDisk: true)) return true;
        for (var i = 0; i < Staged.Length; i++)
            if (before[i].Length > 0) Preferences.Set(Staged[i], before[i]);
            else Preferences.Delete(Staged[i]);
        return false;
    }
}
