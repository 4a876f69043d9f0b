namespace Quellor;

/// <summary>Putting actions on other keys and buttons: press the row, then the key.</summary>
public sealed partial class SettingsMenu
{
    private const float CapHeight = 44f;

    /// <summary>What rows are chosen with.</summary>
    private static readonly string[] Choosers = ["mouse/leftButton", "key/enter", "key/numpadEnter", "key/space", "pad/south"];

    private Binding? _listening;
    private bool _listeningPad;
    private InputControl? _clicked;
    private long _armedFrame;

    /// <summary>What has chosen the row. Pressed again before that moment, it is the second half of a double click.</summary>
    private (string? With, double Until) _chosen;

    private long? _captureEnded;

    /// <summary>Whose names the buttons have in their rows.</summary>
    private PadFamily _family = ControllerSettings.Family;

    private bool Listening => _listening is not null;

    /// <summary>Only the awaited key counts, wherever the mouse clicks.</summary>
    protected override bool Busy => Listening;

    protected override bool ActsLate => true;

    /// <summary>The key that was captured doesn't press the row once more.</summary>
    protected override void Animate()
    {
        // Taken once it is up again, or the row would be pressed by it.
        if (_clicked is { Held: false, Released: false } button && _listening is { } row) CaptureKey(row, button.Path);
        // A finger presses none of them. On a tablet there may be nothing else that ends it.
        if (Listening && InputDevices.AnyPressedThisFrame && InputDevices.LastUsed == InputKind.Touch && Clock.RealTime >= _chosen.Until) EndListening();
        // Not under whoever types, or waits for a key.
        if (_rebuild && UiEvents.SendNavigation) Rebuild();
        if (_family != ControllerSettings.Family && UiEvents.SendNavigation)
        {
            _family = ControllerSettings.Family;
            Refresh();
        }

        if (Clock.Frame - _captureEnded < 2 || _captureEnded is null) return;
        _captureEnded = null;
        UiEvents.SendNavigation = true;
    }

    /// <summary>Also when a match ends in the middle of a capture: what comes next needs the keys.</summary>
    protected override void OnClosed()
    {
        if (!Listening && _captureEnded is null) return;
        InputDevices.AnyPressed -= Capture;
        (_listening, _clicked, _captureEnded) = (null, null, null);
        UiEvents.SendNavigation = true;
    }

    private void Bindings(string title, Binding[] rows, bool pad, string reset, string note, Action toDefaults)
    {
        Section(title);
        foreach (var row in rows) KeyRow(row, pad);
        Press(reset, note, static () => "RESET", () =>
        {
            // The row lies on the way to others, and whoever plays with one hand has set thirty of them.
            if (Array.Exists(rows, row => Now(row, pad) != row.path)) ConfirmDialog.Ask(pad ? "RESET ALL BUTTONS?" : "RESET ALL KEYS?", note, "RESET", "CANCEL", Reset, null, danger: true);
            else Reset();
        });

        void Reset()
        {
            MenuSound.Confirm();
            toDefaults();
            Refresh();
        }
    }

    private static string Now(Binding row, bool pad) => pad ? GameSettings.PadFor(row.action, row.path) : GameSettings.KeyFor(row.action, row.path);

    private void KeyRow(Binding row, bool pad)
    {
        LocText value = null!;
        UiImage cap = null!;
        var note = pad && row.action == GameSettings.PadShiftRow ? "In a match, hold this button and push the left stick sideways to lean." : "";
        value = Press(row.label, note, Read, () => Listen(row, pad), arrow: false);
        var place = value.Rect.Parent!;
        // Some are called alike on both devices.
        if (pad) place.Object.Name = $"Row_Pad {row.label}";
        cap = UiKit.Image("Cap", place, Right, Right, new Vector2(-Inset, 0f), new Vector2(CapHeight), UiKit.Ink.WithAlpha(0.12f), SettingsSkin.Row);
        (cap.Mode, cap.Density) = (UiImageMode.Sliced, 1.5f);
        cap.Object.Transform.SiblingIndex = value.Object.Transform.SiblingIndex;
        value.Rect.Position = new Vector2(-Inset - 14f, 0f);

        string Read()
        {
            var now = Now(row, pad);
            var isAwaited = _listening is { } awaited && awaited.action == row.action && _listeningPad == pad;
            var text = isAwaited ? pad ? "PRESS A BUTTON" : "PRESS A KEY"
                : now.Length == 0 ? "NOT SET" : pad ? GameSettings.PadRowText(row.action, now) : Loc.Key(GameSettings.KeyLabel(now));
            value.Raw = now.Length > 0 && !isAwaited;
            value.Color = isAwaited || (now.Length > 0 && now != row.path) ? UiTheme.Accent : now.Length == 0 ? UiTheme.InkFaint : UiKit.Ink;
            if (cap.Exists())
            {
                value.Text = text;
                cap.Rect.SizeDelta = new Vector2(Math.Max(CapHeight, value.PreferredWidth + 28f), CapHeight);
            }

            return text;
        }
    }

