using System.Text.Json;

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
        receipts.RemoveAll(static receipt => receipt is not { player.Length: > 0, id.Length: > 0, tokens: >= 0 });
    }

    public GiftReceipt? Find(string player, string id) => receipts.Find(receipt => receipt.player == player && receipt.id == id);
}

/// <summary>
/// Gifts of codes and friends, each paid once to whoever earned it. Tokens and their receipt reach the disk together. Who carries progress from machine to
/// machine carries both, and brings two of them together with <see cref="Join(GiftSave, XpBoostSave, GiftSave)"/>.
/// </summary>
public static class GiftReceipts
{
    public const string Key = "quellor.gifts.v1";

    private const int Kept = 200;

    private static readonly JsonSerializerOptions Json = new() { IncludeFields = true };

    private static GiftSave? _data;

    private static GiftSave D
    {
        get
        {
            if (_data is not null) return _data;
            var text = Preferences.GetString(Key);
            _data = Read(text);
            if (_data is null) Profile.KeepDamaged(Key, text);
            return _data ??= new GiftSave();
        }
    }

    /// <summary>Null for what can't be read.</summary>
    public static GiftSave? Read(string text)
    {
        try
        {
            var save = text.Length > 0 ? JsonSerializer.Deserialize<GiftSave>(text, Json) ?? new GiftSave() : new GiftSave();
            save.Repair();
            return save;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public static string Write(GiftSave save) => JsonSerializer.Serialize(save, Json);

    /// <summary>
    /// Two machines of one player have gone on by themselves, and one's progress is kept. It gets what only the other was paid; what both know counts once.
    /// </summary>
    /// <param name="boost">Of the progress that is kept.</param>
    public static void Join(GiftSave kept, XpBoostSave boost, GiftSave other)
    {
        foreach (var receipt in other.receipts)
        {
            if (kept.Find(receipt.player, receipt.id) is { } known)
            {
                known.thanked |= receipt.thanked;
                continue;
            }

            kept.receipts.Add(receipt);
            boost.giftTokens = Math.Min(XpBoostState.MaxGiftTokens, boost.giftTokens + receipt.tokens);
        }
    }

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

    private static void Save()
    {
        Preferences.Set(Key, Write(D));
        Preferences.Flush();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _data = null;
}
