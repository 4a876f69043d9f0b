/*
 * Draws one track as a card and reports presses on it. Create makes the card and its medals once;
 * Show then repaints them from a build, and OnUpdate animates the medal that was reached last. A
 * press changes nothing here: it calls buy with the wanted level, and the card moves on only when
 * Show is called with a build that has it. Show also stores the level in _levelNow, from which the
 * next press and the next animation are worked out.
 */
using System.Globalization;

namespace Quellor;

/// <summary>One track: what it gives now and next, and its five medals. A press buys a level, a press on a medal all levels up to it.</summary>
public sealed class PrestigeTile : Component
{
    private const float MedalSize = 52f, Pops = 0.25f;

    private readonly Medal[] _medals = new Medal[PrestigeWebData.MedalCount];
    private Color _color;
    private LocText _value = null!, _level = null!, _closed = null!;
    /// <summary>
    /// Lies so far back that the animation counts as over from the first frame, and no medal swells
    /// before Pop is called.
    /// </summary>
    private double _poppedAt = -10;
    private int _popped;
    /// <summary>
    /// Stays -1 until the first Show, which keeps levels that were already there from being
    /// animated as if just bought.
    /// </summary>
    private int _levelNow = -1;

    private sealed record Medal(UiButton Button, UiImage Disc, UiImage Ring, UiImage Star, UiImage Lock, UiText Mark);

    public PrestigeTrack Track { get; private set; }

    public UiButton Button { get; private set; } = null!;

    /// <param name="buy">Told the level that is wanted.</param>
    public static PrestigeTile Create(UiRect column, PrestigeTrack track, Action<PrestigeTile, int> buy)
    {
        // The button's action needs the tile, but the tile is added to the button's own object.
        // The variable therefore exists first and is filled below; the action reads it only when
        // pressed.
        PrestigeTile tile = null!;
        // The level is read at the time of the press, so it follows the last Show. No upper limit
        // is checked here.
        var button = column.Tile(track.ToString(), 0f, () => buy(tile, tile._levelNow + 1));
        var card = button.Object.Get<UiRect>()!;
        card.Object.Get<UiStack>()!.FitSelf = false;
        card.Grow = 1f;
        // Track and _color have to be set before tile.Build, which takes the names, marks and
        // stripe colour from them.
        tile = card.Object.Add<PrestigeTile>(made => (made.Track, made._color, made.Button) = (track, PrestigeArt.ColorOf(PrestigeWebData.PathOf(track)), button));
        tile.Build(card, buy);
        return tile;
    }

    /// <param name="playerLevel">Decides how far the track is open.</param>
    /// <param name="canEdit">There is more to do than to look.</param>
    public void Show(PrestigeBuild build, int playerLevel, bool canEdit)
    {
        var level = build.Level(Track);
        // Compares with the level of the last Show, so it must come before _levelNow is
        // overwritten. A reset lowers the level and animates nothing.
        if (canEdit && level > _levelNow && _levelNow >= 0) Pop(level);
        _levelNow = level;
        _value.Text = PrestigeWebData.NowNextText(Track, level);
        _value.Color = level > 0 ? _color : UiKit.Ink;
        _level.Text = string.Create(CultureInfo.InvariantCulture, $"{level} / {PrestigeWebData.MaxLevelOf(Track)}");
        // Stays 0 while no medal is locked, which leaves the text at the end of the row empty.
        var closed = 0;
        for (var i = 0; i < _medals.Length; i++)
        {
            var state = PrestigeWebData.MedalState(Track, i, level, playerLevel);
            // Only the first locked medal counts. The level asked about is the one after the
            // higher of the bar's lock and the previous medal's mark: with a lock at 4 and a
            // previous mark of 6, it is level 7.
            if (state == PrestigeMedal.Locked && closed == 0) closed = PrestigeWebData.LevelOpening(Track, Math.Max(PrestigeWebData.BarLock(Track, playerLevel), i > 0 ? PrestigeWebData.MedalMark(Track, i - 1) : 0) + 1);
            Paint(_medals[i], state, canEdit);
        }

        _closed.Text = closed > 0 ? $"LEVEL {closed}" : "";
    }

    protected override void OnUpdate()
    {
        // Runs from 0 to 1 while Pops goes by and then stays at 1. The scale falls from 1.35 to 1
        // with it, and is 1.175 halfway.
        var part = Maths.Clamp01((float)(Clock.RealTime - _poppedAt) / Pops);
        // The parent of the disc is the medal's face, so ring, star, lock and number grow along
        // with it.
        _medals[_popped].Disc.Rect.Parent!.Scale = new Vector2(1.35f - 0.35f * part);
    }

