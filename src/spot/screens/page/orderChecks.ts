import { type Observable } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/verifyHeldOrder';
import { DataReportTool } from '@/base/report/DataReportTool';
import { $st } from '@/base/texts/translate';
import { isInnovativeSymbol } from '@/market/tags/innovativeSymbols';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { GetAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { priceWithFee } from '@/spot/orders/fees';
import type { SpotUIOrder } from '@/spot/orders/spotOrderSize';
import { tradeInParts } from './tradeInParts';

// What the spot forms share to submit an order: the user's input (`SpotChoice`), other data and callbacks (`SpotOptions`), and the
// checks before the request. Each `submit…` function runs those that apply to its kind of order.

export interface SpotChoice extends Omit<SpotUIOrder, 'curPrice' | 'ask1' | 'bid1'> {
  /** The user hasn't typed the limit price: it is the market price at the tap. */
  isPriceSuggested?: boolean;
}

/** An order that is placed at its limit price once the trigger price is reached. */
export interface StopLimitChoice extends Omit<SpotChoice, 'orderType' | 'isPostOnly'> {
  trigger: string;
}

/**
 * Identifies a retry of the same order. Leaves out data that changes by itself: the pair's properties, and a price that follows
 * the market.
 */
export const dedupeKeyOf = (
  choice: Pick<SpotChoice, 'symbol' | 'side' | 'amount'> &
    Partial<SpotChoice & Pick<StopLimitChoice, 'trigger'>>,
) => {
  const { symbol, side, amount, orderType, isPostOnly = false, isPriceSuggested, trigger } = choice;
  const price = isPriceSuggested ? undefined : choice.price;
  return { pair: symbol.symbol, side, amount: Number(amount), orderType, isPostOnly, price, trigger };
};

/**
 * What submitting an order needs besides the user's `SpotChoice`. It is separate, as retries are recognized by the choice: the
 * balance, for example, can differ in a retry, if the first request has arrived after all.
 */
export interface SpotOptions {
  /** Balance of the coin that the user pays with. `undefined` while loading: only the exchange checks it then. */
  available?: number;
  askUserToVerify: CreateOrderVerify;
  /** Asks for a declaration, which some pairs require. Emits whether the user may trade the pair. */
  mayTrade: (symbol: SpotChoice['symbol']) => Observable<boolean>;
  /** Clears the form, also after an unknown outcome. */
  clearForm: () => void;
  /** Taker fee, as a fraction of the order's value; `undefined` while loading. */
  feeRate?: number;
  /** Maker fee of orders that wait in the order book. Only displayed: until the fill, the exchange locks the taker fee. */
  waitingFeeRate?: number;
  /** Latest price in the form at the tap; 0 if it shows none. */
  displayedPrice?: number;
}

/**
 * Whether to confirm a market order. Users can turn confirmations off. Without a price in the form, the order is still confirmed,
 * so that the user sees a price before it is sent.
 */
export const requiresConfirmation = ({ displayedPrice }: Pick<SpotOptions, 'displayedPrice'>): boolean =>
  GetAppPreferences('spotTradeOrder') || displayedPrice === 0;

/** `amount` is in the base coin, for market purchases in the quote coin. */
type OrderValues = Pick<SpotChoice, 'symbol' | 'side' | 'orderType' | 'price' | 'amount'>;

/** Returns an error text if the balance is too low for the order and its fee, else `undefined`, also if it is unknown. */
export const balanceErrorOf = (
  { symbol, side, orderType, price, amount }: OrderValues,
  { available = Number.POSITIVE_INFINITY, feeRate }: Pick<SpotOptions, 'available' | 'feeRate'>,
): string | undefined => {
  const isLimitBuy = side === 'BUY' && orderType === 'LIMIT';
  const cost = new SafeDecimal(amount).times(isLimitBuy ? priceWithFee(price ?? 0, feeRate) : 1);
  const coin = side === 'BUY' ? symbol.quoteDisplay : symbol.baseDisplay;
  return cost.greaterThan(available) ? $st('spot_order_too_much', { coin }) : undefined;
};

/** Throws if a value is missing, or the balance is too low. */
export const checkForm = (form: OrderValues, funds: Parameters<typeof balanceErrorOf>[1]) => {
  if (form.orderType === 'LIMIT' && !form.price) throw new Error($st('input_limit_price'));
  if (!form.amount) throw new Error($st('trade_error_input_quantity'));
  const shortage = balanceErrorOf(form, funds);
  if (shortage) throw new Error(shortage);
};

/**
 * Warns of market orders that would move the price far. If the user chooses an alternative, the order isn't sent, and the form
 * for the alternative opens. `onLimit` is called after the form has switched to limit orders.
 */
export const checkMarketOrder = (
  { symbol, side, amount }: Pick<OrderValues, 'symbol' | 'side' | 'amount'>,
  onLimit = () => {},
) => {
  const { base, quote } = symbol;
  return checkSlippageWithWarning({
    pair: { base, quote },
    side,
    quantity: amount,
    quantityType: side === 'BUY' ? 'quote' : 'base',
    tradeType: 'spot',
    actionTypes: ['limit', 'grid'],
    onRecommendAction: (alternative) => {
      DataReportTool.report('slippage_warning_confirm_recommend', {
        symbol: `${base}/${quote}`,
        type: alternative,
      });
      // "grid" stands for a bot that splits the order into parts.
      if (alternative === 'grid') tradeInParts({ symbol, side, amount });
      if (alternative !== 'limit') return;
      SetAppPreferences('spotOrderType', 'LIMIT');
      onLimit();
    },
  });
};

/** Asks the user to confirm the risks of new, volatile coins. Returns `undefined` for other pairs. */
export const confirmCoinRisks = (symbol: SpotChoice['symbol'], mayTrade: SpotOptions['mayTrade']) =>
  isInnovativeSymbol(symbol) ? mayTrade(symbol) : undefined;
