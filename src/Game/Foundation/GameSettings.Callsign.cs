using System.Text;

namespace Quellor;

/// <summary>The name under which others see the player.</summary>
public static partial class GameSettings
{
    public const int CallsignMax = 14;
    public const string DefaultCallsign = "OPERATOR", PartnerCallsign = "PARTNER";

    internal const string CallsignKey = "zorvik.settings.callsign";

    private static (string Text, string Name) _read = ("", DefaultCallsign);

    public static string Callsign
    {
        get
        {
            // The menu tells others in every frame who plays.
            var text = Preferences.GetString(CallsignKey, DefaultCallsign);
            if (text != _read.Text) _read = (text, SanitizeCallsign(text) is { Length: > 0 } name ? name : DefaultCallsign);
            return _read.Name;
        }
    }

    /// <summary>Nothing for who has never chosen one: a word isn't his name.</summary>
    public static string ChosenCallsign => Callsign is DefaultCallsign ? "" : Callsign;

    public static void SetCallsign(string? text)
    {
        Preferences.Set(CallsignKey, SanitizeCallsign(text) is { Length: > 0 } name ? name : DefaultCallsign);
        Preferences.Flush();
        NotifyChanged();
        CloudSync.RequestUpload();
    }

    /// <summary>What this player calls the other. Nobody who has never chosen a name, or has chosen the same, is called like this player himself.</summary>
    public static string CallsignOfOther(string name) =>
        name is "" or DefaultCallsign ? PartnerCallsign : name == Callsign ? $"{name[..Math.Min(name.Length, CallsignMax - 2)]} 2" : name;

    /// <summary>As it is read: a name stays what it is in every language, but who has none is called by a word.</summary>
    public static string ReadCallsign(string? name) => name is null or "" ? Loc.T(PartnerCallsign) : name is DefaultCallsign or PartnerCallsign ? Loc.T(name) : name;

    /// <summary>The same, within a text that is going to be translated.</summary>
    public static string CallsignInText(string? name) => name is null or "" ? PartnerCallsign : name is DefaultCallsign or PartnerCallsign ? name : Loc.AsTyped(name);

    /// <summary>Names are plain letters everywhere; whoever types others gets the nearest one instead of none.</summary>
    public static char PlainLetter(char typed)
    {
        const string others =
            "ÀÁÂÃÄÅÇÈÉÊËĞÌÍÎÏİıÑÒÓÔÕÖØŞßÙÚÛÜÝ" +
            "ĂĄÆĆČĎĐĘĚŁĽĹŃŇŐŒŘŔŚŠȘŤȚŮŰŸŹŻŽ" +
            "ĀĒĖĢĪĮĶĻŅŪŲÐÞ" +
            "ĊĜĠĤĦĴŜŢŬŴŶ" +
            "ẠẢẤẦẨẪẬẮẰẲẴẶẸẺẼẾỀỂỄỆĨỈỊỌỎỐỒỔỖỘƠỚỜỞỠỢŨỤỦƯỨỪỬỮỰỲỴỶỸ" +
            "АБВГДЕЁЖЗИЙКЛМНОПРСТУФХЦЧШЩЫЭЮЯҐЄІЇЎЂЋЈЉЊЏЃЌЅ" +
            "ΑΆΒΓΔΕΈΖΗΉΘΙΊΚΛΜΝΞΟΌΠΡΣΤΥΎΦΧΨΩΏΪΐΫΰ";
        const string plain =
            "AAAAAACEEEEGIIIIIINOOOOOOSSUUUUY" +
            "AAACCDDEELLLNNOORRSSSTTUUYZZZ" +
            "AEEGIIKLNUUDT" +
            "CGGHHJSTUWY" +
            "AAAAAAAAAAAAEEEEEEEEIIIOOOOOOOOOOOOOUUUUUUUUUYYYY" +
            "ABVGDEEJZIYKLMNOPRSTUFHCCSSYEUAGEIIUDCJLNDGKZ" +
            "AAVGDEEZIITIIKLMNXOOPRSTYYFHPOOIIYY";
        var upper = char.ToUpperInvariant(typed);
        return others.IndexOf(upper) is >= 0 and var at ? plain[at] : upper;
    }

    /// <summary>Upper case letters, digits, "-", "." and "_" with single blanks between, at most 14 characters. Nothing else gets near a label.</summary>
    public static string SanitizeCallsign(string? text)
    {
        var name = new StringBuilder(CallsignMax);
        foreach (var letter in text ?? "")
        {
            if (name.Length == CallsignMax) break;
            var upper = PlainLetter(letter);
            if (upper is >= 'A' and <= 'Z' or >= '0' and <= '9' or '-' or '.' or '_') name.Append(upper);
            else if (upper == ' ' && name.Length > 0 && name[^1] != ' ') name.Append(' ');
        }

        return name.ToString().Trim();
    }
}
