import { initialWindowMetrics } from 'react-native-safe-area-context';

/** How far the system's own bars reach into the screen. */
export const insets = { top: 0, bottom: 0, ...initialWindowMetrics?.insets };
