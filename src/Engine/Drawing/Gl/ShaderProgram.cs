using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>A linked shader. Uniform places are looked up once, as each look-up by name allocates.</summary>
internal sealed unsafe class ShaderProgram : IDisposable
{
    public const uint FrameBlock = 0;

    /// <summary>Which texture unit each sampler reads.</summary>
    private static readonly (string Name, int Unit)[] Samplers =
    [
        ("surfaceTexture", Units.Surface), ("picture", Units.Surface), ("cloudMap", Units.Surface), ("detail", Units.Detail), ("glow", Units.Detail),
        ("shadowNear", Units.ShadowNear), ("shadowFar", Units.ShadowFar), ("skyHeights", Units.SkyHeights),
        ("lampData", Units.LampData), ("lampCells", Units.LampCells), ("lampList", Units.LampList), ("lampShadows", Units.LampShadows),
        ("bones", Units.Bones), ("depth", Units.Depth), ("behindPicture", Units.Behind), ("colors", Units.Colors), ("grainMap", Units.Grain), ("daylight", Units.Daylight),
    ];

    private readonly GL _gl;
    private readonly uint _program;
    private readonly Dictionary<string, Uniform> _uniforms = [];

    /// <summary>Numbers that change from draw to draw are told only when they do: drivers take each for a change, whatever it says.</summary>
    private struct Uniform(int place)
    {
        public readonly int Place = place;
        public Vector4 Value = new(float.NaN);
    }

    public ShaderProgram(GL gl, string name, string vertex, string fragment, SurfaceEffect? effect, params ReadOnlySpan<string> defines)
    {
        _gl = gl;
        var header = "#version 330 core\n";
        foreach (var define in defines) header += $"#define {define}\n";
        var vertexShader = Compile(name, ShaderType.VertexShader, header + ShaderSources.Load(vertex, effect));
        var fragmentShader = Compile(name, ShaderType.FragmentShader, header + ShaderSources.Load(fragment, effect));
        _program = gl.CreateProgram();
        gl.AttachShader(_program, vertexShader);
        gl.AttachShader(_program, fragmentShader);
        gl.LinkProgram(_program);
        gl.DeleteShader(vertexShader);
        gl.DeleteShader(fragmentShader);
        if (gl.GetProgram(_program, ProgramPropertyARB.LinkStatus) == 0)
            throw new PlatformNotSupportedException($"Shader \"{name}\" doesn't link: {gl.GetProgramInfoLog(_program)}");

        var block = gl.GetUniformBlockIndex(_program, "Frame");
        if (block != uint.MaxValue) gl.UniformBlockBinding(_program, block, FrameBlock);
        gl.UseProgram(_program);
        foreach (var (sampler, unit) in Samplers)
            if (gl.GetUniformLocation(_program, sampler) is >= 0 and var place) gl.Uniform1(place, unit);
    }

    public void Use() => _gl.UseProgram(_program);

    public void Set(string name, float value)
    {
        if (Changes(name, new Vector4(value, 0f, 0f, 0f), out var place)) _gl.Uniform1(place, value);
    }

    public void Set(string name, int value)
    {
        if (Changes(name, new Vector4(value, 0f, 0f, 0f), out var place)) _gl.Uniform1(place, value);
    }

    public void Set(string name, Vector2 value)
    {
        if (Changes(name, new Vector4(value, 0f, 0f), out var place)) _gl.Uniform2(place, value);
    }

    public void Set(string name, Vector4 value)
    {
        if (Changes(name, value, out var place)) _gl.Uniform4(place, value);
    }

    public void Set(string name, ReadOnlySpan<Vector4> values)
    {
        fixed (Vector4* first = values) _gl.Uniform4(Find(name).Place, (uint)values.Length, (float*)first);
    }

    public void Set(string name, in Matrix4x4 value)
    {
        fixed (Matrix4x4* pointer = &value) _gl.UniformMatrix4(Find(name).Place, 1, false, (float*)pointer);
    }

    public void Dispose() => _gl.DeleteProgram(_program);

    private bool Changes(string name, Vector4 value, out int place)
    {
        ref var uniform = ref Find(name);
        place = uniform.Place;
        if (place < 0 || uniform.Value == value) return false;
        uniform.Value = value;
        return true;
    }

    private ref Uniform Find(string name)
    {
        ref var uniform = ref CollectionsMarshal.GetValueRefOrAddDefault(_uniforms, name, out var known);
        if (!known) uniform = new Uniform(_gl.GetUniformLocation(_program, name));
        return ref uniform;
    }

    private uint Compile(string name, ShaderType type, string text)
    {
        var shader = _gl.CreateShader(type);
        _gl.ShaderSource(shader, text);
        _gl.CompileShader(shader);
        if (_gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0)
            throw new PlatformNotSupportedException($"Shader \"{name}\" ({type}) doesn't compile: {_gl.GetShaderInfoLog(shader)}");
        return shader;
    }
}

/// <summary>Texture units by what they hold.</summary>
internal static class Units
{
    public const int Surface = 0, Detail = 1, ShadowNear = 2, ShadowFar = 3, SkyHeights = 4, LampData = 5, LampCells = 6, LampList = 7, Bones = 8, Depth = 9, Behind = 10, Colors = 11, LampShadows = 12, Grain = 13, Daylight = 14;
}
