import { HomePullToRefreshHeader } from './HomePullToRefreshHeader';

interface Props {
  isRefreshing: boolean;
  onRefresh: () => void;
}

/** Pulling a list down loads it again. */
export const pullToRefresh = ({ isRefreshing, onRefresh }: Props) => ({
  refreshControl: <HomePullToRefreshHeader refreshing={isRefreshing} onRefresh={onRefresh} />,
  refreshButton: undefined,
});
