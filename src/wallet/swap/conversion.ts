import { defer, firstValueFrom, map, type Observable, switchMap } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { CancelledSince, change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import { conversionTolerance, isPriceOutOfTolerance, isTotalStillAcceptable } from '@/change/priceMoves';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { PricesUnavailableError, requireLivePrice, withPriceTimeout } from '@/change/requireLivePrice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeID, MARKET_ORDER_SUPPORT_DESC } from '@/market/catalogue/marketSupport';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queryCurrentPrice } from '@/market/ticker/askTickers';
import {
  type Data,
  decimalTextField,
  defineRecord,
  id,
  requireList,
  toDecimalText,
  toOptionalText,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { rowsSince } from '@/network/query/pagesUntil';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import { malformedReplyError } from '@/network/request/reply';
import { hosts, sendChange, sendQuery } from '@/network/request/requests';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { findOrderByRequest, hasEndedUnfilled } from '@/spot/orders/orderRequests';
import { partFillText } from '@/spot/orders/partFillText';
import { placeSpotOrder, type SpotOrderRequest } from '@/spot/orders/placeSpotOrder';
import { feeIn, type SpotOrder } from '@/spot/orders/SpotOrder';
import { waitUntilFilled } from '@/spot/orders/waitUntilFilled';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { toListPage } from '@/wallet/history/tokenPage';
import { OrderNotFilledError } from './findTrade';

const authOptions = { authType: AuthType.AccessAndSpot };
const service = () => `${hosts().balanceApiHostV2}/convert`;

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
export interface SwapFormProps extends Pick<Conversion, 'side'> {
  symbol: ExchangeSymbol;
  /** Called with the received amount. */
  onSwapped?: (received: string) => void;
}

/** Ways to trade that are offered instead of a conversion that would move the price too much. */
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
const isWorse = ({ side, price: seen }: Conversion, latest: number) =>
  isPriceOutOfTolerance(side === 'buy' ? 'BUY' : 'SELL', latest, seen, conversionTolerance);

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
  const worst = new SafeDecimal(price).times(limitFactors[side]);
  const quantity = side === 'buy' ? new SafeDecimal(amount).div(worst).toDecimalPlaces(8).toFixed() : amount;
  return {
    customParam: { ...pair, type: limit, price: worst.toFixed(), amount: quantity },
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

const refresh = () => {
  RefreshBalancesFull();
  void queries.refresh(['wallet', 'swap', 'small']);
  void queries.refresh(['wallet', 'records', 'conversion']);
};

/** Identifies a retry of the same conversion. Leaves out the price, which changes by itself. */
export const conversionDedupeKeyOf = ({ base, quote, side, amount }: Omit<Conversion, 'price'>) => [
  base,
  quote,
  side,
  amount,
];

/** Converts a coin into another one. */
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
    steps: async (conversion, { askUser, check, isOnlySearching, send }) => {
      await check(() =>
        requireLivePrice(queryCurrentPrice(conversion.base, conversion.quote)).pipe(
          map((latest) => {
            if (isWorse(conversion, latest)) throw new OutdatedError();
          }),
        ),
      );
      await check(() => checkSlippage(conversion, options));
      // After a rejected check, `send` only looks for an earlier request that has succeeded.
      if (declaration && !isOnlySearching()) await askUser(declaration);
      const request = orderOfConversion(conversion);
      const result = await send<ConversionResult>(
        (requestId) =>
          placeSpotOrder(request, requestId).pipe(
            switchMap(({ orderId }) => waitUntilFilled(`${conversion.base}/${conversion.quote}`, orderId)),
            map((order) => resultOf(conversion, order)),
          ),
        (sent) =>
          findOrderByRequest(sent, { ...(request.marketParam ?? request.customParam) }).pipe(
            map((order) => {
              if (!order) return undefined;
              // The request has arrived, and must not be repeated.
              if (order.isRunning) throw new Error('The order has not ended yet');
              const found = resultOf(conversion, order);
              // Counts as cancelled, so that repeating the conversion places a new order.
              return hasEndedUnfilled(order) ? new CancelledSince(found) : found;
            }),
          ),
        { createsRecord: true },
      );
      if (Number(result.received) === 0) throw new OrderNotFilledError();
      return result;
    },
    onOutcome: (outcome) => {
      refresh();
      notify(outcome);
    },
  });

/** Parses a record. "From" is what the user has paid, whether the pair was bought or sold. */
export const readConversion = (record: Data) => {
  const base = [toOptionalText(record.base_coin) ?? '', toOptionalText(record.base_amount)] as const;
  const quote = [toOptionalText(record.quote_coin) ?? '', toOptionalText(record.quote_amount)] as const;
  const [paid, received] = record.side === 'sell' ? [base, quote] : [quote, base];
  return {
    id: String(record.id),
    requestId: toOptionalText(record.client_order_id),
    type: toOptionalText(record.type),
    time: toTimestamp(record.time),
    fromCoin: paid[0],
    fromAmount: paid[1],
    toCoin: received[0],
    toAmount: received[1],
  };
};

export const conversionRecords = (page_token = '') =>
  sendQuery(`${service()}/records`, { page_token }, authOptions);

/** Total received amount of a request, or `undefined` if there is no record of it. */
const findSmallConversion = (coins: readonly string[], toCoin: string, sent: SentRequest) =>
  rowsSince(
    (page_token) => conversionRecords(page_token).pipe(map(toListPage(readConversion))),
    'time',
    sent.since,
  ).pipe(
    map((records) => {
      // Each converted coin has its own record.
      const found = coins.flatMap(
        (coin) =>
          findCreatedRecord(
            records.filter(({ fromCoin }) => fromCoin === coin),
            sent,
            { id: 'id', requestId: 'requestId', time: 'time' },
            { toCoin },
          ) ?? [],
      );
      if (!found.length) return undefined;
      // The server converts all coins or none.
      if (found.length < coins.length) throw new Error('The list does not contain all coins yet');
      return found
        .reduce((sum, { toAmount }) => sum.plus(toAmount ?? Number.NaN), new SafeDecimal(0))
        .toFixed();
    }),
  );

const readSmall = defineRecord({ coin: id(), amount: decimalTextField(), received: decimalTextField() });

/** Balances that are small enough for `convertSmallBalances`, with the amount of `target` that each would bring. */
export const smallBalances = (target: string) => ({
  key: ['wallet', 'swap', 'small', target],
  queryFn: () =>
    sendQuery(`${service()}/small_balances`, { target }, authOptions).pipe(
      map((response) => requireList(response, 'list').map(readSmall)),
    ),
});

interface SmallConversion {
  coins: string[];
  target: string;
  /** The displayed amount of each coin. */
  amounts: Record<string, string>;
  /** Total received amount that was displayed to the user. */
  received: string;
}

const loadSmallBalances = (target: string) =>
  withPriceTimeout(defer(() => queries.fetch({ ...smallBalances(target), staleTime: 0 })));

/** Stops if a balance has grown since it was displayed, as the server converts whole balances. */
const preconditionOf = ({ target, amounts }: SmallConversion) =>
  expectUnchanged<SmallConversion['amounts']>({
    displayed: amounts,
    // `requireReceivedAmount` loads the same data at the same time: both share one request.
    load: () =>
      loadSmallBalances(target).pipe(
        map((rows) => Object.fromEntries(rows.map(({ coin, amount }) => [coin, amount]))),
      ),
    isStillAcceptable: (now, seen) =>
      Object.entries(seen).every(([coin, amount]) => !new SafeDecimal(now[coin] ?? 0).greaterThan(amount)),
  });

/** Throws if the coins would bring less than displayed. The request contains no price that the server could check. */
const requireReceivedAmount = async ({ coins, target, received }: SmallConversion) => {
  const rows = await firstValueFrom(loadSmallBalances(target));
  const latest = coins.map((coin) => rows.find((row) => row.coin === coin)?.received ?? 0);
  if (SafeDecimal.sum(0, ...latest).isNaN()) throw new PricesUnavailableError();
  if (!isTotalStillAcceptable(latest, received)) throw new OutdatedError();
};

/** Converts the whole balance of several coins into one, after a confirmation. */
export const convertSmallBalances = (
  chosen: SmallConversion,
  confirm: Observable<boolean>,
  notify: (outcome: ChangeOutcome<string>) => void,
) =>
  change({
    lockKey: conversionLockKey,
    kind: 'wallet.convertSmall',
    choice: chosen,
    precondition: preconditionOf(chosen),
    // Leaves out the received amount, which changes with the prices.
    dedupeBy: ({ coins, target }) => [coins, target],
    steps: async (conversion, { askUser, check, isOnlySearching, send }) => {
      const { coins, target } = conversion;
      await check(() => requireReceivedAmount(conversion));
      if (!isOnlySearching()) await askUser(confirm);
      return send(
        (requestId) =>
          sendChange(
            `${service()}/small_balances`,
            { coins, target, client_order_id: requestId },
            { ...authOptions, once: requestId },
          ).pipe(
            map((response) => {
              const received = toDecimalText(toRecordOrEmpty(response).received);
              if (received === 'NaN') throw malformedReplyError(response);
              return received;
            }),
          ),
        (sent) => findSmallConversion(coins, target, sent),
        { createsRecord: true },
      );
    },
    onOutcome: (outcome) => {
      refresh();
      notify(outcome);
    },
  });
