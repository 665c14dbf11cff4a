import { useFocusEffect } from '@react-navigation/native';
import { StyleSheet, type ViewStyle } from 'react-native';
import { fillScreen } from './phoneWidth';

/** Fills the screen from above the pages, also where that is wider than the app: it reaches beyond any screen. */
export const wholeWindow: ViewStyle = { ...StyleSheet.absoluteFill, left: -2000, right: -2000 };

/** Gives a page the whole screen while it is in front. */
export const useWholeWindow = (): ViewStyle => {
  useFocusEffect(fillScreen);
  return StyleSheet.absoluteFill;
};
