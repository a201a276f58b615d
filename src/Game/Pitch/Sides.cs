namespace Corvane.Dravolin.Pitch;

/// <summary>The half a team defends: left is −x.</summary>
public enum FieldSide { Left = 0, Right = 1 }

public enum TeamSide { Home = 0, Away = 1 }
