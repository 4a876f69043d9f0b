namespace Quellor;

/// <summary>A page of the main menu, behind which the menu's scene lives on. Pages that cover it are plain screens.</summary>
public abstract class MenuPage : MenuScreen
{
    protected const float ColumnWidth = HubColumn.Width;

    /// <summary>The main menu below it darkens its scene.</summary>
    protected override void BuildBackdrop() { }

    /// <summary>Rows and buttons below each other, from the left edge.</summary>
    protected UiRect Choices(float top, float width = ColumnWidth, float gap = 4f)
    {
        var corner = new Vector2(0f, 1f);
        var column = Safe.Column(gap).Place(corner, corner, new Vector2(Margin, -top), new Vector2(width, 0f));
        column.Object.Get<UiStack>()!.FitSelf = true;
        return column;
    }

    /// <summary>Beside them, all the room that is left: there the players of a lobby stand.</summary>
    protected UiRect StagingCard()
    {
        var card = Safe.Card(height: 1f, gap: 12f).Stretch(Margin + ColumnWidth + 60f, HintRoom, 72f, 72f);
        card.Object.Name = "Lobby";
        // It reaches up beside the title.
        var title = Safe.Transform.Find("Title")!.Object.Get<UiText>()!;
        title.Rect.SizeDelta = title.Rect.SizeDelta with { X = ColumnWidth + 40f };
        MenuSkin.OneLine(title);
        return card;
    }

    protected static StagingView Staging(UiRect card)
    {
        var place = card.AddChild("Staging");
        place.Grow = 1f;
        return StagingView.Create(place);
    }

    protected static UiButton Row(UiRect column, string name, string text, Action clicked)
    {
        var row = column.Item(text, clicked, 54f);
        row.Object.Name = name;
        return row;
    }
}
