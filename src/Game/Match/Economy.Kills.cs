/*
 * Prices a kill and pays it out. OnEnemyKilled builds the amount from the archetype's reward, the
 * director's multiplier and the growth by wave, then pays the human behind the attacker or,
 * failing that, the player a companion fights for. The wallet paid goes on to PayAssists, which
 * passes it over and pays the others in the enemy's damage ledger. OwnerHelped and PayAssists both
 * read that ledger, so it is released last. ServerSeatKill takes a shorter way, without ledger or
 * assists.
 */
namespace Quellor;

// What a kill is worth, and to whom.
public sealed partial class Economy
{
    /// <summary>A gunner shot out of a helicopter's seat.</summary>
    public void ServerSeatKill(DamageInfo hit, float rewardMult)
    {
        if (!IsServerNow || !hit.attacker.Exists()) return;
        var gunner = EnemyArchetype.Of(EnemyRole.Marksman);
        var pay = EconomyTuning.KillGrowth(Wave) * rewardMult;
        var amount = Maths.RoundToInt(gunner.killReward * pay);
        if (hit.headshot) amount += Maths.RoundToInt(gunner.headshotBonus * pay);
        // With no ledger to ask, a companion that isn't a team counts as unhelped.
        if (HumanWallet(hit.attacker) is { } human) PayHuman(human, amount, hit.headshot ? PayKind.Headshot : PayKind.Kill, hit);
        else PayForCompanion(hit, amount, helped: _ => false);
    }

    private static int Wave => WaveDirector.I.Live() is { } director ? Math.Max(director.CurrentWave, 1) : 1;

    private void OnEnemyKilled(EnemyAI enemy, DamageInfo hit)
    {
        var type = enemy.Archetype;
        var role = type?.role ?? EnemyRole.Standard;
        var factor = WaveDirector.I.Live()?.RewardMultiplier(enemy) ?? 1f;
        var partial = BossDefs.IsBoss(role) && enemy.BossTeamPartialKill;
        if (partial)
        {
            // Swapped before the lookup below, so reward, headshot bonus and the test for growth
            // all go by the standard role.
            role = EnemyRole.Standard;
            factor *= 1.5f;
        }

        var pay = EnemyArchetype.Of(role);
        if (!pay.Is(EnemyTraits.Big) && !BossDefs.IsBoss(role)) factor *= EconomyTuning.KillGrowth(Wave);

        // Kept without headshot and melee extras, because assists are a share of this.
        var worth = factor * pay.killReward;
        var amount = Maths.RoundToInt(worth);
        var kind = PayKind.Kill;
        if (hit.headshot && pay.headshotBonus >= 1)
        {
            // Rounded apart from the reward: factor 1.2, reward 50 and bonus 20 give 60 + 24 = 84.
            amount += Maths.RoundToInt(factor * pay.headshotBonus);
            kind = PayKind.Headshot;
        }

        Wallet? paid = null;
        if (hit.attacker.Exists())
        {
            if (hit.kind == DamageKind.Melee)
            {
                // Flat, not scaled by the factor. A melee headshot keeps its headshot bonus but is
                // reported as melee.
                amount += EconomyTuning.MeleeBonus;
                kind = PayKind.Melee;
            }

            paid = HumanWallet(hit.attacker);
            if (paid.Exists()) PayHuman(paid, amount, kind, hit);
            else paid = PayForCompanion(hit, amount, wallet => enemy.Health.Exists() && OwnerHelped(enemy.Health, wallet));
        }

        if (!enemy.Health.Exists()) return;
        // If nobody was paid for the kill, no wallet is passed over here.
        PayAssists(enemy.Health, paid, worth);
        ReleaseLedger(enemy.Health);
    }

    private void PayHuman(Wallet wallet, int amount, PayKind kind, DamageInfo hit)
    {
        Pay(wallet, PrestigeHooks.KillCash(wallet, amount), kind);
        if (hit.kind == DamageKind.Bullet) wallet.Object.Get<PlayerVitals>()?.GunKill();
        var stats = StatsFor(wallet);
        stats.kills++;
        if (hit.headshot) stats.heads++;
        // A sentry's aim pays its owner, but is none of his own: his report doesn't count it either.
        SquadTally.HumanKill(wallet, hit.headshot && !PlayerEquipment.IsCreditProxy(hit.attacker!));
    }

    /// <summary>A companion's kill pays its player: more when the player has hurt the enemy too.</summary>
    private Wallet? PayForCompanion(DamageInfo hit, int amount, Func<Wallet, bool> helped)
    {
        // Without a player to credit, or a wallet of his, nothing is paid and null goes back.
        if (hit.attacker!.GetInParents<ICompanionCredit>() is not { } companion || companion.CreditTo.Live()?.wallet.Live() is not { } wallet) return null;
        if (companion.IsTeam)
        {
            Pay(wallet, Maths.RoundToInt(EconomyTuning.TeamShare * amount), PayKind.TeamKill);
            SquadTally.TeamKill(hit.headshot);
            return wallet;
        }

        var share = helped(wallet) ? EconomyTuning.CompanionShare : EconomyTuning.CompanionShareUnhelped;
        Pay(wallet, Maths.RoundToInt(PrestigeHooks.CompanionCashShare(companion.CreditTo, share) * amount), PayKind.AllyKill);
        SquadTally.CompanionKill(hit.headshot);
        return wallet;
    }

    /// <summary>
    /// Goes by the owner's own damage, measured against the enemy's full health; no ledger or no
    /// entry in it means no help.
    /// </summary>
    private bool OwnerHelped(Health enemy, Wallet wallet) =>
        _ledgers.TryGetValue(enemy, out var ledger) && ledger.IndexOf(wallet) is >= 0 and var index
        && ledger.Own[index] >= EconomyTuning.CompanionHelpShare * enemy.max;

    private void PayAssists(Health enemy, Wallet? paid, float worth)
    {
        if (!_ledgers.TryGetValue(enemy, out var ledger)) return;
        for (var i = 0; i < ledger.Count; i++)
        {
            if (ledger.Wallets[i] == paid || ledger.Damage[i] < EconomyTuning.AssistThreshold * enemy.max) continue;
            // The same sum for each helper over the threshold, however much damage he did, and at
            // least 1 when the share rounds to 0.
            Pay(ledger.Wallets[i], Math.Max(1, Maths.RoundToInt(worth * EconomyTuning.AssistShare)), PayKind.Assist);
        }
    }
}

/// <summary>Carried by whoever fights for a player and earns for them.</summary>
public interface ICompanionCredit
{
    [Live]
    PlayerCombat? CreditTo { get; }

    /// <summary>Called in for a while, and paid less.</summary>
    bool IsTeam { get; }
}
