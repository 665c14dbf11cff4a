import { createStyles, useStyle } from '@/base/theme/styles';
import { LoadingView } from './LoadingView';

/** Replaces a page or sheet while its code is loading. */
export const PageLoading = () => <LoadingView size={32} style={useStyle(styles).page} />;

const styles = createStyles((t) => ({ page: { backgroundColor: t.bg } }));
