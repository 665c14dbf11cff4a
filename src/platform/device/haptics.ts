import { impactAsync, ImpactFeedbackStyle } from 'expo-haptics';

export type HapticFeedback = 'soft' | 'light' | 'medium';

const styles = {
  soft: ImpactFeedbackStyle.Soft,
  light: ImpactFeedbackStyle.Light,
  medium: ImpactFeedbackStyle.Medium,
};

/** False in browsers: see `haptics.web`. */
export const hasHaptics = true;

/** Vibrates, if enabled in the system settings. */
export const vibrate = (feedback: HapticFeedback) => {
  impactAsync(styles[feedback]).catch(() => {});
};
