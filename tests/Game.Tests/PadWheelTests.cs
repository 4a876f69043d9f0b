/*
 * Checks the wheel from which gear is picked, first in GadgetWheelModel on its own, fed step by
 * step with made-up entries, then in the running game, where a test enters a map, connects a pad,
 * feeds it buttons and sticks and lets time pass before it looks. A fed value stays until another
 * follows, so a pressed shift remains held until a 0 is fed. Later tests turn to HapticsBrain and
 * the motors of HeadlessPlatform, with Haptics.Boot called before the map is entered, and to the
 * words told to a player who asks for gear he lacks.
 */
using System.Reflection;

namespace Quellor.Game.Tests;

/// <summary>The wheel behind the pad's shift button, and what the pad lets one feel.</summary>
public sealed class PadWheelTests : GameTest
{
    /// <summary>
    /// Looked up anew at each use, so it needs no renewing after a test has entered a map.
    /// </summary>
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>
    /// Turns the angle of a slot, given in degrees, into a stick position of length 1. An angle of
    /// 0 gives (1, 0) and one of 90 gives (0, 1). The length matters: a test that wants a
    /// half-tilted stick multiplies the result by 0.5.
    /// </summary>
    private static Vector2 Towards(GadgetSlot slot)
    {
        var (sin, cos) = MathF.SinCos(GadgetWheelRules.SlotAngle((int)slot) * Maths.DegreesToRadians);
        return new Vector2(cos, sin);
    }

    [Theory]
    //          what is there  what happens then  ready afterwards   pressed   denied
    [InlineData("usable",      "release",         GadgetSlot.Claymore, true,   false)]
    [InlineData("usable",      "rest",            GadgetSlot.Frag,     false,  false)]
    [InlineData("usable",      "slip",            GadgetSlot.Claymore, true,   false)]
    [InlineData("usable",      "busy",            GadgetSlot.Frag,     false,  false)]
    [InlineData("empty",       "release",         GadgetSlot.Frag,     false,  true)]
    [InlineData("locked",      "release",         GadgetSlot.Frag,     false,  true)]
    public void The_wheel_gives_one_thing_once_or_nothing(string there, string then, GadgetSlot ready, bool pressed, bool denied)
    {
        var wheel = new GadgetWheelModel();
        var entries = new GadgetEntry[GadgetWheelRules.SlotCount];
        // Two frags are there in each case, so Frag is what stays ready when the claymore is not
        // given.
        entries[(int)GadgetSlot.Frag] = new GadgetEntry(2, false, false, null);
        entries[(int)GadgetSlot.Claymore] = new GadgetEntry(there == "usable" ? 1 : 0, false, there == "locked", null);
        wheel.SetEntries(entries);
        // Half a tilt picks nothing yet, and the full tilt on the next line does. Both keep the
        // shift held, which is the first argument.
        Assert.False(wheel.Step(true, Towards(GadgetSlot.Claymore) * 0.5f, false, 0.1f, out _));
        Assert.True(wheel.Step(true, Towards(GadgetSlot.Claymore), false, 0.1f, out _));
        Assert.Equal(GadgetSlot.Claymore, wheel.Highlight);
        // The stick goes back to the middle while the shift is still held. After 0.3 s there the
        // pick is forgotten, but 0.1 s counts as a slip of the thumb on the way to letting go, and
        // the pick holds.
        if (then is "rest" or "slip") wheel.Step(true, Vector2.Zero, false, then == "rest" ? 0.3f : 0.1f, out _);
        // In the busy case the shift stays down and the third argument closes the wheel, which
        // drops the pick. In the others the shift is let go here.
        wheel.Step(then == "busy", Vector2.Zero, then == "busy", 0.1f, out _);
        Assert.Equal(denied, wheel.Denied is not null);
        Assert.False(wheel.Open);
        // The press comes in a step after the one that closed the wheel, whose command is thrown
        // away above. Three steps are counted, so a press that repeated itself would show up as 2
        // or 3.
        var times = 0;
        for (var i = 0; i < 3; i++)
        {
            wheel.Step(false, Vector2.Zero, false, 0.1f, out var command);
            if (command.Pressed) times++;
        }

        Assert.Equal(pressed ? 1 : 0, times);
        Assert.Equal(ready, wheel.Ready);
    }

    [Theory]
    //          with no grenades left  taken from the wheel  with new ones
    [InlineData(GadgetSlot.Flash,      false,                GadgetSlot.Frag)]
    [InlineData(GadgetSlot.Flash,      true,                 GadgetSlot.Flash)]
    [InlineData(GadgetSlot.C4,         false,                GadgetSlot.C4)]
    public void New_grenades_are_ready_unless_something_else_was_chosen_or_a_charge_lies_out(GadgetSlot left, bool chosen, GadgetSlot ready)
    {
        var wheel = new GadgetWheelModel();
        var entries = new GadgetEntry[GadgetWheelRules.SlotCount];
        entries[(int)left] = new GadgetEntry(1, left == GadgetSlot.C4, false, null);
        wheel.SetEntries(entries);
        // Flash or C4 is all he has at first, so it is ready without having been chosen. The C4
        // entry also has its second value set, which stands for the charge that lies out.
        Assert.Equal(left, wheel.Ready);
        if (chosen)
        {
            // One step tilts the stick to the slot and the next lets go of the shift, which makes
            // a choice of what was ready by default.
            wheel.Step(true, Towards(left), false, 0.1f, out _);
            wheel.Step(false, Vector2.Zero, false, 0.1f, out _);
        }

        // Frags arrive after that. They take over from a Flash that was merely ready, but neither
        // from a chosen Flash nor from C4 with a charge lying out.
        entries[(int)GadgetSlot.Frag] = new GadgetEntry(2, false, false, null);
        wheel.SetEntries(entries);
        Assert.Equal(ready, wheel.Ready);
    }

