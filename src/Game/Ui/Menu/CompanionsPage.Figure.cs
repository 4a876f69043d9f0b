namespace Quellor;

// In the middle he stands himself, and shows on request what he is good for.
public sealed partial class CompanionsPage
{
    /// <summary>Seconds for which he has to be meant before he comes: whoever runs through the list sees only the last one.</summary>
    private const float ComesAfter = 0.22f;

    /// <summary>Seconds for which the end of a scene, or a still of it, can be looked at.</summary>
    private const float EndStays = 1.1f, StillStays = 3.5f;

    /// <summary>What is left of the music meanwhile.</summary>
    private const float Ducked = 0.45f;

    private CompanionClip _clip = null!;
    private UiButton _preview = null!;
    private double _comesAt, _previewEnds;

    /// <summary>Brant's scene is short, and seen twice.</summary>
    private bool _again;

    private bool Previews => _previewEnds > 0;

    private void BuildFigure(UiRect column)
    {
        var plate = UiKit.Image("Figure", column, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiTheme.PanelFill.WithAlpha(0.92f));
        plate.Rect.Grow = 1f;
        _clip = CompanionClip.Create(UiKit.Stretch("Clip", plate.Rect));
        UiTheme.FramePanel(plate.Rect, 24f, -6f);
    }

    private void FollowFigure()
    {
        if (Previews && _again && !_clip.Playing) Preview(again: false);
        // Where pictures come slowly, a scene takes longer than it is long.
        if (Previews && _clip.Playing) _previewEnds = Clock.RealTime + EndStays;
        if (Previews && Clock.RealTime >= _previewEnds) EndPreview();
        if (!Previews && Clock.RealTime >= _comesAt) _clip.Idle(_shown.kind);
    }

    private void TogglePreview()
    {
        if (Previews)
        {
            EndPreview();
            return;
        }

        UiEvents.TurnPage();
        MenuSound.Confirm();
        Preview(again: _shown.kind == CompanionKind.Grenadier);
        MenuMusic.Duck = Ducked;
        NamePreview("STOP");
    }

    private void Preview(bool again)
    {
        _clip.Play(_shown.kind);
        _again = again && _clip.Playing;
        _previewEnds = Clock.RealTime + (_clip.Playing ? EndStays : StillStays);
    }

    private void EndPreview()
    {
        (_previewEnds, MenuMusic.Duck) = (0, 1f);
        NamePreview("PREVIEW");
    }

    /// <summary>The soldier who tries them on stands in the menu's scene, which this page covers.</summary>
    private void OpenOutfits()
    {
        MenuSound.Confirm();
        var shown = _shown;
        Close();
        Open<OutfitsPage>(() => Open<CompanionsPage>(prepare: page => page._shown = shown));
    }

    /// <summary>What the button and its key do now.</summary>
    private void NamePreview(string does)
    {
        MenuKit.LabelOf(_preview).Text = does;
        Hints.Set(KeyHintBar.Select, new KeyHintBar.Hint(does, "P", "X", TogglePreview, "p", "west"), new KeyHintBar.Hint("OUTFITS", "O", "Y", OpenOutfits, "o", "north"), KeyHintBar.Back(Back));
    }
}
