namespace Quellor;

/// <summary>Calls a team in for a player, if there is room for one, and shows its arrival on every peer.</summary>
public static class AlliedTeams
{
    /// <summary>Most soldiers and companions on the field at once.</summary>
    public const int BodyLimit = 8;

    private const string TeamLimit = "Team limit: 1 squad";

    private static readonly Phrases<(TeamKind Kind, int Alive, int Size)> Fighting = new(static team => $"{TeamName(team.Kind)}: {team.Alive} of {team.Size} alive");

    public static string TeamName(TeamKind kind) => kind switch { TeamKind.Shield => "Shield Team", TeamKind.Support => "Support Team", _ => "Rifle Team" };

    /// <summary>A squad of a player who is alone counts as one.</summary>
    public static int BodiesInUse
    {
        get
        {
            var (partners, soldiers) = (0, 0);
            foreach (var companion in CompanionAI.All)
                if (companion.IsSpawned && !companion.IsTeam) partners++;
            if (Net.IsServer) foreach (var team in AlliedTeam.All) soldiers += team.Alive;
            else foreach (var gear in PlayerEquipment.OfAll) soldiers += gear.TeamAlive;
            return (MatchConfig.mode == MatchMode.Coop ? partners : Math.Min(partners, 1)) + soldiers;
        }
    }

    /// <summary>Why this player can't call one now, on every peer; null when nothing is in the way.</summary>
    /// <param name="owned">His own is still fighting.</param>
    public static string? Blocked(PlayerCombat? player, out bool owned)
    {
        owned = false;
        if (player.Live()?.Object.Get<PlayerEquipment>() is not { } gear) return null;
        owned = gear.TeamAlive > 0;
        if (owned) return Fighting[(gear.TeamKindHeld, gear.TeamAlive, Math.Max(gear.TeamSize, gear.TeamAlive))];
        foreach (var other in PlayerEquipment.OfAll)
            if (other.TeamAlive > 0) return TeamLimit;
        return BodiesInUse + TeamDefs.Soldiers > BodyLimit ? "Airspace busy" : null;
    }

    /// <summary>
    /// Host: false when there is no room for one; the caller then gives the money back. Soldiers whose buyer has left take room, but keep nobody from
    /// calling his own.
    /// </summary>
    /// <param name="paid">A run that goes on gives back a share of it.</param>
    public static bool ServerCallIn(PlayerCombat? buyer, TeamKind kind, int paid = 0)
    {
        if (!Net.IsServer || GameSession.I.Live() is { IsGameOver: true } || buyer.Live()?.Object.Get<PlayerEquipment>() is not { IsSpawned: true } gear) return false;
        var room = BodyLimit - BodiesInUse;
        if (room < TeamDefs.Soldiers || AlliedTeam.All.Exists(static team => team.Alive > 0 && team.Buyer.Exists())) return false;
        AlliedTeam.Call(buyer!, gear, kind, Math.Clamp(PrestigeHooks.TeamSize(buyer!, TeamDefs.Soldiers), TeamDefs.Soldiers, room), TeamLandings.Find(buyer!.Transform.Position)).Paid = paid;
        return true;
    }

    /// <summary>The latest that has set out for this player.</summary>
    internal static RopeTransport? CraftOf(PlayerEquipment gear) => RopeTransport.Find(CraftId(gear));

    private static int CraftId(PlayerEquipment gear) => -(int)gear.ObjectId;

    internal static void OnInbound(PlayerEquipment gear, TeamKind kind, Vector3 land, Vector3 heading, int count)
    {
        RopeTransport.Create(CraftId(gear), land, heading, AlliedTeam.FlyIn)?.LeaveAfter(AlliedTeam.LeavesAfter(count));
        RadioVoice.Say(RadioLine.AirSupportInbound);
        if (!CompanionVoice.SaysCues) TeamVoice.Cavalry(land + Vector3.UnitY * RopeTransport.HoverHeight, kind);
        var landed = Clock.Time + AlliedTeam.LandsAfter;
        PlayerHud.Local.Live()?.ShowToast($"{TeamName(kind).ToUpperInvariant()} INBOUND", outdated: () => Clock.Time >= landed);
    }

    /// <summary>On the buyer's peer. Until he reads it, he may have called the next. A reward may have been a team that isn't sold to him yet.</summary>
    internal static void OnTeamLost(PlayerEquipment gear, TeamKind kind)
    {
        // A guest may hear of it before he sees that the last of them has fallen.
        var counted = gear.TeamAlive;
        SideNotice.Show(
            "TEAM LOST", SupportStation.LockedText(SupportStation.ItemOf(kind)) ?? $"{TeamName(kind)} is down. Call another from the support armory.", HudIcons.Squad,
            outdated: () => gear.Exists() && gear.TeamAlive > counted);
    }
}
