/*
 * Fills the row of gear icons by the ammunition, and the lines of text for perks, second wind and
 * sentry. Every tick TickEquipment hands counts and key names to the stacks, then compares widths,
 * perks, text and room with _trayShown. If nothing has changed it stops there; otherwise it picks
 * the perk icon, lets PlaceGear lay out the row and writes the text. PlaceGear leaves _gearWidth
 * and TrayFoot for what has to keep clear of the row. BuildEquipment must run first, and
 * LayOutEquipment sets the position and scale that the layout reckons with.
 */
namespace Quellor;

// A row over the ammunition: what can be thrown or planted, how many, with which key; and the perks.
public sealed partial class PlayerHud
{
    private const float TrayGap = 20f, TightGap = 12f, TagsAbove = 32f;

    /// <summary>Between the rounds of the gun and what stands below them, in units of their corner.</summary>
    private const float BelowRounds = 8f;

    private static readonly Color PerkTint = Color.Hex("#8fd6c4");

    private UiRect _tray = null!;
    /// <summary>
    /// Length of the row in units of the tray, including one gap after the last stack. GearFrom
    /// measures back from the right edge with it.
    /// </summary>
    private float _gearWidth;
    private HudIconStack _claymoreStack = null!;
    private HudIconStack _c4Stack = null!;
    private HudIconStack _fragStack = null!;
    private HudIconStack _flashStack = null!;
    private HudIconStack _sentryStack = null!;
    private HudIconStack _supportStack = null!;
    private HudIconStack _shieldStack = null!;
    private HudIconStack _rocketStack = null!;
    private HudIconStack _teamStack = null!;
    private HudIconStack _perkStack = null!;
    private HudIconStack[] _stacks = [];
    private UiText _equipText = null!;
    /// <summary>
    /// What the row was last laid out for. The first width starts at -1, so that the first tick
    /// finds a difference. A new kind of gear needs its Spread in here, or a change in it alone
    /// won't lay the row out again.
    /// </summary>
    private (float Claymores, float C4, float Frags, float Flashbangs, float Sentry, float Support, float Shield, float Rockets, float Team, int Perks, bool Kit, string Sentries, float Room) _trayShown = (-1f, 0f, 0f, 0f, 0f, 0f, 0f, 0f, 0f, 0, false, "", 0f);
    /// <summary>
    /// Agrees with the glyph that BuildEquipment gives the stack. TickEquipment changes the glyph
    /// when the held support differs from this, so the two must start out alike.
    /// </summary>
    private SupportKind _supportShown = SupportKind.AirStrike;
    private (string Key, string Text) _remoteKey = ("", "");

    /// <summary>How far gear that finds no room above the rounds reaches below them, in units of their corner.</summary>
    public float TrayFoot { get; private set; }

    /// <summary>Buttons on the glass send this corner to the side of the map, which nothing may cover.</summary>
    private float TrayRoom => HudPlacement.Of(HudBlock.Ammo) is null ? float.MaxValue
        : HudBlocks.Size(HudBlock.Ammo, HudPrefs.Mode).X / (_tray.Scale.X * (IsFull ? 1f : HudCoreLayout.CleanAmmoScale));

    /// <summary>Where the row begins, from the left of the display. Between buttons on the glass it has its own place.</summary>
    private float GearFrom => HudPlacement.Of(HudBlock.Ammo) is null ? Root.From(_tray, new Vector2(_tray.Size.X - _gearWidth, 0f)).X : float.MaxValue;

