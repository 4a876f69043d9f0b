namespace Quellor;

/// <summary>A player's money in this run. The host pays; on clients it is a mirror that neither earns nor spends.</summary>
public sealed class Wallet : Component
{
    public int money = 500;

    /// <summary>Everything earned in the run.</summary>
    public int LifetimeEarned { get; private set; }

    public bool IsMirror { get; set; }

    public int Money => money;

    /// <summary>Amount and reason. A line of the wave's report that earned nothing is told with 0.</summary>
    public Signal<int, PayReason> Earned { get; } = new();

    public Signal<int> Spent { get; } = new();

    /// <summary>Too little money for what was asked.</summary>
    public Signal Denied { get; } = new();

    public void Add(int amount, PayReason reason)
    {
        if (amount < 1 || IsMirror) return;
        money += amount;
        LifetimeEarned += amount;
        Earned.Raise(amount, reason);
    }

    /// <summary>Says what the player hasn't earned anything for.</summary>
    public void Tell(PayReason reason)
    {
        if (!IsMirror) Earned.Raise(0, reason);
    }

    public bool CanAfford(int cost) => money >= cost;

    public bool TrySpend(int cost)
    {
        if (cost <= 0) return true;
        if (IsMirror) return false;
        if (money < cost)
        {
            Denied.Raise();
            return false;
        }

        money -= cost;
        Spent.Raise(cost);
        return true;
    }

    public void SetMoney(int amount) => money = Math.Max(0, amount);

    public void RestoreLifetimeEarned(int earned) => LifetimeEarned = Math.Max(0, earned);

    public void MirrorMoney(int amount) => money = amount;

    public void MirrorEarned(int amount, PayReason reason)
    {
        LifetimeEarned = Profile.Sum(LifetimeEarned, amount);
        Earned.Raise(amount, reason);
    }

    public void MirrorDenied() => Denied.Raise();

    /// <summary>For purchases that refuse before they try to spend.</summary>
    public void RaiseDenied() => Denied.Raise();
}