    private void Build(UiRect card, Action<PrestigeTile, int> buy)
    {
        var stripe = UiKit.Image("Stripe", card, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(5f, 0f), _color).Rect;
        (stripe.Floats, stripe.AnchorMax) = (true, new Vector2(0f, 1f));
        var head = card.Line(30f);
        var name = head.Text(UiTheme.TypeRole.Caption, PrestigeWebData.TrackName(Track), UiKit.Ink);
        _level = head.Text(UiTheme.TypeRole.Caption, align: TextAlign.Right);
        (name.Wrap, _level.Wrap, _level.Rect.Grow) = (false, false, 1f);
        _value = card.Text(UiTheme.TypeRole.Value);
        _value.Wrap = false;
        card.Gap();
        var row = card.Line(MedalSize, 10f);
        for (var i = 0; i < _medals.Length; i++)
        {
            // Declared inside the loop so that each medal's action keeps its own mark. Capturing i
            // instead would leave them all with its final value.
            var mark = PrestigeWebData.MedalMark(Track, i);
            _medals[i] = BuildMedal(row, mark, () => buy(this, mark));
        }

        _closed = row.Text(UiTheme.TypeRole.Caption, align: TextAlign.Right, ink: UiTheme.InkFaint);
        (_closed.Wrap, _closed.Rect.Grow, _closed.FontSize) = (false, 1f, UiTheme.Readable(18));
    }

    private static Medal BuildMedal(UiRect row, int mark, Action clicked)
    {
        var middle = new Vector2(0.5f);
        var place = row.AddChild("Medal");
        place.SizeDelta = new Vector2(MedalSize, 0f);
        var face = UiKit.Image("Face", place, middle, middle, Vector2.Zero, new Vector2(MedalSize), Color.Clear);
        var button = face.Object.Add<UiButton>();
        button.Walk = UiWalk.PointersOnly;
        button.Clicked += clicked;
        var disc = Part("Disc", PrestigeArt.Disc, 1f);
        var ring = Part("Ring", PrestigeArt.Ring, 1f);
        var star = Part("Star", PrestigeArt.Star, 0.72f);
        var padlock = Part("Lock", HudIcons.Get(HudIcons.Lock), 0.5f);
        var text = UiKit.Text("Mark", face.Rect, middle, middle, Vector2.Zero, new Vector2(MedalSize), 22, TextAlign.Center, UiKit.Ink, bold: true);
        (text.Raw, text.Text) = (true, Numbers.Of(mark));
        return new Medal(button, disc, ring, star, padlock, text);

        // The size is a share of MedalSize: 0.72 makes the star 37.44 wide, 0.5 the lock 26.
        UiImage Part(string name, Sprite? sprite, float size) => UiKit.Image(name, face.Rect, middle, middle, Vector2.Zero, new Vector2(size * MedalSize), Color.White, sprite);
    }

    /// <summary>
    /// The state picks what stands on the disc: a star when lit, the padlock when locked, the
    /// number for Next and Later. A locked medal without a padlock sprite stays bare.
    /// </summary>
    private void Paint(Medal medal, PrestigeMedal state, bool canEdit)
    {
        var lit = state == PrestigeMedal.Lit;
        // In a view that can't be edited, the next medal looks just like the later ones.
        var hot = state == PrestigeMedal.Next && canEdit;
        medal.Disc.Color = lit ? _color : new Color(0.1f, 0.12f, 0.13f);
        medal.Ring.Color = lit ? Color.White : hot ? UiTheme.Accent : UiKit.Ink.WithAlpha(0.26f);
        (medal.Star.Enabled, medal.Star.Color) = (lit, ButtonSkin.DarkInk);
        (medal.Lock.Enabled, medal.Lock.Color) = (state == PrestigeMedal.Locked && medal.Lock.Sprite is not null, UiTheme.InkFaint);
        (medal.Mark.Enabled, medal.Mark.Color) = (state is PrestigeMedal.Next or PrestigeMedal.Later, hot ? UiKit.Ink : UiTheme.InkDim);
        // What does nothing, or is too small for a finger, lets the press through to the tile.
        var can = canEdit && !MenuKit.ForFingers && state is (PrestigeMedal.Next or PrestigeMedal.Later);
        (medal.Button.Interactable, medal.Button.Object.Get<UiImage>()!.IsTarget) = (can, can);
    }

    /// <summary>The medal that the new level belongs to.</summary>
    private void Pop(int level)
    {
        // The one before may still be on its way back.
        _medals[_popped].Disc.Rect.Parent!.Scale = Vector2.One;
        // Looks for the first medal whose mark reaches the level, and stops at the last one at the
        // latest. With marks 1, 3 and 5, level 4 belongs to the third medal, index 2.
        _popped = 0;
        while (_popped < _medals.Length - 1 && PrestigeWebData.MedalMark(Track, _popped) < level) _popped++;
        _poppedAt = Clock.RealTime;
    }
}
