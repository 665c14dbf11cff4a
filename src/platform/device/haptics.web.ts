export type HapticFeedback = 'soft' | 'light' | 'medium';

/** Browsers have no haptic feedback. */
export const hasHaptics = false;

export const vibrate = (_feedback: HapticFeedback) => {};
