namespace Corvane.Dravolin.Pitch;

/// <summary>How the user kicks and tackles: with keys or a gamepad, with strokes and taps on the pitch, or with buttons on the screen.</summary>
public enum Hand { Keys, Strokes, Buttons }
