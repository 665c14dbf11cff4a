/*
 * Holds the chosen price currency in a store slice that starts from local storage. The setter
 * dispatches an action, the reducer takes over its data, and `persistSlice` gets the function that
 * writes the value back.
 */
import { LocalStorage } from '@/base/store/LocalStorage';
import { persistSlice } from '@/base/store/persistSlice';
import { actionName, defineSlice, dispatch, isAction } from '@/base/store/store';
import { useSlice } from '@/base/store/useSlice';
import { currentValueOf } from '@/network/store/currentValueOf';

/** Currency of the price on a pair's page: the quote coin, or the user's currency. */
export type TickerPriceType = 'quote' | 'fiat';

const key = 'KEY_TICKER_PRICE_TYPE';
const CHANGED = actionName<TickerPriceType>('type_ticker_price_currency_type_changed');

/**
 * Any stored value other than `fiat`, or none, starts as `quote`.
 */
const tickerPriceType = defineSlice<TickerPriceType>(
  'tickerPriceType',
  currentValueOf(LocalStorage.get(key)) === 'fiat' ? 'fiat' : 'quote',
  (state, action) => (isAction(action, CHANGED) ? action.data : state),
);
persistSlice(tickerPriceType, (type) => LocalStorage.set(key, type));

export const useTickerPriceType = () => useSlice(tickerPriceType);
export const setTickerPriceType = (type: TickerPriceType) => dispatch(CHANGED, type);
