import type { ReactNode } from 'react';
import { useStr } from '@/base/texts/translate';
import { usePatience } from '@/component/hooks/usePatience';
import { GhostRows } from '@/component/list/GhostRows';
import { LoadingView } from '@/component/loading/LoadingView';

interface Props {
  /** Stands in the layout of what is to come; without one, rows do. */
  ghost?: ReactNode;
}

/** Stands in for what needs the first list of a run. The app asks until it is there. */
export const WaitForMarkets = ({ ghost }: Props) => {
  const st = useStr();
  if (!usePatience().isLate) return ghost ?? <GhostRows hasIcons={false} />;
  return (
    <LoadingView
      size={32}
      tipText={st('market_list_late')}
      style={{ justifyContent: 'flex-start', paddingTop: 120, paddingHorizontal: 32 }}
    />
  );
};
