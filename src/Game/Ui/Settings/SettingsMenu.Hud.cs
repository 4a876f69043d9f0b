namespace Quellor;

/// <summary>What the display over a fight shows, and how large.</summary>
public sealed partial class SettingsMenu
{
    private void HudRows()
    {
        Section("ON SCREEN");
        Toggle("Crosshair centre dot", "A dot in the middle of the crosshair.", static () => PlayerHud.CrosshairDot, static on => PlayerHud.CrosshairDot = on);
        Choice("HUD", "FULL shows everything, CLEAN what counts now, MINIMAL keeps quiet during a wave.", HudPrefs.ModeNames,
            static () => (int)HudPrefs.Mode, static index => HudPrefs.SetMode((HudMode)index));
        Choice("HUD size", "How large health, rounds and messages are.", HudPrefs.SizeNames, static () => HudPrefs.Size, HudPrefs.SetSize);
        Choice("HUD width", "On a very wide screen, 16:9 brings the corners nearer.", HudPrefs.WidthNames, static () => HudPrefs.Width, HudPrefs.SetWidth);
        Toggle("Gameplay hints", "Advice in your first matches.", static () => HudPrefs.Hints, HudPrefs.SetHints);
        Toggle("Damage numbers", "What each hit takes, at the place where it struck.", static () => DamageNumbers.On, DamageNumbers.SetOn);
    }
}
