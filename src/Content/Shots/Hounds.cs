namespace Quellor.Content;

/// <summary>The dog from four sides, and each of his movements as a strip of poses with what was measured of it.</summary>
public sealed class Hounds : Shot
{
    private const float Shelf = 1.25f, Step = 1.35f;
    private const int Poses = 9, Rows = 5;

    private readonly List<SceneObject> _shown = [];
    private Camera _camera = null!;
    private Canvas _labels = null!;

    public override string Name => "hounds";

    public override int Width => 1800;

    public override int Height => 1000;

    public override void Build()
    {
        _camera = new SceneObject("Camera") { Tag = "Main" }.Add<Camera>();
        (_camera.DrawsSky, _camera.Background, _camera.Fog) = (false, Color.Hex("#b9c0c4"), false);
        Light.Sun(2.2f, 38f, -40f);
        _labels = Canvas.Create("Labels", 0);
    }

    public override IEnumerable<string> Play()
    {
        var idle = HoundClips.All[0];
        for (var side = 0; side < 4; side++) Stand(new Vector3(side * 1.2f, 0f, 0f), 205f + side * 90f, idle, 0.3f);
        Floor(0);
        Frame(1, 4, 1.2f);
        Run(0.1f);
        yield return "sides";

        Clear();
        Stand(Vector3.Zero, 140f, idle, 0.4f);
        Stand(new Vector3(1.7f, 0f, 0f), 60f, idle, 0.4f, bomb: true);
        Stand(new Vector3(0.9f, 0f, 0f), 200f, Array.Find(HoundClips.All, clip => clip.Name == "lunge_crouch")!, 0.5f);
        Floor(0);
        _camera.FieldOfView = 2.4f;
        _camera.Transform.SetPose(new Vector3(0.85f, 0.45f, -30f), Quaternion.Identity);
        Run(0.1f);
        yield return "close";

        var page = 0;
        foreach (var clips in HoundClips.All.Chunk(Rows))
        {
            Clear();
            for (var row = 0; row < clips.Length; row++) Strip(clips[row], Rows - 1 - row);
            Frame(Rows, Poses, Step);
            Run(0.1f);
            yield return $"clips-{++page}";
        }
    }

    private void Frame(int rows, int columns, float step)
    {
        const float away = 30f;
        _camera.FieldOfView = 2f * MathF.Atan(Math.Max(Shelf * rows, step * columns / _camera.Aspect) * 0.5f / away) * Maths.RadiansToDegrees;
        _camera.Transform.SetPose(new Vector3(step * (columns - 1) * 0.5f, Shelf * rows * 0.5f - 0.2f, -away), Quaternion.Identity);
    }

    private void Strip(Clip clip, int shelf)
    {
        Floor(shelf);
        var label = new SceneObject("Label", _labels.Transform).Add<UiText>();
        label.Rect.Place(Vector2.Zero, new Vector2(0f, 1f), new Vector2(12f, 1080f * (shelf + 0.97f) / Rows), new Vector2(1200f, 22f));
        (label.FontSize, label.Color, label.Text) = (17f, Color.Black, $"{clip.Name}   {clip.Length:0.00} s   {ClipMeter.Measure(clip, Figures.Hounds)}");
        _shown.Add(label.Object);
        for (var i = 0; i < Poses; i++) Stand(new Vector3(i * Step, shelf * Shelf, 0f), 100f, clip, clip.Length * i / (clip.Loop ? Poses : Poses - 1));
    }

    private void Stand(Vector3 at, float yaw, Clip clip, float time, bool bomb = false)
    {
        var dog = Templates.Find(HoundModels.Hound)!.Spawn(at, Look.Yaw(yaw));
        _shown.Add(dog);
        var pose = new Pose(HoundLayout.Hound);
        clip.Show(time, pose);
        dog.Get<Skeleton>()!.Take(pose);
        if (bomb) dog.Transform.Find("Bomb")!.Object.Get<Renderer>()!.Hidden = false;
    }

    private void Floor(int shelf)
    {
        var floor = Primitives.Make("Shelf", Primitives.Cube, new Material("Shelf") { Color = Color.Hex("#8d8478") });
        floor.Get<MeshRenderer>()!.Shadows = ShadowMode.Off;
        floor.Transform.Position = new Vector3(Step * Poses * 0.5f, shelf * Shelf - 0.04f, 0f);
        floor.Transform.LocalScale = new Vector3(Step * Poses + 4f, 0.08f, 0.7f);
        _shown.Add(floor);
    }

    private void Clear()
    {
        foreach (var shown in _shown) shown.DestroyNow();
        _shown.Clear();
    }
}
