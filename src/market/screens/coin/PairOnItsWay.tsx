import { useStr } from '@/base/texts/translate';
import { usePatience } from '@/component/hooks/usePatience';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { CoinGhost } from '@/market/views/waiting/CoinGhost';
import { UnlistedPairPage } from './countdown/UnlistedPairPage';

/**
 * The page of a pair that is not known: the first list of a run may have to come, or the pair itself. Its name came with a
 * link: as long as the exchange doesn't know it, nobody reads it here.
 */
export const PairOnItsWay = ({ pair }: { pair: string }) => {
  const st = useStr();
  const { isLate } = usePatience();
  const { allSymbols } = useSymbolAll();
  if (!pair || allSymbols.length) return <UnlistedPairPage pair={pair} />;
  return <CoinGhost note={isLate ? st('market_list_late') : undefined} />;
};
