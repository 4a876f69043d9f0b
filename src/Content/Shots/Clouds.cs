/*
 * Photographs the several kinds of cloud one after another in a single yard. Play opens each at
 * the same spot nine units ahead of the stand, then gives it three pictures: from the front, from
 * beyond it looking back, and from its middle. The caller's enumeration drives it, so time moves
 * on only between the names.
 */
namespace Quellor.Content;

/// <summary>Every cloud that somebody opens, as one sees it who stands before it, in it, and with the sun behind it.</summary>
public sealed class Clouds : YardFight
{
    private static readonly (string Name, Action<Vector3> Open)[] Kinds =
    [
        ("smoke", static at => SmokeScreen.Open(at)),
        ("gas", static at => GasCloud.Open(at, 5f, 12f, 0.8f, hurtsEnemies: false)),
        ("poison", static at => PoisonCloud.Open(at, owner: null)),
        ("plague", static at => PlagueCloud.Create(at, 4f, 12f, fog: false, owner: 0)),
        ("fog", static at => PlagueCloud.Create(at, 8f, 12f, fog: true, owner: 0)),
    ];

    public override string Name => "clouds";

    public override IEnumerable<string> Play()
    {
        Enter(20, seed: 7);
        var ahead = Look.Yaw(StandYaw).Forward();
        var at = Stand + ahead * 9f;
        foreach (var (name, open) in Kinds)
        {
            // The last kind left the viewer inside the cloud, so each one starts by going back.
            GoTo(Stand, at + Vector3.UnitY);
            open(at);
            Run(3.5f);
            yield return name;
            GoTo(at + ahead * 9f, at + Vector3.UnitY);
            Run(0.2f);
            yield return $"{name}-behind";
            GoTo(at, at + ahead * 9f + Vector3.UnitY);
            Run(0.2f);
            yield return $"{name}-inside";
            // The next kind opens at this very spot and would mix with what still hangs there.
            foreach (var cloud in Scenes.FindAll<StandingThing>()) cloud.Object.DestroyNow();
        }
    }
}
