namespace Quellor;

// What a new player is shown the way to; boxes count from the middle of the display.
public sealed partial class PlayerHud
{
    internal HudBox CoachMoney => BoxOf(Root, _moneyText.Rect, _moneyText.PreferredWidth);

    internal HudBox CoachHealthBar => BoxOf(Root, _hpFill.Rect.Parent!);

    /// <summary>For as long as somebody asks in every frame, its shield stays in sight, though nothing may be left of it.</summary>
    internal HudBox PointAtArmor()
    {
        _armorPointedAt = Clock.Frame;
        return BoxOf(Root, _armorIcon.Rect);
    }

    /// <param name="width">Of its words, where they are shorter than their room.</param>
    internal static HudBox BoxOf(UiRect hud, UiRect rect, float width = 0f)
    {
        var (low, high) = (hud.From(rect, Vector2.Zero) - hud.Size * 0.5f, hud.From(rect, rect.Size) - hud.Size * 0.5f);
        return new HudBox(low.X, low.Y, width > 0f ? Math.Min(high.X, low.X + width) : high.X, high.Y);
    }
}
