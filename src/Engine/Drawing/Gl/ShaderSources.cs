using System.Text;

namespace Quellor.Engine;

/// <summary>Reads the shader files, puts their includes in, and builds an effect's lines into them.</summary>
internal static class ShaderSources
{
    private static readonly Dictionary<string, string> Files = [];

    public static string Load(string file, SurfaceEffect? effect = null)
    {
        var text = new StringBuilder();
        foreach (var line in Read(file).AsSpan().EnumerateLines())
        {
            if (line.StartsWith("#include ")) text.Append(Load(line[9..].Trim().ToString()));
            else if (line.StartsWith("#pragma effect")) text.Append(effect is null ? "" : file.EndsWith(".vert", StringComparison.Ordinal) ? Mover(effect) : Painter(effect));
            else text.Append(line);
            text.Append('\n');
        }

        return text.ToString();
    }

    private static string Mover(SurfaceEffect effect) => (effect.SeesShape ? "#define SHAPED\nout vec3 place;\nout vec3 outwards;\n" : "") + (effect.Move.Length == 0 ? "" : $$"""
        #define MOVES
        #define own extra.z
        {{Numbers(effect)}}
        void move(inout vec3 point, inout vec3 normal) {
        {{effect.Move}}
        }
        """);

    private static string Painter(SurfaceEffect effect) => $$"""
        #define HAS_SURFACE
        #define own more.y
        {{(effect.SeesShape ? "in vec3 place;\nin vec3 outwards;" : "")}}
        vec3 behind(vec2 offset) { return texture(behindPicture, gl_FragCoord.xy / vec2(textureSize(behindPicture, 0)) + offset).rgb; }
        vec3 beyond() { return eye.xyz + (at - eye.xyz) * metresAhead(texelFetch(depth, ivec2(gl_FragCoord.xy), 0).r) / (view * vec4(at, 1.0)).z; }
        {{Numbers(effect)}}
        void surface(inout Surface s) {
        {{effect.Surface}}
        }
        """;

    private static string Numbers(SurfaceEffect effect)
    {
        if (effect.Values.Length == 0) return "";
        var names = effect.Values.Select((value, index) => $"#define {value.Name} numbers[{index}]\n");
        return $"uniform vec4 numbers[{effect.Values.Length}];\n{string.Concat(names)}";
    }

    private static string Read(string file)
    {
        if (Files.TryGetValue(file, out var known)) return known;
        using var stream = typeof(ShaderSources).Assembly.GetManifestResourceStream("Shaders/" + file)
            ?? throw new FileNotFoundException($"There is no shader file \"{file}\".");
        using var reader = new StreamReader(stream);
        return Files[file] = reader.ReadToEnd();
    }
}
