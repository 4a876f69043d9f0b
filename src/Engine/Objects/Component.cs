namespace Quellor.Engine;

/// <summary>
/// Behaviour on a scene object. Override the steps you need; steps that are not overridden cost nothing.
/// A step that throws is logged once with its name, and the game goes on.
/// </summary>
public abstract class Component : EngineObject
{
    private bool _enabled = true;
    private bool _running;

    [Live]
    public SceneObject Object { get; private set; } = null!;

    [Live]
    public Transform Transform => Object.Transform;

    /// <summary>This component's own switch. It runs while this is on and its object is active.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value) return;
            _enabled = value;
            if (Object is not null && !Building.Defer(this)) Refresh();
        }
    }

    /// <summary>Switched on, and so are its object and all parents.</summary>
    public bool Running => _enabled && !Destroyed && Object is not null && Object.Active;

    internal bool Created { get; private set; }

    internal bool Started { get; set; }

    internal ComponentSteps Steps { get; private set; } = null!;

    /// <summary>Once, before anything else. The object's other components may not have been created yet.</summary>
    protected virtual void OnCreated() { }

    /// <summary>Each time the component begins to run.</summary>
    protected virtual void OnEnabled() { }

    /// <summary>Once, before the first update that the component takes part in.</summary>
    protected virtual void OnStarted() { }

    protected virtual void OnUpdate() { }

    /// <summary>After animation: bones hold this frame's pose and may be edited.</summary>
    protected virtual void OnLateUpdate() { }

    /// <summary>Every 0.02 s of game time, before physics.</summary>
    protected virtual void OnFixedUpdate() { }

    protected virtual void OnDisabled() { }

    /// <summary>Once, and only if the component was ever created. It is disabled first.</summary>
    protected virtual void OnDestroyed() { }

    /// <summary>The program goes to the background (true) or comes back.</summary>
    protected virtual void OnPause(bool paused) { }

    protected virtual void OnFocus(bool focused) { }

    /// <summary>The program is about to end; everything still exists.</summary>
    protected virtual void OnQuit() { }

    public void Destroy(float after = 0f) => Destruction.Later(this, after);

    public void DestroyNow() => Destruction.Now(this);

    internal void Take(Step step, bool value)
    {
        switch (step)
        {
            case Step.Created: OnCreated(); break;
            case Step.Enabled: OnEnabled(); break;
            case Step.Started: OnStarted(); break;
            case Step.Update: OnUpdate(); break;
            case Step.LateUpdate: OnLateUpdate(); break;
            case Step.FixedUpdate: OnFixedUpdate(); break;
            case Step.Disabled: OnDisabled(); break;
            case Step.Destroyed: OnDestroyed(); break;
            case Step.Pause: OnPause(value); break;
            case Step.Focus: OnFocus(value); break;
            case Step.Quit: OnQuit(); break;
        }
    }

    internal void Attach(SceneObject target)
    {
        Object = target;
        if (Name.Length == 0) Name = target.Name;
        Steps = ComponentSteps.Of(GetType());
        Attached();
    }

    /// <summary>The component is on its object now. Runs at once, also where the creation step has to wait.</summary>
    private protected virtual void Attached() { }

    /// <summary>Brings the steps in line with the switches: creates, enables or disables as needed.</summary>
    internal void Refresh()
    {
        if (Destroyed || Ending) return;
        var active = Object.Active;
        if (active && !Created)
        {
            Created = true;
            Steps.Run(this, Step.Created);
            if (Destroyed) return;
        }

        var run = Running;
        if (run == _running) return;
        _running = run;
        if (run)
        {
            Steps.Run(this, Step.Enabled);
            if (_running) Updates.Of(this).Add(this);
        }
        else
        {
            Updates.Of(this).Remove(this);
            Steps.Run(this, Step.Disabled);
        }
    }

    /// <summary>Goes over to the time that its object has from now on.</summary>
    internal void ChangeTime(Diorama? from)
    {
        if (!_running) return;
        (from?.Updates ?? Updates.Main).Remove(this);
        Updates.Of(this).Add(this);
    }

    internal void Finish()
    {
        if (Destroyed || Ending) return;
        Ending = true;
        if (_running)
        {
            _running = false;
            Updates.Of(this).Remove(this);
            Steps.Run(this, Step.Disabled);
        }

        if (Created) Steps.Run(this, Step.Destroyed);
        Destroyed = true;
        Scenes.Forget(this);
    }
}
