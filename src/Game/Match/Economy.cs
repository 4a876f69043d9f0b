/*
 * Turns combat events into money while this machine is the host. OnUpdate compares the network
 * state with _subscribed and hooks or unhooks the handlers when they differ. OnDamaged books
 * damage to enemies in one ledger per enemy, and damage to players in the wave's stats and the set
 * of those whom enemies have hurt. Payments end in Pay, which credits the wallet and then raises
 * Paid. Ledgers are reused through a pool and must pass through Shelve on their way back.
 */
using System.Globalization;

namespace Quellor;

/// <summary>
/// Pays the players: for kills, help and revives as they happen, and for the whole wave at its end. Works on the host only,
/// before the wave director's frame.
/// </summary>
[Order(update: -40)]
public sealed partial class Economy : Component
{
    private const int MaxContributors = 4;

    private readonly Dictionary<Health, Ledger> _ledgers = new(32);
    private readonly Stack<Ledger> _ledgerPool = new(32);
    /// <summary>
    /// Filled by enemy damage and emptied with the wave's report. AwardRevive pays only for a body
    /// found here.
    /// </summary>
    private readonly HashSet<Health> _enemyHurt = [];
    private readonly HashSet<Health> _revivePaidFor = [];
    private bool _subscribed;

    public static Economy? I { get; private set; }

    /// <summary>On the host, after each payment: to whom, how much, what for.</summary>
    public static Signal<Wallet, int, PayReason> Paid { get; } = new();

    public static bool IsServerNow => Net.IsRunning && Net.IsServer;

    /// <summary>Shots and hits count for the wave's report.</summary>
    public static bool WaveActive => WaveDirector.I.Live() is not { } director || director.Phase == WavePhase.Active;

    /// <summary>Who has hurt one enemy, and how much.</summary>
    private sealed class Ledger
    {
        /// <summary>
        /// The three arrays run in parallel: one index means one player in all of them, and only
        /// the first Count slots are in use.
        /// </summary>
        public readonly Wallet?[] Wallets = new Wallet?[MaxContributors];

        /// <summary>Everything dealt for this player, by hand or by machine.</summary>
        public readonly float[] Damage = new float[MaxContributors];

        /// <summary>What the player's own body dealt.</summary>
        public readonly float[] Own = new float[MaxContributors];

        public int Count;

        public void Clear()
        {
            Array.Clear(Wallets);
            Array.Clear(Damage);
            Array.Clear(Own);
            Count = 0;
        }

        /// <summary>
        /// The search stops at Count, so a null wallet can't match an empty slot.
        /// </summary>
        public int IndexOf(Wallet? wallet) => Array.IndexOf(Wallets, wallet, 0, Count);
    }

    protected override void OnCreated()
    {
        if (I.Exists() && I != this) Destroy();
        else I = this;
    }

    protected override void OnUpdate()
    {
        // Checked each frame, so both the start and the end of hosting are noticed, and nothing is
        // hooked twice.
        if (IsServerNow == _subscribed) return;
        if (_subscribed) Unsubscribe();
        else Subscribe();
    }

    protected override void OnDestroyed()
    {
        if (_subscribed) Unsubscribe();
        if (I == this) I = null;
    }

    public void Award(PlayerCombat player, int amount, PayReason reason)
    {
        if (IsServerNow && (player.wallet.Live() ?? player.Object.Get<Wallet>()) is { } wallet) Pay(wallet, amount, reason);
    }

    /// <summary>A comrade hurt by enemies was helped up; once a body and wave.</summary>
    public void AwardRevive(PlayerCombat? reviver, Health? revived)
    {
        // The Add comes last because it changes the set: a revive that fails an earlier check
        // doesn't use up the body's one payment.
        if (!IsServerNow || !reviver.Exists() || !revived.Exists() || !_enemyHurt.Contains(revived) || !_revivePaidFor.Add(revived)) return;
        Award(reviver, EconomyTuning.ReviveBonus, PayKind.Revive);
    }

    public void ReleaseAllLedgers()
    {
        // Shelve empties the ledger but leaves the dictionary alone, so this loop stays valid
        // until the Clear.
        foreach (var ledger in _ledgers.Values) Shelve(ledger);
        _ledgers.Clear();
    }

