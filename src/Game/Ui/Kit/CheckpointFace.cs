using System.Globalization;

namespace Quellor;

/// <summary>What a card of a later start shows: the place, and the wave that was cleared there. Locked ones are grey.</summary>
public sealed class CheckpointFace : Component
{
    private UiRawImage _art = null!;
    private UiImage _shade = null!, _lock = null!;
    private LocText _caption = null!, _number = null!;

    /// <summary>Of everything on it.</summary>
    public float Alpha
    {
        set
        {
            _art.Color = (_art.Texture.Exists() ? Color.White : UiTheme.HeaderFill).WithAlpha(value);
            _shade.Color = Color.Black.WithAlpha(0.85f * value);
            _lock.Color = UiKit.Ink.WithAlpha(0.8f * value);
            (_caption.Color, _number.Color) = (_caption.Color.WithAlpha(value), _number.Color.WithAlpha(value));
        }
    }

    /// <summary>Fills a card of this width.</summary>
    public static CheckpointFace Create(UiRect card, float width)
    {
        var (low, corner) = (new Vector2(0.5f, 0f), Vector2.One);
        var face = UiKit.Stretch("Face", card).Object.Add<CheckpointFace>();
        var rect = face.Object.Get<UiRect>()!;
        face._art = UiKit.Stretch("Art", rect).Object.Add<UiRawImage>();
        face._art.IsTarget = false;
        face._shade = UiKit.ScrimBand(rect, bottom: true, height: 0.5f, alpha: 0.85f);
        face._lock = UiKit.Image("Lock", rect, corner, corner, new Vector2(-0.07f * width), new Vector2(0.2f * width), UiKit.Ink, HudIcons.Get(HudIcons.Lock));
        face._caption = Words("Caption", 0.33f, 0.12f);
        face._number = Words("Num", 0.02f, 0.3f);
        MenuSkin.OneLine(face._number, 0.3f);
        return face;

        LocText Words(string name, float at, float size) =>
            UiKit.Text(name, rect, low, low, new Vector2(0f, at * width), new Vector2(0.9f * width, 1.1f * size * width), Maths.RoundToInt(size * width), TextAlign.Center, UiKit.Ink, bold: true);
    }

    /// <param name="card">A checkpoint, or 100 for the waves beyond.</param>
    /// <param name="best">The last wave that was reached beyond; 0 for none.</param>
    public void Show(string mapId, int card, bool locked, int best = 0)
    {
        var beyond = card == NightmareRules.FinalWave;
        _art.Texture = CheckpointArt.Load(mapId, card, locked);
        _lock.Enabled = locked;
        _caption.Text = !beyond ? "WAVE" : best > 0 ? string.Create(CultureInfo.InvariantCulture, $"BEST {best}") : "";
        _number.Text = beyond ? NightmareRules.Word : card.ToString(CultureInfo.InvariantCulture);
        (_caption.Color, _number.Color) = locked ? (UiTheme.LockedInk, UiTheme.LockedInk) : (UiTheme.Accent, UiKit.Ink);
        Alpha = 1f;
    }
}
