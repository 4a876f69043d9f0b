/*
 * Shows where damage comes from, with arcs that turn round the middle of the display while they
 * last. OnHurt takes a spent arc from _arcs or builds one, stores the world position of the source
 * and restarts its time. TickDanger then runs TickArc over the list every tick, which works out
 * place, tilt and colour afresh as the player turns. BuildDanger has to come first, as it makes
 * _arcRoot and _hurtFlash.
 */
namespace Quellor;

// Arcs around the crosshair towards whoever hits. From above, an arc leans to the top and gets a second one.
public sealed partial class PlayerHud
{
    private const float ArcSeconds = 1.4f, ArcFade = 0.6f;
    private const float ArcAway = 190f, ArcAwayAbove = 140f;

    private static readonly Color ArcRed = new(0.95f, 0.15f, 0.1f);

    private static Color ArcInk => GameSettings.EnemySign(ArcRed);

    private readonly List<Arc> _arcs = [];
    private UiRect _arcRoot = null!;

    private sealed class Arc(UiImage image, UiImage above)
    {
        public readonly UiImage Image = image, Above = above;
        public Vector3 From;
        public float Left;
    }

    private void OnHurt(Vector3 from, float amount)
    {
        var arc = _arcs.Find(one => one.Left <= 0f);
        if (arc is null)
        {
            var image = UiKit.Image("DmgArc", _arcRoot, Middle, Middle, Vector2.Zero, new(260f, 90f), ArcRed.WithAlpha(0f), UiKit.Arc);
            image.Object.Add<UiOutline>().Width = 3f;
            _arcs.Add(arc = new Arc(image, UiKit.Image("Up", image.Rect, Middle, Middle, new(0f, 30f), new(170f, 60f), ArcRed.WithAlpha(0f), UiKit.Arc)));
        }

        (arc.From, arc.Left) = (from, ArcSeconds);
        // 15 damage adds 0.1, and the sum stops at 0.2 however many hits come together. TickDanger
        // fades it out again.
        if (!GameSettings.AvoidsFlashes) _hurtFlash.Color = _hurtFlash.Color.WithAlpha(Math.Min(_hurtFlash.Color.A + amount / 150f, 0.2f));
    }

    private void TickArc(Arc arc, float delta)
    {
        if (arc.Left <= 0f) return;
        arc.Left -= delta;
        Show(arc.Image, arc.Left > 0f);
        if (arc.Left <= 0f || combat!.rig.Live() is not { } rig) return;
        var away = arc.From - rig.Transform.Position;
        var flat = away.Flat();
        // 0 up to 30 degrees above the player, 1 from 45 on; 37.5 gives 0.5.
        var raised = Maths.Clamp01((MathF.Atan2(away.Y, Math.Max(flat.Length(), 0.01f)) * Maths.RadiansToDegrees - 30f) / 15f);
        var side = flat.LengthSquared() < 0.0001f ? 0f : Maths.DeltaAngle(Look.YawOf(rig.Transform.Forward), Look.YawOf(flat));
        // An arc at 90 degrees to the side moves to 24 when fully raised, and to 57 when half
        // raised.
        var angle = side + raised * Maths.DeltaAngle(side, Math.Clamp(side, -40f, 40f) * 0.6f);
        var (sin, cos) = MathF.SinCos(angle * Maths.DegreesToRadians);
        var distance = ArcAway + raised * ArcAwayAbove;
        arc.Image.Rect.Rotation = -angle;
        arc.Image.Rect.Position = new Vector2(sin * distance, cos * distance);
        arc.Image.Rect.Scale = new Vector2(1f + raised * 0.35f);
        // Stands at 0.9 until 0.6 seconds are left, then fades.
        var alpha = Maths.Clamp01(arc.Left / ArcFade) * 0.9f;
        arc.Image.Color = ArcInk.WithAlpha(alpha);
        arc.Above.Color = ArcInk.WithAlpha(raised * alpha * 0.85f);
    }
}
