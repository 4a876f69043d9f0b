using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>What is told to the GPU of each rigid thing drawn: seven rows of four numbers.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct Instance
{
    public const int Rows = 7;

    /// <summary>The pose, one world axis a row.</summary>
    public Vector4 Row0, Row1, Row2;

    /// <summary>Linear colour and opacity.</summary>
    public Vector4 Tint;

    /// <summary>Linear glow and smoothness.</summary>
    public Vector4 Shine;

    public Vector4 Tiling;

    /// <summary>Metal, first row of the bones, the effect's own number.</summary>
    public Vector4 Extra;

    public void SetPose(in Matrix4x4 world)
    {
        Row0 = new Vector4(world.M11, world.M21, world.M31, world.M41);
        Row1 = new Vector4(world.M12, world.M22, world.M32, world.M42);
        Row2 = new Vector4(world.M13, world.M23, world.M33, world.M43);
    }
}

/// <summary>One particle as the GPU gets it. Where it faces is settled already.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct ParticleInstance
{
    public const int Rows = 4;

    /// <summary>Centre, and tile of the sheet.</summary>
    public Vector4 Place;

    /// <summary>From the left edge to the right one; w: tiles a side of the sheet.</summary>
    public Vector4 Across;

    /// <summary>From the bottom edge to the top one.</summary>
    public Vector4 Along;

    /// <summary>Linear colour and opacity.</summary>
    public Vector4 Tint;
}

/// <summary>A corner of a line or trail, in world space.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct RibbonVertex
{
    public Vector3 Position;
    public Vector2 Coordinate;

    /// <summary>Linear colour and opacity.</summary>
    public Vector4 Tint;
}
