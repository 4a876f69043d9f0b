namespace Quellor.Content;

/// <summary>Hands the authored tables to the game. Whoever adds a table that rules look up through <see cref="GameAssets"/> adds it here.</summary>
internal static class GameTables
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => Assets.Define("GameAssets", () =>
    {
        var guns = GunTable.Build();
        return new GameAssets
        {
            weapons = guns,
            mapRewardWeapons = RewardGuns.Build(guns),
            rewardPrototypes = RewardGuns.Prototypes(guns),
            startingSidearm = Array.Find(guns, gun => gun.Name == "Pike9"),
            enemies = EnemyTable.Build(),
            enemyTemplate = Templates.Find(EnemyTemplates.People),
        };
    });
}
