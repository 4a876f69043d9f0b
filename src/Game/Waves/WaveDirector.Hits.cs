namespace Quellor;

// What hits on the players' side are worth on this map and in this wave.
public sealed partial class WaveDirector
{
    private const float FirstMatchShare = 0.6f;

    /// <summary>Damage that an enemy's shot may reach in the waves beyond the climb.</summary>
    private const float NightmareCap = 45f;

    private const int LastSparedWave = 9;

    private void HoldHitRules()
    {
        Health.SquadRule.Hold(this, HitOnSquad);
        Health.Spares.Hold(this, SparesFresh);
    }

    private float HitOnSquad(Health body, DamageInfo hit, float damage)
    {
        if (hit.attackerTeam == Team.Enemies)
        {
            damage *= MapBadges.EnemyDamageMult;
            if (TutorialCoach.SoftenWave1 && body.IsPlayerBody) damage *= FirstMatchShare;
            if (NightmareRules.IsWave(CurrentWave)) damage = NightmareRules.HitOnPlayerSide(damage, CurrentWave, hit.kind == DamageKind.Explosion, NightmareCap);
        }

        return body.IsPlayerBody ? damage : damage / ThreatTuning.FriendlyHealth(CurveWave);
    }

    /// <summary>In the first waves neither a blast, nor a row of them, nor several enemies at once take a player from full health to the ground in one go.</summary>
    private bool SparesFresh(Health body, DamageInfo hit) => (hit.kind == DamageKind.Explosion || hit.attacker.Exists()) && body.IsPlayerBody && CurrentWave <= LastSparedWave;
}
