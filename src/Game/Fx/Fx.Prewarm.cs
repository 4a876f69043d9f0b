namespace Quellor;

// Everything is made and tried out while a map loads, so that the first shot costs no more than the next one.
public sealed partial class Fx
{
    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void HookMaps() => MapCatalog.WhenLoaded(static _ => Prewarm());

    private static void Prewarm()
    {
        I.Rehearse();
        GroundRing.Prewarm();
        _ = BlastConcussion.I;
    }

    /// <summary>Far below the map, and gone before anybody could see it: code too is made ready when it first runs.</summary>
    private void Rehearse()
    {
        var (at, up) = (new Vector3(0f, -900f, 0f), Vector3.UnitY);
        foreach (var surface in Enum.GetValues<SurfaceType>()) Strike(at, up, -up, surface, 1f, 2f, 1f);
        Hole(at, up, SurfaceType.Concrete);
        Tracer(at, at + up * 5f, Color.White);
        WorldMuzzleFlash(at, up, null, suppressed: false);
        var site = new BlastSite(at, at, up, SurfaceType.Concrete, Grounded: true, RoomAround(at), 1f);
        Blast(site, LookFor(BlastKind.Barrel), BlastKind.Barrel);
        ThrowUp(site, LookFor(BlastKind.Mortar), mortar: true);
        StepTracers(0.01f);
        var systems = new List<Particles>();
        Object.GetInChildren(systems);
        foreach (var system in systems)
        {
            system.Advance(0.01f);
            system.Clear();
        }

        foreach (var streak in _tracers) streak.Live = streak.Line.Enabled = false;
        foreach (var flare in (ReadOnlySpan<Flare>)[.. _flashes, .. _blasts]) flare.Light.Enabled = false;
        _pendingPops.Clear();
        _waitingDirt.Clear();
        _thrownUp = 0;
        _bursts.Clear();
    }
}
