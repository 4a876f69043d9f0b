/*
 * OnEarned and OnDenied only set amounts, timers and pulses; TickMoney turns them into what is
 * seen, then passes its scale to TickChip and runs TickFeed. The number shown chases the wallet,
 * while the chip and the feed take their amounts from OnEarned alone. BuildMoney has to come
 * first, and LayOutMoney sets _moneyAt, from which the chip is placed too.
 */
namespace Quellor;

// Money rolls towards what the wallet holds. What comes in is summed beside it; what isn't a kill also says its reason.
public sealed partial class PlayerHud
{
    private const float ChipMerge = 1.2f;
    private const float ChipHold = 2f;
    private const float ChipFade = 0.45f;
    private const float FeedSeconds = 1.6f;

    /// <summary>In the order in which they came.</summary>
    private readonly List<FeedLine> _feed = [];
    private UiText _moneyText = null!;
    private UiText _moneyChip = null!;
    private UiRect _feedRoot = null!;
    private Vector2 _moneyAt;
    private int _displayedMoney;
    /// <summary>
    /// No sum shown so far equals it, so the first tick writes the text.
    /// </summary>
    private int _shownMoney = -1;
    /// <summary>
    /// Above zero it swells the number after a gain; below zero it dims it after a refusal.
    /// </summary>
    private float _moneyPulse;
    private float _moneyFlash;
    private int _chipAmount;
    private float _lastGainTime = -99f;
    private float _chipPop;

    /// <summary>
    /// Left is the seconds it still shows, and at zero or less the line is free for reuse. Y is its
    /// height above the lowest place.
    /// </summary>
    private sealed class FeedLine(UiText text)
    {
        public readonly UiText Text = text;
        public float Left, Y;
    }

    private void BuildMoney()
    {
        _moneyText = UiKit.Text("Money", _vitRoot, LowerLeft, LowerLeft, Vector2.Zero, new(300f, 50f), HudRules.MoneyFontFull, TextAlign.BottomLeft, UiKit.Ink, bold: true);
        _moneyChip = UiKit.Text("MoneyChip", _vitRoot, LowerLeft, LowerLeft, Vector2.Zero, new(220f, 34f), HudRules.ChipFontFull, TextAlign.BottomLeft, UiKit.Ok, bold: true);
        _feedRoot = UiKit.Rect("Feed", _vitRoot, LowerLeft, LowerLeft, Vector2.Zero, Vector2.Zero);
        MarkRoom.KeepOff(_moneyText.Rect);
        MarkRoom.KeepOff(_moneyChip.Rect);
    }

    /// <summary>Above health, or in one line with it.</summary>
    private void LayOutMoney()
    {
        _moneyAt = IsFull ? new Vector2(0f, 46f) : new Vector2(HudCoreLayout.CleanMoneyX + 30f, 0f);
        UiTheme.Style(_moneyText, IsFull ? HudRules.MoneyFontFull : HudRules.MoneyFontClean, bold: true);
        UiTheme.Style(_moneyChip, IsFull ? HudRules.ChipFontFull : HudRules.ChipFontClean, bold: true);
        _moneyText.Rect.Position = _moneyAt;
    }

    private void OnEarned(int amount, PayReason reason)
    {
        // Comes before the check for zero, so the report hears of empty payments too.
        var told = Report.Offer(amount, reason);
        if (amount == 0) return;
        _juice.OnEarned(amount, reason);
        _moneyPulse = _moneyFlash = _chipPop = 1f;
        // Each gain renews the time for merging: 100, then 50 and 25 at gaps of one second, show
        // as +$175. After a gap of more than 1.2 s the sum starts again.
        _chipAmount = _chipAmount > 0 && Clock.Time - _lastGainTime <= ChipMerge ? _chipAmount + amount : amount;
        _lastGainTime = Clock.Time;
        _moneyChip.Text = "+$" + Numbers.Sum(_chipAmount);
        if (reason.IsForFighting || told) return;
        if (!HudRules.MoneyPopups(HudPrefs.Mode, HudWave.Active)) return;
        var line = _feed.Find(one => one.Left <= 0f)
            ?? new FeedLine(UiKit.Text("Line", _feedRoot, LowerLeft, LowerLeft, Vector2.Zero, new(300f, 26f), HudRules.FeedFont, TextAlign.BottomLeft, UiKit.Ok, bold: true));
        // A reused line must go to the end, because TickFeed takes the order of the list for age.
        _feed.Remove(line);
        _feed.Add(line);
        var shown = reason.ToString();
        line.Text.Text = shown.Length > 0 ? $"+${Numbers.Sum(amount)}  {shown}" : "+$" + Numbers.Sum(amount);
        (line.Left, line.Y) = (FeedSeconds, -10f);
    }

