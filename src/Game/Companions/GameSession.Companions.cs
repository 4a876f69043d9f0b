namespace Quellor;

// Companions come in with the player who leads them: a whole squad for whoever plays alone, else one each.
public sealed partial class GameSession
{
    /// <summary>In place of whom the players have chosen: for trials, pictures and lessons. Null for their choice, empty for nobody.</summary>
    public static CompanionKind[]? SquadInstead { get; set; }

    /// <summary>Host: whoever belongs to this player's squad and isn't here yet comes in.</summary>
    public void ServerEnsureCompanions(PlayerCombat leader)
    {
        if (!IsServer || IsGameOver || leader.health.Live() is not { IsDead: false }) return;
        if (SquadInstead is { } squad)
        {
            for (var place = 0; place < squad.Length; place++) BringIn(leader, squad[place], place);
        }
        else if (MatchConfig.mode == MatchMode.Coop)
        {
            if (!CompanionAI.For(leader).Exists() && leader.Object.Get<PlayerNet>() is { CompanionKind: { } chosen }) BringIn(leader, chosen, 0);
        }
        else if (ReferenceEquals(leader, PlayerCombat.Local))
        {
            var slots = CompanionRoster.Slots();
            for (var place = 0; place < slots.Length; place++)
                if (slots[place].Comes) BringIn(leader, slots[place].kind, place);
        }
    }

    private void BringIn(PlayerCombat leader, CompanionKind kind, int place)
    {
        if (CompanionAI.All.Exists(one => one.Leader == leader && one.kind == kind)) return;
        var mates = CompanionAI.For(leader);
        var at = leader.Transform.Position + leader.Transform.Right * (place == 0 ? 2.5f : -2.5f) - leader.Transform.Forward * (place == 2 ? 2f : 0f);
        var companion = CompanionAI.Spawn(kind, place, leader, Navigation.Sample(at, 4f, out var ground) ? ground : leader.Transform.Position);
        Enlist(companion.Combatant);
        if (mates is null || WaveDirector.I.Live() is not { Phase: WavePhase.Active }) return;
        // Whoever comes later is no worse off than the others.
        companion.RunSaveRestore(mates.UpgradeTier, null);
        if (leader == PlayerCombat.Local) SideNotice.Show($"{companion.Def.displayName.ToUpperInvariant()} JOINS YOUR SQUAD", "At your side from this wave.", HudIcons.Squad);
        else leader.ShowToast($"{companion.Def.displayName.ToUpperInvariant()} JOINS YOUR SQUAD");
    }

    private void EnsureAllCompanions()
    {
        foreach (var player in players.ToArray())
            if (player.Exists()) ServerEnsureCompanions(player);
    }
}
