import { RefreshControl, type RefreshControlProps } from 'react-native';
import { useTheme } from '@/base/theme/styles';

/** Indicator for pull-to-refresh, the same for all lists. */
export const HomePullToRefreshHeader = (props: RefreshControlProps) => {
  const { velkor } = useTheme();
  return <RefreshControl tintColor={velkor} colors={[velkor]} {...props} />;
};
