namespace Quellor;

/// <summary>
/// Plays the match with fingers: a stick, a side of the glass to look around, and the buttons that the player has chosen and that are of use now.
/// They are there while he uses the glass, or beside a pad if he wants that, and gone as soon as he takes keys or mouse. One file beside this one for each concern.
/// </summary>
[Order(late: PlayerHud.LateOrder - 1)]
public sealed partial class TouchControls : Component, IInputSource
{
    private const int CanvasOrder = 60, OverMissile = 76;

    private readonly TouchButton?[] _buttons = new TouchButton?[Enum.GetValues<TouchKey>().Length];
    private readonly List<(TouchKey Key, HudButtonSpec Row)> _rows = [];

    /// <summary>Whatever a finger can hold, in the order in which it is asked.</summary>
    private readonly List<TouchButton> _claims = [];

    private PlayerCombat _player = null!;
    private PlayerInputReader _reader = null!;
    private PlayerEquipment? _gear;
    private Stage _stage;
    private (int Version, Vector2 Units, bool Missile) _builtFor = (-1, default, default);
    private Canvas? _canvas;
    private CanvasGroup _group = null!;
    private UiRect _root = null!;
    private VirtualStick _stick = null!;
    private TouchGadgets? _ring;
    private CompanionWheel _orders = null!;

    /// <summary>Whoever is dead has no display, but still a way to the menu.</summary>
    private enum Stage : byte { Hidden, Fight, Missile, Dead }

    /// <summary>Also with a keyboard at the tablet, as keys without a mouse turn nobody.</summary>
    public static bool ByFingers => Device.Hands == Hands.Touch || (Device.Hands == Hands.Keys && !Device.Profile.HasMouse);

    /// <summary>The buttons are for what the player holds in his hands. Who wants them beside a pad keeps them.</summary>
    public static bool Showing => ByFingers || (Device.Hands == Hands.Pad && ControllerSettings.ShowTouchButtons && MobileControlSettings.Offered);

    /// <summary>The orders for the squad lie over whatever is beside the map.</summary>
    public bool OrdersOpen => _stage == Stage.Fight && _orders.Expanded;

    private GadgetWheelModel Wheel => _reader.Gadgets;

    /// <summary>After keys and pad have been read, before anybody else changes what they say.</summary>
    public void Fill(ref InputFrame frame)
    {
        var stage = StageNow();
        if (stage != _stage) LetGo();
        // The touch that brings the buttons can't be meant for one of them.
        var blind = _stage == Stage.Hidden;
        var returns = blind || (_stage != stage && stage == Stage.Fight);
        if (stage == Stage.Missile && _stage != stage) _tilts = TouchLayout.MissileTilt;
        _stage = stage;
        if (stage == Stage.Hidden)
        {
            if (_canvas.Live() is { Enabled: true } shown) shown.Enabled = false;
            return;
        }

        Build();
        _canvas!.Enabled = true;
        _group.Alpha = stage == Stage.Dead ? 1f : PlayerHud.Opacity;
        ShowButtons();
        Follow(blind, returns);
        frame.pausePressed |= Pressed(TouchKey.Pause);
        if (stage == Stage.Missile) Fly(ref frame);
        else if (stage == Stage.Fight) Fight(ref frame);
    }

    protected override void OnCreated()
    {
        _player = Object.Get<PlayerCombat>()!;
        _reader = _player.input!;
        _gear = Object.Get<PlayerEquipment>();
    }

    protected override void OnEnabled() => _reader.Glass = this;

    protected override void OnDisabled()
    {
        LetGo();
        _reader.Glass = null;
    }

    private Stage StageNow()
    {
        if (!Showing || _reader.UiOwnsInput || LoadingScreen.Visible || GameSession.I.Live() is { IsGameOver: true }) return Stage.Hidden;
        if (_player.health.Live() is { IsDead: true }) return Stage.Dead;
        if (PlayerHud.Opacity <= 0f) return Stage.Hidden;
        return _gear.Live() is { FlyingMissile: true } ? Stage.Missile : PlayerHud.Covered ? Stage.Hidden : Stage.Fight;
    }

    /// <summary>Anew when the player has chosen other buttons, or the screen has another shape.</summary>
    private void Build()
    {
        var missile = _stage == Stage.Missile;
        var now = (TouchLayout.Version, TouchLayout.CanvasUnits, missile);
        if (_canvas.Exists() && _builtFor == now) return;
        if (_canvas.Exists()) _canvas.Object.DestroyNow();
        _builtFor = now;
        _canvas = Canvas.Create("TouchControls", missile ? OverMissile : CanvasOrder, HudRules.TouchReferenceHeight(Screen.Height, Device.Profile.Dpi), Transform);
        _group = _canvas.Object.Add<CanvasGroup>();
        _root = UiKit.Stretch("SafeArea", _canvas.Rect);
        _root.Object.Add<UiSafeArea>();
        _stick = new VirtualStick(_root);
        Array.Clear(_buttons);
        _claims.Clear();
        _rows.Clear();
        foreach (var row in missile ? TouchHudLayout.MissileSpecs : MobileControlSettings.ActiveSpecs) _rows.Add((Enum.Parse<TouchKey>(row.id), row));
        _ring = null;
        _orders = new CompanionWheel(_root, PlaceOf(TouchHudLayout.Orders));
        _claims.AddRange(_orders.Options);
        _met = MobileControlSettings.SimpleSeen;
    }

    private Vector2 PlaceOf(in HudButtonSpec row) => TouchHudLayout.Place(row, _builtFor.Units, TouchLayout.LeftHanded);

    /// <summary>Nobody pays for a button that he never sees.</summary>
    private TouchButton Make(TouchKey key, in HudButtonSpec row)
    {
        var turns = key is TouchKey.Fire or TouchKey.LeftFire or TouchKey.Ads or TouchKey.Gadget or TouchKey.Grenade or TouchKey.Flashbang or TouchKey.C4 or TouchKey.Support;
        if (key == TouchKey.Gadget)
        {
            _ring = new TouchGadgets(_root, PlaceOf(row), row.diameter);
            _claims.InsertRange(0, _ring.Places);
        }

        var made = new TouchButton(_root, row.id, PlaceOf(row), row.diameter, row.alpha * MobileControlSettings.Opacity, TouchSkin.IsPrimary(row.id), turns);
        if (key == TouchKey.Gadget) made.Skin.MarkWheel();

        _claims.Add(made);
        return _buttons[(int)key] = made;
    }
}
