namespace Quellor;

/// <summary>What is left of a helicopter: it burns, is good cover for a while, and sinks into the ground. The host says whether it is solid.</summary>
public sealed class KiteWreck : StandingThing
{
    private const float Seconds = 20f, SinksFrom = 18.3f, SinksBy = 1.6f, BurnsDownIn = 2f;

    /// <summary>Metres above the ground at which the middle of the craft lies.</summary>
    private const float LiesAt = 0.75f;

    /// <summary>Metres above the ground from which the fallen lie on it, or lean on it.</summary>
    private const float Leans = 0.6f;

    private static readonly Announcement<(string model, Vector3 at, Degrees yaw, bool solid, Seconds age)> Left = new(SendTo.Everyone, it => Create(it.model, it.at, it.yaw, it.solid, it.age));

    /// <summary>Where flames rise.</summary>
    private static readonly Vector3[] Fires = [new(0f, 1.5f, 0.2f), new(0.6f, 1.1f, -1.6f), new(-0.5f, 0.9f, 2f), new(0f, 0.7f, -4.2f)];

    /// <summary>Around what is solid of it, most of it behind, where the tail lies: the ground that it takes, and where nothing else has room.</summary>
    private static readonly Vector3 Around = new(0f, 0.4f, -0.4f), Taken = new(0.4f, 0.8f, 1.2f), Room = new(1f, 2.8f, 1.8f);

    /// <summary>What is left of its paint.</summary>
    private static readonly Color Charred = new(0.9f, 0.86f, 0.82f);

    private string _model = "";
    private float _yaw, _age, _nextPuff;
    private bool _solid;
    private Vector3 _place;
    private Light _glow = null!;
    private Transform? _craft;

    /// <summary>Metres by which the craft sinks deeper than what is solid of it, until nothing of its tail and blades stands out.</summary>
    private float _deeper;

    /// <summary>Host: for everybody.</summary>
    /// <param name="yaw">After any number of turns. How it lies depends on it, so everybody has to get the same one.</param>
    /// <param name="solid">Unless it would close the only way in from a gate.</param>
    internal static void Leave(string model, Vector3 at, float yaw, bool solid) => Left.Send((model, at, yaw % 360f, solid && !ClosesWay(model, at, yaw % 360f), 0f));

    /// <summary>One lies here.</summary>
    internal static bool Covers(Vector3 place)
    {
        foreach (var wreck in Scenes.FindAll<KiteWreck>())
        {
            var cabin = Cabin(wreck._model);
            if (Bounds.Around(cabin.Center + Around, cabin.Size + Room).Contains(wreck.Transform.InverseTransformPoint(place))) return true;
        }

        return false;
    }

    /// <summary>For the last film: the squad would run through whatever lies, or comes down, this near to its helicopter.</summary>
    internal static void ClearGround(Vector3 zone, float reach)
    {
        foreach (var fall in Scenes.FindAll<KiteFall>())
            if (Maths.FlatDistance(fall.Ends, zone) < reach) fall.Object.Destroy();
        foreach (var wreck in Scenes.FindAll<KiteWreck>())
        {
            if (Maths.FlatDistance(wreck._place, zone) >= reach) continue;
            wreck.TakeFallen();
            wreck.Object.Destroy();
        }
    }

    /// <summary>The squad runs here in the last film. A host who sees none, or not yet, still has it there.</summary>
    internal static bool SpoilsFilm(Vector3 at) =>
        ExtractionEvents.OutroActive && WaveDirector.I.Live() is { } director && Maths.FlatDistance(at, director.ExtractionZone) < ExtractionCast.RunsWithin;

    private static bool ClosesWay(string model, Vector3 at, float yaw)
    {
        List<(Vector3 From, Vector3 To)> ways = [];
        foreach (var region in Scenes.FindAll<SpawnRegion>())
            foreach (var body in Combatant.PlayerSide)
                if (region.points is [var room, ..] && Navigation.Joins(room.Position, body.Transform.Position)) ways.Add((room.Position, body.Transform.Position));
        var trial = new SceneObject("WreckTrial");
        trial.Transform.SetPose(at, Look.Yaw(yaw));
        trial.Add<NavigationObstacle>(way => Lie(way, Cabin(model)));
        var closes = ways.Exists(static way => !Navigation.Joins(way.From, way.To));
        trial.DestroyNow();
        return closes;
    }

    /// <summary>What is solid of it, in its own space. Under two rotors, one behind the other, it is longer.</summary>
    private static Bounds Cabin(string model)
    {
        var (back, front) = model == AircraftArt.DoorGunChopper ? (-5f, 4.4f) : (-2.5f, 3.3f);
        return new Bounds(new Vector3(-1.1f, 0f, back), new Vector3(1.1f, 2.2f, front));
    }

    private static void Lie(NavigationObstacle way, Bounds cabin) => (way.Center, way.Size) = (cabin.Center + Around, cabin.Size + Taken);

    protected override bool RunsOut => true;

    protected override void ShowTo(ulong newcomer) => Left.Send((_model, _place, _yaw, _solid, _age), newcomer);

