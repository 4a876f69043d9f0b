namespace Quellor.Service;

/// <summary>Where matches can be relayed: here, and wherever else a relay runs with the same signing key.</summary>
internal sealed class Regions(ServiceSettings settings)
{
    private readonly Region[] _named =
        [.. settings.Regions.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Select(Read)];

    /// <summary>
    /// This machine's own comes first. A home service doesn't know its outer address: unless it is named, it is reached as the game got here. Where one name leads to
    /// several machines, partners would wait for each other at two of them.
    /// </summary>
    public Region[] Seen(HttpContext call) =>
    [
        Array.Find(_named, IsOwn) ?? new Region(settings.RegionId, settings.RegionDescription, $"{call.Request.Host.Host}:{settings.RelayPortInUse}"),
        .. _named.Where(one => !IsOwn(one)),
    ];

    private bool IsOwn(Region region) => region.Id == settings.RegionId;

    private static Region Read(string text) =>
        text.Split('|') is [var id, var description, var address] && address.LastIndexOf(':') is > 0 and var end && ushort.TryParse(address.AsSpan(end + 1), out _)
            ? new Region(id, description, address)
            : throw new FormatException($"\"{text}\" is no region: write id|description|host:port.");
}
