import { useState } from 'react';
import { useAppWhiteListInfo } from '@/account/state/useAppWhiteListInfo';
import type { BBOTier } from '@/futures/terms/bboTiers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { OrderBook } from '@/market/depth/OrderBook';
import { useArePricesLive } from '@/market/quotation/useArePricesLive';
import { usePairBook } from '@/market/views/orderBook/list/usePairBook';

/** Whether the exchange lets the user take prices from the order book. BBO: best bid and offer. */
const useBBOWhiteList = (): { isBBOWhiteListEnabled: boolean } => ({
  isBBOWhiteListEnabled: useAppWhiteListInfo().futures_lite_bbo_white_list === true,
});

/** The user's settings for prices from the order book. */
interface BBOChoice {
  /** The price comes from the book instead of the price field. */
  isOn: boolean;
  tier: BBOTier;
}

/** Off. Once turned on, it takes the best price of the opposite side, such as the lowest ask for a purchase. */
const initialChoice: BBOChoice = { isOn: false, tier: { direction: 'counterparty', level: 1 } };

/** Returns the settings and a function to change them. They are reset when the pair changes. */
export const useBBOState = (symbol: string) => {
  const { isBBOWhiteListEnabled: isOffered } = useBBOWhiteList();
  const [stored, setStored] = useState({ symbol, choice: initialChoice });
  const choice = stored.symbol === symbol ? stored.choice : initialChoice;
  return {
    ...choice,
    isOffered,
    isOn: isOffered && choice.isOn,
    change: (part: Partial<BBOChoice>) => setStored({ symbol, choice: { ...choice, ...part } }),
  };
};
export type BBOState = ReturnType<typeof useBBOState>;

const maxLevel = 10;

/** The pair's order book in displayed prices; undefined while prices aren't live. */
export const useLiveBook = (symbol: ExchangeSymbol, isActive = true): OrderBook | undefined => {
  const book = usePairBook({ symbol, limit: maxLevel, isActive });
  return useArePricesLive() && isActive ? book : undefined;
};
/** Whether an entered level is valid. */
export const isLevel = ({ level }: BBOTier): boolean =>
  Number.isInteger(level) && level >= 1 && level <= maxLevel;
