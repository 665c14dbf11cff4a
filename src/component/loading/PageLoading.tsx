import { createStyles, useStyle } from '@/base/theme/styles';
import { LoadingView } from './LoadingView';

/** Fills the place of a page or a sheet whose code is still on its way. */
export const PageLoading = () => <LoadingView size={32} style={useStyle(styles).page} />;

const styles = createStyles((t) => ({ page: { backgroundColor: t.bg } }));
