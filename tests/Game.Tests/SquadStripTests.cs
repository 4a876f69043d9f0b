/*
 * Checks the squad row on the running game: which names, colours, countdowns and marks it shows,
 * and where it ends on the screen. Tests for one player start a map, mostly switch the wave
 * director off and step the loop; those for two use Coop and let Partner play the time. The row is
 * read from the scene by object names, a Label whose parent is a Chip with a number. Two tests
 * need no map, as they ask the rules for tints and for absence directly, and the last one traces
 * bullets at the shield bearer himself.
 */
namespace Quellor.Game.Tests;

/// <summary>What the row of the squad says, and the bodies behind it.</summary>
public sealed class SquadStripTests : GameTest
{
    private static readonly Vector3 Yard = new(-1f, 0.1f, 9f);

    /// <summary>
    /// Armour takes its letters first, and red gets at most what is left. Of five letters half
    /// health reddens three, but with 0.8 armour four are blue and only one stays red. A name of a
    /// single letter is blue at half armour, however low the health.
    /// </summary>
    [Theory]
    [InlineData(5, 1f, 0f, 0, 0)]
    [InlineData(5, 0.5f, 0f, 3, 0)]
    [InlineData(5, 0.5f, 0.8f, 1, 4)]
    [InlineData(1, 0.2f, 0.5f, 0, 1)]
    [InlineData(4, 1f, 1f, 0, 4)]
    public void Letters_tell_of_health_and_armour(int letters, float health, float armor, int red, int blue) =>
        Assert.Equal((red, blue), SquadStripRules.NameTint(letters, health, armor));

    /// <summary>His armour colours half of his name, and the rest of it is a word of its own.</summary>
    [Fact]
    public void A_name_of_two_colours_is_not_translated()
    {
        Loc.Choice = "tr";
        GameSession.SquadInstead = [CompanionKind.Shield];
        Loop.Start("Zirodidez");
        Loop.StepFor(1f);
        WaveDirector.I!.Enabled = false;
        var rook = CompanionAI.All[0].Health;
        var read = new HashSet<string>();
        // Eighths are exact in a float, so this gives eight readings from full health down to one
        // eighth and never puts him at zero.
        for (var share = 1f; share > 0f; share -= 0.125f)
        {
            rook.ServerSetCurrent(rook.max * share);
            Loop.StepFor(0.1f);
            // Only the colour tags are taken out. A set keeps equal texts once, so a single entry
            // at the end means that all eight readings were the same word.
            read.Add(System.Text.RegularExpressions.Regex.Replace(Scenes.FindAll<UiText>().Single(static text => text.Object.Name == "Label" && text.Object.Transform.Parent!.Object.Name == "Chip0").Text, "<[^>]+>", ""));
        }

        Assert.Equal(["ROOK"], read);
    }

