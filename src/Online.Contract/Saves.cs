namespace Quellor.Contract;

/// <summary><c>GET saves/{key}</c>, and <c>PUT</c>, which answers with the new lock and without the text.</summary>
/// <param name="Text">At most <see cref="Longest"/> characters; null when nothing is kept.</param>
/// <param name="Lock">Which state this is. Who writes names the one that he has read, or null for the first; nobody else's writing is lost that way.</param>
public sealed record CloudSave(string? Text, string? Lock)
{
    public const int Longest = 262_144;
}
