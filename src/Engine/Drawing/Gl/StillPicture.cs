namespace Quellor.Engine;

/// <summary>Knows when the next picture would be the last one once more: nobody sees the world, and no canvas has changed.</summary>
internal sealed class StillPicture
{
    /// <summary>Seconds after which it is drawn anyway: pictures on canvases may still have been on their way.</summary>
    public const double Longest = 0.25;

    private int _drawn;
    private double _drawnAt = double.MinValue;

    /// <summary>Nothing but canvases can have changed since the picture before.</summary>
    public bool HasOnlyCanvases { get; private set; }

    /// <summary>Asked once before each picture. What it says no to is taken to be drawn.</summary>
    public bool Holds()
    {
        var now = Clock.RealTime;
        var look = Look();
        HasOnlyCanvases = look is not null;
        if (look is { } same && same == _drawn && now >= _drawnAt && now - _drawnAt < Longest) return true;
        (_drawn, _drawnAt) = (look ?? 0, look is null ? double.MinValue : now);
        return false;
    }

    /// <summary>Null while something moves that isn't a canvas.</summary>
    private static int? Look()
    {
        if (!Screen.WorldHidden || Screen.Wanted.Count > 0) return null;
        foreach (var camera in Camera.All)
            if (camera.Wanted || (camera.Running && camera.Target.Exists())) return null;
        var look = new HashCode();
        look.Add((Screen.Width, Screen.Height));
        foreach (var canvas in Canvas.Layered)
            if (canvas.Running) look.Add((canvas.Id, canvas.Rebuilds));
        return look.ToHashCode();
    }
}