    [Theory]
    //          a tap opens it, then  ready                 pressed  denied  open
    [InlineData("claymore",           GadgetSlot.Claymore,  1,       0,      false)]
    [InlineData("rocket",             GadgetSlot.Frag,      0,       1,      true)]
    [InlineData("button",             GadgetSlot.Frag,      0,       0,      false)]
    [InlineData("elsewhere",          GadgetSlot.Frag,      0,       0,      false)]
    [InlineData("elsewhere hold",     GadgetSlot.Frag,      1,       0,      false)]
    [InlineData("elsewhere drag",     GadgetSlot.Frag,      1,       0,      false)]
    [InlineData("fold hold",          GadgetSlot.Frag,      1,       0,      false)]
    public void On_the_glass_a_tap_opens_the_wheel_and_a_hold_uses_what_is_ready(string then, GadgetSlot ready, int pressed, int denied, bool open)
    {
        var wheel = new GadgetWheelModel();
        var entries = new GadgetEntry[GadgetWheelRules.SlotCount];
        entries[(int)GadgetSlot.Frag] = entries[(int)GadgetSlot.Claymore] = new GadgetEntry(2, false, false, null);
        wheel.SetEntries(entries);
        var (presses, refusals) = (0, 0);
        // A finger that is down for one step of 0.06 s and then gone is a tap, and it spreads the
        // wheel.
        Step(down: true);
        Step();
        Assert.True(wheel.Spread);
        // The words are played in order, so "elsewhere hold" first closes the wheel with a touch
        // beside it and then holds the button of a closed wheel.
        foreach (var what in then.Split(' '))
        {
            if (what == "claymore") Step(tapped: GadgetSlot.Claymore);
            if (what == "rocket") Step(tapped: GadgetSlot.Rocket);
            if (what == "elsewhere") Step(elsewhere: true);
            if (what == "fold") wheel.Fold();
            // Each of these takes six steps. A hold keeps the finger down for five of them, 0.3 s,
            // and uses what is ready. The other two keep it down for 0.12 s: that is a tap, which
            // closes the open wheel, unless the finger is dragged by 3 a step, which uses the gear
            // without the wait.
            for (var i = 0; i < 6 && what is "button" or "hold" or "drag"; i++) Step(down: i < (what == "hold" ? 5 : 2), dragged: what == "drag" ? 3f : 0f);
        }

        // Two steps without a finger leave room for a press that comes late, and would count one
        // that comes twice.
        Step();
        Step();
        Assert.Equal((ready, pressed, denied, open), (wheel.Ready, presses, refusals, wheel.Spread));

        // Counts presses and refusals over all steps, also those that open the wheel. Denied is
        // read after each step, so the single refusal expected for the rocket also says that it
        // stands for one step and no longer.
        void Step(bool down = false, float dragged = 0f, GadgetSlot? tapped = null, bool elsewhere = false)
        {
            if (wheel.TouchStep(down, dragged, tapped, elsewhere, 0.06f).Pressed) presses++;
            if (wheel.Denied is not null) refusals++;
        }
    }

    /// <summary>Wherever the player has put it, and whatever that button does without the shift.</summary>
    [Theory]
    [InlineData("Claymore", "rightTrigger")]
    [InlineData("Claymore", "west")]
    [InlineData("Sentry", "north")]
    public void Gear_behind_the_shift_comes_alone(string action, string button)
    {
        TrickYard.Enter();
        var pad = Gamepad.Connect("Pad");
        var gear = Player.Object.Get<PlayerEquipment>()!;
        gear.AddClaymores(1);
        gear.AddSentries(1);
        // The gun is there to show whether the button still does its plain work: the checks below
        // would notice a shot, a reload or a change of weapon.
        Player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        Loop.StepFor(1f);
        var gun = Player.Current!;
        // A shot would leave 9 in the magazine, and the 90 spare rounds allow a reload to start.
        gun.SetAmmo(10, 90);
        // Null means that the binding was accepted.
        Assert.Null(KeyBindRules.RebindPad(action, $"pad/{button}"));
        // The shift goes down first and has 0.1 s to count before the button joins it.
        pad.Feed("leftShoulder", 1f);
        Loop.StepFor(0.1f);
        pad.Feed(button, 1f);
        Loop.StepFor(0.05f);
        Assert.Equal((true, gun, 10, false), (gear.IsHoldingClaymore || gear.IsCarryingSentry, Player.Current, gun.Mag, gun.IsReloading));

        // He looks for a place at once.
        var yaw = Player.motor!.Yaw;
        // On an open wheel this tilt could pick something. Here it has to turn his view instead,
        // and Frag has to stay ready.
        pad.Feed("rightStick", Vector2.UnitX);
        Loop.StepFor(0.1f);
        // The button is still down when the shift comes up. It must not turn into its plain action
        // then, so gear, gun, magazine and reload are compared a second time.
        pad.Feed("leftShoulder", 0f);
        Loop.StepFor(0.3f);
        Assert.Equal((true, gun, 10, false), (gear.IsHoldingClaymore || gear.IsCarryingSentry, Player.Current, gun.Mag, gun.IsReloading));
        Assert.Equal((true, GadgetSlot.Frag), (Player.motor.Yaw > yaw + 30f, Player.input!.Gadgets.Ready));
        // The wheel shows the same number of claymores as the equipment holds.
        Assert.Equal(gear.Claymores, Player.input.Gadgets[GadgetSlot.Claymore].Count);
    }

