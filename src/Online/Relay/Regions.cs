namespace Quellor.Service;

/// <summary>Where matches can be relayed: here, and wherever else a relay runs with the same signing key.</summary>
internal sealed class Regions(ServiceSettings settings)
{
    private readonly Region[] _further =
        [.. settings.Regions.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Select(Read)];

    /// <summary>A home service doesn't know its outer address. It is reached under the name by which the game got here.</summary>
    public Region[] Seen(HttpContext call) => [new Region(settings.RegionId, settings.RegionDescription, $"{call.Request.Host.Host}:{settings.RelayPortInUse}"), .. _further];

    private static Region Read(string text) =>
        text.Split('|') is [var id, var description, var address] ? new Region(id, description, address) : throw new FormatException($"\"{text}\" is no region: write id|description|host:port.");
}
