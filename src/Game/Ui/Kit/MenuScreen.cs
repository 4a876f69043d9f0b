namespace Quellor;

/// <summary>
/// What every full screen of the game is made on: a canvas over whatever is there, with a backdrop, a title and hints. A screen says in
/// <see cref="Build"/> what it holds. The way back, the focus, and what lies below it are looked after here.
/// </summary>
public abstract partial class MenuScreen : Component
{
    /// <summary>Of the page's content, from the edges of the screen.</summary>
    public const float Margin = 96f, TitleRoom = 190f;

    /// <summary>Of the hints, from the lower edge.</summary>
    protected const float HintsAt = 40f;

    private Canvas _canvas = null!;
    private CanvasGroup _all = null!;
    private CanvasGroup _look = null!;
    private Action? _closed;

    /// <summary>For fingers, hints are buttons.</summary>
    public static float HintRoom => MenuKit.ForFingers ? HintsAt + UiTheme.ButtonH(primary: false) + 16f : 110f;

    public bool Showing { get; private set; }

    /// <summary>The whole canvas, also where a phone's screen has holes.</summary>
    protected UiRect Root { get; private set; } = null!;

    /// <summary>Everything that can be read or used, clear of a phone's holes.</summary>
    protected UiRect Safe { get; private set; } = null!;

    /// <summary>The room between title and hints; what is put there stands below each other.</summary>
    protected UiRect Body { get; private set; } = null!;

    protected KeyHintBar Hints { get; private set; } = null!;

    protected static int HintSize => MenuKit.Compact ? 28 : 24;

    protected BlurBackdrop Blur { get; set; } = null!;

    /// <summary>Darkness over what lies behind.</summary>
    protected UiImage Dim { get; set; } = null!;

    /// <summary>The spot at which the camera of the main menu stands meanwhile; empty for where it is.</summary>
    public virtual string Stage => "";

    protected virtual string Title => "";

    /// <summary>Of the canvas, at least; a screen always lies over those that were there before.</summary>
    protected virtual int Layer => 100;

    /// <summary>What is below shows no texts or controls meanwhile.</summary>
    protected virtual bool HidesBelow => true;

    /// <summary>It is hidden when it closes, and opened again as it was.</summary>
    protected virtual bool Stays => false;

    /// <summary>What it does in <see cref="Animate"/>, the player has asked for a moment before.</summary>
    protected virtual bool ActsLate => false;

    /// <summary>The control that keys and pads begin at.</summary>
    protected virtual UiSelectable? First => Safe.Object.GetInChildren<UiSelectable>();

    /// <summary>Opens a new screen over everything else; one that is open already stays as it is.</summary>
    /// <param name="closed">Called once, when the player leaves it.</param>
    /// <param name="prepare">Tells the screen what it needs to know before it is built.</param>
    public static T Open<T>(Action? closed = null, Action<T>? prepare = null) where T : MenuScreen, new()
    {
        if (Find<T>() is { } there) return there;
        var screen = new SceneObject($"[{typeof(T).Name}]").Add(prepare ?? (static _ => { }));
        screen.Open(closed);
        return screen;
    }

    public void Open(Action? closed = null)
    {
        _closed = closed;
        if (Showing) return;
        Showing = true;
        _canvas.Object.SetActive(true);
        UiEvents.Open(this);
        var fromPage = HidesBelow && Stack.Count > 0;
        Enter();
        CoverBelow();
        (Mouse.Locked, Mouse.Visible) = (false, true);
        OnOpened();
        if (fromPage) TurnPage();
        Focus(First);
    }

    /// <summary>The player is done here.</summary>
    public void Close()
    {
        if (!Showing) return;
        var closed = _closed;
        Leave();
        if (HidesBelow) Top?.TurnPage();
        if (!Stays) Object.DestroyNow();
        closed?.Invoke();
    }

    /// <summary>Fills <see cref="Body"/>, or <see cref="Safe"/> where a screen has a frame of its own.</summary>
    protected abstract void Build();

    /// <summary>Each time that the screen opens, after it was built.</summary>
    protected virtual void OnOpened() { }

