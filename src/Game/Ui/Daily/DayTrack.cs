/*
 * Lays one plate per login reward day side by side and colours and labels each from the player's
 * login state. Create builds the cells once and leaves the reward and state texts blank, so its
 * caller must run Refresh afterwards, and again whenever the login state changes. Refresh reads
 * everything anew from LiveRuz and GunSkins; only the cells are kept between calls.
 */
namespace Quellor;

/// <summary>The seven days of a round beside each other: what each brings, which were taken, and which is today.</summary>
public sealed class DayTrack : Component
{
    /// <summary>
    /// PictureFrom is the least track height that gets a picture. The challenges page passes its
    /// strip height less 24: 184 gives 160 and a picture, 132 gives 108 and none.
    /// </summary>
    private const float PictureFrom = 150f, PictureHeight = 64f;

    private readonly Cell[] _cells = new Cell[LoginRewards.Days];

    private sealed record Cell(UiImage Plate, LocText Day, LocText Reward, LocText State, SkinPicture? Picture);

    /// <param name="height">A picture of the last day's skin needs some.</param>
    public static DayTrack Create(UiRect parent, float height, float gap = 10f)
    {
        var grid = parent.Grid(LoginRewards.Days, gap);
        var track = grid.Object.Add<DayTrack>();
        for (var i = 0; i < track._cells.Length; i++) track._cells[i] = BuildCell(grid, i, height);
        return track;
    }

    /// <summary>The gun in its skin is the dear part: its model has to be made first.</summary>
    public static void Prepare() => SkinPicture.Prepare(GunSkins.Day7Preview(LiveRuz.LoginTaken >= LoginRewards.Days));

    public void Refresh()
    {
        // Days count from 1, so a today of 0 matches no cell when nothing can be claimed.
        var (taken, today) = (LiveRuz.LoginTaken, LiveRuz.LoginClaimable ? LiveRuz.LoginNextDay : 0);
        for (var i = 0; i < _cells.Length; i++)
        {
            var (cell, day) = (_cells[i], i + 1);
            var (isTaken, isToday) = (day <= taken, day == today);
            cell.Plate.Color = isToday ? UiTheme.AccentA(0.24f) : Color.White.WithAlpha(isTaken ? 0.03f : 0.07f);
            cell.Day.Color = isToday ? UiTheme.Accent : UiTheme.InkFaint;
            // Skin stays null before the last day, and those cells describe TrackReward. With a
            // preview the last cell describes its Cycle entry instead, which is indexed from 0:
            // day 7 reads Cycle[6].
            var skin = day == LoginRewards.Days ? GunSkins.Day7Preview(isTaken) : null;
            cell.Reward.Text = LoginRewards.Describe(skin is null ? GunSkins.TrackReward(day) : LoginRewards.Cycle[day - 1]);
            cell.Reward.Color = isTaken ? UiTheme.InkFaint : isToday ? UiTheme.Accent : UiKit.Ink;
            cell.State.Text = isTaken ? "TAKEN" : isToday ? "TODAY" : " ";
            cell.State.Color = isToday ? UiTheme.Accent : UiTheme.AccentA(0.7f);
            cell.Picture.Live()?.Show(skin, isTaken ? 0.45f : 1f);
        }
    }

    private static Cell BuildCell(UiRect grid, int day, float height)
    {
        var top = new Vector2(0f, 1f);
        var plate = UiKit.Image($"Day{day + 1}", grid, top, top, Vector2.Zero, new Vector2(0f, height), Color.White);
        plate.Object.Add<UiStack>(static stack => (stack.Padding, stack.Spacing) = (new Vector4(6f, 8f, 6f, 10f), 2f));
        var name = plate.Rect.Text(UiTheme.TypeRole.Caption, $"DAY {day + 1}", align: TextAlign.Center);
        name.FontSize = UiTheme.Readable(18);
        // Here day counts from 0, unlike in Refresh. A cell without a picture also gets the larger
        // reward letters, 24 instead of 18.
        var picture = day == LoginRewards.Days - 1 && height >= PictureFrom ? SkinPicture.Create(plate.Rect, PictureHeight) : null;
        plate.Rect.Gap();
        var reward = plate.Rect.Text(UiTheme.TypeRole.Label, " ", align: TextAlign.Center);
        reward.FontSize = UiTheme.Readable(picture is null ? 24 : 18);
        plate.Rect.Gap();
        var state = plate.Rect.Text(UiTheme.TypeRole.Caption, " ", align: TextAlign.Center);
        state.FontSize = UiTheme.Readable(17);
        return new Cell(plate, name, reward, state, picture);
    }
}
