#pragma once

// Stages that a lord has won with all stars needn't be fought again: from these levels on, he gets their drops at once.
inline constexpr int sweepLevel = 19;
inline constexpr int eliteSweepLevel = 20;
