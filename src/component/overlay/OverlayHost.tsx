import { StyleSheet, View } from 'react-native';
import { useOverlays } from './overlays';

/** The place above everything else where overlays are drawn, the latest in front. */
export const OverlayHost = () =>
  useOverlays().map(({ id, element }) => (
    <View key={id} pointerEvents="box-none" style={StyleSheet.absoluteFill}>
      {element}
    </View>
  ));
