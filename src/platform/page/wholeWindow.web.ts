import { StyleSheet, type ViewStyle } from 'react-native';

const besideApp: object = { position: 'fixed' };

/** Fills the window, also where that is wider than the app. */
export const wholeWindow: ViewStyle = { ...StyleSheet.absoluteFill, ...besideApp };

export const useWholeWindow = () => wholeWindow;
