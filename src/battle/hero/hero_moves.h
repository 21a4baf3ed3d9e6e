#pragma once
#include "battle/hero/swings.h"

// The hero's movements: how he holds himself at a share (0 to 1) of each.
RigPose RunPose(float share);
RigPose RunningCutPose(float share, float cut);
RigPose StrokePose(int technique, int flourish, float share);  // `flourish` as in Swing
RigPose StrongPose(float share);
RigPose FastPose(float share);
RigPose StunnedPose(float share);
RigPose RestingPose(float share);
RigPose VictoryPose(float share);
RigPose BeatenPose(float share);  // he sits where he fell
