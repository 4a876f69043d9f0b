/*
 * Shows a page of records and the entry on the hub that leads to it. Build registers the entries
 * before it makes the menu scene; Play pictures the full hub, then chooses RECORDS and pictures
 * the page that opens. RecordsPage supplies both, the entry through Register and the contents
 * through its own Build.
 */
namespace Quellor.Content;

/// <summary>A page and its way in, as docs/canvas.md shows them, on a first page that is as full as it gets.</summary>
public sealed class SamplePage : Shot
{
    public override string Name => "page";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build()
    {
        AddEntries();
        new MenuScene().Build();
    }

    /// <summary>All that a first page may hold one day.</summary>
    internal static void AddEntries()
    {
        RecordsPage.Register();
        HubEntry[] others =
        [
            new(HubGroup.Squad,   60, "SECOND GUN",         Nowhere) { Icon = HudIcons.Handgun },
            new(HubGroup.Profile, 60, "CHALLENGES",         Nowhere) { Icon = HudIcons.Flag, News = static () => 3 },
            new(HubGroup.Profile, 61, "ACHIEVEMENTS",       Nowhere) { Icon = HudIcons.Medal },
            new(HubGroup.Profile, 63, "EXCLUSIVE",          Nowhere) { Icon = HudIcons.Perks, Lock = static () => "RANK 50" },
            new(HubGroup.Rise,    60, "ACTIVATE 5X XP",     Nowhere) { Icon = HudIcons.Chevron, Detail = static () => "2 TOKENS" },
        ];
        // Leaves out an entry whose label is already there, and one for Rise if that group has any
        // entry at all.
        foreach (var entry in others)
            if (!HubEntry.All.Any(there => there.Label == entry.Label || (there.Group == HubGroup.Rise && entry.Group == HubGroup.Rise))) HubEntry.Add(entry);
    }

    /// <summary>
    /// For entries that are only to be seen.
    /// </summary>
    private static void Nowhere() { }

    public override IEnumerable<string> Play()
    {
        Run(1.5f);
        yield return "full-hub";
        // First throws if no entry matches, so this label must stay the same as in Register.
        HubEntry.All.First(static entry => entry.Label == "RECORDS").Choose();
        Run(1f);
        yield return "sample";
    }
}

public sealed class RecordsPage : MenuScreen
{
    protected override string Title => "RECORDS";

    public static void Register() => HubEntry.Add(new(HubGroup.Profile, 40, "RECORDS", static () => Open<RecordsPage>()) { Icon = HudIcons.Medal });

    protected override void Build()
    {
        var halves = Body.Line(gap: 64f);
        var best = halves.Column(width: 480f);
        best.Heading("BEST OF ALL");
        // Max needs at least one map, as it throws on an empty list of numbers.
        best.Card().Text(UiTheme.TypeRole.Page, $"WAVE {MapSlots.All.Max(Profile.BestWave)}", align: TextAlign.Center);
        best.Button("PLAY", static () => Open<MapPage>(), primary: true);
        var maps = MenuList.Create(halves.Column());
        foreach (var map in MapSlots.All) maps.Content.Pair(map.displayName, $"{Profile.BestWave(map)}");
    }
}
