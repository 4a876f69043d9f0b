using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>An empty yard where a player meets one soldier, whose feet stay where they are unless a test lets him walk.</summary>
public sealed class TrickYard : SceneDefinition
{
    public override string Name => "TrickYard";

    private static PlayerCombat Player => PlayerCombat.Local!;

    public override void Build()
    {
        var kit = new MapKit(new Palette(), seed: 1);
        kit.Block("Concrete floor", (-45f, 45f), (-45f, 45f), (-1f, 0f), kit.Palette.Concrete);
        kit.PlayArea((-45f, 45f), (-45f, 45f));
        MatchObjects.Place(kit, (default, 0f), (new Vector3(2f, 0f, 0f), 0f));
        kit.Survey(new Bounds(new Vector3(-50f, -1f, -50f), new Vector3(50f, 9f, 50f)));
    }

    /// <summary>The player stands in the middle and looks north. No wave comes.</summary>
    public static void Enter()
    {
        Scenes.Define<TrickYard>();
        Scenes.LoadNow("TrickYard");
        WaveDirector.I!.startWave = 20;
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        Player.health!.Invulnerable.Hold(Player);
    }

    /// <summary>Somebody to the north who looks at the player.</summary>
    public static EnemyAI Meet(EnemyRole role, float ahead, float aside = 0f, EnemyVariant variant = EnemyVariant.None, bool walks = false)
    {
        var enemy = EnemyPool.Spawn(role, Player.Transform.Position + new Vector3(aside, 0f, ahead), 180f, variant);
        Loop.StepFor(0.05f);
        if (enemy.Object.Get<NavigationAgent>() is { } legs) legs.Enabled = walks;
        return enemy;
    }

    /// <summary>Across the yard, this far north of the player.</summary>
    public static void Wall(float ahead, float height)
    {
        var wall = new SceneObject("Wall") { Transform = { Position = Player.Transform.Position + new Vector3(0f, height * 0.5f, ahead) } };
        wall.Add<BoxCollider>(box => box.Size = new Vector3(30f, height, 0.4f));
    }

    /// <summary>A thin one right behind this place, seen from the south. Everybody knows the way around it.</summary>
    public static float WallBehind(Vector3 place)
    {
        var wall = new SceneObject("Thin wall") { Transform = { Position = place + new Vector3(0f, 1.5f, 0.45f) } };
        wall.Add<BoxCollider>(static box => box.Size = new Vector3(8f, 3f, 0.1f));
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        return wall.Transform.Position.Z;
    }

    /// <summary>From west to east, 8 m above this place.</summary>
    public static void HangCable(Vector3 ground)
    {
        var middle = ground + Vector3.UnitY * 8f;
        var cable = Wire.Mesh("Cable", (middle - Vector3.UnitX * 6f, middle + Vector3.UnitX * 6f, 0f));
        new SceneObject("Cable").Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material) = (cable, Wire.Look));
        SkyCheck.ResetStatics();
    }

    /// <summary>Gives the middle of a deck in the north, 3 m up. There is room below it, and a ramp leads up from the south.</summary>
    public static Vector3 Deck()
    {
        var deck = new SceneObject("Deck") { Transform = { Position = new Vector3(0f, 2.85f, 32f) } };
        deck.Add<BoxCollider>(static box => box.Size = new Vector3(3f, 0.3f, 3f));
        var ramp = new SceneObject("Ramp") { Transform = { Position = new Vector3(0f, 1.4f, 25.75f), Rotation = Look.Along(new Vector3(0f, 3f, 9.5f)) } };
        ramp.Add<BoxCollider>(static box => box.Size = new Vector3(2f, 0.2f, 10f));
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        return new Vector3(0f, 3f, 32f);
    }

    public static bool Until(Func<bool> happens, float seconds)
    {
        for (; seconds > 0f; seconds -= 1f / 30f)
        {
            if (happens()) return true;
            Loop.StepFor(1f / 30f, 1f / 30f);
        }

        return happens();
    }
}
