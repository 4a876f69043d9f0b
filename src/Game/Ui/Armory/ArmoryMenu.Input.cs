/*
 * Reads keys, pad and mouse once per call of ReadInput and turns them into moving, scrolling,
 * choosing or going back. Choosing ends in Activate, which opens a page, refuses, or hands over to
 * Buy, by the state that the row shows. Answers go through Flash and Say, which only set values
 * and timers; TickFeedback runs those down and also moves the money counter. Rows are addressed by
 * their index in _rows, and _selected and _scroll are kept through SaveCursor.
 */
namespace Quellor;

// Keys, pad and pointer; what choosing a row does, and how it is answered.
public sealed partial class ArmoryMenu
{
    /// <summary>Seconds that a direction is held until it repeats, and between two repeats.</summary>
    private const float RepeatDelay = 0.35f, RepeatRate = 0.075f;

    private const float StickOver = 0.6f, MouseStir = 2f;

    /// <summary>Seconds in which the same offer isn't paid for twice while the host hasn't charged yet.</summary>
    private const float PurchaseLock = 1f;

    private const float FlashTime = 0.35f, StatusTime = 1.8f, StatusFade = 0.4f;

    private int _held;
    private float _repeatAt;
    private Vector2 _lastMouse;
    private (Interactable? Station, int Money, float Until) _pending;
    /// <summary>
    /// Index of the flashing row; -1 for none.
    /// </summary>
    private int _flashRow = -1;
    private Color _flashColor;
    private float _flashLeft;
    private float _statusLeft;
    /// <summary>
    /// What the counter reads; -1 until it has shown an amount.
    /// </summary>
    private int _shownMoney = -1;
    private float _moneyRuns;

    private void ReadInput(bool grace)
    {
        var stick = Gamepad.LeftStick.Y;
        // Up wins when both directions are held. The stick counts only beyond 0.6 either way.
        var up = Keyboard.Held("upArrow") || Keyboard.Held("w") || Gamepad.Held("dpad/up") || stick > StickOver;
        var down = Keyboard.Held("downArrow") || Keyboard.Held("s") || Gamepad.Held("dpad/down") || stick < -StickOver;
        Walk(up ? -1 : down ? 1 : 0);

        var choose = Keyboard.Pressed("enter") || Keyboard.Pressed("numpadEnter") || Keyboard.Pressed("space") || Keyboard.Pressed("e") || Gamepad.Pressed("south");
        var drill = Keyboard.Pressed("rightArrow") || Keyboard.Pressed("d") || Gamepad.Pressed("dpad/right");
        var back = Keyboard.Pressed("leftArrow") || Keyboard.Pressed("a") || Keyboard.Pressed("backspace") || Gamepad.Pressed("east") || Gamepad.Pressed("dpad/left");
        // The |= runs Point even when a back key was pressed, so that the mouse position and the
        // wheel are still followed.
        back |= Point(grace);
        // A click in Point may have bought something that closes the menu, so nothing more is done
        // with a closed one. The same is asked again after Activate.
        if (!IsOpen) return;
        // Grace holds back choosing and clicking only; moving, scrolling and the back keys work
        // on.
        if (!grace && SelectedRow is { } row && (choose || (drill && row.Drills))) Activate(_selected);
        if (IsOpen && back) Back();
    }

    private void Walk(int direction)
    {
        var now = Clock.UnscaledTime;
        if (direction != 0 && (direction != _held || now >= _repeatAt))
        {
            // A new direction steps at once, waits 0.35 s and then repeats every 0.075 s: held
            // from 0, it steps at about 0, 0.35, 0.425 and 0.5. This compares with the direction
            // of the last call, so _held may change only afterwards.
            _repeatAt = now + (direction != _held ? RepeatDelay : RepeatRate);
            Step(direction);
        }

        _held = direction;
    }

    /// <returns>True when the way back was clicked.</returns>
    private bool Point(bool grace)
    {
        var at = Mouse.Position;
        var row = RowAt(at);
        // The pointer takes the selection only when it has moved by more than 2 since the last
        // call. A resting mouse would otherwise win it back from the keys. The list doesn't
        // follow, so rows don't slide away under the pointer.
        if (Vector2.DistanceSquared(at, _lastMouse) > MouseStir * MouseStir && row >= 0 && row != _selected && _rows[row].Selectable) Select(row, follow: false);
        _lastMouse = at;
        if (Mouse.Wheel != 0f) ScrollBy(Mouse.Wheel > 0f ? -1 : 1);
        if (!Mouse.Pressed("leftButton") || grace) return false;
        // A click beside the rows, or on one that can't be selected, counts only if it hits the
        // way back.
        if (row < 0 || !_rows[row].Selectable) return _back.Contains(at);
        Select(row, follow: false);
        Activate(row);
        return false;
    }

    private void Step(int direction)
    {
        // Passes over rows that can't be selected and doesn't wrap: with none left in that
        // direction, the selection stays and no sound is played.
        for (var i = _selected + direction; i >= 0 && i < _rows.Count; i += direction)
        {
            if (!_rows[i].Selectable) continue;
            Select(i, follow: true);
            AudioPlayer.PlayUi("UI/ui__click", 0.35f, Sfx.HitMarker, 0.1f, 0.55f);
            return;
        }
    }

    private void Select(int row, bool follow)
    {
        _selected = row;
        if (follow) EnsureVisible(row);
        SaveCursor();
        Paint();
    }

    /// <summary>A caption stays in sight with the first row below it.</summary>
    private void EnsureVisible(int row)
    {
        // With 8 rows in view and _scroll at 0, choosing row 8 scrolls to 1. The lower edge is
        // tested last, so the row itself wins over its caption if there isn't room for both.
        var top = row > 0 && _rows[row - 1].Kind == RowKind.Section ? row - 1 : row;
        if (top < _scroll) _scroll = top;
        if (row >= _scroll + _visibleRows) _scroll = row - _visibleRows + 1;
        _scroll = Math.Clamp(_scroll, 0, Math.Max(0, _rows.Count - _visibleRows));
        SaveCursor();
    }

