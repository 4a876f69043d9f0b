using System.Text.RegularExpressions;

namespace Quellor.Engine;

/// <summary>
/// A look of its own for materials: a few lines of GLSL that change a surface before it is lit. The game registers its own
/// beside the engine's; <see cref="SurfaceEffects"/> has examples.
/// </summary>
/// <param name="name">For messages.</param>
/// <param name="surface">
/// Body of <c>void surface(inout Surface s)</c>. <c>s</c> has color (linear), alpha, glow, normal, smoothness, metal and haze (the share of it that lies before the surface).
/// It may read <c>at</c> (world place), <c>uv</c>, <c>paint</c> (vertex colour), <c>eye.xyz</c>, <c>seconds</c> (they begin anew each hour),
/// <c>front.w</c> (0.003 a second, as clouds drift: what is large and slow goes by it, or it would be seen to leap each hour), <c>own</c>,
/// <c>detail</c> (second texture) and each of the values by name.
/// </param>
/// <param name="values">Names of its numbers, each a vec4, with what they are until a material or the scene says otherwise.</param>
public sealed class SurfaceEffect(string name, string surface, params (string Name, Vector4 Default)[] values)
{
    private static readonly Dictionary<string, Vector4> Shared = [];

    private static int _lastId;

    public string Name { get; } = name;

    internal int Id { get; } = Interlocked.Increment(ref _lastId);

    internal string Surface { get; } = surface;

    /// <summary>It reads <c>own</c>, which each thing has for itself.</summary>
    internal bool SeesOwn { get; } = Regex.IsMatch(surface, @"\bown\b");

    /// <summary>Body of <c>void move(inout vec3 point, inout vec3 normal)</c>, in world space, for things that sway or flap.</summary>
    public string Move { get; init; } = "";

    /// <summary>Lets the effect read what was drawn behind it as <c>behind(offset)</c>, an offset in parts of the screen.</summary>
    public bool SeesBehind { get; init; }

    /// <summary>
    /// Lets a see-through effect ask <c>beyond()</c>: the place in the world that is seen through this one. Only where the picture is drawn in full
    /// (<c>#ifndef FAST</c>).
    /// </summary>
    public bool SeesDepth { get; init; }

    /// <summary>
    /// Lets a see-through effect ask <c>mirrored(way)</c>: what of the picture lies in a direction, and how surely (a), 0 where it shows nothing of it.
    /// Only where the picture is drawn in full (<c>#ifndef FAST</c>).
    /// </summary>
    public bool Mirrors { get; init; }

    /// <summary>
    /// Lets the effect read <c>place</c> and <c>outwards</c>: the point on the model and its normal as the mesh has them, wherever the thing is
    /// and however it is turned. For paint that sticks to it.
    /// </summary>
    public bool SeesShape { get; init; }

    /// <summary>
    /// Lets standing things with this effect be drawn together with their neighbours. For effects that look at places and vertex colours only,
    /// not at <c>own</c>, and whose materials keep the values they have from the start; shared values may change.
    /// </summary>
    public bool Merges { get; init; }

    /// <summary>
    /// For leaves and the like, which are small and many: on a low level, light, haze and the effect itself are worked out at their corners only.
    /// It may change no more than <c>s.normal</c>.
    /// </summary>
    public bool ByCorners { get; init; }

    /// <summary>Light levels of quality go without it.</summary>
    public bool Fine { get; init; }

    internal (string Name, Vector4 Default)[] Values { get; } = values;

    /// <summary>
    /// Gives every effect in which a value of this name occurs the same number, until the next scene. For weather and the like,
    /// which many materials share. A material that sets the value itself keeps its own.
    /// </summary>
    public static void Share(string name, Vector4 value) => Shared[name] = value;

    /// <summary>-1 for an unknown name. Asked for in every frame, so it allocates nothing.</summary>
    internal int IndexOf(string name)
    {
        for (var i = 0; i < Values.Length; i++)
            if (Values[i].Name == name) return i;
        return -1;
    }

    /// <summary>Numbers of a material that has set none yet.</summary>
    internal Vector4[] Unset() => Array.ConvertAll(Values, _ => new Vector4(float.NaN));

    /// <summary>The material's own number, else the shared one, else the default.</summary>
    internal Vector4 Resolve(int index, Vector4 own)
    {
        if (!float.IsNaN(own.X)) return own;
        return Shared.TryGetValue(Values[index].Name, out var shared) ? shared : Values[index].Default;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Shared.Clear();
}
