/*
 * Turns the player's kills into small signs around the crosshair. OnEarned shows the pay as a row
 * and, unless it was an assist, passes the kill to OnOwnKill, which counts the chain and may bring
 * up the multi-kill text and the challenge step. OnKillConfirmed only feeds the flash. Tick ages
 * all of these, and an age below 0 means that a text is idle. The time of the last kill and the
 * waiting challenge step are shared with the streak methods, so that kill and step find each other
 * in either order.
 */
namespace Quellor;

/// <summary>Beside the crosshair: what each kill paid, kills in quick succession, and a faint flash.</summary>
public sealed partial class KillJuice
{
    private const float ChainWindow = 4f, PopRise = 8f;
    private const int Rows = 4;

    private static readonly Vector2 Middle = new(0.5f);
    private static readonly Color FlashTint = new(1f, 0.93f, 0.8f, 0f);

    private readonly Pop[] _pops = new Pop[Rows];
    private readonly UiImage _flash;
    private readonly UiText _multi;
    private float _multiAge = -1f, _multiPop, _flashAlpha;
    private float _lastKill = -99f;
    private int _chain;
    private long _tickedIn = -1;

    /// <summary>
    /// Slot is the place on the display, 0 being the newest, and has nothing to do with the index
    /// in _pops.
    /// </summary>
    private sealed class Pop(UiText text)
    {
        public readonly UiText Text = text;
        public float Age = -1f, Y, Bounce;
        public int Slot, Amount;
        public Color Color;
        public string Reason = "";
    }

    public KillJuice(UiRect hud)
    {
        _flash = UiKit.Image("KillFlash", hud, Vector2.Zero, Middle, Vector2.Zero, Vector2.Zero, FlashTint, UiKit.Vignette);
        _flash.Rect.Stretch();
        _flash.Object.Transform.SiblingIndex = 0;
        _flash.Enabled = false;
        var root = UiKit.Rect("KillPopups", hud, Middle, Middle, Vector2.Zero, Vector2.Zero);
        for (var i = 0; i < Rows; i++)
            _pops[i] = new Pop(UiKit.Text("Pop" + Numbers.Of(i), root, Middle, new(0f, 1f), new(HudRules.PopX, HudRules.PopY), new(320f, 28f), HudRules.PopSize, TextAlign.TopLeft, UiKit.Ink, bold: true)) { Text = { Enabled = false } };
        _multi = UiKit.Text("Multi", root, Middle, Vector2.Zero, new(HudRules.MultiX, HudRules.MultiY), new(360f, 32f), HudRules.MultiSize, TextAlign.BottomLeft, UiKit.Ink, bold: true);
        _multi.Enabled = false;
        // Also makes this instance the one that the static OnChallengeStep writes to.
        _streak = MakeStreak(root);
    }

    public IEnumerable<UiText> Texts => _pops.Select(pop => pop.Text).Append(_multi).Append(_streak);

    public void OnEarned(int amount, PayReason reason)
    {
        if (amount <= 0 || reason.Kind is not (PayKind.Kill or PayKind.Headshot or PayKind.Melee or PayKind.Assist)) return;
        var colour = reason.Kind switch { PayKind.Headshot => GameSettings.HitMarkerColor(false, true), PayKind.Assist => UiKit.Dim, _ => UiKit.Ink };
        // Where the popups are off, only the row is left out; the chain below still counts the
        // kill.
        if (HudRules.MoneyPopups(HudPrefs.Mode, HudWave.Active)) Push(reason.Kind == PayKind.Kill ? "" : reason.Label, amount, colour);
        if (reason.Kind != PayKind.Assist) OnOwnKill();
    }

    public void OnKillConfirmed(bool headshot)
    {
        // Takes the stronger of two flashes, so several kills at once don't add up to a bright
        // one. A camera shake of 0 leaves no flash at all.
        if (!GameSettings.AvoidsFlashes) _flashAlpha = Math.Max(_flashAlpha, (headshot ? 0.13f : 0.09f) * Maths.Clamp01(GameSettings.CameraShake));
    }

    public void Tick(float delta)
    {
        foreach (var pop in _pops) TickPop(pop, delta);
        TickMulti(delta);
        TickStreak(delta);
        if (_flashAlpha <= 0f && !_flash.Enabled) return;
        _flashAlpha = Maths.MoveTowards(_flashAlpha, 0f, 0.45f * delta);
        _flash.Enabled = _flashAlpha > 0.002f;
        _flash.Color = FlashTint.WithAlpha(_flashAlpha);
    }

