/*
 * Writes through the static Log while a LogFile is open on a temporary folder, then reads the
 * files back. The tests cover the limit on size, the hiding of private details, the thinning out
 * of repeated errors, and output that can't be written or isn't wanted. Most of them read log.txt
 * while the log is still open, so a line has to be in the file as soon as the call returns.
 */
namespace Quellor.Engine.Tests;

public sealed class LogFileTests : EngineTest
{
    private readonly string _folder = Directory.CreateTempSubdirectory("quellor-test-").FullName;

    private string Newest => File.ReadAllText(Path.Combine(_folder, "log.txt"));

    public override void Dispose()
    {
        // The folder goes first, so a test must have closed its LogFile by then; their using
        // declarations see to that.
        Directory.Delete(_folder, recursive: true);
        base.Dispose();
    }

    [Fact]
    public void It_stays_small_and_keeps_the_newest_lines()
    {
        // The 500 lines far exceed the limit of 2,000, so older text has to be dropped on the way.
        // Two files remain, and together they may hold more than the limit but not over 5,000
        // characters.
        using (new LogFile(_folder, most: 2_000))
            for (var i = 0; i < 500; i++) Log.Info($"[Test] line {i}");
        var files = Directory.GetFiles(_folder).Select(File.ReadAllText).ToArray();
        Assert.Equal(2, files.Length);
        Assert.InRange(files.Sum(static text => text.Length), 2_000, 5_000);
        Assert.EndsWith($"line 499{Environment.NewLine}", Newest);
    }

    [Theory]
    [InlineData("RAVEN-7 at 192.168.1.20:7780", "<private> at <address>:7780")]
    [InlineData("raven-7's bravery, OVEN", "<private>'s bravery, OVEN")]
    [InlineData("from fe80::1 and 2001:db8:0:1:2:3:4:5 at 12:34:56", "from <address> and <address> at 12:34:56")]
    [InlineData("mail ann.b@example.org, see https://play.example.org:7780/v1/boards", "mail <email>, see https://<address>/v1/boards")]
    [InlineData("Bearer 0123456789abcdef0123.1798160000.00ff00ff00ff00ff", "Bearer <token>")]
    [InlineData(@"no C:\Users\Ann Lee\AppData\Local\Temp\a.png and no /home/ann/b.png", @"no C:\Users\<user>\AppData\Local\Temp\a.png and no /home/<user>/b.png")]
    [InlineData("version 1.2.3 of System.Threading.Tasks", "version 1.2.3 of System.Threading.Tasks")]
    public void No_line_tells_who_or_where_anybody_is(string said, string written)
    {
        using var log = new LogFile(_folder);
        // The longer name has to win, or "RAVEN-7" would leave "-7" behind. Case doesn't matter,
        // but whole words do: "O" must not eat into "OVEN", and the empty name must match nothing.
        log.Hide(["RAVEN", "RAVEN-7", "O", ""]);
        Log.Info(said);
        Assert.EndsWith($" {written}{Environment.NewLine}", Newest);
    }

    [Fact]
    public void A_fault_in_every_frame_leaves_room_for_others()
    {
        using var log = new LogFile(_folder);
        log.Context = "map=yard wave=7";
        // The number differs in each message, yet they have to count as one fault. The first takes
        // two lines because of its stack, the five later ones take one each, and "The end" makes
        // eight.
        for (var i = 1; i <= 1_500; i++) Log.Error($"[Test] Enemy {i} failed\n   at Enemy.Step()");
        Log.Error("[Test] The end");
        var lines = Newest.Split(Environment.NewLine, StringSplitOptions.RemoveEmptyEntries);
        // The first with its way through the code, two more, then the 10th, the 100th and the 1000th.
        Assert.Equal((8, 1), (lines.Length, Newest.Split("at Enemy.Step").Length - 1));
        Assert.EndsWith("Enemy 1000 failed  (x1000)  [map=yard wave=7]", lines[^2]);
        Assert.EndsWith("The end  [map=yard wave=7]", lines[^1]);
    }

    /// <summary>Started in the background, the game outlives the terminal that it writes to.</summary>
    [Fact]
    public void A_terminal_that_was_closed_stops_nobody()
    {
        using var log = new LogFile(_folder);
        var console = Console.Out;
        // Console.Out and ToConsole are shared by the whole process, so the finally block has to
        // put them back even if the assertion fails.
        Console.SetOut(new ClosedTerminal());
        Log.ToConsole = true;
        try
        {
            Log.Info("[Test] The match begins");
            Assert.EndsWith($"The match begins{Environment.NewLine}", Newest);
        }
        finally
        {
            Console.SetOut(console);
            Log.ToConsole = false;
        }
    }

    [Fact]
    public void Half_a_letter_costs_no_later_line()
    {
        using var log = new LogFile(_folder);
        // This is the first half of a surrogate pair without its second, which has no valid
        // encoding of its own.
        Log.Info("[Test] \ud83c");
        Log.Info("[Test] The end");
        Assert.EndsWith($"The end{Environment.NewLine}", Newest);
    }

    [Fact]
    public void Whoever_wants_none_has_none()
    {
        using var log = new LogFile(_folder);
        // Stopping must leave no file at all, not just an empty one. What is said meanwhile is
        // lost for good: Resume doesn't bring it back.
        log.Stop();
        Log.Info("[Test] secret");
        Assert.Empty(Directory.GetFiles(_folder));
        log.Resume();
        Log.Info("[Test] kept");
        Assert.DoesNotContain("secret", Newest);
        Assert.Contains("kept", Newest);
    }

    private sealed class ClosedTerminal : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("Input/output error");
    }
}
