namespace Quellor;

/// <summary>What one sees of the soldiers of a called team, and by what one tells the medic and the gunner from the rest.</summary>
public static class SupportTeamLook
{
    /// <summary>Drilled: all of them carry themselves in the same way.</summary>
    private static readonly Manner Drilled = new() { Lean = 5f, Low = 0.03f, Swing = 3f, GunTurn = Look.Euler(26f, -24f, 4f), GunAt = new(-0.02f, -0.16f, 0.02f) };

    public static void Dress(SceneObject body, TeamKind kind, SupportRole job)
    {
        var model = (kind, job) switch { (TeamKind.Shield, _) => "ShieldBearer", (_, SupportRole.Medic) => "Medic", (_, SupportRole.AntiAir) => "Gunner", _ => "Rifleman" };
        body.Add<PlayerBody>(made => (made.model, made.figure) = ($"Body_Team_{model}", new ArmedBody.Figure(GunHold.AtCheek, 0, Style: kind == TeamKind.Shield ? LocomotionStyle.Shield : LocomotionStyle.Rifle, Manner: Drilled)));
        if (kind == TeamKind.Shield) body.Add<FrontShield>(static shield => shield.model = "TeamShield");
        if (job == SupportRole.AntiAir) body.Add<AirTube>();
        if (job == SupportRole.Medic) body.Add<MedicHands>();
        body.Add<RopeGrip>();
    }
}
