namespace Quellor.Engine;

public enum LogLevel { Information, Warning, Error }

/// <summary>
/// Lines begin with a bracketed tag, usually the class: "[NetSession] connected". May be called from any thread.
/// </summary>
public static class Log
{
    /// <summary>Every line as it is written, on the thread that wrote it.</summary>
    public static event Action<LogLevel, string>? Written;

    /// <summary>Also print to the console.</summary>
    public static bool ToConsole { get; set; } = true;

    public static void Info(string line) => Write(LogLevel.Information, line);

    public static void Warn(string line) => Write(LogLevel.Warning, line);

    public static void Error(string line) => Write(LogLevel.Error, line);

    private static void Write(LogLevel level, string line)
    {
        try
        {
            if (ToConsole) (level == LogLevel.Error ? Console.Error : Console.Out).WriteLine(line);
        }
        catch (IOException)
        {
            // The terminal from which the program was started has been closed.
            ToConsole = false;
        }

        foreach (var listener in Delegate.EnumerateInvocationList(Written))
        {
            try
            {
                listener(level, line);
            }
            catch (Exception)
            {
                // A listener that fails can't be reported through the log it listens to.
            }
        }
    }
}

/// <summary>Raises events so that one failing subscriber doesn't keep the rest from hearing them.</summary>
public static class Event
{
    public static void Raise<T>(Action<T>? subscribers, T value, string name)
    {
        foreach (var subscriber in Delegate.EnumerateInvocationList(subscribers))
        {
            try
            {
                subscriber(value);
            }
            catch (Exception fault)
            {
                Log.Error($"[Event] A subscriber of {name} failed: {fault}");
            }
        }
    }

    public static void Raise<TFirst, TSecond>(Action<TFirst, TSecond>? subscribers, TFirst first, TSecond second, string name)
    {
        foreach (var subscriber in Delegate.EnumerateInvocationList(subscribers))
        {
            try
            {
                subscriber(first, second);
            }
            catch (Exception fault)
            {
                Log.Error($"[Event] A subscriber of {name} failed: {fault}");
            }
        }
    }

    public static void Raise(Action? subscribers, string name)
    {
        foreach (var subscriber in Delegate.EnumerateInvocationList(subscribers))
        {
            try
            {
                subscriber();
            }
            catch (Exception fault)
            {
                Log.Error($"[Event] A subscriber of {name} failed: {fault}");
            }
        }
    }
}