    public void ReleaseLedger(Health enemy)
    {
        if (_ledgers.Remove(enemy, out var ledger)) Shelve(ledger);
    }

    /// <summary>The player behind an attacker: none for companions, machines without an owner and enemies.</summary>
    private static Wallet? HumanWallet(SceneObject? attacker)
    {
        if (!attacker.Exists() || attacker.GetInParents<ICompanionCredit>() is not null) return null;
        // Only a Combatant marked as not human rules the attacker out. An object with no Combatant
        // above it, such as an owned machine, still leads to the wallet in its parents.
        return attacker.GetInParents<Combatant>() is { isHuman: false } ? null : attacker.GetInParents<Wallet>();
    }

    private void Subscribe()
    {
        _subscribed = true;
        EnemyAI.AnyKilled.Listen(this, OnEnemyKilled);
        EnemyAI.AnySpawned.Listen(this, OnEnemySpawned);
        GameEvents.Damaged.Listen(this, OnDamaged);
        GameEvents.Downed.Listen(this, OnAnyDowned);
        Ballistics.ServerShotResolved.Listen(this, OnShot);
    }

    private void Unsubscribe()
    {
        _subscribed = false;
        EnemyAI.AnyKilled.Forget(OnEnemyKilled);
        EnemyAI.AnySpawned.Forget(OnEnemySpawned);
        GameEvents.Damaged.Forget(OnDamaged);
        GameEvents.Downed.Forget(OnAnyDowned);
        Ballistics.ServerShotResolved.Forget(OnShot);
        ReleaseAllLedgers();
    }

    private void Pay(Wallet? wallet, int amount, PayReason reason)
    {
        // Callers may pass zero or negative amounts and missing wallets: nothing is added and Paid
        // stays silent.
        if (amount <= 0 || !wallet.Exists()) return;
        wallet.Add(amount, reason);
        Paid.Raise(wallet, amount, reason);
    }

    private void OnEnemySpawned(EnemyAI enemy)
    {
        // Damage booked on this Health before the spawn must not count towards its next death.
        if (enemy.Health.Exists()) ReleaseLedger(enemy.Health);
    }

    private void OnDamaged(Health hurt, DamageInfo hit)
    {
        if (hurt.team == Team.Players && hit.amount > 0f)
        {
            // Noted outside active waves as well, unlike the damage taken below.
            if (hit.attackerTeam == Team.Enemies) _enemyHurt.Add(hurt);
            // The comparison leaves out companions, for whom HumanWallet gives null.
            if (WaveActive && hurt.Object.Get<Wallet>() is { } own && own == HumanWallet(hurt.Object)) StatsFor(own).taken += hit.taken;
            return;
        }

        if (hurt.team != Team.Enemies || hit.amount <= 0f || HumanWallet(hit.attacker) is not { } wallet) return;
        if (!_ledgers.TryGetValue(hurt, out var ledger)) _ledgers[hurt] = ledger = _ledgerPool.Count > 0 ? _ledgerPool.Pop() : new Ledger();
        var index = ledger.IndexOf(wallet);
        if (index < 0)
        {
            // A fifth player gets no slot, while the four already listed go on collecting.
            if (ledger.Count == MaxContributors) return;
            index = ledger.Count++;
            ledger.Wallets[index] = wallet;
        }

        // No share exceeds the enemy's full health: with a max of 100, hits of 70 and 60 book 100,
        // not 130. The floor of 1 keeps the cap above zero.
        var cap = Math.Max(1f, hurt.max);
        ledger.Damage[index] = Math.Min(cap, ledger.Damage[index] + hit.amount);
        // The attacker can't be null here, since HumanWallet would have returned null. A hit by an
        // owned machine raises Damage alone, so Own never exceeds Damage.
        if (hit.attacker!.Get<PlayerCombat>() is not null) ledger.Own[index] = Math.Min(cap, ledger.Own[index] + hit.amount);
    }

    private void Shelve(Ledger ledger)
    {
        // Emptied before it is pooled, because OnDamaged uses a popped ledger as it is.
        ledger.Clear();
        _ledgerPool.Push(ledger);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        I = null;
    }
}
