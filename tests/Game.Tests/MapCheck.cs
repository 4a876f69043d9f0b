namespace Quellor.Game.Tests;

/// <summary>Goes over a loaded map and names every point of its plan that the match couldn't use.</summary>
internal sealed class MapCheck(Vector3 holdout)
{
    private readonly NavigationPath _path = new();
    private readonly List<MeshRenderer> _renderers = Scenes.FindAll<MeshRenderer>();

    public List<string> Faults { get; } = [];

    /// <summary>Walkable at its height, and reachable from the place to hold.</summary>
    public void Ground(string name, Vector3 at, float radius = 0.6f)
    {
        if (!Navigation.Sample(at, radius, out var ground)) Faults.Add($"{name}: no ground within {radius} m of {at}");
        else if (MathF.Abs(ground.Y - at.Y) > 0.2f) Faults.Add($"{name}: the ground lies at {ground.Y}, not at {at.Y}");
        else if (!Navigation.FindPath(holdout, ground, _path) || _path.Status != PathStatus.Complete) Faults.Add($"{name}: no way leads there");
    }

    public void OpenSky(string name, Vector3 at)
    {
        if (Physics.Ray(at + Vector3.UnitY * 0.3f, Vector3.UnitY, 200f, Combatant.EnvMask, out var hit)) Faults.Add($"{name}: \"{hit.Collider!.Object.Name}\" hangs over it");
        // Flat things without a collider, such as sails and nets, count as roofs too.
        foreach (var renderer in _renderers)
        {
            var bounds = renderer.Bounds;
            if (bounds.Size is { Y: <= 0.8f, X: >= 2f, Z: >= 2f } size && size.X * size.Z <= 2_500f && bounds.Min.Y > at.Y + 1f && bounds.Contains(at with { Y = bounds.Min.Y }))
                Faults.Add($"{name}: \"{renderer.Object.Name}\" counts as a roof over it");
        }
    }

    /// <summary>Nothing within an upright box over the ground.</summary>
    public void Clear(string name, Vector3 at, float width, float from, float to)
    {
        var found = new Collider[1];
        var half = new Vector3(width * 0.5f, (to - from) * 0.5f, width * 0.5f);
        if (Physics.OverlapBox(at + Vector3.UnitY * (from + to) * 0.5f, half, Quaternion.Identity, Combatant.EnvMask, found) > 0) Faults.Add($"{name}: \"{found[0].Object.Name}\" stands in the way");
    }

    public void Lane(string name, Vector3 at, float yaw, float length)
    {
        if (Physics.Ray(at + Vector3.UnitY * 0.8f, Look.Yaw(yaw).Forward(), length, Combatant.EnvMask, out var hit)) Faults.Add($"{name}: \"{hit.Collider!.Object.Name}\" blocks the lane after {hit.Distance:0.0} m");
    }

    public void Hidden(string name, Vector3 from, Vector3 watcher)
    {
        if (Combatant.CanSee(watcher + Vector3.UnitY * 1.6f, from + Vector3.UnitY * 1.2f)) Faults.Add($"{name}: seen from {watcher}");
    }
}
