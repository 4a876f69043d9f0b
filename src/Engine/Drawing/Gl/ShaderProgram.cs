using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>A linked shader. Uniform places are looked up once, as each look-up by name allocates.</summary>
internal sealed class ShaderProgram : IDisposable
{
    public const uint FrameBlock = 0;

    private readonly GL _gl;
    private readonly uint _program;
    private readonly Dictionary<string, int> _places = [];

    public ShaderProgram(GL gl, string name, string vertex, string fragment, params ReadOnlySpan<string> defines)
    {
        _gl = gl;
        var header = "#version 330 core\n" + string.Concat(defines.ToArray().Select(define => $"#define {define}\n"));
        var vertexShader = Compile(name, ShaderType.VertexShader, header + ShaderText.Common + vertex);
        var fragmentShader = Compile(name, ShaderType.FragmentShader, header + ShaderText.Common + fragment);
        _program = gl.CreateProgram();
        gl.AttachShader(_program, vertexShader);
        gl.AttachShader(_program, fragmentShader);
        gl.LinkProgram(_program);
        gl.DeleteShader(vertexShader);
        gl.DeleteShader(fragmentShader);
        if (gl.GetProgram(_program, ProgramPropertyARB.LinkStatus) == 0)
            throw new InvalidOperationException($"Shader \"{name}\" doesn't link: {gl.GetProgramInfoLog(_program)}");

        var block = gl.GetUniformBlockIndex(_program, "Frame");
        if (block != uint.MaxValue) gl.UniformBlockBinding(_program, block, FrameBlock);
        Use();
        foreach (var (sampler, unit) in ShaderText.Samplers)
            if (gl.GetUniformLocation(_program, sampler) is >= 0 and var place) gl.Uniform1(place, unit);
    }

    public void Use() => _gl.UseProgram(_program);

    public void Set(string name, float value) => _gl.Uniform1(Place(name), value);

    public void Set(string name, int value) => _gl.Uniform1(Place(name), value);

    public void Set(string name, Vector2 value) => _gl.Uniform2(Place(name), value);

    public void Set(string name, Vector3 value) => _gl.Uniform3(Place(name), value);

    public void Set(string name, Vector4 value) => _gl.Uniform4(Place(name), value);

    public unsafe void Set(string name, in Matrix4x4 value)
    {
        fixed (Matrix4x4* pointer = &value) _gl.UniformMatrix4(Place(name), 1, false, (float*)pointer);
    }

    public void Dispose() => _gl.DeleteProgram(_program);

    private int Place(string name)
    {
        if (!_places.TryGetValue(name, out var place)) _places[name] = place = _gl.GetUniformLocation(_program, name);
        return place;
    }

    private uint Compile(string name, ShaderType type, string text)
    {
        var shader = _gl.CreateShader(type);
        _gl.ShaderSource(shader, text);
        _gl.CompileShader(shader);
        if (_gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0)
            throw new InvalidOperationException($"Shader \"{name}\" ({type}) doesn't compile: {_gl.GetShaderInfoLog(shader)}");
        return shader;
    }
}
