using System.Runtime;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// A squad on its way from wave 1 to the helicopter, as the menus start it and with all films. The players can't fall, their companions can.
/// A partner plays a copy of the game of his own, on this thread.
/// </summary>
/// <param name="first">The wave to begin with, with the money that one would have had by then.</param>
/// <param name="last">Nobody plays on behind this wave.</param>
internal sealed class SquadClimb(string map, CompanionKind[]? companions, bool hasPartner, int first = 1, int last = ClimbTuning.FinalWave)
{
    private const int LateMoney = 40_000;

    private const float Frame = 1f / 30f, Break = 5f;

    /// <summary>Before these waves it is looked at what is held. By the first, everybody has come at least once.</summary>
    private const int EarlyLook = 51, LateLook = 96;

    /// <summary>Seconds of play after which nobody gets out any more.</summary>
    private const double Longest = 40_000d;

    private readonly List<ScriptedPlayer> _hands = [];
    private double _began;
    private int _bought;

    public string Map => map;

    public Partner? Partner { get; private set; }

    public ClimbWatch Watch { get; private set; } = null!;

    /// <summary>Seconds that the match took.</summary>
    public double Seconds => Clock.PreciseTime - _began;

    public bool GotOut { get; private set; }

    public int Cleared { get; private set; }

    public List<(double Megabytes, HeapCensus Heap)> Memory { get; } = [];

    /// <summary>What his copy of the game has logged.</summary>
    public List<string> PartnersErrors { get; } = [];

    /// <summary>Plays to the report.</summary>
    /// <param name="eachSecond">May leave the match, as long as it comes back to it.</param>
    /// <param name="beforeLoading">Called once, when the game stands and no map does.</param>
    public void Play(int seed, Action? eachSecond = null, Action? beforeLoading = null)
    {
        Texture.PaintsAtOnce = true;
        // As the game's window does.
        GCSettings.LatencyMode = GCLatencyMode.SustainedLowLatency;
        Loop.Begin();
        Loop.Start("");
        Dice.Rules.Seed(seed);
        Dice.Effects.Seed(seed + 1);
        GameSession.SquadInstead = companions;
        beforeLoading?.Invoke();
        if (hasPartner) Partner = TwoPlayers.Match(map);
        else Scenes.LoadNow(map);
        HudIconSet.PaintAll();
        foreach (var place in MapCatalog.All) MenuArt.Card(place.id);
        (_began, Watch) = (Clock.PreciseTime, new ClimbWatch());
        StepFor(0.3f);
        if (first > 1)
        {
            WaveDirector.I!.BeginIntermission(first, Break);
            PlayerCombat.Local!.wallet!.SetMoney(LateMoney);
        }

        while (!GameSession.I!.IsGameOver && WaveDirector.I!.CurrentWave <= last && Seconds < Longest)
        {
            PlaySecond();
            eachSecond?.Invoke();
        }

        (GotOut, Cleared) = (WaveDirector.I!.Extracted, WaveDirector.I.WavesCleared);
        foreach (var line in Partner?.Lines ?? [])
            if (line.StartsWith(nameof(LogLevel.Error), StringComparison.Ordinal)) PartnersErrors.Add(line);
        Partner?.Dispose();
    }

    /// <summary>Everybody fights; between waves they buy, and don't wait for the break to end.</summary>
    public void PlaySecond()
    {
        TakeOver();
        var director = WaveDirector.I!;
        if (director.Phase == WavePhase.Intermission && director.CurrentWave != _bought)
        {
            _bought = director.CurrentWave;
            if (_bought % 10 == 1) Console.WriteLine($"  {map}: wave {_bought} after {Seconds / 60d:0} minutes, {CompanionAI.All.Sum(static one => one.Warps)} times somebody of the squad was put elsewhere");
            if (_bought is EarlyLook or LateLook)
            {
                _hands.RemoveAll(static hand => !hand.Exists());
                Memory.Add((GC.GetTotalMemory(forceFullCollection: true) / 1048576d, new HeapCensus()));
                Partner?.Do(HeapCensus.Compare);
            }

            Shopping.Buy(PlayerCombat.Local!);
            ArmPartner(PlayerCombat.Local!.Current!.data);
        }

        if (director.Phase == WavePhase.Intermission && director.IntermissionTimeLeft > Break) director.ServerSetBreak(Break);
        StepFor(1f);
        if (WaveDirector.I.Exists()) Watch.Look(_hands.Sum(static hand => hand.Shots));
    }

    /// <summary>Both copies, frame by frame; only the host's share is measured.</summary>
    public void StepFor(float seconds)
    {
        for (var left = (int)MathF.Round(seconds / Frame); left > 0; left--)
        {
            Watch.BeginFrame();
            Loop.Step(Frame);
            Watch.EndFrame();
            Partner?.StepAlone(Frame);
        }
    }

    /// <summary>Whoever has no hands yet gets some: at the start, after a resume, and when a partner comes back.</summary>
    private void TakeOver()
    {
        foreach (var player in GameSession.I!.players)
        {
            player.health!.Invulnerable.Hold(this);
            if (player == PlayerCombat.Local) continue;
            // What a guest has no end of, the host must know of.
            player.Object.Get<PlayerNet>()!.Guns.FillAll();
            player.Object.Get<PlayerEquipment>()!.ServerStock(EquipmentUse.Frag, 2);
        }

        if (PlayerCombat.Local.Live() is { } local && local.Object.Get<ClimbingPlayer>() is null)
        {
            var hand = local.Object.Add<ClimbingPlayer>();
            MatchBench.Tough(hand);
            _hands.Add(hand);
        }

        Partner?.Do(static () =>
        {
            if (PlayerCombat.Local.Live() is { } local && local.Object.Get<ClimbingPlayer>() is null) MatchBench.Tough(local.Object.Add<ClimbingPlayer>());
        });
    }

    /// <summary>He gets the same gun as the host.</summary>
    private void ArmPartner(WeaponData gun)
    {
        foreach (var player in GameSession.I!.players)
            if (player != PlayerCombat.Local) player.Object.Get<PlayerNet>()!.Guns.Fill(gun);
        var name = gun.Name;
        Partner?.Do(() =>
        {
            if (PlayerCombat.Local.Live() is { } player && Array.Find(GameAssets.I!.weapons, one => one.Name == name) is { } same && !player.Owns(same, out _)) player.AddWeapon(same, equip: true);
        });
    }
}
