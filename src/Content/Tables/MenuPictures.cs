/*
 * Registers a loader under an asset name for each picture of maps, reveals, checkpoint cards and
 * companions. Register only fills the table; the lambdas do the reading once a name is asked for.
 * Locked variants have no file of their own: they are computed by Grey from the open picture.
 */
namespace Quellor.Content;

/// <summary>The pictures of the menus, read from files when first shown.</summary>
internal static class MenuPictures
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        foreach (var map in MapCatalog.All)
        foreach (var kind in (ReadOnlySpan<string>)["", "_grade"])
        {
            var name = $"MenuArt/map_{map.id}{kind}";
            Assets.Define(name, () => Photo(name));
        }

        foreach (var map in MapCatalog.All)
            for (var shot = 0; shot < UnlockBriefs.RevealShots; shot++)
            {
                // Built outside the lambda, since all lambdas of this loop would share one shot,
                // which has run to its end by the time they are called.
                var name = $"MapReveal/{map.id}_{shot}";
                Assets.Define(name, () => Photo(name));
            }

        foreach (var map in MapCatalog.All)
        foreach (var card in CheckpointRules.Tuning.waves.Append(NightmareRules.FinalWave))
        {
            var open = CheckpointArt.Folder + CheckpointArt.Name(map.id, card, locked: false);
            Assets.Define(open, () => Photo(open));
            // Goes through the asset name defined just above, so both variants must keep using the
            // same string.
            Assets.Define(CheckpointArt.Folder + CheckpointArt.Name(map.id, card, locked: true), () => Grey(Assets.Load<Texture>(open)));
        }

        foreach (var who in CompanionDefs.All)
        {
            // Doesn't use Photo, which appends .jpg.
            Assets.Define(CompanionPortraits.PathOf(who, locked: false), () => Picture.Load(Path.Combine(AppContext.BaseDirectory, "assets", "MenuArt", $"portrait_{who.id}.png")));
            Assets.Define(CompanionPortraits.PathOf(who, locked: true), () => Grey(CompanionPortraits.Get(who)));
        }
    }

    private static Texture? Photo(string name) => Picture.Load(Path.Combine(AppContext.BaseDirectory, "assets", $"{name}.jpg"));

    /// <summary>The back of a card that isn't open yet: its picture without colour, and dark.</summary>
    private static Texture? Grey(Texture? open)
    {
        // No picture, or one without pixels, gives null instead of an exception.
        if (open?.Pixels is not { } pixels) return null;
        return new Texture(open.Width, open.Height, Array.ConvertAll(pixels, static pixel =>
        {
            // The weights add up to 256, so the shift by 8 keeps light within 0 to 255. White
            // gives 255, then 114 after 9 / 20, and 125 in the third byte, which gets a tenth
            // more. Alpha is always full, whatever the source had.
            var light = ((pixel & 0xFF) * 77 + (pixel >> 8 & 0xFF) * 150 + (pixel >> 16 & 0xFF) * 29) >> 8;
            light = light * 9 / 20;
            return 0xFF000000 | (light * 11 / 10) << 16 | light << 8 | light;
        }), $"{open.Name}_locked") { Wrap = TextureWrap.Clamp, Mipmaps = open.Mipmaps };
    }
}
