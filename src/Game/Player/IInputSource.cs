namespace Quellor;

/// <summary>Changes what the player wants after the devices have been read: adds presses, takes a button over, or clears everything.</summary>
public interface IInputSource
{
    void Fill(ref InputFrame frame);
}
