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

    /// <summary>His scene begins anew at its end: Brant's is over before one has seen all that goes up.</summary>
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
        if (Previews && Clock.RealTime >= _previewEnds) EndPreview();
        if (_again && !_clip.Playing)
        {
            _again = false;
            _clip.Play(_shown.kind);
        }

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
        _clip.Play(_shown.kind);
        _again = _clip.Playing && _shown.kind == CompanionKind.Grenadier;
        _previewEnds = Clock.RealTime + (_again ? 2f * _clip.Length : _clip.Playing ? _clip.Length + EndStays : StillStays);
        MenuMusic.Duck = Ducked;
        NamePreview("STOP");
    }

    private void EndPreview()
    {
        (_previewEnds, _again, MenuMusic.Duck) = (0, false, 1f);
        NamePreview("PREVIEW");
    }

    /// <summary>What the button and its key do now.</summary>
    private void NamePreview(string does)
    {
        MenuKit.LabelOf(_preview).Text = does;
        Hints.Set(KeyHintBar.Select, new KeyHintBar.Hint(does, "P", "X", TogglePreview, "p", "west"), KeyHintBar.Back(Back));
    }
}
