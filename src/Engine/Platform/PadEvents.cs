/*
 * Keeps a list of open gamepads, each with SDL's id, SDL's handle and the engine's Gamepad, and
 * feeds SDL's events into the latter. Handle gets every event of the window's loop and ignores
 * those that aren't about pads. Adding and removing change the list; buttons and axes find their
 * pad in it by id. Rumble goes the other way, from a Gamepad to its handle. Dispose closes what is
 * still open before it leaves the subsystem.
 */
using SDL;
using static SDL.SDL3;

namespace Quellor.Engine;

/// <summary>Opens gamepads as they are plugged in and passes on what they do.</summary>
internal sealed unsafe class PadEvents : IDisposable
{
    /// <summary>
    /// The handle is kept as a number because a pointer can't be a type argument. Each entry owns
    /// its handle until Close gives it back.
    /// </summary>
    private readonly List<(SDL_JoystickID Id, nint Handle, Gamepad Pad)> _open = [];

    public PadEvents() => SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);

    public void Handle(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED:
                Open(e.gdevice.which);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED:
                Close(e.gdevice.which);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN or SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP:
                // Buttons without a name are dropped before a pad is looked up. Down is fed as 1
                // and up as 0.
                if (NameOf((SDL_GamepadButton)e.gbutton.button) is { } button) PadOf(e.gbutton.which)?.Feed(button, e.gbutton.down ? 1f : 0f);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION:
                // SDL gives axes as 16-bit numbers: 32767 becomes 1, and 16384 about 0.5.
                if (PadOf(e.gaxis.which) is { } pad) Move(pad, (SDL_GamepadAxis)e.gaxis.axis, e.gaxis.value / 32767f);
                break;
        }
    }

    /// <summary>
    /// Strengths are expected from 0 to 1 and are stretched to SDL's 16 bits; 0.25 seconds become
    /// 250 milliseconds. A pad that isn't in the list gets nothing.
    /// </summary>
    public void Rumble(Gamepad pad, float heavy, float light, float seconds)
    {
        foreach (var (_, handle, open) in _open)
            if (open == pad) SDL_RumbleGamepad((SDL_Gamepad*)handle, (ushort)(heavy * 65535f), (ushort)(light * 65535f), (uint)(seconds * 1000f));
    }

    public void Dispose()
    {
        while (_open.Count > 0) Close(_open[0].Id);
        // Comes after the handles are closed, since they belong to the subsystem, and answers the
        // start in the constructor.
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
    }

    private void Open(SDL_JoystickID id)
    {
        // SDL counts how often a pad is opened, while Close gives back only one. A second notice
        // for the same id must therefore not open it again.
        if (PadOf(id) is not null) return;
        var handle = SDL_OpenGamepad(id);
        // Without an entry, later events for this id find no pad and do nothing.
        if (handle == null) return;
        _open.Add((id, (nint)handle, Gamepad.Connect(SDL_GetGamepadName(handle) ?? "", SDL_GetGamepadVendor(handle))));
    }

    private void Close(SDL_JoystickID id)
    {
        var index = _open.FindIndex(open => open.Id == id);
        // A pad that could not be opened has no entry, yet its removal is still told.
        if (index < 0) return;
        _open[index].Pad.Disconnect();
        SDL_CloseGamepad((SDL_Gamepad*)_open[index].Handle);
        // Goes last, because the lines above still read the entry by its index.
        _open.RemoveAt(index);
    }

    /// <summary>
    /// Finds the pad for an id, or null. A pad that is no longer connected is replaced in its entry
    /// by a new one with the same product and vendor, while SDL's handle stays open.
    /// </summary>
    private Gamepad? PadOf(SDL_JoystickID id)
    {
        for (var i = 0; i < _open.Count; i++)
        {
            if (_open[i].Id != id) continue;
            // A new run in the same window has forgotten its pads.
            if (!_open[i].Pad.Connected) _open[i] = _open[i] with { Pad = Gamepad.Connect(_open[i].Pad.Product, _open[i].Pad.Vendor) };
            // Read from the list again, so that the caller gets the new pad if it was just
            // replaced.
            return _open[i].Pad;
        }

        return null;
    }

    /// <summary>
    /// SDL tells of each axis by itself, but a stick is fed as a pair, so the other half is taken
    /// from where the stick is now. SDL counts Y downwards and the engine upwards: with the stick
    /// at (0.5, 0), a Y of 0.25 feeds (0.5, -0.25).
    /// </summary>
    private static void Move(Gamepad pad, SDL_GamepadAxis axis, float value)
    {
        switch (axis)
        {
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFT_TRIGGER: pad.Feed("leftTrigger", value); break;
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHT_TRIGGER: pad.Feed("rightTrigger", value); break;
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX: pad.Feed("leftStick", pad.StickAt("leftStick") with { X = value }); break;
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY: pad.Feed("leftStick", pad.StickAt("leftStick") with { Y = -value }); break;
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTX: pad.Feed("rightStick", pad.StickAt("rightStick") with { X = value }); break;
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTY: pad.Feed("rightStick", pad.StickAt("rightStick") with { Y = -value }); break;
        }
    }

    /// <summary>
    /// Gives the same names as KeyNames.Of does for pad buttons. Null makes Handle ignore the
    /// button.
    /// </summary>
    private static string? NameOf(SDL_GamepadButton button) => button switch
    {
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH => "south",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_EAST => "east",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_WEST => "west",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_NORTH => "north",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_BACK => "select",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_START => "start",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_STICK => "leftStickPress",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_STICK => "rightStickPress",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_SHOULDER => "leftShoulder",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_SHOULDER => "rightShoulder",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_UP => "dpad/up",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_DOWN => "dpad/down",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_LEFT => "dpad/left",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_RIGHT => "dpad/right",
        _ => null,
    };
}
