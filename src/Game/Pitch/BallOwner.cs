/*
 * Sets apart the field objects that can be the ball's owner.
 */
namespace Corvane.Dravolin.Pitch;

public class BallOwner : FieldObject;
