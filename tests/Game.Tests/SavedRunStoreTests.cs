/*
 * Tests what becomes of saved runs on disk. The first tests drive a RunSaveStore in a temporary
 * folder and share its signer, so they can sign files that the store never wrote. Later ones go
 * through the static RunSave and the key files in the data folder, and the last two through the
 * menu. A new run passes through Temp on its way to Main, and ResetStatics stands for a new start
 * of the game.
 */
namespace Quellor.Game.Tests;

/// <summary>Saved runs on a disk that fails, fills up, or loses its power.</summary>
public sealed class SavedRunStoreTests : GameTest
{
    /// <summary>
    /// Must be the mapId that Full gives its run, since Run leaves it alone.
    /// </summary>
    private const string Map = "zirodidez";

    private readonly string _folder = Directory.CreateTempSubdirectory("quellor-test-").FullName;
    private readonly RunSaveSigner _signer = new(new byte[32]);
    private readonly RunSaveStore _store;

    public SavedRunStoreTests() => _store = new RunSaveStore(_folder, _signer);

    public override void Dispose()
    {
        Directory.Delete(_folder, recursive: true);
        base.Dispose();
    }

    private string Main => _store.PathFor(Map);

    private string Temp => _store.TempPathFor(Map);

    private static RunSaveFile Run(uint seq, ulong id = 5)
    {
        var run = SavedRunFormatTests.Full();
        (run.seq, run.runId, run.gameVersion) = (seq, id, RunSave.GameVersion);
        return run;
    }

    /// <summary>
    /// Null stands for any other status. Loading is more than reading: it also takes over a
    /// finished Temp or clears away a useless one.
    /// </summary>
    private uint? Kept() => _store.Load(Map, out var run) == RunSaveStatus.Ok ? run!.seq : null;

    /// <summary>The power goes while the new file is written, after that, and when it has the place of the old one.</summary>
    [Fact]
    public void A_power_cut_at_any_moment_leaves_the_old_run_or_the_new_one()
    {
        Assert.True(_store.Write(Run(1)));
        var (before, after) = (File.ReadAllBytes(Main), RunSaveCodec.Encode(Run(2))!);
        // Steps by 211 bytes, but stops one byte short of the end and at the end itself. A file of
        // 1000 bytes gives 0, 211, 422, 633, 844, 999, 1000.
        for (var written = 0; written <= after.Length; written += written < after.Length - 1 ? Math.Min(211, after.Length - 1 - written) : 1)
        {
            // Each round starts over: run 1 is on disk and committed, run 2 is only allowed beside
            // it. Run 2 may win only when Temp holds all of its bytes.
            File.WriteAllBytes(Main, before);
            _signer.Commit(Map, before);
            _signer.Allow(Map, after);
            File.WriteAllBytes(Temp, after[..written]);
            Assert.Equal(written < after.Length ? 1u : 2u, Kept());
            Assert.False(File.Exists(Temp));
        }

        // The last round put run 2 into Main, so it loads again with Temp gone.
        Assert.Equal(2u, Kept());
        Assert.True(_store.Write(Run(3)));
        Assert.Equal(3u, Kept());

        // It was all there but for its signature.
        File.WriteAllBytes(Temp, RunSaveCodec.Encode(Run(4))!);
        // The tuple is evaluated from left to right, so Kept has dealt with Temp before Exists
        // looks.
        Assert.Equal((3u, false), (Kept(), File.Exists(Temp)));
    }

    [Fact]
    public void A_full_disk_costs_the_new_save_only()
    {
        _store.Write(Run(1));
        // Nothing can be written where a folder stands.
        Directory.CreateDirectory(Temp);
        // Write reports the failure as false and doesn't throw. The old run must keep its
        // signature through this, or it would be refused below.
        Assert.False(_store.Write(Run(2)));
        Directory.Delete(Temp);
        Assert.Equal(1u, Kept());
        Assert.True(_store.Write(Run(3)));
        Assert.Equal(3u, Kept());
    }

