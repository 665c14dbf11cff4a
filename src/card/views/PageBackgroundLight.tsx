import { StyleSheet, View } from 'react-native';
import { PayCardHead } from './PayCardHead';

/** Background light of a `CardPage` and its header. It doesn't scroll with the page. */
export const PageBackgroundLight = () => (
  <View style={styles.light}>
    <PayCardHead />
  </View>
);

const styles = StyleSheet.create({ light: { position: 'absolute', top: 0, start: 0, zIndex: -1 } });