    /// <summary>
    /// The left stick points fully sideways, where a held shift means leaning. Let go after 0.1 s
    /// the shift still gives the order, and after 0.4 s it gives none.
    /// </summary>
    [Theory]
    [InlineData(0.1f, CompanionCommand.FocusTarget)]
    [InlineData(0.4f, CompanionCommand.None)]
    public void Who_walks_sideways_speaks_to_the_squad_with_a_tap_of_the_shift_and_leans_with_a_hold(float held, CompanionCommand order)
    {
        TrickYard.Enter();
        var pad = Gamepad.Connect("Pad");
        pad.Feed("leftStick", Vector2.UnitX);
        Loop.StepFor(0.1f);
        pad.Feed("leftShoulder", 1f);
        Loop.StepFor(held);
        pad.Feed("leftShoulder", 0f);
        // The order is looked for in the one frame that follows the release, as with the other
        // checks of commandPressed.
        Loop.Step(1f / 60f);
        Assert.Equal(order, (CompanionCommand)Player.input!.Frame.commandPressed);
    }

    /// <summary>The wheel held his view fast until he let go of the stick.</summary>
    [Theory]
    //          button           order                          thrown
    [InlineData("",              CompanionCommand.FocusTarget,  0)]
    [InlineData("rightShoulder", CompanionCommand.None,         1)]
    public void Whoever_presses_the_shift_as_he_turns_turns_on(string button, CompanionCommand order, int thrown)
    {
        TrickYard.Enter();
        var pad = Gamepad.Connect("Pad");
        var gear = Player.Object.Get<PlayerEquipment>()!;
        gear.SetStartKit(1, 1, 0);
        Loop.StepFor(0.5f);
        // The stick is already tilted for 0.1 s when the shift goes down, which is what tells
        // turning apart from pointing in the wheel.
        pad.Feed("rightStick", Vector2.UnitX);
        Loop.StepFor(0.1f);
        pad.Feed("leftShoulder", 1f);
        Loop.StepFor(0.05f);
        // Measured with the shift already down, so the 15 degrees below must come from turning on
        // during the 0.15 s in which it is held.
        var yaw = Player.motor!.Yaw;
        if (button.Length > 0) pad.Feed(button, 1f);
        Loop.StepFor(0.15f);
        Assert.True(Player.motor.Yaw > yaw + 15f);
        // The shift was down for 0.2 s in all, short enough for an order. If the grenade button
        // was pressed meanwhile, the shift has served for a flashbang and gives none.
        pad.Feed("leftShoulder", 0f);
        Loop.Step(1f / 60f);
        // The kit had one flashbang, so 1 minus what is left is the number thrown.
        Assert.Equal((order, thrown), ((CompanionCommand)Player.input!.Frame.commandPressed, 1 - gear.Flashbangs));
    }

    /// <summary>The stick that points in the wheel is the one that turns him.</summary>
    [Theory]
    //          aside  ahead  lies   wheel
    [InlineData(1f,    0f,    false, false)]
    [InlineData(0.5f,  0.85f, false, true)]
    [InlineData(1f,    0f,    true,  true)]
    public void Whoever_leans_out_looks_about_there_and_whoever_runs_or_lies_has_the_wheel(float aside, float ahead, bool lies, bool wheel)
    {
        TrickYard.Enter();
        var pad = Gamepad.Connect("Pad");
        // Holding this button for half a second lays him down, and the 0.7 s after it let him
        // settle. Without it the same time passes and he stays on his feet.
        pad.Feed("east", lies ? 1f : 0f);
        Loop.StepFor(0.5f);
        pad.Feed("east", 0f);
        Loop.StepFor(0.7f);
        Assert.Equal(lies, Player.motor!.ProneSettled);
        // The second case is tilted almost as far as the others, about 0.99 in length, but mostly
        // ahead, so it counts as running and not as leaning.
        pad.Feed("leftStick", new Vector2(aside, ahead));
        pad.Feed("leftShoulder", 1f);
        Loop.StepFor(0.4f);
        var yaw = Player.motor.Yaw;
        pad.Feed("rightStick", Vector2.UnitX);
        Loop.StepFor(0.3f);
        // He straightens up before he lets go of the shift.
        pad.Feed("leftStick", Vector2.Zero);
        // What the shift meant when it was pressed has to last until it is let go. A lean must not
        // become a wheel just because the left stick is back in the middle.
        Loop.StepFor(0.1f);
        // Exactly one of the two may happen: either the wheel is open and his view rests, or it is
        // closed and his view has turned by more than 30 degrees.
        Assert.Equal((wheel, !wheel), (Player.input!.Gadgets.Open, Player.motor.Yaw > yaw + 30f));
    }

