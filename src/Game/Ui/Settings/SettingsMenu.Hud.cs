/*
 * Fills the list with the rows for the display in a fight, in the order in which they are added,
 * through the row builders that all tabs share.
 */
namespace Quellor;

/// <summary>What the display over a fight shows, and how large.</summary>
public sealed partial class SettingsMenu
{
    private void HudRows()
    {
        Section("ON SCREEN");
        Toggle("Crosshair centre dot", "A dot in the middle of the crosshair.", Options.CrosshairDot);
        Choice("HUD", "FULL shows everything, CLEAN what counts now, MINIMAL keeps quiet during a wave.", HudPrefs.ModeNames, Options.HudMode);
        Choice("HUD size", "How large health, rounds and messages are.", HudPrefs.SizeNames, Options.HudSize);
        // Left out on mobile, so the rows after it stand one place higher there.
        if (!Device.IsMobile) Choice("HUD width", "On a very wide screen, 16:9 brings the corners nearer.", HudPrefs.WidthNames, Options.HudWidth);
        Toggle("Gameplay hints", "Advice in your first matches.", Options.HudHints);
        // Bound by a getter and a setter, where the rows above hand over an option that brings
        // both.
        Toggle("Damage numbers", "Shows each hit's damage where it lands.", static () => DamageNumbers.On, DamageNumbers.SetOn);
    }
}
