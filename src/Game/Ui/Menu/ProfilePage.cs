using System.Globalization;

namespace Quellor;

/// <summary>How far the player has come, and what every rank opens.</summary>
public sealed class ProfilePage : MenuPage
{
    private const float LadderRow = 54f, OwnWidth = 480f, LadderWidth = 936f;

    private readonly List<LadderLine> _ladder = [];
    private readonly LocText[] _lifetime = new LocText[3];
    private MenuList _ladderList = null!;
    private RankPlate _ownRank = null!;
    private TextField _callsign = null!;
    private UiButton _prestige = null!;
    private ListScroller _scroller = null!;
    private bool? _hintsScroll;

    private sealed record LadderLine(int Rank, UiImage Band, UiImage Icon, UiText Name, UiText Type, UiText Label);

    public override string Stage => "Profile";

    protected override string Title => "RANK";

    /// <summary>The list, which keys scroll.</summary>
    protected override UiSelectable First => _scroller;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubEntry.Add(new(HubGroup.Profile, 10, "RANK & UNLOCKS", static () => Open<ProfilePage>()) { Name = "Profile", Icon = HudIcons.Medal });

    protected override void Build()
    {
        var own = Choices(190f, OwnWidth, 16f);
        _ownRank = RankPlate.Create(own);
        own.Gap(6f);
        own.Heading("CAREER");
        var facts = own.Grid(3);
        ReadOnlySpan<string> captions = ["RUNS", "KILLS", "WAVES"];
        for (var i = 0; i < captions.Length; i++) _lifetime[i] = facts.Fact(captions[i]);
        own.Gap(6f);
        own.Heading("CALLSIGN");
        _callsign = TextField.Create(own, "CALLSIGN", PadKeypad.CallsignChars, GameSettings.CallsignMax, text =>
        {
            GameSettings.SetCallsign(text);
            _callsign.Text = GameSettings.Callsign;
        });

        own.Gap(6f);
        own.Heading("SOLDIER");
        _prestige = Row(own, "Prestige", "", OpenFrom<PrestigePage>);
        var outfit = Row(own, "Outfit", "OUTFIT", OpenFrom<OutfitPage>);

        var card = Safe.Card("UNLOCKS");
        (card.AnchorMin, card.AnchorMax) = (new Vector2(1f, 0f), Vector2.One);
        (card.OffsetMin, card.OffsetMax) = (new Vector2(-84f - LadderWidth, HintRoom), new Vector2(-84f, -72f));
        (card.Object.Get<UiStack>()!.FitSelf, card.Object.Get<UiStack>()!.Padding) = (false, new Vector4(0f, 0f, 0f, 58f));
        var place = card.AddChild("Ladder");
        place.Grow = 1f;
        _ladderList = MenuList.Create(place, 0f, LadderRow * 2f);
        foreach (var item in Unlocks()) _ladder.Add(BuildLadderLine(_ladderList.Content, item));
        _scroller = _ladderList.Object.Add<ListScroller>();
        _scroller.Left = _callsign.Input;
        MenuKit.Chain(_callsign.Input, _prestige, outfit);
        foreach (var row in (UiSelectable[])[_callsign.Input, _prestige, outfit]) (row.Walk, row.Right) = (UiWalk.Explicit, _scroller);
    }

    protected override void OnOpened()
    {
        Refresh();
        base.OnOpened();
    }

    protected override void OnUncovered() => Refresh();

    private static void OpenFrom<T>() where T : MenuScreen, new()
    {
        MenuSound.Confirm();
        Open<T>();
    }

    /// <summary>Icons are drawn when they are first wanted, which takes a while for all: one with each frame, while the player reads something else.</summary>
    internal static async void DrawIcons(Component owner)
    {
        foreach (var item in Unlocks())
        {
            HudIcons.Get(item.icon);
            await Wait.Frame(owner);
        }
    }

    private static IEnumerable<UnlockKinds.Info> Unlocks() => Enumerable.Range(1, Profile.MaxRank).SelectMany(UnlockKinds.InfoAt).Where(static item => !item.slot);