    [Fact]
    public void A_power_cut_and_then_a_full_disk_cost_no_run()
    {
        _store.Write(Run(1));
        // The power goes when the new file is signed, but not there yet.
        _signer.Allow(Map, RunSaveCodec.Encode(Run(2))!);
        Assert.Equal(1u, Kept());
        Directory.CreateDirectory(Temp);
        // Run 2 was signed without a file, and now run 3 can't be written; neither may cost run 1
        // its signature.
        Assert.False(_store.Write(Run(3)));
        Directory.Delete(Temp);
        Assert.Equal(1u, Kept());
    }

    [Fact]
    public void A_file_that_another_program_holds_is_kept()
    {
        _store.Write(Run(1));
        // A file that can't be opened is Unreadable, not Malformed, as it may well be whole. It
        // loads again once the stream is closed.
        using (new FileStream(Main, FileMode.Open, FileAccess.ReadWrite, FileShare.None)) Assert.Equal(RunSaveStatus.Unreadable, _store.Load(Map, out _));
        Assert.Equal(1u, Kept());
    }

    [Fact]
    public void Only_the_last_file_of_this_install_counts()
    {
        _store.Write(Run(1));
        var old = File.ReadAllBytes(Main);
        _store.Write(Run(2));
        // The old file is whole and was once accepted, but the signature moved on with run 2.
        File.WriteAllBytes(Main, old);
        Assert.Equal(RunSaveStatus.Malformed, _store.Load(Map, out _));

        _store.Write(Run(4));
        // It has the same seq and a fitting checksum, since Encode makes it; only the signature
        // tells that the money changed.
        var edited = Run(4);
        edited.players[0].money++;
        File.WriteAllBytes(Main, RunSaveCodec.Encode(edited)!);
        Assert.Null(Kept());

        _store.Write(Run(5));
        File.Move(Main, _store.PathFor("redline"));
        Assert.Equal(RunSaveStatus.Malformed, _store.Load("redline", out _));
        Assert.True(_store.Delete("redline") && _store.Delete("../../etc"));
    }

    [Fact]
    public void A_rehearsal_leaves_nothing_behind_and_the_run_that_waits_as_it_is()
    {
        Assert.True(RunSave.Write(Run(1)));
        RunSave.Rehearse(Run(2));
        RunSave.ResetStatics();
        Assert.Equal((RunSaveStatus.Ok, 1u), (RunSave.LoadChecked(Map, out var run), run?.seq));
        Assert.Single(Directory.GetFiles(RunSave.Folder));
    }

