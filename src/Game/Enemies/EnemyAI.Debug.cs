using System.Globalization;

namespace Quellor;

public sealed partial class EnemyAI
{
    /// <summary>One line for whoever looks into a running match.</summary>
    public string DebugState => string.Create(CultureInfo.InvariantCulture,
        $"{_state} at {Transform.Position:0.0} hp {Health.Live()?.Current:0} sees {_hasLos} known {_hasLastKnown && !_lastKnownReached} agent {(OnMesh ? _agent!.Stopped ? "stopped" : _agent.PathStatus.ToString() : "off")} left {(OnMesh && _agent!.HasPath ? _agent.RemainingDistance : -1f):0.0} speed {MathF.Sqrt(AgentSpeedSquared):0.0}");
}
