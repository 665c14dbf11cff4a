import { StyleSheet } from 'react-native';

/** The places at the end of a row, under the titles that say what they are for. */
export const columns = StyleSheet.create({
  top: { width: 56, height: 56, alignItems: 'center', justifyContent: 'center' },
  drag: { width: 56, height: 56, alignItems: 'center', justifyContent: 'center' },
});
