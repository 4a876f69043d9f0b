namespace Quellor;

/// <summary>How guns lie in hands. Metres; turns as quaternions of the part they hang on.</summary>
public static partial class AnimHookup
{
    /// <summary>As the bone of the right hand sees it.</summary>
    public static readonly Vector3 RifleInHandPos = new(0.0355f, 0.0383f, -0.0475f);

    public static readonly Quaternion RifleInHandRot = new(-0.5577f, 0.5719f, -0.4239f, 0.427f);
}
