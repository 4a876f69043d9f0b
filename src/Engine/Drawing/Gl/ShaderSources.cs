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
        """) + (effect.ByCorners ? $$"""

        #ifdef BY_CORNERS
        struct Surface { vec3 normal; };
        void surface(inout Surface s) {
        {{effect.Surface}}
        }
        #endif
        """ : "");

    private static string Painter(SurfaceEffect effect) => $$"""
        #define HAS_SURFACE
        #define own more.y
        {{(effect.SeesShape ? "in vec3 place;\nin vec3 outwards;" : "")}}
        vec3 behind(vec2 offset) { return texture(behindPicture, gl_FragCoord.xy / vec2(textureSize(behindPicture, 0)) + offset).rgb; }
        vec3 beyond() { return eye.xyz + (at - eye.xyz) * metresAhead(texelFetch(depth, ivec2(gl_FragCoord.xy), 0).r) / (view * vec4(at, 1.0)).z; }
        {{(effect.Mirrors ? Mirror : "")}}
        {{Numbers(effect)}}
        void surface(inout Surface s) {
        {{effect.Surface}}
        }
        """;

    /// <summary>Goes along the direction in growing steps until something of the picture stands in the way, then back to its surface.</summary>
    private const string Mirror = """
        #ifndef FAST
        vec3 onPicture(vec3 point) {
            vec4 on = viewProjection * vec4(point, 1.0);
            return on.w > 0.1 ? vec3((on.xy / on.w * 0.5 + 0.5) * screen.xy + screen.zw, on.w) : vec3(-1.0);
        }
        float hidden(vec3 on) { return on.z - metresAhead(texelFetch(depth, ivec2(on.xy), 0).r); }
        vec4 mirrored(vec3 way) {
            float near = 0.0, far = 0.25;
            vec3 on;
            for (int i = 0; i < 16; i++) {
                on = onPicture(at + way * far);
                if (any(lessThan(on.xy, screen.zw)) || any(greaterThanEqual(on.xy, screen.zw + screen.xy))) return vec4(0.0);
                float gap = hidden(on);
                if (gap > 0.0 && gap < (far - near) * 1.2 + 0.2) {
                    float from = near, to = far;
                    for (int k = 0; k < 6; k++) {
                        float middle = (from + to) * 0.5;
                        vec3 there = onPicture(at + way * middle);
                        if (hidden(there) > 0.0) { to = middle; on = there; } else from = middle;
                    }
                    // Where it is still well behind what one sees, it only passes an edge.
                    if (hidden(on) < 0.06 + (to - from) * 2.0) break;
                }
                near = far;
                far *= 1.5;
            }
            vec2 inwards = min(on.xy - screen.zw, screen.zw + screen.xy - on.xy) / screen.xy;
            return vec4(texelFetch(behindPicture, ivec2(on.xy), 0).rgb, smoothstep(0.0, 0.12, min(inwards.x, inwards.y)));
        }
        #endif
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
