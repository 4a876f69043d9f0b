/*
 * Builds the frame of the briefing screen once and its contents anew for each card. BuildBackdrop
 * has to come before Build, which hangs the map pictures in _behind. Show throws away the last
 * card's parts, lays out the new ones, starts sound and praise, and sets everything to time zero.
 * From then on Play gets the seconds since the card came and moves words, steps, chart, plate and
 * map pictures along. The buttons are remade with each card; they turn to another card, leave the
 * screen, or lead to a map or the prestige page.
 */
namespace Quellor;

// The frame, and what stands in it.
public sealed partial class UnlockBriefing
{
    /// <summary>Seconds after the card's own sound.</summary>
    private const float PraiseAfter = 0.55f;

    /// <summary>Seconds until a companion has shown most of what he is good for.</summary>
    private const float SceneAlone = 3.9f;

    private const float WordsWidth = 770f, HeadHeight = 96f, IconSize = 300f, ButtonWidth = 330f;

    /// <summary>
    /// Label and name in one: ShowButtons tells by it whether the focus was on this button, so both
    /// uses must stay the same.
    /// </summary>
    private const string Before = "PREVIOUS";

    private UiRect _behind = null!, _place = null!, _buttons = null!;
    private CanvasGroup _look = null!;
    private LocText _where = null!, _count = null!;
    private UiImage _hold = null!;
    private MapReveal _reveal = null!;
    /// <summary>
    /// Set for map cards and not cleared by Show, so it may belong to a card that is gone. Play
    /// tests the card's kind before it touches it.
    /// </summary>
    private CanvasGroup _told = null!;
    /// <summary>
    /// Hangs under the screen itself and not under _place, so emptying _place doesn't remove it;
    /// Show and OnClosed destroy it separately.
    /// </summary>
    private UnlockBriefingStage? _stage;
    private CompanionClip? _scene;
    private CanvasGroup? _plate;
    private BriefingWords _words = null!;
    private BriefingSteps? _steps;
    private PrestigeChart? _chart;
    private UiButton _next = null!;
    private (GameSettings.PromptScheme, PadFamily) _controls = InHand;
    /// <summary>
    /// On Clock.RealTime, unlike _since, so the two can't be compared.
    /// </summary>
    private double _praisedUntil;

    private static (GameSettings.PromptScheme, PadFamily) InHand => (GameSettings.Prompts, ControllerSettings.Family);

    /// <summary>What the card offers beside going on.</summary>
    private Action? _act;

    protected override void BuildBackdrop()
    {
        Dim = MenuKit.FillImage("Night", Root, Night);
        Dim.IsTarget = true;
        Dim.Object.Add<Anywhere>(tap => tap.screen = this);
        _behind = UiKit.Stretch("Behind", Root);
        UiTheme.MenuShade(_behind, 0.7f);
    }

    protected override void Build()
    {
        // OpenOn has already put its cards in, and gathering here would replace them.
        if (_cards.Count == 0) Gather();
        var top = new Vector2(0f, 1f);
        var head = UiKit.Text("Head", Safe, top, top, new Vector2(Margin, -0.5f * HeadHeight + 18f), new Vector2(700f, 36f), 24, TextAlign.Left, UiKit.Ink, bold: true);
        (head.Tracking, head.Text) = (0.16f, "UNLOCK BRIEFING");
        _count = UiKit.Text("Count", Safe, Vector2.One, Vector2.One, new Vector2(-Margin, -0.5f * HeadHeight + 18f), new Vector2(110f, 36f), 24, TextAlign.Right, UiTheme.InkDim, bold: true);
        _count.Raw = true;
        _where = UiKit.Text("Rank", Safe, Vector2.One, Vector2.One, new Vector2(-Margin - 120f, -0.5f * HeadHeight + 18f), new Vector2(760f, 36f), 24, TextAlign.Right, UiTheme.Accent, bold: true);
        MenuSkin.OneLine(_where);
        _reveal = MapReveal.Create(_behind, Safe);
        _place = UiKit.Stretch("Place", Safe).Stretch(Margin, HintRoom + 14f, Margin, HeadHeight);
        _look = _place.Object.Add<CanvasGroup>();
        // Room for three buttons and the two gaps between them: 3 * 330 + 2 * 20 = 1030.
        // ShowButtons makes no more than three for a card.
        _buttons = Safe.Line(gap: 20f).Place(Vector2.Zero, Vector2.Zero, new Vector2(Margin, HintsAt), new Vector2(3f * ButtonWidth + 40f, UiTheme.ButtonH(primary: false)));
        _hold = UiKit.Image("Hold", Root, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(0f, 4f), UiTheme.Accent);
        if (_mode == Mode.Archive && _cards.Count == 1) Hints.Set(KeyHintBar.Select, KeyHintBar.Back(Back));
        else if (_mode == Mode.Archive) Hints.Set(KeyHintBar.Select, new KeyHintBar.Hint("CARD", "Q / E", "LB / RB"), KeyHintBar.Back(Back));
        else Hints.Set(KeyHintBar.Select, new KeyHintBar.Hint("HOLD: SKIP ALL", "ENTER", "A"));
    }

