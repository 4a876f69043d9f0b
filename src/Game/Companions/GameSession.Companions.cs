namespace Quellor;

// Companions come in with the player who leads them: a whole squad for whoever plays alone, else one each.
public sealed partial class GameSession
{
    /// <summary>Seconds after which nobody is told any more that somebody has joined him: he has long seen it.</summary>
    private const float NewsFor = 30f;

    /// <summary>In place of whom the players have chosen: for trials, pictures and lessons. Null for their choice, empty for nobody.</summary>
    public static CompanionKind[]? SquadInstead { get; set; }

    /// <summary>Host: of companions who went home when a partner came. It was paid for, so they wear it again when they are back.</summary>
    internal Dictionary<CompanionKind, float> ArmorAtHome { get; } = [];

    /// <summary>Host: what those fired. By then their leader may carry a riot shield and a pistol, which pays for nothing better.</summary>
    internal Dictionary<CompanionKind, WeaponData> GunsAtHome { get; } = [];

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
            SendStrangersHome(leader, slots);
            for (var place = 0; place < slots.Length; place++)
                if (slots[place].Comes) BringIn(leader, slots[place].kind, place);
        }
    }

    private void BringIn(PlayerCombat leader, CompanionKind kind, int place)
    {
        var squad = CompanionAI.SquadOf(leader);
        if (squad.Exists(one => one.kind == kind)) return;
        place = CompanionAI.FreePlace(squad, place);
        var from = leader.Transform.Position;
        var at = from + leader.Transform.Right * (place == 0 ? 2.5f : -2.5f) - leader.Transform.Forward * (place == 2 ? 2f : 0f);
        var hasRoom = Navigation.Sample(at, 4f, out var ground) && Vector3.Distance(ground, from) > 1f && CompanionAI.MayAppear(ground, from);
        var companion = CompanionAI.Spawn(kind, place, leader, hasRoom ? ground : from);
        if (!hasRoom) companion.WarpNearLeader();
        Enlist(companion.Combatant);
        if (squad.Count == 0 || WaveDirector.I.Live() is not { Phase: WavePhase.Active }) return;
        ArmorAtHome.Remove(kind, out var armor);
        // Whoever comes later is no worse off than the others.
        companion.RunSaveRestore(squad.Max(static one => one.UpgradeTier), Math.Max(armor, companion.Health.Armor));
        if (GunsAtHome.Remove(kind, out var gun)) companion.RunSaveArm(gun);
        if (leader != PlayerCombat.Local) return;
        var (news, old) = ($"{companion.Def.displayName.ToUpperInvariant()} JOINS YOUR SQUAD", Clock.Time + NewsFor);
        if (SideNotice.WaitsForWave) PlayerHud.Local.Live()?.ShowReward(news, HudIcons.Get(HudIcons.Squad), IsOld);
        SideNotice.Show(news, static () => HudWave.Active ? "At your side from this wave." : "", HudIcons.Squad, IsOld);

        bool IsOld() => !companion.Exists() || Clock.Time > old;
    }

    /// <summary>Host: with a partner each player keeps one, best the one whom he would have chosen. The others are back when he plays alone again.</summary>
    private void KeepOneCompanion(PlayerCombat leader)
    {
        if (SquadInstead is not null) return;
        var squad = CompanionAI.SquadOf(leader);
        var chosen = leader.Object.Get<PlayerNet>()?.CompanionKind;
        var kept = squad.Find(one => one.kind == chosen) ?? squad.FirstOrDefault();
        // Nobody is left alone because his comrades go home while he lies there.
        if (kept is { Health.IsAlive: false } && squad.Exists(static one => one.Health.IsAlive)) kept.Health.Revive(1f);
        foreach (var one in squad)
        {
            if (one == kept) continue;
            // What another player has bought is none of this one's.
            if (!one.IsLeftBehind)
            {
                ArmorAtHome[one.kind] = one.Health.Armor;
                if (one.Primary is { } gun) GunsAtHome[one.kind] = gun.data;
            }

            SendHome(one);
        }
    }

    private static void SendHome(CompanionAI one)
    {
        Downable.HelperLeaves(one);
        one.NetworkObject!.Despawn();
    }

    /// <summary>Who came with a partner that has left fights on beside the host until the wave is over.</summary>
    private void SendStrangersHome(PlayerCombat leader, SquadSlots.Entry[] slots)
    {
        var known = 0;
        foreach (var one in CompanionAI.SquadOf(leader))
        {
            var bit = 1 << (int)one.kind;
            if ((known & bit) != 0 || !Array.Exists(slots, slot => slot.filled && slot.kind == one.kind)) SendHome(one);
            known |= bit;
        }

        // Whoever stays has the kit of the others: it is bought for the whole squad. What his last leader had bought for him is none of theirs.
        var squad = CompanionAI.SquadOf(leader);
        var tier = squad.Where(static one => !one.IsLeftBehind).Select(static one => one.UpgradeTier).DefaultIfEmpty().Max();
        foreach (var one in squad)
        {
            one.ServerSetUpgradeTier(tier);
            one.IsLeftBehind = false;
            // He may stay in place of one of his kind who is still at home.
            if (ArmorAtHome.Remove(one.kind, out var armor)) one.Health.AddArmor(armor, armor);
            if (GunsAtHome.Remove(one.kind, out var gun)) one.RunSaveArm(gun);
        }
    }

    private void EnsureAllCompanions()
    {
        foreach (var player in players.ToArray())
            if (player.Exists()) ServerEnsureCompanions(player);
    }
}
