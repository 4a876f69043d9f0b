namespace Quellor.Engine;

/// <summary>An eye. Enabled ones draw each frame by order; a disabled one draws when asked to.</summary>
public sealed class Camera : Component
{
    /// <summary>The enabled camera on an object tagged "Main" that has the highest <see cref="Priority"/>.</summary>
    [Live]
    public static Camera? Main
    {
        get
        {
            if (Diorama.Current is { } diorama) return diorama.Eyes.Live();
            Camera? best = null;
            foreach (var camera in All)
                if (camera.Running && camera.Object.Tag == "Main" && (best is null || camera.Priority > best.Priority)) best = camera;
            return best;
        }
    }

    public static List<Camera> All { get; } = [];

    /// <summary>Vertical, in degrees.</summary>
    public float FieldOfView { get; set; } = 60f;

    public float Near { get; set; } = 0.08f;

    public float Far { get; set; } = 800f;

    public bool Orthographic { get; set; }

    /// <summary>Half the height seen by an orthographic camera, in metres.</summary>
    public float HalfHeight { get; set; } = 5f;

    /// <summary>Layers that it sees.</summary>
    public int Mask { get; set; } = ~0;

    /// <summary>Lower ones draw first.</summary>
    public int Order { get; set; }

    /// <summary>
    /// Which of several main cameras is the one. While it runs, cameras of lower priority don't draw into the window, so that a cinematic
    /// covers the player's eyes and hands without touching them.
    /// </summary>
    public int Priority { get; set; }

    /// <summary>Null keeps what earlier cameras drew, and draws in front of it.</summary>
    public Color? Background { get; set; } = Color.Black;

    public bool DrawsSky { get; set; } = true;

    /// <summary>Where it draws; null is the window.</summary>
    public RenderTarget? Target { get; set; }

    /// <summary>The part of the target that it fills, 0 to 1.</summary>
    public Rect Viewport { get; set; } = new(0f, 0f, 1f, 1f);

    /// <summary>Width over height; 0 takes it from the target.</summary>
    public float FixedAspect { get; set; }

    public bool Shadows { get; set; } = true;

    public bool Post { get; set; } = true;

    /// <summary>Softens the steps along edges.</summary>
    public bool SmoothEdges { get; set; } = true;

    public bool Fog { get; set; } = true;

    /// <summary>Ambient light of its own, as a photo studio has it; null takes the scene's.</summary>
    public Color? Ambient { get; set; }

    /// <summary>Only lamps below this light its picture, so that the studio looks the same under every sky; null for all of the scene.</summary>
    public Transform? Studio { get; set; }

    /// <summary>Draws once at the end of this frame, enabled or not. Needs a target.</summary>
    public void RenderOnce() => Wanted = true;

    /// <summary>Draws into its target at once, also things that were made a moment ago. Does nothing when headless.</summary>
    public void RenderNow() => GlRenderer.Current?.DrawNow(this);

    internal bool Wanted { get; set; }

    public float Aspect => FixedAspect > 0f ? FixedAspect : Target.Exists() ? (float)Target.Width / Target.Height : Screen.Aspect;

    public Matrix4x4 View => Project.View(Transform.Position, Transform.Rotation);

    public Matrix4x4 Projection => Orthographic
        ? Project.Orthographic(HalfHeight, Aspect, Near, Far)
        : Project.Perspective(FieldOfView, Aspect, Near, Far);

    /// <summary>Stands here and looks there.</summary>
    public void Watch(Vector3 from, Vector3 to, float field)
    {
        Transform.Position = from;
        Transform.LookAt(to);
        FieldOfView = field;
    }

    /// <summary>Takes over everything but the place and the studio.</summary>
    public void CopyFrom(Camera other)
    {
        (FieldOfView, Near, Far, Orthographic, HalfHeight) = (other.FieldOfView, other.Near, other.Far, other.Orthographic, other.HalfHeight);
        (Mask, Order, Priority, Background, DrawsSky) = (other.Mask, other.Order, other.Priority, other.Background, other.DrawsSky);
        (Target, Viewport, FixedAspect) = (other.Target, other.Viewport, other.FixedAspect);
        (Shadows, Post, SmoothEdges, Fog, Ambient) = (other.Shadows, other.Post, other.SmoothEdges, other.Fog, other.Ambient);
    }

    internal bool IsLitBy(Light light) => (light.Mask & Mask) != 0 && ReferenceEquals(light.Object.Diorama, Object.Diorama) && (!Studio.Exists() || light.Transform.IsBelow(Studio));

    /// <summary>Whether any of it lies inside the picture, hidden by others or not.</summary>
    public bool Sees(Bounds place) => new Frustum(View * Projection).Sees(place.Center, place.Extents);

    /// <summary>x and y from 0 to 1 over the picture, bottom left first; z is metres ahead of the camera, negative behind it.</summary>
    public Vector3 WorldToViewport(Vector3 world)
    {
        var seen = Vector3.Transform(world, View);
        var clip = Vector4.Transform(new Vector4(seen, 1f), Projection);
        var w = Math.Abs(clip.W) < 1e-6f ? 1e-6f : clip.W;
        return new Vector3(clip.X / w * 0.5f + 0.5f, clip.Y / w * 0.5f + 0.5f, seen.Z);
    }

    /// <summary>The point that lies this many metres ahead at a place of the picture.</summary>
    public Vector3 ViewportToWorld(Vector3 viewport)
    {
        var x = viewport.X * 2f - 1f;
        var y = viewport.Y * 2f - 1f;
        var half = Orthographic ? HalfHeight : MathF.Tan(FieldOfView * 0.5f * Maths.DegreesToRadians) * viewport.Z;
        var local = new Vector3(x * half * Aspect, y * half, viewport.Z);
        return Transform.Position + Vector3.Transform(local, Transform.Rotation);
    }

    /// <summary>In pixels of the window, bottom left first; z is metres ahead.</summary>
    public Vector3 WorldToScreen(Vector3 world)
    {
        var at = WorldToViewport(world);
        return new Vector3((Viewport.X + at.X * Viewport.Width) * Screen.Width, (Viewport.Y + at.Y * Viewport.Height) * Screen.Height, at.Z);
    }

    protected override void OnCreated() => All.Add(this);

    protected override void OnDestroyed() => All.Remove(this);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => All.Clear();
}
