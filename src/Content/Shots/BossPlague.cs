/*
 * Walks through the plague doctor's attacks in one continuous fight, yielding a name wherever a
 * picture is due. Waits on his phases alternate with short runs that let an effect grow. The
 * player is moved between them, because the same gas is shown from inside and from outside.
 */
namespace Quellor.Content;

/// <summary>The plague doctor's shells, cans and fog, and how they look to somebody who stands in them.</summary>
public sealed class BossPlague : BossFight
{
    public override string Name => "bosses-plague";

    public override IEnumerable<string> Play()
    {
        Begin();
        Meet(EnemyRole.PlagueDoctor, 16f);
        yield return "1-arrives";
        foreach (var _ in Near()) yield return "1-arrives-near";
        Until(1);
        Run(0.6f);
        LookAtBoss();
        yield return "2-fires";
        foreach (var _ in Near()) yield return "2-fires-near";
        Until(0);
        Run(2.5f);
        yield return "3-in-gas";
        // The player stayed in place for the picture before; now he goes 9 m behind the stand,
        // with the same heading, to see the cloud from without.
        Player.motor!.Teleport(Stand - Look.Yaw(StandYaw).Forward() * 9f, StandYaw);
        Run(1.5f);
        yield return "3-gas";
        Player.motor!.Teleport(Boss.Transform.Position + Boss.Transform.Forward * 9f, Look.YawOf(-Boss.Transform.Forward));
        Until(2);
        Run(0.6f);
        LookAtBoss();
        yield return "4-throws";
        foreach (var _ in Near()) yield return "4-throws-near";
        Player.motor!.Teleport(Boss.Transform.Position + Boss.Transform.Forward * 17f, Look.YawOf(-Boss.Transform.Forward));
        // His health is brought down before the wait for phase 3, and he is met from 17 m instead
        // of 9.
        HurtTo(0.3f);
        Until(3);
        Run(0.7f);
        LookAtBoss();
        yield return "5-vents";
        foreach (var _ in Near()) yield return "5-vents-near";
        Until(4);
        Run(3f);
        yield return "6-fog";
        Until(0);
        Run(8f);
        Kill();
        Run(1.2f);
        LookAtBoss();
        yield return "7-falls";
        foreach (var _ in Near()) yield return "7-falls-near";
    }
}
