/*
 * Turns a snapshot into the JSON text that lies with the service or waits in the restore file, and
 * back again. Write builds the tree; TryRead refuses a text step by step (length, syntax, schema,
 * main parts) and then takes over the entries one by one. Letter and Text spell types and values
 * for both Write and ContentHash, so a change to either alters the stored form and the hash
 * together.
 */
using System.Globalization;

namespace Quellor;

/// <summary>
/// Decide blocks on NewerSchema alone. Empty, Corrupt and TooLarge count there as no copy, so local
/// progress that isn't fresh is uploaded.
/// </summary>
public enum CloudRead { Ok, Empty, Corrupt, TooLarge, NewerSchema }

// The text that lies with the service.
public static partial class CloudSyncRules
{
    /// <summary>Larger numbers are no time that anybody has played.</summary>
    private const double LargestFloat = 1e30;

    private static readonly CultureInfo Inv = CultureInfo.InvariantCulture;

    public static string Write(CloudSnapshot? snapshot)
    {
        if (snapshot is null) return "";
        var (root, progress, prefs) = (new MiniJson.Obj(), new MiniJson.Obj(), new MiniJson.Obj());
        root.Set("schema", snapshot.schema);
        // The clamp keeps the DateTime constructor from throwing on ticks out of range. TryRead
        // takes the time from savedTicks and doesn't look at savedUtc.
        root.Set("savedUtc", new DateTime(Math.Clamp(snapshot.savedUtcTicks, 0, DateTime.MaxValue.Ticks), DateTimeKind.Utc).ToString("O", Inv));
        root.Set("savedTicks", snapshot.savedUtcTicks);
        root.Set("device", snapshot.device);
        root.Set("app", snapshot.app);
        root.Set("progress", progress);
        progress.Set("level", snapshot.progress.level);
        progress.Set("bestLevel", snapshot.progress.bestLevel);
        progress.Set("xp", snapshot.progress.xp);
        progress.Set("wavesCleared", snapshot.progress.wavesCleared);
        progress.Set("runs", snapshot.progress.runs);
        root.Set("prefs", prefs);
        foreach (var (key, value) in snapshot.prefs)
        {
            var entry = new MiniJson.Obj();
            entry.Set("t", Letter(value.kind));
            // Numbers go in as the digits that Text gives, so the hash of a value and its stored
            // form agree.
            entry.Set("v", value.kind == CloudPrefKind.String ? value.s ?? "" : new MiniJson.Num(Text(value)));
            prefs.Set(key, entry);
        }

        return MiniJson.Write(root);
    }

    /// <param name="dropped">Entries that this version of the game doesn't know, or can't believe.</param>
    public static CloudRead TryRead(string? text, out CloudSnapshot? snapshot, out int dropped)
    {
        (snapshot, dropped) = (null, 0);
        if (string.IsNullOrWhiteSpace(text)) return CloudRead.Empty;
        // Checked before parsing, so that an oversized text costs no parse.
        if (text.Length > MaxChars) return CloudRead.TooLarge;
        MiniJson.Obj? root;
        try
        {
            root = MiniJson.Parse(text) as MiniJson.Obj;
        }
        catch (FormatException)
        {
            return CloudRead.Corrupt;
        }

        if (!MiniJson.TryLong(root?.Get("schema"), out var schema) || schema is < 1 or > int.MaxValue) return CloudRead.Corrupt;
        // Stands before the look at progress and prefs: another schema may lay them out
        // differently, and would pass for corrupt otherwise.
        if (schema != Schema) return CloudRead.NewerSchema;
        if (root!.Get("progress") is not MiniJson.Obj progress || root.Get("prefs") is not MiniJson.Obj prefs) return CloudRead.Corrupt;
        var read = new CloudSnapshot
        {
            savedUtcTicks = MiniJson.TryLong(root.Get("savedTicks"), out var ticks) && ticks > 0 && ticks <= DateTime.MaxValue.Ticks ? ticks : 0,
            device = root.Get("device") as string ?? "",
            app = root.Get("app") as string ?? "",
            progress = new CloudProgress(Count("level"), Count("bestLevel"), Count("xp"), Count("wavesCleared"), Count("runs")),
        };
        foreach (var (key, value) in prefs.Items)
        {
            // An unknown key or a value of the wrong type costs only that entry; the rest is still
            // read.
            if (IsSyncedKey(key, out var kind) && Value(value, kind) is { } known) read.prefs[key] = known;
            else dropped++;
        }

        // Without a profile it is nobody's progress.
        if (read.prefs.GetValueOrDefault(ProfileKey).s is not { Length: > 0 }) return CloudRead.Corrupt;
        // Set only here, so the snapshot is null with every result but Ok. ApplyPendingRestore
        // relies on that.
        snapshot = read;
        return CloudRead.Ok;

        int Count(string name) => NonNegInt(progress.Get(name));
    }

