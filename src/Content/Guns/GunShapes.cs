namespace Quellor.Content;

/// <summary>What each gun looks like: one short recipe each, by class in the files beside this one. <c>./shots guns</c> shows them all.</summary>
internal static partial class GunShapes
{
    private static readonly Dictionary<string, Func<GunModel>> Recipes = WithRewards(new()
    {
        ["Pike9"] = Pike9, ["Dirk6"] = Dirk6, ["Glaive10"] = Glaive10, ["Poleaxe44"] = Poleaxe44, ["Halberd5"] = Halberd5,
        ["Gnat"] = Gnat, ["Gadfly"] = Gadfly, ["Skeeter"] = Skeeter,
        ["Wasp"] = Wasp, ["Mantis"] = Mantis, ["Locust"] = Locust, ["Cicada"] = Cicada,
        ["Kestrel"] = Kestrel, ["Harrier"] = Harrier, ["Osprey"] = Osprey, ["Goshawk"] = Goshawk, ["Shrike"] = Shrike,
        ["Bison"] = Bison, ["Warthog"] = Warthog, ["Mammoth"] = Mammoth,
        ["Mauler"] = Mauler, ["Thresher"] = Thresher, ["Ravager"] = Ravager, ["Winnower"] = Winnower,
        ["E_Thunderer"] = Thunderer, ["E_Bombard"] = Bombard, ["E_Fumigator"] = Fumigator,
        ["E_Rotary"] = Rotary, ["E_Flamer"] = Flamer, ["E_Machete"] = Machete, ["RocketLauncher"] = RocketLauncher,
        ["Homestead"] = Homestead, ["Longreach"] = Longreach, ["Keeneye"] = Keeneye, ["Farwatch"] = Farwatch, ["Crosswind"] = Crosswind,
    });

    /// <summary>Each is made once, by whoever needs it first: a match, a page of the menu, or the thread that works ahead of both.</summary>
    private static readonly Dictionary<string, Lazy<GunModel>> Models = Recipes.ToDictionary(static gun => gun.Key, static gun => new Lazy<GunModel>(gun.Value));

    public static string TemplateOf(string gun) => $"Gun_{gun}";

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        foreach (var gun in Recipes.Keys) Templates.Define(TemplateOf(gun), made => Of(gun).Fill(made));
        Assets.Define("GunsmithArt", () => new GunsmithArt
        {
            models = AttachmentModels.Sets, ironRear = Templates.Find("Iron_Rear"), ironFront = Templates.Find("Iron_Front"), riser = Templates.Find("Optic_Riser"),
            reticleChevron = Reticles.Chevron, reticleMil = Reticles.Mil,
            camos = Camouflage.Patterns, camoPaint = Camouflage.Paint,
            sockets = static art => Named(art)?.Sockets, sightVariants = static art => Named(art)?.Variants,
        });
        Assets.Define("ArtRegistry", () => new ArtRegistry
        {
            weapons = [.. Recipes.Keys.Select(gun => new ArtRegistry.WeaponArt(gun, Templates.Find(TemplateOf(gun))!))],
            roles = SoldierModels.ByRole(),
            variants = SoldierModels.ByVariant(),
            riotShield = Templates.Find(RiotShield.Name),
        });
        Scenes.Loaded += _ =>
        {
            foreach (var material in (Material[])[GunMaterials.Metal, GunMaterials.Polymer])
            {
                var painted = material.Copy("Gun_Painted");
                (painted.Effect, painted.Detail) = (Camouflage.Paint, Texture.White);
                WarmUp.Add(painted);
            }

            if (Scenes.FindFirst<WaveDirector>() is not null) Prepare();
        };
    }

    /// <summary>Makes all models while a map loads, so that no purchase and no fallen enemy holds up the game.</summary>
    public static void Prepare() => Parallel.ForEach(Models.Values, static model => _ = model.Value);

    private static GunModel? Named(string template) => Recipes.Keys.FirstOrDefault(gun => TemplateOf(gun) == template) is { } gun ? Of(gun) : null;

    /// <summary>Made when it is first needed. Any thread may ask.</summary>
    public static GunModel Of(string gun) => Models[gun].Value;
}
