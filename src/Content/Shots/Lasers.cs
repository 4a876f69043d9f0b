/*
 * Sets three laser beams in a street and shows them in three views. Build makes the scene and,
 * through Aim, fills _beams with each beam and its two ends. Play changes the field of view or the
 * light and calls Shine before each name, so that the beams are shown anew for that view.
 */
namespace Quellor.Content;

/// <summary>Lasers of people who aim: at the viewer, past him, and at somebody else, by day and by night.</summary>
public sealed class Lasers : Shot
{
    private static readonly Color Red = new(1f, 0.1f, 0.05f);

    private readonly List<(LaserBeam Beam, Vector3 From, Vector3 To)> _beams = [];
    private Light _sun = null!;
    private Camera _eyes = null!;

    public override string Name => "lasers";

    public override void Build()
    {
        // Emptied first, so that a second Build doesn't keep beams of the scene before it.
        _beams.Clear();
        new GalleryStreet().Build();
        _sun = Light.Sun(2.6f, 45f, -40f);
        var eyes = new SceneObject("Eyes") { Tag = "Main" };
        eyes.Transform.Position = new Vector3(-1.2f, 1.65f, -7f);
        eyes.Transform.LookAt(new Vector3(0.6f, 1.6f, 8f));
        _eyes = eyes.Add<Camera>();
        var eye = eyes.Transform.Position;
        // Aimed 0.4 below the eye, so the beam comes at the viewer without ending in the camera
        // itself.
        Aim("Viewer", new Vector3(1.1f, 1.5f, 15f), eye - Vector3.UnitY * 0.4f);
        Aim("Past", new Vector3(-2.6f, 3.6f, 16f), new Vector3(2.8f, 0.2f, -2f));
        Aim("Wall", new Vector3(2.4f, 1.4f, 0f), new Vector3(-9f, 1.8f, 9f));
    }

    public override IEnumerable<string> Play()
    {
        Shine();
        yield return "day";
        _eyes.FieldOfView = 14f;
        Shine();
        yield return "aimed-at";
        _eyes.FieldOfView = 60f;
        (_sun.Intensity, _sun.Color) = (0.12f, Color.Kelvin(11_000f));
        Atmosphere.AmbientBrightness = 0.16f;
        Shine();
        yield return "night";
    }

    /// <summary>
    /// The person is a bare object that carries the beam and isn't moved; both ends are kept beside
    /// it and handed over in Shine.
    /// </summary>
    private void Aim(string name, Vector3 from, Vector3 to)
    {
        var person = new SceneObject(name).Transform;
        _beams.Add((new LaserBeam(person, "Laser", Red), from, to));
    }

    private void Shine()
    {
        // Time runs first and the beams are shown after it, so that their last state before the
        // picture is the one set here.
        Run(0.1f);
        foreach (var (beam, from, to) in _beams) beam.Show(from, to, 0.9f, 1f, dot: true);
    }
}