    /// <summary>Each time that it is left, whoever closed it; also when it goes with its scene.</summary>
    protected virtual void OnClosed() { }

    /// <summary>What hid it has gone; time to say what holds now.</summary>
    protected virtual void OnUncovered() { }

    /// <summary>The player has gone on to another control.</summary>
    protected virtual void OnMoved() => MenuSound.Hover();

    /// <summary>Each frame while the screen is open, whatever lies over it.</summary>
    protected virtual void Animate() { }

    /// <summary>Each frame in which the keys are this screen's.</summary>
    protected virtual void ReadKeys() { }

    /// <summary>Escape, or the pad's east button.</summary>
    protected virtual void Back()
    {
        MenuSound.Back();
        Close();
    }

    /// <summary>It takes the place of another page.</summary>
    private void TurnPage()
    {
        MenuSound.Page();
        ComeIn();
    }

    /// <summary>Everything but the hints comes in from the left.</summary>
    protected void ComeIn() => Safe.Object.GetOrAdd<PageFade>().Play();

    /// <summary>What lies between the screen and whatever is behind it.</summary>
    protected virtual void BuildBackdrop()
    {
        Blur = BlurBackdrop.Create(Root);
        Dim = MenuKit.FillImage("Dim", Root, new Color(0.012f, 0.014f, 0.017f, BlurBackdrop.Supported ? 0.8f : 0.9f));
        Dim.IsTarget = true;
        if (!RenderQuality.Fast) UiTheme.MenuShade(Root, 0.6f);
    }

    /// <summary>Takes the picture that the screen lies on.</summary>
    protected virtual void CoverBelow()
    {
        if (!Blur.Exists()) return;
        Blur.Capture(live: !HidesBelow);
        if (HidesBelow && RenderQuality.Fast) Blur.Absorb(Dim);
    }

    protected sealed override void OnCreated()
    {
        _canvas = MenuKit.Canvas("Canvas", Layer, Object.Transform);
        Root = _canvas.Rect;
        _all = Root.Object.Add<CanvasGroup>();
        BuildBackdrop();
        var all = MenuKit.Safe(Root);
        _look = all.Object.Add<CanvasGroup>();
        Safe = UiKit.Stretch("Page", all);
        if (Title.Length > 0) MenuKit.PageTitle(Safe, Title);
        Body = UiKit.Stretch("Body", Safe).Stretch(Margin, HintRoom, Margin, Title.Length > 0 ? TitleRoom : Margin);
        Body.Object.Add<UiStack>(static stack => stack.Spacing = MenuParts.UsualGap);
        Hints = KeyHintBar.Create(all, new Vector2(1f, 0f), new Vector2(-64f, HintsAt), HintSize);
        Hints.Set(KeyHintBar.Select, KeyHintBar.Back(Back));
        Build();
        _canvas.Object.SetActive(false);
    }

    protected sealed override void OnUpdate()
    {
        if (!Showing) return;
        _byItself = !ActsLate;
        Animate();
        _byItself = false;
        if (Destroyed || !Showing) return;
        _all.Interactable = Ready;
        // Also behind what still covers it: the first press then finds something chosen.
        if (ReferenceEquals(Top, this)) KeepFocus();
        if (!OnTop) return;
        if (Mouse.Locked) (Mouse.Locked, Mouse.Visible) = (false, true);
        if (!BackReady || KeysAreTaken) return;
        if (MenuInput.BackPressed()) Back();
        else if (Ready && !Hints.Press()) ReadKeys();
    }

    protected override void OnDestroyed()
    {
        if (!Showing) return;
        // It went with its scene: nobody pressed anything.
        var settled = _settledAt;
        DropHalfWord();
        Leave();
        if (Top is null) _settledAt = settled;
    }

    private void Leave()
    {
        if (!Showing) return;
        Showing = false;
        _closed = null;
        if (Blur.Exists()) Blur.Clear();
        if (_canvas.Exists()) _canvas.Object.SetActive(false);
        Exit();
        UiEvents.Close(this);
        OnClosed();
    }
}
