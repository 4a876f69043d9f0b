using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;

namespace Quellor.Engine;

/// <summary>Ends a sequence whose owner was destroyed or switched off. Let it pass: <c>finally</c> blocks still run.</summary>
public sealed class SequenceEndedException : OperationCanceledException;

/// <summary>
/// Timed sequences: write an <c>async void</c> method on a component and await these.
/// A sequence ends when its owner is destroyed or goes inactive.
/// </summary>
public static class Wait
{
    internal enum Condition { Frame, GameTime, UnscaledTime, Predicate, Answer }

    private static readonly List<Pause> Waiting = [];
    private static readonly List<Pause> Due = [];
    private static readonly Stack<Pause> Spare = new();

    /// <summary>What happens now was awaited: some time ago somebody has begun it.</summary>
    public static bool Resuming { get; internal set; }

    /// <summary>Until the next frame.</summary>
    public static Awaitable Frame(Component owner) => new(Begin(owner, Condition.Frame, Clock.Frame + 1, null));

    /// <summary>Seconds of game time: pause stops them.</summary>
    public static Awaitable Seconds(Component owner, float seconds) => new(Begin(owner, Condition.GameTime, Clock.PreciseTime + seconds, null));

    /// <summary>Seconds that no pause stops.</summary>
    public static Awaitable RealSeconds(Component owner, float seconds) => new(Begin(owner, Condition.UnscaledTime, Clock.RealTime + seconds, null));

    /// <summary>Asks once a frame.</summary>
    public static Awaitable Until(Component owner, Func<bool> condition) => new(Begin(owner, Condition.Predicate, 0, condition));

    /// <summary>
    /// Until an answer is there, or this many seconds are over that no pause stops. An answer that is there beats the clock, and comes back after the
    /// updates at the earliest. None in time, or one that failed, is the default of its type; what comes later is never heard of.
    /// </summary>
    public static Awaitable<T> For<T>(Component owner, Task<T> answer, float seconds) =>
        new(Begin(owner, Condition.Answer, Clock.RealTime + seconds, null, answer), answer);

    internal static void ResumeDue()
    {
        var kept = 0;
        for (var i = 0; i < Waiting.Count; i++)
        {
            var pause = Waiting[i];
            if (pause.IsOver()) Due.Add(pause);
            else Waiting[kept++] = pause;
        }

        Waiting.RemoveRange(kept, Waiting.Count - kept);
        foreach (var pause in Due) pause.Resume();
        Due.Clear();
    }

    private static Pause Begin(Component owner, Condition condition, double due, Func<bool>? predicate, Task? answer = null)
    {
        var pause = Spare.Count > 0 ? Spare.Pop() : new Pause();
        pause.Set(owner, condition, due, predicate, answer);
        return pause;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Waiting.Clear();
        Due.Clear();
        Spare.Clear();
        Resuming = false;
    }

    /// <summary>What <c>await</c> works on; await it once, at once.</summary>
    public readonly struct Awaitable : INotifyCompletion
    {
        private readonly Pause _pause;

        internal Awaitable(Pause pause) => _pause = pause;

        public bool IsCompleted => false;

        public Awaitable GetAwaiter() => this;

        public void OnCompleted(Action continuation) => _pause.Start(continuation);

        public void GetResult() => _pause.Finish();
    }

    /// <inheritdoc cref="Awaitable"/>
    public readonly struct Awaitable<T> : INotifyCompletion
    {
        private readonly Pause _pause;
        private readonly Task<T> _answer;

        internal Awaitable(Pause pause, Task<T> answer) => (_pause, _answer) = (pause, answer);

        public bool IsCompleted => false;

        public Awaitable<T> GetAwaiter() => this;

        public void OnCompleted(Action continuation) => _pause.Start(continuation);

        public T? GetResult()
        {
            _pause.Finish();
            if (_answer.IsFaulted) Log.Error($"[Wait] An answer failed: {_answer.Exception.InnerException}");
            return _answer.IsCompletedSuccessfully ? _answer.Result : default;
        }
    }

    internal sealed class Pause
    {
        private Component _owner = null!;
        private Condition _condition;
        private double _due;
        private Func<bool>? _predicate;
        private Task? _answer;
        private Action? _continuation;
        private Exception? _fault;
        private int _activation;

        private bool OwnerStopped => _owner.Destroyed || !_owner.Object.Active || _owner.Object.ActivationStamp != _activation;

        public void Set(Component owner, Condition condition, double due, Func<bool>? predicate, Task? answer)
        {
            _owner = owner;
            _condition = condition;
            _due = due;
            _predicate = predicate;
            _answer = answer;
            _activation = owner.Object.ActivationStamp;
        }

        public void Start(Action continuation)
        {
            _continuation = continuation;
            Waiting.Add(this);
        }

        public bool IsOver() => OwnerStopped || _condition switch
        {
            Condition.Frame => Clock.Frame >= _due,
            Condition.GameTime => Clock.PreciseTime >= _due,
            Condition.UnscaledTime => Clock.RealTime >= _due,
            Condition.Answer => _answer!.IsCompleted || Clock.RealTime >= _due,
            _ => IsFulfilled(),
        };

        public void Resume()
        {
            var owner = _owner;
            try
            {
                _continuation!();
            }
            catch (Exception fault) when (fault is not SequenceEndedException)
            {
                Log.Error($"[{owner.GetType().Name}] A timed sequence failed: {fault}");
            }
        }

        /// <summary>Back into the awaiting method, which goes on or unwinds.</summary>
        public void Finish()
        {
            // Asked again, as another sequence may have ended the owner in this very frame.
            var (ended, fault) = (OwnerStopped, _fault);
            _continuation = null;
            _predicate = null;
            _answer = null;
            _fault = null;
            // Waiting here for its next use, it would keep a whole scene alive.
            _owner = null!;
            Spare.Push(this);
            if (ended) throw new SequenceEndedException();
            if (fault is not null) ExceptionDispatchInfo.Throw(fault);
        }

        /// <summary>A condition that fails does so in the sequence that waits for it, not in the frame of everybody.</summary>
        private bool IsFulfilled()
        {
            try
            {
                return _predicate!();
            }
            catch (Exception fault)
            {
                _fault = fault;
                return true;
            }
        }
    }
}
