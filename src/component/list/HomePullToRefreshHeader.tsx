import { RefreshControl, type RefreshControlProps } from 'react-native';
import { useTheme } from '@/base/theme/styles';

/** What every list shows above its rows while it is pulled down, and until they are there anew. */
export const HomePullToRefreshHeader = (props: RefreshControlProps) => {
  const { velkor } = useTheme();
  return <RefreshControl tintColor={velkor} colors={[velkor]} {...props} />;
};
