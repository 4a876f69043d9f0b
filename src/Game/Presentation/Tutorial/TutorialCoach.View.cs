namespace Quellor;

// What each chip says, with the key of the device in the player's hands, and what it points at.
public sealed partial class TutorialCoach
{
    /// <summary>Of a body that stands: metres from its eyes to its cap, and what half its shoulders are to its height.</summary>
    private const float OverEyes = 0.25f, ShoulderShare = 0.22f;

    /// <summary>Of the mark that calls for help over somebody on the ground: half its words, and up from his chest.</summary>
    private const float MarkAside = 76f, MarkHeight = 110f;

    private static bool IsPad => GameSettings.Prompts == GameSettings.PromptScheme.Gamepad;

    /// <summary>The button for gadgets throws one, and nothing else that was taken from the wheel.</summary>
    private bool GrenadeIsReady => _player.input.Live() is { Gadgets.Ready: GadgetSlot.Frag or GadgetSlot.Flash };

    /// <summary>What throws a grenade that he has; empty for nothing. A key may have gone to another action.</summary>
    private string GrenadeAction => HasFrags && HasKey("Grenade") ? "Grenade" : _equipment.Live() is { Flashbangs: > 0 } && HasKey("Flashbang") ? "Flashbang" : "";

    /// <summary>What brings the other gun. Its own key may have gone to another action.</summary>
    private string SwapAction => (_slotWas == 0 ? "Slot2" : "Slot1") is var slot && !IsPad && GameSettings.KeyFor(slot, "").Length > 0 ? slot : "Swap";

    private CoachView ViewOf(int id)
    {
        var halo = TutorialRules.Halo(ShownFor(id));
        var hud = PlayerHud.Local!;
        if (Device.Hands == Hands.Touch && ThumbOn(id) is { } button) _player.Object.Get<TouchControls>()?.CoachHalo(button, halo);
        if (id == Outside) return Say("GO AND MEET THEM", null);
        return id < HintBase
            ? (TutStep)id switch
            {
                TutStep.C1Move when Device.Hands == Hands.Touch => Gesture("MOVE", CoachGesture.Walk, new Vector2(0.2f, 0.32f), new Vector2(90f)),
                TutStep.C2Look when Device.Hands == Hands.Touch => Gesture("LOOK", CoachGesture.Look, new Vector2(0.7f, 0.55f), new Vector2(170f, 50f)),
                TutStep.C1Move => Say("MOVE", Key("Move", "")),
                TutStep.C2Look => Say("LOOK", Key("Look", "")),
                TutStep.C3Shoot when FiresItself => Around("TARGET", _target, halo),
                TutStep.C3Shoot => Say("FIRE", Key("Fire", "mouse/leftButton")),
                TutStep.C3aAutoFire => Say("AUTO-FIRE", null),
                TutStep.C3bCash => Frame("CASH", null, hud.CoachMoney, halo),
                TutStep.C4Aim => Say("AIM", Key("Aim", "mouse/rightButton")),
                TutStep.C5Reload => Say("RELOAD", Key("Reload", "key/r")),
                TutStep.C6Armory => Visit(ArmoryKind.Weapons, halo),
                TutStep.C8Ready => Frame("READY", Key("Restart", "key/enter"), WaveHud.CoachReadyRow, halo),
                _ => default,
            }
            : (TutJit)(id - HintBase) switch
            {
                // The button on the glass has this name for whatever it holds. A tap opens the wheel, where the player finds his grenades.
                TutJit.J1Grenade when Device.Hands == Hands.Touch && ThumbOn(id) == TouchKey.Gadget => Say("GADGET", null, hold: GrenadeIsReady),
                TutJit.J1Grenade when IsPad => Say("GRENADE", GrenadeIsReady ? Key("Grenade", "key/g") : GameSettings.GrenadeControlText()),
                TutJit.J1Grenade => Say("GRENADE", Key(_grenadeAction, "")),
                // Nobody can help whom another has in his hands.
                TutJit.J2Revive when Fallen.Live()?.Object.Get<Downable>()?.IsRevivedByOther(_player.Object) == true => default,
                TutJit.J2Revive => _player.FocusedInteractable is ReviveInteractable ? Say("REVIVE", Key("Interact", "key/e"), hold: true) : PointAt("REVIVE", Fallen),
                TutJit.J3Health => Frame("", null, hud.CoachHealthBar, halo),
                TutJit.J3Armor => Frame("ARMOR", null, hud.PointAtArmor(), halo),
                TutJit.J4Equipment => Visit(ArmoryKind.Equipment, halo),
                TutJit.J4Support => Visit(ArmoryKind.Support, halo),
                TutJit.J6Swap => Say("SWAP", Key(SwapAction, "")),
                TutJit.J7AutoFire => Say("AUTO-FIRE", null),
                _ => default,
            };
    }

