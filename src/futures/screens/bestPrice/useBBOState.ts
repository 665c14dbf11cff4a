import { useState } from 'react';
import { useAppWhiteListInfo } from '@/account/state/useAppWhiteListInfo';
import type { BBOTier } from '@/futures/terms/bboTiers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { OrderBook } from '@/market/depth/OrderBook';
import { useArePricesLive } from '@/market/quotation/useArePricesLive';
import { usePairBook } from '@/market/views/orderBook/list/usePairBook';

/** Whether the exchange lets the user take prices from the order book. */
const useBBOWhiteList = (): { isBBOWhiteListEnabled: boolean } => ({
  isBBOWhiteListEnabled: useAppWhiteListInfo().futures_lite_bbo_white_list === true,
});

/** What the user has chosen of the prices that the book gives. */
interface BBOChoice {
  /** The book gives the price, not the user. */
  isOn: boolean;
  tier: BBOTier;
}

const untouched: BBOChoice = { isOn: false, tier: { direction: 'counterparty', level: 1 } };

/** The same with the way to change it; each pair begins anew. */
export const useBBOState = (symbol: string) => {
  const { isBBOWhiteListEnabled: isOffered } = useBBOWhiteList();
  const [held, setHeld] = useState({ symbol, choice: untouched });
  const choice = held.symbol === symbol ? held.choice : untouched;
  return {
    ...choice,
    isOffered,
    isOn: isOffered && choice.isOn,
    change: (part: Partial<BBOChoice>) => setHeld({ symbol, choice: { ...choice, ...part } }),
  };
};
export type BBOState = ReturnType<typeof useBBOState>;

const deepest = 10;

/** The pair's book by the prices that users see; nothing while it stands still. */
export const useLiveBook = (symbol: ExchangeSymbol, isActive: boolean): OrderBook | undefined => {
  const book = usePairBook({ symbol, limit: deepest, isActive });
  return useArePricesLive() && isActive ? book : undefined;
};
export const isLevel = ({ level }: BBOTier): boolean =>
  Number.isInteger(level) && level >= 1 && level <= deepest;
