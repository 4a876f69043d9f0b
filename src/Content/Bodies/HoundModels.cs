namespace Quellor.Content;

/// <summary>The dogs, by the names under which the game finds them.</summary>
internal static class HoundModels
{
    public const string Hound = "Enemy_Hound_01";

    /// <summary>Short hair: streaks along the body over the colours of the mesh.</summary>
    private static Material? _coat;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Templates.Define(Hound, Build);
        Assets.Define("HoundConfig", static () =>
        {
            var model = Templates.Find(Hound)!;
            return new HoundConfig(model, model.Prototype.Get<Skeleton>()!.Layout == HoundLayout.Hound ? Moves() : BlockHoundMoves.All);
        });
    }

    private static HoundConfig.Move[] Moves() =>
        [.. HoundClips.All.Select(static clip => new HoundConfig.Move(clip, clip.Loop ? ClipMeter.Measure(clip, Figures.Hounds).Speed.Z : 0f))];

    /// <summary>Made while a map loads: the first dog doesn't hold up the fight.</summary>
    public static void Prepare() => HoundConfig.I!.Model.Spawn().DestroyNow();

    private static void Build(SceneObject dog)
    {
        var skeleton = Skeleton.Build(dog, HoundLayout.Hound);
        var body = BodyModels.Wear(skeleton, "Body", BodyModels.Once(Hound, () => HoundSkin.Make(Hound)), Coat, KitTexture.Material);
        var signal = BodyModels.Wear(skeleton, "Signal", BodyModels.Once(Hound + "/Signal", () => HoundGear.Signal("Signal")), KitTexture.Material);
        var bomb = BodyModels.Wear(skeleton, "Bomb", BodyModels.Once(Hound + "/Bomb", () => HoundGear.Charge("Bomb")), KitTexture.Material);
        bomb.Hidden = true;
        bomb.PoseBounds = signal.PoseBounds = body.PoseBounds = new Bounds(new Vector3(-0.8f, -0.2f, -1.1f), new Vector3(0.8f, 1.6f, 1.2f));
    }

    private static Material Coat => _coat.Live() ?? (_coat = new Material("Coat")
    {
        Smoothness = 0.10f, Tiling = new Vector4(4f, 3f, 0f, 0f),
        Texture = Texture.PaintSurface("Coat", 256, 0.0005f, static (x, y) =>
        {
            var hair = Pattern.Cloud(x, y, 48, 2, 71);
            var tuft = Pattern.Cloud(x, y, 7, 3, 73);
            return Color.White.Times(0.95f + 0.16f * (hair - 0.5f) + 0.14f * (tuft - 0.5f)).WithAlpha(hair);
        }),
    });
}
