using System.Globalization;

namespace Quellor.Content;

/// <summary>
/// Looks at every enemy once a second and notes who has neither got anywhere, nor fired, thrown or struck for a while: somebody who stares at a
/// wall, runs on the spot or has forgotten the fight.
/// </summary>
/// <param name="patience">Seconds.</param>
public sealed class IdleWatch(float patience = IdleWatch.Patience)
{
    public const float Patience = 5f;

    private const float Step = 0.5f;

    private readonly Dictionary<EnemyAI, (Vector3 Place, float Since)> _seen = [];

    /// <summary>One line each: who, where, for how long at least.</summary>
    public List<string> Findings { get; } = [];

    public void Look()
    {
        foreach (var gone in _seen.Keys.Where(static enemy => !enemy.Exists() || enemy.IsDead).ToArray()) _seen.Remove(gone);
        foreach (var enemy in EnemyAI.Alive)
        {
            var place = enemy.Transform.Position;
            if (!_seen.TryGetValue(enemy, out var last) || Vector3.Distance(place, last.Place) > Step || IsBusy(enemy))
            {
                _seen[enemy] = (place, Clock.Time);
                continue;
            }

            if (Clock.Time - last.Since < patience) continue;
            Findings.Add(string.Create(CultureInfo.InvariantCulture, $"{enemy.DebugState} at ({place.X:0.0}, {place.Y:0.0}, {place.Z:0.0}) in wave {WaveDirector.I!.CurrentWave}, {Clock.Time - enemy.LastSeenTime:0} s after he saw somebody"));
            _seen[enemy] = (place, Clock.Time);
        }
    }

    private bool IsBusy(EnemyAI enemy) => Clock.Time - Math.Max(enemy.LastShotTime, enemy.LastThrowTime) < patience || enemy.ReloadingRep || enemy.MeleeWindingUp
        || enemy.SpinningUp || enemy.HeavyVenting || enemy.SpecialWindingUp || enemy.Object.Get<KiteFlight>() is { IsWinding: true } || enemy.IsFlashed || enemy.WoundedActive || enemy.IsTending || enemy.IsProne
        || enemy.Object.Get<Sniping>() is { Waits: true } || enemy.BossMove is { Phase: not 0 } || enemy.Object.Get<GunCrew>() is not null || enemy.Object.Get<MortarTeam>() is not null;
}
