namespace Quellor;

// Where the corners stand and how large their letters are. Looked at in every frame, done when the screen or a choice of the player has changed.
public sealed partial class PlayerHud
{
    /// <summary>How far from the upper edge something is in the way there.</summary>
    private const float TopHeight = 120f;

    private const float ButtonGap = 10f;

    /// <summary>Between which heights friends and the radio speak, and how far their plates may go down before they meet the player's health.</summary>
    private const float SpeechFoot = 212f, SpeechTop = 297f, MostDrop = 66f;

    private const float PerksWidth = 200f;

    /// <summary>How far armour reaches beyond health, and the name of a gun beyond those of perks.</summary>
    private const float ArmorWidth = 64f, GunWidth = 100f;

    /// <summary>Smaller, something at the lower edge can't be read.</summary>
    private const float LeastAtFoot = 0.8f;

    private static readonly TouchKey[] TouchKeys = Enum.GetValues<TouchKey>();

    private (HudMode Mode, int Wide, float K, int Width, int Height, Rect Safe, int Places, string Language) _laidOutFor;

    /// <summary>What the buttons take of a line's height, from the left.</summary>
    private readonly List<(float From, float To)> _across = [];

    private HudBox _vitals, _perks;
    private float _topCorner, _bannerCorner;

    private static bool IsFull => HudPrefs.Mode == HudMode.Full;

    /// <summary>How wide something at the top may be to stand clear of what hangs in the corners.</summary>
    public float TopRoom => RoomBeside(_topCorner);

    /// <summary>How far down the button for the next wave reaches in the middle of the upper edge; 0 without one.</summary>
    public float TopTaken => Object.Get<TouchControls>().Live()?.ButtonRectPx(TouchKey.Ready) is { } button ? (Screen.Height - button.Y) * HudScale.PerPixel + 10f : 0f;

    /// <summary>By how much what is said stands lower, so that with large letters there is room for the line below the crosshair.</summary>
    public float SpeechDrop => Math.Min(Crowding, MostDrop);

    /// <summary>What is missing between that line and those who speak.</summary>
    private float Crowding => GameSettings.Subtitles ? Math.Max(0f, SpeechTop - 0.5f * Root.Size.Y - ToastY + 1.2f * HudScale.Font(HudRules.ToastFont)) : 0f;

    /// <summary>
    /// Where something in the middle of the lower edge stands clear of health and money, also when buttons send it aside, and how large: above them,
    /// or between them and the rounds if it would reach up to whoever speaks, or across to the gear.
    /// </summary>
    /// <param name="least">How high it stands when there is room.</param>
    public (Vector2 At, float Scale) PlaceAtFoot(float width, float least, float height)
    {
        var (middle, half, aside) = (0.5f * Root.Size.X, 0.5f * width, Aside(0.5f * width, least, height));
        if (middle + aside - half >= _vitals.x1 + 40f || middle + aside + half <= _vitals.x0 - 40f) return (new Vector2(aside, least), 1f);
        var above = Math.Max(least, _vitals.y1 + 10f);
        var from = _vitals.x1 + ArmorWidth - middle;
        var scale = Math.Min(1f, (Between(least, height).To - GunWidth - from) / width);
        var isTaken = above + height > SpeechFoot - SpeechDrop || GearFrom < middle + half + ButtonGap;
        return isTaken && scale >= LeastAtFoot ? (new Vector2(from + half * scale, least), scale) : (new Vector2(Aside(half, above, height), above), 1f);
    }

    /// <summary>How far a line in the middle of the display goes aside, so that no button lies on it.</summary>
    /// <param name="half">Of its width.</param>
    /// <param name="foot">Above the lower edge.</param>
    public float Aside(float half, float foot, float height)
    {
        var ((from, to), middle) = (Room(2f * half, foot, height), 0.5f * Root.Size.X);
        return to < half ? Math.Max(to - half, Math.Min(0f, half - middle)) : Math.Clamp(from + half, 0f, Math.Max(0f, middle - half));
    }

    /// <summary>Where a line has the most room between the buttons and beside the names of perks, from the middle of the display.</summary>
    /// <param name="foot">Above the lower edge.</param>
    public (float From, float To) Between(float foot, float height) => Room(float.MaxValue, foot, height);

