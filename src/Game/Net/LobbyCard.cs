namespace Quellor;

/// <summary>What each player in a lobby shows the other of himself. Whatever comes over the net is made readable here.</summary>
/// <param name="Companion">Whom he brings; null for nobody.</param>
/// <param name="Weapon">The gun that he has done most with, by its name among the weapons. This game may not know it.</param>
/// <param name="Ready">The match may begin. A host always is.</param>
/// <param name="Tag">What he is proud of: his badge, his title, his prestige.</param>
public readonly record struct LobbyCard(string Callsign, int Rank, CompanionKind? Companion, string Weapon, bool Ready, string Tag, byte Outfit) : INetworkRecord<LobbyCard>
{
    private const int HighestRank = 999, LongestWeapon = 40, LongestTag = 28;
    private const byte Nobody = 255;

    public void Write(NetWriter to)
    {
        to.Text(Callsign);
        to.UShort((ushort)Math.Clamp(Rank, 1, HighestRank));
        to.Byte(Companion is { } kind ? (byte)kind : Nobody);
        to.Text(Cut(Weapon, LongestWeapon));
        to.Bool(Ready);
        to.Text(Cut(Tag, LongestTag));
        to.Byte(Outfit);
    }

    public static LobbyCard Read(NetReader from)
    {
        var (callsign, rank, companion) = (GameSettings.SanitizeCallsign(from.Text()), Math.Clamp((int)from.UShort(), 1, HighestRank), from.Byte());
        return new LobbyCard(
            callsign, rank, Enum.IsDefined((CompanionKind)companion) ? (CompanionKind)companion : null, Cut(from.Text(), LongestWeapon), from.Bool(), CleanTag(from.Text()), OutfitDefs.Get(from.Byte()).id);
    }

    /// <summary>As much of it as there is room for, the first part first. None is cut in two: nobody could translate it.</summary>
    internal static string TagOf(params ReadOnlySpan<string> parts)
    {
        var tag = "";
        foreach (var part in parts)
        {
            if (part.Length == 0) continue;
            var longer = tag.Length > 0 ? $"{tag} · {part}" : part;
            if (longer.Length > LongestTag) break;
            tag = longer;
        }

        return tag;
    }

    /// <summary>Letters, digits, and what stands between them; nothing that could pass for an order to the label.</summary>
    internal static string CleanTag(string tag) =>
        string.Concat(tag.Where(static letter => char.IsLetterOrDigit(letter) || letter is ' ' or '+' or '-' or '·').Select(char.ToUpperInvariant).Take(LongestTag)).Trim();

    private static string Cut(string text, int longest) => text.Length > longest ? text[..longest] : text;
}
