import { StyleSheet, type ViewStyle } from 'react-native';

/** React Native's types lack this position, with which a view can extend beyond the width of the app. */
const besideApp: object = { position: 'fixed' };

/** Covers the whole window, even if it is wider than the app. */
export const wholeWindow: ViewStyle = { ...StyleSheet.absoluteFill, ...besideApp };

/** The same style. On phones, the hook also lets the focused page use the whole screen. */
export const useWholeWindow = () => wholeWindow;
