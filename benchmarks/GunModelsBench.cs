using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>What the gun models add to the loading of the first map, and what one costs to draw.</summary>
public sealed class GunModelsBench : Bench
{
    public override string Name => "gunmodels";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        var start = Stopwatch.GetTimestamp();
        GunShapes.Prepare();
        report.Row("all models", Stopwatch.GetElapsedTime(start).TotalMilliseconds / Measure.CalibrationMicroseconds * 1000, "x calibration");
        var most = 0;
        foreach (var gun in GameAssets.I!.weapons)
        {
            var meshes = new List<MeshRenderer>();
            ArtRegistry.I!.Weapon(gun)!.Spawn().GetInChildren(meshes);
            most = Math.Max(most, meshes.Sum(mesh => mesh.Mesh!.Positions.Length));
        }

        report.AtMost("the largest", most, "vertices", 8_000);
    }
}
