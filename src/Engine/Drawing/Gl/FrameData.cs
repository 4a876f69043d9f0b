using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>The numbers that all shaders of a camera share. <c>frame.glsl</c> lists the same in the same order, and says what they are.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct FrameData
{
    public Matrix4x4 View, Projection, ViewProjection, SunNear, SunFar, SkyMap;
    public Vector4 Eye, SunWay, SunLight, SkyLight, SideLight, GroundLight, FogColor, FogRange, SkyTop, SkyHorizon, SkyGround, Grid, Screen, Lens, Flags, Lamps, Front, Flash, FillWay, FillLight, DayStart, DaySize;
}