    [Fact]
    public void What_was_taken_from_the_wheel_is_on_the_grenade_button()
    {
        TrickYard.Enter();
        var pad = Gamepad.Connect("Pad");
        var gear = Player.Object.Get<PlayerEquipment>()!;
        pad.Feed("leftShoulder", 1f);
        pad.Feed("rightStick", Towards(GadgetSlot.Flash));
        Loop.StepFor(0.2f);
        Assert.True(Player.input!.Gadgets.Open);
        var look = Player.motor!.Pitch;
        // The right stick is still tilted when the shift comes up. The pitch must be exactly what
        // it was, so the tilt that picked the slot does not pass over into looking.
        pad.Feed("leftShoulder", 0f);
        Loop.StepFor(0.05f);
        Assert.Equal(look, Player.motor.Pitch);
        // The stick is back in the middle before the throw.
        pad.Feed("rightStick", Vector2.Zero);
        var (frags, flashbangs) = (gear.Frags, gear.Flashbangs);
        pad.Feed("rightShoulder", 1f);
        // The button is held for 0.2 s and let go, and 1.5 s leave time for the throw. A flashbang
        // is gone then and the frags are untouched.
        Loop.StepFor(0.2f);
        pad.Feed("rightShoulder", 0f);
        Loop.StepFor(1.5f);
        Assert.Equal((frags, flashbangs - 1), (gear.Frags, gear.Flashbangs));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(GadgetSlot.Flash, "Flashbangs")]
    [InlineData(GadgetSlot.C4,    "C4")]
    public void The_display_names_the_grenade_button_beside_what_is_on_it(GadgetSlot taken, string stack)
    {
        TrickYard.Enter();
        var pad = Gamepad.Connect("Pad");
        // An empty slot is refused, so he needs a charge before C4 can be taken from the wheel.
        Player.Object.Get<PlayerEquipment>()!.AddC4(1);
        pad.Feed("leftShoulder", 1f);
        pad.Feed("rightStick", Towards(taken));
        Loop.StepFor(0.2f);
        pad.Feed("leftShoulder", 0f);
        Loop.StepFor(0.1f);
        // The plate is looked up under the stack of the gear that was taken, so the text has to
        // stand beside that gear and not merely somewhere in the tray.
        var key = Scenes.FindObject("Tray")!.Transform.Find($"{stack}/KeyPlate/Key")!.Object.Get<UiText>()!;
        Assert.Equal((taken, "RB"), (Player.input!.Gadgets.Ready, key.Text));
    }

    /// <summary>Whether it hangs on his back or is the gun that made room for the mine.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Who_takes_the_launcher_from_the_wheel_has_it_also_after_a_claymore(int gunBefore)
    {
        TrickYard.Enter();
        var pad = Gamepad.Connect("Pad");
        var gear = Player.Object.Get<PlayerEquipment>()!;
        gear.AddClaymores(1);
        gear.OwnerTakeRocketLauncher();
        // With 0 the launcher stays the raised gun, and with 1 another gun is raised and the
        // launcher is not.
        Player.EquipLoadout(gunBefore);
        Loop.StepFor(1.5f);
        InputDevices.Tap("key/h");
        Loop.StepFor(0.3f);
        // RocketIsRaised stays true while a mine is in his hands, so it does not prove by itself
        // that he holds the launcher. That is why the end also checks that the claymore is gone
        // from his hands.
        Assert.Equal((true, gunBefore == 0), (gear.IsHoldingClaymore, gear.RocketIsRaised));
        pad.Feed("leftShoulder", 1f);
        pad.Feed("rightStick", Towards(GadgetSlot.Rocket));
        Loop.StepFor(0.2f);
        pad.Feed("leftShoulder", 0f);
        Loop.StepFor(0.3f);
        // The claymore goes back to the pouch and is not used up.
        Assert.Equal((false, 1, true), (gear.IsHoldingClaymore, gear.Claymores, gear.RocketIsRaised));
    }

    [Theory]
    [InlineData(GadgetSlot.Claymore)]
    [InlineData(GadgetSlot.Rocket)]
    public void What_is_taken_from_the_wheel_comes_into_hands_that_carry_a_sentry(GadgetSlot taken)
    {
        TrickYard.Enter();
        var pad = Gamepad.Connect("Pad");
        var gear = Player.Object.Get<PlayerEquipment>()!;
        gear.AddClaymores(1);
        gear.AddSentries(1);
        gear.OwnerTakeRocketLauncher();
        // Raises another gun, so that the launcher counts as raised at the end only if the wheel
        // brought it out.
        Player.EquipLoadout(1);
        Loop.StepFor(1.5f);
        InputDevices.Tap("key/3");
        Loop.StepFor(0.3f);
        Assert.Equal((true, false), (gear.IsCarryingSentry, gear.RocketIsRaised));
        pad.Feed("leftShoulder", 1f);
        pad.Feed("rightStick", Towards(taken));
        Loop.StepFor(0.2f);
        pad.Feed("leftShoulder", 0f);
        Loop.StepFor(0.3f);
        // The sentry is put away unplaced, so he still has one.
        Assert.Equal((false, 1), (gear.IsCarryingSentry, gear.Sentries));
        Assert.Equal((taken == GadgetSlot.Claymore, taken == GadgetSlot.Rocket), (gear.IsHoldingClaymore, gear.RocketIsRaised));
    }

