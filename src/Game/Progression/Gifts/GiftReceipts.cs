namespace Quellor;

/// <summary>A gift that was paid.</summary>
public sealed class GiftReceipt
{
    /// <summary>Who earned it, as the service knows him.</summary>
    public string player = "";

    public string id = "";
    public int tokens;

    /// <summary>The service knows that it was paid.</summary>
    public bool thanked;
}

public sealed class GiftSave
{
    public List<GiftReceipt> receipts = [];

    public void Repair()
    {
        receipts ??= [];
        receipts.RemoveAll(static receipt => receipt is not { player.Length: > 0, id.Length: > 0, tokens: >= 0 and <= XpBoostState.MaxGiftTokens });
    }

    public GiftReceipt? Find(string player, string id) => receipts.Find(receipt => receipt.player == player && receipt.id == id);
}

/// <summary>
/// Gifts of codes and friends, each paid once to whoever earned it. Tokens and their receipt reach the disk together, and travel together from machine to
/// machine.
/// </summary>
public static class GiftReceipts
{
    public const string Key = "quellor.gifts.v1";

    private const int Kept = 200;

    private static GiftSave? _data;

    private static GiftSave D
    {
        get
        {
            if (_data is not null) return _data;
            _data = Records.Load<GiftSave>(Key);
            _data.Repair();
            return _data;
        }
    }

    /// <summary>
    /// Two machines of one player have gone on by themselves, and one's progress is kept. It gets what only the other was paid; what both know counts once.
    /// </summary>
    public static void MergeCloud(IDictionary<string, CloudPref> kept, IReadOnlyDictionary<string, CloudPref> other)
    {
        if (Read(Text(kept)) is not { } gifts || Read(other.GetValueOrDefault(Key).s ?? "") is not { receipts.Count: > 0 } more || XpBoost.Read(Text(kept, XpBoost.Key)) is not { } boost) return;
        foreach (var receipt in more.receipts)
        {
            if (gifts.Find(receipt.player, receipt.id) is { } known)
            {
                known.thanked |= receipt.thanked;
                continue;
            }

            gifts.receipts.Add(receipt);
            boost.giftTokens = Math.Min(XpBoostState.MaxGiftTokens, boost.giftTokens + receipt.tokens);
        }

        kept[Key] = CloudPref.Str(Records.Write(gifts));
        kept[XpBoost.Key] = CloudPref.Str(Records.Write(boost));

        static string Text(IDictionary<string, CloudPref> prefs, string key = Key) => prefs.TryGetValue(key, out var pref) ? pref.s ?? "" : "";
    }

    /// <inheritdoc cref="XpBoost.ReloadFromPrefs"/>
    public static void ReloadFromPrefs() => _data = null;

    /// <returns>False when it was paid before. The service is told again then.</returns>
    public static bool Pay(string player, string id, int tokens)
    {
        using var together = Preferences.Together();
        if (D.Find(player, id) is { } paid)
        {
            paid.thanked = false;
            Save();
            return false;
        }

        D.receipts.Add(new GiftReceipt { player = player, id = id, tokens = tokens });
        for (var i = 0; D.receipts.Count > Kept && i < D.receipts.Count; i++)
            if (D.receipts[i].thanked) D.receipts.RemoveAt(i--);
        XpBoost.AddGiftTokens(tokens);
        Save();
        // Codes are typed in the menu, after the match whose end has saved the rest.
        CloudSync.RequestUpload();
        return true;
    }

    /// <summary>Whoever earned it.</summary>
    public static bool Has(string id) => D.receipts.Exists(receipt => receipt.id == id);

    /// <summary>Gifts of whose payment the service doesn't know yet.</summary>
    /// <param name="player">Null for anybody's.</param>
    /// <param name="kind">How their ids begin.</param>
    public static string[] ToThank(string? player, string kind) =>
        [.. D.receipts.Where(receipt => !receipt.thanked && (player is null || receipt.player == player) && receipt.id.StartsWith(kind, StringComparison.Ordinal)).Select(static receipt => receipt.id)];

    public static void Thanked(string player, string[] ids)
    {
        foreach (var id in ids)
            if (D.Find(player, id) is { } paid) paid.thanked = true;
        Save();
    }

    private static void Save() => Records.Store(Key, D);

    /// <summary>Null for what can't be read.</summary>
    private static GiftSave? Read(string text)
    {
        var save = Records.Read<GiftSave>(text);
        save?.Repair();
        return save;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _data = null;
}
