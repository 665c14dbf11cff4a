import { StyleSheet } from 'react-native';

/** Columns at the end of each row: the button that moves it to the top, and the handle for dragging it. */
export const columns = StyleSheet.create({
  top: { width: 56, height: 56, alignItems: 'center', justifyContent: 'center' },
  drag: { width: 56, height: 56, alignItems: 'center', justifyContent: 'center' },
});
