namespace Quellor.Service;

/// <summary>Where matches can be relayed: here, and wherever else a relay runs with the same signing key.</summary>
internal sealed class Regions(ServiceSettings settings)
{
    private readonly Region[] _further =
        [.. settings.Regions.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Select(text => text.Split('|')).Select(parts => new Region(parts[0], parts[1], parts[2]))];

    /// <summary>A home service doesn't know its outer address. It is reached under the name by which the game got here.</summary>
    public Region[] Seen(HttpContext call) => [new Region(settings.RegionId, settings.RegionDescription, $"{call.Request.Host.Host}:{settings.RelayPortInUse}"), .. _further];
}