    /// <summary>Equal pay in quick succession adds up in one row; anything else takes the first row and moves the others down.</summary>
    private void Push(string reason, int amount, Color colour)
    {
        // Only the newest row can grow, and each payment sets its age back to 0, so the window
        // runs from the last one: 60 and then 60 again reads +$120.
        var pop = Array.Find(_pops, one => one is { Age: >= 0f and <= HudRules.PopGroupWindow, Slot: 0 } && one.Reason == reason);
        if (pop is null)
        {
            pop = _pops[0];
            // Settles on a free row if there is one, otherwise on the oldest.
            foreach (var one in _pops)
                if (pop.Age >= 0f && (one.Age < 0f || one.Age > pop.Age)) pop = one;
            foreach (var other in _pops)
            {
                if (other == pop || other.Age < 0f) continue;
                if (++other.Slot >= Rows) other.Age = Math.Max(other.Age, 0.7f);
            }

            (pop.Slot, pop.Amount, pop.Y, pop.Reason, pop.Color) = (0, 0, HudRules.PopY + 6f, reason, colour);
        }

        pop.Amount += amount;
        UiTheme.Style(pop.Text, HudScale.Font(HudRules.PopSize), bold: true);
        (pop.Age, pop.Bounce, pop.Text.Enabled) = (0f, 1f, true);
        pop.Text.Text = reason.Length == 0 ? "+$" + Numbers.Sum(pop.Amount) : $"{reason}  +${Numbers.Sum(pop.Amount)}";
    }

    private void OnOwnKill()
    {
        // The window runs from kill to kill, not from the first one: kills at 0, 3 and 6 s make a
        // chain of 3.
        _chain = Clock.Time - _lastKill <= ChainWindow ? _chain + 1 : 1;
        _lastKill = Clock.Time;
        // Catches a step that was told before its kill; OnChallengeStep covers the other order.
        // ShowStreak resets the step's time, so it isn't shown twice.
        if (Clock.Time - _step.At <= PairWindow) ShowStreak();
        // A refused claim costs the text and the sound, but the chain has already been counted and
        // goes on.
        if (_chain < 2 || !HudCentre.Claim(CentreChannel.MultiKill, CentrePrio.Streak, HudRules.MultiLife)) return;
        _multi.Text = _chain switch { 2 => "DOUBLE KILL", 3 => "TRIPLE KILL", 4 => "MULTI KILL", _ => "MULTI KILL  x" + Numbers.Of(_chain) };
        (_multi.Enabled, _multiAge, _multiPop) = (true, 0f, 1f);
        // One blast may kill many, and their ticks would add up.
        if (_tickedIn == Clock.Frame) return;
        _tickedIn = Clock.Frame;
        // Rises from 0 at a double kill to 5 at a chain of seven, and stays there.
        var step = Math.Min(_chain - 2, 5);
        AudioPlayer.Cue2D("UI/tick__row", Sfx.Beep, 0.38f + 0.03f * step, 1.3f + 0.08f * step, 1f + 0.07f * step);
    }

    private static void TickPop(Pop pop, float delta)
    {
        if (pop.Age < 0f) return;
        pop.Age += delta;
        if (pop.Age >= HudRules.PopLife)
        {
            (pop.Age, pop.Text.Enabled) = (-1f, false);
            return;
        }

        // The goal itself climbs by PopRise over the row's life, and a changed Slot moves it by
        // whole rows; the approach smooths both.
        pop.Y += Maths.Approach(22f, delta) * (HudRules.PopY - HudRules.RowPitch * pop.Slot + PopRise * pop.Age / HudRules.PopLife - pop.Y);
        pop.Bounce = Maths.MoveTowards(pop.Bounce, 0f, 8f * delta);
        (pop.Text.Rect.Position, pop.Text.Rect.Scale) = (new Vector2(HudRules.PopX, pop.Y), new Vector2(1f + 0.35f * pop.Bounce * pop.Bounce));
        pop.Text.Color = pop.Color.WithAlpha(pop.Color.A * Math.Min(Maths.Clamp01(pop.Age / 0.06f), Maths.Clamp01((HudRules.PopLife - pop.Age) / HudRules.PopFade)));
    }

    private void TickMulti(float delta)
    {
        if (_multiAge < 0f) return;
        _multiAge += delta;
        if (_multiAge >= HudRules.MultiLife)
        {
            (_multiAge, _multi.Enabled) = (-1f, false);
            return;
        }

        _multiPop = Maths.MoveTowards(_multiPop, 0f, 6f * delta);
        _multi.Rect.Scale = new Vector2(1f + 0.45f * _multiPop * _multiPop);
        // Without the channel the text is only invisible: it keeps ageing, and comes back if the
        // channel does before its time is up.
        var alpha = HudCentre.Holds(CentreChannel.MultiKill) ? Maths.Clamp01((HudRules.MultiLife - _multiAge) / 0.3f) : 0f;
        _multi.Color = Color.Lerp(UiKit.Ink, UiKit.Accent, 0.35f * _multiPop).WithAlpha(alpha);
    }
}
