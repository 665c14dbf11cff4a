import { useStr } from '@/base/texts/translate';
import { LoadingView } from '@/component/loading/LoadingView';
import { usePatience } from '@/component/hooks/usePatience';

/** Stands in for what needs the first list of a run. The app asks until it is there. */
export const WaitForMarkets = () => {
  const st = useStr();
  const tipText = usePatience().isLate ? st('market_list_late') : undefined;
  return (
    <LoadingView
      size={32}
      tipText={tipText}
      style={{ justifyContent: 'flex-start', paddingTop: 120, paddingHorizontal: 32 }}
    />
  );
};
