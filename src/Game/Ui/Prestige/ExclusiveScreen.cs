/*
 * Shows and sells the levels that points buy after the prestige tracks are full. Register puts the
 * entry into the hub; Build makes a card per visible slot and keeps the widgets of each medal in
 * _stats, which Refresh walks to write levels, bars and button labels. Buy asks PrestigeWeb for
 * the purchase and redraws nothing itself: new levels reach the screen through
 * PrestigeWeb.Changed. The line under the points holds a hint, or the reason for a refusal until
 * OnMoved resets it.
 */
using System.Globalization;

namespace Quellor;

/// <summary>Where points go once every track is full: a card for the player and one for each companion, with a medal for his health and one for his damage.</summary>
public sealed class ExclusiveScreen : MenuScreen
{
    private const string Help = "1 POINT = +2% HEALTH OR DAMAGE";
    private const int Columns = 4;
    private const float FaceSize = 84f, MedalSize = 46f;

    /// <summary>
    /// Indexed by the tier from ExclusiveRules.Medal, which has to stay within 0 to 3. Tier 0 is
    /// the dark disc, on which Refresh draws a faint star.
    /// </summary>
    private static readonly Color[] MedalColors = [new(0.22f, 0.23f, 0.25f), new(0.86f, 0.56f, 0.28f), new(0.8f, 0.83f, 0.86f), new(1f, 0.8f, 0.26f)];

    private readonly List<Stat> _stats = [];
    private LocText _points = null!, _line = null!;

    private sealed record Stat(int Slot, ExclusiveStat Kind, UiImage Disc, UiImage Star, LocText Level, LocText Next, ProgressBar Bar, UiButton Buy)
    {
        public int Field => ExclusiveRules.FieldOf(Slot, Kind);
    }

    protected override string Title => "EXCLUSIVE";

    /// <summary>
    /// The entry's count stays 0 until prestige is fully invested, as the screen asks for that
    /// first.
    /// </summary>
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubEntry.Add(new(HubGroup.Profile, 16, "EXCLUSIVE", static () => Open<ExclusiveScreen>())
    {
        Name = "Exclusive", Icon = HudIcons.Medal, Shown = static () => !ExclusiveRules.PointsRemoved, News = static () => PrestigeWeb.FullyInvested ? PrestigeWeb.AvailablePoints : 0,
    });

    protected override void Build()
    {
        var facts = Safe.Column(4f).Place(Vector2.One, Vector2.One, new Vector2(-Margin, -58f), new Vector2(900f, 100f));
        _points = facts.Text(UiTheme.TypeRole.Heading, ink: UiTheme.Accent, align: TextAlign.Right);
        _line = facts.Text(UiTheme.TypeRole.Caption, align: TextAlign.Right);
        var list = MenuList.Create(Body).Content;
        // Room for the rings around what is chosen.
        list.Object.Get<UiStack>()!.Padding = new Vector4(6f);
        var grid = list.Grid(Columns);
        // Which companions get a card is settled here: Refresh only rewrites cards that exist. It
        // has to run after this loop, because the labels and buttons start without their texts.
        foreach (var slot in ExclusiveRules.VisibleSlots(static kind => CompanionRoster.IsUnlocked(CompanionDefs.Get(kind)))) BuildCard(grid, slot);
        PrestigeWeb.Changed.Listen(this, Refresh);
        Refresh();
        OnMoved();
    }

    /// <summary>A refusal stands until the player goes on.</summary>
    protected override void OnMoved()
    {
        base.OnMoved();
        // The plain help shows below the unlock level and again once all is invested; the demand
        // to fill prestige stands only in between.
        _line.Text = PrestigeWeb.Level >= ExclusiveRules.UnlockLevel && !PrestigeWeb.FullyInvested ? "FILL ALL PRESTIGE FIRST" : Help;
        _line.Color = UiTheme.InkDim;
    }

