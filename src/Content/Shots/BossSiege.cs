/*
 * Follows the siege shield from his arrival to his body on the ground, one phase after another.
 * Play waits for a phase, runs on to the moment worth seeing and yields its name. Between phases
 * it moves the player, back for the marks of the rounds, close for the strike and aside for a look
 * past the wall.
 */
namespace Quellor.Content;

/// <summary>The siege shield plants his wall, lobs three rounds over it, loads, and strikes whoever comes near.</summary>
public sealed class BossSiege : BossFight
{
    public override string Name => "bosses-siege";

    public override IEnumerable<string> Play()
    {
        Begin();
        Meet(EnemyRole.SiegeShield, 16f);
        Run(0.8f);
        yield return "1-arrives";
        foreach (var _ in Near()) yield return "1-arrives-near";
        Until(1);
        Run(0.2f);
        foreach (var _ in Near()) yield return "2-lifts-near";
        Run(0.6f);
        yield return "2-plants";
        foreach (var _ in Near()) yield return "2-plants-near";
        Until(2);
        Run(1f);
        Watch(Boss.Combatant!.ChestPoint);
        yield return "3-lobs";
        Player.motor!.Teleport(Stand - Look.Yaw(StandYaw).Forward() * 8f, StandYaw);
        Run(0.3f);
        yield return "3-marks";
        Until(3);
        Run(1f);
        foreach (var _ in Near()) yield return "4-loads-near";
        Until(0);
        // Only 2.2 m before him and facing him: the wait for phase 4 needs somebody near enough to
        // strike.
        Player.motor!.Teleport(Boss.Transform.Position + Boss.Transform.Forward * 2.2f, Look.YawOf(-Boss.Transform.Forward));
        Until(4);
        Run(0.3f);
        yield return "5-draws-back";
        Run(0.25f);
        yield return "5-strikes";
        // Three metres off his axis the heading set here no longer points at him, hence the
        // LookAtBoss that follows.
        Player.motor!.Teleport(Boss.Transform.Position + Boss.Transform.Forward * 6f + Boss.Transform.Right * 3f, Look.YawOf(-Boss.Transform.Forward));
        LookAtBoss();
        yield return "6-aside";
        Kill();
        Run(0.9f);
        LookAtBoss();
        yield return "7-falls";
        Run(2.5f);
        yield return "8-lies";
    }
}
