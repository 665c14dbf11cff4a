import { wordsOf } from '@/base/error/ErrorManager';
import { CreateOrderFailedReason, type ExchangeOrderType } from '@/base/trade/orderTypes';
import { kindOf } from '@/bot/kinds/kinds';
import { isRecord, toText } from '@/network/values';
import { TradeErrorConstants, type Translate } from './TradeErrorConstants';

const recordOf = (value: unknown) => (isRecord(value) ? value : {});
const textOf = (value: unknown) => (typeof value === 'string' ? value : '');

/** The text of a trade error's code, or nothing for an unknown one. */
export const parseTradeError = (error: unknown, t: Translate): string | undefined => {
  const id = `trade_error_code_${String(recordOf(error).code)}`;
  const text = t(id);
  return text === id ? wordsOf(error) : text;
};

/** What the exchanges behind the bots say, each in its own words. */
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

/** The same in the user's language; nothing for words that nobody here knows. */
export const causeOf = (message: string, t: Translate): string | undefined =>
  causes.find(([words]) => words.test(message))?.[1](t);

/** What our own client says of a server that can't be reached, whatever the language of its message. */
const connectionCodes = new Set<unknown>(['ERR_NETWORK', 'ECONNABORTED']);

/** Why an order or a bot could not be created. */
export const parseCreateOrderError = (
  orderType: ExchangeOrderType,
  error: unknown,
  amountText: string,
  quoteText: string,
  t: Translate,
): string => {
  const known = recordOf(error);
  const { msg, reason, code } = recordOf(known.response);
  const message = textOf(msg) || textOf(known.message);

  if (connectionCodes.has(known.code)) return TradeErrorConstants.networkError(t);
  const cause = causeOf(message, t);
  if (cause) return cause;
  if (textOf(reason).includes('create failed low')) {
    const { lowAmount, lowPrice, lowQuoteAmount } = CreateOrderFailedReason;
    if (code === lowAmount) return TradeErrorConstants.lowAmount(`${textOf(msg)} ${amountText}`, t);
    if (code === lowPrice) return TradeErrorConstants.priceTooLow(textOf(msg), t);
    if (code === lowQuoteAmount) return TradeErrorConstants.lowCost(`${textOf(msg)} ${quoteText}`, t);
  }
  const text = parseTradeError(error, t);
  if (text) return text;
  const { unknownRefusal } = kindOf(orderType) ?? {};
  if (unknownRefusal) return t(unknownRefusal);
  // By its own code, support can tell what it was.
  const told = known.code || code || -1;
  return TradeErrorConstants.unknownError(String(told), message || (error ? toText(error) : 'unknow'), t);
};
