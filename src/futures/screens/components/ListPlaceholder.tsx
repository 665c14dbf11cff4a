import { SkeletonRows } from '@/component/list/SkeletonRows';
import { ListLoadingOrError } from '@/component/loading/ListLoadingOrError';

/** Shown while a list of the futures page is loading, or after an error. */
export const ListPlaceholder = ({ onRetry }: { onRetry: () => void }) => (
  <ListLoadingOrError onRetry={onRetry}>
    <SkeletonRows isInset hasIcons={false} count={3} />
  </ListLoadingOrError>
);
