namespace Quellor;

/// <summary>Who comes down the ropes. They have Wren's habits, and all but the shields keep farther away from whom they follow.</summary>
public static class TeamDefs
{
    public const int Soldiers = 3;

    private static readonly CompanionDef Hired = CompanionDefs.Wren with
    {
        id = "", roleName = "", roleLine = "", job = "", weakness = "", weaponLine = "", heavyFloor = "",
        followMin = 5f, followPreferred = 9f, followMax = 16f, leash = 24f, combatLeash = 20f,
        ladder = ["Osprey AR"], ladderFromWave = [1], ownLadder = true, aimError = 1f / 1.3f, burst = 3, canProne = false,
    };

    public static readonly CompanionDef Rifleman = Hired with { displayName = "Sabre", health = 250f };

    /// <summary>Three of them are a wall.</summary>
    public static readonly CompanionDef ShieldBearer = Hired with
    {
        displayName = "Aegis", health = 300f, front = true, staysPut = true, flanksHeavies = false, retreatScale = 0.35f,
        walkSpeed = 3f, runSpeed = 4.6f, sprintSpeed = 6f, followMin = 3f, followPreferred = 5.5f, followMax = 10f, leash = 18f, combatLeash = 14f,
        ladder = ["Wasp SMG"], sidearm = false, damageScale = 0.9f, burst = 0,
    };

    public static readonly CompanionDef Supporter = Hired with { displayName = "Atlas" };

    public static CompanionDef Of(TeamKind kind) => kind switch { TeamKind.Shield => ShieldBearer, TeamKind.Support => Supporter, _ => Rifleman };

    /// <summary>What he is called over the radio.</summary>
    public static string CallsignOf(TeamKind kind, int slot) => (kind, kind == TeamKind.Support ? SupportTeamRules.RoleOfSlot(slot) : SupportRole.Assault) switch
    {
        (_, SupportRole.Medic) => "Atlas Medic",
        (_, SupportRole.AntiAir) => "Atlas AA",
        _ => $"{Of(kind).displayName} {slot + 1}",
    };
}
