using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>The numbers that all shaders of a camera share, laid out as the shaders expect them.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct FrameData
{
    public Matrix4x4 View, Projection, ViewProjection, SunMatrix;
    public Vector4 Eye, SunWay, SunLight, SkyLight, SideLight, GroundLight, FogColor, FogRange, SkyTop, SkyHorizon, SkyGround, Grid, Screen, Flags;
}
