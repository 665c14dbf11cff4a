import { useStr } from '@/base/texts/translate';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { useIsMarketLoaded } from '@/market/catalogue/useSymbols';
import { CoinSkeleton } from '@/market/views/placeholders/CoinSkeleton';
import { UnlistedPairPage } from './countdown/UnlistedPairPage';

/**
 * Shown while a pair is unknown: a skeleton until its market is loaded, then a page for unlisted pairs. That page shows the
 * key only if the server knows the pair, as a link can contain any text.
 */
export const PairLoadingOrMissing = ({ pairKey }: { pairKey: string }) => {
  const st = useStr();
  const { isLate } = useLoadTimeout();
  const isMarketLoaded = useIsMarketLoaded(pairKey);
  if (!pairKey || isMarketLoaded) return <UnlistedPairPage pairKey={pairKey} />;
  return <CoinSkeleton note={isLate ? st('market_list_late') : undefined} />;
};
