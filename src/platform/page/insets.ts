import { initialWindowMetrics } from 'react-native-safe-area-context';

/** Height of the system bars that cover the screen. */
export const insets = { top: 0, bottom: 0, ...initialWindowMetrics?.insets };
