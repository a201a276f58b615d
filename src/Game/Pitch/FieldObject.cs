using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch;

public enum FieldObjectType { Unknown, FieldPlayer, Goalkeeper, Ball }

public class FieldObject : Component;
