/*
 * Rebinds a key or pad button from its row. Pressing a row calls Listen, which stores the binding,
 * turns UI navigation off and subscribes Capture to AnyPressed. Capture cancels, ignores the press
 * or hands the new path to KeyBindRules; both a cancel and an answer end in EndListening, which
 * clears the state and redraws the rows. Navigation is not turned on again here: OnUpdate does
 * that once two frames have passed since _captureEnded.
 */
namespace Quellor;

/// <summary>Putting actions on other keys and buttons: press the row, then the key.</summary>
public sealed partial class SettingsMenu
{
    private Binding? _listening;
    private bool _listeningPad;
    private LocText? _listeningText;
    private long _armedFrame;
    /// <summary>
    /// Starts at -10 so that the two-frame wait in OnUpdate is already over at frame 0.
    /// </summary>
    private long _captureEnded = -10;

    private bool Listening => _listening is not null;

    private void Bindings(string title, Binding[] rows, bool pad, string reset, string note, Action toDefaults)
    {
        Section(title);
        foreach (var row in rows) KeyRow(row, pad);
        Press(reset, note, static () => "RESET", () =>
        {
            MenuSound.Confirm();
            toDefaults();
            Refresh();
        });
    }

    private void KeyRow(Binding row, bool pad)
    {
        // Read and the press action capture this variable before it is set. Press only stores
        // them, so they first run when value is there.
        LocText value = null!;
        var note = pad && row.action == GameSettings.PadShiftRow ? "In a match, hold this button and push the left stick sideways to lean."
            : pad ? "Press it, then the new button. START keeps the old one."
            : "Press it, then the new key. ESC keeps the old one.";
        value = Press(row.label, note, Read, () => Listen(row, pad, value));
        value.Raw = true;
        // Some are called alike on both devices.
        if (pad) value.Rect.Parent!.Object.Name = $"Row_Pad {row.label}";

        string Read()
        {
            var now = pad ? GameSettings.PadFor(row.action, row.path) : GameSettings.KeyFor(row.action, row.path);
            // Accent marks a row whose binding differs from the path it carries itself.
            value.Color = now == row.path ? UiKit.Ink : UiTheme.Accent;
            return $"[ {(pad ? GameSettings.PadRowText(row.action, now) : GameSettings.KeyLabel(now))} ]";
        }
    }

    private void Listen(Binding row, bool pad, LocText text)
    {
        if (Listening) return;
        (_listening, _listeningPad, _listeningText, _armedFrame) = (row, pad, text, Clock.Frame);
        text.Text = Loc.T(pad ? "PRESS A BUTTON" : "PRESS A KEY");
        text.Color = UiTheme.Accent;
        UiEvents.SendNavigation = false;
        InputDevices.AnyPressed += Capture;
    }

    private void Capture(InputControl control)
    {
        // The press that began it is not the answer.
        if (_listening is not { } row || Clock.Frame == _armedFrame) return;
        // Tested before the kind of device, so Escape ends listening for a pad row as well and
        // never reaches KeyBindRules.
        if (control.Path == "key/escape")
        {
            EndListening();
            return;
        }

        if (_listeningPad) CapturePad(row, control);
        else if (control.Device == InputKind.Keyboard)
        {
            Finish(KeyBindRules.Rebind(row, control.Path));
        }
    }

    private void CapturePad(Binding row, InputControl control)
    {
        if (control.Device != InputKind.Gamepad) return;
        if (control.Name == "start")
        {
            EndListening();
            return;
        }

        var path = $"pad/{control.Name}";
        // A button that can't be bound, or clashes, is passed over and listening goes on.
        if (Array.IndexOf(GameSettings.PadBindable, control.Name) < 0 || GameSettings.PadLayerClash(row.action, path)) return;
        Finish(KeyBindRules.RebindPad(row.action, path));
    }

    private void Finish(string? refusal)
    {
        // Ends first, so the row shows its binding again before the notice covers it.
        EndListening();
        if (refusal is null) return;
        AudioPlayer.Play2D(Sfx.Deny, 0.6f);
        ConfirmDialog.Notice("NOT CHANGED", refusal, "OK", null);
    }

    private void EndListening()
    {
        if (!Listening) return;
        InputDevices.AnyPressed -= Capture;
        _listening = null;
        _listeningText = null;
        _captureEnded = Clock.Frame;
        Refresh();
    }
}
