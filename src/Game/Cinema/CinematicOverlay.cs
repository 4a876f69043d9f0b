namespace Quellor;

/// <summary>What lies over the picture while the camera tells something: bars, coloured edges, a flash, static, and who is watched. It only takes values.</summary>
internal sealed class CinematicOverlay
{
    /// <summary>Units from left to right that the words over a film need. In a narrower window they are smaller.</summary>
    public const float WordsWidth = 1_280f;

    private const int UnderHud = 8, OverHud = 90;

    /// <summary>Of the height of the picture, each bar.</summary>
    private const float BarShare = 0.085f;

    private const float LeastAlpha = 0.003f;

    private static readonly Vector2 Middle = new(0.5f);

    private readonly UiImage _barTop, _barBottom, _edge, _flash;
    private readonly UiRawImage _static;
    private readonly CanvasGroup _caption;
    private readonly LocText _kicker, _name, _promise;

    public CinematicOverlay(Transform owner)
    {
        var under = Canvas.Create("CinematicUnder", UnderHud, parent: owner).Rect;
        _edge = Layer("Edge", under, UiKit.Vignette);
        (_barTop, _barBottom) = (Bar("BarTop", 1f), Bar("BarBottom", 0f));
        Arrow = new ArrivalArrow(under);
        _caption = Caption(MenuKit.Safe(under), out _kicker, out _name, out _promise);
        var over = Canvas.Create("CinematicOver", OverHud, parent: owner);
        over.LeastWidth = WordsWidth;
        Over = over.Rect;
        _static = UiKit.Stretch("Static", Over).Object.Add<UiRawImage>();
        (_static.Texture, _static.IsTarget, _static.Enabled) = (Noise(), false, false);
        _flash = Layer("Flash", Over, UiKit.White);

        UiImage Bar(string name, float side) => Bare(UiKit.Image(name, under, new(0.5f, side), new(0.5f, side), Vector2.Zero, Vector2.Zero, Color.Black, UiKit.White));
    }

    /// <summary>Lies over the display; other layers hang here, below the flash.</summary>
    public UiRect Over { get; }

    public ArrivalArrow Arrow { get; }

    /// <param name="part">0 for none, 1 for the full height of the bars.</param>
    public void Letterbox(float part)
    {
        var height = Maths.Clamp01(part) * BarShare * 1080f;
        _barTop.Enabled = _barBottom.Enabled = height > 0.5f;
        if (_barTop.Enabled) _barTop.Rect.SizeDelta = _barBottom.Rect.SizeDelta = new Vector2(8_000f, height);
    }

    public void Edge(Color color) => Tint(_edge, color);

    public void Flash(float alpha) => Tint(_flash, Color.White.WithAlpha(Maths.Clamp01(alpha)));

    /// <summary>Another pattern in each frame.</summary>
    public void Static(float alpha)
    {
        _static.Enabled = alpha > LeastAlpha;
        if (!_static.Enabled) return;
        _static.Color = Color.White.WithAlpha(Maths.Clamp01(alpha));
        _static.Window = new Rect(Dice.Effects.Value, Dice.Effects.Value, 1.6f, 1.6f);
    }

    /// <param name="mate">Whose shoulder one looks over; null for nobody's.</param>
    /// <param name="away">The last one has lost the line and is on his way back.</param>
    /// <param name="last">After this wave the squad leaves, and nobody comes back.</param>
    public void Spectating(Combatant? mate, bool away, bool last)
    {
        _promise.Enabled = !last;
        _caption.Alpha = mate.Exists() || away ? 1f : 0f;
        _kicker.Text = away ? "AWAY" : "SPECTATING";
        if (mate.Exists() && GameSettings.ReadCallsign(mate.callsign) is var name && !_name.Text.Equals(name, StringComparison.OrdinalIgnoreCase)) _name.Text = name.ToUpperInvariant();
    }

    /// <summary>Whoever is away before anybody was followed is called by a word.</summary>
    public void ForgetMate() => _name.Text = GameSettings.ReadCallsign(null).ToUpperInvariant();

    private static void Tint(UiImage image, Color color)
    {
        image.Enabled = color.A > LeastAlpha;
        if (image.Enabled) image.Color = color;
    }

    private static UiImage Layer(string name, UiRect parent, Sprite sprite)
    {
        var image = UiKit.Stretch(name, parent).Object.Add<UiImage>();
        image.Sprite = sprite;
        return Bare(image);
    }

    private static UiImage Bare(UiImage image)
    {
        (image.IsTarget, image.Enabled) = (false, false);
        return image;
    }

    private static CanvasGroup Caption(UiRect root, out LocText kicker, out LocText name, out LocText promise)
    {
        var foot = new Vector2(0.5f, 0f);
        var caption = UiKit.Rect("Spectate", root, foot, foot, new(0f, 100f), new(1000f, 130f));
        UiKit.Image("SpectateBand", caption, Middle, Middle, new(0f, 4f), new(1100f, 190f), Color.Black.WithAlpha(0.42f), HudArt.CentreBand);
        kicker = UiKit.Text("SpectateKicker", caption, foot, foot, new(0f, 96f), new(1000f, 26f), 20, TextAlign.Bottom, UiTheme.Accent, bold: true);
        var who = UiKit.Text("SpectateName", caption, foot, foot, new(0f, 46f), new(1000f, 52f), 44, TextAlign.Bottom, UiKit.Ink, bold: true);
        who.Raw = true;
        UiKit.Image("SpectateRule", caption, foot, Middle, new(0f, 38f), new(300f, 2f), UiTheme.AccentA(0.8f), HudArt.Rule);
        promise = UiKit.Text("SpectateSub", caption, foot, foot, Vector2.Zero, new(1000f, 30f), 22, TextAlign.Bottom, UiKit.Ink);
        promise.Text = "You're back in when the wave is cleared";
        UiTheme.Apply(caption, hud: true);
        var group = caption.Object.Add<CanvasGroup>();
        (group.Alpha, group.BlocksPointer, name) = (0f, false, who);
        return group;
    }

    /// <summary>Grey dots in lines, of which some are brighter.</summary>
    private static Texture Noise()
    {
        const int width = 192, height = 108;
        var dice = new Dice(3);
        var dots = new uint[width * height];
        for (var y = 0; y < height; y++)
        {
            var line = dice.Chance(1f / 3f) ? 40 : 0;
            for (var x = 0; x < width; x++)
            {
                var grey = (uint)Math.Min(255, (int)dice.Range(0f, 255f) + line);
                dots[y * width + x] = 0xFF000000 | grey << 16 | grey << 8 | grey;
            }
        }

        return new Texture(width, height, dots, "CineNoise") { Mipmaps = false, Filter = TextureFilter.Sharp };
    }
}
