namespace Quellor.Content;

/// <summary>
/// The models of people, by the names under which the game finds them. Each is a skeleton with an animator that has no controller yet,
/// a clothed body, and gear in renderers of its own, which can be hidden, tinted or replaced one by one.
/// </summary>
internal static class BodyModels
{
    private static readonly GearColors Enemy = new(Cloth: "#3d3f38", Hard: "#44483f", Dark: "#24262a", Accent: "#b4472c");
    private static readonly GearColors Scout = new(Cloth: "#4a4637", Hard: "#55503e", Dark: "#2a2926", Accent: "#6b3a2c");
    private static readonly GearColors Armour = new(Cloth: "#4b4f46", Hard: "#3a3e3b", Dark: "#1f2225", Accent: "#c2542e");

    private static readonly Physique Soldier = new(Mask: "#2d2e2b", Hands: "#2b2c2a", Boots: "#35302a");
    private static readonly Physique Light = new(Trunk: 0.95f, Arms: 0.95f, Legs: 0.93f, Mask: "#3a352b", Face: "#a9785a", Hands: "#3a352b", Boots: "#41362c", Sleeves: false);
    private static readonly Physique Heavy = new(Trunk: 1.24f, Arms: 1.55f, Legs: 1.4f, Neck: 1.3f, Mask: "#1f2225", Hands: "#1f2225", Boots: "#26282a");

    private static readonly Dictionary<string, Mesh> Made = [];

    /// <summary>Those of one build share what is under their gear until it is sewn on.</summary>
    private static readonly System.Collections.Concurrent.ConcurrentDictionary<Physique, Lazy<Mesh>> Skins = [];

    /// <summary>How the bodies of whole soldiers are made, by their names.</summary>
    private static readonly Dictionary<string, Func<Mesh>> Recipes = [];

