namespace Quellor.Content;

/// <summary>The guns that maps pay, plain and in gold: on a rack, held and aimed.</summary>
public sealed class RewardGunsBoard : Guns
{
    public override string Name => "reward-racks";

    public override IEnumerable<string> Play()
    {
        var guns = GameAssets.I!.mapRewardWeapons;
        yield return Rack("plain", 4, 1.05f, 0.52f, guns.Where(static gun => !gun.rewardIsGold));
        yield return Rack("gold", 4, 1.05f, 0.52f, guns.Where(static gun => gun.rewardIsGold));
        foreach (var view in Each(guns.Where(static gun => !gun.rewardIsGold))) yield return view;
    }
}
