import { map, type Observable, switchMap } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { CancelledSince, change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import { conversionTolerance, isPriceOutOfTolerance } from '@/change/priceMoves';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { requireLivePrice } from '@/change/requireLivePrice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeID, MARKET_ORDER_SUPPORT_DESC } from '@/market/catalogue/marketSupport';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queryCurrentPrice } from '@/market/ticker/askTickers';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { malformedReplyError } from '@/network/request/reply';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { findOrderByRequest, hasEndedUnfilled } from '@/spot/orders/orderRequests';
import { partFillText } from '@/spot/orders/partFillText';
import { placeSpotOrder, type SpotOrderRequest } from '@/spot/orders/placeSpotOrder';
import { feeIn, type SpotOrder } from '@/spot/orders/SpotOrder';
import { waitUntilFilled } from '@/spot/orders/waitUntilFilled';
import { refreshAfterConversion } from './conversionRecords';
import { OrderNotFilledError } from './findTrade';

/** Only one conversion runs at a time. */
export const conversionLockKey = 'conversion';

/** Conversion between the coins of a pair. */
export interface Conversion {
  base: string;
  quote: string;
  /** `buy` pays with the quote coin to get the base coin. */
  side: 'buy' | 'sell';
  /** Amount to pay, as a decimal text. */
  amount: string;
  /** Price that the user has seen. */
  price: string;
}

/** Initial values of the conversion form. */
export interface ConversionFormProps extends Pick<Conversion, 'side'> {
  symbol: ExchangeSymbol;
  /** Called with the received amount. */
  onConverted?: (received: string) => void;
}

/** Order types that are offered instead of a conversion that would move the price too much. */
type Alternative = 'limit' | 'oneClick';

interface ConversionOptions {
  /** Declaration that some pairs require. */
  declaration?: Observable<boolean>;
  /** Order types that the slippage warning offers. None by default. */
  alternatives?: readonly Alternative[];
  /** Called if the user chooses one of them. */
  onAlternative?: (way: Alternative) => void;
}

/** Whether the latest price is worse for the user than the displayed one, by more than the tolerance. */
const isWorse = ({ side, price: displayedPrice }: Conversion, latest: number) =>
  isPriceOutOfTolerance(side === 'buy' ? 'BUY' : 'SELL', latest, displayedPrice, conversionTolerance);

/** On markets without market orders, a limit this far beyond the price is filled at once, too. Factors of the price. */
const limitFactors = { buy: 1.05, sell: 0.95 };

/** Creates the spot order for a conversion. The default market is the exchange's own, which supports market orders. */
export const orderOfConversion = (
  { base, quote, side, amount, price }: Conversion,
  market: string = ExchangeID.VIZEDIR2,
): SpotOrderRequest => {
  const pair = { exchange: market, base, quote, side };
  const { market: atMarket, limit } = ExchangeOrderType;
  if (MARKET_ORDER_SUPPORT_DESC[market]?.support.includes(atMarket))
    return {
      marketParam: { ...pair, type: atMarket, [side === 'buy' ? 'spending' : 'amount']: amount },
    };
  const limitPrice = new SafeDecimal(price).times(limitFactors[side]);
  const quantity =
    side === 'buy' ? new SafeDecimal(amount).div(limitPrice).toDecimalPlaces(8).toFixed() : amount;
  return {
    customParam: { ...pair, type: limit, price: limitPrice.toFixed(), amount: quantity },
  };
};

const checkSlippage = (
  { base, quote, side, amount }: Conversion,
  { alternatives, onAlternative }: ConversionOptions,
) =>
  checkSlippageWithWarning({
    pair: { base, quote },
    side: side === 'buy' ? 'BUY' : 'SELL',
    quantity: amount,
    quantityType: side === 'buy' ? 'quote' : 'base',
    tradeType: 'swap',
    actionTypes: alternatives,
    onRecommendAction: (way) => {
      // "grid" is offered for orders only, not for conversions.
      if (way !== 'grid') onAlternative?.(way);
    },
  });

export interface ConversionResult {
  orderId: string;
  /** After fees, as a decimal text. */
  received: string;
  /** From `partFillText`, if not everything was converted. */
  partFill?: string;
}

/** Reads the result of an order that has ended. Throws if the record is incomplete: the outcome is unknown then. */
const resultOf = ({ base, quote, side, amount }: Conversion, order?: SpotOrder): ConversionResult => {
  if (!order) throw malformedReplyError(undefined);
  const filled = order.exchangeCustomOrder;
  const [coin, gross] = side === 'buy' ? [base, filled.filled_amount] : [quote, filled.filled_value];
  const received = new SafeDecimal(gross).minus(feeIn(coin, filled));
  if (received.isNaN()) throw malformedReplyError(undefined);
  const symbol = SymbolDataProvider.getSymbol(base, quote);
  const partFill = symbol && partFillText({ symbol, side: side === 'buy' ? 'BUY' : 'SELL', amount }, filled);
  return { orderId: order.id, received: received.toFixed(), partFill };
};

/** Identifies a retry of the same conversion. Leaves out the price, which changes by itself. */
export const conversionDedupeKeyOf = ({ base, quote, side, amount }: Omit<Conversion, 'price'>) => [
  base,
  quote,
  side,
  amount,
];

/**
 * Converts a coin into another one with a spot order, and waits until it is filled. Before that, it checks that the price hasn't
 * become worse, and warns if the order itself would move the price too much.
 */
export const convertCoin = (
  chosen: Conversion,
  notify: (outcome: ChangeOutcome<ConversionResult>) => void,
  { declaration, ...options }: ConversionOptions = {},
) =>
  change({
    lockKey: conversionLockKey,
    kind: 'wallet.convert',
    choice: chosen,
    precondition: noPrecondition('converts the typed amount; its price is checked'),
    dedupeBy: conversionDedupeKeyOf,
    steps: async (conversion, { confirmSending, check, send }) => {
      await check(() =>
        requireLivePrice(queryCurrentPrice(conversion.base, conversion.quote)).pipe(
          map((latest) => {
            if (isWorse(conversion, latest)) throw new OutdatedError();
          }),
        ),
      );
      await check(() => checkSlippage(conversion, options));
      await confirmSending(() => declaration);
      const request = orderOfConversion(conversion);
      const result = await send<ConversionResult>(
        // Places the order, and waits until it is filled.
        (requestId) =>
          placeSpotOrder(request, requestId).pipe(
            switchMap(({ orderId }) => waitUntilFilled(`${conversion.base}/${conversion.quote}`, orderId)),
            map((order) => resultOf(conversion, order)),
          ),
        // After a lost response, finds the order of the request.
        (sent) =>
          findOrderByRequest(sent, { ...(request.marketParam ?? request.customParam) }).pipe(
            map((order) => {
              if (!order) return undefined;
              // The request has arrived, and must not be repeated.
              if (order.isRunning) throw new Error('The order has not ended yet');
              const found = resultOf(conversion, order);
              // `CancelledSince`: the order has ended without any fill, so repeating the conversion places a new one.
              return hasEndedUnfilled(order) ? new CancelledSince(found) : found;
            }),
          ),
        { createsRecord: true },
      );
      if (Number(result.received) === 0) throw new OrderNotFilledError();
      return result;
    },
    onOutcome: (outcome) => {
      refreshAfterConversion();
      notify(outcome);
    },
  });
