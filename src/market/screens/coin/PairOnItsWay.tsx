import { useStr } from '@/base/texts/translate';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { CoinSkeleton } from '@/market/views/waiting/CoinSkeleton';
import { UnlistedPairPage } from './countdown/UnlistedPairPage';

/**
 * The page of a pair that is not known: the first list of a run may have to come, or the pair itself. Its name came with a
 * link: as long as the exchange doesn't know it, nobody reads it here.
 */
export const PairOnItsWay = ({ pair }: { pair: string }) => {
  const st = useStr();
  const { isLate } = useLoadTimeout();
  const { allSymbols } = useSymbolAll();
  if (!pair || allSymbols.length) return <UnlistedPairPage pair={pair} />;
  return <CoinSkeleton note={isLate ? st('market_list_late') : undefined} />;
};
