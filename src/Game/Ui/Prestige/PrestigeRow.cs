namespace Quellor;

/// <summary>A row that leads to the player's own prestige and says what waits there. A lobby stays open meanwhile.</summary>
public sealed class PrestigeRow : Component
{
    private UiButton _row = null!;

    private static string Label => !PrestigeWeb.Unlocked ? $"PRESTIGE  ·  LEVEL {PrestigeWebData.FirstPointLevel}"
        : PrestigeWeb.PointsToSpend is > 0 and var points ? $"PRESTIGE  ·  {PrestigePage.Points(points)}" : "PRESTIGE";

    /// <summary>On the first page, once there is anything to spend points on.</summary>
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubEntry.Add(new(HubGroup.Profile, 15, "PRESTIGE", static () => MenuScreen.Open<PrestigePage>())
    {
        Name = "Prestige", Icon = HudIcons.Perks, Shown = static () => PrestigeWeb.Unlocked, News = static () => PrestigeWeb.PointsToSpend,
    });

    public static UiButton Create(UiRect column)
    {
        var row = column.Item("PRESTIGE", Open, 54f);
        row.Object.Name = "Prestige";
        row.Object.Add<PrestigeRow>(made => made._row = row);
        return row;
    }

    protected override void OnUpdate()
    {
        MenuKit.LabelOf(_row).Text = Label;
        var (look, locked) = (_row.Object.Get<FocusVisual>()!, !PrestigeWeb.Unlocked);
        if (look.locked == locked) return;
        look.locked = locked;
        look.Apply();
    }

    private static void Open()
    {
        MenuSound.Confirm();
        MenuScreen.Open<PrestigePage>();
    }
}
