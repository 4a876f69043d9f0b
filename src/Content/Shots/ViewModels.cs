/*
 * Shows guns from the player's own view by feeding real input and stepping the game between
 * pictures. Build leaves the scene to Zirodidez, and Play then works through one long session with
 * the same player: screen shapes, firing, reloading, working the action, optics, sidearm and
 * sprint. Fed keys and buttons stay down until ReleaseAll, so each part lets go of them before the
 * next begins. Take changes the gun and gives it time to come up.
 */
namespace Quellor.Content;

/// <summary>The gun in the player's view: held, aimed, fired and reloaded, in every shape of picture.</summary>
public sealed class ViewModels : Shot
{
    private static readonly (string Name, int Width, int Height)[] Screens = [("16x9", 1280, 720), ("4x3", 1024, 768), ("21x9", 1680, 720)];

    private static readonly float[] Fields = [55f, 80f];

    public override string Name => "view";

    public override void Build() => new Zirodidez().Build();

    public override IEnumerable<string> Play()
    {
        Run(1f);
        WaveDirector.I!.Object.DestroyNow();
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(new Vector3(-29.3f, 0f, 10.2f), 117.4f);
        player.AddWeapon(Array.Find(GameAssets.I!.weapons, gun => gun.Name == "Kestrel"), equip: true);
        Run(1f);
        foreach (var (screen, width, height) in Screens)
        {
            // Three screens, two fields of view and two poses make twelve pictures, named like
            // hip-16x9-55.
            Screen.Resize(width, height);
            foreach (var fov in Fields)
            {
                GameSettings.SetFov(fov);
                Run(0.6f);
                yield return $"hip-{screen}-{fov}";
                InputDevices.Feed("mouse/rightButton", 1f);
                Run(0.6f);
                yield return $"aimed-{screen}-{fov}";
                InputDevices.ReleaseAll();
                Run(0.4f);
            }
        }

        // The size and field of view stay as last set, so they are put back for the pictures that
        // follow.
        Screen.Resize(1280, 720);
        GameSettings.SetFov(GameSettings.FovDefault);
        Run(0.5f);
        foreach (var name in (string[])["Kestrel", "Mauler", "Poleaxe44", "Bison"])
        {
            Take(player, name);
            InputDevices.Feed("mouse/leftButton", 1f);
            // These two fire for 0.4 s before the count is read, so the picture shows a later
            // round; the others are caught at their first.
            if (name is "Kestrel" or "Bison") Run(0.4f);
            // To the moment of a shot, when the flame stands.
            var rounds = player.Current!.Mag;
            // Ends on the first frame that changes the magazine, or after 30 frames, half a
            // second, if no round leaves.
            for (var frame = 0; frame < 30 && player.Current.Mag == rounds; frame++) Run(1f / 60f);
            yield return $"firing-{name}";
            InputDevices.ReleaseAll();
            Run(name == "Mauler" ? 0.46f : 0.11f);
            yield return $"brass-{name}";
            Run(0.6f);
        }

        foreach (var (name, empty) in ((string, bool)[])[("Kestrel", false), ("Kestrel", true), ("Poleaxe44", true), ("Pike9", true), ("Bison", true), ("Mauler", true)])
        {
            Take(player, name);
            player.Current!.SetAmmo(empty ? 0 : 5, 90);
            player.Current.StartReload();
            // Read only once the reload has begun. Four pictures fall at one to four fifths of it:
            // a reload of 2.5 s is shown at 0.5, 1, 1.5 and 2 s.
            var step = player.Current.CurrentReloadDuration / 5f;
            for (var i = 1; i < 5; i++)
            {
                Run(step);
                yield return $"reload-{name}{(empty ? "-empty" : "")}-{i}";
            }

            // Four fifths have passed, so two more end the reload with a fifth to spare before the
            // next gun is taken.
            Run(step * 2f);
        }

        player.motor.SetLook(player.motor.Yaw, 55f);
        Run(0.4f);
        yield return "ground";
        player.motor.SetLook(player.motor.Yaw, 0f);
        foreach (var name in (string[])["Mauler", "Homestead"])
        {
            Take(player, name);
            InputDevices.Tap("mouse/leftButton");
            for (var i = 1; i < 5; i++)
            {
                Run(0.2f);
                yield return $"working-{name}-{i}";
            }

            Run(0.5f);
        }

        foreach (var (name, optic) in ((string, Attachment)[])[("Farwatch", Attachment.None), ("Goshawk", Attachment.Scope), ("Osprey", Attachment.RedDot), ("Mantis", Attachment.Holo)])
        {
            Take(player, name);
            if (optic != Attachment.None) player.MountAttachment(player.Current!, optic, 0);
            InputDevices.Feed("mouse/rightButton", 1f);
            Run(0.8f);
            yield return $"optic-{name}";
            InputDevices.ReleaseAll();
        }

        Take(player, "Kestrel");
        // The last gun taken is the one in hand, so Pike9 has to come after Kestrel.
        Take(player, "Pike9");
        yield return "sidearm";
        InputDevices.Feed("mouse/rightButton", 1f);
        Run(0.5f);
        yield return "sidearm-aimed";
        InputDevices.ReleaseAll();
        InputDevices.Feed("key/w", 1f);
        InputDevices.Feed("key/leftShift", 1f);
        Run(0.9f);
        yield return "sprint-sidearm";
        // W and shift are still down here, so he keeps running while the key is tapped.
        InputDevices.Tap("key/1");
        Run(1.4f);
        yield return "sprint";
        InputDevices.ReleaseAll();
        Run(0.5f);
        InputDevices.Tap("key/v");
        Run(0.16f);
        yield return "blow";
    }

    /// <summary>
    /// The name must match exactly, as Array.Find gives only a default value when nothing fits. The
    /// 1.5 s let the gun settle before the caller feeds input.
    /// </summary>
    private void Take(PlayerCombat player, string gun)
    {
        player.AddWeapon(Array.Find(GameAssets.I!.weapons, one => one.Name == gun), equip: true);
        Run(1.5f);
    }
}
