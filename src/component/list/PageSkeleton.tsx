import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageHeader } from '@/component/page/PageHeader';
import { SkeletonRows } from './SkeletonRows';

/** Answers the tap that opens a page: its frame, with the way back, until the page itself is drawn. */
export const PageSkeleton = () => (
  <View style={useStyle(styles).page}>
    <PageHeader title="" />
    <SkeletonRows hasIcons={false} />
  </View>
);

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