    /// <summary>Both files of the key look alike, so only what was signed tells which one is damaged.</summary>
    [Theory]
    [InlineData("run-key")]
    [InlineData("run-key-copy")]
    public void One_wrong_byte_in_the_key_costs_no_run(string damaged)
    {
        Assert.True(RunSave.Write(Run(1)));
        var whole = File.ReadAllBytes(DataFolder.At(damaged));
        File.WriteAllBytes(DataFolder.At(damaged), [.. whole[..9], (byte)(whole[9] ^ 4), .. whole[10..]]);
        // Another program looks at the run just then: nobody can tell, and nothing is judged.
        using (new FileStream(Directory.GetFiles(RunSave.Folder)[0], FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            RunSave.ResetStatics();
            Assert.Null(RunSave.Peek(Map));
        }

        // The null was not remembered: with the file free again the run is found, and by then the
        // damaged key file has its old bytes back.
        Assert.Equal(37, RunSave.Peek(Map)?.wavesCleared);
        Assert.Equal(whole, File.ReadAllBytes(DataFolder.At(damaged)));
    }

    [Fact]
    public void The_menu_hears_why_a_run_is_gone()
    {
        Assert.True(RunSave.Write(Run(1)));
        // If Peek gave null, the default tuple would fail the comparison. startWave need not
        // follow wavesCleared: here 37 cleared waves go with a start at 31.
        Assert.Equal((37, true, 31, "PARTNER"), RunSave.Peek(Map) is { } run ? (run.wavesCleared, run.coop, run.startWave, run.partner) : default);
        File.WriteAllText(Directory.GetFiles(RunSave.Folder)[0], "");
        RunSave.ResetStatics();
        Assert.Null(RunSave.Peek(Map));
        Assert.True(RunSave.TryTakeNotice(out var title, out var body));
        Assert.Equal(("SAVED RUN REMOVED", "ZIRODIDEZ  ·  SAVE DAMAGED  ·  RANK AND XP SAFE"), (title, body));
        Assert.Empty(Directory.GetFiles(RunSave.Folder));

        // Without signatures nothing can be said against it.
        Assert.True(RunSave.Write(Run(1)));
        // A run without a signature can't be judged, so it is set aside under another name, where
        // the damaged one above was deleted.
        RunSaveSigner.ForgetAll();
        RunSave.ResetStatics();
        Assert.Null(RunSave.Peek(Map));
        Assert.EndsWith(".aside", Assert.Single(Directory.GetFiles(RunSave.Folder)));
        // Takes this notice away, or the last check below would find it.
        Assert.True(RunSave.TryTakeNotice(out _, out _));

        // One that ended needs no word.
        RunSave.Write(Run(1, id: 9));
        RunSave.MarkEndedAndDelete(Map, 9);
        // The end goes by run id: a later save of run 9, with a higher seq, doesn't bring it back.
        RunSave.Write(Run(2, id: 9));
        Assert.Null(RunSave.Peek(Map));
        Assert.False(RunSave.TryTakeNotice(out _, out _));
    }

    /// <summary>Or he reads of the last one when he has a new run there.</summary>
    [Fact]
    public void Of_several_runs_that_are_gone_the_player_hears_at_once()
    {
        string[] maps = [Map, "redline"];
        foreach (var map in maps)
        {
            var run = Run(1);
            run.mapId = map;
            Assert.True(RunSave.Write(run));
        }

        foreach (var file in Directory.GetFiles(RunSave.Folder)) File.WriteAllText(file, "");
        RunSave.ResetStatics();
        Assert.All(maps, static map => Assert.Null(RunSave.Peek(map)));
        // One call hands out the lines of both maps, in the order of the array, and leaves nothing
        // for the next.
        Assert.True(RunSave.TryTakeNotice(out _, out var body));
        Assert.Equal("ZIRODIDEZ  ·  SAVE DAMAGED  ·  RANK AND XP SAFE\nREDLINE  ·  SAVE DAMAGED  ·  RANK AND XP SAFE", body);
        Assert.False(RunSave.TryTakeNotice(out _, out _));
    }

    [Fact]
    public void Whoever_hurries_to_a_map_still_reads_why_a_run_is_gone()
    {
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        // The run is written and damaged only when the menu has been up for three seconds, so the
        // way to the map has to find it.
        Assert.True(RunSave.Write(Run(1)));
        File.WriteAllText(Directory.GetFiles(RunSave.Folder)[0], "");
        // PLAY, and the map.
        InputDevices.Tap("key/enter");
        Loop.StepFor(0.5f);
        InputDevices.Tap("key/enter");
        Loop.StepFor(0.1f);
        Assert.True(ConfirmDialog.IsOpen);
        Loop.StepFor(1f);
        InputDevices.Tap("key/enter");
        Loop.StepFor(0.1f);
        Assert.False(ConfirmDialog.IsOpen);
    }

    [Fact]
    public void A_host_reads_why_a_run_is_gone_before_his_match_begins()
    {
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        MenuScreen.Open<HostPage>();
        Loop.StepFor(1f);
        Assert.True(RunSave.Write(Run(1)));
        File.WriteAllText(Directory.GetFiles(RunSave.Folder)[0], "");
        MainMenu.StartCoop();
        Loop.StepFor(1f);
        // The match has to wait for the dialog: a second after StartCoop there is no loading
        // screen yet, and it comes once Enter has closed the dialog.
        Assert.Equal((true, false), (ConfirmDialog.IsOpen, LoadingScreen.Visible));
        InputDevices.Tap("key/enter");
        Loop.StepFor(0.2f);
        Assert.Equal((false, true), (ConfirmDialog.IsOpen, LoadingScreen.Visible));
    }
}
