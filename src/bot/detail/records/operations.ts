import { map, type Observable } from 'rxjs';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import {
  type Data,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { omitEmptyFields } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { type RecordPage, toPage } from './recordPage';
import { getCopyBotOrderOperationList } from './recordRequests';

/** A change that a leader made to a bot. */
export interface Operation {
  /** The server's name for the kind of change, or `otherSettings`. */
  action: string;
  /** Milliseconds. */
  time: number;
  /** Whether the copy followed the change. Undefined for the leader's own bot, and if unknown. */
  isFollowed?: boolean;
  /** New values, if known. */
  params: Data;
}

/** Changed prices: a list, or a single one. */
export const priceEntriesOf = (params: Data): readonly Data[] =>
  params.list === undefined ? [params] : toRecordList(params.list);

/**
 * The server has one action, "trigger_price", for two changes: a new take-profit or stop-loss, and a new price at which a waiting
 * bot starts. Returns whether it is the latter.
 */
const changesStartPrice = (params: Data): boolean =>
  priceEntriesOf(params).some(({ type }) => type === ChangeTriggerPriceType.triggerPrice);

/** Action of changes that only get the name "Other settings". */
const otherSettings = '';

/** Action of a change in the records of a copy. */
const actionOfCopy = ({ action, params }: Data): string => {
  // Without `params`, `nameOfOperation` would call a new start price a new stop.
  if (changesStartPrice(toRecordOrEmpty(params))) return otherSettings;
  return toOptionalText(action) ?? otherSettings;
};

/** Converts a record of the user's copy. */
const fromCopy = (record: Data): Operation => ({
  action: actionOfCopy(record),
  time: toTimestamp(record.create_time),
  isFollowed: record.status === undefined ? undefined : record.status === 'success',
  // The list of a copy only shows the names of the changes, not the leader's new values.
  params: {},
});

/** Converts an entry in the log of a published bot, which has other field names. */
const fromLog = ({ timestamp, payload }: Data): Operation => {
  const params: Data = isRecord(payload) ? payload : {};
  return { action: toOptionalText(params.action) ?? otherSettings, time: toTimestamp(timestamp), params };
};

/** Changes by the leader: from the log of a published bot, or from the records of the user's copy. */
export const operations = (
  { id, orderType, isPublished }: ExchangeOrder,
  page_token?: string,
): Observable<RecordPage<Operation>> =>
  getCopyBotOrderOperationList({
    orderId: id,
    orderType,
    isPublished,
    ...omitEmptyFields({ page_token }),
  }).pipe(map(isPublished ? toPage(fromLog, 'list') : toPage(fromCopy)));

/** Names of actions that always have the same one. */
const operationNames: Partial<Record<string, PlainMessageId>> = {
  open_strategy: 'bot_operation_strategy',
  // Copies record the start and end of the leader's strategies under these names.
  start: 'bot_operation_strategy',
  end: 'bot_records_closed',
  reduce: 'fund_records_reduce',
  pause: 'bot_operation_pause',
  resume: 'bot_operation_resume',
  update_portfolio: 'bot_operation_coins',
  take_profit: 'fund_records_profit_out',
  liquidate: 'future_spot_income_close_position_spread',
};
/** Names of transfers by their type. All other types transfer the investment. */
const transferNames: Partial<Record<string, Record<'in' | 'out', PlainMessageId>>> = {
  margin: { in: 'bot_income_margin_in', out: 'bot_income_margin_out' },
  profit: { in: 'bot_records_added', out: 'fund_records_profit_out' },
};
const investmentNames = { in: 'bot_records_added', out: 'bot_records_taken_out' } as const;
/** Names for bots with dual investments: "cancel" ends them after the current investment, "redeem" early. */
const dualNames: Partial<Record<string, PlainMessageId>> = {
  resume: 'bot_operation_resume',
  invest: 'bot_records_added',
  take_out: 'bot_records_taken_out',
  cancel: 'bot_operation_end',
  redeem: 'bot_operation_end',
};

/** Investment added by an adjustment. Spot grids have another field name. */
export const addedInvestmentOf = ({ quote_investment, quote_invest }: Data): string | undefined =>
  [quote_investment, quote_invest].map(toOptionalText).find(isPositive);

/** Fields of the bot that determine how its changes are displayed. */
export type OperationBot = Pick<
  ExchangeOrder,
  'base' | 'quote' | 'orderType' | 'exchangeFinancialOrder' | 'exchangeGridV4FuturesOrder'
>;

const nameOfAdjustment = (params: Data): PlainMessageId => {
  // Requests for adding funds also contain the unchanged range, so this comes first.
  if (addedInvestmentOf(params)) return 'bot_records_added';
  const hasNewRange = isPositive(toOptionalText(params.top));
  return params.is_reinvest === true && !hasNewRange ? 'bot_records_reinvested' : 'bot_operation_settings';
};

const nameOfTransfer = ({ type, direction }: Data): PlainMessageId => {
  if (direction === undefined) return 'bot_operation_settings';
  const names = transferNames[toOptionalText(type) ?? ''] ?? investmentNames;
  return names[direction === 'out' ? 'out' : 'in'];
};

const nameIdOf = ({ action, params }: Operation, bot: OperationBot): PlainMessageId => {
  if (toDualBot(bot)) return dualNames[action] ?? 'bot_operation_settings';
  switch (action) {
    case 'adjust_params':
      return nameOfAdjustment(params);
    case 'transfer':
      return nameOfTransfer(params);
    case 'trigger_price':
      return changesStartPrice(params) ? 'bot_operation_settings' : 'bot_operation_stops';
    case 'cancel':
      // Ends lending bots after their term.
      return bot.orderType === 'bitfinex_certificate' ? 'bot_operation_end' : 'bot_operation_settings';
    default:
      return operationNames[action] ?? 'bot_operation_settings';
  }
};

/** Name of a change for the list. It depends on the action, the kind of bot, and the new values. */
export const nameOfOperation = (operation: Operation, bot: OperationBot): string =>
  $st(nameIdOf(operation, bot));
