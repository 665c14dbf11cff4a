import { defer, firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { OutdatedError } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import type { Exit } from '@/futures/exits/exit';
import { serializeExits } from '@/futures/exits/serializeExits';
import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { withPositionRefresh } from '@/futures/oneClick/oneClickChanges';
import type { OneClickRequest } from '@/futures/oneClick/oneClickRequests';
import { checkLimitPriceImpact } from '@/futures/open/manual/orderPriceChecks';
import { queryFuturesIndexOnce } from '@/futures/pair/futuresIndexOnce';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { type BookLevel, bookOrderOf } from '@/futures/terms/bookLevel';
import { isWaitingMode, type OneClickOrderMode } from '@/futures/terms/oneClick';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toOptionalText } from '@/network/answer/fields';
import { FormatNumStr } from '@/network/number/NumberFormatter';
import { queries } from '@/network/query/queries';
import { omitEmptyFields } from '@/network/request/requests';
import { withTimeout } from '@/network/withTimeout';
import { tradeError } from '@/order/errors/tradeErrors';
import { type Submission, submitOrder } from '@/order/submit/submitOrder';
import type { CustomOrderSide } from '@/order/terms';
import { investErrorInfo } from './investErrorInfo';
import { positionLimit } from './usePositionLimit';

/**
 * Terms of a new one-click position: a futures position with its own margin. The server manages it as one order, from its opening
 * to its end.
 */
export interface NewPosition {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  leverage: number;
  /** Margin of the position, and additional margin (`reverseMargin`) that only moves the liquidation price away. */
  investInfo: InvestInfo;
  /** Available balance in the quote coin. */
  available: string;
  mode: OneClickOrderMode;
  /** Limit or trigger price as traded: 1 ÷ the displayed one for coin-margined pairs. */
  price?: string;
  /** The limit order may only wait in the order book, and never trade at once. */
  isPostOnly?: boolean;
  /** The form has filled in the price, not the user. */
  isPriceSuggested?: boolean;
  /** Set if the price comes from a level of the order book, such as the best bid, instead of the price field. */
  level?: BookLevel;
  /** Stop-losses and take-profits. Their prices are traded ones, too. */
  exits?: readonly Exit[];
  /** Maximum slippage as a fraction of the price: the recommended one, unless the user has chosen another. */
  slippage?: string;
  /** Id of the user's API key. */
  key_id?: string;
  /** Set if the position is paid with prop trading funds. */
  investment_from?: string;
  /** Bonus that pays for the investment, up to its amount. `available` includes it. */
  bonus_id?: string;
  /** JSON text that the server stores with the position. No form sets it at present. */
  ui_extra_data?: string;
  /** Id of the copied position. Its owner may get a share of the profit. */
  copy_from?: string;
}

/**
 * Identifies a repeated request. Excludes values that can change by themselves between two taps: prices from the order book, and
 * the slippage, which is usually the recommended one. Also excludes the exits, which the form forgets after a lost response.
 */
export const dedupeKeyOf = (position: NewPosition) => {
  const { symbol, side, leverage, investInfo, mode, price, isPriceSuggested, level } = position;
  const { isPostOnly, investment_from, bonus_id, copy_from } = position;
  return {
    symbol: symbol.symbol,
    side,
    leverage,
    investInfo,
    mode,
    price: level || isPriceSuggested ? undefined : price,
    level: level && [level.tier, level.isChasing],
    isPostOnly,
    investment_from,
    bonus_id,
    copy_from,
  };
};

const requestOf = (position: NewPosition) => {
  const { symbol, side, leverage, investInfo, mode, price, isPostOnly, level, exits, ...otherFields } =
    position;
  const { key_id, slippage, investment_from, bonus_id, ui_extra_data, copy_from } = otherFields;
  return {
    ...(key_id && { key_id }),
    ...(copy_from && { copy_from, copy_type: 'copy_trade' as const }),
    quote: symbol.quote,
    hm_order_data: {
      quote_invest: investInfo.invest,
      ...omitEmptyFields({
        reverse_margin: investInfo.reverseMargin,
        tp_sl_params: exits && serializeExits(exits),
        slippage,
        investment_from,
        bonus_id,
        ui_extra_data,
      }),
      portfolio: [
        {
          base: symbol.base,
          leverage: String(leverage),
          side,
          mode,
          ...(price && { price: FormatNumStr(price) }),
          ...(isPostOnly && { post_only: true }),
          ...(level && bookOrderOf(level, side)),
        },
      ],
    },
  } satisfies OneClickRequest;
};

