import { GhostRows } from '@/component/list/GhostRows';
import { WaitingList } from '@/component/loading/WaitingList';

/** Stands where a list of the futures page will be. */
export const ListToCome = ({ onRetry }: { onRetry: () => void }) => (
  <WaitingList onRetry={onRetry}>
    <GhostRows isInset hasIcons={false} count={3} />
  </WaitingList>
);
