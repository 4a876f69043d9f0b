/*
 * Adds the touch part of the controls tab, in two groups that ControlRows calls only where touch
 * controls are offered. A choice that alters which rows there are, or what they are called, sets
 * _rebuild; ReadKeys sees it and builds the list anew, so the rows aren't replaced while one of
 * them is still handling its own change.
 */
namespace Quellor;

/// <summary>What fingers do, where there is glass to touch.</summary>
public sealed partial class SettingsMenu
{
    /// <summary>
    /// CLEAN must stay first: the row that uses these names takes index 0 for TouchClean being on.
    /// </summary>
    private static readonly string[] TableNames = ["CLEAN", "CLASSIC"];

    private void TouchRows()
    {
        Section("TOUCH CONTROLS");
        Choice("Fire mode", "AUTO-FIRE shoots for you at whoever is in the crosshair.", ControllerSettings.FireModeNames, Options.TouchFireMode);
        Choice("Touch buttons", "ADVANCED shows more of them.", SimpleTouchRules.LayoutNames, static () => MobileControlSettings.SimpleLayout ? 0 : 1, index =>
        {
            Options.TouchSimple.Set(index == 0);
            // The simple layout has no "Button layout" row, so the list has to be made again.
            _rebuild = true;
        });
        Press("Move buttons & HUD", "Put them where your thumbs are.", static () => "EDIT", static () => OpenFrom<TouchLayoutEditor>());
    }

    private void MoreTouchRows()
    {
        Section("MORE TOUCH OPTIONS");
        Choice("Aim assist", "How much the game helps you aim at enemies.", ControllerSettings.AssistNames, Options.TouchAssist);
        // Three cases: with sensors there are real options; a mobile device without them gets a
        // row that says so and refuses; other touch devices get no row.
        if (Device.Profile.HasMotionSensors)
        {
            Choice("Gyro aim", "Aim by tilting your phone.", FeelV4Look.GyroModeNames, Options.Gyro);
            Factor("Gyro speed", "How far the view turns with it.", Options.GyroLook);
        }
        else if (Device.IsMobile) Press("Gyro aim", "Aim by tilting your phone.", static () => "NOT ON THIS PHONE", static () => MenuSound.Refuse());

        Choice("Fire button also aims", "Aims down the sights or scope before firing.", MobileControlSettings.FireAimNames, Options.TouchFireAims);
        Choice("Aim button", "Aim until you tap again, or while you hold it.", MobileControlSettings.AimButtonNames, Options.TouchAim);
        if (!MobileControlSettings.SimpleLayout)
        {
            Choice("Button layout", "CLASSIC has a button for each gadget.", TableNames, static () => Options.TouchClean ? 0 : 1, index =>
            {
                Options.TouchClean.Set(index == 0);
                _rebuild = true;
            });
        }

        Choice("Button style", "What the buttons look like.", MobileControlSettings.ButtonStyleNames, Options.TouchStyle);
        // Must be fetched before the slider is added, since it asks for the last row.
        var style = RowOfLast();
        var preview = new TouchStylePreview(_list.Content);
        // Lets Refresh update the picture together with the rows; the slider below also does it
        // directly while it is moved.
        _refreshers.Add(preview.Refresh);
        // Transparency is 1 minus the stored opacity. With a least opacity of 0.3 the slider would
        // end at 0.7, and 0.25 on it would store 0.75. The upper end keeps the buttons from fading
        // below that least opacity.
        Slider("Button transparency", "How much you see through them.", 0f, 1f - Options.TouchOpacity.Min, 0.05f, static () => 1f - Options.TouchOpacity, clear =>
        {
            Options.TouchOpacity.Set(1f - clear);
            preview.Refresh();
        }, Pct);
        // Holds everything from the style row to the slider together, with the preview in between,
        // so that the picture stays beside what changes it.
        _list.KeepTogether(style, RowOfLast());
        Toggle("Left-handed layout", "Walk with the right thumb and fire with the left.", static () => Options.TouchLeftHanded, on =>
        {
            Options.TouchLeftHanded.Set(on);
            // The next row names the other side.
            _rebuild = true;
        });
        Toggle(TouchLayout.LeftHanded ? "Right fire button" : "Left fire button", "A second one, above the thumb you move with.", MobileControlSettings.LeftFireOption);
        if (Device.Profile.HasMotionSensors) Toggle("Tilt phone to steer missile", "Tilt the phone to steer a guided missile.", Options.TouchMissileTilt);
    }

    /// <summary>
    /// Needs at least one row in _rows; on an empty list the index throws.
    /// </summary>
    private UiRect RowOfLast() => _list.RowOf(_rows[^1].Object)!;
}
