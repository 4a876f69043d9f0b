/*
 * Keeps running totals for the two sides of a match and turns them into one line of text. Reset
 * clears them and hooks up the listeners for harm, downs and deaths, so it has to run before those
 * count; shots come in through Shot.
 */
using System.Globalization;

namespace Quellor;

/// <summary>Shots, hits and harm on both sides of a match, for the one line that the log keeps of it.</summary>
public static class CombatStats
{
    private static (int Shots, int Hits, float Harm) _players, _enemies;
    private static int _downs, _deaths;

    public static string Summary => string.Create(CultureInfo.InvariantCulture,
        $"players hit {Percent(_players)} ({_players.Hits}/{_players.Shots}), enemies {Percent(_enemies)} ({_enemies.Hits}/{_enemies.Shots}); harm to players {_enemies.Harm:0}, to enemies {_players.Harm:0}; {_downs} downs, {_deaths} deaths");

    /// <summary>Host: somebody has fired.</summary>
    public static void Shot(Team team, bool hit)
    {
        // By reference, since a plain local would be a copy of the tuple and its counts would be
        // lost.
        ref var side = ref team == Team.Enemies ? ref _enemies : ref _players;
        side.Shots++;
        if (hit) side.Hits++;
    }

    /// <summary>A new match begins.</summary>
    public static void Reset()
    {
        (_players, _enemies, _downs, _deaths) = (default, default, 0, 0);
        GameEvents.Damaged.ListenAlways(OnDamaged);
        GameEvents.Downed.ListenAlways(OnDowned);
        GameEvents.Killed.ListenAlways(OnKilled);
    }

    private static void OnDamaged(Health body, DamageInfo hit)
    {
        if (IsBuilt(body)) return;
        // Booked by who was hurt, whatever the source: 20 taken by a player go to the enemies'
        // harm.
        if (body.team == Team.Players) _enemies.Harm += hit.amount;
        else _players.Harm += hit.amount;
    }

    private static void OnDowned(Health body, DamageInfo hit)
    {
        if (body.team == Team.Players) _downs++;
    }

    private static void OnKilled(Health body, DamageInfo hit)
    {
        if (body.team == Team.Players && !IsBuilt(body)) _deaths++;
    }

    private static bool IsBuilt(Health body) => body.Object.Get<Combatant>() is { isStructure: true };

    /// <summary>
    /// Whole-number division cuts off the rest: 2 hits of 3 shots give 66 %. The dash avoids
    /// dividing by zero.
    /// </summary>
    private static string Percent((int Shots, int Hits, float Harm) side) => side.Shots == 0 ? "-" : $"{side.Hits * 100 / side.Shots} %";
}