    /// <summary>In the order in which pictures show them.</summary>
    public static readonly string[] Names = ["Body_Soldier_01", "Body_Soldier_02", "Body_Light_01", "Body_Heavy_01", "Body_Player_01"];

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Define("Body_Soldier_01", Soldier, "Field grey",
            ("Gear_Vest_01", name => Gear.Vest(name, Enemy)), ("Gear_Helmet_01", name => Gear.Helmet(name, Enemy, headset: false)), ("Gear_Goggles_01", name => Gear.Goggles(name, Enemy)), ("Gear_Pads_01", name => Gear.Pads(name, Enemy)));
        Define("Body_Soldier_02", Soldier, "Field grey",
            ("Gear_Vest_02", name => Gear.Vest(name, Enemy, magazines: 2, radio: false)), ("Gear_Helmet_02", name => Gear.Helmet(name, Enemy)), ("Gear_Goggles_01", name => Gear.Goggles(name, Enemy)),
            ("Gear_Pads_02", name => Gear.Pads(name, Enemy, holster: false)), ("Gear_Backpack_02", name => Gear.Backpack(name, Enemy, large: false)));
        Define("Body_Light_01", Light, "Dust", ("Gear_Rig_01", name => Gear.ChestRig(name, Scout)), ("Gear_Hat_01", name => Gear.HatAndScarf(name, Scout)), ("Gear_Glasses_01", name => Gear.Glasses(name, Scout)));
        Define("Body_Heavy_01", Heavy, "Padding", ("Gear_BombSuit_01", name => Gear.BombSuit(name, Armour, Heavy)));
    }

    /// <summary>A body under its name; meshes are made when it is first needed.</summary>
    public static void Define(string name, Physique build, string uniform, params (string Name, Func<string, Mesh> Make)[] gear)
    {
        Assets.Define(name, () => Once(name, () => HumanSkin.Make(name, build)));
        foreach (var piece in gear) Assets.Define($"{name}/{piece.Name}", () => Once($"{name}/{piece.Name}", () => piece.Make(piece.Name)));
        Templates.Define(name, model =>
        {
            var skeleton = Skeleton.Build(model, HumanLayout.Human);
            model.Add<Animator>();
            Wear(skeleton, "Body", Assets.Load<Mesh>(name)!, Uniforms.Find(uniform), KitTexture.Material);
            foreach (var piece in gear) Wear(skeleton, piece.Name, Assets.Load<Mesh>($"{name}/{piece.Name}")!, KitTexture.Material);
        });
    }

    /// <summary>A body with its gear sewn on: two pictures drawn instead of many, for those who come in crowds.</summary>
    /// <param name="add">What can't be sewn on, or null.</param>
    public static void DefineWhole(string name, Physique build, string uniform, Action<Skeleton>? add, params (string Name, Func<string, Mesh> Make)[] gear)
    {
        Recipes[name] = () => Sew(name, Skins.GetOrAdd(build, static own => new Lazy<Mesh>(() => HumanSkin.Make("Skin", own))).Value, [.. gear.Select(piece => piece.Make(piece.Name))]);
        Assets.Define(name, () => Once(name, Recipes[name]));
        Templates.Define(name, model =>
        {
            var skeleton = Skeleton.Build(model, HumanLayout.Human);
            model.Add<Animator>();
            Wear(skeleton, "Body", Assets.Load<Mesh>(name)!, Uniforms.Find(uniform), KitTexture.Material);
            add?.Invoke(skeleton);
        });
        // His body is made with all others, but what can't be sewn on isn't.
        if (add is not null) MakeForMatch([name]);
    }

    /// <summary>Makes the bodies of all soldiers, on all cores.</summary>
    public static void Prepare()
    {
        var missing = Recipes.Keys.Where(name => !Made.ContainsKey(name)).ToArray();
        var meshes = new Mesh[missing.Length];
        Parallel.For(0, missing.Length, i => meshes[i] = Recipes[missing[i]]());
        for (var i = 0; i < missing.Length; i++) Made[missing[i]] = meshes[i];
        foreach (var name in Recipes.Keys) WarmUp.Add(Made[name]);
    }

    /// <summary>All gear joins the part of the body that carries its colours in its vertices.</summary>
    private static Mesh Sew(string name, Mesh body, Mesh[] gear)
    {
        Mesh[] all = [body, .. gear];
        var indices = new List<int>(body.Indices);
        var first = body.Positions.Length;
        foreach (var piece in gear)
        {
            indices.AddRange(piece.Indices.Select(index => index + first));
            first += piece.Positions.Length;
        }

        var cloth = body.Parts[0];
        return new Mesh
        {
            Name = name, Positions = [.. all.SelectMany(piece => piece.Positions)], Normals = [.. all.SelectMany(piece => piece.Normals)], Coordinates = [.. all.SelectMany(piece => piece.Coordinates)],
            Weights = [.. all.SelectMany(piece => piece.Weights)], BindPoses = body.BindPoses,
            Indices = [.. indices], Parts = [cloth, new SubMesh(cloth.Count, indices.Count - cloth.Count)],
        }.Paint(() => [.. all.SelectMany(piece => piece.Colors)]).Changed();
    }

    /// <summary>Has things made while a match loads: nobody holds up a fight by being the first to raise one.</summary>
    public static void MakeForMatch(string[] templates) => Scenes.Loaded += _ =>
    {
        if (Scenes.FindFirst<WaveDirector>() is null) return;
        foreach (var name in templates) Ready(name);
    };

    /// <summary>Made once and put away again. One that is missing holds up none of the others.</summary>
    internal static void Ready(string template)
    {
        if (Templates.Find(template) is { } model) model.Spawn().DestroyNow();
        else Log.Warn($"[Art] The model \"{template}\" is missing.");
    }

    /// <summary>Meshes never change, so one process makes each only once, however many runs it plays.</summary>
    public static Mesh Once(string name, Func<Mesh> make) => Made.TryGetValue(name, out var known) && known.Exists() ? known : Made[name] = make();

    /// <summary>Dresses a body in a mesh that was modelled for it.</summary>
    public static SkinnedRenderer Wear(Skeleton body, string name, Mesh mesh, params Material[] materials)
    {
        var renderer = new SceneObject(name, body.Transform) { Layer = body.Object.Layer }.Add<SkinnedRenderer>();
        renderer.Mesh = mesh;
        renderer.Bones = body.Bones;
        renderer.Materials = materials;
        // Room for every pose, lying down included.
        renderer.PoseBounds = new Bounds(new Vector3(-1.3f, -0.2f, -1.7f), new Vector3(1.3f, 2.1f, 1.5f));
        return renderer;
    }
}