    private void BuildEquipment()
    {
        // Hangs on the ammunition, so its scale multiplies with that of its parent; TrayRoom
        // divides by both.
        _tray = UiKit.Rect("Tray", _ammoRoot, LowerRight, LowerRight, Vector2.Zero, new(460f, 90f));
        _equipText = UiKit.Text("Equipment", _tray, LowerRight, LowerRight, Vector2.Zero, new(460f, 54f), 19, TextAlign.BottomRight, UiKit.Ink.WithAlpha(0.85f), bold: true);
        MarkRoom.KeepOff(_equipText.Rect);
        _claymoreStack = new HudIconStack("Claymores", _tray, HudIcons.Get(HudIcons.HudClaymore), UiKit.Ink);
        _c4Stack = new HudIconStack("C4", _tray, HudIcons.Get(HudIcons.HudC4), UiKit.Ink);
        _fragStack = new HudIconStack("Frags", _tray, HudIcons.Get(HudIcons.HudFrag), UiKit.Ink);
        _flashStack = new HudIconStack("Flashbangs", _tray, HudIcons.Get(HudIcons.HudFlash), UiKit.Ink);
        _sentryStack = new HudIconStack("Sentry", _tray, HudIcons.Get(HudIcons.HudSentry), UiKit.Ink);
        _supportStack = new HudIconStack("AirSupport", _tray, HudIcons.Get(HudIcons.HudAirStrike), UiKit.Accent);
        _shieldStack = new HudIconStack("RiotShield", _tray, HudIcons.Get(HudIcons.RiotShield), UiKit.Ink);
        _rocketStack = new HudIconStack("RocketLauncher", _tray, HudIcons.Get(HudIcons.HudRocket), UiKit.Ink);
        _teamStack = new HudIconStack("AlliedTeam", _tray, TeamMarker.ChevronStar, TeamMarker.Olive);
        _perkStack = new HudIconStack("Perk", _tray, HudIcons.Get(HudIcons.Perks), PerkTint);
        // PlaceGear goes through these from right to left, so the later ones are those that drop
        // below the rounds. A stack missing here would be neither placed nor counted.
        _stacks = [_claymoreStack, _c4Stack, _fragStack, _flashStack, _sentryStack, _supportStack, _shieldStack, _rocketStack, _teamStack, _perkStack];
    }

    /// <summary>The clean display makes everything here smaller; icons stay as they are.</summary>
    private void LayOutEquipment() => (_tray.Position, _tray.Scale) = (new Vector2(0f, IsFull ? 112f : 134f), new Vector2(IsFull ? 1f : 0.95f / HudCoreLayout.CleanAmmoScale));

    private void TickEquipment()
    {
        if (!_equipment.Exists()) _equipment = Object.Get<PlayerEquipment>();
        if (!_equipment.Exists()) return;
        var perks = combat!.perks.Live()?.Mask ?? 0;
        _claymoreStack.Set(_equipment.Claymores, GearKey(GadgetSlot.Claymore, "Claymore", "key/h"));
        // Charges that are out keep the icon with a count of 1 when none is left to plant, and its
        // key then names the remote.
        _c4Stack.Set(Math.Max(_equipment.C4, _equipment.C4Out ? 1 : 0), C4Key(remote: _equipment.C4 == 0));
        _fragStack.Set(_equipment.Frags, GearKey(GadgetSlot.Frag, "Grenade", "key/g"));
        _flashStack.Set(_equipment.Flashbangs, GearKey(GadgetSlot.Flash, "Flashbang", "key/q"));
        _sentryStack.SetGlyph(HudIcons.Get(_equipment.CarriedSentryIsGrenade ? HudIcons.HudGrenadeSentry : HudIcons.HudSentry));
        _sentryStack.Set(_equipment.Sentries, GearKey(GadgetSlot.Sentry, "Sentry", "key/3"));
        if (_equipment.HeldSupport is { } support && support != _supportShown)
        {
            _supportShown = support;
            _supportStack.SetGlyph(HudIcons.Get(support switch { SupportKind.CarePackage => HudIcons.HudCarePackage, SupportKind.GuidedMissile => HudIcons.HudMissile, _ => HudIcons.HudAirStrike }));
        }

        _supportStack.Set(_equipment.SupportSlotFull ? 1 : 0, GearKey(GadgetSlot.Support, "AirStrike", "key/4"));
        _shieldStack.Set(_equipment.HasShield ? 1 : 0, _equipment.ShieldIsRaised ? "UP" : _equipment.ShieldOnArm ? GearKey("Aim", "mouse/rightButton") : GearKey("Slot1", "key/1"));
        // A launcher without rockets still counts as 1, so its icon stays for as long as it is
        // carried.
        _rocketStack.Set(_equipment.HasRocketLauncher ? Math.Max(1, _equipment.RocketsLeft) : 0, _equipment.RocketIsRaised ? "UP" : GearKey(GadgetSlot.Rocket, "Slot1", "key/1"));
        if (_equipment.TeamAlive > 0) _teamStack.SetGlyph(_equipment.TeamKindHeld == TeamKind.Shield ? TeamMarker.ShieldStar : TeamMarker.ChevronStar);
        _teamStack.Set(_equipment.TeamAlive, null);
        var room = TrayRoom;
        // The mask of the perks stands here instead of the width of their stack, because that
        // stack is set after the comparison.
        var now = (_claymoreStack.Spread, _c4Stack.Spread, _fragStack.Spread, _flashStack.Spread, _sentryStack.Spread, _supportStack.Spread, _shieldStack.Spread, _rocketStack.Spread, _teamStack.Spread, perks, _equipment.HasSelfRevive, _equipment.SentryHudText, room);
        if (_trayShown == now) return;
        _trayShown = now;
        // One icon stands for all perks, that of the first in the order of Perks.All; the text
        // names them.
        var first = FirstOf(perks);
        if (first != Perk.None) _perkStack.SetGlyph(HudIcons.Get(Perks.Icon(first)) ?? HudIcons.Get(HudIcons.Perks));
        _perkStack.Set(first == Perk.None ? 0 : 1, null);
        PlaceGear(room);
        // Comes after the perk stack is set, since that icon alone is enough to push the text up
        // by 32.
        _equipText.Rect.Position = new Vector2(0f, Array.Exists(_stacks, static stack => stack.Visible) ? TagsAbove : 0f);
        string?[] lines = [perks == 0 ? null : $"<color=#8FD6C4>{Perks.HudTags(perks)}</color>", _equipment.HasSelfRevive ? "+ SECOND WIND" : null, _equipment.SentryHudText];
        _equipText.Text = string.Join('\n', lines.Where(static line => !string.IsNullOrEmpty(line)));
    }

