/*
 * Builds a row with the rank badge, title, number, XP and progress bar, with the map badge at its
 * end, and fills it from Profile and MapBadges. Create lays the row out once and sets no words;
 * Refresh writes them. Nothing here updates by itself, so the owner has to call Refresh after
 * Create and again when rank or XP has changed.
 */
using System.Globalization;

namespace Quellor;

/// <summary>The player's rank: badge, title, and the way to the next one.</summary>
public sealed class RankPlate : Component
{
    private const float BadgeSize = 76f;

    /// <summary>Share of their size to which words may shrink. Beside a badge, phones leave little room.</summary>
    private const float Smallest = 0.45f;

    private UiImage _badge = null!;
    private LocText _title = null!;
    private LocText _number = null!;
    private LocText _xp = null!;
    private ProgressBar _bar = null!;
    private UiRect _mapBadge = null!;
    /// <summary>
    /// Starts at -1 so that the first Refresh also sets up the map badge at level 0; from then on
    /// it holds the level last drawn.
    /// </summary>
    private int _badgeShown = -1;

    public static RankPlate Create(UiRect parent)
    {
        var line = parent.Line(92f, 20f);
        var plate = line.Object.Add<RankPlate>();
        var place = line.AddChild("Badge");
        place.SizeDelta = new Vector2(BadgeSize, 0f);
        plate._badge = place.Icon(MenuKit.RankInsignia(1), BadgeSize);
        var words = line.Column(4f);
        plate._title = words.Text(UiTheme.TypeRole.Heading, ink: UiTheme.Accent);
        MenuSkin.OneLine(plate._title, Smallest);
        var facts = words.Line(26f);
        plate._number = facts.Text(UiTheme.TypeRole.Caption);
        plate._xp = facts.Text(UiTheme.TypeRole.Caption, align: TextAlign.Right);
        MenuSkin.OneLine(plate._number, Smallest);
        MenuSkin.OneLine(plate._xp, Smallest);
        plate._bar = ProgressBar.Create(words);
        plate._mapBadge = line.AddChild("MapBadge");
        plate._mapBadge.SizeDelta = new Vector2(BadgeSize, 0f);
        return plate;
    }

    public void Refresh()
    {
        var level = Profile.Level;
        _badge.Sprite = MenuKit.RankInsignia(level);
        _title.Text = Profile.RankTitleUpper(level);
        _number.Text = Profile.RankNumberText(level);
        _xp.Text = Xp(level);
        // Where there is no room for both at full size, they shrink alike.
        (_number.Rect.Grow, _xp.Rect.Grow) = (_number.PreferredWidth, _xp.PreferredWidth);
        if (MapBadges.Level != _badgeShown)
        {
            _badgeShown = MapBadges.Level;
            _mapBadge.Object.SetActive(_badgeShown > 0);
            MapBadgeArt.Show(_mapBadge, _badgeShown);
        }

        _bar.Part = level >= Profile.MaxLevel ? 1f : Profile.RankProgress;
    }

    private static string Xp(int level)
    {
        if (level >= Profile.MaxLevel) return "MAX LEVEL";
        // Both numbers count from the start of the current rank: if that is at 1,000 and the next
        // at 2,500, a total of 1,600 reads "600 / 1,500 XP". The invariant culture keeps the
        // commas whatever the system's language.
        var from = Profile.XpForRank(level);
        return string.Create(CultureInfo.InvariantCulture, $"{Profile.XP - from:N0} / {Profile.XpForRank(level + 1) - from:N0} XP");
    }
}