    private void OnDenied()
    {
        _moneyPulse = -1f;
        AudioPlayer.Play2D(Sfx.Deny, 0.6f);
    }

    private void TickMoney(float delta)
    {
        var money = wallet!.Money;
        if (_displayedMoney != money)
        {
            // Covers a share of the gap, rounded up: 100 missing at a delta of 0.016 gives 9.6, so
            // 10. The least step of 1 lets it arrive, and Min and Max stop it from overshooting.
            var step = Math.Max(1, (int)MathF.Ceiling(6f * Math.Abs(money - _displayedMoney) * delta));
            _displayedMoney = _displayedMoney < money ? Math.Min(money, _displayedMoney + step) : Math.Max(money, _displayedMoney - step);
        }

        if (_displayedMoney != _shownMoney) _moneyText.Text = "$" + Numbers.Sum(_shownMoney = _displayedMoney);
        _moneyPulse = Maths.MoveTowards(_moneyPulse, 0f, 3f * delta);
        var scale = 1f + 0.12f * Math.Max(_moneyPulse, 0f);
        _moneyText.Rect.Scale = new Vector2(scale);
        // Keeps the number fully green while it counts up, since the colour uses twice the flash;
        // the fade starts once it has caught up.
        if (_displayedMoney < money) _moneyFlash = Math.Max(_moneyFlash, 0.5f);
        _moneyFlash = Maths.MoveTowards(_moneyFlash, 0f, 0.9f * delta);
        _moneyText.Color = _moneyPulse < -0.01f
            ? Color.Lerp(UiKit.Ink, UiKit.Dim, Maths.Clamp01(-_moneyPulse))
            : Color.Lerp(UiKit.Ink, UiKit.Ok, Maths.Clamp01(2f * _moneyFlash));
        TickChip(scale, delta);
        TickFeed(delta);
    }

    private void TickChip(float scale, float delta)
    {
        var age = Clock.Time - _lastGainTime;
        // Clearing the sum hides the chip. It stays opaque for 2 s, then fades over 0.45 s.
        if (age >= ChipHold + ChipFade) _chipAmount = 0;
        var visible = _chipAmount > 0 && HudRules.MoneyPopups(HudPrefs.Mode, HudWave.Active);
        Show(_moneyChip, visible);
        if (!visible) return;
        _chipPop = Maths.MoveTowards(_chipPop, 0f, 5f * delta);
        _moneyChip.Rect.Scale = new Vector2(1f + 0.25f * _chipPop);
        // Follows the width of the number as drawn, swelling included, so the two don't overlap.
        _moneyChip.Rect.Position = _moneyAt + new Vector2(_moneyText.PreferredWidth * scale + 14f, IsFull ? 4f : 2f);
        _moneyChip.Color = UiKit.Ok.WithAlpha(Maths.Clamp01((ChipHold + ChipFade - age) / ChipFade));
    }

    /// <summary>The newest stands lowest and moves the older ones up.</summary>
    private void TickFeed(float delta)
    {
        var (lowest, newer) = (IsFull ? 100f : 44f, 0);
        // Runs from the newest back, counting only lines that still show: their targets are 0, 25,
        // 50 and so on. A new line starts at -10 and slides up into place.
        for (var i = _feed.Count - 1; i >= 0; i--)
        {
            var line = _feed[i];
            if (line.Left <= 0f) continue;
            line.Left -= delta;
            Show(line.Text, line.Left > 0f);
            line.Y += (newer++ * 25f - line.Y) * Maths.Approach(14f, delta);
            line.Text.Rect.Position = new Vector2(0f, lowest + line.Y);
            line.Text.Color = UiKit.Ok.WithAlpha(Maths.Clamp01(2f * line.Left));
        }
    }
}
