import { HomePullToRefreshHeader } from './HomePullToRefreshHeader';

interface Props {
  isRefreshing: boolean;
  onRefresh: () => void;
}

/** Props that let the user pull a list to reload it. */
export const pullToRefresh = ({ isRefreshing, onRefresh }: Props) => ({
  refreshControl: <HomePullToRefreshHeader refreshing={isRefreshing} onRefresh={onRefresh} />,
  // `RefreshControl.web.tsx` returns a button for browsers without a touch screen.
  refreshButton: undefined,
});
