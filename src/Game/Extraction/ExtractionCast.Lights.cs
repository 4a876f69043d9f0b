/*
 * Sets the light on the squad, once per step of the cast's play. Before boarding only night gets a
 * lamp, which trails the runners; once aboard the lamp sits in the helicopter's space by day too,
 * and stronger at night. Both lights are made on first use and then only moved and retuned.
 */
namespace Quellor;

// At night a warm lamp follows the runners and then hangs in the cabin's door, and the moon stands where the camera needs it.
public sealed partial class ExtractionCast
{
    private static readonly Color Warm = new(1f, 0.93f, 0.82f), Cool = new(0.62f, 0.72f, 0.95f);

    private Light? _lamp, _moon;

    private void Shine(float time)
    {
        var night = CinematicDirector.IsNight;
        if (!_aboard)
        {
            if (!night || !Runners(out var middle, out var way, out _)) return;
            // The lamp hangs 2.4 m above the runners' middle and 2 m back along the first runner's
            // way, so it lights them from behind.
            Lamp(14f, 7f).Transform.Position = middle + Vector3.UnitY * 2.4f - way * 2f;
            return;
        }

        if (!_ship.Exists()) return;
        var (at, range, intensity) = !night ? (InDoor, 8f, 2.2f) : OutroTimeline.ShotAt(time) switch
        {
            OutroTimeline.Shot.Lift => (new Vector3(0f, 4f, 0f), 26f, 16f),
            OutroTimeline.Shot.Departure => (new Vector3(0f, 1.5f, -11f), 30f, 24f),
            _ => (InDoor, 18f, 9f),
        };
        Lamp(range, intensity).Transform.Position = _ship.TransformPoint(at);
        if (night) Moonlight(time);
    }

    private Vector3 InDoor => new(DoorSign * 3.2f, FloorY + 1.6f, DoorZ + 0.6f);

    private Light Lamp(float range, float intensity)
    {
        // The lamp has no parent, so its place must be set anew in each step and OnDestroyed has
        // to remove it; the moon goes with the cast.
        if (!_lamp.Exists()) _lamp = new SceneObject("CastLight").Add<Light>(static light => light.Color = Warm);
        (_lamp.Range, _lamp.Intensity) = (range, intensity);
        return _lamp;
    }

    private void Moonlight(float time)
    {
        if (!_moon.Exists()) _moon = new SceneObject("CastMoon", Transform).Add<Light>(static light => (light.Kind, light.Color, light.Intensity) = (LightKind.Sun, Cool, 0.4f));
        var fromView = OutroTimeline.ShotAt(time) is OutroTimeline.Shot.Lift or OutroTimeline.Shot.Departure && Camera.Main.Exists();
        // Shine has checked the ship before this runs. Without the camera's line the light falls
        // inward through the open door.
        var way = fromView ? _ship!.Position - Camera.Main!.Transform.Position - Vector3.UnitY * 4f : -Vector3.UnitY * 0.7f - _right * DoorSign + _ahead * 0.3f;
        _moon.Transform.Rotation = Look.Along(way);
    }
}
