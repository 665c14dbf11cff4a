/*
 * Draws an empty rounded box. If `height` matches that of the later card, the content below
 * doesn't jump.
 */
import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Stands where a card will be. */
export const GhostCard = ({ height }: { height: number }) => (
  <View style={[useStyle(styles).ghost, { height }]} />
);

const styles = createStyles((t) => ({
  ghost: { borderRadius: 12, backgroundColor: t.bgSub },
}));