    /// <summary>On the glass the button itself says what to do.</summary>
    private TouchKey? ThumbOn(int id) => id < HintBase
        ? (TutStep)id switch
        {
            TutStep.C3Shoot when !FiresItself => TouchKey.Fire,
            TutStep.C3aAutoFire => TouchKey.Fire,
            TutStep.C4Aim => TouchKey.Ads,
            TutStep.C5Reload => TouchKey.Reload,
            TutStep.C8Ready => TouchKey.Ready,
            _ => null,
        }
        : (TutJit)(id - HintBase) switch
        {
            TutJit.J1Grenade => MobileControlSettings.Layout != TouchTable.Classic ? TouchKey.Gadget : HasFrags ? TouchKey.Grenade : TouchKey.Flashbang,
            TutJit.J2Revive => TouchKey.Use,
            TutJit.J6Swap => TouchKey.Swap,
            TutJit.J7AutoFire => TouchKey.Fire,
            _ => null,
        };

    /// <summary>Pads and the glass have a button for everything.</summary>
    private static bool HasKey(string action) => GameSettings.Prompts != GameSettings.PromptScheme.Keyboard || GameSettings.KeyFor(action, "").Length > 0;

    private static string? Key(string action, string path) => action switch
    {
        _ when Device.Hands == Hands.Touch => null,
        "Move" => IsPad ? Stick("[L]", "[LEFT STICK]") : $"[{GameSettings.MoveKeysText()}]",
        "Look" => IsPad ? Stick("[R]", "[RIGHT STICK]") : "[MOUSE]",
        "Fire" when !IsPad && GameSettings.KeyFor(action, path) == path => "[LMB]",
        "Aim" when !IsPad && GameSettings.KeyFor(action, path) == path => "[RMB]",
        _ => GameSettings.KeyText(action, path),
    };

    /// <summary>On some pads, these letters stand on the shoulder buttons.</summary>
    private static string Stick(string letter, string name) => ControllerSettings.Family == PadFamily.Nintendo ? name : letter;

    private static CoachView Say(string word, string? key, bool hold = false) => new(word, key, IsPad, hold, null, 0f);

    /// <summary>Neither the stick nor the side that looks around can be seen before a thumb is there.</summary>
    /// <param name="at">Share of the screen, from its lower left; for left-handed players at the other side.</param>
    private static CoachView Gesture(string word, CoachGesture gesture, Vector2 at, Vector2 reach)
    {
        if (TouchLayout.LeftHanded) at.X = 1f - at.X;
        var middle = (at - new Vector2(0.5f)) * PlayerHud.Local!.Root.Size;
        return new CoachView(word, null, false, false, new HudBox(middle.X - reach.X, middle.Y - reach.Y, middle.X + reach.X, middle.Y + reach.Y), 0f, above: gesture == CoachGesture.Look, gesture);
    }

    /// <summary>Frames somebody on the field for as long as he can be seen.</summary>
    private static CoachView Around(string word, Combatant? who, float halo)
    {
        if (who is not { IsActive: true } || Camera.Main is not { } eyes) return Say(word, null);
        var (feet, head) = (eyes.WorldToScreen(who.Transform.Position), eyes.WorldToScreen(who.EyePoint + Vector3.UnitY * OverEyes));
        if (Math.Min(feet.Z, head.Z) < 0.3f) return Say(word, null);
        var hud = PlayerHud.Local!.Root;
        var (low, high) = (hud.FromScreen(new(feet.X, feet.Y)) - 0.5f * hud.Size, hud.FromScreen(new(head.X, head.Y)) - 0.5f * hud.Size);
        var (middle, half) = (0.5f * (low.X + high.X), ShoulderShare * (high.Y - low.Y));
        return new CoachView(word, null, false, false, new HudBox(middle - half, low.Y, middle + half, high.Y), halo, above: true);
    }

    /// <summary>Stands beside somebody on the ground while he is in sight. Over him is the mark that calls for help.</summary>
    private static CoachView PointAt(string word, Combatant? who)
    {
        if (!who.Exists() || Camera.Main?.WorldToScreen(who.ChestPoint) is not { Z: > 0.3f } seen || seen.X < 0f || seen.Y < 0f || seen.X > Screen.Width || seen.Y > Screen.Height) return Say(word, null);
        var hud = PlayerHud.Local!.Root;
        var at = hud.FromScreen(new(seen.X, seen.Y)) - 0.5f * hud.Size;
        return new CoachView(word, null, false, false, new HudBox(at.X - MarkAside, at.Y, at.X + MarkAside, at.Y + MarkHeight), 0f);
    }

    private static CoachView Frame(string word, string? key, HudBox? box, float halo) => new(word, key, IsPad, false, box, halo);

    /// <summary>The mark of the shelf stands out and leads there; once the player stands before it, the chip says what to hold.</summary>
    private CoachView Visit(ArmoryKind kind, float halo)
    {
        if (_player.FocusedInteractable is Armory focused && focused.kind == kind) return Say("ARMORY", Key("Interact", "key/e"), hold: true);
        var shelf = kind switch { ArmoryKind.Weapons => StationKind.Weapons, ArmoryKind.Equipment => StationKind.Equipment, _ => StationKind.Support };
        StationMarkers.Coach(shelf, halo);
        return new CoachView("ARMORY", null, IsPad, false, StationMarkers.CoachBox, 0f);
    }
}
