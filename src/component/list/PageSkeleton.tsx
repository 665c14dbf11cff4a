import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageHeader } from '@/component/page/PageHeader';
import { SkeletonRows } from './SkeletonRows';

/** Default skeleton of a page, with a back button. */
export const PageSkeleton = () => (
  <View style={useStyle(styles).page}>
    <PageHeader title="" />
    <SkeletonRows hasIcons={false} />
  </View>
);

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
