namespace Quellor;

/// <summary>
/// Shows what a player has earned, a card at a time: by itself after a match and in the menu, and from the rank page whenever he wants to
/// look something up again.
/// </summary>
public sealed partial class UnlockBriefing : MenuScreen
{
    /// <summary>In the reel, cards that were left count as seen; the archive keeps nothing.</summary>
    public enum Mode { Archive, Reel }

    /// <summary>Said in a match of what will be explained after it.</summary>
    public const string CardLine = "BRIEFING AFTER MATCH";

    private const float CardOut = 0.16f, HoldSkip = 1f, FirstWait = 0.25f, MusicBelow = 0.45f;

    private static readonly Color Night = new(0.02f, 0.023f, 0.026f);

    private List<Brief> _cards = [];
    private Mode _mode;
    private int _index, _wanted = -1;

    /// <summary>On the steady clock, as is whatever counts from them: what a card shows may take long to make.</summary>
    private double _since, _leftAt;

    /// <summary>A key that was down before doesn't count until it is pressed anew.</summary>
    private double _heldSince = double.PositiveInfinity;

    /// <summary>The archive begins here; 0 is the player's own rank.</summary>
    private int _fromRank;

    private Brief Card => _cards[_index];

    private bool IsLast => _index == _cards.Count - 1;

    /// <summary>A card is just going.</summary>
    protected override bool Busy => _wanted >= 0;

    protected override bool ActsLate => true;

    /// <summary>Not the one that would lead elsewhere.</summary>
    protected override UiSelectable? First => _next;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubPopups.Add(5, static () => BriefingLedger.Pending, static () => OpenReel(), must: true);

    public static void OpenReel() => Open<UnlockBriefing>(prepare: static reel => reel._mode = Mode.Reel);

    /// <summary>At the first thing that a rank has brought, or the last before it.</summary>
    public static void OpenArchive(int rank = 0) => Open<UnlockBriefing>(prepare: reel => reel._fromRank = rank);

    /// <summary>These cards alone; looking at them keeps nothing.</summary>
    public static void OpenOn(params Brief[] cards) => Open<UnlockBriefing>(prepare: reel => reel._cards = [.. cards]);

    protected override void OnOpened()
    {
        MenuMusic.Duck = MusicBelow;
        if (_cards.Count > 0) Show(_index);
        _since += FirstWait;
    }

    protected override void OnClosed()
    {
        MenuMusic.Duck = 1f;
        if (_stage.Exists()) _stage.Object.DestroyNow();
    }

    protected override void Animate()
    {
        var time = Math.Max(0f, (float)(Clock.SteadyTime - _since));
        if (_wanted >= 0)
        {
            var left = 1f - (float)(Clock.SteadyTime - _leftAt) / CardOut;
            _look.Alpha = Math.Max(0f, left);
            if (left > 0f) return;
            Show(_wanted);
            time = 0f;
        }

        NameControls();
        Play(time);
        TickHold();
    }

    protected override void ReadKeys()
    {
        if (_mode == Mode.Archive && (Keyboard.Pressed("q") || Gamepad.Pressed("leftShoulder"))) Turn(-1);
        else if (_mode == Mode.Archive && (Keyboard.Pressed("e") || Gamepad.Pressed("rightShoulder"))) Turn(1);
        else if (Keyboard.Pressed("m") || Gamepad.Pressed("north")) _act?.Invoke();
    }

    /// <summary>Out of the archive; of the reel, one card on.</summary>
    protected override void Back()
    {
        if (_mode == Mode.Reel) Next();
        else base.Back();
    }

    private void Gather()
    {
        _cards = _mode == Mode.Reel ? BriefingLedger.Due() : BriefingLedger.Archive();
        if (_mode == Mode.Archive) _index = StartAt(_fromRank > 0 ? _fromRank : Profile.Rank);
    }

    private int StartAt(int rank)
    {
        var first = _cards.FindIndex(card => card.Rank == rank && card.reward is null);
        return first >= 0 ? first : Math.Max(0, _cards.FindLastIndex(card => card.Rank <= rank && card.reward is null));
    }

    private void Next()
    {
        if (_wanted < 0 && !Hurry()) GoOn();
    }

    private void GoOn()
    {
        MarkSeen();
        if (IsLast) Leave(null);
        else Turn(1);
    }

    /// <summary>Whoever goes on before a film has let the card speak gets to read it first: it comes only once.</summary>
    private bool Hurry()
    {
        var all = _words.Length;
        if (Card.kind == BriefKind.Map || WordsAt(Card) <= 0f || Clock.SteadyTime - _since >= all) return false;
        _since = Clock.SteadyTime - all;
        _scene.Live()?.Skip();
        // Nor does a second press right after it go on.
        Settle();
        return true;
    }

    private void Turn(int by)
    {
        if (_wanted >= 0 || _index + by < 0 || _index + by >= _cards.Count) return;
        (_wanted, _leftAt) = (_index + by, Clock.SteadyTime);
        MenuSound.Page();
    }

    private void SkipAll()
    {
        for (; ; _index++)
        {
            MarkSeen();
            if (IsLast) break;
        }

        Leave(null);
    }

    private void MarkSeen()
    {
        if (_mode == Mode.Reel) BriefingLedger.MarkSeen(Card);
    }

    /// <param name="then">Where to; nothing leads back to what lies below.</param>
    private void Leave(Action? then)
    {
        MenuSound.Back();
        Close();
        then?.Invoke();
    }

    /// <summary>Whoever holds a key or a button down has seen enough.</summary>
    private void TickHold()
    {
        var held = _mode == Mode.Reel && (Keyboard.Held("enter") || Keyboard.Held("space") || Keyboard.Held("escape") || Gamepad.Held("south") || Gamepad.Held("east"));
        if (!held) _heldSince = -1;
        // It closes what lies over the cards.
        else if (!OnTop) _heldSince = double.PositiveInfinity;
        else if (_heldSince < 0) _heldSince = Clock.SteadyTime;
        var part = held ? Maths.Clamp01((float)(Clock.SteadyTime - _heldSince - 0.2) / (HoldSkip - 0.2f)) : 0f;
        _hold.Rect.AnchorMax = new Vector2(part, 0f);
        if (part >= 1f) SkipAll();
    }
}
