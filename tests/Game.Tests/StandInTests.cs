/*
 * Takes models out of Templates and checks that the game goes on with what stands in for them.
 * Lose has to run before the yard is entered or anything spawned, as the tests are about things
 * made without their models. Enemies, a dog, a sentry and loose gear are then met, hit, killed or
 * measured. Most tests end by asking that no errors were logged; the one on gear compares sizes
 * and counts warnings instead.
 */
namespace Quellor.Game.Tests;

/// <summary>A missing model costs a good look, never a fight.</summary>
public sealed class StandInTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    private static void Lose(params string[] families)
    {
        // Takes each model whose name begins with one of the given words. The names are copied
        // into an array first, because removing changes the list being read.
        foreach (var model in Templates.All.Select(static model => model.Name).Where(name => families.Any(name.StartsWith)).ToArray()) Templates.Remove(model);
    }

    [Fact]
    public void Every_enemy_can_be_seen_hit_and_killed_without_a_model_of_his_own()
    {
        Lose([.. AircraftArt.Helicopters, AircraftArt.Hornet, AircraftArt.Bomber, AircraftArt.Rocket, "Body_", "Enemy_"]);
        TrickYard.Enter();
        foreach (var type in GameAssets.I!.enemies)
        {
            var enemy = TrickYard.Meet(type.role, 14f, walks: true);
            Assert.True(enemy.Body!.Object.GetInChildren<Renderer>().Exists(), $"{type.role} can't be seen");
            // A hitbox may be inactive at this moment and still counts, whereas the renderer has
            // to be active to be seen.
            Assert.True(enemy.Body.Object.GetInChildren<Hitbox>(includeInactive: true).Exists(), $"{type.role} can't be hit");
            Loop.StepFor(0.5f);
            enemy.Health!.Kill(default);
            Loop.StepFor(0.3f);
            Assert.Empty(Errors);
        }
    }

    [Fact]
    public void A_dog_of_blocks_runs_somebody_down_and_blows_up_like_any_other()
    {
        Lose("Enemy_Hound_");
        TrickYard.Enter();
        // Gives up the player's own hold on being invulnerable, so that the dog can get at him.
        Player.health!.Invulnerable.Release(Player);
        var hound = TrickYard.Meet(EnemyRole.Hound, 16f, variant: EnemyVariant.Bomb, walks: true);
        Assert.True(TrickYard.Until(() => Player.DogPinned, 12f));
        Assert.True(((HoundBody)hound.Body!).Pack.Exists());
        hound.Health!.Kill(default);
        Loop.StepFor(0.5f);
        Assert.Single(BombCorpse.All);
        // Half a second of the fuse has already gone by, so a full fuse more is enough for the
        // corpse to blow up.
        Loop.StepFor(BombCorpse.Fuse);
        Assert.Empty(BombCorpse.All);
        Assert.Empty(Errors);
    }

    /// <summary>Nobody is to be shot, blown up or held up by what he can't see.</summary>
    [Fact]
    public void Gear_without_a_model_is_as_large_as_ever_and_fires_from_the_same_place()
    {
        string[] gear =
        [
            "SentryGun", "GrenadeSentry", "SentryGunArmor", "GrenadeSentryArmor", SupportArt.Crate, SupportArt.Parachute, SupportArt.DropPlane, SupportArt.Missile, AircraftArt.Rocket, "Rocket", "LauncherShell",
            "CrossbowBolt", "SiegeShell", "PlagueShell", "PlagueCan", "FragGrenade", "StunGrenade", "SignalGrenade", "SmokeCanister", "GasCanister", "PoisonCanister", "SignalCanister", "BossBottle", "Claymore", "C4Charge", "BossCharge",
            "SapperCharge", "EnemyMine", "ArmorBox", "MedkitCase", "MortarPit", "HeavyGun", "TowerShield", "RiotShield", "GuardShield", "BallisticShield", "TeamShield", "CaptainWall",
        ];
        // The real models must be measured before they are removed, as there is nothing to compare
        // with afterwards.
        var models = Array.ConvertAll(gear, Measure);
        foreach (var name in gear) Templates.Remove(name);
        var missing = new List<string>();
        Log.Written += Hear;
        var others = Array.ConvertAll(gear, Measure);
        // A second round of spawning shows that a missing model is reported once and not each
        // time.
        _ = Array.ConvertAll(gear, Measure);
        Log.Written -= Hear;
        // The quotation marks belong to the search: without them SentryGun would also be found in
        // the line for SentryGunArmor.
        Assert.All(gear, name => Assert.Single(missing, line => line.Contains($"\"{name}\"", StringComparison.Ordinal)));
        for (var i = 0; i < gear.Length; i++)
        {
            var (model, other) = (models[i], others[i]);
            var size = model.Size.Length();
            // Size is the diagonal of the box around all parts. For a model of 2 the other may
            // have 1.2 to 3.4, with its middle less than 0.5 away, while the muzzle may be off by
            // less than 0.05 whatever the size.
            Assert.True(other.Size.Length() / size is > 0.6f and < 1.7f && Vector3.Distance(other.Middle, model.Middle) < 0.25f * size && Vector3.Distance(other.Muzzle, model.Muzzle) < 0.05f, $"{gear[i]}: {model}, {other}");
        }

        void Hear(LogLevel level, string line)
        {
            if (level == LogLevel.Warning) missing.Add(line);
        }

        static (Vector3 Size, Vector3 Middle, Vector3 Muzzle) Measure(string name)
        {
            var thing = Templates.Find(name)!.Spawn();
            var parts = new List<MeshRenderer>();
            thing.GetInChildren(parts);
            var all = Bounds.Empty;
            foreach (var part in parts) all = all.With(part.Bounds);
            // Gear without a muzzle gives zero both times and so passes that part.
            var muzzle = thing.Transform.FindDeep("Muzzle")?.Position ?? default;
            thing.DestroyNow();
            return (all.Size, all.Center, muzzle);
        }
    }

    [Fact]
    public void A_sentry_of_blocks_turns_and_shoots()
    {
        // Takes names that begin with Sentry, so the GrenadeSentry keeps its model.
        Lose("Sentry");
        TrickYard.Enter();
        var gear = Player.Object.Get<PlayerEquipment>()!;
        gear.AddSentries(1);
        Press("key/3", after: 0.3f);
        Press("mouse/leftButton");
        gear.ServerFitArmor();
        // The enemy stands 6 to the side, so the sentry has to turn, and his 100,000 health lets
        // him outlast three seconds of fire.
        var enemy = TrickYard.Meet(EnemyRole.Standard, 12f, aside: 6f);
        enemy.Health!.ResetFull(100_000f);
        Loop.StepFor(3f);
        Assert.True(enemy.Health.Current < 100_000f);
        // A dot product of 0.99 allows about 8 degrees between the barrel and the line to his
        // chest.
        Assert.InRange(Vector3.Dot(SentryView.All[0].AimForward, (enemy.Combatant!.ChestPoint - SentryView.All[0].MuzzlePosition).Direction()), 0.99f, 1f);
        Assert.Empty(Errors);
    }
}
