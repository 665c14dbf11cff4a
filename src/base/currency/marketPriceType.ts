/*
 * Keeps one choice between two price displays in a store slice and in local storage. The slice
 * starts as pair, and the stored choice takes effect only once initMarketPriceType has run.
 */
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { type Action, actionName, defineSlice, dispatch, isAction } from '@/base/store/store';
import { useSlice } from '@/base/store/useSlice';
import { currentValueOf } from '@/network/store/currentValueOf';
import { stringEnum } from '@/network/stringEnum';

/** How lists of pairs show prices: in the user's currency, or in the quote coin of each pair. */
export const MarketPriceType = stringEnum('fiat', 'pair');
export type MarketPriceType = keyof typeof MarketPriceType;

const TYPE_MARKET_PRICE_TYPE = actionName<MarketPriceType>('type_market_price_type');

const marketPriceReducer = (state: MarketPriceType, action: Action): MarketPriceType =>
  isAction(action, TYPE_MARKET_PRICE_TYPE) ? action.data : state;

const marketPriceType = defineSlice<MarketPriceType>(
  'marketPriceType',
  MarketPriceType.pair,
  marketPriceReducer,
);

const setMarketPriceType = (type: MarketPriceType) => {
  dispatch(TYPE_MARKET_PRICE_TYPE, type);
  // The dispatch above changes the slice that views read, while this copy lets the choice outlast
  // a restart.
  LocalStorage.set(LocalStorageKey.KEY_MARKET_PRICE_TYPE, type);
};

export const initMarketPriceType = () => {
  const stored = currentValueOf(LocalStorage.get(LocalStorageKey.KEY_MARKET_PRICE_TYPE));
  // Anything other than the stored fiat value, including no value at all, becomes pair. The setter
  // also writes the result back, which replaces an unknown value.
  setMarketPriceType(stored === MarketPriceType.fiat ? MarketPriceType.fiat : MarketPriceType.pair);
};

export const useMarketPriceType = () => [useSlice(marketPriceType), setMarketPriceType] as const;
