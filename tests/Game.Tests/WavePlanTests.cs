/*
 * Checks the plan of waves as data, without playing one: which themes, bosses and late enemies
 * stand in which wave, and what the boss table makes of a text with mistakes. What WaveDefinitions
 * and WaveThemes answer depends on the map in MapCatalog.Supposed, so a test that needs a certain
 * map sets it before it asks. BossDefs.Apply puts the scheduled bosses into a finished wave, which
 * one test checks on small waves made by hand.
 */
namespace Quellor.Game.Tests;

/// <summary>The road to wave 100 on each map: themes, bosses, aircraft and late enemies.</summary>
public sealed class WavePlanTests : GameTest
{
    [Fact]
    public void Every_map_keeps_the_rules_of_the_plan()
    {
        Assert.Empty(BossDefs.Validate());
        Assert.Empty(BossSchedule.Validate());
        Assert.Empty(EnemyIntel.Validate());
        // Wave 50 brings a boss, so naming it as a checkpoint shows that the check does find a
        // mistake.
        Assert.Equal(["wave 50 is a checkpoint start"], BossSchedule.Validate([50]));
        foreach (var map in MapCatalog.All)
        {
            MapCatalog.Supposed = map;
            Assert.Empty(WaveThemes.Validate());
            Assert.Empty(LateSquads.Validate());
            Assert.Empty(AirMix.Validate());
            var roles = Enumerable.Range(1, ClimbTuning.FinalWave).SelectMany(static wave => WaveDefinitions.Get(wave).pushes).SelectMany(static push => push.groups).Select(static group => group.role).Distinct();
            Assert.All(roles, static role => Assert.True(BossDefs.IsBoss(role) || WaveDirector.Brings(role), $"{role} can't come."));
        }
    }

    [Theory]
    [InlineData("zirodidez", 40, "AIR RAID",                     WaveModifier.None)]
    [InlineData("zirodidez", 61, "DEMOLITION + NIGHT RAID",      WaveModifier.Haze)]
    [InlineData("zirodidez", 50, "SIEGE SHIELD",                 WaveModifier.Boss)]
    [InlineData("kilnscar",  75, "MINIGUN BRUTE +3",             WaveModifier.Haze)]
    [InlineData("panefall",  70, "GUN LINE",                     WaveModifier.Boss)]
    public void A_wave_is_named_after_what_it_brings(string map, int wave, string name, WaveModifier modifier)
    {
        MapCatalog.Supposed = MapCatalog.Get(map);
        var def = WaveDefinitions.Get(wave);
        Assert.Equal((name, modifier), (def.name, def.modifier));
        // Compares both lists in order: a boss who is missing, added or in another place fails,
        // and a wave without a boss needs both empty.
        Assert.Equal(BossSchedule.Here(wave), def.pushes.SelectMany(push => push.groups).Select(group => group.role).Where(BossDefs.IsBoss));
    }

    [Fact]
    public void A_lone_boss_comes_third_with_announced_heavies_around_him()
    {
        MapCatalog.Supposed = MapCatalog.Get("zirodidez");
        var pushes = WaveThemes.Build(50).pushes;
        Assert.Equal([EnemyRole.SiegeShield, EnemyRole.Standard], pushes[2].groups.Select(group => group.role));
        var heavies = pushes.Where(push => push.banner == "BULWARK").Select(push => push.groups[0]).ToList();
        // Sorted by elite and then by variant, so it doesn't matter in which pushes the three
        // heavies stand.
        Assert.Equal([(false, EnemyVariant.Explosive), (false, EnemyVariant.None), (true, EnemyVariant.None)],
            heavies.Select(heavy => (heavy.elite, heavy.variant)).OrderBy(heavy => heavy.elite).ThenByDescending(heavy => heavy.variant));
        Assert.Contains(pushes[0].groups, group => group.role == EnemyRole.Kite);
        Assert.True(pushes[^1].climax);
    }

    [Theory]
    [InlineData(31,  "SIEGE",     WaveModifier.None, "TEST YOUR BUILD")]
    [InlineData(11,  "",          WaveModifier.Haze, "BUILD PRESSURE · LOW VISIBILITY")]
    [InlineData(105, "HARDER",    WaveModifier.None, "HARDER")]
    [InlineData(40,  "AIR RAID",  WaveModifier.Haze, "")]
    public void The_card_says_which_part_of_the_run_begins(int wave, string name, WaveModifier modifier, string line) =>
        Assert.Equal(line, WaveThemes.BannerLine(wave, name, modifier));

