import { useExpertSearch } from '@/community/people/experts';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { SnarlowUtils } from '@/market/meme/SnarlowUtils';
import { useBatchCoinEncyclopedia } from '@/market/tags/useBatchCoinEncyclopedia';
import { useMemeSearchFromAddress } from '@/market/tags/useMemeSearchFromAddress';
import { useGridStrategySearch } from './strategies/useGridStrategySearch';
import { useSymbolSearch } from './useSymbolSearch';
import { useSymbolSearchList } from './useSymbolSearchList';

interface Options {
  text: string;
  /** Searches only meme coins (also called "Snarlow") and stock tokens. */
  isSnarlowSearch: boolean;
  /** Leaves out bots and experts. */
  coinOnly: boolean;
  /** Leaves out experts. */
  hideKol: boolean;
}

const noSymbols: readonly ExchangeSymbol[] = [];

/** Keeps the start and the end, which users compare. */
const shorten = (address: string) =>
  address.length > 20 ? `${address.slice(0, 8)}…${address.slice(-6)}` : address;

/** Searches pairs by name or contract address, grid bots for these pairs, and experts. */
export const useSearchResults = ({ text, isSnarlowSearch, coinOnly, hideKol }: Options) => {
  const { allSymbols, symbolMap, memeSymbolData, ...markets } = useSymbolDataV2();
  const areMarketsLoaded =
    memeSymbolData.isLoaded && markets.spotSymbolData.isLoaded && markets.futurePSymbolData.isLoaded;
  const memesAndStockTokens = useSymbolSearchList('meme').allSymbols;
  // `tokenInfoMap` has the names of stocks, for their rows.
  const { results, tokenInfoMap } = useSymbolSearch(text, isSnarlowSearch ? memesAndStockTokens : allSymbols);
  // Requests only texts that can be a contract address. Names are found without a request.
  const { loading, data = [], error, refetch } = useMemeSearchFromAddress({ address: text.trim() });
  const [pairOfAddress] = data.flatMap(({ base, quote }) => symbolMap.get(`${base}/${quote}`) ?? []);
  const symbols = pairOfAddress ? [pairOfAddress] : results;
  // Contract addresses of meme coins, loaded if such a coin was found. The request contains all meme coins, not only the found
  // ones, so that the cached response stays valid while the user types.
  const encyclopedia = useBatchCoinEncyclopedia({
    baseList: memeSymbolData.symbols.map(({ base }) => base),
    isActive: symbols.some(SnarlowUtils.isSnarlow),
  });
  // Displayed contract addresses, by meme coin.
  const addresses = new Map(
    encyclopedia.data.map(({ coin, contract_address = '' }) => [coin, shorten(contract_address)]),
  );
  return {
    symbols,
    isSymbolLoading: loading || !areMarketsLoaded,
    /** Set if the search for a contract address has failed. */
    symbolFailure: refetch && { error, onRetry: refetch },
    tokenInfoMap,
    addresses,
    isAddressLoading: encyclopedia.loading,
    experts: useExpertSearch(text, !coinOnly && !hideKol),
    // Suggested grid bots for the found pairs.
    ...useGridStrategySearch(coinOnly ? noSymbols : symbols),
  };
};
