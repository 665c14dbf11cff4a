import { useFocusEffect } from '@react-navigation/native';
import { StyleSheet, type ViewStyle } from 'react-native';
import { fillScreen } from './appWidth';

/** Covers the whole screen from above the pages, even if it is wider than the app. */
export const wholeWindow: ViewStyle = { ...StyleSheet.absoluteFill, left: -2000, right: -2000 };

/** Lets a page use the whole screen while it is focused. */
export const useWholeWindow = (): ViewStyle => {
  useFocusEffect(fillScreen);
  return StyleSheet.absoluteFill;
};
