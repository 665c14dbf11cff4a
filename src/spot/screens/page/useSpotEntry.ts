import { useLayoutEffect, useState } from 'react';
import { useChoice } from '@/component/form/FormScope';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { costDecimals } from '@/order/submit/TradeValidator';
import type { CustomOrderSide } from '@/order/terms';
import { useSpotOrderMode } from './spotOrderMode';
import { useOrderPrice } from './useOrderPrice';

/** Whether a stop-limit order can't be filled at its trigger price: it sells for more, or buys for less. */
const isOutOfReach = (side: 'BUY' | 'SELL', price: string, trigger: string): boolean =>
  Number(price) > 0 &&
  Number(trigger) > 0 &&
  (side === 'SELL' ? new SafeDecimal(price).greaterThan(trigger) : new SafeDecimal(price).lessThan(trigger));

/** State of the order form. `requestedSide` replaces the user's choice when it is set. */
export const useSpotEntry = (symbol: ExchangeSymbol, requestedSide?: CustomOrderSide) => {
  const [side, setSide] = useChoice<CustomOrderSide>('side', 'BUY');
  useLayoutEffect(() => {
    if (requestedSide) setSide(requestedSide);
  }, [requestedSide, setSide]);
  const { modes, mode, setMode } = useSpotOrderMode(symbol);
  const isStopLimit = mode === 'stop_limit_pro';
  // Both are filled at the best price; one-click orders have a slippage limit.
  const isMarket = mode === 'MARKET' || mode === 'ONE_CLICK';
  const [amount, setAmount] = useState('');
  // Market purchases are entered as a value in the quote coin.
  const isInQuote = side === 'BUY' && isMarket;
  // An amount in the quote coin must never be used as one in the base coin, so it is cleared whenever the unit changes.
  const [wasInQuote, setWasInQuote] = useState(isInQuote);
  if (wasInQuote !== isInQuote) {
    setWasInQuote(isInQuote);
    setAmount('');
  }
  const [trigger, setTrigger] = useState('');
  // The suggested price follows the market until there is an amount.
  const { price, isPriceSuggested, setPrice } = useOrderPrice(
    symbol,
    amount,
    isStopLimit ? trigger : undefined,
  );
  const [isPostOnly, setPostOnly] = useChoice('isPostOnly', false);
  return {
    side,
    setSide,
    modes,
    mode,
    setMode,
    isMarket,
    amount,
    setAmount,
    /** Unit of the amount field. */
    unit: isInQuote
      ? { decimals: costDecimals(symbol), coin: symbol.quoteDisplay }
      : { decimals: symbol.amount, coin: symbol.baseDisplay },
    trigger,
    setTrigger,
    price,
    /** The field shows the market price, as the user has entered none. */
    isPriceSuggested,
    setPrice,
    isOutOfReach: isStopLimit && isOutOfReach(side, price, trigger),
    isPostOnly,
    setPostOnly,
  };
};
export type SpotEntry = ReturnType<typeof useSpotEntry>;

/** The order in the form, with the fields that its mode needs. */
export const orderOf = (symbol: ExchangeSymbol, entry: SpotEntry) => {
  const { side, mode, amount, price, isPriceSuggested, isPostOnly, trigger } = entry;
  const commonFields = { symbol, side, amount };
  switch (mode) {
    case 'ONE_CLICK':
      return { mode, order: commonFields };
    case 'stop_limit_pro':
      return { mode, order: { ...commonFields, price, trigger } };
    case 'MARKET':
      return { mode, order: { ...commonFields, orderType: mode } };
    case 'LIMIT':
      return { mode, order: { ...commonFields, orderType: mode, price, isPriceSuggested, isPostOnly } };
  }
};
