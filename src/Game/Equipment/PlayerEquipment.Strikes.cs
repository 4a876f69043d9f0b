namespace Quellor;

// An air strike: six blasts that run through the smoke, one after another. The host decides and tells of each.
public sealed partial class PlayerEquipment
{
    /// <summary>Metres: from the first blast to the last, and around each.</summary>
    internal const float StrikeLength = 16f, StrikeRadius = 5.5f;

    internal const int StrikeBlasts = 6;

    private const float StrikeDelay = 2f, StrikeInterval = 0.2f, StrikeDamage = 600f, StrikeEdge = 0.35f, StrikeLook = 1.4f, StrikeSmoke = 3.7f;

    private static readonly RemoteCall<PlayerEquipment, Vector3> StrikeInbound = new(SendTo.Everyone, static (_, at) =>
    {
        Whistle(at + Vector3.UnitY * 6f, 1f, 1f);
        AudioPlayer.Cue2D("Radio/roger__beep", Sfx.Beep, 0.5f, 0.8f);
        var over = Clock.Time + StrikeDelay + StrikeBlasts * StrikeInterval;
        PlayerHud.Local.Live()?.ShowToast("AIR STRIKE INBOUND", outdated: () => Clock.Time >= over);
    });

    private static readonly RemoteCall<PlayerEquipment, Vector3> StrikeBlast = new(SendTo.Everyone, static (_, at) => Blast(at, StrikeLook, claymore: false));

    private readonly List<Strike> _strikes = [];

    /// <param name="From">When the first goes off.</param>
    /// <param name="Fired">How many have.</param>
    private readonly record struct Strike(Vector3[] Points, float From, int Fired);

    /// <summary>Something heavy comes down from the sky.</summary>
    private static void Whistle(Vector3 at, float volume, float pitch) => AudioPlayer.Cue3D("Air/strike__pass", Sfx.Explosion, at, volume, pitch, 220f, pitch);

    /// <summary>Where one of its bombs bursts: on whatever is on top there.</summary>
    internal static Vector3 BlastPoint(Vector3 at, Vector3 run, int bomb)
    {
        const float above = 12f, reach = 30f;
        var point = at + run * (StrikeLength * (bomb / (StrikeBlasts - 1f) - 0.5f));
        return Physics.Ray(point + Vector3.UnitY * above, -Vector3.UnitY, reach, Combatant.EnvMask, out var ground) ? ground.Point : point;
    }

    private void ServerCallStrike(StrikeMarker marker, Vector3 at)
    {
        var points = new Vector3[StrikeBlasts];
        for (var i = 0; i < StrikeBlasts; i++) points[i] = BlastPoint(at, marker.Direction, i);
        _strikes.Add(new Strike(points, Clock.Time + StrikeDelay * PrestigeHooks.StrikeDelayScale(_combat), 0));
        ServerSmoke(marker.ThrownId, at, marker.Direction, marker.Kind, StrikeSmoke);
        StrikeInbound.Send(this, at);
    }

    private void ServerTickStrikes()
    {
        for (var i = _strikes.Count - 1; i >= 0; i--)
        {
            var strike = _strikes[i];
            for (; strike.Fired < StrikeBlasts && Clock.Time >= strike.From + strike.Fired * StrikeInterval; strike = strike with { Fired = strike.Fired + 1 })
            {
                var at = strike.Points[strike.Fired];
                Explosions.ServerDamage(at, StrikeRadius, StrikeDamage, CreditProxy, Team.Players, out var kills, StrikeEdge);
                CreditExplosiveKills(kills);
                StrikeBlast.Send(this, at);
            }

            if (strike.Fired < StrikeBlasts) _strikes[i] = strike;
            else _strikes.RemoveAt(i);
        }
    }
}