    private void Listen(Binding row, bool pad)
    {
        if (Listening) return;
        (_listening, _listeningPad, _armedFrame) = (row, pad, Clock.Frame);
        var chooser = Array.Find(Choosers, static path => InputDevices.Find(path) is { Pressed: true } or { Released: true });
        _chosen = (chooser, Clock.RealTime + (chooser == "mouse/leftButton" ? DoubleClick : SettleSeconds));
        UiEvents.SendNavigation = false;
        InputDevices.AnyPressed += Capture;
        Hints.Set(new KeyHintBar.Hint("KEEP THE OLD ONE", "ESC", "MENU"));
        Refresh();
    }

    private void Capture(InputControl control)
    {
        // The press that began it is not the answer.
        if (_listening is not { } row || Clock.Frame == _armedFrame || (control.Path == _chosen.With && Clock.RealTime < _chosen.Until)) return;
        if (control.Path == "key/escape" || control is { Device: InputKind.Gamepad, Name: "start" }) EndListening();
        else if (_listeningPad) CapturePad(row, control);
        else if (control.Device == InputKind.Keyboard) CaptureKey(row, control.Path);
        else if (KeyBindRules.IsMouse(control.Path) && KeyBindRules.MayHave(row, control.Path)) _clicked = control;
    }

    /// <summary>Whoever takes a key from another action hears where that one is now.</summary>
    private void CaptureKey(Binding row, string path)
    {
        var other = Array.Find(GameSettings.Rebindable, other => other.action != row.action && GameSettings.KeyFor(other.action, other.path) == path);
        var refusal = KeyBindRules.Rebind(row, path);
        Finish(refusal);
        if (refusal is not null || other.action is null) return;
        var now = GameSettings.KeyFor(other.action, other.path);
        ConfirmDialog.Notice("THAT KEY WAS TAKEN", now.Length == 0 ? $"{KeyBindRules.Named(other.label)}: no key now" : $"{KeyBindRules.Named(other.label)}: now on {Loc.Key(GameSettings.KeyLabel(now))}", "OK", null);
    }

    private void CapturePad(Binding row, InputControl control)
    {
        if (control.Device != InputKind.Gamepad) return;
        var path = $"pad/{control.Name}";
        if (Array.IndexOf(GameSettings.PadBindable, control.Name) < 0 || GameSettings.PadLayerClash(row.action, path)) return;
        // With the shift held, a button is another one.
        var layer = GameSettings.IsPadShiftLayer(row.action);
        var other = Array.Find(GameSettings.PadRebindable, other => other.action != row.action && GameSettings.IsPadShiftLayer(other.action) == layer && Now(other, pad: true) == path);
        var refusal = KeyBindRules.RebindPad(row.action, path);
        Finish(refusal);
        if (refusal is null && other.action is not null && Now(other, pad: true) is var now && now != path)
            ConfirmDialog.Notice("THAT BUTTON WAS TAKEN", $"{KeyBindRules.Named(other.label)}: now on {GameSettings.PadRowText(other.action, now)}", "OK", null);
    }

    private void Finish(string? refusal)
    {
        EndListening();
        if (refusal is null) return;
        AudioPlayer.Play2D(Sfx.Deny, 0.6f);
        ConfirmDialog.Notice("NOT CHANGED", refusal, "OK", null);
    }

    private void EndListening()
    {
        if (!Listening) return;
        InputDevices.AnyPressed -= Capture;
        (_listening, _clicked) = (null, null);
        _captureEnded = Clock.Frame;
        _hintsPress = null;
        Hint(press: true);
        Refresh();
    }
}
