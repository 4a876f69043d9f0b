/*
 * Plays the background of a map card from the time alone: first the map's name, then its pictures
 * in an endless round with captions. Create builds the layers once, Show takes in the pictures and
 * texts of one card, and Play sets alphas, picture windows and caption from the seconds it gets.
 * Pictures and shades hang under the component's own object, but name and caption lie in the other
 * rectangle, so switching the object off doesn't hide those two. Show has to come before Play for
 * each card, as it also resets the caption.
 */
namespace Quellor;

/// <summary>A new map behind its card: first its name, then a slow way through its pictures, each with a word on what it shows.</summary>
public sealed class MapReveal : Component
{
    /// <summary>Seconds in which only the name is there.</summary>
    public const float TitleHold = 2.5f;

    /// <summary>
    /// A picture travels longer than its turn lasts, because it already moves while it fades in
    /// over the one before: 4.6 + 0.9 = 5.5 seconds.
    /// </summary>
    private const float ShotTime = 4.6f, ShotFade = 0.9f, Travel = ShotTime + ShotFade;

    /// <summary>Where a picture is looked at, in shares of what doesn't fit, and how close, at the beginning and at the end.</summary>
    private static readonly (Vector2 From, Vector2 To, float Close, float Closer)[] Ways =
    [
        (new(0f, 0f),    new(0.15f, -0.2f), 1f,    0.86f),
        (new(-1f, 0.1f), new(1f, 0.1f),     0.88f, 0.88f),
        (new(0.3f, 0.4f), new(0f, 0f),      0.84f, 0.98f),
        (new(1f, -0.2f), new(-0.6f, 0f),    0.92f, 0.84f),
    ];

    private readonly UiRawImage[] _stills = new UiRawImage[2];
    private List<(Texture Picture, string Caption)> _shots = [];
    private UiImage _shade = null!, _side = null!;
    private CanvasGroup _name = null!, _caption = null!;
    private LocText _kicker = null!, _title = null!, _rank = null!, _says = null!;
    private int _told = -1;

    /// <param name="behind">Everything else of the screen lies over it.</param>
    /// <param name="safe">For its words.</param>
    public static MapReveal Create(UiRect behind, UiRect safe)
    {
        var all = UiKit.Stretch("MapReveal", behind);
        return all.Object.Add<MapReveal>(reveal => reveal.Build(all, safe));
    }

    public void Show(Brief? brief)
    {
        _shots = brief?.map is { } map ? UnlockBriefs.Stills(map.id) : [];
        // Without this, a new card whose first picture has the same index would keep the old
        // caption.
        _told = -1;
        _name.Alpha = _caption.Alpha = 0f;
        Object.SetActive(_shots.Count > 0);
        if (brief is null) return;
        (_kicker.Text, _title.Text, _rank.Text) = (brief.kicker, brief.title, $"{Profile.RankNumberText(brief.Rank)}  ·  {Profile.RankTitleUpper(brief.Rank)}");
    }

    /// <param name="time">Seconds since the card has come.</param>
    public void Play(float time)
    {
        _name.Alpha = Maths.Rise(0.1f, 0.6f, time) * (1f - Maths.Clamp01((time - 2.15f) / 0.45f));
        _title.Rect.Scale = new Vector2(1.06f - 0.06f * Maths.Rise(0f, TitleHold, time));
        // A map without pictures still gets its name, which is why this stands below the two lines
        // above.
        if (_shots.Count == 0) return;
        var shot = (int)(time / ShotTime);
        var into = time - shot * ShotTime;
        // The fade to the next picture: 0 until 3.7 seconds into the turn, 0.5 at 4.15 and 1 at
        // 4.6.
        var turn = Maths.Clamp01((into - ShotTime + ShotFade) / ShotFade);
        var alpha = Maths.Clamp01(time / 0.6f);
        // The lead of ShotFade hides the handover: at 4.6 seconds the second image is 0.9 / 5.5
        // along its way, and the first takes over the same picture at just that point.
        Look(_stills[0], shot, (into + ShotFade) / Travel, alpha);
        Look(_stills[1], shot + 1, (into - ShotTime + ShotFade) / Travel, alpha * turn);
        _shade.Color = Color.Black.WithAlpha(0.5f - 0.38f * Maths.Clamp01((time - 2.1f) / 0.7f));
        _side.Color = Color.Black.WithAlpha(0.92f * Maths.Clamp01((time - 2.3f) / 0.6f));
        Tell((turn > 0.5f ? shot + 1 : shot) % _shots.Count);
        // The text changes at half the fade, where the last factor is 0, so the swap isn't seen.
        _caption.Alpha = _says.Text.Length == 0 ? 0f : Maths.Clamp01((time - TitleHold - 0.3f) / 0.36f) * Maths.Clamp01(2f * MathF.Abs(turn - 0.5f));
    }

