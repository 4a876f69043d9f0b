namespace Quellor.Content;

/// <summary>What the hands do with the guns that maps pay.</summary>
public sealed class RewardHands : Hands
{
    public override string Name => "reward-hands";

    public override IEnumerable<string> Play() => Moves(GameAssets.I!.mapRewardWeapons.Where(static gun => !gun.rewardIsGold).Select(static gun => gun.Name));
}
