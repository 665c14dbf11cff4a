import type { ReactNode } from 'react';
import { useStr } from '@/base/texts/translate';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { LoadingView } from '@/component/loading/LoadingView';

interface Props {
  /** Placeholder with the layout of the content. Defaults to rows. */
  skeleton?: ReactNode;
}

/** Placeholder for content that needs the list of all trading pairs, which is retried until it is loaded. */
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