    private static LadderLine BuildLadderLine(UiRect content, UnlockKinds.Info item)
    {
        var left = new Vector2(0f, 0.5f);
        var row = UiKit.Rect("Row", content, left, left, Vector2.Zero, new Vector2(0f, LadderRow));
        var band = UiKit.Image("Band", row, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Clear, MenuSkin.SweepSprite(right: false));
        band.Rect.Stretch();
        MenuKit.Rule_(row, "Rule", Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(0f, 1f), UiKit.Ink.WithAlpha(0.06f)).Rect.AnchorMax = new Vector2(1f, 0f);
        var icon = UiKit.Image("Icon", row, left, new Vector2(0.5f), new Vector2(44f, 0f), new Vector2(34f), Color.White, HudIcons.Get(item.icon));
        (icon.KeepAspect, icon.Enabled) = (true, icon.Sprite is not null);
        var name = UiKit.Text("Name", row, left, left, new Vector2(84f, 0f), new Vector2(344f, LadderRow), 25, TextAlign.Left, UiKit.Ink, bold: true);
        MenuSkin.OneLine(name);
        name.Text = item.name;
        var type = UiKit.Text("Type", row, left, left, new Vector2(440f, 0f), new Vector2(320f, LadderRow), 19, TextAlign.Left, UiTheme.InkDim);
        MenuSkin.OneLine(type);
        type.Text = item.Line;
        var label = UiKit.Text("Rank", row, new Vector2(1f, 0.5f), new Vector2(1f, 0.5f), new Vector2(-32f, 0f), new Vector2(140f, LadderRow), 21, TextAlign.Right, UiTheme.InkDim, bold: true);
        label.Text = $"RANK {item.rank}";
        return new LadderLine(item.rank, band, icon, name, type, label);
    }

    /// <summary>Nothing in the list can be pressed.</summary>
    protected override void Animate()
    {
        var scrolls = ReferenceEquals(Focused, First);
        if (scrolls == _hintsScroll) return;
        _hintsScroll = scrolls;
        Hints.Set(scrolls ? new KeyHintBar.Hint("SCROLL", "↑ ↓", "↑ ↓") : KeyHintBar.Select, KeyHintBar.Back(Back));
    }

    private void Refresh()
    {
        var data = Profile.D;
        _ownRank.Refresh();
        _callsign.Text = GameSettings.Callsign;
        MenuKit.LabelOf(_prestige).Text = !PrestigeWeb.Unlocked ? $"PRESTIGE  ·  LEVEL {PrestigeWebData.FirstPointLevel}"
            : PrestigeWeb.AvailablePoints is > 0 and var points ? $"PRESTIGE  ·  {points} TO SPEND" : "PRESTIGE";
        ReadOnlySpan<int> counts = [data.runs, data.kills, data.wavesCleared];
        for (var i = 0; i < counts.Length; i++) _lifetime[i].Text = counts[i].ToString("N0", CultureInfo.InvariantCulture);

        var next = _ladder.Find(line => line.Rank > Profile.Rank)?.Rank;
        foreach (var line in _ladder)
        {
            var open = Profile.Rank >= line.Rank;
            line.Band.Color = line.Rank == next ? UiTheme.AccentA(0.2f) : Color.Clear;
            line.Icon.Color = open ? new Color(1f, 0.62f, 0.3f) : UiKit.Ink.WithAlpha(line.Rank == next ? 0.8f : 0.3f);
            line.Name.Color = open || line.Rank == next ? UiKit.Ink : UiTheme.LockedInk;
            line.Type.Color = open || line.Rank == next ? UiTheme.InkDim : UiTheme.InkFaint;
            line.Label.Color = open ? UiTheme.AccentA(0.85f) : line.Rank == next ? UiKit.Ink : UiTheme.InkFaint;
        }

        // The next thing to earn stands near the top.
        _ladderList.Offset = Math.Max(0f, (_ladder.FindIndex(line => line.Rank == next) - 3) * LadderRow);
    }

    /// <summary>Keys and pads move the list up and down.</summary>
    private sealed class ListScroller : UiSelectable, IMove
    {
        public bool Move(Vector2 direction)
        {
            if (direction.Y == 0f) return false;
            Object.Get<UiScroll>()!.Offset -= direction.Y * LadderRow * 3f;
            return true;
        }
    }
}
