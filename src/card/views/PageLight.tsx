import { StyleSheet, View } from 'react-native';
import { PayCardHead } from './PayCardHead';

/** The light behind a whole `CardPage`, its header too: it stays where it is while the page scrolls. */
export const PageLight = () => (
  <View style={own.light}>
    <PayCardHead />
  </View>
);

const own = StyleSheet.create({ light: { position: 'absolute', top: 0, start: 0, zIndex: -1 } });