    /// <summary>With nothing chosen in place of grenades, they come back to their button as soon as there are some.</summary>
    [Theory]
    [InlineData(false, "[RB]")]
    [InlineData(true,  "[LB+RIGHT STICK]")]
    public void New_grenades_are_said_to_be_where_they_are(bool chosen, string control)
    {
        TrickYard.Enter();
        var pad = Gamepad.Connect("Pad");
        var gear = Player.Object.Get<PlayerEquipment>()!;
        // No frags and one flashbang make Flash ready in both cases. What differs is whether he
        // chose it, and that cannot be seen from Ready.
        gear.SetStartKit(0, 1, 0);
        pad.Feed("leftShoulder", 1f);
        if (chosen) pad.Feed("rightStick", Towards(GadgetSlot.Flash));
        Loop.StepFor(0.2f);
        pad.Feed("leftShoulder", 0f);
        Loop.StepFor(0.1f);
        Assert.Equal(GadgetSlot.Flash, Player.input!.Gadgets.Ready);
        // The shelf is asked before he has any frags, so its text has to foretell which control
        // will throw them. The lines after it hand him one and check that the foretold place was
        // right.
        Assert.EndsWith($"Throw with {control}.", new SceneObject("Shelf").Add<EquipmentStation>(static shelf => shelf.kind = EquipmentKind.Frags).MenuDescription);
        gear.AddFrags(1);
        Loop.StepFor(0.1f);
        Assert.Equal(chosen ? GadgetSlot.Flash : GadgetSlot.Frag, Player.input.Gadgets.Ready);
    }

