import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageHeader } from '@/component/page/PageHeader';
import { GhostRows } from './GhostRows';

/** Answers the tap that opens a page: its frame, with the way back, until the page itself is drawn. */
export const PageGhost = () => (
  <View style={useStyle(styles).page}>
    <PageHeader title="" />
    <GhostRows hasIcons={false} />
  </View>
);

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
