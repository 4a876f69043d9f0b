/*
 * Builds one-line texts of an enemy's state for diagnosis, formatted in the invariant culture so
 * that numbers read the same on every machine. The longer one joins its own state, its walking
 * agent and a trial path to a given player, and leaves out whatever cannot be asked. It changes
 * nothing in the enemy, only the path object handed in.
 */
using System.Globalization;

namespace Quellor;

public sealed partial class EnemyAI
{
    /// <summary>Who it is and what it is at, in one line.</summary>
    public string DebugState =>
        string.Create(CultureInfo.InvariantCulture, $"{Archetype?.displayName ?? "-"} {Doing} tgt={_target.Live()?.callsign ?? "-"} los={SeesTarget} ammo={_weapon?.Mag ?? 0} sup={Suppression:0.00} lk={LastKnown}");

    private string LastKnown => !_hasLastKnown ? "no" : _lastKnownReached ? "searched" : "yes";

    /// <summary>One line with all that decides where it goes, for whoever asks why a wave doesn't end.</summary>
    /// <param name="path">Filled with the way to that player.</param>
    /// <param name="human">The player nearest to it.</param>
    public string ServerStallDiag(NavigationPath? path, Combatant? human)
    {
        var at = Transform.Position;
        // A pressure target that exists but can't be targeted keeps its name with "(gone)"; "-"
        // means there is none.
        var pressure = !_pressureTarget.Exists() ? "-" : _pressureTarget.callsign + (_pressureTarget.IsTargetable ? "" : "(gone)");
        var text = Say($"{Name} role={(Archetype is { } type ? type.role : "-")} pos=({at.X:0.0},{at.Y:0.0},{at.Z:0.0}) state={Doing}")
            + Say($" tgt={_target.Live()?.callsign ?? "-"} press={pressure} los={SeesTarget} lk={LastKnown} appr={(_approachPoint is { } point ? Round(point) : "-")} cover={_cover.Live()?.Name ?? "-"} ow={Object.Get<Sniping>()?.Overwatch ?? "-"}")
            + Say($" hunt={StallHunting} wounded={WoundedActive} prone={IsProne} hp={(Health.Exists() ? Health.Current.ToString("0", CultureInfo.InvariantCulture) : "-")}");
        if (Object.Get<NavigationAgent>() is { } legs)
        {
            text += Say($" agent={(!legs.Enabled ? "off" : legs.IsOnMesh ? "on" : "OFFMESH")}");
            // Route details are added only on the mesh, and a remaining distance only where there
            // is a path.
            if (legs.IsOnMesh)
                text += Say($" stopped={legs.Stopped} hasPath={legs.HasPath} pstat={legs.PathStatus} rem={(legs.HasPath ? legs.RemainingDistance.ToString("0.0", CultureInfo.InvariantCulture) : "-")} dest={Round(legs.Destination)}");
        }

        if (!human.Exists()) return text;
        // Both ends are snapped to the mesh within 2 first. "nosample" also stands for a null path
        // object or a failed FindPath, not just for a missed snap.
        var way = path is not null && Navigation.Sample(at, 2f, out var from) && Navigation.Sample(human.Transform.Position, 2f, out var to) && Navigation.FindPath(from, to, path) ? $"{path.Status}" : "nosample";
        return text + Say($" human={human.callsign} d={Vector3.Distance(at, human.Transform.Position):0} pathToHuman={way}");

        // Taking a FormattableString delays the formatting until the culture is given; a plain
        // string parameter would arrive already formatted in the current one.
        static string Say(FormattableString words) => words.ToString(CultureInfo.InvariantCulture);
        static string Round(Vector3 point) => Say($"({point.X:F0}, {point.Y:F0}, {point.Z:F0})");
    }
}
