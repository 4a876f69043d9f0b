namespace Quellor;

public enum TouchButtonStyle : byte { Plate, GlyphOnly, Outline }

/// <summary>With which guns the fire button aims first.</summary>
public enum FireAimMode : byte { Off, Marksman, All }

public enum AimButtonMode : byte { Tap, Hold }

/// <summary>The player's options for fingers, and the buttons as they lie under his.</summary>
public static class MobileControlSettings
{
    public static readonly string[] ButtonStyleNames = ["PLATE", "ICON ONLY", "OUTLINE"];
    public static readonly string[] FireAimNames = ["OFF", "SNIPERS & MARKSMAN", "ALL GUNS"];
    public static readonly string[] AimButtonNames = ["TAP", "HOLD"];

    private const string SeenKey = "zorvik.touch.simpleSeen", HandsKey = "zorvik.touch.";

    private static (int Version, Vector2 Canvas) _placedFor = (-1, default);
    private static HudButtonSpec[] _placed = [];

    /// <summary>There is glass to touch, as far as anybody knows: not every computer tells before it is touched.</summary>
    public static bool Offered => Device.IsMobile || Device.Profile.HasTouch || Options.TouchSeen;

    public static FireMode FireMode => Options.TouchFireMode;

    public static AimAssistLevel AssistLevel => Options.TouchAssist;

    public static FireAimMode FireAims => Options.TouchFireAims;

    public static AimButtonMode AimButton => Options.TouchAim;

    public static GyroMode Gyro => Options.Gyro;

    public static float GyroSens => Options.GyroLook;

    public static TouchButtonStyle ButtonStyle => Options.TouchStyle;

    public static float Opacity => Options.TouchOpacity;

    public static bool SimpleLayout => Options.TouchSimple;

    /// <summary>The smallest arrangement of buttons on the glass has none for a blow, but for whoever has a dog upon him.</summary>
    public static bool MayStrike => Device.Hands != Hands.Touch || !SimpleLayout;

    public static TouchTable Layout => SimpleLayout ? TouchTable.Simple : Options.TouchClean ? TouchTable.Clean : TouchTable.Classic;

    /// <summary>A second button to fire with, under the other thumb.</summary>
    public static bool LeftFire => LeftFireOption;

    /// <summary>Each arrangement has its own.</summary>
    public static Option<bool> LeftFireOption => Layout switch
    {
        TouchTable.Simple => Options.TouchSimpleLeftFire,
        TouchTable.Clean  => Options.TouchLeftFire,
        _                 => Options.TouchSecondFire,
    };

    /// <summary>Every button of the chosen arrangement where it lies on this screen: as the player put it, and moved where that has no room here.</summary>
    public static IReadOnlyList<HudButtonSpec> ActiveSpecs
    {
        get
        {
            var now = (TouchLayout.Version, TouchLayout.CanvasUnits);
            if (_placedFor == now) return _placed;
            _placedFor = now;
            return _placed = PlaceAll(CopyOverrides());
        }
    }

    /// <summary>Simple buttons that the player has met.</summary>
    public static HashSet<string> SimpleSeen => SimpleTouchRules.ParseSeen(Preferences.GetString(SeenKey));

    /// <summary>What the player has moved in this arrangement, as it is kept.</summary>
    internal static string Saved => Preferences.GetString(LayoutKey);

    private static string LayoutKey => Layout switch
    {
        TouchTable.Simple => "zorvik.touch.layout.simple.v1",
        TouchTable.Clean  => "zorvik.touch.layout.v1",
        _                 => "zorvik.touch.layout.classic.v1",
    };

    /// <summary>All buttons with these changes. Changes that leave no room on this screen don't count here.</summary>
    public static HudButtonSpec[] PlaceAll(IReadOnlyDictionary<string, HudButtonOverride> changes)
    {
        var (canvas, rows) = (TouchLayout.CanvasUnits, Rows());
        TouchHudLayout.TryFit(rows, canvas, TouchLayout.LeftHanded, out var usual, HudPlacement.UsualColumn(canvas));
        if (changes.Count == 0) return usual;
        HudButtonSpec[] wanted = [.. rows.Select((row, i) => changes.TryGetValue(row.id, out var its) ? TouchHudLayout.Apply(row, its) : usual[i])];
        return TouchHudLayout.TryFit(wanted, canvas, TouchLayout.LeftHanded, out var fitted) ? fitted : usual;
    }

    public static Dictionary<string, HudButtonOverride> CopyOverrides() => TouchHudLayout.ParseOverrides(Saved);

    public static void SetOverrides(IReadOnlyDictionary<string, HudButtonOverride> changes)
    {
        if (changes.Count == 0) Preferences.Delete(LayoutKey);
        else Preferences.Set(LayoutKey, TouchHudLayout.SerializeOverrides(changes));
        Preferences.Flush();
        GameSettings.NotifyChanged();
    }

    public static void SetSimpleSeen(IEnumerable<string> ids)
    {
        Preferences.Set(SeenKey, SimpleTouchRules.SerializeSeen(ids));
        Preferences.Flush();
    }

    /// <summary>Without the second button to fire where nobody wants it.</summary>
    private static List<HudButtonSpec> Rows() => [.. TouchHudLayout.SpecsFor(Layout).Where(static row => row.id != "LeftFire" || LeftFire)];

    /// <summary>Who begins on a phone begins with few buttons and keeps them; who has played there before finds what he knows.</summary>
    [LoadHook(LoadPhase.BeforeFirstScene, -100)]
    internal static void DecideLayoutAtBoot()
    {
        if (!Device.IsMobile || Options.TouchSimple.Chosen is not null) return;
        var played = GameSettings.FirstRunDone || Profile.XP > 0 || Options.TouchFireMode.Chosen is not null || Options.TouchAssist.Chosen is not null
            || Preferences.Has(GameSettings.CallsignKey) || Preferences.Keys.Any(static key => key.StartsWith(HandsKey, StringComparison.Ordinal));
        Options.TouchSimple.Set(!played);
    }

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void NoteFingers() => InputDevices.LastUsedChanged += static device =>
    {
        // A phone has glass anyway, and one that is only pretended says nothing of this machine.
        if (device == InputKind.Touch && !Device.IsMobile && !Options.TouchSeen) Options.TouchSeen.Set(true);
    };

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_placedFor, _placed) = ((-1, default), []);
}
