export type HapticFeedback = 'soft' | 'light' | 'medium';

/** Browsers are not felt. */
export const canVibrate = false;

export const vibrate = (_feedback: HapticFeedback) => {};
