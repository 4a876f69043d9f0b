using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>One particle as the GPU gets it: five rows of four numbers.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct ParticleInstance
{
    public const int Rows = 5;

    /// <summary>Position, and turn in radians.</summary>
    public Vector4 Place;

    /// <summary>Width, height, tile of the sheet, tiles a side.</summary>
    public Vector4 Size;

    /// <summary>Long axis for stretched ones, or the normal of flat ones; w: share of scene light.</summary>
    public Vector4 Axis;

    /// <summary>Linear colour and opacity.</summary>
    public Vector4 Tint;

    /// <summary>Additive share, soft distance, flat, extra glow.</summary>
    public Vector4 Kind;
}

/// <summary>A run of particles with one picture.</summary>
internal interface IParticleSource
{
    Texture Picture { get; }

    int Layer { get; }

    /// <summary>Distance sorting bias in metres; higher is drawn later.</summary>
    float Bias { get; }

    Vector3 Center { get; }

    /// <summary>Appends what a camera sees, far ones first.</summary>
    int Write(Span<ParticleInstance> instances, Vector3 eye);

    int Count { get; }
}

/// <summary>Everything made of particles, lines and marks that runs.</summary>
internal static class ParticleSources
{
    public static List<IParticleSource> All { get; } = [];

    [LoadHook(LoadPhase.StaticReset, 50)]
    internal static void ResetStatics() => All.Clear();
}
