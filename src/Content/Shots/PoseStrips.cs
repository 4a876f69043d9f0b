namespace Quellor.Content;

/// <summary>Bodies in rows on shelves before a plain wall, each row with a line of words: the movements of one kind of body.</summary>
/// <param name="shelf">Metres from one row to the next.</param>
/// <param name="step">Metres from one pose to the next.</param>
/// <param name="poses">In a row.</param>
public abstract class PoseStrips(float shelf, float step, int poses) : Shot
{
    private protected const int Rows = 5;

    private readonly List<SceneObject> _shown = [];
    private Canvas _labels = null!;

    public override int Width => 1800;

    private protected Camera Eyes { get; private set; } = null!;

    public override void Build()
    {
        Eyes = new SceneObject("Camera") { Tag = "Main" }.Add<Camera>();
        (Eyes.DrawsSky, Eyes.Background, Eyes.Fog) = (false, Color.Hex("#b9c0c4"), false);
        Light.Sun(2.2f, 38f, -40f);
        _labels = Canvas.Create("Labels", 0);
    }

    /// <summary>Stays until the next <see cref="Clear"/>.</summary>
    private protected SceneObject Show(string model, Vector3 at, float yaw)
    {
        var body = Templates.Find(model)!.Spawn(at, Look.Yaw(yaw));
        _shown.Add(body);
        return body;
    }

    private protected void Clear()
    {
        foreach (var shown in _shown) shown.DestroyNow();
        _shown.Clear();
    }

    /// <summary>From far enough away that rows and columns look alike.</summary>
    private protected void Frame(int rows, int columns, float apart)
    {
        const float away = 30f;
        Eyes.FieldOfView = 2f * MathF.Atan(Math.Max(shelf * rows, apart * columns / Eyes.Aspect) * 0.5f / away) * Maths.RadiansToDegrees;
        Eyes.Transform.SetPose(new Vector3(apart * (columns - 1) * 0.5f, shelf * rows * 0.5f - 0.2f, -away), Quaternion.Identity);
    }

    /// <param name="row">0 is the lowest.</param>
    private protected void Floor(int row)
    {
        var floor = Primitives.Make("Shelf", Primitives.Cube, new Material("Shelf") { Color = Color.Hex("#8d8478") });
        floor.Get<MeshRenderer>()!.Shadows = ShadowMode.Off;
        floor.Transform.Position = new Vector3(step * poses * 0.5f, row * shelf - 0.04f, 0f);
        floor.Transform.LocalScale = new Vector3(step * poses + 4f, 0.08f, 0.7f);
        _shown.Add(floor);
    }

    private protected void Label(int row, string text)
    {
        var label = new SceneObject("Label", _labels.Transform).Add<UiText>();
        label.Rect.Place(Vector2.Zero, new Vector2(0f, 1f), new Vector2(12f, 1080f * (row + 0.97f) / Rows), new Vector2(1200f, 22f));
        (label.FontSize, label.Color, label.Text) = (16f, Color.Black, text);
        _shown.Add(label.Object);
    }
}
