namespace Quellor.Content;

/// <summary>Grass that is only there where the viewer is: each square of it comes and goes with the distance.</summary>
[Order(late: 1_100)]
internal sealed class Sward : Component
{
    /// <summary>Metres at which blades have sunk into the ground, and the same where triangles are dear: none grow there at 0.</summary>
    public (float Usual, float Fast) Reach { get; set; }

    private readonly List<MeshRenderer> _squares = [];

    public void Add(MeshRenderer square)
    {
        (square.Static, square.Hidden) = (false, true);
        _squares.Add(square);
    }

    protected override void OnLateUpdate()
    {
        if (Camera.Main is not { } camera) return;
        var eyes = camera.Transform.Position;
        var reach = RenderQuality.Fast ? Reach.Fast : Reach.Usual;
        foreach (var square in _squares)
        {
            var (middle, half) = (square.Bounds.Center, square.Bounds.Size * 0.5f);
            var off = Vector2.Max(Vector2.Abs(new Vector2(eyes.X - middle.X, eyes.Z - middle.Z)) - new Vector2(half.X, half.Z), Vector2.Zero);
            square.Hidden = off.LengthSquared() >= reach * reach;
        }
    }
}
