/*
 * Builds, steers and removes the light, blur and embers around the fallen body. Begin calls Dress
 * after PlanAround, since the embers are placed by _body. Tick then calls UpdateDressing with the
 * final camera position, and End calls Undress. Blur and rim light start at zero and are raised
 * frame by frame.
 */
namespace Quellor;

// Light from behind, embers in the air, and a world that goes soft behind the body. Weak phones have some embers only.
public sealed partial class GameOverCinematic
{
    private const float FocusPriority = 160f;

    private SceneObject? _set;
    private Transform? _embers;
    private PostVolume? _soft;
    private Light? _rim;

    /// <summary>
    /// Worked out anew from _body, so the embers move along when Follow plans around another place.
    /// </summary>
    private Vector3 Embers => _body + Vector3.UnitY * 1.6f;

    private void Dress()
    {
        _set = new SceneObject("GameOverCinematic", owner.Transform);
        var weak = MenuStage.LowTier;
        _soft = weak ? null : _set.Add<PostVolume>(volume => (volume.Priority, volume.Weight, volume.Profile) = (FocusPriority, 0f, new PostProfile()));
        _rim = weak ? null : new SceneObject("Rim", _set.Transform).Add<Light>(light => (light.Kind, light.SpotAngle, light.Range, light.Color, light.Intensity) = (LightKind.Spot, 70f, 10f, new Color(1f, 0.62f, 0.34f), 0f));
        var embers = new SceneObject("DustEmbers", _set.Transform) { Layer = GameLayers.NoQuery };
        (_embers = embers.Transform).Position = Embers;
        embers.Add<Particles>(dust =>
        {
            (dust.Material, dust.Max, dust.Rate, dust.Shadows, dust.Unscaled, dust.PlayOnStart) = (FxMaterials.Spark, weak ? 30 : 90, weak ? 4f : 13f, ShadowMode.Off, true, true);
            (dust.Life, dust.Speed, dust.Size, dust.Gravity, dust.Noise, dust.NoiseScale) = ((5f, 9f), (0.03f, 0.18f), (0.02f, 0.05f), -0.012f, 0.22f, 0.25f);
            (dust.Color, dust.OtherColor) = (new Color(1f, 0.86f, 0.66f, 0.2f), new Color(1f, 0.5f, 0.16f, 0.6f));
            dust.From = Emitter.Box(new Vector3(10f, 3f, 10f));
            dust.ColorOverLife = new Gradient([(0f, Color.White)], [(0f, 0f), (0.2f, 1f), (0.7f, 0.8f), (1f, 0f)]);
        });
    }

    private void UpdateDressing(Vector3 camera)
    {
        // He may have been thrown away, or the film be about somebody else by now.
        if (_embers.Exists()) _embers.Position = Embers;
        // On the low tier both stay null, so the work ends here after the embers.
        if (!_soft.Exists() || !_rim.Exists()) return;
        var frame = Settled();
        var distance = Vector3.Distance(camera, _focus);
        // Late is asked first: Begin also sets _skipAt then, which would fade the blur in over
        // SkipBlend.
        _soft.Weight = _s.Late ? 1f : _skipAt >= 0f ? Since(_skipAt, SkipBlend) : Maths.Rise(2.1f, CraneEnd, _time);
        // Near and Far count from the body, so the camera's distance is added: 8 m away with 1.4
        // and 9 gives 9.4 to 17. The end stays at least 0.5 m behind the start.
        var profile = _soft.Profile!;
        (profile.FocusStart, profile.FocusEnd, profile.FocusRadius) = (distance + frame.Near, distance + Math.Max(frame.Far, frame.Near + 0.5f), frame.Blur);

        // Flattened, so a high camera doesn't push the light into the ground.
        var way = (_focus - camera).Flat().Direction(Vector3.UnitZ);
        var place = CinematicMoments.Clear(_focus, _focus + 3.2f * way + 1.2f * Vector3.Cross(Vector3.UnitY, way) + Vector3.UnitY * 1.6f);
        _rim.Transform.SetPose(place, Look.Along(_focus - place));
        _rim.Intensity = 5.5f * Maths.Rise(0.6f, 2.6f, _time);
    }

    private void Undress()
    {
        if (_set.Exists()) _set.Destroy();
        _set = null;
    }
}
