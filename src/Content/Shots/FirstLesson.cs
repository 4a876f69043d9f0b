/*
 * Loads a map with the tutorial pending and follows the coach's word in steps of a tenth of a
 * second. A new word is pictured in lower case and then answered by Answer with keys or a turn of
 * the head; Fight runs on each step of an active wave, since shooting takes more than one answer.
 * The loop ends when the tutorial is no longer pending, or after 2,000 steps.
 */
namespace Quellor.Content;

/// <summary>A new player's first match, from MOVE to READY. He does what the chip says; READY is asked for with a pad, too.</summary>
public sealed class FirstLesson : Shot
{
    private static readonly Vector3 Yard = new(-29.3f, 0f, 10.2f);

    public override string Name => "first-lesson";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TutorialState.State = TutState.Pending;
        Scenes.LoadNow("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        var seen = "";
        for (var i = 0; i < 2_000 && TutorialState.State == TutState.Pending; i++)
        {
            Run(0.1f);
            if (PlayerCombat.Local.Live() is not { } player || TutorialCoach.I is not { } coach) continue;
            // Healed on each step, so that the lesson isn't cut short by his death.
            player.health!.Heal(1_000f);
            // Without a word on the chip he spares them, but on every 300th step, about twice a
            // minute, all are killed so that the wave can end.
            if (WaveDirector.I!.Phase == WavePhase.Active && seen is "" or "FIRE" or "TARGET" or "AUTO-FIRE") Fight(player, seen, all: seen.Length == 0 && i % 300 == 299);
            if (coach.Word == seen) continue;
            // An empty word is remembered too, so a word that comes back after a pause is pictured
            // again.
            seen = coach.Word;
            if (seen.Length == 0) continue;
            Run(0.5f);
            yield return seen.ToLowerInvariant();
            if (seen == "READY")
            {
                GameSettings.PromptsOverride = GameSettings.PromptScheme.Gamepad;
                Run(0.1f);
                yield return "ready-pad";
                GameSettings.PromptsOverride = null;
            }

            if (seen == "ARMORY")
            {
                // Opened directly instead of with a key, as Answer has no case for ARMORY.
                var menu = ArmoryMenu.For(player);
                menu.Open((Armory)Interactable.All.Find(static station => station is Armory { kind: ArmoryKind.Weapons })!);
                Run(0.5f);
                yield return "advice";
                menu.Close();
            }

            Answer(player, seen);
        }

        yield return "over";
    }

    /// <summary>Does what the chip says, with the keys it names.</summary>
    private static void Answer(PlayerCombat player, string word)
    {
        switch (word)
        {
            case "MOVE": Hold("key/w", 1.5f); break;
            case "LOOK":
                // Eight turns of 20 degrees make 160, with time between them for the coach to see
                // him turn.
                for (var turn = 0; turn < 8; turn++)
                {
                    player.motor!.SetLook(player.motor.Yaw + 20f, 0f);
                    Run(0.05f);
                }

                player.motor!.Teleport(Yard, 60f);
                break;
            case "AIM": Hold("mouse/rightButton", 0.5f); break;
            case "RELOAD": Hold("key/r", 0.1f); break;
            case "READY": Hold("key/enter", 0.1f); break;
        }
    }

    /// <summary>He looks past them until he is told to fire. On a phone it is enough then to look at them.</summary>
    private static void Fight(PlayerCombat player, string told, bool all)
    {
        // A copy, as a kill may change the list while it is gone through.
        foreach (var enemy in EnemyAI.Alive.ToArray())
        {
            player.motor!.SetLook(Look.YawOf(enemy.Transform.Position - player.Transform.Position) + (told.Length > 0 ? 0f : 12f), 0f);
            if (!all && !(Vector3.Distance(enemy.Transform.Position, player.Transform.Position) < 25f && Combatant.CanSee(player.rig!.AimOrigin, enemy.Combatant!.ChestPoint)))
            {
                // They take their time, so he goes to them.
                if (Navigation.Sample(enemy.Transform.Position + enemy.Transform.Forward * 8f, 3f, out var near)) player.motor.Teleport(near, player.motor.Yaw);
                return;
            }

            // At TARGET looking is enough. With FIRE the code goes on, and one enemy falls per
            // call.
            if (told is "" or "TARGET" && !all) return;
            enemy.Health!.ApplyDamage(new DamageInfo { amount = 1_000f, attacker = player.Object, attackerTeam = Team.Players, kind = DamageKind.Bullet });
            if (!all) return;
        }
    }

    /// <summary>
    /// The release is noticed in the next Run, which the loop in Play makes.
    /// </summary>
    private static void Hold(string key, float seconds)
    {
        InputDevices.Feed(key, 1f);
        Run(seconds);
        InputDevices.Feed(key, 0f);
    }
}
