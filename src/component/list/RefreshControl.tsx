import { RefreshControl } from 'react-native';
import { useTheme } from '@/base/theme/styles';

interface Props {
  isRefreshing: boolean;
  onRefresh: () => void;
}

/** Pulling a list down loads it again. */
export const usePullToRefresh = ({ isRefreshing, onRefresh }: Props) => {
  const { velkor } = useTheme();
  return {
    refreshControl: (
      <RefreshControl refreshing={isRefreshing} onRefresh={onRefresh} tintColor={velkor} colors={[velkor]} />
    ),
    refreshButton: undefined,
  };
};
