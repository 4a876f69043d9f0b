namespace Quellor.Content;

/// <summary>Ground of two surfaces: sand on concrete, bare earth in grass. The other one lies in patches, thin at their edges, where only its stones stick out.</summary>
internal static class MixedGround
{
    private static readonly SurfaceEffect Patches = new("mixed ground", """
        #ifdef GRAIN
        vec4 grains = texture(detail, metres * mixedTone.w);
        float place = patches(at.xz), lies = smoothstep(-0.08, 0.12, 1.5 * (place - 0.5) + 0.4 * (grains.a - 0.5) + mixed.x - 0.5);
        s.color *= 0.68 + 0.32 * smoothstep(0.2, 0.5, place); // darker where it stays damp
        if (mixed.y > 0.0) {
            // Wheels have left rubber along the way they go.
            vec2 on = vec2(dot(at.xz, mixed.zw), dot(at.xz, vec2(-mixed.w, mixed.z)));
            s.color *= 1.0 - mixed.y * smoothstep(0.4, 0.8, texture(grainMap, on * vec2(0.004, 0.1)).a);
        }
        s.color = mix(s.color, mix(vec3(0.38), toLinear(grains.rgb), 0.65) * mixedTone.rgb, lies * 0.85) * (1.0 - 0.6 * lies * (1.0 - lies));
        s.smoothness *= 1.0 - 0.7 * lies;
        #endif
        """, ("mixedTone", Vector4.One), ("mixed", new Vector4(0.5f, 0f, 1f, 0f))) { Fine = true, Merges = true };

    /// <param name="share">Of the ground that the other one covers, 0 to 1.</param>
    public static Material With(this Material ground, Material other, float share) => ground.With(other, share, 0f, 0f);

    /// <param name="share">Of the ground that the other one covers, 0 to 1.</param>
    /// <param name="tracks">How dark wheels have made it, 0 to 1.</param>
    /// <param name="yaw">The way they go.</param>
    public static Material With(this Material ground, Material other, float share, float tracks, float yaw)
    {
        var mixed = ground.Copy();
        var way = Look.Yaw(yaw).Forward();
        (mixed.Detail, mixed.Effect) = (other.Texture, Patches);
        (mixed["mixedTone"], mixed["mixed"]) = (new Vector4(other.Color.ToLinear(), other.Tiling.X), new Vector4(share, tracks, way.X, way.Z));
        return mixed;
    }
}
