using System.Globalization;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>The balance of the guns as a table for docs/guns.md.</summary>
public sealed class GunsBench : Bench
{
    public override string Name => "guns";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        var soldier = Toughness(EnemyRole.Standard);
        var armored = Toughness(EnemyRole.Armored);
        Console.WriteLine($"Soldier {soldier:0}, armoured {armored:0} points of health and armour");
        Console.WriteLine("| gun | price | mode | soldier at 10 m | 25 m | 50 m | armoured at 25 m | head shots at 25 m | damage a second, reloads included | ammunition a kill | bought for |");
        Console.WriteLine("|---|---|---|---|---|---|---|---|---|---|---|");
        foreach (var gun in GameAssets.I!.weapons)
        {
            var heads = Math.Ceiling(soldier / (GunBalance.ShotDamage(gun, 25f) * gun.headMultiplier));
            report.TableRow(string.Create(CultureInfo.InvariantCulture,
                $"| {gun.displayName} | {gun.price} | {gun.FireModeName} | {Time(gun, soldier, 10f)} | {Time(gun, soldier, 25f)} | {Time(gun, soldier, 50f)} | {Time(gun, armored, 25f)} | {heads} | {GunBalance.SustainedDamage(gun, 8f):0} | {GunBalance.CostOfKill(gun, soldier, 10f):0} | {GunTrade.Of(gun)} |"));
        }
    }

    private static float Toughness(EnemyRole role) => GameAssets.I!.Enemy(role) is { } type ? type.health + type.armor : 100f;

    private static string Time(WeaponData gun, float toughness, float distance)
    {
        var seconds = GunBalance.SecondsToKill(gun, toughness, distance);
        return seconds > 9.9f ? "-" : string.Create(CultureInfo.InvariantCulture, $"{seconds:0.00}");
    }
}
