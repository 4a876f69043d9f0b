namespace Quellor;

// How a marker looks and where it stands.
public sealed partial class GrenadeIndicator
{
    /// <summary>Kept free along the edges of the screen.</summary>
    private const float EdgeMargin = 110f;

    private const float Above = 46f;

    private static readonly Vector2 Centre = new(0.5f);
    private static readonly Color Lethal = new(1f, 0.9f, 0.82f), StunFar = new(0.85f, 0.93f, 1f), StunNear = new(0.6f, 0.8f, 1f);

    private void Build(UiRect root)
    {
        _layer = UiKit.Stretch("GrenadeIndicator", root);
        for (var i = 0; i < MaxMarkers; i++) _markers[i] = new Marker(_layer, i);
        _promptBack = UiKit.Image("ThrowBackBg", _layer, Centre, Centre, new Vector2(0f, -96f), new Vector2(240f, 34f), new Color(0.03f, 0.03f, 0.03f, 0.6f));
        _prompt = UiKit.Text("ThrowBack", _layer, Centre, Centre, new Vector2(0f, -96f), new Vector2(400f, 34f), 24, TextAlign.Center, UiKit.Accent, bold: true);
        _flash = UiKit.Stretch("FlashWhiteout", _layer).Object.Add<UiImage>();
        _flash.Color = Color.Clear;
    }

    private sealed class Marker
    {
        private readonly UiRect _root;
        private readonly UiImage _icon;
        private readonly UiRect _pivot;
        private readonly UiImage _arrow;
        private float _phase;

        public Marker(UiRect layer, int number)
        {
            _root = UiKit.Rect($"Grenade{number}", layer, Centre, Centre, Vector2.Zero, new Vector2(84f));
            UiKit.Image("Back", _root, Centre, Centre, Vector2.Zero, new Vector2(70f), new Color(0f, 0f, 0f, 0.35f), UiKit.SoftDot);
            _icon = UiKit.Image("Icon", _root, Centre, Centre, Vector2.Zero, new Vector2(46f), Color.White, HudIcons.Get(HudIcons.HudFrag));
            _pivot = UiKit.Rect("ArrowPivot", _root, Centre, Centre, Vector2.Zero, Vector2.One);
            _arrow = UiKit.Image("Arrow", _pivot, Centre, Centre, new Vector2(0f, 38f), new Vector2(20f), Color.White, HudIcons.Get(HudIcons.Chevron));
            _arrow.Rect.Rotation = 90f;
        }

        public void Show(UiRect layer, Danger? shown, Camera? eye)
        {
            _root.Object.SetActive(shown is not null && eye.Exists());
            if (shown is not { } danger || !eye.Exists()) return;
            var (place, way) = Place(layer, danger.at + Vector3.UnitY * 0.08f, eye);
            _root.Position = place;
            _pivot.Rotation = MathF.Atan2(way.Y, way.X) * Maths.RadiansToDegrees - 90f;
            _phase = (_phase + (2.5f + 9.5f * danger.urgency) * Clock.Delta * MathF.Tau) % (1000f * MathF.Tau);
            var beat = MathF.Sin(_phase) * 0.5f + 0.5f;
            _root.Scale = new Vector2((0.85f + 0.3f * danger.close) * (1f + (danger.urgency + 0.4f) * 0.18f * beat));
            var color = Color.Lerp(danger.stun ? StunFar : Lethal, danger.stun ? StunNear : UiKit.Danger, Maths.Clamp01(1.2f * danger.urgency));
            _icon.Color = _arrow.Color = color.WithAlpha(0.7f + 0.3f * beat);
        }

        /// <summary>Over what is in view; else at the edge, on the way there. What lies behind is down.</summary>
        private static (Vector2 Place, Vector2 Way) Place(UiRect layer, Vector3 at, Camera eye)
        {
            var half = Vector2.Max(layer.Size * 0.5f - new Vector2(EdgeMargin), new Vector2(10f));
            var seen = eye.WorldToScreen(at);
            Vector2 way;
            if (seen.Z > 0.05f)
            {
                var point = layer.FromScreen(new Vector2(seen.X, seen.Y)) - layer.Size * 0.5f;
                if (Math.Abs(point.X) <= half.X && Math.Abs(point.Y) <= half.Y) return (point + new Vector2(0f, Above), -Vector2.UnitY);
                way = point.LengthSquared() > 0.01f ? Vector2.Normalize(point) : -Vector2.UnitY;
            }
            else
            {
                var turn = Maths.DeltaAngle(Look.YawOf(eye.Transform.Forward), Look.YawOf(at - eye.Transform.Position)) * Maths.DegreesToRadians;
                way = new Vector2(MathF.Sin(turn), MathF.Cos(turn));
            }

            var reach = Math.Min(half.X / Math.Max(Math.Abs(way.X), 0.0001f), half.Y / Math.Max(Math.Abs(way.Y), 0.0001f));
            return (way * reach, way);
        }
    }
}
