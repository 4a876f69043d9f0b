namespace Quellor.Content;

/// <summary>Goes from one far place of the map to the next, so that soldiers have to come everywhere. Only from a boss in sight he doesn't walk away.</summary>
public sealed class RoamingPlayer : HoldingPlayer
{
    private const float Stay = 30f;

    private int _next;
    private float _leave;

    protected override void Decide()
    {
        var perches = SniperPerches.For(Scenes.Active.Name);
        if (Clock.Time >= _leave && perches.Length >= 3 && !SeesBoss())
        {
            _leave = Clock.Time + Stay;
            Home = new Vector3(perches[_next], perches[_next + 1], perches[_next + 2]);
            _next = (_next + 3) % perches.Length;
        }

        base.Decide();
    }

    private bool SeesBoss()
    {
        var eye = Object.Get<Combatant>()!.EyePoint;
        return EnemyAI.Alive.Exists(enemy => enemy.IsBoss && Combatant.CanSee(eye, enemy.Combatant!.ChestPoint));
    }
}
