import { StyleSheet } from 'react-native';

/** Fills the window, also where that is wider than the app. */
export const wholeWindow = StyleSheet.absoluteFill;
