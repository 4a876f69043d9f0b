using System.Net;
using System.Text.RegularExpressions;

namespace Quellor;

/// <summary>Where a service answers, as players type it: "198.51.100.7", "play.example.org:7790".</summary>
public sealed partial record ServiceAddress(string Host, int Port)
{
    public const int UsualPort = 7780, Longest = 60;

    /// <summary>All that stands in one, in upper case.</summary>
    public const string Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789.-:";

    /// <summary>Null when the text is no address.</summary>
    public static ServiceAddress? Parse(string typed)
    {
        typed = InDecimals(typed.Trim());
        return typed.Length is > 0 and < 260 && !typed.Contains('/') && !typed.Contains('@') && Uri.TryCreate($"https://{typed}", UriKind.Absolute, out var uri) && uri.Host.Length > 0
            ? new ServiceAddress(uri.Host, typed.EndsWith($":{uri.Port}", StringComparison.Ordinal) ? uri.Port : UsualPort)
            : null;
    }

    /// <summary>Machines read "010.0.0.5" as octal, but nobody who types it means that.</summary>
    public static string InDecimals(string address) => LeadingZeros().Replace(address, "");

    /// <summary>No proxy leads to this machine, nor to one in the same house.</summary>
    public bool IsNear => Host == "localhost" || IPAddress.TryParse(Host, out var address) && (IPAddress.IsLoopback(address) || address.GetAddressBytes() is [10, ..] or [192, 168, ..] or [172, >= 16 and < 32, ..] or [169, 254, ..]);

    public override string ToString() => Port == UsualPort ? Host : $"{Host}:{Port}";

    [GeneratedRegex(@"(?<=^[\d.]*\b)0+(?=\d[\d.]*(:|$))", RegexOptions.CultureInvariant)]
    private static partial Regex LeadingZeros();
}
