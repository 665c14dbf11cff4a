/*
 * Draws a placeholder block above the default five skeleton rows, here without icons;
 * `SkeletonRows` also brings the loading label and reports the loading to its surroundings.
 */
import { View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SkeletonRows } from './SkeletonRows';

/** Skeleton of a number and rows. */
export const SkeletonOverview = () => (
  <View>
    <View style={useStyle(styles).figure} />
    <SkeletonRows hasIcons={false} />
  </View>
);

const styles = createStyles((t) => ({
  figure: {
    height: 96,
    marginHorizontal: 16,
    marginTop: 8,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
}));
