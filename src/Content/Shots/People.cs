namespace Quellor.Content;

/// <summary>Every body from four sides, and every clip as a strip of poses with what was measured of it.</summary>
public sealed class People : Shot
{
    private const float Shelf = 2.5f, Step = 1.2f;
    private const int Poses = 12, Rows = 5;

    private readonly List<SceneObject> _shown = [];
    private Camera _camera = null!;
    private Canvas _labels = null!;
    private Mesh _body = null!;
    private readonly Material[] _materials = [new Material("Uniform") { Color = Color.Hex("#6f6b4f") }, new Material("Kit")];

    public override string Name => "people";

    public override int Width => 1800;

    public override int Height => 1500;

    public override void Build()
    {
        _camera = new SceneObject("Camera") { Tag = "Main" }.Add<Camera>();
        _camera.Orthographic = true;
        _camera.DrawsSky = false;
        _camera.Background = Color.Hex("#b9c0c4");
        _camera.Fog = false;
        _camera.HalfHeight = Shelf * Rows * 0.5f + 0.05f;
        _camera.Transform.SetPose(new Vector3(Step * (Poses - 1) * 0.5f, Shelf * Rows * 0.5f - 0.2f, -30f), Quaternion.Identity);
        var sun = new SceneObject("Sun").Add<Light>();
        sun.Kind = LightKind.Sun;
        sun.Shadows = true;
        sun.Intensity = 2.2f;
        sun.Transform.Angles = new Vector3(38f, -40f, 0f);
        _labels = Canvas.Create("Labels", 0);
        _body = HumanSkin.Make("Body", new Build());
    }

    public override IEnumerable<string> Play()
    {
        foreach (var (kind, armed, clips) in ClipBook.Kinds)
        {
            var page = 0;
            foreach (var strips in clips().Chunk(Rows))
            {
                foreach (var shown in _shown) shown.DestroyNow();
                _shown.Clear();
                for (var row = 0; row < strips.Length; row++) Strip(strips[row], Rows - 1 - row, armed);
                Run(0.1f);
                yield return $"{kind}-{++page}";
            }
        }
    }

    private void Strip(Clip clip, int shelf, bool armed)
    {
        var floor = new SceneObject("Shelf").Add<MeshRenderer>();
        floor.Mesh = Primitives.Cube;
        floor.Material = new Material("Shelf") { Color = Color.Hex("#8d8478") };
        floor.Transform.Position = new Vector3(Step * Poses * 0.5f, shelf * Shelf - 0.04f, 0f);
        floor.Transform.LocalScale = new Vector3(Step * Poses + 4f, 0.08f, 2f);
        _shown.Add(floor.Object);
        var label = new SceneObject("Label", _labels.Transform).Add<UiText>();
        label.Rect.Place(Vector2.Zero, new Vector2(0f, 1f), new Vector2(12f, 1080f * (shelf + 0.97f) / Rows), new Vector2(1200f, 20f));
        label.FontSize = 15f;
        label.Text = $"{clip.Name}   {clip.Length:0.00} s   {ClipMeter.Measure(clip)}";
        label.Color = Color.Black;
        _shown.Add(label.Object);
        var pose = new Pose(HumanLayout.Human);
        // Those who lie down need twice the room.
        clip.Show(clip.Length, pose);
        var room = pose.Positions[0].Y > 0.4f ? 1f : clip.Loop ? 2f : 1.5f;
        var poses = (int)(Poses / room);
        for (var i = 0; i < poses; i++)
        {
            clip.Show(clip.Length * i / (clip.Loop ? poses : poses - 1), pose);
            var body = new SceneObject("Soldier");
            body.Transform.SetPose(new Vector3((i + (room - 1) * 0.3f) * Step * room, shelf * Shelf, 0f), Look.Yaw(115f));
            var skeleton = Skeleton.Build(body, HumanLayout.Human);
            var skin = new SceneObject("Body", body.Transform).Add<SkinnedRenderer>();
            skin.Mesh = _body;
            skin.Bones = skeleton.Bones;
            skin.Materials = _materials;
            if (armed) TrainingRifle.Give(skeleton);
            for (var bone = 0; bone < pose.Rotations.Length; bone++) skeleton.Bones[bone].SetLocalPose(pose.Positions[bone], pose.Rotations[bone]);
            _shown.Add(body);
        }
    }
}
