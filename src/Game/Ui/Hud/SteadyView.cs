namespace Quellor;

/// <summary>Places of the world as they would be seen by eyes that nothing shakes: at the rim of the picture, marks would tremble with every shot.</summary>
internal static class SteadyView
{
    /// <summary>Metres to the right of the player's eyes, above and ahead of them.</summary>
    public static Vector3 See(CameraRig rig, PlayerMotor motor, Vector3 place) => Vector3.Transform(place, Project.View(rig.AimOrigin, Look.Euler(motor.Pitch, motor.Yaw)));

    /// <returns>Pixels; mirrored for what lies behind.</returns>
    public static Vector2 ToScreen(Camera eye, Vector3 seen)
    {
        var clip = Vector4.Transform(new Vector4(seen, 1f), eye.Projection);
        var w = Math.Abs(clip.W) < 1e-6f ? 1e-6f : clip.W;
        return new Vector2((clip.X / w * 0.5f + 0.5f) * Screen.Width, (clip.Y / w * 0.5f + 0.5f) * Screen.Height);
    }
}