    private void Build(UiRect all, UiRect safe)
    {
        for (var i = 0; i < _stills.Length; i++)
        {
            _stills[i] = UiKit.Stretch("Still", all).Object.Add<UiRawImage>();
            _stills[i].IsTarget = false;
        }

        _shade = MenuKit.FillImage("Shade", all, Color.Clear);
        _side = UiKit.Image("Side", all, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Clear, MenuSkin.SweepSprite(right: true));
        (_side.Rect.AnchorMin, _side.Rect.AnchorMax) = (new Vector2(0.3f, 0f), Vector2.One);
        UiTheme.MenuShade(all, 0.9f);

        var middle = new Vector2(0.5f);
        var name = UiKit.Rect("MapName", safe, middle, middle, Vector2.Zero, new Vector2(1500f, 340f));
        _name = name.Object.Add<CanvasGroup>();
        _name.BlocksPointer = false;
        _kicker = Line(name, 130f, 30, UiTheme.Accent);
        _title = Line(name, 20f, 150, UiKit.Ink);
        MenuKit.Rule_(name, "Rule", middle, middle, new Vector2(0f, -84f), new Vector2(420f, 3f), UiTheme.Accent);
        _rank = Line(name, -122f, 26, UiTheme.InkDim);
        var caption = UiKit.Rect("Caption", safe, Vector2.Zero, Vector2.Zero, new Vector2(MenuScreen.Margin, MenuScreen.HintRoom + 30f), new Vector2(900f, 36f));
        _caption = caption.Object.Add<CanvasGroup>();
        UiKit.Image("Mark", caption, Vector2.Zero, Vector2.Zero, new Vector2(0f, 6f), new Vector2(4f, 24f), UiTheme.Accent);
        _says = UiKit.Text("Says", caption, Vector2.Zero, Vector2.Zero, new Vector2(18f, 0f), new Vector2(880f, 36f), 24, TextAlign.Left, UiKit.Ink, bold: true);
        _says.Tracking = 0.12f;
    }

    private static LocText Line(UiRect card, float y, int size, Color ink)
    {
        var middle = new Vector2(0.5f);
        var line = UiKit.Text("Line", card, middle, middle, new Vector2(0f, y), new Vector2(1500f, 1.2f * size), size, TextAlign.Center, ink, bold: true);
        line.Tracking = 0.08f;
        MenuSkin.OneLine(line, 0.4f);
        return line;
    }

    private void Tell(int shot)
    {
        if (shot == _told) return;
        _told = shot;
        _says.Text = _shots[shot].Caption;
    }

    /// <summary>A window that covers the screen wanders over the picture.</summary>
    private void Look(UiRawImage image, int shot, float part, float alpha)
    {
        (image.Texture, image.Color) = (_shots[shot % _shots.Count].Picture, Color.White.WithAlpha(alpha));
        var (wide, screen) = ((float)image.Texture.Width / image.Texture.Height, image.Rect.Width / Math.Max(1f, image.Rect.Height));
        // Goes by the running number and not by the picture's, so a lone picture also takes
        // another way on its next turn.
        var (from, to, close, closer) = Ways[shot % Ways.Length];
        var at = 0.65f * Maths.Clamp01(part) + 0.35f * Maths.Rise(0f, 1f, part);
        // The share of the picture that fills the screen without distortion. For a 16:9 picture on
        // a 4:3 screen that is 0.75 by 1, and a closeness of 0.88 makes it 0.66 by 0.88.
        var size = (wide > screen ? new Vector2(screen / wide, 1f) : new Vector2(1f, wide / screen)) * Maths.Lerp(close, closer, at);
        // In a way, -1 puts the window at one edge, 0 in the middle and 1 at the other edge.
        // Values within that range and a closeness of at most 1 keep it inside the picture.
        var corner = (Vector2.One - size) * 0.5f * (Vector2.One + Vector2.Lerp(from, to, at));
        image.Window = new Rect(corner.X, corner.Y, size.X, size.Y);
    }
}
