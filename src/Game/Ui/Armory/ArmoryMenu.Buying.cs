namespace Quellor;

// Paying, and how the menu answers.
public sealed partial class ArmoryMenu
{
    /// <summary>Seconds in which the same offer isn't paid for twice while the host hasn't charged yet.</summary>
    private const float PurchaseLock = 1f;

    private const float StatusTime = 1.8f;

    private const int ConfirmPrice = 2000;
    private const float ConfirmWindow = 3f;

    /// <summary>Seconds in which the key that was to close it doesn't pause the game instead, nor the one that bought vote for the next wave.</summary>
    private const double KeyGrace = 0.5;

    private double _soldAt = double.NegativeInfinity;

    /// <summary>It has closed by itself a moment ago, as something was bought.</summary>
    public bool JustSold => Clock.SteadyTime - _soldAt < KeyGrace;

    /// <summary>One of the keys that buy, whatever the player has put on it for the fight.</summary>
    public static bool BuyKeyPressed => Keyboard.Pressed("e") || Keyboard.Pressed("space") || Keyboard.Pressed("numpadEnter");

    private (Row? Row, float Until) _tapped;

    private (Interactable? Station, int Money, float Until) _pending;

    /// <summary>What a guest has bought last is still on its way: he has it when the host has charged for it.</summary>
    public bool AwaitsGoods => Clock.UnscaledTime < _pending.Until && Money >= _pending.Money;

    private void Buy(Row row, Interactable station)
    {
        if (!IsMeant(row)) return;
        var (now, money) = (Clock.UnscaledTime, Money);
        if (_pending.Station == station && AwaitsGoods) return;
        switch (_user.TryPurchase(station))
        {
            case PlayerCombat.PurchaseResult.CantAfford: NoMoney(row); break;
            case PlayerCombat.PurchaseResult.Closed: Deny(row, "ARMORY CLOSED"); break;
            case PlayerCombat.PurchaseResult.Unavailable: Deny(row, "CAN'T BUY THAT NOW"); break;
            default:
                _pending = (station, money, now + PurchaseLock);
                // A double click means one of them.
                UiEvents.TurnPage();
                row.View.Flash(Green);
                Haptics.Purchase();
                _status.Say("");
                (_refresh, _burstUntil) = (BurstInterval, now + BurstTime);
                if (!((IMenuOffer)station).MenuClosesOnBuy) break;
                _soldAt = Clock.SteadyTime;
                Close();
                break;
        }
    }

    /// <summary>A finger slips easily, so what costs much takes a second tap.</summary>
    private bool IsMeant(Row row)
    {
        var now = Clock.UnscaledTime;
        if (InputDevices.LastUsed != InputKind.Touch || row.Quote.price < ConfirmPrice || row.Quote.price > Money) return true;
        if (WaitsForTap(row))
        {
            // The same row may sell the next, dearer thing now.
            _tapped = default;
            return true;
        }

        _tapped = (row, now + ConfirmWindow);
        Answer(row, UiKit.Accent, "TAP AGAIN TO BUY", UiKit.Accent);
        AudioPlayer.PlayUi("UI/ui__click", 0.4f, Sfx.HitMarker, 0.12f, 0.8f);
        return false;
    }

    private bool WaitsForTap(Row row) => _tapped.Row == row && Clock.UnscaledTime < _tapped.Until;

    private void Deny(Row row, string why)
    {
        Answer(row, Grey, why, GreySelected);
        MenuSound.Refuse();
    }

    private void Have(Row row, string what)
    {
        Answer(row, Green, what, Green);
        MenuSound.Refuse(0.35f);
    }

    /// <summary>The wallet sounds by itself.</summary>
    private void NoMoney(Row row) => Answer(row, Grey, BuyRules.NeedText(row.Quote.price, Money), GreySelected);

    private void Answer(Row row, Color flash, string text, Color ink)
    {
        row.View.Flash(flash);
        row.View.Paint();
        _status.Say(text, StatusTime, ink);
    }
}
