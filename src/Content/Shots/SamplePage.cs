namespace Quellor.Content;

/// <summary>A page and its way in, as docs/canvas.md shows them, on a first page that is as full as it gets.</summary>
public sealed class SamplePage : Shot
{
    public override string Name => "page";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build()
    {
        RecordsPage.Register();
        foreach (var (group, words) in ((HubGroup, string[])[])
        [
            (HubGroup.Coop, ["INVITE FRIENDS"]), (HubGroup.Squad, ["SECOND GUN"]), (HubGroup.Profile, ["CHALLENGES", "ACHIEVEMENTS", "LEADERBOARDS", "EXCLUSIVE"]), (HubGroup.Program, ["REPORT A PROBLEM"]),
        ])
            foreach (var word in words) HubEntry.Add(new(group, 60, word, static () => { }) { IsNew = () => word == "CHALLENGES", Lock = () => word == "EXCLUSIVE" ? "RANK 50" : "" });
        new MenuScene().Build();
    }

    public override IEnumerable<string> Play()
    {
        Run(1.5f);
        yield return "full-hub";
        HubEntry.All.First(static entry => entry.Label == "RECORDS").Choose();
        Run(1f);
        yield return "sample";
    }
}

public sealed class RecordsPage : MenuScreen
{
    protected override string Title => "RECORDS";

    public static void Register() => HubEntry.Add(new(HubGroup.Profile, 40, "RECORDS", static () => Open<RecordsPage>()));

    protected override void Build()
    {
        var halves = Body.Line(gap: 64f);
        var best = halves.Column(width: 480f);
        best.Heading("BEST OF ALL");
        best.Card().Text(UiTheme.TypeRole.Page, $"WAVE {MapSlots.All.Max(Profile.BestWave)}", align: TextAlign.Center);
        best.Button("PLAY", static () => Open<MapPage>(), primary: true);
        var maps = MenuList.Create(halves.Column());
        foreach (var map in MapSlots.All) maps.Content.Pair(map.displayName, $"{Profile.BestWave(map)}");
    }
}
