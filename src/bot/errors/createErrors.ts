import { parseTradeError } from '@/base/error/parseTradeError';
import type { PlainMessageId } from '@/base/texts/translate';
import { CreateOrderFailedReason, type ExchangeOrderType } from '@/base/trade/orderTypes';
import { kindOf } from '@/bot/kinds/kinds';
import { isRecord, toText } from '@/network/values';
import { TradeErrorConstants, type Translate } from './TradeErrorConstants';

const recordOf = (value: unknown) => (isRecord(value) ? value : {});
const textOf = (value: unknown) => (typeof value === 'string' ? value : '');

/** Patterns for the messages of external exchanges. */
const causes: [RegExp, (t: Translate) => string][] = [
  [
    /INSUFFICIENT_FUNDS|Insufficient fund|insufficient balance|account balance insufficient|Not enough balance/,
    TradeErrorConstants.insufficientBalance,
  ],
  [
    /MIN_TRADE_REQUIREMENT_NOT_MET|Invalid quantity|Quantity not a valid number|Quantity too low|MIN_NOTIONAL|less than the min limit order/,
    TradeErrorConstants.lessThanMinQuantity,
  ],
  [/network request failed/i, TradeErrorConstants.networkError],
];

/** Translates the message of an external exchange. Undefined if it is unknown. */
export const translateExchangeError = (message: string, t: Translate): string | undefined =>
  causes.find(([pattern]) => pattern.test(message))?.[1](t);

/** The server creates no futures martingales at present. */
const martingalesClosedCode = 40_000_300;

/** Text id for errors that only futures martingales have. Undefined for all others. */
export const martingaleErrorText = (error: unknown): PlainMessageId | undefined => {
  const { code, reason } = recordOf(error);
  if (Number(code) === martingalesClosedCode) return 'bot.mtg.futures.check.error.not.open';
  // The price of the last safety order would be below 0.
  return reason === 'V_TRADING_BOT_FIX_NUM_TOO_LARGER_TO_TAKE_LAST_ORDER'
    ? 'bot.mtg.futures.check.error.price.small.zero'
    : undefined;
};

/** Error codes of the HTTP client for connection problems, whose messages can be in any language. */
const connectionCodes = new Set<unknown>(['ERR_NETWORK', 'ECONNABORTED']);

/**
 * Text for a failed creation of an order or bot. Specific causes come first: connection problems, known messages of external
 * exchanges, and amounts or prices below a minimum. Next is the text for the error code, and last a text for unknown errors.
 */
export const parseCreateOrderError = (
  orderType: ExchangeOrderType,
  error: unknown,
  baseCoin: string,
  quoteCoin: string,
  t: Translate,
): string => {
  // An error has its code and message either itself, or as `code` and `msg` in `response`.
  const errorRecord = recordOf(error);
  const { msg, reason, code } = recordOf(errorRecord.response);
  const message = textOf(msg) || textOf(errorRecord.message);

  if (connectionCodes.has(errorRecord.code)) return TradeErrorConstants.networkError(t);
  const cause = translateExchangeError(message, t);
  if (cause) return cause;
  if (textOf(reason).includes('create failed low')) {
    const { lowAmount, lowPrice, lowQuoteAmount } = CreateOrderFailedReason;
    // `msg` contains only the limit, such as "0.001".
    if (code === lowAmount) return TradeErrorConstants.lowAmount(`${textOf(msg)} ${baseCoin}`, t);
    if (code === lowPrice) return TradeErrorConstants.priceTooLow(textOf(msg), t);
    if (code === lowQuoteAmount) return TradeErrorConstants.lowCost(`${textOf(msg)} ${quoteCoin}`, t);
  }
  const text = parseTradeError(error, t);
  if (text) return text;
  // Some bot types have a text of their own for unknown reasons. For the others, the text contains the server's message.
  const { unknownRejection } = kindOf(orderType) ?? {};
  if (unknownRejection) return t(unknownRejection);
  // The code helps support to identify the problem.
  const reportedCode = errorRecord.code || code || -1;
  return TradeErrorConstants.unknownError(
    String(reportedCode),
    message || (error ? toText(error) : 'unknow'),
    t,
  );
};
