namespace Quellor;

/// <summary>Soldiers shout when something dangerous begins. The host lets one speak at a time, and nobody say the same again soon.</summary>
public static class EnemyVoice
{
    /// <summary>Metres within which somebody must stand to hear it, and to which it carries at all.</summary>
    private const float Heard = 32f, Carries = 60f;

    private const float Gap = 2.5f, SameAgainAfter = 20f;

    /// <summary>Share by which one man's voice differs from another's.</summary>
    private const float Own = 0.04f;

    private const string NameColour = "CC563D";

    /// <summary>What the shouts mean, for whoever reads.</summary>
    private static readonly string[][] Texts =
    [
        /* GrenadeOut     */ ["Grenade out!", "Frag out!", "Throwing frag!"],
        /* HeavyOnStation */ ["Heavy on station!", "Bulwark moving in!", "Heavy is up, push!"],
        /* PlantingCharge */ ["Planting charge!", "Setting charge!", "Charge going down!"],
        /* GasOut         */ ["Gas out!", "Gas, gas!", "Canister out!"],
        /* StunOut        */ ["Flashbang!", "Flash out!", "Bang out!"],
        /* ShieldBash     */ ["Get back!", "Out of my way!", "Clear off!"],
        /* SmokeOut       */ ["Smoke out!", "Popping smoke!", "Smoke! Move in!"],
        /* FireMission    */ ["Fire mission! Shells out!", "Rounds on my mark!", "Target marked! Bring it down!"],
    ];

    private static readonly Dictionary<Line, float> Said = [];
    private static float _lastSaid = -99f;

    public enum Line : byte { GrenadeOut, HeavyOnStation, PlantingCharge, GasOut, StunOut, ShieldBash, SmokeOut, FireMission }

    /// <summary>Host: whether somebody may say this now. If so, it counts as said.</summary>
    public static bool ServerAllow(Line line, Vector3 from)
    {
        var now = Clock.Time;
        if (now - _lastSaid < Gap || now - Said.GetValueOrDefault(line, -99f) < SameAgainAfter || !EnemyAI.HumanWithin(from, Heard)) return false;
        Said[line] = _lastSaid = now;
        return true;
    }

    public static void Play(EnemyAI who, Line line)
    {
        var (cry, volume) = line == Line.PlantingCharge ? ("Voice/effort__grunt", 0.8f) : ("Voice/effort__shout", 0.95f);
        var pitch = 1f + Own * (2f * Maths.Repeat(who.ObjectId * 0.618034f, 1f) - 1f);
        AudioPlayer.Play3D(SoundBank.Named(cry), who.Transform.Position + Vector3.UnitY * 1.6f, volume, pitch, Carries);
        // Each man has his own way to say it, the same on every peer.
        if (PlayerCombat.Local.Live() is { } listener && Vector3.Distance(listener.Transform.Position, who.Transform.Position) <= Heard)
            Subtitles.Show(who.Archetype?.displayName ?? "Hostile", NameColour, $"<b>{Texts[(int)line][who.ObjectId % 3]}</b>", 0f);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Said.Clear();
        _lastSaid = -99f;
    }
}