    [Fact]
    public void A_plan_of_bosses_that_cannot_be_read_says_why_and_keeps_the_rest()
    {
        // Mistakes stand beside valid entries. Warlord=two fails by its number, Nobody=1 by its
        // role, Ghost is left out of a cell that keeps SniperAce, the second row a doesn't replace
        // the first, and b has one cell for two waves.
        var plan = BossSchedule.Parse("@waves 25 50\n@stagger 20\n@Team x\n@team Warlord=two Nobody=1\na | SniperAce + Ghost | Warlord\na | Warlord | Warlord\nb | Warlord");
        Assert.Equal(
            ["@stagger needs two numbers", "unknown setting @Team", "@team: Warlord=two", "unknown role 'Nobody'", "@team: Nobody=1", "unknown role 'Ghost'", "a: two rows", "b: 1 cells, 2 waves"],
            plan.errors);
        Assert.Equal([EnemyRole.SniperAce], plan.rows["a"][0]);
        Assert.Equal((20f, 30f), (plan.staggerMin, plan.staggerMax));
        // Partners compare what they have: all of it, and the same text on every system.
        Assert.All(BossSchedule.Current.rows.Keys, static map => Assert.Contains($"\n{map} ", BossSchedule.HashInput));
        Assert.DoesNotContain('\r', BossSchedule.HashInput);
    }

    [Theory]
    [InlineData("kilnscar", EnemyRole.PlagueDoctor,  EnemyRole.FlameJuggernaut)]
    [InlineData("panefall", EnemyRole.DroneOperator, EnemyRole.DemolitionChief)]
    [InlineData("panefall", EnemyRole.SniperAce,     EnemyRole.SniperAce)]
    public void Somebody_else_comes_for_a_boss_who_is_not_there(string map, EnemyRole missing, EnemyRole instead) =>
        Assert.Equal(instead, BossSchedule.FallbackFor(missing, BossSchedule.RolesAt(map, 50)));

    [Fact]
    public void A_boss_takes_the_heaviest_place()
    {
        MapCatalog.Supposed = MapCatalog.Get("zirodidez");
        static GroupDef G(EnemyRole role, int count) => new(role, count, SpawnTactic.Assault);
        static string Told(WaveDef def) => string.Join(" | ", def.pushes.Select(push => push.banner + string.Join(' ', push.groups.Select(group => $"{group.count}{group.role}"))));
        // Each push gets a banner, so one that is missing from the result was taken away by Apply.
        WaveDef Wave(params GroupDef[][] pushes) => new() { pushes = Array.ConvertAll(pushes, groups => new PushDef { groups = groups, banner = "BULWARK" }) };

        var heavies = Wave([G(EnemyRole.Heavy, 1)], [G(EnemyRole.Heavy, 3)]);
        // The boss of wave 25 takes the place of the single heavy, whose push loses its banner;
        // the push of three stays as it was.
        Assert.Equal("1SniperAce | BULWARK3Heavy", Told(BossDefs.Apply(25, heavies)));
        // Apply has to leave the wave it was given untouched and put the boss into another one.
        Assert.Equal("BULWARK1Heavy | BULWARK3Heavy", Told(heavies));
        // Without a heavy, one of the five riflemen makes room: 5 + 5 becomes 4 + 5 + 1, still
        // ten, and the banner stays.
        Assert.Equal("BULWARK4Standard 5Flanker 1SniperAce", Told(BossDefs.Apply(25, Wave([G(EnemyRole.Standard, 5), G(EnemyRole.Flanker, 5)]))));
    }

    [Theory]
    [InlineData(12)]
    [InlineData(57)]
    [InlineData(100)]
    public void Who_joins_every_wave_takes_the_place_of_riflemen(int wave)
    {
        var type = GameAssets.I!.Enemy(EnemyRole.Sapper)!;
        // The asset is shared, so its own slots are kept for the finally block; otherwise the
        // change would outlast this test.
        var (before, had) = (WaveDefinitions.Get(wave), type.joins);
        try
        {
            // fromWave includes the wave itself: the case of wave 12 already has to find one more.
            type.joins = [new LateSpecialSlot { role = type.role, fromWave = 12, when = ClimbSlotWhen.EveryWave }];
            var after = WaveDefinitions.Get(wave);
            Assert.Equal(Count(before, EnemyRole.Sapper) + 1, Count(after, EnemyRole.Sapper));
            Assert.InRange(VeteranMix.PlainRiflemen(before) - VeteranMix.PlainRiflemen(after), 1, 3);
        }
        finally
        {
            type.joins = had;
        }

        static int Count(WaveDef def, EnemyRole role) => def.pushes.Sum(push => push.groups.Where(group => group.role == role).Sum(static group => group.count));
    }
}
