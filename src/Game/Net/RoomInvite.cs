using System.Net;

namespace Quellor;

/// <summary>
/// What a host sends a friend: the room's code and, behind it, where its service is found, "K7M2QX @ play.example.org". So nobody has to type either.
/// </summary>
/// <param name="Service">Null when the friend is to use the one that he knows.</param>
public readonly record struct RoomInvite(string Code, ServiceAddress? Service)
{
    internal const char Between = '@';

    /// <summary>
    /// The host knows his service by an address of his own house. From elsewhere that leads nowhere; whoever was given the address of the router there knows the
    /// same service by that one.
    /// </summary>
    public bool MayBeOurs => Service is { IsNear: true } && ServicePlace.Chosen is { IsNear: false };

    /// <summary>
    /// The service in a player's house has several addresses. Friends elsewhere name that of the router, by which many routers lead nobody back in, and whoever
    /// runs it knows it by that of his own machine. So it is asked first.
    /// </summary>
    public bool MayBeInOurHouse => Service is { } named && (ServicePlace.Chosen ?? RealServices.Place?.Known) is { IsNear: true } ours && named != ours;

    /// <summary>For the room that this player hosts.</summary>
    public static RoomInvite Of(string code) => new(code, RealServices.Place?.Known is not { } known ? null : IsThisMachine(known) ? known with { Host = LanLink.OwnAddress() } : known);

    /// <summary>Small letters, blanks and hyphens do no harm. Null for what is no invitation.</summary>
    public static RoomInvite? Parse(string text)
    {
        var parts = text.Split(Between);
        var code = string.Concat(parts[0].Where(static letter => !char.IsWhiteSpace(letter) && letter != '-')).ToUpperInvariant();
        if (parts.Length > 2 || code.Length is 0 or > CoopOnline.CodeMaxLength || !code.All(char.IsAsciiLetterOrDigit)) return null;
        if (parts.Length == 1) return new RoomInvite(code, null);
        return ServiceAddress.Parse(parts[1]) is { } service ? new RoomInvite(code, service) : null;
    }

    public override string ToString() => Service is null ? Code : $"{Code} {Between} {Service}";

    private static bool IsThisMachine(ServiceAddress service) => service.Host == "localhost" || IPAddress.TryParse(service.Host, out var address) && IPAddress.IsLoopback(address);
}