    private void ScrollBy(int rows)
    {
        // The selection stays where it is, even when it scrolls out of sight. The inner Max keeps
        // the range valid for lists shorter than the view.
        var to = Math.Clamp(_scroll + rows, 0, Math.Max(0, _rows.Count - _visibleRows));
        if (to == _scroll) return;
        _scroll = to;
        SaveCursor();
        Paint();
    }

    private void Activate(int index)
    {
        var row = _rows[index];
        if (row.Kind == RowKind.Category)
        {
            if (row.Shown == MenuRowState.Locked) Deny(index, $"RANK {row.Quote.rank}");
            else Push(new Page(PageKind.Category, row.Category));
            return;
        }

        switch (row.Shown)
        {
            case MenuRowState.CantAfford:
                // NoMoney only flashes and writes, so the wallet is told of the refusal here.
                _user.wallet.Live()?.RaiseDenied();
                NoMoney(index);
                break;
            // The lock's own text comes first, then a rank if no kills are asked for, then the
            // kills.
            case MenuRowState.Locked: Deny(index, row.Quote.lockText ?? (row.Quote.kills < 1 ? $"RANK {row.Quote.rank}" : $"{row.Quote.kills} KILLS")); break;
            case MenuRowState.NotAvailable: Deny(index, "NOT AVAILABLE"); break;
            // Only a rack opens a page; any other station in this state falls through to Buy.
            case MenuRowState.Upgrade when row.Station is WeaponRack rack: Push(new Page(PageKind.Gun, Gun: rack.weapon)); break;
            case MenuRowState.Owned: Have(index, "ALREADY OWNED"); break;
            case MenuRowState.Full: Have(index, "ALREADY FULL"); break;
            case MenuRowState.Attached: Have(index, "ALREADY ATTACHED"); break;
            default: Buy(index, row); break;
        }
    }

    private void Buy(int index, Row row)
    {
        var (now, money) = (Clock.UnscaledTime, Money);
        // The same station is held back for up to a second while the balance hasn't dropped. With
        // 3000 and a gun for 1200, a second press at 3000 is ignored, while at 1800 it counts as a
        // new purchase. Another station isn't held back.
        if (_pending.Station == row.Station && now < _pending.Until && money >= _pending.Money) return;
        switch (_user.TryPurchase(row.Station))
        {
            case PlayerCombat.PurchaseResult.CantAfford: NoMoney(index); break;
            case PlayerCombat.PurchaseResult.Closed: Deny(index, "ARMORY CLOSED"); break;
            case PlayerCombat.PurchaseResult.Unavailable: Deny(index, "CAN'T BUY THAT NOW"); break;
            default:
                // Keeps the balance from before TryPurchase; one read afterwards might already be
                // reduced, and the lock would then outlast the charge.
                _pending = (row.Station, money, now + PurchaseLock);
                Flash(index, Green);
                Say("", Green);
                (_refresh, _burstUntil) = (BurstInterval, now + BurstTime);
                if (row.Offer!.MenuClosesOnBuy) Close();
                break;
        }
    }

    private void Flash(int row, Color color) => (_flashRow, _flashColor, _flashLeft) = (row, color, FlashTime);

    private void Say(string text, Color color)
    {
        (_status.Text, _status.Color) = (text, color);
        // An empty text leaves no time to run, so TickFeedback doesn't touch it.
        _statusLeft = text.Length > 0 ? StatusTime : 0f;
    }

    private void Deny(int row, string text)
    {
        Flash(row, Grey);
        Say(text, GreySelected);
        AudioPlayer.PlayUi("UI/ui__deny", 0.5f, Sfx.Deny, 0.4f);
    }

    /// <summary>
    /// Shares Deny's sound but plays it more softly, and answers in green: the player lacks
    /// nothing.
    /// </summary>
    private void Have(int row, string text)
    {
        Flash(row, Green);
        Say(text, Green);
        AudioPlayer.PlayUi("UI/ui__deny", 0.35f, Sfx.Deny, 0.25f);
    }

    private void NoMoney(int row)
    {
        Flash(row, Grey);
        Say(BuyRules.NeedText(_rows[row].Quote.price, Money), GreySelected);
    }

    private void TickFeedback(float delta)
    {
        SayWayBack();
        TickSweep(delta);
        var money = Money;
        // The first amount appears at once. Later ones close ten times the gap per second, but at
        // least 400: a gap of 1000 shrinks by 200 in 0.02 s, and one under 40 by up to 8.
        _moneyRuns = _shownMoney < 0 ? money : Maths.MoveTowards(_moneyRuns, money, Math.Max(Math.Abs(money - _moneyRuns) * 10f, 400f) * delta);
        if (Maths.RoundToInt(_moneyRuns) is var shown && shown != _shownMoney) _money.Text = MenuText.Money(_shownMoney = shown);

        if (_flashRow >= 0)
        {
            _flashLeft -= delta;
            // Painted once more after the time has run out, before the row is forgotten, so that
            // the last state drawn is that of a finished flash.
            PaintFlash();
            if (_flashLeft <= 0f) _flashRow = -1;
        }

        if (_statusLeft <= 0f) return;
        _statusLeft -= delta;
        // Full strength until the last 0.4 s, then fading: with 0.2 s left, alpha is 0.5.
        _status.Color = _status.Color.WithAlpha(Maths.Clamp01(_statusLeft / StatusFade));
        if (_statusLeft <= 0f) _status.Text = "";
    }
}
