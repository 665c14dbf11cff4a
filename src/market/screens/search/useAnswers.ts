import { useExpertSearch } from '@/community/people/experts';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { SnarlowUtils } from '@/market/meme/SnarlowUtils';
import { useBatchCoinEncyclopedia } from '@/market/tags/useBatchCoinEncyclopedia';
import { useMemeSearchFromAddress } from '@/market/tags/useMemeSearchFromAddress';
import { useGridStrategySearch } from './strategies/useGridStrategySearch';
import { useSymbolSearch } from './useSymbolSearch';
import { useSymbolSearchList } from './useSymbolSearchList';

interface Question {
  text: string;
  /** In the meme-coin market only. */
  isSnarlowSearch: boolean;
  coinOnly: boolean;
  /** Without experts. */
  hideKol: boolean;
}

const none: readonly ExchangeSymbol[] = [];

/** People compare a contract's first and last letters. */
const shorten = (address: string) =>
  address.length > 20 ? `${address.slice(0, 8)}…${address.slice(-6)}` : address;

/** All that is known about a text: pairs, the one pair whose contract it is, grid bots for them, and experts. */
export const useAnswers = ({ text, isSnarlowSearch, coinOnly, hideKol }: Question) => {
  const { allSymbols, symbolMap, memeSymbolData } = useSymbolDataV2();
  const memes = useSymbolSearchList('meme').allSymbols;
  const { results, tokenInfoMap } = useSymbolSearch(text, isSnarlowSearch ? memes : allSymbols);
  const { loading, data = [] } = useMemeSearchFromAddress({ address: text.trim() });
  const [exact] = data.flatMap(({ base, quote }) => symbolMap.get(`${base}/${quote}`) ?? []);
  const symbols = exact ? [exact] : results;
  // Asked for all at once: the answer stays good while the user types on.
  const encyclopedia = useBatchCoinEncyclopedia({
    baseList: memeSymbolData.symbols.map(({ base }) => base),
    isActive: symbols.some(SnarlowUtils.isSnarlow),
  });
  const addresses = new Map(
    encyclopedia.data.map(({ coin, contract_address = '' }) => [coin, shorten(contract_address)]),
  );
  return {
    symbols,
    isSymbolLoading: loading,
    tokenInfoMap,
    addresses,
    isAddressLoading: encyclopedia.loading,
    experts: useExpertSearch(text, !coinOnly && !hideKol),
    ...useGridStrategySearch(coinOnly ? none : symbols),
  };
};
