namespace Quellor;

/// <summary>The models of all that flies, and what they call the parts that move, shine or smoke. A model has those that it needs.</summary>
public static class AircraftArt
{
    /// <summary>One tells them apart by outline: slim with a gun under its chin, broad with rockets under drooping wings, an old bubble with men in its doors, a long cabin.</summary>
    public const string Gunship = "Gunship", RocketGunship = "RocketGunship", MilitiaChopper = "MilitiaChopper", Transport = "TransportHelicopter";

    /// <summary>Those of bosses: a beast with a cannon for a nose, two rotors one behind the other, two on one mast over racks as large as the cabin.</summary>
    public const string AttackHelicopter = "AttackHelicopter", DoorGunChopper = "DoorGunChopper", RocketHeli = "RocketHeli";

    public static readonly string[] Helicopters = [Gunship, RocketGunship, MilitiaChopper, Transport, AttackHelicopter, DoorGunChopper, RocketHeli];

    /// <summary>The one that rams, and the one that drops grenades.</summary>
    public const string Hornet = "HornetDrone", Bomber = "BomberDrone";

    public const string Rocket = "AircraftRocket";

    /// <summary>Turn about their own y axis. Their meshes are the blades as they stand still.</summary>
    public const string MainRotor = "MainRotor", TailRotor = "TailRotor";

    /// <summary>Turns left and right; in it the gun, which goes up and down; at its end the muzzle.</summary>
    public const string Turret = "Turret", Gun = "Gun", Muzzle = "Muzzle";

    /// <summary>Where rockets leave.</summary>
    public const string PodLeft = "PodLeft", PodRight = "PodRight";

    /// <summary>What the pods of some hang in, so that they can bow.</summary>
    public const string RackLeft = "RackLeft", RackRight = "RackRight";

    /// <summary>Where soldiers climb out.</summary>
    public const string DoorLeft = "DoorLeft", DoorRight = "DoorRight";

    /// <summary>Men in the doors, numbered: the first half of them on the left.</summary>
    public const string Seat = "Seat";

    public const string Beacon = "Beacon", Lamp = "Lamp", Exhaust = "Exhaust";

    /// <summary>Of drones: what opens to let a grenade go, the grenade, and the parts that show whose it is and what it is about.</summary>
    public const string ClawLeft = "ClawLeft", ClawRight = "ClawRight", Grenade = "Grenade", Lights = "Lights", Eye = "Eye", Propeller = "Propeller";

    /// <summary>Null while the content has no such thing.</summary>
    public static SceneObject? Make(string model, Transform? parent) => Templates.Find(model)?.Spawn(parent: parent);

    /// <summary>Meshes are made with the first of each model: better while a map loads than when it flies in.</summary>
    private static void Prepare()
    {
        foreach (var model in (ReadOnlySpan<string>)[.. Helicopters, Hornet, Bomber, Rocket]) _ = Templates.Find(model)?.Prototype;
    }

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void HookMaps() => MapCatalog.WhenLoaded(static _ => Prepare());
}
