namespace Quellor.Content;

/// <summary>
/// Plain bodies and gear, made of blocks, for those whose model is missing. They play their part in full: hit places, muzzles, seats, doors
/// and pods are where the game looks for them. <c>./shots stand-ins</c> shows them.
/// </summary>
internal static class StandInModels
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Templates.StandIn(HoundModels.Hound, static _ => BlockHound.Build);
        foreach (var people in (ReadOnlySpan<string>)["Body_", "Enemy_"]) Templates.StandIn(people, static _ => BlockPerson.Build);
        foreach (var drone in (ReadOnlySpan<string>)[AircraftArt.Hornet, AircraftArt.Bomber])
            Templates.StandIn(drone, static name => AircraftModel.Builder(name, () => BlockDrone.Draw(name == AircraftArt.Bomber)));
        foreach (var helicopter in AircraftArt.Helicopters)
            Templates.StandIn(helicopter, static name => AircraftModel.Builder(name, () => BlockHelicopter.Draw(name)));
        foreach (var thing in BlockGear.Names) Templates.StandIn(thing, static name => AircraftModel.Builder(name, () => BlockGear.Draw(name)), whole: true);
    }
}
