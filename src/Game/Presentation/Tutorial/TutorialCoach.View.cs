namespace Quellor;

// What each chip says, with the key of the device in the player's hands, and what it points at.
public sealed partial class TutorialCoach
{
    private Interactable? _pointsAt;

    private static bool IsPad => GameSettings.Prompts == GameSettings.PromptScheme.Gamepad;

    private CoachView ViewOf(int id)
    {
        var halo = TutorialRules.Halo(ShownFor(id));
        var hud = PlayerHud.Local!;
        return id < HintBase
            ? (TutStep)id switch
            {
                TutStep.Move => Say("MOVE", Key("Move", "")),
                TutStep.Look => Say("LOOK", Key("Look", "")),
                TutStep.Shoot => Say("FIRE", Key("Fire", "mouse/leftButton")),
                TutStep.Cash => Frame("CASH", null, hud.CoachMoney, halo),
                TutStep.Aim => Say("AIM", Key("Aim", "mouse/rightButton")),
                TutStep.Reload => Say("RELOAD", Key("Reload", "key/r")),
                TutStep.Armory => Visit(ArmoryKind.Weapons),
                TutStep.Ready => Frame("READY", Key("Restart", "key/enter"), WaveHud.CoachReadyRow, halo),
                _ => default,
            }
            : (TutJit)(id - HintBase) switch
            {
                TutJit.Grenade => Say("GRENADE", Key("Grenade", "key/g")),
                TutJit.Revive => Say("REVIVE", _player.FocusedInteractable is ReviveInteractable ? Key("Interact", "key/e") : null, hold: true),
                TutJit.Health => Frame("", null, hud.CoachHealthBar, halo),
                TutJit.Armor => Frame("ARMOR", null, hud.CoachArmor, halo),
                TutJit.Equipment => Visit(ArmoryKind.Equipment),
                TutJit.Support => Visit(ArmoryKind.Support),
                TutJit.Swap => Say("SWAP", IsPad ? Key("Swap", "key/q") : GameSettings.KeyText("Slot2", "key/2")),
                _ => default,
            };
    }

    private static string? Key(string action, string path) => action switch
    {
        "Move" => IsPad ? "[L]" : "[WASD]",
        "Look" => IsPad ? "[R]" : "[MOUSE]",
        "Fire" when !IsPad && GameSettings.KeyFor(action, path) == path => "[LMB]",
        "Aim" when !IsPad && GameSettings.KeyFor(action, path) == path => "[RMB]",
        _ => GameSettings.KeyText(action, path),
    };

    private static CoachView Say(string word, string? key, bool hold = false) => new(word, key, IsPad, hold, null, 0f);

    private static CoachView Frame(string word, string? key, HudBox? box, float halo) => new(word, key, IsPad, false, box, halo);

    /// <summary>A mark in the world leads there; once the player stands before it, the chip says what to hold.</summary>
    private CoachView Visit(ArmoryKind kind)
    {
        if (_player.FocusedInteractable is Armory focused && focused.kind == kind) return Say("ARMORY", Key("Interact", "key/e"), hold: true);
        _pointsAt = Interactable.All.Find(station => station is Armory { menuOnly: false } armory && armory.kind == kind);
        return Say("ARMORY", null);
    }
}
