import { StyleSheet, type ViewStyle } from 'react-native';

const besideApp: object = { position: 'fixed' };

/** Covers the whole window, even if it is wider than the app. */
export const wholeWindow: ViewStyle = { ...StyleSheet.absoluteFill, ...besideApp };

export const useWholeWindow = () => wholeWindow;