    private void BuildCard(UiRect grid, int slot)
    {
        // A slot without a companion kind is the player's own: who stays null, and the rank
        // insignia, YOU and the slot's tag take the places of portrait, name and role.
        var who = ExclusiveRules.KindOf(slot) is { } kind ? CompanionDefs.Get(kind) : null;
        var card = grid.Card(gap: 12f);
        var head = card.Line(FaceSize, 16f);
        var frame = head.AddChild("Portrait");
        frame.SizeDelta = new Vector2(FaceSize, 0f);
        if (who is null) frame.Icon(MenuKit.RankInsignia(Profile.Rank), FaceSize);
        else MenuArt.Show(MenuArt.Cover("Face", frame), CompanionPortraits.Get(who), UiTheme.HeaderFill);
        var words = head.Column(0f);
        words.Gap(10f);
        words.Text(UiTheme.TypeRole.Value, who?.displayName.ToUpperInvariant() ?? "YOU", who?.accent);
        MenuSkin.OneLine(words.Text(UiTheme.TypeRole.Caption, who?.roleName ?? ExclusiveRules.Tag(slot)));
        // ToArray builds the medals now. Left lazy, they would be made inside the loop below,
        // after the line of buttons, and so come after it in the card.
        var medals = Enum.GetValues<ExclusiveStat>().Select(stat => (Stat: stat, Parts: BuildMedal(card))).ToArray();
        var buttons = card.Line(UiTheme.ButtonH(primary: false), 10f);
        foreach (var (stat, (disc, star, level, next, bar)) in medals)
        {
            var button = buttons.Button("", () => Buy(slot, stat));
            button.Object.Name = $"Buy{slot}{stat}";
            button.Object.Get<UiRect>()!.Grow = 1f;
            _stats.Add(new Stat(slot, stat, disc, star, level, next, bar, button));
        }
    }

    private static (UiImage Disc, UiImage Star, LocText Level, LocText Next, ProgressBar Bar) BuildMedal(UiRect card)
    {
        // Two lines of words, which are larger on phones, and the bar below them.
        var line = card.Line(3f * UiTheme.TypeSize(UiTheme.TypeRole.Caption));
        var place = line.AddChild("Medal");
        place.SizeDelta = new Vector2(MedalSize, 0f);
        var (disc, star) = (place.Icon(PrestigeArt.Disc, MedalSize), place.Icon(PrestigeArt.Star, 0.7f * MedalSize));
        var words = line.Column(2f);
        var (level, next) = (words.Text(UiTheme.TypeRole.Caption, ink: UiKit.Ink), words.Text(UiTheme.TypeRole.Caption));
        MenuSkin.OneLine(level);
        MenuSkin.OneLine(next);
        return (disc, star, level, next, ProgressBar.Create(words));
    }

    private void Refresh()
    {
        _points.Text = PrestigeWeb.Level >= ExclusiveRules.UnlockLevel ? string.Create(CultureInfo.InvariantCulture, $"POINTS: {PrestigeWeb.AvailablePoints}") : "";
        foreach (var stat in _stats)
        {
            var level = PrestigeWeb.ExclusiveLevel(stat.Slot, stat.Kind);
            // One level gives both: the tier picks the colours of disc and star, the part fills
            // the bar.
            var (tier, part) = ExclusiveRules.Medal(level);
            (stat.Disc.Color, stat.Star.Color) = (MedalColors[tier], tier > 0 ? ButtonSkin.DarkInk : UiTheme.InkFaint);
            (stat.Level.Text, stat.Next.Text, stat.Bar.Part) = (ExclusiveRules.LevelLine(stat.Kind, level), ExclusiveRules.NowNext(stat.Field, level), part);
            MenuKit.LabelOf(stat.Buy).Text = ExclusiveRules.ButtonLabel(stat.Field, stat.Kind, level);
        }
    }

    private void Buy(int slot, ExclusiveStat stat)
    {
        // Asked before the purchase, so that the reason fits the state which the attempt met. It
        // is used only on a refusal, with the help in place of a null.
        var why = PrestigeWeb.CardWhyNot(slot, stat);
        if (PrestigeWeb.BuyCard(slot, stat))
        {
            MenuSound.Confirm();
            return;
        }

        MenuSound.Refuse();
        (_line.Text, _line.Color) = (why ?? Help, UiTheme.Accent);
    }
}
