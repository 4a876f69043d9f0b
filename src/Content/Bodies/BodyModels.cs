namespace Quellor.Content;

/// <summary>The models of people, by the names under which the game finds them.</summary>
internal static class BodyModels
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Templates.Define("Body_Soldier", Soldier);
    }

    private static readonly Material[] Materials = [new Material("Uniform") { Color = Color.Hex("#6f6b4f") }, new Material("Kit")];

    private static Mesh Skin => field ??= HumanSkin.Make("Soldier", new Build());

    private static void Soldier(SceneObject model)
    {
        var skeleton = Skeleton.Build(model, HumanLayout.Human);
        model.Add<Animator>();
        var skin = new SceneObject("Body", model.Transform).Add<SkinnedRenderer>();
        skin.Mesh = Skin;
        skin.Bones = skeleton.Bones;
        skin.Materials = Materials;
    }
}