    private void Show(int index)
    {
        (_index, _wanted, _since) = (index, -1, Clock.SteadyTime);
        _look.Alpha = 1f;
        // Walks over a copy, since destroying a child changes the list of children.
        foreach (var old in _place.Transform.Children.ToArray()) old.Object.DestroyNow();
        if (_stage.Exists()) _stage.Object.DestroyNow();
        (_stage, _scene, _plate, _steps, _chart) = (null, null, null, null, null);
        var card = Card;
        _where.Text = card.reward is null ? $"{Profile.RankNumberText(card.Rank)}  ·  {Profile.RankTitleUpper(card.Rank)}" : card.kicker;
        _count.Text = $"{Numbers.Of(index + 1)} / {Numbers.Of(_cards.Count)}";
        _reveal.Show(card.kind == BriefKind.Map ? card : null);
        var all = _place.Column(22f);
        var line = all.Line(gap: 56f);
        if (card.kind == BriefKind.Map) line.Gap();
        else ShowPlate(line.AddChild("Plate"), card);
        if (card.steps.Length > 0) _steps = BriefingSteps.Create(all, card.steps);
        var column = line.Column(12f, WordsWidth);
        if (card.kind == BriefKind.Map)
        {
            // The name of the place stands alone first.
            _told = column.Object.Add<CanvasGroup>();
            column.Gap();
            column = column.Card(gap: 12f);
        }

        _words = BriefingWords.Create(column, card, WordsAt(card));
        // Only once the plate has its place does its picture have a size.
        if (_plate.Exists() && !_chart.Exists()) Fill(_plate.Object.Get<UiRect>()!, card);
        ShowButtons();
        Sound(card);
        if (card.reward is not null) Praise(card);
        // Puts the new parts in their first state at once, else they could stand there in full
        // before Animate first runs.
        Play(0f);
        Settle();
    }

    /// <summary>Seconds in which there is only something to see.</summary>
    private static float WordsAt(Brief card) => card switch
    {
        { kind: BriefKind.Map }                    => MapReveal.TitleHold,
        { info.id: BriefingLedger.MomentId }       => PrestigeChart.Seconds * 0.5f,
        { companion: not null } when MenuCine.Live => SceneAlone,
        _                                          => 0f,
    };

    private void ShowPlate(UiRect place, Brief card)
    {
        place.Grow = 1f;
        _plate = place.Object.Add<CanvasGroup>();
        UiKit.Image("Bg", place, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Color(0.06f, 0.066f, 0.072f, 0.94f)).Rect.Stretch();
        var glow = UiKit.Image("Glow", place, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Color(0.56f, 0.52f, 0.45f, 0.5f), UiKit.SoftDot);
        glow.Rect.Stretch(20f, 20f, 20f, 20f);
        UiTheme.FramePanel(place, 26f, -6f);
        // With a chart in it the plate counts as filled, and Show doesn't call Fill.
        if (card.info.id == BriefingLedger.MomentId) _chart = PrestigeChart.Create(place);
    }

