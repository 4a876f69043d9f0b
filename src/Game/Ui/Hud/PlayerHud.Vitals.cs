/*
 * Shows health as a bar with a number, and armour as a thinner bar that fades in and out as a
 * group. BuildVitals creates everything once, LayOutVitals fits the scrim and the small labels to
 * the layout, and OnLateUpdate runs TickHealth and TickArmor each frame after checking that health
 * exists. Both compare with the values last shown, so texts are rewritten only on a change. For
 * armour a change also restarts the timer that decides when it steps back.
 */
namespace Quellor;

// Lower left: health, and armour while there is some. Numbers are for certainty, bars for the corner of the eye.
public sealed partial class PlayerHud
{
    private const float BarWidth = 300f;
    private const float HpBarH = 10f, HpBarY = 15f;
    private const float ArmorBarH = 4f, ArmorBarY = 7f;
    private const float HpTextX = 314f, ArmorIconX = 402f, ArmorTextX = 419f;
    private const float LowHealth = 0.35f;
    private const float ArmorLowFrac = 0.25f;

    /// <summary>Seconds after the last change from which armour steps back, and what is then left of it.</summary>
    private const float ArmorRestsAfter = 3f, ArmorResting = 0.6f;

    private static readonly Color ArmorBlue = new(0.5f, 0.74f, 1f);
    private static readonly Color ArmorLow = new(1f, 0.55f, 0.18f);

    private UiRect _vitRoot = null!;
    private UiImage _vitScrim = null!;
    private UiImage _hpFill = null!;
    private UiImage _hpBaseTick = null!;
    private UiText _hpText = null!;
    private UiText _hpBonusText = null!;
    private CanvasGroup _armorGroup = null!;
    private UiImage _armorFill = null!;
    private UiImage _armorIcon = null!;
    private UiText _armorText = null!;
    private UiText _armorLabel = null!;
    private float _shownMax = -1f;
    /// <summary>
    /// -1 means downed, so it starts at -2: the first tick then writes the text in either state.
    /// </summary>
    private int _shownHp = -2;
    private int _shownArmor = -1;
    private float _armorPop;
    private float _armorRests;
    /// <summary>
    /// A frame number. Starting at -10 it is already more than one frame old at frame 0, so a
    /// player without armour begins with the group hidden.
    /// </summary>
    private long _armorPointedAt = -10;

    private void BuildVitals()
    {
        _vitRoot = UiKit.Rect("Vitals", Root, LowerLeft, LowerLeft, Vector2.Zero, new(HudCoreLayout.VitWFull, HudCoreLayout.VitHFull));
        _vitScrim = UiKit.Image("VitalsScrim", _vitRoot, LowerLeft, LowerLeft, Vector2.Zero, Vector2.Zero, Color.Black.WithAlpha(HudRules.ScrimAlpha), HudArt.Shade);
        var back = UiKit.Image("HpBack", _vitRoot, LowerLeft, LowerLeft, new(0f, HpBarY), new(BarWidth, HpBarH), Color.Black.WithAlpha(0.5f), UiKit.White);
        _hpFill = UiKit.Image("HpFill", back.Rect, LowerLeft, LowerLeft, Vector2.Zero, new(BarWidth, HpBarH), UiKit.Ink, UiKit.White);
        _hpBaseTick = UiKit.Image("HpBaseTick", back.Rect, new(0f, 0.5f), Middle, Vector2.Zero, new(3f, 18f), UiKit.Accent, UiKit.White);
        _hpText = UiKit.Text("HpText", _vitRoot, LowerLeft, LowerLeft, new(HpTextX, -1f), new(70f, 40f), HudRules.HpFont, TextAlign.BottomLeft, UiKit.Ink, bold: true);
        _hpBonusText = UiKit.Text("HpBonus", _vitRoot, LowerLeft, LowerLeft, new(0f, 26f), new(90f, 20f), 15, TextAlign.BottomLeft, UiKit.Accent, bold: true);
        Show(_hpBaseTick, false);
        Show(_hpBonusText, false);

        // Has no size and sits in the same corner as its parent, so positions inside count from
        // there, and one alpha fades all of the armour.
        var group = UiKit.Rect("ArmorGroup", _vitRoot, LowerLeft, LowerLeft, Vector2.Zero, Vector2.Zero);
        _armorGroup = group.Object.Add<CanvasGroup>();
        (_armorGroup.Alpha, _armorGroup.BlocksPointer) = (0f, false);
        _armorFill = UiKit.Image("Armor", group, LowerLeft, LowerLeft, new(0f, ArmorBarY), new(0f, ArmorBarH), ArmorBlue, UiKit.White);
        _armorIcon = UiKit.Image("Shield", group, LowerLeft, Middle, new(ArmorIconX, 19f), new(26f), ArmorBlue, HudIcons.Get(HudIcons.HudArmor));
        _armorText = UiKit.Text("ArmorValue", group, LowerLeft, LowerLeft, new(ArmorTextX, 0f), new(60f, 34f), HudRules.ArmorFont, TextAlign.BottomLeft, ArmorBlue, bold: true);
        _armorLabel = UiKit.Text("ArmorLabel", group, LowerLeft, LowerLeft, new(ArmorIconX - 13f, 31f), new(140f, 20f), 15, TextAlign.BottomLeft, ArmorBlue, bold: true);
        _armorLabel.Text = "ARMOR";
    }

