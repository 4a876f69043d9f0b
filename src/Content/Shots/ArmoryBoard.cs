/*
 * Walks through the buy menu with key presses and yields a name for each combination of page,
 * language and window size. Play prepares the player's rank, money and gun, then drives Pages,
 * which opens shelves and moves between rows. Pages is lazy: it stands still at a yielded page
 * while Play resizes the window, and presses the next keys when Play asks for another page. The
 * steps therefore depend on one another, and each run must leave the menu closed for the next
 * language.
 */
namespace Quellor.Content;

/// <summary>Every page of the buy menu, in the languages that have a table, on a small window and on a very wide one.</summary>
public sealed class ArmoryBoard : Shot
{
    private static readonly (int Width, int Height)[] Sizes = [(1280, 720), (3440, 1440)];

    public override string Name => "armory";

    public override void Build() => new Zirodidez().Build();

    public override IEnumerable<string> Play()
    {
        // Keys go through the pages, on a phone as well.
        if (!Device.Profile.HasKeyboard) Device.Profile = Device.Profile with { HasKeyboard = true };
        Run(1f);
        // With the director off it can't start waves while the menu is being walked through.
        WaveDirector.I!.Enabled = false;
        // Somebody who has been around for a while: some of everything is open, can't be paid, or has to be earned.
        Profile.AddXP(60_000);
        var player = PlayerCombat.Local!;
        player.wallet!.SetMoney(2_150);
        player.AddWeapon(GameAssets.I!.weapons.Single(static gun => gun.Name == "Kestrel"), equip: true);
        GunProgress.AddKills(player.Current!.data, 130);
        Run(0.5f);
        foreach (var language in Loc.Codes.Where(Loc.HasTable))
        {
            Loc.Choice = language;
            // Must come before the pages: Find compares the labels on screen with names translated
            // into the current language.
            LocText.TranslateAll();
            foreach (var page in Pages(player))
                foreach (var (width, height) in Sizes)
                {
                    // The menu stays open over both sizes, and the keys for the next page are
                    // pressed at the last one, 3440 by 1440.
                    Screen.Resize(width, height);
                    Run(0.3f);
                    yield return $"{page}-{language}-{height}";
                }
        }
    }

    private static IEnumerable<string> Pages(PlayerCombat player)
    {
        Open(ArmoryKind.Weapons, player);
        yield return "1-weapons";
        Find("Assault Rifles");
        Press("key/enter");
        yield return "2-rifles";
        Find("Kestrel");
        Press("key/enter");
        yield return "3-gunsmith";
        Find("3x Combat Scope");
        yield return "4-scope";
        Find("Camo");
        Press("key/enter");
        Press("key/downArrow", 2);
        yield return "5-camo";
        // One press for each level that was entered: camo, gunsmith, rifles. That leads back to
        // the first page, where the map guns are looked for.
        Press("key/escape", 3);
        Find("Map Guns");
        Press("key/enter");
        Press("key/downArrow", 2);
        yield return "6-map-guns";
        Press("key/escape", 2);
        Open(ArmoryKind.Equipment, player);
        Press("key/downArrow", 2);
        yield return "7-equipment";
        Press("key/escape");
        Open(ArmoryKind.Support, player);
        yield return "8-support";
        Find("Perks");
        Press("key/enter");
        yield return "9-perks";
        Press("key/escape");
        Find("Partner Kit");
        Press("key/enter");
        yield return "partner";
        Press("key/escape", 2);
    }

    private static void Open(ArmoryKind kind, PlayerCombat player)
    {
        var shelf = Interactable.All.OfType<Armory>().First(shelf => shelf.kind == kind);
        // Stands 1.7 in front of the shelf and faces it, so that the use key held below reaches
        // this one. First throws if the map has no shelf of the kind.
        player.motor!.Teleport(shelf.Transform.Position + shelf.Transform.Forward * 1.7f, Look.YawOf(-shelf.Transform.Forward));
        Run(0.3f);
        InputDevices.Feed("key/f", 1f);
        Run(0.6f);
        InputDevices.ReleaseAll();
        Run(0.4f);
    }

    /// <summary>Goes down to the row of something.</summary>
    private static void Find(string name)
    {
        // Goes downwards only and gives up silently after 16 presses, leaving whatever row is then
        // selected. A missing selection or label counts as no match. The label need only begin
        // with the translated name, so text after it does no harm.
        for (var i = 0; i < 16 && UiEvents.Selected?.Transform.Find("Label")?.Object.Get<LocText>()?.Text.StartsWith(Loc.T(name.ToUpperInvariant()), StringComparison.OrdinalIgnoreCase) != true; i++) Press("key/downArrow");
    }

    private static void Press(string key, int times = 1)
    {
        for (var i = 0; i < times; i++)
        {
            InputDevices.Feed(key, 1f);
            // The key is held for a moment and then let go, so that repeated presses count as
            // separate ones; the longer run afterwards gives the menu time to react.
            Run(0.05f);
            InputDevices.ReleaseAll();
            Run(0.25f);
        }
    }
}
