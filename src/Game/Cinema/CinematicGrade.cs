/*
 * Shows the look it is given through one volume on the owner, which is made for the first visible
 * look, then reused and only switched off when the weight fades.
 */
namespace Quellor;

/// <summary>Lays one <see cref="GradeLook"/> over the picture.</summary>
internal sealed class CinematicGrade(SceneObject owner)
{
    private const float Priority = 150f, Least = 0.001f;

    private PostVolume? _volume;

    public void Apply(in GradeLook look)
    {
        if (look.weight <= Least)
        {
            if (_volume.Exists()) _volume.Enabled = false;
            return;
        }

        if (!_volume.Exists()) _volume = owner.Add<PostVolume>(volume => (volume.Priority, volume.Profile) = (Priority, new PostProfile { VignetteSmoothness = 0.5f }));
        (_volume.Enabled, _volume.Weight) = (true, Maths.Clamp01(look.weight));
        // Written in full on each call, so nothing of the previous look lingers; only the
        // smoothness stays as set at creation.
        var profile = _volume.Profile!;
        (profile.Saturation, profile.Contrast, profile.Exposure, profile.Filter) = (look.saturation, look.contrast, look.exposure, look.filter);
        (profile.Vignette, profile.Grain) = (look.vignette, look.grain);
    }
}
