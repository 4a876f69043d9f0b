/*
 * Stages the mortar commander's fight as a run of named pictures. Play meets him 24 m off, then
 * repeats one pattern: wait for a phase, run a little into it, turn to him again, yield a name.
 * The order matters, since each wait goes on from the state the last one left. Midway the camera
 * leaves him for the place of his strike, then returns to him.
 */
namespace Quellor.Content;

/// <summary>Binoculars, radio, an outstretched arm, and what comes of it.</summary>
public sealed class BossMortar : BossFight
{
    public override string Name => "bosses-mortar";

    public override IEnumerable<string> Play()
    {
        Begin();
        Meet(EnemyRole.MortarCommander, 24f);
        yield return "1-arrives";
        foreach (var _ in Near()) yield return "1-arrives-near";
        Until(1);
        Run(1.2f);
        LookAtBoss();
        yield return "2-spots";
        foreach (var _ in Near()) yield return "2-spots-near";
        Until(2);
        Run(0.9f);
        LookAtBoss();
        foreach (var _ in Near()) yield return "3-radios-near";
        Until(3);
        Run(0.7f);
        LookAtBoss();
        yield return "4-points";
        foreach (var _ in Near()) yield return "4-points-near";
        var smoke = Scenes.FindFirst<CommanderStrike>()!.Transform.Position;
        // Steps 14 m back from the strike along the stand's own direction, so the smoke lies
        // straight ahead. A CommanderStrike must already exist by now.
        Player.motor!.Teleport(smoke - Look.Yaw(StandYaw).Forward() * 14f, StandYaw);
        Watch(smoke);
        Run(1f);
        yield return "5-smoke";
        Run(0.65f);
        yield return "5-shells";
        if (EnemyAI.Alive.Find(static man => man.Archetype!.role == EnemyRole.MortarCrew) is { } crew)
            foreach (var _ in Near(crew)) yield return "6-crew";
        GoTo(Boss.Transform.Position + Boss.Transform.Forward * 8f, Boss.Combatant!.ChestPoint);
        Until(4);
        Run(0.9f);
        LookAtBoss();
        foreach (var _ in Near()) yield return "7-draws-near";
        GoTo(Boss.Transform.Position + Boss.Transform.Forward * 6f, Boss.Combatant!.ChestPoint);
        Kill();
        Run(1.2f);
        LookAtBoss();
        yield return "8-falls";
    }
}
