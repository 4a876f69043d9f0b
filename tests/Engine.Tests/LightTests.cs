/*
 * Checks lighting and atmosphere through static or shared state: the grid that sorts lamps into
 * cells of a camera's view, the blending of post-processing volumes, and the fog that several
 * holders may thicken. The lamp test compares the grid's lists with a plain search over its lamps,
 * at points drawn from a fixed seed. The other two set up a few objects, change or remove them one
 * at a time, and compare the blended numbers after each change.
 */
namespace Quellor.Engine.Tests;

public sealed class LightTests : EngineTest
{
    [Fact]
    public void Every_lamp_is_listed_wherever_it_reaches()
    {
        var dice = new Dice(8);
        var eye = new SceneObject("Eye");
        eye.Transform.SetPose(new Vector3(3f, 2f, -1f), Look.Euler(10f, 40f, 5f));
        var camera = eye.Add<Camera>();
        for (var i = 0; i < 80; i++)
        {
            var lamp = new SceneObject("Lamp").Add<Light>();
            lamp.Transform.Position = dice.InsideSphere() * 40f;
            lamp.Transform.Rotation = Look.Euler(dice.Range(-90f, 90f), dice.Range(0f, 360f));
            (lamp.Range, lamp.Kind, lamp.SpotAngle) = (dice.Range(0.3f, 12f), i % 2 == 0 ? LightKind.Spot : LightKind.Point, dice.Range(20f, 175f));
        }

        var grid = new LampGrid();
        grid.Fill(camera, camera.View, null);
        var (reached, lit) = (0, 0);
        for (var i = 0; i < 20_000; i++)
        {
            var point = camera.ViewportToWorld(new Vector3(dice.Value, dice.Value, dice.Range(0.1f, 50f)));
            var place = camera.WorldToViewport(point);
            // Slices get thicker with depth: the index grows with the logarithm of depth over
            // Near. The clamp puts what lies nearer than Near into slice 0 and what lies too far
            // into the last.
            var slice = Math.Clamp((int)(MathF.Log(Math.Max(place.Z, LampGrid.Near) / LampGrid.Near) * LampGrid.SliceScale), 0, LampGrid.Slices - 1);
            // Cells run by column, then row, then slice. Each takes two numbers, the start and the
            // length of its part of List, hence the doubling.
            var cell = ((slice * LampGrid.Rows + (int)(place.Y * LampGrid.Rows)) * LampGrid.Columns + (int)(place.X * LampGrid.Columns)) * 2;
            var listed = grid.List.Slice((int)grid.Cells[cell], (int)grid.Cells[cell + 1]);
            for (ushort lamp = 0; lamp < grid.Count; lamp++)
            {
                var data = grid.Data[lamp * 4];
                var cone = grid.Data[lamp * 4 + 2];
                // A lamp counts only if the point lies within its range and the cosine of the
                // angle to its axis isn't below the cone's limit.
                if (Vector3.Distance(data.AsVector3(), point) > data.W || Vector3.Dot((point - data.AsVector3()).Direction(), cone.AsVector3()) < cone.W) continue;
                reached++;
                Assert.True(listed.Contains(lamp));
                Assert.True(grid.Around(point, Vector3.Zero).Source != LampSource.None);
            }

            // This counts points, while reached counts pairs of a point and a lamp.
            lit += grid.Around(point, Vector3.Zero).Source != LampSource.None ? 1 : 0;
        }

        Assert.True(reached > 1_000);
        Assert.True(lit <= reached, "What no lamp reaches isn't taken for lit.");
        Assert.True(grid.List.Length < LampGrid.Columns * LampGrid.Rows * LampGrid.Slices * 4, "Most cells list few lamps.");
    }

    [Fact]
    public void Volumes_have_their_say_by_priority_and_weight()
    {
        var strong = Volume(10f, 0.5f, new PostProfile { Exposure = 2f, Saturation = -100f });
        Volume(0f, 1f, new PostProfile { Exposure = 1f, Grain = 0.4f });
        var settings = PostVolume.Blend();
        // The lower priority goes first at full weight and gives exposure 1, then the stronger
        // goes half way: 1 to 2 makes 1.5, and 0 to -100 makes -50. It sets no grain, so 0.4
        // stays.
        Assert.Equal((1.5f, -50f, 0.4f), (settings.Exposure, settings.Saturation, settings.Grain));
        strong.Priority = -1f;
        // Now the half-weighted volume goes first, and the full one overrides it.
        Assert.Equal(1f, PostVolume.Blend().Exposure);
        strong.Object.SetActive(false);
        Assert.Equal(0f, PostVolume.Blend().Saturation);

        static PostVolume Volume(float priority, float weight, PostProfile profile) =>
            new SceneObject("Volume").Add<PostVolume>(volume => (volume.Priority, volume.Weight, volume.Profile) = (priority, weight, profile));
    }

    [Fact]
    public void Haze_goes_back_to_what_the_map_asks_for_when_nobody_thickens_it()
    {
        (Fog.Mode, Fog.BaseDensity, Fog.BaseStart, Fog.BaseEnd) = (FogMode.Exponential, 0.01f, 20f, 200f);
        var gas = new SceneObject("Gas");
        Fog.Hold(this, 2f);
        Fog.Hold(gas, 3f, Color.Hex("#00ff00"), 1f);
        // Holds multiply: 0.01 * 2 * 3 = 0.06. Start and end are divided by the same 6.
        Assert.Equal(0.06f, Fog.Density, 1e-6f);
        Assert.Equal((20f / 6f, 200f / 6f), (Fog.Start, Fog.End));
        Assert.Equal(Color.Hex("#00ff00"), Fog.Color);
        // A destroyed holder loses its hold without releasing it, which leaves 0.01 * 2.
        gas.DestroyNow();
        Assert.Equal(0.02f, Fog.Density, 1e-6f);
        Fog.Release(this);
        Assert.Equal(0.01f, Fog.Density, 1e-6f);
    }
}
