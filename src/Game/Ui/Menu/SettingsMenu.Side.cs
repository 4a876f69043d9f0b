/*
 * Fills the column beside the list: a preview picture, a note on the focused row, and below them a
 * summary or a colour key. BuildSide makes all cards once; ShowSide then picks the ones for the
 * tab and moves the note. Describe is called as rows gain focus, and RefreshSummary after each
 * refresh and each slider change. It writes to the summary and marks even while they are hidden,
 * so BuildSide has to run before the first rows are built.
 */
namespace Quellor;

/// <summary>What stands beside the rows: what the chosen one is about and, where options change the picture, that picture.</summary>
public sealed partial class SettingsMenu
{
    private const float SideLeft = Left + ListWidth + 52f, SideWidth = 540f, PictureHeight = 304f, NoteHeight = 176f;

    private LocText _noteTitle = null!;
    private LocText _note = null!;
    private UiRect _noteCard = null!;
    private UiRect _summaryCard = null!;
    private SettingsPreview _preview = null!;
    /// <summary>
    /// Three values in the order of the keys in BuildSummary; RefreshSummary fills them by the same
    /// index.
    /// </summary>
    private readonly LocText[] _summary = new LocText[3];
    /// <summary>
    /// Four marks whose order is shared by the names in BuildMarks and the colours in
    /// RefreshSummary. Change all three together.
    /// </summary>
    private readonly UiImage[] _marks = new UiImage[4];
    private UiRect _marksCard = null!;

    private void BuildSide(UiRect safe)
    {
        var corner = new Vector2(0f, 1f);
        var at = new Vector2(SideLeft, -ListTop);
        _preview = SettingsPreview.Create(safe, corner, at, new Vector2(SideWidth, PictureHeight));
        // Begins in the picture's own place. ShowSide moves it below when there is a picture.
        _noteCard = MenuKit.Panel("Note", safe, corner, corner, at, new Vector2(SideWidth, NoteHeight));
        var top = corner;
        _noteTitle = UiKit.Text("Title", _noteCard, top, top, new Vector2(28f, -22f), new Vector2(SideWidth - 56f, 40f), 28, TextAlign.TopLeft, UiTheme.Accent, bold: true);
        MenuSkin.OneLine(_noteTitle);
        _note = UiKit.Text("Text", _noteCard, top, top, new Vector2(28f, -72f), new Vector2(SideWidth - 56f, NoteHeight - 92f), 23, TextAlign.TopLeft, UiKit.Ink.WithAlpha(0.86f));
        (_note.Wrap, _note.LineSpacing) = (true, 1.12f);
        BuildSummary(safe);
        BuildMarks(safe);
    }

    private void BuildSummary(UiRect safe)
    {
        // Top edge at -(262 + 304 + 176 + 40) = -782, which is 20 below the note when the note
        // stands under the picture.
        _summaryCard = UiKit.Rect("Summary", safe, new Vector2(0f, 1f), new Vector2(0f, 1f), new Vector2(SideLeft, -ListTop - PictureHeight - NoteHeight - 40f), new Vector2(SideWidth, 132f));
        for (var i = 0; i < _summary.Length; i++)
        {
            var y = -i * 44f;
            UiKit.Text("Key", _summaryCard, new Vector2(0f, 1f), new Vector2(0f, 1f), new Vector2(4f, y), new Vector2(230f, 40f), 20, TextAlign.Left, UiTheme.InkDim, bold: true).Text =
                ((ReadOnlySpan<string>)["QUALITY", "FRAME RATE", "RESOLUTION"])[i];
            _summary[i] = UiKit.Text("Value", _summaryCard, Vector2.One, Vector2.One, new Vector2(-4f, y), new Vector2(290f, 40f), 24, TextAlign.Right, UiKit.Ink, bold: true);
            MenuSkin.OneLine(_summary[i]);
            MenuKit.Rule_(_summaryCard, "Line", new Vector2(0f, 1f), new Vector2(0f, 1f), new Vector2(0f, y - 42f), new Vector2(SideWidth, 1f));
        }
    }

    /// <summary>The palette's colours, on the marks that wear them.</summary>
    private void BuildMarks(UiRect safe)
    {
        // Shares the summary's place, so BuildSummary must come first. ShowSide never shows both
        // at once.
        _marksCard = UiKit.Rect("Marks", safe, new Vector2(0f, 1f), new Vector2(0f, 1f), _summaryCard.Position, new Vector2(SideWidth, 100f));
        var left = new Vector2(0f, 1f);
        for (var i = 0; i < _marks.Length; i++)
        {
            // Two columns, filled row by row; i / 2 is whole division. Mark 3 gets (1 * 270, 1 *
            // -48), the lower right.
            var at = new Vector2(i % 2 * SideWidth * 0.5f, i / 2 * -48f);
            _marks[i] = UiKit.Image("Mark", _marksCard, left, new Vector2(0.5f), at + new Vector2(20f, -20f), new Vector2(i == 0 ? 20f : 28f), Color.White, i == 0 ? RadarBaker.Disc : RadarBaker.Arrow);
            var text = UiKit.Text("Name", _marksCard, left, left, at + new Vector2(46f, 0f), new Vector2(SideWidth * 0.5f - 52f, 40f), 21, TextAlign.Left, UiTheme.InkDim, bold: true);
            MenuSkin.OneLine(text);
            text.Text = ((ReadOnlySpan<string>)["ENEMIES", "PARTNER", "COMPANIONS", "DOWNED"])[i];
        }
    }

    private void ShowSide(Tab tab)
    {
        // The pattern binds tighter than &&, so Possible counts for both tabs: where it is false,
        // Graphics has no picture either.
        var picture = tab is Tab.Graphics or Tab.View && SettingsPreview.Possible;
        _preview.Object.SetActive(picture);
        // With a picture the note starts at -262 - 324 = -586, without one at -262, level with the
        // list.
        _noteCard.Position = new Vector2(SideLeft, -ListTop - (picture ? PictureHeight + 20f : 0f));
        _summaryCard.Object.SetActive(tab == Tab.Graphics);
        _marksCard.Object.SetActive(tab == Tab.View);
    }

    private void Describe(string label, string note) => (_noteTitle.Text, _note.Text) = (label, note);

    /// <summary>What the options of the picture come to.</summary>
    private void RefreshSummary()
    {
        ReadOnlySpan<Color> colors = [GameSettings.EnemyColor, GameSettings.CoopPartnerColor, GameSettings.CompanionColor, GameSettings.AllyDownedColor];
        for (var i = 0; i < _marks.Length; i++) _marks[i].Color = colors[i];
        var quality = GameSettings.GraphicsTierNames[GameSettings.GraphicsTierRow];
        // Custom settings hide the tier's name, though the tier is still looked up.
        _summary[0].Text = GfxSettings.Custom ? "CUSTOM" : quality;
        // A cap of zero or less means none.
        _summary[1].Text = GameSettings.FrameCap > 0 ? $"{GameSettings.FrameCap} FPS" : "UNCAPPED";
        // The size that is rendered, not the window's: 1920 x 1080 at a scale of 0.75 gives 1440 x
        // 810. Fractions are cut off.
        _summary[2].Text = GameSettings.ResolutionLabel(((int)(Screen.Width * RenderQuality.Scale), (int)(Screen.Height * RenderQuality.Scale)));
    }
}