    private void LayOutVitals()
    {
        // The scrim is built with no size and can't be seen until it gets its place here.
        var (place, size) = HudRules.VitalsScrim(!IsFull);
        (_vitScrim.Rect.Position, _vitScrim.Rect.SizeDelta) = (place, size);
        UiTheme.Style(_hpBonusText, HudScale.Font(15), bold: true);
        UiTheme.Style(_armorLabel, HudScale.Font(HudScale.PhoneClass ? 19 : 15), bold: true);
    }

    private void TickHealth()
    {
        var downed = health!.IsDowned;
        _hpFill.Rect.SizeDelta = new Vector2(downed ? 0f : health.Fraction * BarWidth, HpBarH);
        _hpFill.Color = _hpText.Color = health.Fraction < LowHealth ? UiKit.Danger : UiKit.Ink;
        // The half point keeps a maximum that is a hair over 100 from counting as a bonus.
        var bonus = health.max > 100.5f;
        if (Math.Abs(health.max - _shownMax) > 0.01f)
        {
            _shownMax = health.max;
            _hpBonusText.Text = bonus ? $"+{Maths.RoundToInt(_shownMax - 100f)} HP" : "";
            // Marks where 100 health lies on the longer scale: with a maximum of 150 that is 200
            // of the 300 units, and the text reads +50 HP.
            _hpBaseTick.Rect.Position = new Vector2(100f * BarWidth / _shownMax, 0f);
        }

        Show(_hpBaseTick, bonus && !downed);
        Show(_hpBonusText, bonus && !downed);
        // Rounded up, so 0.2 health reads 1 and not 0 while the player still stands. Downed
        // becomes -1, which is shown as no number.
        var shown = downed ? -1 : (int)MathF.Ceiling(health.Current);
        if (shown == _shownHp) return;
        _shownHp = shown;
        _hpText.Text = shown < 0 ? "" : Numbers.Of(shown);
    }

    /// <summary>Gone when there is none, and quiet while nothing happens to it.</summary>
    private void TickArmor(float delta)
    {
        var armor = (int)MathF.Ceiling(health!.Armor);
        if (armor != _shownArmor)
        {
            // The first value replaces the -1 from the start and is no change for the player, so
            // the icon doesn't jump.
            if (_shownArmor >= 0) _armorPop = 1f;
            (_shownArmor, _armorRests) = (armor, 0f);
            _armorText.Text = Numbers.Of(armor);
            // Clamped so that armour above the cap doesn't push the bar past its width. 20 of 100
            // gives 60 units and, being below a quarter, the orange colour.
            var share = Maths.Clamp01(health.Armor / PrestigeHooks.ArmorCap(PlayerCombat.Local));
            _armorFill.Rect.SizeDelta = new Vector2(share * BarWidth, ArmorBarH);
            _armorFill.Color = _armorIcon.Color = _armorText.Color = _armorLabel.Color = share < ArmorLowFrac ? ArmorLow : ArmorBlue;
        }

        _armorRests += delta;
        // Empty armour stays visible while _armorPointedAt is this frame or the last one.
        var gone = armor < 1 && Clock.Frame - _armorPointedAt > 1;
        var alpha = gone ? 0f : _armorRests < ArmorRestsAfter ? 1f : ArmorResting;
        // Appears within an eighth of a second, and takes about a third both to sink from full to
        // resting and to vanish from full.
        _armorGroup.Alpha = Maths.MoveTowards(_armorGroup.Alpha, alpha, (alpha >= _armorGroup.Alpha ? 8f : gone ? 3f : 1.2f) * delta);
        if (_armorPop <= 0f) return;
        _armorPop = Maths.MoveTowards(_armorPop, 0f, 3.5f * delta);
        // Squared, so it starts at 1.3 and settles softly: half the pop left is a scale of 1.075.
        // The tick that brings the pop to 0 still gets here and leaves the scale at exactly 1.
        _armorIcon.Rect.Scale = new Vector2(1f + 0.3f * _armorPop * _armorPop);
    }
}
