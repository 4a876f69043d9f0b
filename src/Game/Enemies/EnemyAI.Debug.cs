using System.Globalization;

namespace Quellor;

public sealed partial class EnemyAI
{
    /// <summary>One line for whoever looks into a running match.</summary>
    public string DebugState => string.Create(CultureInfo.InvariantCulture,
        $"{Archetype?.displayName ?? "-"} {Doing} tgt={_target.Live()?.callsign ?? "-"} los={SeesTarget} ammo={_weapon?.Mag ?? 0} sup={Suppression:0.00} lk={(!_hasLastKnown ? "no" : _lastKnownReached ? "searched" : "yes")}");
}
