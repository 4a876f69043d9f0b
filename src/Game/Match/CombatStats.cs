using System.Globalization;

namespace Quellor;

/// <summary>Counts of a match's shots and damage on both sides, for whoever looks into how hard it is.</summary>
public static class CombatStats
{
    private static (int Fired, int Hit) _players, _enemies;
    private static float _toPlayers, _toEnemies;
    private static int _downs, _deaths;

    public static string Summary => string.Create(CultureInfo.InvariantCulture,
        $"player hit% {Percent(_players.Hit, _players.Fired)} ({_players.Hit}/{_players.Fired})  enemy hit% {Percent(_enemies.Hit, _enemies.Fired)} ({_enemies.Hit}/{_enemies.Fired})  "
        + $"dmg→players {_toPlayers:F0}  dmg→enemies {_toEnemies:F0}  downs {_downs} deaths {_deaths}");

    [LoadHook(LoadPhase.StaticReset)]
    public static void Reset()
    {
        (_players, _enemies, _toPlayers, _toEnemies) = (default, default, 0f, 0f);
        (_downs, _deaths) = (0, 0);
    }

    public static void Shot(Team team, bool hit)
    {
        ref var side = ref team == Team.Enemies ? ref _enemies : ref _players;
        side.Fired++;
        if (hit) side.Hit++;
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Listen()
    {
        GameEvents.Damaged.ListenAlways(static (body, hit) =>
        {
            if (IsStructure(body)) return;
            if (body.team == Team.Players) _toPlayers += hit.amount;
            else _toEnemies += hit.amount;
        });
        GameEvents.Downed.ListenAlways(static (body, _) => _downs += body.team == Team.Players ? 1 : 0);
        GameEvents.Killed.ListenAlways(static (body, _) => _deaths += body.team == Team.Players && !IsStructure(body) ? 1 : 0);
    }

    private static bool IsStructure(Health body) => body.Object.Get<Combatant>() is { isStructure: true };

    private static string Percent(int part, int whole) => whole == 0 ? "-" : string.Create(CultureInfo.InvariantCulture, $"{part * 100f / whole:F0}%");
}
