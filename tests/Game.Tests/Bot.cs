/*
 * Lets a whole match run with nobody at the controls. Enter sets the hit chance, defines the
 * "Player" template with a Bot among its components, loads the map and steps the loop for 0.2 s.
 * From then on OnUpdate picks a target and deals the damage directly, so no weapon, ammunition or
 * input takes part.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>A player without hands: stands at the first spawn and hurts the nearest enemy in sight. Good for whole matches.</summary>
public sealed class Bot : Component
{
    private const float Reach = 45f;
    private const float Rate = 0.14f;
    private const float Damage = 26f;

    private static float _skill;

    private float _next;

    public static Wallet Wallet => GameSession.I!.players[0].wallet!;

    /// <param name="skill">Share of the shots that hit.</param>
    public static void Enter(string map, float skill)
    {
        _skill = skill;
        Templates.Define("Player", player =>
        {
            player.Layer = GameLayers.Player;
            player.Add<NetworkObject>();
            player.Add<Health>(health => health.team = Team.Players);
            player.Add<Wallet>();
            player.Add<Combatant>(body => body.isHuman = true);
            player.Add<Downable>();
            player.Add<CapsuleCollider>(body => (body.Radius, body.Height, body.Center) = (0.35f, 1.8f, new Vector3(0f, 0.9f, 0f)));
            player.Add<PlayerCombat>();
            player.Add<Bot>();
        });
        Scenes.LoadNow(map);
        Loop.StepFor(0.2f);
    }

    protected override void OnUpdate()
    {
        if (Clock.Time < _next || Object.Get<Health>() is not { IsAlive: true }) return;
        // The turn is spent before a target is sought, so a miss or an empty field also costs 0.14
        // s. With a skill of 1 that makes at most about 186 damage a second, before headshots.
        _next = Clock.Time + Rate;
        var eye = Object.Get<Combatant>()!.EyePoint;
        EnemyAI? nearest = null;
        // Starting at Reach makes one comparison serve as range limit and as search for the
        // nearest.
        var least = Reach;
        foreach (var enemy in EnemyAI.Alive)
        {
            var distance = Vector3.Distance(enemy.Transform.Position, Transform.Position);
            if (distance >= least || !Combatant.CanSee(eye, enemy.Combatant!.ChestPoint)) continue;
            (nearest, least) = (enemy, distance);
        }

        if (nearest is null || !Dice.Rules.Chance(_skill)) return;
        nearest.Health!.ApplyDamage(new DamageInfo { amount = Damage, attacker = Object, attackerTeam = Team.Players, point = nearest.Combatant!.ChestPoint, origin = eye, headshot = Dice.Rules.Chance(0.2f) });
    }
}
