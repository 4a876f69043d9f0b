namespace Quellor;

// Who is on top. Only that screen can be used, and only once the press that brought it there can't be meant for it any more.
public abstract partial class MenuScreen
{
    /// <summary>Seconds in which a press still means what was there before, such as a key that is pressed twice.</summary>
    public const float SettleSeconds = 0.2f;

    /// <summary>The same in a list of people, for whoever stood in that row before.</summary>
    public const double ShuffleGuard = 0.4;

    /// <summary>The same where something has come by itself, and nobody has read it yet.</summary>
    protected const double UnreadSeconds = 1;

    /// <summary>After a click, the second half of a slow double click may come for as long.</summary>
    protected const double DoubleClick = 0.5;

    /// <summary>What happens now is done by an open screen, and not by the player.</summary>
    private static bool _byItself;

    private static readonly List<MenuScreen> Stack = [];

    /// <summary>On the steady clock: a screen may take long to build, and what was pressed before it could be seen isn't meant for it.</summary>
    private static double _settledAt, _backAt;

    private static long _takenFrame = -10;

    /// <summary>The control that was chosen last; the focus comes back to it.</summary>
    [Live]
    protected UiSelectable? Focused { get => field.Live(); private set; }

    /// <summary>The screen that the player uses, or null.</summary>
    [Live]
    public static MenuScreen? Top => Stack.FindLast(static screen => !screen.Destroyed);

    /// <summary>A screen is open, or was until a moment ago: what is pressed isn't meant for the match.</summary>
    public static bool HasHands => Stack.Count > 0 || Clock.SteadyTime < _settledAt;

    /// <summary>The last one has closed a moment ago, maybe by a click of which another half is still to come. Triggers of a pad click nothing.</summary>
    public static bool JustClosed => ByPointer && Stack.Count == 0 && Clock.SteadyTime < _settledAt - SettleSeconds + DoubleClick;

    /// <summary>Where the topmost screen that cares wants the camera of the main menu.</summary>
    public static string StageNow => Stack.FindLast(static screen => screen.Stage.Length > 0)?.Stage ?? "";

    /// <summary>Nothing lies over this screen.</summary>
    public bool OnTop => ReferenceEquals(Top, this) && !BootSplash.Showing && !LoadingScreen.Covers(_canvas);

    /// <summary>It is on top, and has been for long enough that presses are meant for it.</summary>
    public bool Ready => OnTop && !Busy && Clock.SteadyTime >= _settledAt;

    /// <summary>The same for presses that lead back.</summary>
    public bool BackReady => OnTop && !Busy && Clock.SteadyTime >= _backAt;

    /// <summary>Mice and fingers point at one thing after another; keys and pads are always on one.</summary>
    protected static bool ByPointer => InputDevices.LastUsed is InputKind.Mouse or InputKind.Touch;

    /// <summary>It waits for something else, and its own controls do nothing.</summary>
    protected virtual bool Busy => false;

    /// <summary>The player is in the middle of a word, or the topmost screen waits for a key. Whatever came now would lose him the rest.</summary>
    public static bool IsTyping => Top is PadKeypad or { Busy: true } || UiEvents.Selected?.Get<UiInput>() is { Busy: true };

    /// <summary>For what closes by itself while the player types: half a name is none, on a keyboard as on the keypad.</summary>
    protected static void DropHalfWord()
    {
        if (UiEvents.Selected?.Get<UiInput>() is { Busy: true } typed) typed.End(keep: false);
    }

    /// <summary>Somebody types, or a key is being captured; also the key that ends it does nothing else.</summary>
    private static bool KeysAreTaken
    {
        get
        {
            if (!UiEvents.SendNavigation) _takenFrame = Clock.Frame;
            return Clock.Frame - _takenFrame < 2;
        }
    }

