/*
 * Checks how a gun gets its look, from earning it to painting it. A look is one number: 0 is bare,
 * 1 to Camos.Count are camouflages earned by kills, and GunSkinRules.SkinCode stands for the gun's
 * skin. GunProgress and GunSkins decide which number is shown, GunArt.ApplyCamo paints it, and
 * GunSkinRules packs it and works on the record of owned skins, which can be tested without a
 * scene.
 */
namespace Quellor.Game.Tests;

/// <summary>Camouflages that a gun's own kills earn, and skins.</summary>
public sealed class GunPaintTests : GameTest
{
    private static readonly WeaponData Kestrel = EnemyLoadout.W("Kestrel")!;

    [Fact]
    public void Kills_open_camouflages_in_order_and_the_choice_survives()
    {
        var opened = new List<string>();
        // Listens before the first kills, so that the names come in the order of unlocking. Other
        // things than camouflages are reported here too, hence the filter below.
        GunProgress.Unlocked.ListenAlways((_, what) => opened.Add(what));
        GunProgress.AddKills(Kestrel, 24);
        Assert.False(GunProgress.SelectCamo(Kestrel, 1));
        // The total jumps from 24 to 124 and passes three thresholds in one call, each of which
        // must be reported.
        GunProgress.AddKills(Kestrel, 100);
        Assert.Equal(["Woodland camo", "Desert camo", "Urban camo"], opened.Where(what => what.EndsWith("camo", StringComparison.Ordinal)));
        Assert.True(GunProgress.SelectCamo(Kestrel, 3));
        // Number 4 isn't earned yet, and 9 and -1 are refused as well. None of these tries may
        // disturb the choice of 3, which is read again below.
        Assert.False(GunProgress.SelectCamo(Kestrel, 4) || GunProgress.SelectCamo(Kestrel, 9) || GunProgress.SelectCamo(Kestrel, -1));

        // Whatever was held in memory is dropped, so the 3 can come only from what was stored.
        GunProgress.ResetStatics();
        Assert.Equal(3, GunProgress.CamoShown(Kestrel, pickedUp: true));
        Assert.Equal(0, GunProgress.CamoShown(EnemyLoadout.W("Bison"), pickedUp: false));
    }

    [Fact]
    public void Every_camouflage_that_was_painted_can_be_earned()
    {
        // Numbers start at 1, so the last camouflage is Camos.Count itself, and exactly its own
        // kills must be enough for it.
        Assert.Equal(GunsmithArt.I!.camos.Length, Camos.Count);
        GunProgress.AddKills(Kestrel, Camos.UnlockKills(Camos.Count));
        Assert.True(GunProgress.SelectCamo(Kestrel, Camos.Count));
    }

    [Fact]
    public void Paint_comes_off_without_a_trace_and_leaves_sights_and_magazine_alone()
    {
        var art = GunArt.Build(ArtRegistry.I!.Weapon(Kestrel)!, null, Layers.Default, castShadows: false, twoHanded: true, Kestrel);
        var renderers = art.renderers;
        var before = renderers.Select(part => part.Materials).ToArray();
        var targets = art.CamoTargets.ToHashSet();
        // One look is put straight over the other without a return to 0, and each is compared with
        // the bare gun. Materials must change on the targets and nowhere else.
        foreach (var look in (int[])[1, GunSkinRules.SkinCode, 8])
        {
            art.ApplyCamo(look);
            for (var i = 0; i < renderers.Length; i++) Assert.Equal(targets.Contains(renderers[i]), !before[i].SequenceEqual(renderers[i].Materials));
        }

        Assert.DoesNotContain(art.magazine!.Object.Get<MeshRenderer>()!, targets);
        art.ApplyCamo(0);
        for (var i = 0; i < renderers.Length; i++) Assert.Equal(before[i], renderers[i].Materials);
        // Equal materials aren't enough for a bare gun: an override left on the slot would still
        // be a trace of the paint.
        Assert.All(renderers, part => Assert.Equal(default, part.SlotOverride(0)));
    }

