namespace Quellor;

/// <summary>Beside options that change the picture stands that picture, and what they come to.</summary>
public sealed partial class SettingsMenu
{
    private const float SideGap = 52f, SideWidth = 516f, PictureHeight = 290f;

    private UiRect _side = null!;
    private UiRect _summaryBlock = null!;
    private UiRect _marksBlock = null!;
    private UiRect? _marksRow;
    private readonly LocText[] _summary = new LocText[3];
    private readonly UiImage[] _marks = new UiImage[4];

    private void BuildSide()
    {
        var top = new Vector2(0f, 1f);
        _side = Safe.Column(18f).Place(top, top, new Vector2(Margin + NarrowList + SideGap, -ListTop), new Vector2(SideWidth, 0f));
        SettingsPreview.Create(_side, top, Vector2.Zero, new Vector2(SideWidth, PictureHeight));
        _summaryBlock = _side.Column(0f);
        ReadOnlySpan<string> names = ["QUALITY", "FRAME RATE", "RESOLUTION"];
        for (var i = 0; i < _summary.Length; i++) _summary[i] = _summaryBlock.Pair(names[i]);
        _marksBlock = _side.Grid(2, 8f);
        names = ["ENEMIES", "PARTNER", "COMPANIONS", "DOWNED"];
        for (var i = 0; i < _marks.Length; i++)
        {
            var line = _marksBlock.Line(40f);
            var cell = line.AddChild("Mark");
            cell.SizeDelta = new Vector2(34f, 0f);
            _marks[i] = cell.Icon(i == 0 ? RadarBaker.Disc : RadarBaker.Arrow, i == 0 ? 20f : 28f);
            line.Text(UiTheme.TypeRole.Caption, names[i]).Wrap = false;
        }
    }

    private void ShowSide(Tab tab)
    {
        _side.Object.SetActive(tab is Tab.Graphics or Tab.View && SettingsPreview.Possible);
        _summaryBlock.Object.SetActive(tab == Tab.Graphics);
        _marksBlock.Object.SetActive(false);
    }

    /// <summary>The palette's colours, on the marks that wear them, while the player is on its row.</summary>
    private void ShowMarks(UiRect row) => _marksBlock.Object.SetActive(ReferenceEquals(row, _marksRow));

    /// <summary>What the options of the picture come to.</summary>
    private void RefreshSummary()
    {
        ReadOnlySpan<Color> colors = [GameSettings.EnemyColor, GameSettings.CoopPartnerColor, GameSettings.CompanionColor, GameSettings.AllyDownedColor];
        for (var i = 0; i < _marks.Length; i++) _marks[i].Color = colors[i];
        var quality = GameSettings.GraphicsTierNames[GameSettings.GraphicsTierRow];
        _summary[0].Text = GfxSettings.Custom ? "CUSTOM" : quality;
        // A hot phone may have fewer than were chosen. That it rests while this is read says nothing.
        var cap = Quality.Strain.Heat > 0 ? Quality.Resolve(Quality.Machine, GameSettings.ChosenQuality, Quality.Strain with { Idle = false }).FrameCap : GameSettings.FrameCap;
        _summary[1].Text = cap > 0 ? $"{cap} FPS" : "UNCAPPED";
        _summary[2].Text = GameSettings.ResolutionLabel(((int)(Screen.Width * RenderQuality.Scale), (int)(Screen.Height * RenderQuality.Scale)));
    }
}
