/*
 * Builds the layer of the grenade warning and draws its markers. Build makes a fixed pool of
 * markers, the throw-back prompt and the flash; after that the component's late update calls Show
 * on each marker, with a danger or with null. Show gets a position and an arrow direction from
 * Place, both measured from the middle of the layer, and OffButtons shifts the position if it
 * overlaps a kept-out area. Between frames a marker carries over only the phase of its pulse.
 */
namespace Quellor;

// How a marker looks and where it stands.
public sealed partial class GrenadeIndicator
{
    /// <summary>Kept free along the edges of the screen.</summary>
    private const float EdgeMargin = 110f;

    /// <summary>
    /// Lifts the marker over the danger, which leaves room for the arrow to point down at it.
    /// </summary>
    private const float Above = 58f;

    /// <summary>Of a marker with its arrow.</summary>
    private const float Half = 42f;

    private static readonly Vector2 Centre = new(0.5f);
    private static readonly Color LethalFar = new(0.8f, 0.24f, 0.1f), LethalNear = new(1f, 0.1f, 0.06f), StunFar = new(0.2f, 0.4f, 0.7f), StunNear = new(0.15f, 0.5f, 1f);

    /// <summary>
    /// Runs again whenever _layer no longer exists, and then replaces the markers, prompt and
    /// flash, which hung on the old layer.
    /// </summary>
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
        private readonly UiImage _plate;
        private readonly UiRect _pivot;
        /// <summary>
        /// Summed up frame by frame, so that a change of urgency alters the speed of the pulse
        /// without making it jump.
        /// </summary>
        private float _phase;

        public Marker(UiRect layer, int number)
        {
            _root = UiKit.Rect($"Grenade{number}", layer, Centre, Centre, Vector2.Zero, new Vector2(84f));
            UiKit.Image("Back", _root, Centre, Centre, Vector2.Zero, new Vector2(130f), new Color(0f, 0f, 0f, 0.6f), UiKit.SoftDot);
            UiKit.Image("Rim", _root, Centre, Centre, Vector2.Zero, new Vector2(62f), Color.White, RadarBaker.Disc);
            _plate = UiKit.Image("Plate", _root, Centre, Centre, Vector2.Zero, new Vector2(56f), Color.White, RadarBaker.Disc);
            UiKit.Image("Icon", _root, Centre, Centre, Vector2.Zero, new Vector2(40f), Color.White, HudIcons.Get(HudIcons.HudFrag));
            // The arrow sits 44 units off this pivot, so turning the pivot swings it around the
            // plate.
            _pivot = UiKit.Rect("ArrowPivot", _root, Centre, Centre, Vector2.Zero, Vector2.One);
            var arrow = UiKit.Image("Arrow", _pivot, Centre, Centre, new Vector2(0f, 44f), new Vector2(24f), Color.White, HudIcons.Get(HudIcons.Chevron));
            // Show takes 90 degrees off the pivot, so the arrow's full turn equals the angle of
            // the way.
            arrow.Rect.Rotation = 90f;
        }

        public void Show(UiRect layer, Danger? shown, Camera? eye)
        {
            // Comes before the return, so that a marker without a danger disappears.
            _root.Object.SetActive(shown is not null && eye.Exists());
            if (shown is not { } danger || !eye.Exists()) return;
            var (place, way) = Place(layer, danger.at + Vector3.UnitY * 0.08f, eye);
            _root.Position = place;
            // At zero the arrow sits above the plate, hence the 90 degrees. A way of (0, -1) gives
            // -90 - 90 = -180, which puts it below.
            _pivot.Rotation = MathF.Atan2(way.Y, way.X) * Maths.RadiansToDegrees - 90f;
            // From 2.5 beats a second at urgency 0 to 12 at urgency 1. Wrapping at whole turns
            // keeps the float precise and the sine unbroken.
            _phase = (_phase + (2.5f + 9.5f * danger.urgency) * Clock.Delta * MathF.Tau) % (1000f * MathF.Tau);
            var beat = MathF.Sin(_phase) * 0.5f + 0.5f;
            // Closeness sets the size from 0.85 to 1.15; the beat adds up to 7.2% at urgency 0 and
            // 25.2% at urgency 1.
            _root.Scale = new Vector2((0.85f + 0.3f * danger.close) * (1f + (danger.urgency + 0.4f) * 0.18f * beat));
            var color = Color.Lerp(danger.stun ? StunFar : LethalFar, danger.stun ? StunNear : LethalNear, Maths.Clamp01(1.2f * danger.urgency));
            _plate.Color = Color.Lerp(color, Color.White, 0.25f * beat);
        }

        /// <summary>Over what is in view; else at the edge, on the way there. What lies behind is down.</summary>
        private static (Vector2 Place, Vector2 Way) Place(UiRect layer, Vector3 at, Camera eye)
        {
            // How far from the middle a marker may stand: 850 by 430 on a layer of 1920 by 1080.
            // The minimum of 10 keeps a tiny layer from giving negative bounds.
            var half = Vector2.Max(layer.Size * 0.5f - new Vector2(EdgeMargin), new Vector2(10f));
            var seen = eye.WorldToScreen(at);
            Vector2 way;
            if (seen.Z > 0.05f)
            {
                var point = layer.FromScreen(new Vector2(seen.X, seen.Y)) - layer.Size * 0.5f;
                if (Math.Abs(point.X) <= half.X && Math.Abs(point.Y) <= half.Y)
                {
                    var over = OffButtons(layer, point + new Vector2(0f, Above));
                    // The way leads from the marker back to the danger, so the arrow still points
                    // at it after OffButtons has moved the marker.
                    return (over, point - over);
                }

                way = point.LengthSquared() > 0.01f ? Vector2.Normalize(point) : -Vector2.UnitY;
            }
            else
            {
                // A point behind the camera has no usable projection, so the difference in yaw
                // gives the way: 180 degrees becomes (0, -1), straight down.
                var turn = Maths.DeltaAngle(Look.YawOf(eye.Transform.Forward), Look.YawOf(at - eye.Transform.Position)) * Maths.DegreesToRadians;
                way = new Vector2(MathF.Sin(turn), MathF.Cos(turn));
            }

            // Stretches the way until it meets the nearer side. With (0.6, 0.8) and bounds of 850
            // by 430 the factors are about 1417 and 537.5; the smaller gives (322.5, 430).
            var reach = Math.Min(half.X / Math.Max(Math.Abs(way.X), 0.0001f), half.Y / Math.Max(Math.Abs(way.Y), 0.0001f));
            return (OffButtons(layer, way * reach), way);
        }

        /// <summary>Where a thumb would hide it, it stands beside the button.</summary>
        private static Vector2 OffButtons(UiRect layer, Vector2 at)
        {
            // The boxes count from the layer's corner but positions from its middle, so this is
            // added before the test and taken off again after it.
            var middle = layer.Size * 0.5f;
            var box = new HudBox(-Half, -Half, Half, Half).Moved(middle.X + at.X, middle.Y + at.Y);
            if (!HudRules.AnyOverlap(box, HudPlacement.KeepOut, 0f)) return at;
            var free = HudPlacement.BesideButtons(box);
            return new Vector2(free.Cx, free.Cy) - middle;
        }
    }
}