    /// <summary>The same for a line of this width: of the places where it has room, the nearest to the middle.</summary>
    private (float From, float To) Room(float width, float foot, float height)
    {
        var (unit, middle) = (HudScale.PerPixel, 0.5f * Root.Size.X);
        var (left, right) = (-middle, middle);
        if (_perks.y0 < foot + height && _perks.y1 > foot)
        {
            if (_perks.Cx > middle) right = _perks.x0 - middle;
            // Those in the middle leave no room beside them.
            else if (_perks.x1 < middle) left = _perks.x1 - middle;
        }

        if (Object.Get<TouchControls>().Live() is not { } glass) return (left, right);
        _across.Clear();
        foreach (var key in TouchKeys)
        {
            if (glass.ButtonRectPx(key) is { } button && button.Y * unit <= foot + height && button.Top * unit >= foot)
                _across.Add((button.X * unit - middle - ButtonGap, button.Right * unit - middle + ButtonGap));
        }

        _across.Sort(static (one, other) => one.From.CompareTo(other.From));
        var best = (From: left, To: left);
        foreach (var (from, to) in _across)
        {
            Take(left, Math.Min(from, right));
            left = Math.Max(left, to);
        }

        Take(left, right);
        return best;

        void Take(float from, float to)
        {
            var more = Math.Min(to - from, width) - Math.Min(best.To - best.From, width);
            if (more > 0f || (more == 0f && FromMiddle(from, to) < FromMiddle(best.From, best.To))) best = (from, to);
        }

        float FromMiddle(float from, float to) => Math.Max(0f, Math.Max(from + 0.5f * width, 0.5f * width - to));
    }

    /// <param name="corner">How far in from either side something reaches.</param>
    private float RoomBeside(float corner) => Root.Size.X - 2f * (corner + 24f);

    /// <summary>What hangs in the middle of the upper edge ends before it.</summary>
    private void LeaveTopTo(HudBox box)
    {
        var (corner, top) = (Math.Min(box.x1, Root.Size.X - box.x0), Root.Size.Y);
        if (box.y1 > top - TopHeight) _topCorner = Math.Max(_topCorner, corner);
        LeaveBannerTo(box);
    }

    private void LeaveBannerTo(HudBox box)
    {
        var from = Root.Size.Y + BannerTop;
        if (box.y1 > from - BannerHeight && box.y0 < from) _bannerCorner = Math.Max(_bannerCorner, Math.Min(box.x1, Root.Size.X - box.x0));
    }

    /// <summary>All of the column goes where the map goes.</summary>
    private void PlaceColumn(HudBox radar)
    {
        Column.SizeDelta = Root.Size;
        var (at, scale) = (Vector2.Zero, 1f);
        if (HudPlacement.Of(HudBlock.Map) is { } map)
            (at, scale) = (new Vector2(map.Box.x0 - map.Scale * radar.x0, map.Box.y1 - Root.Size.Y - map.Scale * (radar.y1 - Root.Size.Y)), map.Scale);
        (Column.Position, Column.Scale) = (at, new Vector2(scale));
    }

    private void ApplyLayout()
    {
        var now = (HudPrefs.Mode, HudPrefs.Width, HudScale.K, Screen.Width, Screen.Height, Device.SafeArea, HudPlacement.Stamp, Loc.Lang);
        if (now == _laidOutFor) return;
        _laidOutFor = now;
        var k = HudScale.K;
        // Hidden canvases are laid out only when they show again.
        (Root.SizeDelta, Root.Scale) = (_canvas!.Size / k, new Vector2(k));

        var usual = HudCoreLayout.Solve(HudPrefs.Mode, HudEdges.Now);
        _ammoRoot.Scale = new Vector2(usual.ammoScale * HudPlacement.Put(_ammoRoot, HudBlock.Ammo, new Vector2(usual.ammo.x1 - Root.Size.X, usual.ammo.y0)));
        _vitRoot.Scale = new Vector2(HudPlacement.Put(_vitRoot, HudBlock.Health, new Vector2(usual.vitals.x0, usual.vitals.y0)));
        (_vitals, _topCorner, _bannerCorner) = (HudPlacement.Of(HudBlock.Health)?.Box ?? usual.vitals, usual.radar.x1, 0f);
        _perks = HudPlacement.Of(HudBlock.Ammo)?.Box ?? new HudBox(usual.ammo.x1 - PerksWidth, usual.ammo.y0, usual.ammo.x1, usual.ammo.y0 + HudBlocks.Size(HudBlock.Ammo, HudPrefs.Mode).Y);
        foreach (var button in HudPlacement.KeepOut) LeaveTopTo(button);
        if (HudPlacement.Of(HudBlock.Ammo) is { } ammo) LeaveTopTo(ammo.Box);
        for (var block = HudBlock.Map; (int)block < HudBlocks.Count; block++)
            if (HudPlacement.Of(block) is { Moved: true, Box: var box }) LeaveBannerTo(box);
        PlaceColumn(usual.radar);
        LayOutAmmo();
        LayOutEquipment();
        LayOutVitals();
        LayOutMoney();
        LayOutMessages();
    }
}