    /// <summary>The thing itself, or its sign.</summary>
    private void Fill(UiRect plate, Brief card)
    {
        // The plate takes the first that fits: a companion's film while MenuCine is live, then a
        // turning model, then the icon. Without the film a companion still gets his chance in the
        // studio below.
        if (card.companion is { } who && MenuCine.Live)
        {
            _scene = CompanionClip.Create(UiKit.Stretch("Scene", plate));
            _scene.Play(who.kind);
            return;
        }

        if (card.gun.Exists() || card.model is not null || card.companion is not null)
        {
            // The size of the picture comes from the plate, so the plate must have been laid out
            // by now.
            _stage = UnlockBriefingStage.Create(Object.Transform, plate.Size);
            if (_stage.Show(card))
            {
                var picture = UiKit.Stretch("Picture", plate).Object.Add<UiRawImage>();
                (picture.IsTarget, picture.Texture) = (false, _stage.Picture);
                // The window may get another shape while one reads.
                picture.Object.Add<UiAspect>(place => place.Aspect = (float)_stage.Picture.Width / _stage.Picture.Height);
                return;
            }

            // The studio had nothing to show, so it goes at once and the icon takes its place.
            _stage.Object.DestroyNow();
            _stage = null;
        }

        var middle = new Vector2(0.5f);
        var icon = UiKit.Image("Icon", plate, middle, middle, Vector2.Zero, new Vector2(IconSize), StationKinds.Open, HudIcons.Get(card.Icon));
        (icon.KeepAspect, icon.Enabled) = (true, icon.Sprite is not null);
    }

    /// <summary>Whoever takes another device in his hands reads what to press on that one.</summary>
    private void NameControls()
    {
        if (_controls == InHand) return;
        _controls = InHand;
        // Cards further on were worded when they were gathered, so they change too, not just the
        // one in view.
        foreach (var card in _cards)
            if (card.steps.Length > 0) card.steps = UnlockBriefs.Build(card.info).steps;
        _steps.Live()?.Say(Card.steps);
    }

    private void Play(float time)
    {
        _words.Play(time);
        _steps.Live()?.Play(time);
        _chart.Live()?.Play(time);
        if (_plate.Exists()) _plate.Alpha = Maths.Rise(0f, 0.42f, time);
        if (Card.kind != BriefKind.Map) return;
        _reveal.Play(time);
        // The first line begins at 2.62 seconds, within this rise from 2.3 to 2.8, so card and
        // words come together.
        _told.Alpha = Maths.Rise(MapReveal.TitleHold - 0.2f, MapReveal.TitleHold + 0.3f, time);
    }

    private void ShowButtons()
    {
        // Whoever goes back a card may want to go on going back.
        var goesBack = Focused?.Name == Before;
        foreach (var old in _buttons.Transform.Children.ToArray()) old.Object.DestroyNow();
        // Else the shortcut in ReadKeys would still do what the last card offered.
        _act = null;
        // Has to come before the button for going on is made, as that one is primary just when
        // nothing was offered here.
        if (Card.map is { } map && CanDeploy(map)) Offer("DEPLOY", () => Deploy(map));
        else if (Card.info.id is BriefingLedger.MomentId or BriefingLedger.PointsId) Offer("OPEN PRESTIGE", OpenPrestige);
        var on = _mode == Mode.Archive ? "NEXT" : IsLast ? "DONE" : "CONTINUE";
        if (_mode == Mode.Archive && IsLast) _next = Button("CLOSE", () => Leave(null));
        else _next = Button(on, Next, primary: _act is null);
        var before = _mode == Mode.Archive && _index > 0 ? Button(Before, () => Turn(-1)) : null;
        if (_mode == Mode.Reel && !IsLast) Button("SKIP ALL", SkipAll);
        // Back on the first card there is no such button any more, so the focus falls to the one
        // that goes on.
        Focus(goesBack && before is not null ? before : _next);

        void Offer(string label, Action act)
        {
            // Kept for ReadKeys, where M or the pad's north button does the same as a click.
            _act = act;
            Button(label, act, primary: true);
        }
    }

