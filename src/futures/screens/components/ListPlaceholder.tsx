import { SkeletonRows } from '@/component/list/SkeletonRows';
import { ListLoadingOrError } from '@/component/loading/ListLoadingOrError';

/** Stands where a list of the futures page will be. */
export const ListPlaceholder = ({ onRetry }: { onRetry: () => void }) => (
  <ListLoadingOrError onRetry={onRetry}>
    <SkeletonRows isInset hasIcons={false} count={3} />
  </ListLoadingOrError>
);
