namespace Quellor;

/// <summary>
/// Who and what the game is made of, a line each. "## " begins a heading, "- " a word about the line before, "# " the last words; "@logo"
/// and "@studio" are pictures, and an empty line is room.
/// </summary>
public static class CreditsText
{
    /// <summary>Only what is really in the game.</summary>
    public static string[] Lines { get; } =
    [
        "@logo", "", "",
        "## A VESSANDRE GAME", "", "",
        "## CREATED BY", "Vessandre", "", "",
        "## THE TEN MAPS", .. MapCatalog.All.Select(static map => map.displayName).Chunk(5).Select(static names => string.Join("  ·  ", names)), "", "",
        "## 3D MODELS", "Vessandre", "- Soldiers, dogs, aircraft, guns and props", "", "",
        "## INTERFACE ART", "Vessandre", "", "",
        "## ANIMATION", "Vessandre", "", "",
        "## MUSIC", "Vessandre", "", "",
        "## SOUND", "Vessandre", "Language Technologies Institute, Carnegie Mellon University", "- The voices behind your squad, the radio and the enemy", "", "",
        "## FONT", "Roboto", "- Christian Robertson  ·  Apache License 2.0", "Noto Sans CJK", "- Adobe  ·  SIL Open Font License", "", "",
        "## POWERED BY",
        ".NET", "- Microsoft and contributors  ·  MIT License",
        "SDL", "- Sam Lantinga and contributors  ·  zlib License",
        "Silk.NET", "- .NET Foundation and contributors  ·  MIT License",
        "Skia and HarfBuzz", "- Google, the HarfBuzz authors and Microsoft  ·  BSD and MIT Licenses",
        "Jitter Physics", "- notgiven688  ·  MIT License",
        "LiteNetLib", "- Ruslan Pyrch  ·  MIT License",
        "Concentus", "- Logan Stromberg and the Opus authors  ·  BSD License", "", "",
        "- All of their terms are under LICENCES in the settings.",
        "- Product names belong to their respective owners.", "", "",
        "@studio", "", "",
        "# THANK YOU FOR PLAYING",
    ];
}
