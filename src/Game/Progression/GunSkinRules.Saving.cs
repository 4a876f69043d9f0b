using System.Text.Json;

namespace Quellor;

// The record as a text, and what two of them come to.
public static partial class GunSkinRules
{
    public const string SaveKey = "quellor.gunskins.v1";

    private const int MostNames = 256, LongestName = 64;

    public static string Write(GunSkinSave? save) => Records.Write(save ?? new GunSkinSave());

    /// <returns>False when the text is damaged; the record is a fresh one then.</returns>
    public static bool TryRead(string? text, out GunSkinSave save)
    {
        save = new GunSkinSave();
        if (string.IsNullOrWhiteSpace(text)) return true;
        try
        {
            using var file = JsonDocument.Parse(text);
            var root = file.RootElement;
            if (root.ValueKind != JsonValueKind.Object) return false;
            if (Number(root, "version") is >= 1 and <= 999 and var version) save.version = (int)version;
            AddNames(save.owned, root, "owned");
            AddNames(save.worn, root, "worn");
            var owned = save.owned;
            save.worn.RemoveAll(gun => !owned.Contains(gun));
            (save.lastGrantDay, save.lastGrant) = (Text(root, "lastGrantDay"), Text(root, "lastGrant"));
            save.grants = (int)Math.Clamp(Number(root, "grants") ?? 0, 0, int.MaxValue);
            return true;
        }
        catch (Exception fault) when (fault is JsonException or InvalidOperationException or ArgumentException)
        {
            // Half a letter can be written, but nobody can read it.
            save = new GunSkinSave();
            return false;
        }
    }

    /// <summary>The first record gains what the other one has; what is worn stays its own.</summary>
    /// <returns>True when it changed.</returns>
    public static bool Merge(GunSkinSave? into, GunSkinSave? other)
    {
        if (into is null || other is null) return false;
        var before = (into.owned.Count, into.lastGrantDay, into.grants);
        foreach (var gun in other.owned)
            if (gun.Length > 0 && !into.owned.Contains(gun)) into.owned.Add(gun);
        if (string.CompareOrdinal(other.lastGrantDay, into.lastGrantDay) > 0) (into.lastGrantDay, into.lastGrant) = (other.lastGrantDay, other.lastGrant);
        into.grants = Math.Max(into.grants, other.grants);
        return before != (into.owned.Count, into.lastGrantDay, into.grants);
    }

    /// <summary>Both records in one. Where one is missing or damaged, the other stands.</summary>
    public static string MergeJson(string winner, string loser)
    {
        if (loser.Length == 0 || !TryRead(loser, out var theirs)) return winner;
        if (winner.Length == 0 || !TryRead(winner, out var ours)) return loser;
        return Merge(ours, theirs) ? Write(ours) : winner;
    }

    /// <summary>For two copies of one player: the winner's table gains the loser's skins.</summary>
    public static void MergeCloud(IDictionary<string, CloudPref> merged, IDictionary<string, CloudPref> loser)
    {
        if (!loser.TryGetValue(SaveKey, out var theirs) || theirs.s is null) return;
        merged[SaveKey] = CloudPref.Str(MergeJson(merged.TryGetValue(SaveKey, out var ours) ? ours.s ?? "" : "", theirs.s));
    }

    private static void AddNames(List<string> target, JsonElement root, string key)
    {
        if (!root.TryGetProperty(key, out var names) || names.ValueKind != JsonValueKind.Array) return;
        foreach (var name in names.EnumerateArray())
            if (name.ValueKind == JsonValueKind.String && name.GetString() is { Length: > 0 and <= LongestName } gun && target.Count < MostNames && !target.Contains(gun)) target.Add(gun);
    }

    private static long? Number(JsonElement root, string key) => root.TryGetProperty(key, out var value) && value.ValueKind == JsonValueKind.Number && value.TryGetInt64(out var number) ? number : null;

    private static string Text(JsonElement root, string key) => root.TryGetProperty(key, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString()! : "";
}
