/*
 * Defines the "Player" template, which Build puts together from components when the template is
 * made. The "Eyes" pivot ties the parts together: Combatant looks from it, PlayerMotor turns it,
 * and View hangs the cameras beneath it. View needs the motor, and PlayerNet needs the finished
 * view, so the order in Build matters.
 */
namespace Quellor.Content;

/// <summary>A player: the body that walks, the eyes, and what the hands do. The host spawns one for everybody in the match.</summary>
internal static class PlayerTemplate
{
    /// <summary>Enough for the first waves; whatever is better has to be earned.</summary>
    private static readonly string[] StartingGuns = ["Pike9"];

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => Templates.Define("Player", Build);

    private static void Build(SceneObject player)
    {
        player.Layer = GameLayers.Player;
        player.Tag = "Player";
        player.Add<NetworkObject>();
        player.Add<OwnerNetworkTransform>();
        // The inverted mask lets the body collide with every layer but these four.
        player.Add<CharacterController>(body => body.Mask = ~(1 << GameLayers.ViewModel | 1 << GameLayers.Corpse | 1 << GameLayers.NoQuery | 1 << GameLayers.Planted));
        player.Add<Health>(health =>
        {
            health.team = Team.Players;
            health.canBeDowned = true;
        });
        player.Add<NetHealth>();
        var pivot = new SceneObject("Eyes", player.Transform);
        pivot.Transform.LocalPosition = new Vector3(0f, 1.62f, 0f);
        player.Add<Combatant>(combatant =>
        {
            combatant.isHuman = true;
            combatant.eye = pivot.Transform;
        });
        player.Add<Wallet>();
        player.Add<Downable>();
        player.Add<PlayerPerks>();
        player.Add<PlayerInputReader>();
        var motor = player.Add<PlayerMotor>(motor => motor.cameraPivot = pivot.Transform);
        var view = View(pivot.Transform, motor);
        // Each starting name must match a weapon's Name exactly, because Array.Find gives null for
        // one that it doesn't find.
        player.Add<PlayerCombat>(combat => combat.startingWeapons = [.. StartingGuns.Select(name => Array.Find(GameAssets.I!.weapons, gun => gun.Name == name)!)]);
        player.Add<PlayerEquipment>();
        player.Add<ReviveInteractable>();
        player.Add<PlayerSuppression>();
        player.Add<PlayerVitals>();
        player.Add<PlayerHud>();
        player.Add<PlayerNet>(net => net.ownerOnlyRoot = view);
    }

    /// <summary>Only the player who owns the body sees through these.</summary>
    private static SceneObject View(Transform pivot, PlayerMotor motor)
    {
        var view = new SceneObject("View", pivot) { Tag = "Main" };
        // Starts switched off; Build hands this object to PlayerNet as ownerOnlyRoot.
        view.SetActive(false);
        // The two cameras split the layers: this one leaves out ViewModel, and the hands camera
        // draws nothing else.
        var world = view.Add<Camera>(camera => camera.Mask = ~(1 << GameLayers.ViewModel));
        view.Add<SoundListener>();
        var hands = new SceneObject("Hands camera", view.Transform).Add<Camera>(camera =>
        {
            camera.Mask = 1 << GameLayers.ViewModel;
            // Drawn after the world camera, without background or sky of its own, so the world's
            // picture stays behind the hands. The near plane of 0.01 keeps things close to the eye
            // from being cut off.
            camera.Order = 1;
            camera.Background = null;
            camera.DrawsSky = false;
            camera.Fog = false;
            camera.Near = 0.01f;
            camera.Far = 10f;
        });
        hands.Object.Add<WeaponViewModel>();
        // Comes last, since the rig needs the motor and both cameras.
        view.Add<CameraRig>(rig => (rig.motor, rig.cam, rig.viewModelCam) = (motor, world, hands));
        return view;
    }
}
