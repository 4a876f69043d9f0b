/*
 * Drops armour boxes through PickupServer and checks what becomes of them: who gets one, when it
 * vanishes, where it comes to lie and what a partner's copy shows. Tests load the scene, let it
 * run for half a second and call Begin, which creates the PresentationManager that Boxes reads.
 * After that, time passes only through Loop or, with a second player, Partner. The server's view
 * is read from Boxes.Live, the picture on a screen from PickupVisuals.Shown.
 */
namespace Quellor.Game.Tests;

/// <summary>Boxes with armour that fallen soldiers leave.</summary>
public sealed class PickupTests : GameTest
{
    private static readonly Vector3 Stand = PortStreet.Place;

    /// <summary>
    /// Null until Begin has run, hence no test may touch it earlier.
    /// </summary>
    private static PickupServer Boxes => PresentationManager.I!.Pickups;

    [Fact]
    public void A_box_blinks_before_it_goes_and_who_has_all_his_armour_leaves_it()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        Begin();
        var player = PlayerCombat.Local!;
        var told = new List<string>();
        player.Toast.Listen(player, told.Add);
        // Asks for far more than the cap, so that he is full and the box under his feet stays
        // where it is.
        player.health!.AddArmor(1_000f, EquipmentStation.ArmorCap);
        player.motor!.Teleport(Stand, 0f);
        Loop.StepFor(0.2f);
        Boxes.Drop(Stand);
        Loop.StepFor(19f, 0.1f);
        // One message in 19 seconds, although he stands on the box throughout: the refusal isn't
        // repeated.
        Assert.Equal(["ARMOR FULL"], told);
        Assert.True(PickupVisuals.Local!.Shown.Single().Lit);
        var changes = 0;
        // A hundred steps of 0.04 are four seconds, from about 19 to 23 after the drop. The box
        // was lit just before, so counting starts from true.
        for (var (i, was) = (0, true); i < 100; i++)
        {
            Loop.Step(0.04f);
            var lit = PickupVisuals.Local.Shown.Single().Lit;
            if (lit != was) changes++;
            was = lit;
        }

        Assert.InRange(changes, 20, 30);
        // Brings the age of the box to some 25.5 seconds, by which time it must be gone.
        Loop.StepFor(2.5f, 0.1f);
        Assert.Empty(PickupVisuals.Local.Shown);

        player.health.LoseArmor();
        Boxes.Drop(Stand);
        Loop.StepFor(0.3f);
        Assert.Equal(40f, player.health.Armor);
        Assert.Equal("+40 ARMOR", told[^1]);
        Assert.Empty(Boxes.Live);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whoever_falls_behind_a_gate_or_in_it_leaves_his_box_before_it()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        Begin();
        var gates = Scenes.FindAll<SpawnRegion>();
        foreach (var gate in gates)
        {
            // No step runs between these drops and the checks, so nobody can collect a box before
            // it is counted.
            Boxes.Drop(gate.points[0].Position);
            Boxes.Drop(gate.GatePosition + gate.Transform.Forward * 1.4f);
        }

        Assert.Equal(2 * gates.Count, Boxes.Live.Count);
        Assert.All(Boxes.Live, static box => Assert.False(SpawnPockets.BarsPlayers(box.Position)));
    }

    [Fact]
    public void The_first_to_ask_gets_it_and_only_he()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(0.5f);
        Begin();
        // Begin made a manager on the host's side; without this one the guest would have no
        // visuals to count.
        partner.Do(static () => new SceneObject("Presentation").Add<PresentationManager>());
        var (host, guest) = (PlayerCombat.Local!, GameSession.I!.players[1]);
        host.health!.LoseArmor();
        guest.health!.LoseArmor();
        // Neither has armour, so either could use the box. At 2.4 and 6 metres both are too far
        // away to pick it up by standing there.
        host.motor!.Teleport(Stand + Vector3.UnitX * 2.4f, 0f);
        guest.Object.Get<PlayerNet>()!.ServerTeleport(Stand + Vector3.UnitX * 6f, 0f);
        Partner.Play(0.5f);
        Boxes.Drop(Stand);
        Partner.Play(0.3f);
        // Kept because the host claims the same box again after it has left the list.
        var id = Boxes.Live.Single().Id;
        Assert.Equal(1, partner.Get(static () => PickupVisuals.Local!.Shown.Count()));

        // Out of his reach, whatever his copy says.
        partner.Do(() => PresentationNet.Claim(id));
        Partner.Play(0.3f);
        Assert.Single(Boxes.Live);
        guest.Object.Get<PlayerNet>()!.ServerTeleport(Stand + Vector3.UnitZ * 0.5f, 0f);
        Partner.Play(0.6f);
        // The guest has it by now, so this late claim must leave the host at 0 armour.
        PresentationNet.Claim(id);
        Partner.Play(0.3f);
        Assert.Equal((0f, 40f), (host.health.Armor, guest.health.Armor));
        Assert.Equal(0, partner.Get(static () => PickupVisuals.Local!.Shown.Count()));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_joins_late_is_told_of_the_boxes_and_challenges_that_stand()
    {
        using var partner = Coop.Match("Zirodidez", Coop.Ada);
        Partner.Play(0.5f);
        Begin();
        Boxes.Drop(Stand);
        PresentationManager.I!.Challenges.Set(ChallengeKind.Frenzy, ChallengeKind.ColdSteel);
        // The first guest goes before the late one comes, who therefore saw neither the drop nor
        // the choice of challenges.
        partner.Cut();
        using var late = Coop.Guest(static () =>
        {
            Coop.Ada();
            new SceneObject("Presentation").Persist().Add<PresentationManager>();
        });
        Partner.Play(3f);
        Assert.Equal(1, late.Get(static () => PickupVisuals.Local!.Shown.Count()));
        Assert.Equal("QUICK KILLS MELEE KILLS", late.Get(static () =>
        {
            var texts = new List<UiText>();
            Scenes.FindObject("Challenge")!.GetInChildren(texts, includeInactive: true);
            return string.Join(' ', texts.Where(static text => text.Object.Name == "Label").Select(static text => text.Text));
        }));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The wave must start before the director is switched off; from then on it doesn't update and
    /// the test has the field to itself.
    /// </summary>
    private static void Begin()
    {
        new SceneObject("Presentation").Add<PresentationManager>();
        WaveDirector.I!.StartWave(1);
        WaveDirector.I.Enabled = false;
        Loop.StepFor(0.1f);
    }
}
