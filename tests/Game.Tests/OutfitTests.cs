/*
 * Checks which outfit a player may choose, how a saved choice is read back, and that two machines
 * in a match each show the other's outfit. The choice goes in through Profile.OutfitKey or
 * PlayerOutfits.Select, and the tests read it back from PlayerOutfits.Selected or from the names
 * of meshes and materials on the spawned renderers.
 */
namespace Quellor.Game.Tests;

public sealed class OutfitTests : GameTest
{
    /// <summary>Names of the mesh and the cloth that a player's body wears on this machine.</summary>
    private static string Worn(PlayerNet player)
    {
        // Inactive children are searched as well, so a body that is hidden at the moment is still
        // found.
        var parts = new List<SkinnedRenderer>();
        player.Object.GetInChildren(parts, includeInactive: true);
        var body = parts.Find(static part => part.Mesh!.Name.StartsWith("Body_Player", StringComparison.Ordinal))!;
        return $"{body.Mesh!.Name} {body.Materials[0].Name}";
    }

    private static string SeenOfTheOther() => Worn(Scenes.FindAll<PlayerNet>().First(static player => !player.IsOwner));

    private static string OwnGloves()
    {
        var parts = new List<SkinnedRenderer>();
        PlayerCombat.Local!.Object.GetInChildren(parts, includeInactive: true);
        return parts.Find(static part => part.Object.Name == "Gloves")!.Materials[0].Name;
    }

    [Fact]
    public void Each_sees_what_the_other_wears_and_his_own_gloves()
    {
        Profile.OutfitKey = "recruit";
        // The function given to Match makes the choice for the partner, and partner.Get later runs
        // the same lookups on his side.
        using var partner = Coop.Match("Zirodidez", static () => PlayerOutfits.Select(OutfitDefs.Founder));
        Partner.Play(0.3f);
        Assert.Equal("Body_Player_03 Urban", SeenOfTheOther());
        Assert.Equal("Body_Player_02 Woodland", partner.Get(SeenOfTheOther));
        Assert.Equal(("Gloves Woodland", "Gloves Urban"), (OwnGloves(), partner.Get(OwnGloves)));
    }

    [Fact]
    public void Whatever_can_be_worn_has_a_body_and_sleeves()
    {
        foreach (var outfit in OutfitDefs.All)
        {
            Profile.OutfitKey = outfit.key;
            Templates.Find("FPArms")!.Spawn().DestroyNow();
            Assert.True(Templates.Find(OutfitArt.I!.outfits[outfit.id].body) is not null, outfit.displayName);
        }
    }

    [Fact]
    public void Recruit_is_for_whoever_brought_five_friends()
    {
        Assert.False(PlayerOutfits.Select(OutfitDefs.Recruit));
        Assert.Equal(OutfitDefs.Standard, PlayerOutfits.Selected);
        // One more paid receipt turns the refusal above into a yes.
        GiftReceipts.Pay("ann", "friend 5", 48);
        Assert.True(PlayerOutfits.Select(OutfitDefs.Recruit));
        Assert.Equal(OutfitDefs.Recruit, PlayerOutfits.Selected);
    }

    [Theory]
    [InlineData("FOUNDER", 2)]
    [InlineData("founder ", 0)]
    [InlineData("", 0)]
    public void What_was_saved_is_found_again_or_he_wears_what_all_do(string key, byte outfit)
    {
        // Upper and lower case count as the same, so FOUNDER gives 2, but a trailing space is not
        // cut off, so that key falls back to 0.
        Profile.OutfitKey = key;
        Assert.Equal(outfit, PlayerOutfits.Selected);
        Assert.Equal(0, OutfitDefs.Get(200).id);
    }
}
