using System.Text.Json;

namespace Quellor.Game.Tests;

/// <summary>A run is left and gone on with, in a whole match.</summary>
public sealed class SavedRunTests : GameTest
{
    private const string Map = "zirodidez";

    private static readonly JsonSerializerOptions Fields = new() { IncludeFields = true };

    public SavedRunTests()
    {
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Engineer];
    }

    private static PlayerCombat Player => PlayerCombat.Local!;

    private static PlayerEquipment Gear => Player.Object.Get<PlayerEquipment>()!;

    private static void Play()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
    }

    private static void Clear(int wave)
    {
        WaveDirector.I!.StartWave(wave);
        Loop.StepFor(0.1f);
        WaveDirector.I.CompleteWave();
        Loop.StepFor(0.5f);
    }

    private static void Leave()
    {
        GameSession.I!.Leave();
        Loop.StepFor(1f);
    }

    private static void Resume()
    {
        Assert.True(RunSave.BeginResume(Map));
        Play();
    }

    private static string Everything()
    {
        var kit = RunSave.CaptureKit(Player)!;
        kit.elapsed = 0f;
        var squad = CompanionAI.All.Select(one => $"{one.kind} {one.UpgradeTier} {one.Health.Armor}");
        var stats = Player.Object.Get<PlayerNet>()!.ServerStats;
        return $"{JsonSerializer.Serialize(kit, Fields)} {Player.wallet!.Money} {Player.wallet.LifetimeEarned} {Player.health!.Current} {Player.health.Armor} {stats.kills} {stats.downs} {Gear.HasSelfRevive} {string.Join(',', squad)}"
            + $" {SquadTally.CompanionKills} {WaveDirector.I!.RunSavePace}";
    }

    [Fact]
    public void A_run_goes_on_as_it_was_left()
    {
        Play();
        Clear(37);
        Player.wallet!.SetMoney(12_345);
        Player.wallet.RestoreLifetimeEarned(98_765);
        Player.health!.RestoreState(61.5f, 88.25f);
        Player.perks!.Grant(Perk.Bandolier, Perk.None, out _);
        Player.perks.Grant(Perk.QuickDraw, Perk.None, out _);
        Player.AddWeapon(GameAssets.I!.weapons.First(static gun => gun.weaponClass == WeaponClass.Rifle), equip: true);
        var rifle = Player.Current!;
        rifle.Upgrade(1000);
        rifle.Upgrade(2200);
        rifle.LoadRounds(RoundsKind.Incendiary);
        rifle.SetAmmo(11, 57);
        Gear.SetStartKit(5, 1, 6);
        Gear.ServerGrantSelfRevive();
        CompanionAI.All[0].ServerSetUpgradeTier(2);
        SquadTally.CompanionKill(headshot: true);
        WaveDirector.I!.RunSavePace = 0.25f;
        var before = Everything();
        Leave();
        Assert.Equal((37, false), RunSave.Peek(Map) is { } run ? (run.wavesCleared, run.coop) : default);

        Resume();
        Assert.Equal((38, WavePhase.Intermission), (WaveDirector.I!.CurrentWave, WaveDirector.I.Phase));
        var after = Everything();
        Assert.True(before == after, $"{before}\n{after}\n{string.Join(Environment.NewLine, Errors)}");
        Assert.Empty(Errors);
    }
}