    /// <summary>For how long nobody can mean what changes now. What was awaited comes by itself, too, as the player may have pressed again meanwhile.</summary>
    private static double NewSeconds => _byItself || Wait.Resuming ? UnreadSeconds : SettleSeconds;

    public static T? Find<T>() where T : MenuScreen => Stack.Find(static screen => screen is T { Destroyed: false }) as T;

    /// <summary>For a moment presses count for nothing: other things than before stand where the player has just pressed.</summary>
    /// <param name="backStays">The way back leads where it has led before, so that press counts.</param>
    /// <param name="seconds">How long; null for as long as what has changed needs.</param>
    protected void Settle(bool backStays = false, double? seconds = null)
    {
        _settledAt = Clock.SteadyTime + (seconds ?? NewSeconds);
        if (!backStays) _backAt = _settledAt;
        _all.Interactable = false;
        UiEvents.TurnPage(backStays ? Hints.WayBack : null);
    }

    /// <summary>Something has come or gone by itself: a press that was on its way meant what was there before. What an awaited answer or an open screen does needs no such word.</summary>
    public static void SettleUnread() => Top?.Settle(seconds: UnreadSeconds);

    /// <summary>Chooses a control for keys and pads: now, or when this screen is on top again. Raises its events anew.</summary>
    protected void Focus(UiSelectable? control)
    {
        Focused = control;
        if (!ReferenceEquals(Top, this)) return;
        UiEvents.Select(null);
        if (MenuInput.Last != MenuDevice.Touch && control.Exists()) UiEvents.Select(control.Object);
    }

    /// <summary>A click beside everything, or a control that went, leaves nothing chosen: then it is the one before, or the first.</summary>
    private void KeepFocus()
    {
        if (!Root.Exists()) return;
        if (UiEvents.Selected is { Active: true } chosen && chosen.Transform.IsBelow(Root.Transform))
        {
            var control = chosen.Get<UiSelectable>();
            if (Ready && MenuInput.Last != MenuDevice.Touch && !ReferenceEquals(control, Focused)) OnMoved();
            Focused = control;
        }
        else if (MenuInput.Last != MenuDevice.Touch) UiEvents.Select((Focused is { Running: true, Interactable: true } before ? before : Successor())?.Object);
    }

    /// <summary>What was chosen has gone by itself, as people leave a list: what stands above it there comes next, or else the first. A press that was on its way meant neither.</summary>
    private UiSelectable? Successor()
    {
        if (ByPointer || Focused is not { Running: false, Walk: UiWalk.Nearest } gone) return First.Live();
        var next = gone.Neighbour(Vector2.UnitY) ?? First.Live();
        if (next is { Running: true }) Settle(backStays: true, Math.Max(ShuffleGuard, _settledAt - Clock.SteadyTime));
        return next;
    }

    private void Enter()
    {
        if (Top is { } below) below.KeepFocus();
        _canvas.Order = Math.Max(Layer, (Top?._canvas.Order ?? 0) + 10);
        Stack.Add(this);
        Restack();
    }

    private void Exit()
    {
        Stack.Remove(this);
        Restack();
        UiEvents.Select(null);
        if (Top is not { } below) return;
        below.KeepFocus();
        if (HidesBelow) below.OnUncovered();
    }

    private static void Restack()
    {
        // The match has his hands back at once.
        _settledAt = _backAt = Clock.SteadyTime + (Stack.Count > 0 ? NewSeconds : SettleSeconds);
        UiEvents.TurnPage();
        var hidden = false;
        for (var i = Stack.Count - 1; i >= 0; i--)
        {
            if (!Stack[i]._all.Exists()) continue;
            Stack[i]._all.Interactable = false;
            Stack[i]._look.Alpha = hidden ? 0f : 1f;
            hidden |= Stack[i].HidesBelow;
        }
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetScreens()
    {
        Stack.Clear();
        (_settledAt, _backAt, _takenFrame, _byItself) = (0, 0, -10, false);
    }
}