    private UiButton Button(string label, Action clicked, bool primary = false)
    {
        var button = _buttons.Column(0f, ButtonWidth).Button(label, clicked);
        if (primary) button.Object.Get<RaisedButton>()!.SetLook(ButtonLook.Primary);
        return button;
    }

    private static bool CanDeploy(MapInfo map) => map is { Unlocked: true, InBuild: true } && !UnlockBriefs.IsGuest;

    private void Deploy(MapInfo map)
    {
        // Marks this card alone; those after it in the reel aren't marked.
        MarkSeen();
        // While a match report is open, it changes the map itself, and the menu's own choice and
        // pages are left alone.
        if (Find<GameOverPanel>() is { } report)
        {
            Close();
            report.ChangeMap(map);
            return;
        }

        MenuSound.Confirm();
        MainMenu.Choose(map);
        Close();
        Find<ProfilePage>()?.Close();
        Find<MainMenu>()?.ShowPage(MainMenu.Page.Maps);
    }

    /// <summary>And on to the next card, when the player is done there.</summary>
    private void OpenPrestige()
    {
        MenuSound.Confirm();
        // GoOn waits until the page closes, so the card is marked and turned then and not at the
        // click.
        Open<PrestigePage>(closed: GoOn);
    }

    /// <summary>Command has a word for whoever has earned a map's gun, and finishes it before the next.</summary>
    private async void Praise(Brief card)
    {
        // Lets the card's own sound go first, and waits longer while earlier words still run: with
        // 2 seconds of them left it waits 2, not 0.55.
        await Wait.RealSeconds(this, Math.Max(PraiseAfter, (float)(_praisedUntil - Clock.RealTime)));
        // Things can change during the wait: the screen may have closed, another card may be up,
        // or a second call for the same card may have begun to speak.
        if (!Showing || !ReferenceEquals(Card, card) || Clock.RealTime < _praisedUntil) return;
        if (RadioLineRules.Clip(card.reward is { Gold: true } ? RadioLine.MissionAccomplished : RadioLine.GoodWorkSoldier) is not { } words) return;
        _praisedUntil = Clock.RealTime + words.Length;
        AudioPlayer.Play2D(words, 0.95f);
    }

    private static void Sound(Brief card)
    {
        // The first arm that fits wins, so the special cases stand above the kinds: an earned gun
        // gets its reward sound even if its kind is Gun.
        var (key, fallback, volume, pitch) = card switch
        {
            { info.id: BriefingLedger.MomentId } => ("UI/sting__levelup", Sfx.WaveEnd, 0.85f, 1.2f),
            { info.id: BriefingLedger.PointsId } => ("UI/sting__levelup", Sfx.WaveEnd, 0.55f, 1.2f),
            { reward: { } gun } => (gun.Gold ? "UI/rewardgun__gold" : "UI/rewardgun__unlock", Sfx.WaveEnd, 0.9f, 1.2f),
            { kind: BriefKind.Gun } => ("UI/ui__open", Sfx.Buy, 0.5f, 0.9f),
            { kind: BriefKind.Map } => ("Cinematic/arrival__hit", Sfx.WaveEnd, 0.6f, 0.8f),
            _ => ("UI/notice__side", Sfx.Beep, 0.4f, 1.2f),
        };
        AudioPlayer.Cue2D(key, fallback, volume, pitch);
    }

    /// <summary>A tap beside the buttons goes on, too.</summary>
    private sealed class Anywhere : Component, IPointerClick
    {
        public UnlockBriefing screen = null!;

        public void PointerClick(PointerEvent pointer)
        {
            // In the archive such a tap does nothing. In the reel it takes the same way as the
            // button, so Next ignores it while a card is going and may first bring up the words.
            if (screen is { Ready: true, _mode: Mode.Reel }) screen.Next();
        }
    }
}
