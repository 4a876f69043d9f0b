/*
 * Holds the named input controls: one board each for keyboard, mouse and all pads together, and
 * one for each pad number asked for. InputDevices.Find splits a path at its first slash, picks the
 * board by the first half and asks it for the rest. Controls of a numbered pad are built as parts
 * of those on the common board, which then show the strongest value among them. Boards stay once
 * made, so Release and Reset clear their controls in place.
 */
namespace Quellor.Engine;

/// <summary>The controls that a kind of device has, by name.</summary>
internal sealed class ControlBoard
{
    private static readonly string[] KeyNames =
    [
        "a", "b", "c", "d", "e", "f", "g", "h", "i", "j", "k", "l", "m", "n", "o", "p", "q", "r", "s", "t", "u", "v", "w", "x", "y", "z",
        "1", "2", "3", "4", "5", "6", "7", "8", "9", "0",
        "f1", "f2", "f3", "f4", "f5", "f6", "f7", "f8", "f9", "f10", "f11", "f12",
        "f13", "f14", "f15", "f16", "f17", "f18", "f19", "f20", "f21", "f22", "f23", "f24",
        "space", "enter", "escape", "tab", "backspace", "delete", "insert", "home", "end", "pageUp", "pageDown",
        "upArrow", "downArrow", "leftArrow", "rightArrow",
        "leftShift", "rightShift", "leftCtrl", "rightCtrl", "leftAlt", "rightAlt", "leftMeta", "rightMeta",
        "capsLock", "numLock", "scrollLock", "printScreen", "pause", "menu",
        "minus", "equals", "leftBracket", "rightBracket", "backslash", "semicolon", "quote", "backquote", "comma", "period", "slash", "angle",
        "numpad0", "numpad1", "numpad2", "numpad3", "numpad4", "numpad5", "numpad6", "numpad7", "numpad8", "numpad9",
        "numpadEnter", "numpadPlus", "numpadMinus", "numpadMultiply", "numpadDivide", "numpadPeriod",
    ];

    /// <summary>
    /// A slash within a name is fine, as paths are split only at their first: "pad/dpad/up" asks
    /// for "dpad/up".
    /// </summary>
    private static readonly string[] PadButtons =
    [
        "south", "east", "west", "north", "leftShoulder", "rightShoulder", "leftTrigger", "rightTrigger",
        "leftStickPress", "rightStickPress", "dpad/up", "dpad/down", "dpad/left", "dpad/right", "start", "select",
    ];

    private static readonly string[] PadSticks = ["leftStick", "rightStick"];

    /// <summary>
    /// Pad n sits at index n - 1 and is not removed on unplugging, so controls bound to it work
    /// again when that number returns.
    /// </summary>
    private static readonly List<ControlBoard> PadBoards = [];

    private readonly Dictionary<string, InputControl> _controls = [];
    private readonly string _prefix;
    private readonly InputControl _missing;

    private ControlBoard(InputKind device, string prefix, string[] buttons, string[] others, ControlBoard? whole = null)
    {
        _prefix = prefix;
        // With a whole, "pad2/south" signs up as a part of "pad/south"; without one, the lookup is
        // skipped and the control stands alone.
        foreach (var name in buttons) _controls[name] = new InputControl(device, prefix + name, isButton: true, whole?[name]);
        foreach (var name in others) _controls[name] = new InputControl(device, prefix + name, isButton: false, whole?[name]);
        _missing = new InputControl(device, prefix, isButton: false);
    }

    public static ControlBoard Keys { get; } = new(InputKind.Keyboard, "key/", KeyNames, []);

    public static ControlBoard Mouse { get; } =
        new(InputKind.Mouse, "mouse/", ["leftButton", "rightButton", "middleButton", "backButton", "forwardButton"], ["delta", "scroll/y"]);

    /// <summary>All pads taken together.</summary>
    public static ControlBoard Pads { get; } = new(InputKind.Gamepad, "pad/", PadButtons, PadSticks);

    /// <summary>The controls of one pad, by its number: "pad2/south".</summary>
    public static ControlBoard Pad(int number)
    {
        while (PadBoards.Count < number) PadBoards.Add(new ControlBoard(InputKind.Gamepad, $"pad{PadBoards.Count + 1}/", PadButtons, PadSticks, Pads));
        // Numbers start at 1. Asking first for pad 3 makes boards 1 and 2 as well.
        return PadBoards[number - 1];
    }

    /// <summary>A name that doesn't exist is logged once and reads as a control that nobody ever touches.</summary>
    public InputControl this[string name] => Find(name) ?? InputDevices.Find(_prefix + name) ?? _missing;

    /// <summary>
    /// Looks up the span without making a string of it, and logs nothing on a miss.
    /// </summary>
    public InputControl? Find(ReadOnlySpan<char> name) =>
        _controls.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(name, out var control) ? control : null;

    /// <summary>
    /// Goes through Set, so held buttons report their release and a common control falls back to
    /// the pads still pressed.
    /// </summary>
    public void Release()
    {
        foreach (var control in _controls.Values)
        {
            // Each Set keeps the other half of the state, so both are needed.
            control.Set(0f);
            control.Set(Vector2.Zero);
        }
    }

    /// <summary>
    /// Silent, unlike Release: no edge is noted and the common board isn't told, so that one needs
    /// its own Reset.
    /// </summary>
    public void Reset()
    {
        foreach (var control in _controls.Values) control.Reset();
    }
}
