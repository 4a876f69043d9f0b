namespace Quellor;

// Lower left: health, and armour while there is some.
public sealed partial class PlayerHud
{
    private const float BarWidth = 300f;
    private const float HpBarHeight = 8f;
    private const float LowHealth = 0.35f;
    private const float ArmorRestDelay = 3f;
    private const float ArmorRestAlpha = 0.45f;
    private const float ArmorLowFrac = 0.25f;

    private static readonly Color HudFrame = UiKit.Ink.WithAlpha(0.3f);
    private static readonly Color ArmorBlue = new(0.45f, 0.7f, 1f, 0.95f);
    private static readonly Color ArmorLow = new(1f, 0.55f, 0.18f);

    private UiRect _vitRoot = null!;
    private UiImage _hpFill = null!;
    private UiImage _hpBaseTick = null!;
    private UiText _hpText = null!;
    private UiText _hpBonusText = null!;
    private CanvasGroup _armorGroup = null!;
    private UiImage _armorFill = null!;
    private UiImage _armorIcon = null!;
    private UiText _armorText = null!;
    private UiText _armorLabel = null!;
    private Color _armorTint = ArmorBlue;
    private float _shownMax = -1f;
    private int _shownHp = -2;
    private int _shownArmor = -1;
    private float _armorRest = 99f;
    private float _armorPop;

    private void BuildVitals()
    {
        _vitRoot = UiKit.Rect("Vitals", Root, LowerLeft, LowerLeft, new(56f, 52f), new(420f, 110f));
        var scrim = UiKit.Image("VitalsScrim", _vitRoot, LowerLeft, LowerLeft, new(-28f, -16f), new(520f, 122f), Color.Black.WithAlpha(0.55f), UiKit.SoftPlate);
        scrim.Mode = UiImageMode.Sliced;
        var back = UiKit.Image("HpBack", _vitRoot, LowerLeft, LowerLeft, new(0f, 14f), new(BarWidth, HpBarHeight), Color.Black.WithAlpha(0.45f), UiKit.White);
        MenuSkin.Outline(back.Rect, HudFrame, 1f);
        _hpFill = UiKit.Image("HpFill", back.Rect, new(0f, 0.5f), new(0f, 0.5f), Vector2.Zero, new(BarWidth, HpBarHeight), UiKit.Ink, UiKit.White);
        _hpBaseTick = UiKit.Image("HpBaseTick", back.Rect, new(0f, 0.5f), Middle, Vector2.Zero, new(2f, 14f), UiKit.Accent, UiKit.White);
        _hpText = UiKit.Text("HpText", _vitRoot, LowerLeft, LowerLeft, new(310f, 8f), new(56f, 28f), 22, TextAlign.BottomLeft, UiKit.Ink.WithAlpha(0.85f));
        _hpBonusText = UiKit.Text("HpBonus", _vitRoot, LowerLeft, LowerLeft, new(0f, 23f), new(90f, 16f), 13, TextAlign.BottomLeft, UiKit.Accent, bold: true);
        Show(_hpBaseTick, false);
        Show(_hpBonusText, false);

        var group = UiKit.Rect("ArmorGroup", _vitRoot, LowerLeft, LowerLeft, Vector2.Zero, Vector2.Zero);
        _armorGroup = group.Object.Add<CanvasGroup>();
        (_armorGroup.Alpha, _armorGroup.BlocksPointer) = (0f, false);
        _armorFill = UiKit.Image("Armor", group, LowerLeft, LowerLeft, new(0f, 4f), new(0f, 5f), ArmorBlue, UiKit.White);
        _armorIcon = UiKit.Image("Shield", _vitRoot, LowerLeft, new(0.5f, 0f), new(375f, 2f), new(28f), ArmorBlue.WithAlpha(0f), HudArt.Shield);
        _armorText = UiKit.Text("ArmorValue", group, LowerLeft, LowerLeft, new(393f, 3f), new(70f, 24f), 20, TextAlign.BottomLeft, UiKit.Ink, bold: true);
        _armorLabel = UiKit.Text("ArmorLabel", group, LowerLeft, LowerLeft, new(394f, 24f), new(70f, 16f), 12, TextAlign.BottomLeft, UiKit.Dim, bold: true);
        _armorLabel.Text = "ARMOR";
    }

    private static void Show(UiGraphic graphic, bool visible)
    {
        if (graphic.Object.ActiveSelf != visible) graphic.Object.SetActive(visible);
    }

    private void TickHealth()
    {
        var downed = health!.IsDowned;
        _hpFill.Rect.SizeDelta = new Vector2(downed ? 0f : health.Fraction * BarWidth, HpBarHeight);
        _hpFill.Color = health.Fraction < LowHealth ? UiKit.Danger : UiKit.Ink;
        var bonus = health.max > 100.5f;
        if (Math.Abs(health.max - _shownMax) > 0.01f)
        {
            _shownMax = health.max;
            _hpBonusText.Text = bonus ? $"+{Maths.RoundToInt(_shownMax - 100f)} HP" : "";
            _hpBaseTick.Rect.Position = new Vector2(100f * BarWidth / _shownMax, 0f);
        }

        Show(_hpBaseTick, bonus && !downed);
        Show(_hpBonusText, bonus && !downed);
        var shown = downed ? -1 : (int)MathF.Ceiling(health.Current);
        if (shown == _shownHp) return;
        _shownHp = shown;
        _hpText.Text = shown < 0 ? "" : Numbers.Of(shown);
    }

    private void TickArmor(float delta)
    {
        var armor = (int)MathF.Ceiling(health!.Armor);
        if (armor != _shownArmor)
        {
            if (_shownArmor >= 0) _armorPop = 1f;
            _shownArmor = armor;
            _armorRest = 0f;
            _armorText.Text = Numbers.Of(armor);
            var share = Maths.Clamp01(health.Armor / EquipmentStation.ArmorCapFor(health));
            _armorFill.Rect.SizeDelta = new Vector2(share * BarWidth, 5f);
            var low = share < ArmorLowFrac;
            _armorFill.Color = _armorTint = low ? ArmorLow : ArmorBlue;
            _armorLabel.Color = low ? ArmorLow : UiKit.Dim;
        }

        _armorRest += delta;
        var target = armor < 1 ? 0f : _armorRest < ArmorRestDelay ? 1f : ArmorRestAlpha;
        var rate = target >= _armorGroup.Alpha ? 8f : target == 0f ? 3f : 1.2f;
        _armorGroup.Alpha = Maths.MoveTowards(_armorGroup.Alpha, target, rate * delta);
        _armorIcon.Color = _armorTint.WithAlpha(_armorTint.A * Maths.Clamp01(_armorGroup.Alpha * 1.888889f));
        if (_armorPop <= 0f) return;
        _armorPop = Maths.MoveTowards(_armorPop, 0f, 3.5f * delta);
        _armorIcon.Rect.Scale = new Vector2(1f + 0.3f * _armorPop * _armorPop);
    }
}
