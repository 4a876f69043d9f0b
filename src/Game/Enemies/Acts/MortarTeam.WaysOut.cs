namespace Quellor;

// Somebody under a roof can't be shelled, but he must come out somewhere.
public sealed partial class MortarTeam
{
    private const float NeverShelled = 999f;

    /// <summary>Metres from him: a way out lies this near and level, the way to him no farther than that.</summary>
    private const float ExitWithin = 12f, ExitRise = 3.5f, ApproachWithin = 30f, ApproachRise = 6f;

    /// <summary>Metres that a place in his sight seems nearer, and one that was shelled just now farther.</summary>
    private const float SightWorth = 4f, AgainCosts = 8f;

    private static readonly float[] Rings = [3f, 6f, 9f, 12f, 16f, 20f, 25f, 30f];

    internal static (MortarMission mission, Vector3 at)? WayOut(Combatant who, Vector3 pit)
    {
        var (home, least) = (who.Transform.Position, float.MaxValue);
        (MortarMission, Vector3)? best = null;
        for (var ring = 0; ring < Rings.Length; ring++)
        {
            var near = Rings[ring] <= ExitWithin;
            if (!near && best is (MortarMission.Exit, _)) break;
            for (var turn = 0; turn < 8; turn++)
            {
                var way = Look.Yaw((turn + ring % 2 * 0.5f) * 45f).Forward() * Rings[ring];
                if (!Navigation.Sample(home + way, 2f, out var at) || Math.Abs(at.Y - home.Y) > (near ? ExitRise : ApproachRise)) continue;
                var cost = Maths.FlatDistance(at, home);
                if (cost > (near ? ExitWithin : ApproachWithin) || !MortarRules.InRange(Maths.FlatDistance(at, pit)) || SkyCheck.Covered(at)) continue;
                if (near && Combatant.CanSee(who.EyePoint, at + Vector3.UnitY)) cost -= SightWorth;
                if (_last is { } last && Maths.FlatDistance(at, last) < MortarTuning.RepeatSpot) cost += AgainCosts;
                if (cost >= least) continue;
                (best, least) = ((near ? MortarMission.Exit : MortarMission.Approach, at), cost);
            }
        }

        return best;
    }
}
