using Corvane.Engine.Scenes;

namespace Corvane.Engine.Cameras;

/// <summary>Moves its object's camera along predefined flights, started by name.</summary>
public sealed class CameraAnimator : Component
{
    private readonly Dictionary<string, (CameraFlight Flight, int Mark)> flights = [];
    private Graphics.Camera? camera;
    private CameraFlight? flight;
    private float time;
    private int mark;
    private float pace = 1;

    /// <summary>A flight has ended. Passes the flight's number.</summary>
    public event Action<int>? Finished;

    public void Add(string trigger, CameraFlight newFlight, int finishedMark = 0) => flights[trigger] = (newFlight, finishedMark);

    /// <summary>Starts this flight at once. Unknown names do nothing.</summary>
    public void SetTrigger(string trigger)
    {
        if (!flights.TryGetValue(trigger, out (CameraFlight Flight, int Mark) found)) return;
        (flight, mark) = found;
        (time, pace) = (0, 1);
        Place();
    }

    public void ResetTrigger() => flight = null;

    /// <summary>Finishes the flight this many times as fast, because somebody waits for its end.</summary>
    public void Hurry(float times) => pace = times;

    protected internal override void Animate()
    {
        if (flight == null || time >= flight.Length) return;
        time += Time.DeltaTime * pace;
        Place();
        if (time >= flight.Length) Finished?.Invoke(mark);
    }

    private void Place()
    {
        camera ??= Get<Graphics.Camera>();
        (Object.Position, Object.Rotation, float wide) = flight!.At(time);
        if (camera != null) camera.FieldOfView = wide;
    }
}
