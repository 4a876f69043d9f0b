/*
 * Runs a host and two partners, one of whom joins half way, through 18,000 ticks with lost and
 * delayed packets, then compares their worlds as text. The host alone spawns, changes and despawns
 * fighters and sends numbered calls. Replicated values may skip steps as long as they end up
 * equal, but the calls must arrive once and in order, which the fighter's static counters record
 * for each peer.
 */
namespace Quellor.Engine.Tests;

/// <summary>Ten minutes of a crowded match over a bad line.</summary>
public sealed class LongMatchTests : EngineTest
{
    private const int Crowd = 60;

    private sealed class Fighter : NetworkComponent
    {
        private static readonly RemoteCall<Fighter, int> Shout = new(SendTo.Everyone, (fighter, number) => Heard(number));

        public readonly Replicated<int> Health = new();
        public readonly Replicated<Vector3> Aim = new();
        public readonly Replicated<byte> Stance = new();
        public readonly ReplicatedText Callsign = new(32);

        public static int LastHeard { get; private set; }

        /// <summary>Calls that came twice, in the wrong order, or not at all.</summary>
        public static int Gaps { get; private set; }

        /// <summary>
        /// The caller numbers the calls across all fighters, so their order is checked between
        /// objects too and not only within one.
        /// </summary>
        public void ShoutRpc(int number) => Shout.Send(this, number);

        public override string ToString() => $"{ObjectId}: {Health} {Aim} {Stance} {Callsign} at {Transform.Position}";

        private static void Heard(int number)
        {
            // Zero means that nothing was heard yet, so a late partner may begin at any number.
            // After 5 only 6 is right; another 5 or a 7 counts as a gap.
            if (LastHeard > 0 && number != LastHeard + 1) Gaps++;
            LastHeard = number;
        }
    }

    private static void Define() => Templates.Define("Fighter", root =>
    {
        root.Add<NetworkObject>();
        root.Add<NetworkTransform>();
        root.Add<Fighter>();
    });

    /// <summary>
    /// Sorted by id, because peers needn't find their objects in the same order.
    /// </summary>
    private static string Everything() => string.Join('\n', Scenes.FindAll<Fighter>().OrderBy(one => one.ObjectId));

    [Fact]
    public void All_peers_agree_after_ten_minutes_of_loss_and_delay()
    {
        Define();
        using var partner = Partner.Join(Define, delay: 0.08f, jitter: 0.03f, loss: 0.05f);
        // The fixed seed makes the run repeatable. It also decides whether somebody falls in the
        // last tick, after which the crowd isn't filled up again and would be one short of 60.
        var dice = new Dice(3);
        var crowd = new List<Fighter>();
        var calls = 0;
        Partner? late = null;
        for (var tick = 0; tick < 10 * 60 * 30; tick++)
        {
            while (crowd.Count < Crowd)
            {
                var fighter = Templates.Find("Fighter")!.Spawn(dice.InsideSphere() * 50f).Get<Fighter>()!;
                fighter.Callsign.Value = $"Fighter {tick}";
                fighter.NetworkObject!.Spawn();
                crowd.Add(fighter);
            }

            for (var i = 0; i < 4; i++)
            {
                var fighter = dice.Pick(crowd);
                fighter.Health.Value = dice.Range(0, 100);
                fighter.Aim.Value = dice.InsideSphere();
                fighter.Stance.Value = (byte)dice.Range(0, 8);
                fighter.Transform.Position += dice.InsideSphere();
                fighter.ShoutRpc(++calls);
            }

            if (dice.Chance(0.05f))
            {
                var fallen = dice.Pick(crowd);
                crowd.Remove(fallen);
                fallen.NetworkObject!.Despawn();
            }

            // Tick 9,000 is five minutes in, so this partner has to catch up with a crowd that has
            // long been changing.
            if (tick == 5 * 60 * 30) late = Partner.Join(Define, delay: 0.08f, jitter: 0.03f, loss: 0.05f);
            Partner.Step(1f / 30f);
        }

        // Three quiet seconds let what was lost be sent again before the worlds are compared.
        Partner.Play(3f, 1f / 30f);
        var world = Everything();
        Assert.Equal(Crowd, world.Split('\n').Length);
        foreach (var peer in new[] { partner, late! })
        {
            Assert.Equal(world, peer.Get(Everything));
            // Four calls in each of 18,000 ticks make 72,000, and both partners must have heard
            // the last one.
            Assert.Equal((0, calls), (peer.Get(() => Fighter.Gaps), peer.Get(() => Fighter.LastHeard)));
        }

        late!.Dispose();
    }
}
