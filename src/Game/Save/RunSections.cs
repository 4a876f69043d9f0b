using System.Text.Json;

namespace Quellor;

/// <summary>How the run began. A run that goes on reads it before anybody is on the map.</summary>
public sealed class CheckpointRunSection : IRunSaveSection
{
    public string SaveKey => CheckpointRules.SectionKey;

    public string? CaptureRunState() => CheckpointRun.Encoded;

    public void RestoreRunState(string text) { }

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void Install() => RunSave.Register(new CheckpointRunSection());
}

/// <summary>How far the squad is on its way to the helicopter of wave 100.</summary>
public sealed class ClimbRunSaveSection : IRunSaveSection
{
    public string SaveKey => "climb";

    public string? CaptureRunState() =>
        WaveDirector.I.Live() is { IsSpawned: true, IsServer: true } director && !NightmareRules.IsWave(director.CurrentWave) ? Records.Write(director.Capture()) : null;

    public void RestoreRunState(string text)
    {
        if (WaveDirector.I.Live() is not { } director) return;
        try
        {
            var state = JsonSerializer.Deserialize<ClimbState>(text, Records.Json);
            if (!director.Restore(state)) Log.Warn($"[Climb] The saved climb state was refused (version {state.version}, wave {state.wave})");
        }
        catch (JsonException fault)
        {
            Log.Warn($"[Climb] The saved climb state could not be read: {fault.Message}");
        }
    }

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void Install() => RunSave.Register(new ClimbRunSaveSection());
}

/// <summary>What the host's companions fire. By what he carries now, perhaps a riot shield and a pistol, they would begin with pistols again.</summary>
public sealed class SquadGunsRunSaveSection : IRunSaveSection
{
    public string SaveKey => "squadguns";

    public string? CaptureRunState()
    {
        if (PlayerCombat.Local.Live() is not { } player || GameSession.I.Live() is not { } session) return null;
        var squad = CompanionAI.SquadOf(player).Where(static one => !one.IsLeftBehind).Select(static one => $"{one.kind}:{one.Primary?.data.Name}");
        // With a partner most of them are at home.
        return string.Join(';', squad.Concat(session.GunsAtHome.Select(static one => $"{one.Key}:{one.Value.Name}")));
    }

    public void RestoreRunState(string text)
    {
        if (PlayerCombat.Local.Live() is not { } player || GameSession.I.Live() is not { } session) return;
        var squad = CompanionAI.SquadOf(player);
        foreach (var armed in text.Split(';'))
        {
            if (armed.Split(':') is not [var name, var id] || !Enum.TryParse(name, out CompanionKind kind) || RunSave.FindWeapon(id) is not { } gun) continue;
            if (squad.Find(one => one.kind == kind) is { } companion) companion.RunSaveArm(gun);
            else session.GunsAtHome[kind] = gun;
        }
    }

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void Install() => RunSave.Register(new SquadGunsRunSaveSection());
}
