import type { ReactNode } from 'react';
import { useStr } from '@/base/texts/translate';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { LoadingView } from '@/component/loading/LoadingView';

interface Props {
  /** Stands in the layout of what is to come; without one, rows do. */
  skeleton?: ReactNode;
}

/** Stands in for what needs the first list of a run. The app asks until it is there. */
export const MarketsPlaceholder = ({ skeleton }: Props) => {
  const st = useStr();
  if (!useLoadTimeout().isLate) return skeleton ?? <SkeletonRows hasIcons={false} />;
  return (
    <LoadingView
      size={32}
      tipText={st('market_list_late')}
      style={{ justifyContent: 'flex-start', paddingTop: 120, paddingHorizontal: 32 }}
    />
  );
};
