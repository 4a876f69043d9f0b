/*
 * Checks how Preferences keeps values and how DataFolder finds a folder for them, on real files in
 * a temporary folder. A second Open stands for the next start of the game; between the two, a test
 * cuts, alters, locks, links or removes files, then looks at the values, at IsWhole and at the
 * message in DataFolder.Trouble. Both classes hold static state, so a test that claims a folder
 * also releases it, and Dispose closes the store. One test runs this assembly in a second process,
 * where the module initializer at the end writes until it is killed.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Quellor.Engine.Tests;

public sealed class PreferencesTests : EngineTest
{
    /// <summary>
    /// Set only in the environment of the child process. Its value is the folder to write to, and
    /// its presence is what turns a process into the writer.
    /// </summary>
    private const string WriterFolder = "QUELLOR_TEST_WRITER";

    /// <summary>
    /// xUnit makes a new instance for each test and each row of a theory, so every case begins with
    /// an empty folder.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("quellor-test-").FullName;

    private string Journal => Path.Combine(_folder, "preferences");

    private string Copy => Path.Combine(_folder, "preferences-copy");

    /// <summary>
    /// Preferences is static and outlives this instance, so it has to be closed while its folder
    /// still exists.
    /// </summary>
    public override void Dispose()
    {
        Preferences.Close();
        Directory.Delete(_folder, recursive: true);
        base.Dispose();
    }

    [Fact]
    public void Values_survive_a_restart_exactly_and_by_kind()
    {
        // Each of these letters takes two bytes in UTF-8, so a length counted in characters would
        // differ from one counted in bytes.
        var large = new string('ä', 9_000) + "\tend\n";
        Preferences.Open(_folder);
        Preferences.Set("volume", 0.1f);
        Preferences.Set("never", float.NaN);
        Preferences.Set("rank", int.MinValue);
        // Tab and line feed separate fields and lines in the journal, so both name and value need
        // escaping. The value holds a backslash before the letter n as well as a real line feed,
        // which must not become the same thing.
        Preferences.Set("na\tme", "A\tB\\n\nC\r\\");
        Preferences.Set("build", new string('x', 5_000));
        Preferences.Flush();
        // Replaces a long text that is already flushed, which leaves the file of the old one
        // behind until a later start.
        Preferences.Set("build", large);
        Preferences.Set("gone", 1);
        Preferences.Flush();
        Preferences.Delete("gone");
        // Opens without closing. From the second round on, the values come from what the previous
        // start has left, so a start that rewrites the files must not change them.
        for (var restart = 0; restart < 3; restart++)
        {
            Preferences.Open(_folder);
            // Tuples compare their parts with Equals, under which NaN equals NaN; the operator ==
            // would say no.
            Assert.Equal((0.1f, float.NaN), (Preferences.GetFloat("volume"), Preferences.GetFloat("never")));
            Assert.Equal(int.MinValue, Preferences.GetInt("rank"));
            Assert.Equal("A\tB\\n\nC\r\\", Preferences.GetString("na\tme"));
            Assert.Equal(large, Preferences.GetString("build"));
            Assert.False(Preferences.Has("gone"));
            // The name exists, but as a whole number. Asked for as text it gives the default and
            // is not converted.
            Assert.Equal("none", Preferences.GetString("rank", "none"));
        }

        // The pattern doesn't match names that begin with "copy-of-", so this counts the text in
        // force alone: the file of the 5,000 letters must be gone.
        Assert.Single(Directory.GetFiles(_folder, "text-*"));
    }

    /// <summary>Somebody has changed the file by hand, or a program of his.</summary>
    [Theory]
    [InlineData("\tirank\tmany")]
    [InlineData("\tirank\t99999999999")]
    [InlineData("\tfrank\t7")]
    [InlineData("\tlrank\t12345678")]
    [InlineData("\tsrank\thalf an escape\\")]
    [InlineData("\t\t")]
    public void A_line_with_the_right_checksum_and_no_meaning_keeps_nobody_from_playing(string line)
    {
        Preferences.Open(_folder);
        Preferences.Set("rank", 7);
        Preferences.Close();
        // Built like a real line: eight hex digits of the checksum over everything from the first
        // tab on, then that text, then a line feed. So the checksum passes and the content itself
        // has to be refused, such as 99999999999, which is beyond int.MaxValue. The earlier value
        // 7 must stay in force.
        File.AppendAllText(Journal, $"{Crc32.Of(Encoding.UTF8.GetBytes(line)):x8}{line}\n");
        Preferences.Open(_folder);
        Assert.Equal(7, Preferences.GetInt("rank"));
    }

    [Fact]
    public void A_journal_without_copy_cut_off_at_any_byte_keeps_every_whole_flush_and_the_rest_aside()
    {
        Preferences.Open(_folder);
        // Both values always change together, so a flush that was read by half would show as two
        // different numbers.
        for (var i = 0; i < 5; i++)
        {
            Preferences.Set("first", i);
            Preferences.Set("second", i);
            Preferences.Flush();
        }

        Preferences.Close();
        var whole = File.ReadAllBytes(Journal);
        // Zero is the empty file, and the full length is the uncut one; both ends belong to the
        // test.
        for (var length = 0; length <= whole.Length; length++)
        {
            // What an earlier round set aside would falsify the check below, and a copy would
            // supply what the cut has taken away.
            File.Delete(Path.Combine(_folder, "unreadable"));
            File.Delete(Copy);
            File.WriteAllBytes(Journal, whole[..length]);
            // One flush is one line, so the line feeds count the whole flushes. After three of
            // them the values are 2; with none, the result is the default of -1.
            var flushes = whole.AsSpan(0, length).Count((byte)'\n');
            // The bytes behind the last line feed. Without any line feed LastIndexOf gives -1, and
            // the rest is the whole length: 10 + 1 - 1 = 10.
            var rest = length - whole.AsSpan(0, length).LastIndexOf((byte)'\n') - 1;
            // The last line lacks nothing but its end.
            if (length < whole.Length && whole[length] == '\n') (flushes, rest) = (flushes + 1, 0);
            Preferences.Open(_folder);
            Assert.Equal((flushes - 1, flushes - 1), (Preferences.GetInt("first", -1), Preferences.GetInt("second", -1)));
            Assert.Equal(rest > 0, File.Exists(Path.Combine(_folder, "unreadable")));
            // Set without a flush: the following Open has to save it first. It also shows that a
            // new line doesn't run into the torn rest of an old one.
            Preferences.Set("after", length);
            Preferences.Open(_folder);
            Assert.Equal(length, Preferences.GetInt("after"));
            Preferences.Close();
        }
    }

    [Fact]
    public void Whatever_happens_to_one_file_costs_no_value_not_even_the_newest()
    {
        Preferences.Open(_folder);
        Preferences.Set("profile", "level 40");
        Preferences.Set("gone", 1);
        Preferences.Set("guns", new string('g', 5_000));
        // What was set before this start stands in the tidied part, the rest behind it.
        Preferences.Open(_folder);
        Preferences.Delete("gone");
        Preferences.Flush();
        // Each flush adds to the journal, and the last leaves volume at 3, the newest value that
        // no damage may cost.
        for (var i = 0; i < 4; i++)
        {
            Preferences.Set("volume", i);
            Preferences.Flush();
        }

        Preferences.Close();
        // The closed store's files by full path. Each damage below starts from this state and not
        // from what the previous one left.
        var before = Directory.GetFiles(_folder).ToDictionary(file => file, File.ReadAllBytes);
        foreach (var (path, whole) in before)
        {
            // Null stands for a missing file, the other for one of the right length that holds
            // nothing but zeros.
            var damages = new List<byte[]?> { null, new byte[whole.Length] };
            // About 40 places per file. For a file shorter than 40 bytes the division gives 0, and
            // without Math.Max the loop would never advance.
            for (var at = 0; at < whole.Length; at += Math.Max(1, whole.Length / 40))
            {
                damages.Add(whole[..at]);
                // One flipped bit, with the length unchanged. The next damage puts a line feed
                // there instead, which breaks a line in two.
                damages.Add([.. whole[..at], (byte)(whole[at] ^ 4), .. whole[(at + 1)..]]);
                damages.Add([.. whole[..at], (byte)'\n', .. whole[(at + 1)..]]);
            }

            foreach (var damaged in damages)
            {
                // The previous starts may have mended, renamed or added files, so the folder is
                // emptied before the one damaged file goes in among the whole ones.
                foreach (var file in Directory.GetFiles(_folder)) File.Delete(file);
                foreach (var (file, bytes) in before)
                    if ((file == path ? damaged : bytes) is { } there) File.WriteAllBytes(file, there);
                // The second start finds what the first has mended.
                for (var start = 0; start < 2; start++)
                {
                    Preferences.Open(_folder);
                    // A fall back to an older state would show here: volume would be below 3, or
                    // "gone" would exist again.
                    Assert.Equal(("level 40", 3, 5_000, false), (Preferences.GetString("profile"), Preferences.GetInt("volume"), Preferences.GetString("guns").Length, Preferences.Has("gone")));
                    Preferences.Close();
                }
            }
        }
    }

    /// <param name="damage">Done to both files.</param>
    [Theory]
    [InlineData("none", true)]
    [InlineData("the end is missing", true)]
    [InlineData("a byte in the middle", false)]
    [InlineData("zeros", false)]
    [InlineData("empty", false)]
    [InlineData("gone", false)]
    public void Who_has_lost_something_for_good_is_told(string damage, bool isWhole)
    {
        Preferences.Open(_folder);
        for (var i = 0; i < 5; i++)
        {
            Preferences.Set($"value {i}", i);
            Preferences.Flush();
        }

        Preferences.Close();
        // In the row "gone" neither journal nor copy is left, and the start must still notice that
        // there was something to lose.
        File.WriteAllText(Path.Combine(_folder, "run"), "somebody has played here");
        foreach (var path in (string[])[Journal, Copy])
        {
            var bytes = File.ReadAllBytes(path);
            // With five lines in the file, the middle has whole lines behind it. That can't be a
            // write that was cut off, so it counts as damage.
            if (damage == "a byte in the middle") bytes[bytes.Length / 2] ^= 4;
            File.Delete(path);
            // Seven bytes less tear only the last line, as a crash during a flush would. That
            // flush is dropped, yet the store still counts as whole.
            if (damage != "gone") File.WriteAllBytes(path, damage switch { "the end is missing" => bytes[..^7], "zeros" => new byte[bytes.Length], "empty" => [], _ => bytes });
        }

        Preferences.Open(_folder);
        Assert.Equal((isWhole, isWhole ? "" : DataFolder.NotWhole), (Preferences.IsWhole, DataFolder.Trouble));
    }

    /// <summary>He has read that nothing is saved, and has made room since.</summary>
    [Fact]
    public void Whose_first_evening_was_on_a_full_disk_has_no_damaged_progress()
    {
        // These files exist but are all empty. In the row "empty" above, "run" has content, and
        // there the loss is reported.
        foreach (var name in (string[])["preferences", "preferences-copy", "run-key.next", "text-1"]) File.WriteAllText(Path.Combine(_folder, name), "");
        Preferences.Open(_folder);
        Assert.Equal((true, ""), (Preferences.IsWhole, DataFolder.Trouble));
    }

    [Fact]
    public void A_file_that_another_program_holds_for_a_moment_is_waited_for()
    {
        Preferences.Open(_folder);
        Preferences.Set("profile", "level 40");
        Preferences.Close();
        // FileShare.None makes any other attempt to open the journal fail for as long as this
        // stream lives.
        var scanner = new FileStream(Journal, FileMode.Open, FileAccess.Read, FileShare.None);
        // Fires once, after 300 milliseconds. Open has to keep trying at least that long, and must
        // not report an error meanwhile.
        using var soon = new Timer(_ => scanner.Dispose(), null, 300, Timeout.Infinite);
        Preferences.Open(_folder);
        Assert.Equal("level 40", Preferences.GetString("profile"));
        Assert.Empty(Errors);
    }

    /// <summary>A place of the disk has gone bad: the file is there, opens, and can't be read.</summary>
    [Theory]
    [InlineData("preferences")]
    [InlineData("preferences-copy")]
    public void A_file_that_the_disk_no_longer_gives_out_is_made_anew_from_the_other(string name)
    {
        // The file that stands in for the bad place below exists only on Linux.
        if (!OperatingSystem.IsLinux()) return;
        Preferences.Open(_folder);
        Preferences.Set("rank", 7);
        Preferences.Close();
        var path = Path.Combine(_folder, name);
        File.Delete(path);
        // Opening this file succeeds, but reading from its start fails, because nothing is mapped
        // at address zero.
        File.CreateSymbolicLink(path, "/proc/self/mem");
        Preferences.Open(_folder);
        Assert.Equal((7, ""), (Preferences.GetInt("rank"), DataFolder.Trouble));
        Preferences.Set("rank", 8);
        Preferences.Close();
        // Equal bytes show that the unreadable one was replaced by a real file and that later
        // values go to both.
        Assert.Equal(File.ReadAllBytes(Journal), File.ReadAllBytes(Copy));
    }

    /// <summary>It may be newer than its copy.</summary>
    [Fact]
    public void A_journal_that_somebody_holds_is_not_replaced_by_its_copy()
    {
        Preferences.Open(_folder);
        Preferences.Set("rank", 7);
        Preferences.Close();
        // The stream is held during the whole of Open and let go right after it, so waiting
        // doesn't help here.
        using (new FileStream(Journal, FileMode.Open, FileAccess.ReadWrite, FileShare.None)) Preferences.Open(_folder);
        // The copy holds the 7, but rank gives the default of 0: the start prefers reading nothing
        // to going on with a copy that may be older.
        Assert.Equal((0, DataFolder.NotRead), (Preferences.GetInt("rank"), DataFolder.Trouble));
        DataFolder.Release();
        // The 7 comes back, so the start that could not read has not written over the journal
        // either.
        Preferences.Open(_folder);
        Assert.Equal(7, Preferences.GetInt("rank"));
    }

    [Theory]
    [InlineData("text-1", true)]
    [InlineData("text-1 copy-of-text-1", false)]
    public void A_long_text_that_somebody_holds_comes_from_its_copy_or_nothing_counts_as_read(string held, bool isRead)
    {
        Preferences.Open(_folder);
        Preferences.Set("rank", 7);
        Preferences.Set("build", new string('b', 5_000));
        Preferences.Close();
        // The row names the files to hold, separated by spaces. The second row takes the text and
        // its copy, so that neither can be read.
        var holders = held.Split(' ').Select(name => new FileStream(Path.Combine(_folder, name), FileMode.Open, FileAccess.ReadWrite, FileShare.None)).ToList();
        Preferences.Open(_folder);
        // If the long text can't be had from either file, rank is not read either, though it
        // stands in the journal: the start takes everything or nothing.
        Assert.Equal(isRead ? (7, 5_000, "") : (0, 0, DataFolder.NotRead), (Preferences.GetInt("rank"), Preferences.GetString("build").Length, DataFolder.Trouble));
        holders.ForEach(static holder => holder.Dispose());
        DataFolder.Release();
        Preferences.Open(_folder);
        Assert.Equal((7, 5_000), (Preferences.GetInt("rank"), Preferences.GetString("build").Length));
    }

    /// <summary>As on a full disk: here something else stands in its place.</summary>
    [Fact]
    public void A_long_text_that_cannot_be_copied_is_read_all_the_same()
    {
        Preferences.Open(_folder);
        Preferences.Set("build", new string('b', 5_000));
        Preferences.Set("rank", 7);
        Preferences.Close();
        File.Delete(Path.Combine(_folder, "copy-of-text-1"));
        Directory.CreateDirectory(Path.Combine(_folder, "copy-of-text-1"));
        Preferences.Open(_folder);
        // The missing copy must stop neither reading nor saving. This value is still unsaved when
        // the next Open comes.
        Preferences.Set("volume", 3);
        Preferences.Open(_folder);
        Assert.Equal((7, 5_000, 3), (Preferences.GetInt("rank"), Preferences.GetString("build").Length, Preferences.GetInt("volume")));
    }

    [Fact]
    public void A_folder_that_cannot_be_written_gives_way_to_a_temporary_one_and_the_player_learns_it()
    {
        // A file stands where the folder should be: that stops even an administrator.
        File.WriteAllText(Path.Combine(_folder, "disk"), "");
        try
        {
            // The parent of the claimed folder is a file, so the folder can't be created.
            Preferences.Open(DataFolder.Claim(Path.Combine(_folder, "disk", "Game")));
            Preferences.Set("volume", 3);
            Preferences.Flush();
            Assert.Equal(DataFolder.NotKept, DataFolder.Trouble);
            // Claiming, setting and flushing together report the trouble once, not at each step.
            Assert.Single(Errors);
            Assert.False(DataFolder.HasOthers);
        }
        finally
        {
            DataFolder.Release();
        }
    }

    [Fact]
    public void Where_not_even_a_temporary_folder_can_be_made_one_plays_all_the_same()
    {
        const string Temporary = "TMPDIR";
        var (disk, before) = (Path.Combine(_folder, "disk"), Environment.GetEnvironmentVariable(Temporary));
        File.WriteAllText(disk, "");
        // On Unix the path for temporary files comes from this variable, and it now names a file,
        // in which no folder can be made. It applies to the whole process, so it has to be put
        // back even if the test fails. Windows looks at other variables.
        Environment.SetEnvironmentVariable(Temporary, disk);
        try
        {
            Preferences.Open(DataFolder.Claim(Path.Combine(disk, "Game")));
            Preferences.Set("volume", 3);
            Preferences.Flush();
            // With no folder at all the value still lives in memory, and the player is told that
            // it won't be kept.
            Assert.Equal((3, DataFolder.NotKept), (Preferences.GetInt("volume"), DataFolder.Trouble));
            Assert.True(DataFolder.Erase());
        }
        finally
        {
            Environment.SetEnvironmentVariable(Temporary, before);
            DataFolder.Release();
        }
    }

    [Fact]
    public void On_a_disk_that_can_only_be_read_the_player_still_has_what_he_had()
    {
        Preferences.Open(_folder);
        Preferences.Set("rank", 40);
        Preferences.Close();
        File.WriteAllText(Path.Combine(Directory.CreateDirectory(Path.Combine(_folder, "Runs")).FullName, "one"), "wave 12");
        // Some keep such files elsewhere, and link them here.
        if (!OperatingSystem.IsWindows())
        {
            // GetFiles doesn't go into "Runs", so the file "one" stays a plain file while the
            // others become links.
            foreach (var file in Directory.GetFiles(_folder))
            {
                var elsewhere = Path.Combine(_folder, "Runs", Path.GetFileName(file));
                File.Move(file, elsewhere);
                File.CreateSymbolicLink(file, elsewhere);
            }
        }

        // Where the lock should be, nothing can be written.
        Directory.CreateDirectory(Path.Combine(_folder, "in-use"));
        try
        {
            Preferences.Open(DataFolder.Claim(_folder));
            Assert.Equal((40, "wave 12", DataFolder.NotKept), (Preferences.GetInt("rank"), File.ReadAllText(DataFolder.At("Runs/one")), DataFolder.Trouble));
            // Whoever relies on it, as a restore before it begins the game anew, must know that the next start finds none of this.
            Preferences.Set("rank", 41);
            // A plain flush reaches the temporary copy and succeeds. With toDisk the answer is
            // whether the next start will find the values, and it won't.
            Assert.Equal((true, false), (Preferences.Flush(), Preferences.Flush(toDisk: true)));
            // Nor does it stay behind, with his logins in it.
            var copy = DataFolder.Path;
            // The path was taken beforehand, because after Release it no longer names this folder.
            Preferences.Close();
            DataFolder.Release();
            Assert.False(Directory.Exists(copy));
        }
        finally
        {
            // After a success this is the second Release in a row, so it must bear being repeated.
            DataFolder.Release();
        }
    }

    [Fact]
    public void A_long_text_that_a_crash_cut_short_leaves_the_one_before_it()
    {
        // No start lies between the two texts, so the file of the first is still there to fall
        // back on.
        Preferences.Open(_folder);
        Preferences.Set("save", new string('a', 5_000));
        Preferences.Flush();
        Preferences.Set("save", new string('b', 5_000));
        Preferences.Close();
        // Takes the newest text and the newest copy, by name, and cuts both to 4,096 of 5,000
        // bytes. With one of them whole, the start would mend the other.
        foreach (var last in new[] { "text-*", "copy-of-text-*" }.Select(files => Directory.GetFiles(_folder, files).Order().Last()))
            File.WriteAllBytes(last, File.ReadAllBytes(last)[..4_096]);
        Preferences.Open(_folder);
        Assert.Equal(new string('a', 5_000), Preferences.GetString("save"));
        // The torn text is kept aside, and just once although both files were cut.
        Assert.Equal(4_096, new FileInfo(Assert.Single(Directory.GetFiles(_folder, "unreadable-*"))).Length);
    }

    [Fact]
    public void A_killed_process_loses_nothing_that_it_flushed()
    {
        // Starts the program that runs this process again, with this assembly as its argument.
        // Loading it runs the module initializer, which finds the variable and never gets as far
        // as the tests.
        var start = new ProcessStartInfo(Environment.ProcessPath!, [typeof(PreferencesTests).Assembly.Location]) { RedirectStandardOutput = true };
        start.Environment[WriterFolder] = _folder;
        // The folder is not emptied between rounds, so each later writer also opens what a killed
        // one has left.
        for (var kill = 0; kill < 3; kill++)
        {
            using var writer = Process.Start(start)!;
            // Kills after at least 300, 401 and 502, so at different lengths of text. Should the
            // child end by itself, ReadLine gives null and Parse throws, so the test doesn't hang.
            var flushed = -1;
            while (flushed < 300 + kill * 101) flushed = int.Parse(writer.StandardOutput.ReadLine()!);
            writer.Kill();
            // Lines written before the kill may still wait in the pipe. The last number among them
            // is the last flush that was confirmed.
            while (writer.StandardOutput.ReadLine() is { } line)
                if (int.TryParse(line, out var number)) flushed = number;
            writer.WaitForExit();
            Preferences.Open(_folder);
            // One more is allowed, since the kill can fall between a flush and the line that
            // reports it.
            Assert.InRange(Preferences.GetInt("number"), flushed, flushed + 1);
            // The writer makes the text 4,000 letters longer than the number, so 350 goes with
            // 4,350. A mismatch would mean that half a flush was read.
            Assert.Equal(Preferences.GetInt("number"), Preferences.GetString("save").Length - 4_000);
            Preferences.Close();
        }
    }

    /// <summary>Earlier versions made it like any other folder, and logins lie there.</summary>
    [Fact]
    public void What_other_users_could_read_is_closed_to_them_from_the_next_start_on()
    {
        if (OperatingSystem.IsWindows()) return;
        const UnixFileMode Own = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;
        var folder = Path.Combine(_folder, "Old");
        Directory.CreateDirectory(folder, Own | UnixFileMode.GroupRead | UnixFileMode.GroupExecute | UnixFileMode.OtherRead | UnixFileMode.OtherExecute);
        // The folder exists already, open to group and others. Claim has to narrow it, since a
        // mode given at creation would not touch it.
        Assert.Equal(folder, DataFolder.Claim(folder));
        Assert.Equal(Own, File.GetUnixFileMode(folder));
        DataFolder.Release();
    }

    [Fact]
    public void The_second_of_two_running_programs_gets_a_folder_of_its_own()
    {
        var folder = Path.Combine(_folder, "Quellor");
        // Holding "in-use" without sharing is the sign of a running game. It is held throughout
        // the first claim, which therefore moves on to a second folder.
        using (new FileStream(Path.Combine(Directory.CreateDirectory(folder).FullName, "in-use"), FileMode.Create, FileAccess.Write, FileShare.None))
            Assert.Equal(folder + " 2", DataFolder.Claim(folder));
        Assert.Equal(folder, DataFolder.Claim(folder));
        // Logins lie there, and the machine may have more users.
        if (!OperatingSystem.IsWindows()) Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute, File.GetUnixFileMode(folder + " 2"));
        // A second folder without preferences in it is not another player; the next lines put that
        // file there, and the answer changes.
        Assert.False(DataFolder.HasOthers);
        File.WriteAllText(Path.Combine(folder + " 2", "preferences"), "somebody else's");
        Assert.True(DataFolder.HasOthers);
        DataFolder.Release();
        Assert.NotEqual(folder, DataFolder.Path);
    }

    /// <summary>He has thought better of it, or brings it from another machine.</summary>
    [Fact]
    public void Whoever_has_deleted_his_progress_and_puts_a_copy_back_has_it_again()
    {
        var folder = Path.Combine(_folder, "Quellor");
        Preferences.Open(DataFolder.Claim(folder));
        Preferences.Set("rank", 40);
        Preferences.Close();
        var copy = File.ReadAllBytes(DataFolder.At("preferences"));
        Assert.True(DataFolder.Erase());
        // The game ends.
        Preferences.Close();
        DataFolder.Release();
        // Only the journal comes back, without its copy. What Erase and Close have left must not
        // win over it.
        File.WriteAllBytes(Path.Combine(folder, "preferences"), copy);
        Preferences.Open(DataFolder.Claim(folder));
        Assert.Equal(40, Preferences.GetInt("rank"));
        Preferences.Close();
        DataFolder.Release();
    }

    [Fact]
    public void A_write_protected_copy_out_of_a_backup_is_gone_on_with()
    {
        var folder = Path.Combine(_folder, "Quellor");
        string[] all = [Path.Combine(folder, "Runs"), Path.Combine(folder, "Runs", "one"), Path.Combine(folder, "in-use"), Path.Combine(folder, "preferences")];
        Directory.CreateDirectory(all[0]);
        // The first entry is the folder, already made; the others are files. "in-use" is among
        // them, so the lock itself starts out write-protected.
        foreach (var file in all[1..]) File.WriteAllText(file, "");
        foreach (var entry in all) File.SetAttributes(entry, File.GetAttributes(entry) | FileAttributes.ReadOnly);
        DataFolder.Claim(folder);
        DataFolder.Release();
        // Includes the file inside "Runs", so Claim has to go down into the folders and not just
        // over the top level.
        Assert.DoesNotContain(all, static entry => File.GetAttributes(entry).HasFlag(FileAttributes.ReadOnly));
    }

    [Fact]
    public void What_a_link_in_the_folder_leads_to_stays_write_protected()
    {
        if (OperatingSystem.IsWindows()) return;
        var (folder, papers) = (Path.Combine(_folder, "Quellor"), Path.Combine(_folder, "Papers"));
        string[] his = [Path.Combine(papers, "will"), Path.Combine(_folder, "letter")];
        Directory.CreateDirectory(folder);
        Directory.CreateDirectory(papers);
        foreach (var file in his)
        {
            File.WriteAllText(file, "");
            File.SetAttributes(file, FileAttributes.ReadOnly);
        }

        // There are two ways out of the folder: "will" is reached through a linked folder,
        // "letter" through a link to the file itself.
        Directory.CreateSymbolicLink(Path.Combine(folder, "Papers"), papers);
        File.CreateSymbolicLink(Path.Combine(folder, "letter"), his[1]);
        DataFolder.Claim(folder);
        DataFolder.Release();
        Assert.All(his, static file => Assert.True(File.GetAttributes(file).HasFlag(FileAttributes.ReadOnly)));
    }

    /// <summary>The files are that one's since. They can be read, and replaced.</summary>
    [Fact]
    public void Whoever_has_started_the_game_once_as_administrator_still_keeps_what_he_does()
    {
        if (!OperatingSystem.IsLinux()) return;
        Preferences.Open(_folder);
        Preferences.Set("rank", 40);
        Preferences.Set("build", new string('b', 5_000));
        Preferences.Flush();
        Preferences.Set("rank", 39);
        Preferences.Close();
        File.WriteAllText(Path.Combine(_folder, "in-use"), "");
        // Nobody may write to the files now, but the group may read them and, through the next
        // line, add and replace entries in the folder.
        foreach (var file in Directory.GetFiles(_folder)) File.SetUnixFileMode(file, UnixFileMode.UserRead | UnixFileMode.GroupRead);
        File.SetUnixFileMode(_folder, File.GetUnixFileMode(_folder) | UnixFileMode.GroupRead | UnixFileMode.GroupWrite | UnixFileMode.GroupExecute);
        // This thread alone, which stays in its group. Whoever is no administrator stays who he is.
        var before = ActOnFilesAs(54_321);
        try
        {
            Assert.Equal(_folder, DataFolder.Claim(_folder));
            Preferences.Open(_folder);
            Preferences.Set("rank", 41);
            Assert.Equal((true, ""), (Preferences.Flush(toDisk: true), DataFolder.Trouble));
            Preferences.Close();
        }
        finally
        {
            DataFolder.Release();
            // Back to the former user only after Release, so the claimed folder is given up by the
            // same one who took it.
            ActOnFilesAs(before);
        }

        // Without the copy, the 41 has to come from the journal, which therefore really was
        // replaced.
        File.Delete(Copy);
        Preferences.Open(_folder);
        Assert.Equal(41, Preferences.GetInt("rank"));
    }

    /// <summary>He has put the folder on a drive of its own. A program that runs stands in for what can't be written there: nobody may write into it.</summary>
    [Fact]
    public void A_drive_that_has_become_read_only_is_no_second_player()
    {
        if (OperatingSystem.IsWindows()) return;
        var folder = Directory.CreateDirectory(Path.Combine(_folder, "Quellor")).FullName;
        Preferences.Open(folder);
        Preferences.Set("rank", 40);
        Preferences.Close();
        File.CreateSymbolicLink(Path.Combine(folder, "in-use"), Environment.ProcessPath!);
        // Writing to "in-use" fails here, but not because someone holds it. Claim must tell the
        // two apart and not hand out an empty second folder: the 40 is still read.
        Preferences.Open(DataFolder.Claim(folder));
        Assert.Equal((40, DataFolder.NotKept), (Preferences.GetInt("rank"), DataFolder.Trouble));
        Preferences.Close();
        DataFolder.Release();
    }

    /// <summary>He would play a whole evening for nothing.</summary>
    [Fact]
    public void On_a_full_disk_nothing_else_is_told_before_that()
    {
        Preferences.Open(_folder);
        // A message is already showing. The failed flush has to cover it, and the next successful
        // one has to bring it back.
        DataFolder.Trouble = DataFolder.RunsTwice;
        // Long texts get files of their own, and something else stands in the place of the first.
        Directory.CreateDirectory(Path.Combine(_folder, "text-1"));
        Preferences.Set("build", new string('b', 5_000));
        Assert.Equal((false, DataFolder.NotKept), (Preferences.Flush(), DataFolder.Trouble));
        // The obstacle is not removed by the test; the second flush must succeed in spite of it.
        Assert.Equal((true, DataFolder.RunsTwice), (Preferences.Flush(), DataFolder.Trouble));
        DataFolder.Release();
    }

    [Fact]
    public void Whoever_starts_again_while_the_killed_game_still_goes_finds_his_own_folder()
    {
        var folder = Path.Combine(_folder, "Quellor");
        var killed = new FileStream(Path.Combine(Directory.CreateDirectory(folder).FullName, "in-use"), FileMode.Create, FileAccess.Write, FileShare.None);
        using var gone = new Timer(_ => killed.Dispose(), null, 300, Timeout.Infinite);
        // The lock falls after 300 milliseconds, so Claim must wait that long before it turns to a
        // second folder.
        Assert.Equal(folder, DataFolder.Claim(folder));
        DataFolder.Release();
    }

    /// <summary>
    /// Changes the user for file access in the calling thread alone and returns the previous one.
    /// It returns that on refusal too, so the result doesn't tell whether it worked.
    /// </summary>
    [DllImport("libc", EntryPoint = "setfsuid")]
    private static extern int ActOnFilesAs(int user);

    /// <summary>In the process that will be killed: writes for ever, and says after each flush how far it has come.</summary>
    [ModuleInitializer]
    internal static void WriteUntilKilled()
    {
        // Runs in every process that loads this assembly, the normal test run included, where the
        // variable is missing and nothing happens.
        if (Environment.GetEnvironmentVariable(WriterFolder) is not { } folder) return;
        Preferences.Open(folder);
        for (var number = 0; number < 100_000; number++)
        {
            Preferences.Set("number", number);
            Preferences.Set("save", new string('s', 4_000 + number));
            Preferences.Flush();
            // Must come after the flush: a number that has been printed is a promise that it is
            // saved.
            Console.WriteLine(number);
        }

        // If nobody kills it, the process ends here and doesn't go on to run the tests.
        Environment.Exit(1);
    }
}