    [Fact]
    public void A_look_travels_with_the_attachments()
    {
        foreach (var look in (int[])[0, 8, GunSkinRules.SkinCode])
        {
            var held = GunSkinRules.PackHeld(0xABC, look);
            // The attachments take the low 12 bits, so masking with 0xFFF must give 0xABC again
            // whatever look is packed with them.
            Assert.Equal((0xABC, look), (held & 0xFFF, GunSkinRules.UnpackCamo(held)));
        }
    }

    [Fact]
    public void The_gun_with_most_kills_gets_its_skin_first_and_once_a_day()
    {
        // Bison has the most kills but is marked false and is passed over. Shrike and Harrier are
        // level at 120, so the earlier in the list wins.
        List<GunSkinCandidate> guns = [new("Kestrel", 40, true), new("Shrike", 120, true), new("Harrier", 120, true), new("Bison", 900, false)];
        var save = new GunSkinSave();
        Assert.True(GunSkinRules.Day7(save, "2025-03-07", guns, out var gun, out var isNew));
        Assert.Equal(("Shrike", true), (gun, isNew));
        // A second call on the same day succeeds and names the same gun, but it is no longer new.
        Assert.True(GunSkinRules.Day7(save, "2025-03-07", guns, out gun, out isNew));
        Assert.Equal(("Shrike", false), (gun, isNew));
        // On a later day Shrike is already owned, so Harrier with its 120 comes before Kestrel
        // with 40.
        GunSkinRules.Day7(save, "2025-03-14", guns, out gun, out _);
        Assert.Equal("Harrier", gun);

        Assert.True(GunSkinRules.Equip(save, "Shrike", assumeOwned: false));
        Assert.False(GunSkinRules.Equip(save, "Kestrel", assumeOwned: false));
        Assert.True(GunSkinRules.TryRead(GunSkinRules.Write(save), out var read));
        Assert.Equal((2, "Shrike", "2025-03-14"), (read.owned.Count, read.worn.Single(), read.lastGrantDay));
    }

    [Theory]
    [InlineData("", true, 0, 0)]
    [InlineData("[]", false, 0, 0)]
    [InlineData("{\"owned\":[", false, 0, 0)]
    [InlineData("{\"owned\":[\"Kestrel\",\"\\ud800\"]}", false, 0, 0)]
    [InlineData("{\"owned\":[\"Kestrel\",\"Kestrel\",7,\"\"],\"worn\":[\"Kestrel\",\"Shrike\"],\"grants\":-5}", true, 1, 1)]
    public void Damaged_records_are_told_from_strange_ones(string text, bool reads, int owned, int worn)
    {
        // A record that can't be read still hands out a usable save with nothing in it. In the
        // last case the repeated name and the number are dropped, Shrike can't be worn because it
        // isn't owned, and -5 grants become 0.
        Assert.Equal(reads, GunSkinRules.TryRead(text, out var save));
        Assert.Equal((owned, worn, 0), (save.owned.Count, save.worn.Count, save.grants));
    }

    [Fact]
    public void A_skin_is_worn_instead_of_a_camouflage()
    {
        // The record is stored before GunSkins is first asked, so that it finds Kestrel as owned.
        Preferences.Set(GunSkinRules.SaveKey, "{\"owned\":[\"Kestrel\"]}");
        GunProgress.AddKills(Kestrel, 50);
        GunProgress.SelectCamo(Kestrel, 1);
        Assert.True(GunSkins.Equip(Kestrel));
        Assert.False(GunSkins.Equip(EnemyLoadout.W("Shrike")));
        Assert.Equal(GunSkinRules.SkinCode, GunProgress.CamoShown(Kestrel, pickedUp: false));
        // The last choice wins both ways: the skin has hidden camouflage 1, and choosing
        // camouflage 2 takes the skin off again.
        Assert.True(GunProgress.SelectCamo(Kestrel, 2));
        Assert.Equal(2, GunProgress.CamoShown(Kestrel, pickedUp: false));
    }
}
