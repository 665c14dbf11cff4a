import { useFocusEffect } from '@react-navigation/native';
import { StyleSheet, type ViewStyle } from 'react-native';
import { fillScreen } from './appWidth';

/** Style of a backdrop above the pages: covers the whole screen, even if it is wider than the app. */
export const wholeWindow: ViewStyle = { ...StyleSheet.absoluteFill, left: -2000, right: -2000 };

/** Lets a page use the whole screen while it is focused, and returns the style of its outer view. */
export const useWholeWindow = (): ViewStyle => {
  useFocusEffect(fillScreen);
  return StyleSheet.absoluteFill;
};