    [Fact]
    public void It_names_who_came_and_counts_for_who_is_down()
    {
        GameSession.SquadInstead = [CompanionKind.Shield, CompanionKind.Marksman];
        Loop.Start("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        PlayerCombat.Local!.motor!.Teleport(Yard, 90f);
        Loop.StepFor(1f);
        Assert.Contains("ROOK", Row());
        Assert.Matches("ROOK.*FINCH", Row());
        var finch = CompanionAI.All[1];
        // Armour is read anew before each hit and added to it, so both amounts exceed whatever she
        // wears at that moment.
        foreach (var amount in (float[])[60f, 200f]) finch.Health.ApplyDamage(new DamageInfo { amount = amount + finch.Health.Armor, attackerTeam = Team.Enemies });
        // Before Rook bends down to her, which ends the count.
        Loop.Step(0.02f);
        Assert.Matches(@"FINCH  \d+s", Row());
        Assert.Empty(Errors);

        // Joins the labels of all chips into one line without tags, so that a pattern can check
        // the order of names as well as their presence.
        static string Row() => System.Text.RegularExpressions.Regex.Replace(
            string.Join(' ', Scenes.FindAll<UiText>().Where(text => text.Object.Name == "Label" && text.Object.Transform.Parent!.Object.Name.StartsWith("Chip", StringComparison.Ordinal)).Select(text => text.Text)), "<[^>]+>", "");
    }

    /// <summary>In a small window letters are large, and both are there in the breaks that bring a reward.</summary>
    [Fact]
    public void It_ends_where_the_card_of_a_reward_begins()
    {
        Screen.Resize(1280, 720);
        GameSession.SquadInstead = [CompanionKind.Shield, CompanionKind.Marksman];
        using var partner = Coop.Match("Zirodidez", static () => GameSettings.SetCallsign("NIGHT-OWL 77"));
        Partner.Play(1f);
        WaveDirector.I!.StartWave(5);
        Partner.Play(0.2f);
        EnemyPool.DespawnAll();
        WaveDirector.I.CompleteWave();
        // Waits for the offer for at most 200 steps of 0.1, which is 20 seconds of play.
        for (var left = 200; left > 0 && WaveRewardOffer.Choices.Count == 0; left--) Partner.Play(0.1f);
        Partner.Play(0.2f);
        var (row, card) = (Rect("SquadStrip"), Rect("RewardCard"));
        // Compares the right edge of the row with the left edge of the card, both in screen
        // pixels. The lower bound of 1 keeps a row without any extent from passing.
        Assert.InRange(row.ToScreen(row.Size).X, 1f, card.ToScreen(Vector2.Zero).X);

        static UiRect Rect(string name) => Scenes.FindAll<UiRect>().Single(rect => rect.Object.Name == name);
    }

    [Fact]
    public void A_partner_in_armour_keeps_his_own_colour()
    {
        using var partner = Coop.Match("Zirodidez", static () => GameSettings.SetCallsign("OWL"));
        Partner.Play(1f);
        GameSession.I!.players.Single(static player => player != PlayerCombat.Local).health!.AddArmor(125f, EquipmentStation.ArmorCap);
        Partner.Play(0.2f);
        // The tags are left in on purpose here: a name with any colour tag in it would not equal
        // the bare callsign.
        Assert.Equal("OWL", Scenes.FindAll<UiText>().Single(static text => text.Object.Name == "Label" && text.Object.Transform.Parent!.Object.Name == "Chip0").Text);
    }

    /// <summary>The host had one of the same name there until a moment ago.</summary>
    [Fact]
    public void Whoever_comes_with_a_partner_is_marked_as_his()
    {
        // Without a squad set by the test the saved picks count, and rank 80 opens all three
        // places, so the host alone has Finch as his third.
        GameSession.SquadInstead = null;
        Profile.AddXP(Profile.XpForRank(80));
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        CoopOnline.LanAllowed = true;
        NetSession.Ensure().HostLan(NetSession.DefaultPort);
        NetSession.I!.LoadMatch("Zirodidez");
        Loop.StepFor(1f);
        Assert.Equal("Finch", CompanionAI.All[2].Combatant.callsign);
        // The guest has settings of his own, so rank and picks are set again on his side. His
        // first pick is the Marksman, the same companion that the host has just had.
        using var partner = Coop.Guest(static () =>
        {
            GameSession.SquadInstead = null;
            Profile.AddXP(Profile.XpForRank(80));
            CompanionRoster.AssignSlot(0, CompanionKind.Marksman);
        });
        Partner.Play(3f);
        // With two players each brings his first pick. Finch is still in the list, but now belongs
        // to the guest, and the mark has to follow the owner and not the name.
        Assert.Equal("Brant, Finch", string.Join(", ", CompanionAI.All.Select(static one => one.Combatant.callsign)));
        Assert.Equal(["Chip2"], Scenes.FindAll<UiImage>().Where(static line => line.Object is { Name: "Theirs", Active: true }).Select(static line => line.Object.Transform.Parent!.Parent!.Object.Name));
    }

    /// <summary>
    /// Absence counts from the first tick that reports it, here 100: it is due at 130 but not at
    /// 129, or after 2.5 seconds already if the line is silent. A notice that could not be shown is
    /// not due again 4 seconds later; one that was shown ends the matter until he has been back.
    /// Away anew at 502, he is due again by 533.
    /// </summary>
    [Fact]
    public void A_partner_who_is_away_is_told_of_once()
    {
        var away = new AwayTracker();
        away.Tick(true, 100f);
        Assert.False(away.AnnounceDue(129f, silent: false));
        Assert.True(away.AnnounceDue(102.5f, silent: true));
        Assert.True(away.AnnounceDue(130f, silent: false));
        away.Announced(shown: false, 130f);
        Assert.False(away.AnnounceDue(134f, silent: false));
        away.Announced(shown: true, 135f);
        Assert.False(away.AnnounceDue(500f, silent: false));
        away.Tick(false, 501f);
        away.Tick(true, 502f);
        Assert.True(away.AnnounceDue(533f, silent: false));
    }

    [Fact]
    public void Bullets_from_the_front_end_at_the_shield()
    {
        GameSession.SquadInstead = [CompanionKind.Shield];
        Loop.Start("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        PlayerCombat.Local!.motor!.Teleport(Yard, 90f);
        Loop.StepFor(4f);
        var rook = CompanionAI.All[0];
        Vector3 chest = rook.Transform.Position + Vector3.UnitY * 1.15f, ahead = rook.Transform.Forward;
        // A shot from two metres ahead must be worth nothing, and the same shot from behind must
        // be worth something.
        Assert.Equal(0f, Worth(chest + ahead * 2f, -ahead));
        Assert.True(Worth(chest - ahead * 2f, ahead) > 0f);

        // Both assertions come before the worth is returned, so a zero means that Rook was hit
        // where it does not count, and not that the bullet missed or met somebody else.
        float Worth(Vector3 from, Vector3 way)
        {
            Assert.True(Ballistics.Trace(from, way, 20f, null, Team.Enemies, out var hit));
            Assert.Equal(rook.Health, Hitbox.Resolve(hit.Collider, out var worth, out _));
            return worth;
        }
    }
}
