using System.Globalization;

namespace Quellor;

/// <summary>Where points will go once every track is full: a card for the player and one for each companion, with a medal for his health and one for his damage.</summary>
public sealed class ExclusiveScreen : MenuScreen
{
    private const string Help = "1 POINT = +2% HEALTH OR DAMAGE";
    private const int Columns = 4;
    private const float FaceSize = 84f, MedalSize = 46f;

    private static readonly Color[] MedalColors = [new(0.22f, 0.23f, 0.25f), new(0.86f, 0.56f, 0.28f), new(0.8f, 0.83f, 0.86f), new(1f, 0.8f, 0.26f)];

    private LocText _line = null!;

    protected override string Title => "EXCLUSIVE";

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubEntry.Add(new(HubGroup.Profile, 30, "EXCLUSIVE", static () => Open<ExclusiveScreen>()) { Name = "Exclusive", Icon = HudIcons.Medal, Shown = static () => !ExclusiveRules.PointsRemoved });

    protected override void Build()
    {
        var facts = Safe.Column(4f).Place(Vector2.One, Vector2.One, new Vector2(-Margin, -58f), new Vector2(900f, 100f));
        if (PrestigeWeb.Level >= ExclusiveRules.UnlockLevel)
            facts.Text(UiTheme.TypeRole.Heading, string.Create(CultureInfo.InvariantCulture, $"POINTS: {PrestigeWeb.ExclusivePoints}"), UiTheme.Accent, TextAlign.Right);
        _line = facts.Text(UiTheme.TypeRole.Caption, align: TextAlign.Right);
        var list = MenuList.Create(Body).Content;
        // Room for the rings around what is chosen.
        list.Object.Get<UiStack>()!.Padding = new Vector4(6f);
        var grid = list.Grid(Columns);
        foreach (var slot in ExclusiveRules.VisibleSlots(static kind => CompanionRoster.IsUnlocked(CompanionDefs.Get(kind)))) BuildCard(grid, slot);
        OnMoved();
    }

    /// <summary>A refusal stands until the player goes on.</summary>
    protected override void OnMoved()
    {
        base.OnMoved();
        _line.Text = PrestigeWeb.Level >= ExclusiveRules.UnlockLevel && !PrestigeWeb.FullyInvested ? "FILL ALL PRESTIGE FIRST" : Help;
        _line.Color = UiTheme.InkDim;
    }

    private void BuildCard(UiRect grid, int slot)
    {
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
        var stats = Enum.GetValues<ExclusiveStat>();
        foreach (var stat in stats) BuildStat(card, slot, stat);
        var buttons = card.Line(UiTheme.ButtonH(primary: false), 10f);
        foreach (var stat in stats)
        {
            var button = buttons.Button(ExclusiveRules.ButtonLabel(ExclusiveRules.FieldOf(slot, stat), stat, PrestigeWeb.ExclusiveLevel(slot, stat)), () => Refuse(slot, stat));
            button.Object.Name = $"Buy{slot}{stat}";
            button.Object.Get<UiRect>()!.Grow = 1f;
        }
    }

    private void BuildStat(UiRect card, int slot, ExclusiveStat stat)
    {
        var (field, level) = (ExclusiveRules.FieldOf(slot, stat), PrestigeWeb.ExclusiveLevel(slot, stat));
        var (tier, part) = ExclusiveRules.Medal(level);
        var line = card.Line(MedalSize + 10f);
        var place = line.AddChild("Medal");
        place.SizeDelta = new Vector2(MedalSize, 0f);
        place.Icon(PrestigeArt.Disc, MedalSize, MedalColors[tier]);
        place.Icon(PrestigeArt.Star, 0.7f * MedalSize, tier > 0 ? ButtonSkin.DarkInk : UiTheme.InkFaint);
        var words = line.Column(2f);
        MenuSkin.OneLine(words.Text(UiTheme.TypeRole.Caption, ExclusiveRules.LevelLine(stat, level), UiKit.Ink));
        MenuSkin.OneLine(words.Text(UiTheme.TypeRole.Caption, ExclusiveRules.NowNext(field, level)));
        ProgressBar.Create(words).Part = part;
    }

    private void Refuse(int slot, ExclusiveStat stat)
    {
        MenuSound.Refuse();
        (_line.Text, _line.Color) = (PrestigeWeb.CardWhyNot(slot, stat) ?? Help, UiTheme.Accent);
    }
}
