namespace Quellor;

/// <summary>
/// Keeps a fast gun from killing within a moment: it remembers what each target has taken lately. One round always may strike, however
/// strong it is; otherwise a gun that outgrows the limit would never hit anybody.
/// </summary>
/// <param name="most">Damage that one target may take within the seconds.</param>
public sealed class DamageWindow(float most, float seconds)
{
    private readonly List<(Combatant Target, float At, float Damage)> _hits = new(64);

    /// <param name="lessThan">Where this round counts only up to a lower limit: that.</param>
    public bool Allows(Combatant target, float damage, float? lessThan = null) => Taken(target) is var taken && (taken <= 0f || taken + damage <= (lessThan ?? most));

    /// <summary>For what can do less than it would.</summary>
    public float LeftFor(Combatant target) => Math.Max(0f, most - Taken(target));

    public void Add(Combatant target, float damage)
    {
        if (damage > 0f) _hits.Add((target, Clock.Time, damage));
    }

    public void Clear() => _hits.Clear();

    private float Taken(Combatant target)
    {
        var taken = 0f;
        for (var i = _hits.Count - 1; i >= 0; i--)
        {
            if (Clock.Time - _hits[i].At > seconds) _hits.RemoveAt(i);
            else if (_hits[i].Target == target) taken += _hits[i].Damage;
        }

        return taken;
    }
}