/** Milliseconds to wait for the index price when checking a limit. */
const indexTimeout = 5000;

/** Throws if the exchange would reject the position. Uses current limits only, no defaults. */
const validate = async (position: NewPosition): Promise<void> => {
  const { symbol, leverage, investInfo, available, mode, price, side } = position;
  const { base, quote } = symbol;
  if (!(Number(investInfo.invest) > 0)) throw tradeError('TRADE_NO_INVEST');
  const tiersQuery = leverageTiersOf(symbol.symbol);
  // Until the tiers are loaded, forms display a default leverage instead of the selected one.
  if (!queries.read(tiersQuery)) throw tradeError('TRADE_NOT_HAVE_LEVERAGED_CONFIG');
  const [tiers, limit] = await Promise.all([
    queries.fetch(tiersQuery),
    queries.fetch(positionLimit({ base, quote, leverage })),
  ]);
  // Forms offer no more than the maximum, so it was lowered since.
  if (leverage > tiers.maxLeverage) throw new OutdatedError();
  const { error } = investErrorInfo({
    investInfo,
    available,
    investMin: limit.min_invest,
    investMax: limit.max_invest,
    quote: symbol.quoteDisplay,
    // The form has a separate field for the additional margin, so the error only states the minimum for `invest`.
    pureInvestError: true,
    isBonus: position.bonus_id !== undefined,
  });
  if (error) throw error;
  if (isWaitingMode(mode) && !(Number(price) > 0))
    throw mode === 'Trigger'
      ? { code: 'TriggerPriceRequired', message: $st('sf_trigger_price_required') }
      : tradeError('TRADE_NO_LIMIT_PRICE');
  if (mode === 'Limit') {
    // Without an index price the check is skipped: the limit protects the user anyway.
    const index = await withTimeout(firstValueFrom(queryFuturesIndexOnce(symbol.symbol)), indexTimeout).catch(
      () => undefined,
    );
    checkLimitPriceImpact({
      symbol,
      orderType: 'LIMIT',
      side,
      price,
      // This check compares the limit with the index price instead of the mark price.
      markPrice: toOptionalText(index?.index_price),
    });
  }
};

interface CreatedPosition {
  hm_order_id: string;
}

/** Lock for new positions of a pair. */
export const openingLockKey = (symbol: string) => `oneClick/open/${symbol}`;

/**
 * `checks` run after those of the exchange's limits, and before the user confirms. `clearForm` is also called after an unknown
 * outcome.
 */
type OpeningSteps = Pick<
  Submission<NewPosition, CreatedPosition>,
  'checks' | 'confirm' | 'afterAccepted' | 'clearForm'
>;

/** Checks, confirms and sends a new one-click position. Refetches the positions before `onOutcome` is called. */
export const openOneClick = (
  position: NewPosition,
  onOutcome: (outcome: ChangeOutcome<CreatedPosition>) => void = reportOutcome(),
  { checks = [], ...steps }: OpeningSteps = {},
): Promise<ChangeOutcome<CreatedPosition>> =>
  submitOrder({
    lockKey: openingLockKey(position.symbol.symbol),
    pair: position.symbol,
    kind: 'futures.openOneClick',
    choice: position,
    precondition: noPrecondition('the request contains all terms, such as the leverage'),
    dedupeBy: dedupeKeyOf,
    checks: [
      (choice) =>
        defer(async () => {
          await validate(choice);
          return true;
        }),
      ...checks,
    ],
    ...steps,
    send: (choice, requestId) => OneClickAPI.createOrder(requestOf(choice), requestId),
    find: (choice, sent) => OneClickAPI.findOrder(sent, requestOf(choice)),
    onOutcome: withPositionRefresh(onOutcome),
  });
