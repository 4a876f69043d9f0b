/*
 * Plays a real session by touch and photographs the controls on several device profiles. Rank,
 * squad and the first profile are set before the scene loads; then come the break between waves, a
 * started wave, and a loop over devices, button tables and hands. Walk poses the player with a
 * thumb on the stick for each combination, and Tap presses single buttons for the last pictures.
 * Both send fingers through TouchScreen instead of calling the controls directly. The options are
 * global, so the end of Play sets the ones it needs again.
 */
namespace Quellor.Content;

/// <summary>Each arrangement of buttons on a small phone, one with a hole, a tablet and a laptop, for either hand; then the wheel, the orders and a missile.</summary>
public sealed class TouchButtons : Shot
{
    private static readonly Vector3 Yard = new(-1f, 0.1f, 9f);

    /// <summary>
    /// The first entry is also used by position, before the scene loads and again for the last
    /// pictures, so reordering the list changes those too.
    /// </summary>
    private static readonly (string Name, DeviceProfile Device)[] Devices =
    [
        ("hole", DeviceProfile.SimulatedPhone), ("small", DeviceProfile.SmallPhone), ("tablet", DeviceProfile.SimulatedTablet),
        ("laptop", DeviceProfile.Desktop with { Width = 1920, Height = 1080, Dpi = 141f, HasTouch = true }),
    ];

    public override string Name => "touch";

    public override int Width => 1920;

    public override int Height => 1080;

    private static PlayerCombat Player => PlayerCombat.Local!;

    private static TouchControls Glass => Player.Object.Get<TouchControls>()!;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Shield];
        Profile.AddXP(Profile.XpForRank(20));
        Device.Profile = Devices[0].Device;
        Scenes.LoadNow("Zirodidez");
        Run(1f);
        var gear = Player.Object.Get<PlayerEquipment>()!;
        gear.AddClaymores(2);
        var shelf = Interactable.All.OfType<Armory>().First(static shop => shop.kind == ArmoryKind.Weapons);
        // Stands the player beside the weapon shelf, turned to it. If no walkable place lies
        // within 2 m of the wanted point, the player simply stays put.
        if (Navigation.Sample(shelf.Transform.Position + Vector3.UnitZ * 1.6f, 2f, out var before)) Player.motor!.Teleport(before, Look.YawOf(shelf.Transform.Position - before));
        Run(4f);
        yield return "break";
        WaveDirector.I!.StartWave(1);
        Run(4f);
        WaveDirector.I.Enabled = false;
        Player.motor!.Teleport(Yard, 90f);
        Player.health!.Invulnerable.Hold(Player);
        foreach (var (name, device) in Devices)
        {
            Device.Profile = device;
            foreach (var layout in Enum.GetValues<TouchTable>())
                foreach (var leftHanded in (bool[])[false, true])
                {
                    // One table value is spread over two switches: Simple sets the first, Clean
                    // the second, and anything else clears both.
                    Options.TouchSimple.Set(layout == TouchTable.Simple);
                    Options.TouchClean.Set(layout == TouchTable.Clean);
                    Options.TouchLeftHanded.Set(leftHanded);
                    Walk();
                    yield return $"{name}-{layout.ToString().ToLowerInvariant()}-{(leftHanded ? "left" : "right")}";
                }
        }

        Device.Profile = Devices[0].Device;
        Options.TouchLeftHanded.Set(false);
        Options.TouchClean.Set(true);
        Run(0.2f);
        Tap(TouchKey.Gadget);
        yield return "wheel";
        // The same button is tapped a second time before the next panel is opened, so that wheel
        // and orders do not share a picture.
        Tap(TouchKey.Gadget);
        Tap(TouchKey.Cmd);
        yield return "orders";
        Tap(TouchKey.Cmd);
        gear.TryGiveSupport(SupportKind.GuidedMissile);
        InputDevices.Tap("key/4");
        Run(1.5f);
        yield return "missile";
    }

    private static void Walk()
    {
        TouchScreen.Lift(TouchScreen.Land(Vector2.One));
        Run(0.1f);
        // The thumb lands on the side of the stick: on a screen 1920 wide at about x 326 for the
        // right-handed layout and 1594 for the left-handed one.
        var side = Options.TouchLeftHanded ? 0.83f : 0.17f;
        var thumb = TouchScreen.Land(new Vector2(side * Screen.Width, 0.3f * Screen.Height));
        Run(0.05f);
        TouchScreen.Move(thumb, new Vector2(side * Screen.Width + 30f, 0.36f * Screen.Height));
        Run(0.3f);
        // The pushed stick has walked the player away, so they are put back to give each layout
        // the same background. The thumb is still down during the run that follows and is lifted
        // only afterwards.
        Player.motor!.Teleport(Yard, 90f);
        Run(0.05f);
        TouchScreen.Lift(thumb);
    }

    private static void Tap(TouchKey key)
    {
        // The button must be on the screen in the present layout; without a rectangle this fails.
        var finger = TouchScreen.Land(Glass.ButtonRectPx(key)!.Value.Center);
        Run(0.05f);
        TouchScreen.Lift(finger);
        Run(0.3f);
    }
}
