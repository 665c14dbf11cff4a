import { useCloseMarketList } from '../catalogue/maintenance/useMaintenance';

interface Question {
  /** Keys of pairs. */
  symbols: readonly string[];
  /** The keys of the pairs whose market is closed. */
  closeMarketList?: readonly string[];
}

const answer = (symbols: readonly string[], closed: ReadonlySet<string>) =>
  new Map(symbols.map((key) => [key, { isTradeTime: !closed.has(key) }]));

/** Which pairs trade now. */
export const useTradeTimeInfoNew = ({ symbols, closeMarketList }: Question) => ({
  tradeTimeInfoMap: answer(symbols, new Set(closeMarketList)),
});

/** The same for views that don't follow the closed markets themselves. */
export const useTradeTimeInfo = ({ symbols }: Pick<Question, 'symbols'>) =>
  useTradeTimeInfoNew({ symbols, closeMarketList: useCloseMarketList() });
