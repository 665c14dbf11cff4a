/*
 * Draws an empty box with card corners in the theme's fill colour, at the height the caller gives.
 */
import { View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Stands where a card will be. */
export const GhostCard = ({ height }: { height: number }) => (
  <View style={[useStyle(styles).ghost, { height }]} />
);

const styles = createStyles((t) => ({
  ghost: { borderRadius: corner.card, backgroundColor: t.fill },
}));
