namespace Quellor;

/// <summary>A row of a lobby that shows the partner's prestige. It is there as soon as he has told it.</summary>
public sealed class PartnerBuildRow : Component
{
    private UiButton _row = null!;

    public static UiButton Create(UiRect column)
    {
        var row = column.Item("PARTNER'S BUILD", Open, 54f);
        row.Object.Name = "PartnerBuild";
        row.Object.SetActive(false);
        column.Object.Add<PartnerBuildRow>(made => made._row = row);
        return row;
    }

    protected override void OnUpdate()
    {
        var known = PrestigeLobby.PartnerBuild is not null;
        if (_row.Object.ActiveSelf != known) _row.Object.SetActive(known);
    }

    private static void Open()
    {
        if (PrestigeLobby.PartnerBuild is not { } build) return;
        MenuSound.Confirm();
        PrestigePage.OpenPartner(build, PrestigeLobby.PartnerCallsign);
    }
}
