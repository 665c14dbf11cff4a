/*
 * Holds what is typed in the spot order form and derives the order, the largest amount and any
 * lack of balance from it. Side and mode come first, as they decide the unit of the amount and the
 * shape of the order. Balance, price and fee rate then give the largest amount, which shares of it
 * are based on. The same values go into the check for an order that may already have been sent,
 * into the shortage, and finally into submit, which picks one of three functions by mode.
 */
import { useState } from 'react';
import { useIsLogin } from '@/account/state/accountHooks';
import { useCreateOrderCheck } from '@/account/verification/order/useCreateOrderCheck';
import { useBusy } from '@/change/busy';
import { useMayBeSent } from '@/change/unanswered';
import { withoutSent } from '@/change/withoutSent';
import { shareOfAmount } from '@/component/choice/shareOfAmount';
import { useSteady } from '@/component/hooks/useSteady';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { readTicker } from '@/market/ticker/useShownTicker';
import {
  DeclarationConfirmCommonKey,
  useInnovativeSymbolDeclarationConfirm,
} from '@/market/views/declaration/useInnovativeSymbolDeclarationConfirm';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { costDecimals } from '@/order/submit/TradeValidator';
import type { TradePageParams } from '@/order/tradePage';
import { useSpotSlippageLogic } from '@/spot/oneClick/spotSlippage';
import { spotFormInWork } from '@/spot/orders/spotOrder';
import { useSpotOrderMode } from '@/spot/orders/spotOrderMode';
import { useAvailableBalance } from '@/wallet/balances/balanceHooks';
import { mostToBuy } from './sizeAt';
import { useSpotFees } from './SpotEstimate';
import { submitOneClickOrder } from './submitOneClickOrder';
import { shortageOf, submitSpotOrder, submitStopLimit, wishOf } from './submitSpotOrder';
import { useOrderPrice } from './useOrderPrice';

/** Whether an order would find nobody at its trigger: it sells for more than that, or buys for less. */
const isOutOfReach = (side: 'BUY' | 'SELL', price: string, trigger: string): boolean =>
  Number(price) > 0 &&
  Number(trigger) > 0 &&
  (side === 'SELL' ? new SafeDecimal(price).greaterThan(trigger) : new SafeDecimal(price).lessThan(trigger));

/** With what the page was opened last. */
export type Wanted = Pick<TradePageParams, 'side'>;

