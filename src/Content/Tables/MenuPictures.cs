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
            Assets.Define(name, () => Picture.Load(Path.Combine(AppContext.BaseDirectory, "assets", $"{name}.jpg")));
        }

        foreach (var who in CompanionDefs.All)
            Assets.Define("Companions/Portrait_" + who.id, () => Picture.Load(Path.Combine(AppContext.BaseDirectory, "assets", "MenuArt", $"portrait_{who.id}.png")));
    }
}