    /// <summary>The same for equal values, whoever has them and since when.</summary>
    public static string ContentHash(CloudSnapshot? snapshot)
    {
        if (snapshot is null) return "";
        // 64-bit FNV-1a over UTF-16 units. Only prefs go in, in the order they are enumerated;
        // time, device and progress don't.
        var hash = 0xcbf29ce484222325UL;
        foreach (var (key, value) in snapshot.prefs)
        {
            Mix(key);
            Mix(Letter(value.kind) + Text(value));
        }

        return hash.ToString("x16", Inv);

        void Mix(string text)
        {
            foreach (var letter in text) Add(letter);
            // Ends each text. Without it, key "as" with string "x" and key "a" with string "sx"
            // would both mix "assx".
            Add('\x1f');
        }

        void Add(char letter) => hash = unchecked((hash ^ letter) * 0x100000001b3UL);
    }

    /// <param name="profile">As it is stored; what it doesn't say counts as nothing.</param>
    public static CloudProgress ProgressFrom(string? profile, int level, int bestLevel)
    {
        MiniJson.Obj? members = null;
        try
        {
            members = MiniJson.Parse(profile) as MiniJson.Obj;
        }
        catch (FormatException)
        {
            // The profile itself reads such a text as a fresh one.
        }

        // If the profile can't be parsed, members is null and its three counts become 0, while
        // both levels still come from the arguments.
        return new CloudProgress(Math.Max(0, level), Math.Max(0, bestLevel), NonNegInt(members?.Get("xp")), NonNegInt(members?.Get("wavesCleared")), NonNegInt(members?.Get("runs")));
    }

    public static string LevelText(CloudProgress progress) => string.Create(Inv, $"{(progress.Top > Profile.MaxRank ? "LEVEL" : "RANK")} {Math.Max(1, progress.Top)}");

    /// <summary>
    /// Clamps instead of refusing: -5 gives 0, 3000000000 gives 2147483647, and what is no whole
    /// number gives 0.
    /// </summary>
    private static int NonNegInt(object? value) => MiniJson.TryLong(value, out var number) ? (int)Math.Clamp(number, 0, int.MaxValue) : 0;

    /// <summary>
    /// Null means dropped. The stored letter must match the kind its key calls for, so an "s" entry
    /// under an Int key is refused.
    /// </summary>
    private static CloudPref? Value(object? entry, CloudPrefKind kind)
    {
        if (entry is not MiniJson.Obj members || members.Get("t") as string != Letter(kind)) return null;
        var value = members.Get("v");
        // An Int out of range is refused here, not clamped. NaN fails the comparison with
        // LargestFloat, and that limit lies below float's own, so the cast can't give infinity.
        return kind switch
        {
            CloudPrefKind.String => value is string text ? CloudPref.Str(text) : null,
            CloudPrefKind.Int => MiniJson.TryLong(value, out var whole) && whole is >= int.MinValue and <= int.MaxValue ? CloudPref.Int((int)whole) : null,
            _ => MiniJson.TryDouble(value, out var number) && Math.Abs(number) < LargestFloat ? CloudPref.Float((float)number) : null,
        };
    }

    private static string Letter(CloudPrefKind kind) => kind switch { CloudPrefKind.Int => "i", CloudPrefKind.Float => "f", _ => "s" };

    /// <summary>
    /// "R" lets a float come back exactly, and Inv keeps the text the same under every system
    /// language. NaN and infinity become "0", as JSON has no number for them.
    /// </summary>
    private static string Text(CloudPref value) => value.kind switch
    {
        CloudPrefKind.Int => value.i.ToString(Inv),
        CloudPrefKind.Float => float.IsFinite(value.f) ? value.f.ToString("R", Inv) : "0",
        _ => value.s ?? "",
    };
}