/** What is typed in the spot form, what it comes to, and the way to send it. */
export const useSpotForm = (symbol: ExchangeSymbol, wanted?: Wanted) => {
  const isSignedIn = useIsLogin();
  const { createOrderVerify } = useCreateOrderCheck();
  const mayTrade = useInnovativeSymbolDeclarationConfirm(DeclarationConfirmCommonKey);
  const isBusy = useBusy(spotFormInWork(symbol.symbol));
  const [side, setSide] = useState<'BUY' | 'SELL'>('BUY');
  const [lastWanted, setLastWanted] = useState<Wanted>();
  // Compared by identity: a new object applies its side again, even an equal one, while the same
  // object leaves a later choice of the user alone. Callers must keep the object between renders,
  // as a fresh one each time would set state in every render without end.
  if (wanted !== lastWanted) {
    setLastWanted(wanted);
    if (wanted?.side) setSide(wanted.side);
  }
  const { modes, mode, setMode } = useSpotOrderMode(symbol);
  const { slippage, aiSlippage, isAiSlippage, setSlippage } = useSpotSlippageLogic(symbol, side, isSignedIn);
  const { maker: waitingFeeRate, taker: feeRate } = useSpotFees();
  const isStopLimit = mode === 'stop_limit_pro';
  const [trigger, setTrigger] = useState('');
  const [amount, setAmount] = useState('');
  // The trigger is passed only in stop-limit mode, because even an empty string makes the hook
  // switch to the separate price of those orders.
  const { price, isFollowed, setPrice } = useOrderPrice(symbol, amount, isStopLimit ? trigger : undefined);
  const [isPostOnly, setPostOnly] = useState(false);
  const { baseAvailable, quoteAvailable, isLoading } = useAvailableBalance(
    isSignedIn,
    symbol.base,
    symbol.quote,
  );

  const isBuy = side === 'BUY';
  const isOneClick = mode === 'ONE_CLICK';
  const isMarket = mode === 'MARKET' || isOneClick;
  // A purchase at the best price says what it may cost.
  const isValue = isBuy && isMarket;
  // So many dollars must never become so many coins, whatever has changed the form.
  const [isValueTyped, setValueTyped] = useState(isValue);
  // Setting state during render makes React render again before anything is shown, so the old
  // amount never appears with the new unit. For example, 300 typed as the cost of a market
  // purchase is cleared on a change to a limit order, where it would mean 300 coins. A change
  // between limit purchase and limit sale keeps the amount.
  if (isValueTyped !== isValue) {
    setValueTyped(isValue);
    setAmount('');
  }
  const decimals = isValue ? costDecimals(symbol) : symbol.amount;
  const available = isBuy ? quoteAvailable : baseAvailable;
  const common = { symbol, side, amount };
  const stopLimit = { ...common, price, trigger };
  const order = isMarket
    ? ({ ...common, orderType: 'MARKET' } as const)
    : ({ ...common, orderType: 'LIMIT', price, isPriceFollowed: isFollowed, isPostOnly } as const);
  // While this is true, needsMoney and shortage both stay off, so a low balance doesn't keep
  // submit from running for such an order.
  const mayBeSent = useMayBeSent(
    spotFormInWork(symbol.symbol),
    wishOf(isOneClick ? common : isStopLimit ? stopLimit : order),
  );
  // Waits for the balance to load, so that a zero from before then doesn't count as an empty
  // account.
  const needsMoney =
    isSignedIn && isBuy && !isLoading && !mayBeSent && new SafeDecimal(quoteAvailable).isZero();

  // Limit and stop-limit purchases are typed in the base coin but paid in the quote coin, so the
  // balance is converted with price and fee. In the other cases, balance and amount have the same
  // unit.
  const most = isBuy && !isMarket ? mostToBuy(available, price, feeRate) : new SafeDecimal(available);
  // Rounds down so that a full share never exceeds the balance: with 4 decimals, 0.12345 becomes
  // 0.1234, not 0.1235.
  const partOf = (part: number) => most.times(part).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN);
  const takeShare = useSteady((part: number) => setAmount(partOf(part).toFixed()));

  // Undefined means unknown, for guests and while loading, which differs from a balance of 0.
  const known = isSignedIn && !isLoading ? available : undefined;
  // One-click orders are checked as market orders here, and stop-limit orders as limit orders
  // without their trigger.
  const shortage = mayBeSent || needsMoney ? undefined : shortageOf(order, { available: known, feeRate });

  const submit = useSteady(() => {
    // That stands at the amount.
    if (shortage) return undefined;
    const options = {
      available: known,
      mayTrade,
      // The amount is captured at the time of submitting, so withoutSent gets the one that was
      // sent, even if the field has changed by then.
      after: () => setAmount(withoutSent(amount)),
      feeRate,
      waitingFeeRate,
      verify: createOrderVerify,
      shownPrice: readTicker(symbol.base, symbol.quote)?.latest ?? 0,
    };
    // Must come before the last line: a one-click order would otherwise go out as a plain market
    // order, without its slippage.
    if (isOneClick) return submitOneClickOrder({ ...common, slippage, isAiSlippage }, options);
    return isStopLimit ? submitStopLimit(stopLimit, options) : submitSpotOrder(order, options);
  });

  return {
    side,
    setSide,
    modes,
    mode,
    setMode,
    isMarket,
    trigger,
    setTrigger,
    price,
    setPrice,
    isOutOfReach: isStopLimit && isOutOfReach(side, price, trigger),
    amount,
    setAmount,
    /** In which the amount is typed. */
    unit: { decimals, coin: isValue ? symbol.quoteDisplay : symbol.baseDisplay },
    shortage,
    share: shareOfAmount(amount, most, partOf),
    takeShare,
    canTrade: most.greaterThan(0),
    /** What can be spent; nothing until it is known. */
    available: known,
    isPostOnly,
    setPostOnly,
    slippage,
    advisedSlippage: aiSlippage,
    setSlippage,
    isSignedIn,
    needsMoney,
    isBusy,
    submit,
  };
};
