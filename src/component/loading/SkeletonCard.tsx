/*
 * Fills the place of a card with a plain rounded block, whose height comes from the caller and
 * colour from the theme.
 */
import { View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Skeleton of a card. */
export const SkeletonCard = ({ height }: { height: number }) => (
  <View style={[useStyle(styles).skeleton, { height }]} />
);

const styles = createStyles((t) => ({
  skeleton: { borderRadius: corner.card, backgroundColor: t.fill },
}));
