namespace Quellor;

// A word to the squad.
public sealed partial class PlayerCombat
{
    private const float OrderReach = 120f, OrderAhead = 40f;

    private void GiveOrder(in InputFrame frame)
    {
        if (frame.commandPressed == 0 || !rig.Exists()) return;
        if (!CompanionAI.IsHeardFrom(this))
        {
            OwnerSound(Sfx.Deny, 0.35f);
            return;
        }

        var command = (CompanionCommand)frame.commandPressed;
        var (at, focus) = (rig.AimOrigin + rig.AimForward * OrderAhead, (Combatant?)null);
        if (Ballistics.Trace(rig.AimOrigin, rig.AimForward, OrderReach, Object, Team.Players, out var hit))
        {
            at = hit.Point;
            if (Hitbox.Resolve(hit.Collider, out _, out _) is { team: Team.Enemies } enemy) focus = enemy.Object.Get<Combatant>();
            // A pane stops shots, but he looks through it.
            else if (ThrowGlass.IsPane(hit.Collider) && Combatant.SightBlocked(rig.AimOrigin, rig.AimOrigin + rig.AimForward * OrderReach, out var behind)) at = behind.Point;
        }

        // Shots pass a sentry and a crate from the sky, but whoever points at one doesn't mean the ground behind it.
        if (command == CompanionCommand.DefendHere)
        {
            if (Physics.Line(rig.AimOrigin, at, 1 << GameLayers.Ally, out var friend) && friend.Collider.Object.Get<SentryView>().Exists()) at = friend.Point;
            foreach (var crate in CarePackage.Dropped)
                if (crate.Object.Get<BoxCollider>()!.Ray(rig.AimOrigin, rig.AimForward, Vector3.Distance(rig.AimOrigin, at), out var side)) at = side.Point;
        }

        if (command == CompanionCommand.FocusTarget) focus = CompanionCommandBus.Meant(this, at, focus)?.Combatant;
        if (Networked) _net!.SendCommand(command, at, focus);
        else CompanionCommandBus.Raise(this, command, at, focus);
        // Whoever lies on the ground only comes along once he is up, whatever he is told.
        if (command is not (CompanionCommand.Follow or CompanionCommand.Regroup) && !CompanionAI.IsHeardFrom(this, standing: true))
        {
            OwnerSound(Sfx.Deny, 0.35f);
            return;
        }

        AudioPlayer.CueOwner(this, "Radio/chirp__short", Sfx.Beep, 0.35f, 1.2f);
        ShowToast(command switch
        {
            CompanionCommand.Follow => "SQUAD: FOLLOW",
            CompanionCommand.Hold => "SQUAD: HOLD",
            CompanionCommand.Regroup => "SQUAD: REGROUP",
            CompanionCommand.DefendHere => "SQUAD: DEFEND HERE",
            _ => focus.Exists() ? "Order: FOCUS TARGET" : "Order: FOCUS (no target)",
        });
    }
}
