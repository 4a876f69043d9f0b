namespace Quellor;

/// <summary>Soldiers shout what they do and see. The host lets one speak at a time, and nobody say the same again soon.</summary>
public static class EnemyVoice
{
    /// <summary>Metres within which somebody must stand to hear it, and to which it carries at all.</summary>
    private const float Heard = 32f, Carries = 60f;

    private const float Gap = 2.5f, SameAgainAfter = 20f, AircraftAgainAfter = 30f;

    /// <summary>Share by which one man's voice differs from another's, and what of his trade's pitch is heard.</summary>
    private const float Own = 0.04f, OfTrade = 0.25f;

    private static readonly Dictionary<Line, string[]> Words = new()
    {
        [Line.Reloading]      = ["Reloading!", "Changing mag!", "Cover me, reloading!"],
        [Line.GrenadeOut]     = ["Grenade out!", "Frag out!", "Throwing frag!"],
        [Line.FlankLeft]      = ["Flanking left!", "Going left!", "Moving left, cover me!"],
        [Line.FlankRight]     = ["Flanking right!", "Going right!", "Moving right, cover me!"],
        [Line.ManDown]        = ["Man down!", "We lost one!", "Man down, man down!"],
        [Line.MovingUp]       = ["Moving up!", "Pushing up!", "Advancing!"],
        [Line.TargetSpotted]  = ["Target spotted!", "Contact!", "Eyes on target!"],
        [Line.HeavyOnStation] = ["Heavy on station!", "Bulwark moving in!", "Heavy is up, push!"],
        [Line.PlantingCharge] = ["Planting charge!", "Setting charge!", "Charge going down!"],
        [Line.GasOut]         = ["Gas out!", "Gas, gas!", "Canister out!"],
        [Line.StunOut]        = ["Flashbang!", "Flash out!", "Bang out!"],
        [Line.Incoming]       = ["Grenade! Move!", "Grenade! Get clear!", "Frag! Scatter!"],
        [Line.ShieldPush]     = ["Shield up, pushing!", "Shield up! Moving in!", "Stay behind the shield, push!"],
        [Line.ShieldBash]     = ["Get back!", "Out of my way!", "Clear off!"],
        [Line.AirSupport]     = ["Air support inbound!", "Gunship on station!", "Bird's here, keep their heads down!"],
        [Line.Wounded]        = ["I'm hit! I'm down!", "Legs are gone!", "Still in this, I'm down!"],
        [Line.Reviving]       = ["Cover me, getting him up!", "Hang on, I've got you!", "Hold still, pulling you up!"],
        [Line.SmokeOut]       = ["Smoke out!", "Popping smoke!", "Smoke! Move in!"],
        [Line.Observing]      = ["Eyes on! Calling it in!", "Got them in the glass!", "Spotting! Hold them there!"],
        [Line.FireMission]    = ["Fire mission! Shells out!", "Rounds on my mark!", "Target marked! Bring it down!"],
    };

    private static readonly Dictionary<Line, float> Said = [];
    private static float _lastSaid = -99f;

    /// <summary>An occasion to shout. The numbers travel.</summary>
    public enum Line : byte
    {
        Reloading, GrenadeOut, FlankLeft, FlankRight, ManDown, MovingUp, TargetSpotted, HeavyOnStation, PlantingCharge, GasOut, StunOut, Incoming,
        ShieldPush, ShieldBash, AirSupport, Wounded, Reviving, SmokeOut, Observing, FireMission,
    }

    /// <summary>In the order of the recordings.</summary>
    public static string[] Texts(Line line) => Words.GetValueOrDefault(line) ?? [];

    /// <summary>Under which its recordings are found.</summary>
    public static string KeyOf(Line line) => $"Voice/enemy__{line.ToString().ToLowerInvariant()}";

    /// <summary>Host: whether somebody may say this now. If so, it counts as said.</summary>
    public static bool ServerAllow(Line line, Vector3 from)
    {
        var now = Clock.Time;
        var rests = line == Line.AirSupport ? AircraftAgainAfter : SameAgainAfter;
        if (now - _lastSaid < Gap || now - Said.GetValueOrDefault(line, -99f) < rests || !EnemyAI.HumanWithin(from, Heard)) return false;
        Said[line] = _lastSaid = now;
        return true;
    }

    /// <summary>On every peer: heard from where he stands, and read by whoever is near.</summary>
    /// <param name="variant">Any number; it chooses the words.</param>
    public static void Play(EnemyAI who, Line line, byte variant)
    {
        if (Texts(line) is not { Length: > 0 } texts || !PlayerCombat.Local.Exists()) return;
        if (AudioPlayer.ListenerDistance(who.Transform.Position) > Heard) return;
        var (key, take) = (KeyOf(line), variant % texts.Length);
        var pitch = PitchOf(who);
        var shout = SoundBank.NamedAt(key, take);
        AudioPlayer.Play3D(shout, who.Transform.Position + Vector3.UnitY * 1.6f, SoundBank.Trim(key), pitch, Carries, who.Transform);
        Subtitles.ShowEnemy(who.Archetype?.displayName ?? "Hostile", $"<b>{texts[take]}</b>", (shout?.Length ?? 0f) / pitch + 0.6f);
    }

    /// <summary>The same man sounds the same on every peer.</summary>
    public static float PitchOf(EnemyAI who) => (1f + Own * (2f * Maths.Repeat(who.ObjectId * 0.618034f, 1f) - 1f)) * (1f + OfTrade * ((who.Archetype?.voicePitch ?? 1f) - 1f));

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Said.Clear();
        _lastSaid = -99f;
    }
}