    protected override void MakeWay()
    {
        // It may have sunk long ago.
        TakeFallen();
        base.MakeWay();
    }

    protected override void OnUpdate()
    {
        var before = _age;
        _age += Clock.Delta;
        if (_age >= Seconds)
        {
            Object.Destroy();
            return;
        }

        var burn = Maths.Clamp01((SinksFrom - _age) / BurnsDownIn);
        _glow.Intensity = burn * (3.2f + 3f * Noise.At(7f * Clock.Time, 0.3f));
        if (burn > 0f && Clock.Time >= _nextPuff) Puff(burn);
        if (before < SinksFrom && _age >= SinksFrom) TakeFallen();
        var sunk = Maths.Clamp01((_age - SinksFrom) / (Seconds - SinksFrom));
        if (sunk <= 0f) return;
        Transform.Position = _place - Vector3.UnitY * (SinksBy * sunk * sunk);
        if (_craft.Exists()) _craft.LocalPosition = Vector3.UnitY * (LiesAt - _deeper * sunk * sunk);
    }

    private static void Create(string model, Vector3 at, float yaw, bool solid, float age)
    {
        // Anything else that can be made may be somebody with a will of his own.
        if (!AircraftArt.Helicopters.Contains(model)) return;
        if (SpoilsFilm(at)) return;
        var body = new SceneObject("HeliWreck");
        body.Transform.SetPose(at, Look.Yaw(yaw));
        body.Add<KiteWreck>(made => (made._model, made._place, made._yaw, made._solid, made._age) = (model, at, yaw, solid, age)).Build();
    }

    /// <summary>The same craft, black, on its side, half in the ground, its blades broken down over it.</summary>
    private void Build()
    {
        _glow = new SceneObject("WreckGlow", Transform).Add<Light>(light => (light.Color, light.Range) = (new Color(1f, 0.5f, 0.18f), 14f));
        _glow.Transform.LocalPosition = Vector3.UnitY * 2f;
        if (AircraftArt.Make(_model, Transform) is not { } craft) return;
        var chance = new Dice((int)StableHash.Of(_model) + (int)(_yaw * 10f));
        _craft = craft.Transform;
        _craft.SetLocalPose(new Vector3(0f, LiesAt, 0f), Look.Euler(chance.Range(3f, 9f), 0f, chance.Range(14f, 24f) * (chance.Chance(0.5f) ? 1f : -1f)));
        for (var seat = 0; seat < AirUnitRules.Seats; seat++) craft.Transform.FindDeep(AircraftArt.Seat + seat)?.Object.DestroyNow();
        craft.Transform.FindDeep(AircraftArt.TailRotor)?.Object.DestroyNow();
        if (craft.Transform.FindDeep(AircraftArt.MainRotor) is { } rotor) rotor.SetLocalPose(rotor.LocalPosition - Vector3.UnitY * 0.5f, Look.Euler(chance.Range(-9f, 9f), chance.Range(0f, 90f), chance.Range(-9f, 9f)));
        var parts = new List<Renderer>();
        craft.GetInChildren(parts);
        foreach (var part in parts) part.Override = new MaterialOverride(Color: Charred, Texture: FxTextures.Burnt, Smoothness: 0.12f);
        _deeper = parts.Max(static part => part.Bounds.Max.Y) - _place.Y - SinksBy;
        if (!_solid) return;
        var cabin = Cabin(_model);
        Object.Add<BoxCollider>(box => (box.Center, box.Size) = (cabin.Center, cabin.Size));
        Object.Add<NavigationObstacle>(way => Lie(way, cabin));
    }

    /// <summary>Whoever lies on it, or leans on it, goes with it.</summary>
    private void TakeFallen()
    {
        if (!_solid) return;
        var hull = Object.Get<BoxCollider>()!.Bounds;
        Ragdoll.MakeWay(hull with { Min = hull.Min with { Y = _place.Y + Leans } });
    }

    private void Puff(float burn)
    {
        _nextPuff = Clock.Time + 0.07f;
        var at = Transform.TransformPoint(Dice.Effects.Pick(Fires));
        Fx.AirFire(
            at + Dice.Effects.InsideSphere() * 0.35f, Vector3.UnitY * Dice.Effects.Range(0.8f, 1.6f), burn * Dice.Effects.Range(0.8f, 1.5f), Dice.Effects.Range(0.3f, 0.55f), new Color(1f, Dice.Effects.Range(0.42f, 0.6f), 0.16f));
        if (!Dice.Effects.Chance(0.6f)) return;
        var grey = Dice.Effects.Range(0.07f, 0.13f);
        Fx.AirSmoke(
            at + Vector3.UnitY * 0.8f, Vector3.UnitY * Dice.Effects.Range(1.2f, 2.2f) + Dice.Effects.InsideSphere() * 0.4f, Dice.Effects.Range(1.6f, 2.8f), Dice.Effects.Range(3.5f, 5.5f),
            new Color(grey, 0.97f * grey, 0.93f * grey, 0.8f * burn));
    }
}
