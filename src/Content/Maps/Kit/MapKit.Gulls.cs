namespace Quellor.Content;

/// <summary>Gulls over the water.</summary>
internal sealed partial class MapKit
{
    /// <summary>Wings beat by themselves, faster in alarm. How far out on a wing a vertex lies is told by its opacity.</summary>
    private static readonly SurfaceEffect Wings = new("gull wings", "", ("_Alarm", default), ("_Fold", default))
    {
        Move = """
            float beat = sin(seconds * 5.0 + _Alarm.y * 8.0 + dot(point.xz, vec2(0.21, 0.17)));
            // Between two beats they glide.
            float glide = smoothstep(-0.3, 0.5, sin(seconds * 0.7 + dot(point.xz, vec2(0.05, 0.08)))) * (1.0 - _Alarm.x);
            point.y += (1.0 - color.a) * (mix(beat * 0.55, 0.16, glide) * (1.0 - _Fold.x) - 0.35 * _Fold.x);
            """,
    };

    /// <param name="flocks">Middle, radius of the circle, height, number of birds.</param>
    public void Gulls(params ReadOnlySpan<(Vector3 Centre, float Radius, float Height, int Count)> flocks)
    {
        var feathers = new Material("Gull") { Effect = Wings, TwoSided = true, Smoothness = 0.1f };
        var root = new SceneObject("Gulls", _group);
        List<AmbientGulls.Flock> groups = [];
        List<AmbientGulls.Bird> birds = [];
        foreach (var (centre, radius, height, count) in flocks)
        {
            for (var i = 0; i < count; i++)
            {
                var made = new SceneObject("Gull", root.Transform) { Layer = GameLayers.NoQuery };
                var renderer = made.Add<MeshRenderer>();
                (renderer.Mesh, renderer.Material, renderer.Shadows) = (Model("Gull", Props.Gull), feathers, ShadowMode.Off);
                birds.Add(new AmbientGulls.Bird
                {
                    transform = made.Transform, flock = groups.Count, radius = radius * _dice.Range(0.35f, 1f), height = height + _dice.Range(-4f, 5f), speed = _dice.Range(6f, 9.5f),
                    phase = _dice.Range(0f, MathF.Tau), away = Look.Yaw(180f + _dice.Range(-70f, 70f)).Forward(),
                });
            }

            groups.Add(new AmbientGulls.Flock { centre = centre, radius = radius });
        }

        root.Add<AmbientGulls>(gulls => (gulls.flocks, gulls.birds) = ([.. groups], [.. birds]));
    }
}
