using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>The new enemy of docs/enemies.md, so that the compiler reads him, too.</summary>
internal static class SampleEnemy
{
    public static void Register(EnemyRole role)
    {
        EnemyTable.Define(role, guns => new EnemyArchetype
        {
            displayName = "Whistler", health = 90f, weapon = guns["E_Pistol"],
            danger = 1.8f, call = EnemyCall.Flanker,
            armoured = false, burns = true,
            news = EnemyNews.Down, picture = HudIcons.KillerSoldier,
        });
    }
}
