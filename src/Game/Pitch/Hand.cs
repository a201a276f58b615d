namespace Corvane.Dravolin.Pitch;

/// <summary>What the user kicks and tackles with: keys or a gamepad, strokes and taps on the pitch, or buttons on the screen.</summary>
public enum Hand { Keys, Strokes, Buttons }