    /// <summary>With a charge on it, the grenade button would throw that.</summary>
    [Theory]
    [InlineData(GadgetSlot.Flash, "RB")]
    [InlineData(GadgetSlot.C4,    "LB+RIGHT STICK")]
    public void A_hint_at_grenades_names_what_throws_one(GadgetSlot taken, string control)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var pad = Gamepad.Connect("Pad");
        Player.Object.Get<PlayerEquipment>()!.AddC4(1);
        // The wait below can last 40 s in the middle of a wave, and he has to live through it.
        Player.health!.Invulnerable.Hold(Player);
        pad.Feed("leftShoulder", 1f);
        pad.Feed("rightStick", Towards(taken));
        Loop.StepFor(0.2f);
        pad.Feed("leftShoulder", 0f);
        Loop.StepFor(0.1f);
        // A stick left tilted would go on turning him during the wait.
        pad.Feed("rightStick", Vector2.Zero);
        Assert.Equal(taken, Player.input!.Gadgets.Ready);
        WaveDirector.I!.StartWave(2);
        // Until runs the game on until the coach shows the word and gives false if the time is up
        // first.
        Assert.True(TrickYard.Until(static () => TutorialCoach.I!.Word == "GRENADE", 40f));
        Assert.Equal(control, Scenes.FindObject("TutorialCoach")!.Transform.Find("Chip/Key/Key")!.Object.Get<UiText>()!.Text);
    }

    /// <summary>It would lie over the words that say how he gets free.</summary>
    [Fact]
    public void A_dog_closes_the_wheel_of_whom_it_holds()
    {
        TrickYard.Enter();
        var pad = Gamepad.Connect("Pad");
        pad.Feed("leftShoulder", 1f);
        pad.Feed("rightStick", Towards(GadgetSlot.Flash));
        Loop.StepFor(0.2f);
        Assert.True(Player.input!.Gadgets.Open);
        // The shift and the stick stay as they are from here on, so it is the pin that closes the
        // wheel, and it has to stay closed although the shift is still held.
        Player.BeginPin(TrickYard.Meet(EnemyRole.Hound, 2f), HoundAttack.PinWindow);
        Loop.StepFor(0.2f);
        Assert.Equal((true, false), (Player.DogPinned, Player.input.Gadgets.Open));
    }

    [Fact]
    public void Whoever_goes_down_has_no_wheel()
    {
        TrickYard.Enter();
        var pad = Gamepad.Connect("Pad");
        pad.Feed("leftShoulder", 1f);
        pad.Feed("rightStick", Towards(GadgetSlot.Flash));
        Loop.StepFor(0.2f);
        Assert.True(Player.input!.Gadgets.Open);
        // Damage does not count while invulnerability is held in his name, so that hold has to go
        // first. The armor goes too, so that the hit reaches his health.
        Player.health!.Invulnerable.Release(Player);
        Player.health.LoseArmor();
        Player.health.ApplyDamage(new DamageInfo { amount = 1_000f, attackerTeam = Team.Enemies });
        Loop.StepFor(0.2f);
        Assert.Equal((true, false), (Player.health.IsDowned, Player.input.Gadgets.Open));
    }

    /// <summary>It would lie over whoever is shown.</summary>
    [Fact]
    public void A_film_closes_the_wheel_until_it_is_over()
    {
        TrickYard.Enter();
        CinematicDirector.Boot();
        var pad = Gamepad.Connect("Pad");
        pad.Feed("leftShoulder", 1f);
        pad.Feed("rightStick", Towards(GadgetSlot.Flash));
        Loop.StepFor(0.2f);
        Assert.True(Player.input!.Gadgets.Open);
        CinematicDirector.I!.CutBegin(Player);
        Loop.StepFor(0.2f);
        Assert.False(Player.input.Gadgets.Open);
        // Nobody has touched the shift since the film began. The wheel therefore has to come back
        // by itself, without a second press.
        CinematicDirector.I.CutEnd(fadeHud: false);
        Loop.StepFor(0.2f);
        Assert.True(Player.input.Gadgets.Open);
    }

    /// <summary>Any button ends a film, also the one for grenades when there are none left.</summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true,  0)]
    public void The_grenade_button_says_that_nothing_is_left_unless_it_ends_a_film(bool film, int words)
    {
        TrickYard.Enter();
        CinematicDirector.Boot();
        var pad = Gamepad.Connect("Pad");
        var gear = Player.Object.Get<PlayerEquipment>()!;
        gear.SetStartKit(0, 1, 0);
        pad.Feed("leftShoulder", 1f);
        Loop.StepFor(0.1f);
        pad.Feed("leftShoulder", 0f);
        Loop.StepFor(0.1f);
        // Takes away the flashbang that was ready. Flash stays on the button with nothing left,
        // which is what the press below needs.
        gear.SetStartKit(0, 0, 0);
        if (film) CinematicDirector.I!.CutBegin(Player);
        Loop.StepFor(0.1f);
        Assert.Equal((GadgetSlot.Flash, film), (Player.input!.Gadgets.Ready, PlayerHud.LooksElsewhere));
        var told = new List<string>();
        // Listening starts after all the preparation, so what is counted comes from the press of
        // the button.
        Player.Toast.Listen(Player, told.Add);
        pad.Feed("rightShoulder", 1f);
        Loop.StepFor(0.1f);
        Assert.Equal(words, told.Count);
    }

    [Fact]
    public void The_shift_that_ends_a_film_gives_no_order()
    {
        TrickYard.Enter();
        CinematicDirector.Boot();
        var pad = Gamepad.Connect("Pad");
        Loop.StepFor(0.1f);
        CinematicDirector.I!.CutBegin(Player);
        // Pressed during the film and let go after it, the shift is down for 0.2 s in all. That
        // would be short enough for an order if it had not begun in the film.
        pad.Feed("leftShoulder", 1f);
        Loop.StepFor(0.1f);
        CinematicDirector.I.CutEnd(fadeHud: false);
        Loop.StepFor(0.1f);
        pad.Feed("leftShoulder", 0f);
        Loop.Step(1f / 60f);
        Assert.Equal(CompanionCommand.None, (CompanionCommand)Player.input!.Frame.commandPressed);
    }

    /// <summary>It has left the pouch by then, and there is other gear that could take its place on the button.</summary>
    [Theory]
    [InlineData(GadgetSlot.Frag)]
    [InlineData(GadgetSlot.Flash)]
    [InlineData(GadgetSlot.Support)]
    public void The_last_of_a_kind_is_held_and_aimed_for_as_long_as_its_button(GadgetSlot last)
    {
        TrickYard.Enter();
        var pad = Gamepad.Connect("Pad");
        var gear = Player.Object.Get<PlayerEquipment>()!;
        gear.SetStartKit(1, 1, 1);
        gear.TryGiveSupport(SupportKind.AirStrike);
        // Frag is ready from the start, and the others have to be taken from the wheel first.
        if (last != GadgetSlot.Frag)
        {
            pad.Feed("leftShoulder", 1f);
            pad.Feed("rightStick", Towards(last));
            Loop.StepFor(0.2f);
            pad.Feed("leftShoulder", 0f);
            Loop.StepFor(0.05f);
            pad.Feed("rightStick", Vector2.Zero);
        }

        // The button stays down from here to the end of the checks on aiming. Neither the tap on
        // the mouse nor the shift may throw, put away or replace what is in his hand.
        pad.Feed("rightShoulder", 1f);
        Loop.StepFor(0.8f);
        // Something falls on the mouse.
        InputDevices.Tap("mouse/middleButton");
        Loop.StepFor(0.1f);
        // To lean around a corner with it.
        pad.Feed("leftShoulder", 1f);
        Loop.StepFor(0.2f);
        Assert.Equal((true, last, 0), (gear.ThrowPreviewActive, Player.input!.Gadgets.Ready, gear.Throws));
        pad.Feed("leftShoulder", 0f);
        pad.Feed("rightShoulder", 0f);
        Loop.StepFor(1f);
        // Once it is thrown the button moves on to what is left: Flash after the last frag, and
        // Frag after anything else.
        Assert.Equal((1, GadgetSlot.Frag == last ? GadgetSlot.Flash : GadgetSlot.Frag), (gear.Throws, Player.input.Gadgets.Ready));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Each_event_is_felt_as_strongly_as_it_should_and_stronger_ones_win()
    {
        // The last argument of each call is the time, which rises throughout. A call gives a pulse
        // if it may be felt now, and null if something stronger still runs or nothing is to be
        // felt.
        var brain = new HapticsBrain();
        Assert.Equal([170, 0, 210], brain.Landed(1, false, 1f).Pulse!.Steps.Select(static step => step.Amp));
        // A shot 0.01 s after the landing is lost beneath it, while the boss at 1.02 breaks
        // through, and damage at 1.1 is too weak against the boss.
        Assert.Null(brain.Shot(HapticGun.Rifle, 1.01f).Pulse);
        Assert.NotNull(brain.Boss(1.02f).Pulse);
        Assert.Null(brain.Damage(0.1f, false, 1.1f).Pulse);
        Assert.Equal(HapticKind.Death, brain.Death(1.2f).Pulse!.Kind);
        // Nearly 8 s after the death no earlier pulse can be in the way. It is the death itself
        // that keeps things silent until Revived is called.
        Assert.Null(brain.WaveStart(9f).Pulse);
        brain.Revived();
        brain.Strength = HapticStrength.Light;
        // Light halves each step: 170 becomes 85 and 210 becomes 105.
        Assert.Equal([85, 0, 105], brain.Landed(1, false, 20f).Pulse!.Steps.Select(static step => step.Amp));
        // The heart goes on until one is clearly better.
        Assert.NotNull(brain.Tick(true, false, 0.2f, 1f, 30f).Pulse);
        // The heartbeat starts at 0.2, still goes on at 0.27 and ends at 0.31. The gap keeps it
        // from flickering on and off when health hovers about one value.
        brain.Tick(true, false, 0.27f, 1f, 30.1f);
        Assert.True(brain.HeartbeatOn);
        brain.Tick(true, false, 0.31f, 1f, 31f);
        Assert.False(brain.HeartbeatOn);
        brain.Strength = HapticStrength.Off;
        Assert.Equal(default, brain.Landed(1, true, 40f));
    }

    [Fact]
    public void Motors_run_for_what_happens_and_stop_when_the_game_does()
    {
        Haptics.Boot();
        TrickYard.Enter();
        var pad = Gamepad.Connect("Pad");
        pad.Feed("south", 1f);
        Loop.StepFor(0.5f);
        Player.health!.Invulnerable.Release(Player);
        Player.health.ApplyDamage(new DamageInfo { amount = 40f });
        // Looks 0.03 s after the hit, while its pulse is still running.
        Loop.StepFor(0.03f);
        Assert.NotEqual(Vector2.Zero, ((HeadlessPlatform)Device.Platform).Motors);
        GameSession.I!.SetPaused(true);
        Loop.StepFor(0.05f);
        // The pause has to stop the motors too, or the pad would go on shaking over a halted game.
        Assert.Equal(Vector2.Zero, ((HeadlessPlatform)Device.Platform).Motors);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_throw_is_felt_when_it_leaves_the_hand()
    {
        Haptics.Boot();
        TrickYard.Enter();
        var pad = Gamepad.Connect("Pad");
        // A function and not a value, because Until has to read the motors afresh as it waits.
        var felt = () => ((HeadlessPlatform)Device.Platform).Motors != Vector2.Zero;
        pad.Feed("rightShoulder", 1f);
        // A whole second of holding the grenade must pass without a pulse, so that the one after
        // the release can come from the throw alone.
        Assert.False(TrickYard.Until(felt, 1f));
        pad.Feed("rightShoulder", 0f);
        Assert.True(TrickYard.Until(felt, 0.5f));
        Assert.Equal(1, Player.Object.Get<PlayerEquipment>()!.Throws);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("rifle", 68)]
    [InlineData("launcher", 190)]
    [InlineData("shotgun below", 150)]
    [InlineData("rocket", 190)]
    public void What_goes_off_is_felt_and_not_the_gun_that_it_hangs_from(string fired, int strength)
    {
        Haptics.Boot();
        TrickYard.Enter();
        var pad = Gamepad.Connect("Pad");
        pad.Feed("south", 1f);
        pad.Feed("south", 0f);
        Player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        if (fired is "launcher" or "shotgun below") Player.MountAttachment(Player.Current!, fired == "launcher" ? Attachment.Launcher : Attachment.Shotgun, 0);
        // The launcher is in his hands once he takes it, so unlike the two mounted weapons it
        // needs no switching.
        if (fired == "rocket") Player.Object.Get<PlayerEquipment>()!.OwnerTakeRocketLauncher();
        Loop.StepFor(2f);
        if (fired is "launcher" or "shotgun below")
        {
            // Holding this button for half a second switches from the gun to what is mounted below
            // it, and a further second lets the change finish.
            pad.Feed("north", 1f);
            Loop.StepFor(0.5f);
            pad.Feed("north", 0f);
            Loop.StepFor(1f);
        }

        pad.Feed("rightTrigger", 1f);
        // One frame after the trigger the pulse has its first strength. A strength of 68 is read
        // as 68 / 255, about 0.267, and 190 as about 0.745, compared to three decimals. The
        // rifle's 68 in another case would mean that the gun was felt in place of what hangs from
        // it.
        Loop.Step(1f / 60f);
        Assert.Equal(strength / 255f, ((HeadlessPlatform)Device.Platform).Motors.Y, 3);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_gunship_that_comes_is_felt()
    {
        Haptics.Boot();
        TrickYard.Enter();
        Gamepad.Connect("Pad").Feed("south", 1f);
        Loop.StepFor(0.5f);
        var motors = () => ((HeadlessPlatform)Device.Platform).Motors;
        // The motors have to be still before the gunship comes, or their running afterwards would
        // prove nothing.
        Assert.Equal(Vector2.Zero, motors());
        TrickYard.Meet(EnemyRole.Kite, 30f);
        Loop.StepFor(0.03f);
        Assert.NotEqual(Vector2.Zero, motors());
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(GadgetSlot.Sentry, SupportKind.GrenadeSentry)]
    [InlineData(GadgetSlot.Rocket, SupportKind.RocketLauncher)]
    [InlineData(GadgetSlot.Support, SupportKind.AirStrike)]
    public void Who_lacks_something_is_sent_to_the_shelf_that_sells_it(GadgetSlot slot, SupportKind wanted)
    {
        PortStreet.Enter();
        // The shelf is found by what it offers and its title is taken from it, so the expected
        // words follow the map if a shelf is renamed there.
        var shelf = Interactable.All.OfType<Armory>().First(shelf => shelf.Offers.OfType<SupportStation>().Any(offer => offer.kind == wanted));
        Assert.EndsWith($"at the {shelf.Title.ToLowerInvariant()}", GadgetWheelRules.DenyText(slot, default, 1));
    }

    /// <summary>
    /// It is closed in the first waves. Later his partner has set up all that a squad may have, his own strike was just now, and a shield is where the launcher
    /// would be. He reads what he would read there.
    /// </summary>
    [Fact]
    public void Nobody_is_sent_to_a_shelf_that_would_refuse_him()
    {
        // Care packages, which come at any time, are sold from the next rank on.
        Profile.AddXP(Profile.XpForRank(33));
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        // Waves must not go on by themselves, since the refusals depend on which wave it is.
        WaveDirector.I!.Enabled = false;
        var (gear, other) = (Player.Object.Get<PlayerEquipment>()!, GameSession.I!.players[1].Object.Get<PlayerEquipment>()!);
        var told = new List<string>();
        Player.Toast.Listen(Player, told.Add);
        // With nothing in his pouch each key is answered by a refusal.
        gear.SetStartKit(0, 0, 0);
        Partner.Play(2f);
        // Gives each shelf the opening wave that the map has set for its kind, so that the first
        // refusals name waves 2 and 3.
        foreach (var shelf in Interactable.All.OfType<Armory>()) shelf.opensAfterWave = MapCatalog.Current!.stations.For(shelf.kind);
        foreach (var (slot, key) in ((GadgetSlot, string)[])[(GadgetSlot.Frag, "key/g"), (GadgetSlot.Flash, "key/q"), (GadgetSlot.C4, "key/j"), (GadgetSlot.Claymore, "key/h"), (GadgetSlot.Sentry, "key/3")])
            Asks(slot, key, static () => "EQUIPMENT ARMORY - opens after wave 2");
        Asks(GadgetSlot.Support, "key/4", static () => "SUPPORT ARMORY - opens after wave 3");

        // After wave 4 both kinds of shelf are open, so from here on it is other reasons that
        // stand in the way.
        WaveDirector.I.BeginIntermission(4, 60f);
        other.ServerStock(EquipmentUse.Claymore, TeamGearRules.TeamClaymores);
        // Sets up the partner's gear until the squad has its full number of both. The sentries
        // share the loop of the claymores, so they reach their limit only as long as TeamSentries
        // is not greater than TeamClaymores.
        for (var i = 0; i < TeamGearRules.TeamClaymores; i++)
        {
            SetUp("ServerPlace", other.Transform.Position, Vector3.UnitZ);
            other.ServerStock(SupportKind.Sentry);
            if (i < TeamGearRules.TeamSentries) SetUp("ServerPlaceSentry", other.Transform.Position, 0f, false);
            Partner.Play(0.7f);
        }

        // Uses up a strike of his own, so that the shelf has a reason to refuse him another.
        Assert.True(gear.TryGiveSupport(SupportKind.AirStrike));
        InputDevices.Tap("key/4");
        Partner.Play(2f);
        // From here the expected answer is what the shelf itself would show him, asked at the
        // moment of the check and not written down here.
        Asks(GadgetSlot.Sentry, "key/3", () => Support(SupportKind.Sentry).Prompt(Player));
        Asks(GadgetSlot.Claymore, "key/h", () => Interactable.All.OfType<EquipmentStation>().Single(static offer => offer.kind == EquipmentKind.Claymores).Prompt(Player));
        Asks(GadgetSlot.Support, "key/4", () => Support(SupportKind.AirStrike).Prompt(Player));
        gear.OwnerTakeShield();
        // No key is given for the launcher, so just the direct refusal is checked.
        Asks(GadgetSlot.Rocket, null, () => Support(SupportKind.RocketLauncher).Prompt(Player));

        static SupportStation Support(SupportKind kind) => Interactable.All.OfType<SupportStation>().Single(offer => offer.kind == kind);

        // The methods are private and found by name, so renaming one or changing its parameters
        // breaks this when the test runs and not when it is built.
        void SetUp(string how, params object[] what) => typeof(PlayerEquipment).GetMethod(how, BindingFlags.Instance | BindingFlags.NonPublic)!.Invoke(other, what);

        // Checks one refusal on two paths: asked for directly through GadgetInput.Deny, and
        // through the key if there is one. Both have to say the same words, once each.
        void Asks(GadgetSlot slot, string? key, Func<string> answer)
        {
            told.Clear();
            GadgetInput.Deny(Player, slot, default);
            Assert.Equal([answer()], told);
            if (key is null) return;
            InputDevices.Tap(key);
            // Seconds go by.
            for (var left = 10; left > 0 && told.Count < 2; left--) Partner.Step(1f / 60f);
            // A missing message gives null here and fails the comparison, and the slot is included
            // so that the failure names the gear.
            Assert.Equal((slot, answer()), (slot, told.ElementAtOrDefault(1)));
        }
    }
}