    /// <summary>In one row. Where that would be too long, numbers take the place of icons, and the last go below the rounds.</summary>
    private void PlaceGear(float room)
    {
        // Starts one gap short, because the gaps lie between the stacks: three of 40 come to 160,
        // not 180.
        var all = -TrayGap;
        foreach (var stack in _stacks)
            if (stack.Visible) all += stack.Spread + TrayGap;
        var (tight, x, y) = (all > room, 0f, 0f);
        foreach (var stack in _stacks)
        {
            // The total above is made of Spread, the steps below of Width. Brief is set before
            // Width is read, so that the steps go by the form that is shown.
            stack.Brief = tight;
            if (!stack.Visible) continue;
            // x runs below zero to the left, so Width - x is the length of the row with this
            // stack. With room for 200 and 150 used, a stack of 60 goes down. This happens once at
            // most, as y is then no longer 0. The drop is reckoned in units of the corner and
            // divided by the scale of the tray; on the full display it is 120 and the height of an
            // icon.
            if (y == 0f && stack.Width - x > room) (x, y) = (0f, -(_tray.Position.Y + BelowRounds) / _tray.Scale.Y - HudIconStack.IconSize);
            stack.Place(new Vector2(x, y));
            x -= stack.Width + (tight ? TightGap : TrayGap);
        }

        // After a wrap this is the length of the lower row. GearFrom doesn't read it then, as room
        // has a limit just where the corner has a place of its own.
        _gearWidth = -x;
        TrayFoot = y < 0f ? BelowRounds + HudIconStack.IconSize * _tray.Scale.Y : 0f;
    }

    private static Perk FirstOf(int perks) => Array.Find(Perks.All, perk => (perks & Perks.Bit(perk)) != 0);

    /// <summary>With the last charge out, the key raises the remote.</summary>
    private string? C4Key(bool remote)
    {
        var key = GearKey(GadgetSlot.C4, "C4", "key/j");
        if (key is null || !remote) return key;
        // TickEquipment asks in every tick, so the joined text is kept until the key changes,
        // instead of being built each time.
        if (_remoteKey.Key != key) _remoteKey = (key, "REMOTE " + key);
        return _remoteKey.Text;
    }

    /// <summary>On a pad, what was taken from the wheel last is on the grenade button, and grenades are then not.</summary>
    private string? GearKey(GadgetSlot slot, string action, string path)
    {
        if (GameSettings.Prompts != GameSettings.PromptScheme.Gamepad || combat!.input.Live() is not { } input || input.Gadgets.Ready == GadgetSlot.Frag) return GearKey(action, path);
        // With the claymore ready, claymores show the grenade button, frags show no key, and the
        // rest keep their own.
        return input.Gadgets.Ready == slot ? GearKey("Grenade", "key/g") : slot == GadgetSlot.Frag ? null : GearKey(action, path);
    }

    /// <summary>
    /// Touch has no key to name and gives null, which C4Key passes on without adding its word.
    /// </summary>
    private static string? GearKey(string action, string path) => GameSettings.Prompts == GameSettings.PromptScheme.Touch ? null : GameSettings.KeyText(action, path);
}
