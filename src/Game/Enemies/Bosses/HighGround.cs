namespace Quellor;

/// <summary>High places from which one overlooks a fight without being in it.</summary>
internal static class HighGround
{
    /// <summary>How many of the best are looked at closely.</summary>
    private const int Best = 8;

    private const float Rise = 2f, LongestWalk = 70f;
    private const float PerRise = 1.2f, PerMetreOff = 0.15f, PerStep = 0.08f, WhenSeen = 6f, EyeUp = 1.7f;

    private static readonly List<(float Worth, Vector3 At)> Found = new(Best + 1);

    /// <summary>One that can be reached, this far from somebody who is known to be there; null when there is none.</summary>
    /// <param name="move">Metres from here at least.</param>
    /// <param name="victim">Whom one had better see from there.</param>
    public static Vector3? Pick(Vector3 known, Vector3 me, float from, float to, float move, Combatant? victim)
    {
        Found.Clear();
        foreach (var place in SniperOverwatch.Places)
        {
            var away = Maths.FlatDistance(place, known);
            if (place.Y - known.Y < Rise || away < from || away > to || (move > 0f && Maths.FlatDistance(place, me) < move) || SpawnPockets.Contains(place)) continue;
            Keep(PerRise * (place.Y - known.Y) - PerMetreOff * Math.Abs(away - 0.5f * (from + to)) + Dice.Rules.Value, place);
        }

        Vector3? best = null;
        var most = float.MinValue;
        foreach (var (worth, at) in Found)
        {
            if (LateSpots.PathLength(me, at) is not (>= 0f and <= LongestWalk and var length)) continue;
            var value = worth - PerStep * length + (victim.Exists() && Combatant.CanSee(at + Vector3.UnitY * EyeUp, victim.ChestPoint) ? WhenSeen : 0f);
            if (value > most) (best, most) = (at, value);
        }

        return best;
    }

    private static void Keep(float worth, Vector3 at)
    {
        var place = Found.FindIndex(one => one.Worth < worth);
        if (place < 0) place = Found.Count;
        if (place >= Best) return;
        Found.Insert(place, (worth, at));
        if (Found.Count > Best) Found.RemoveAt(Best);
    }
}
