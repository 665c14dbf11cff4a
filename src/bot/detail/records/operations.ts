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

/** Converts a record of the user's copy. For copies, the list shows the names of the changes without the new values (`params`). */
const toOperation = ({ action, create_time, status, params }: Data): Operation => ({
  // `nameOfOperation` calls a new start price "Other settings", but can't recognize one without `params`. An empty action gets the
  // same name.
  action: changesStartPrice(toRecordOrEmpty(params)) ? '' : (toOptionalText(action) ?? ''),
  time: toTimestamp(create_time),
  isFollowed: status === undefined ? undefined : status === 'success',
  params: {},
});

/** Converts an entry in the log of a published bot, which has other field names. */
const fromLog = ({ timestamp, payload }: Data): Operation => {
  const params: Data = isRecord(payload) ? payload : {};
  return { action: toOptionalText(params.action) ?? '', time: toTimestamp(timestamp), params };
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
  }).pipe(map(isPublished ? toPage(fromLog, 'list') : toPage(toOperation)));

/** Names by the server's `action`. All other actions are called "Other settings". */
const operationNames: Partial<Record<string, PlainMessageId>> = {
  open_strategy: 'bot_operation_strategy',
  // Copies record the start and end of the leader's strategies under these names.
  start: 'bot_operation_strategy',
  end: 'bot_records_closed',
  trigger_price: 'bot_operation_stops',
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

/**
 * Name of a change for the list. The same action can have several names, depending on the kind of bot and on the new values. The
 * first matching rule applies, and `operationNames` only if there is none.
 */
export const nameOfOperation = ({ action, params }: Operation, bot: OperationBot): string => {
  if (toDualBot(bot)) return $st(dualNames[action] ?? 'bot_operation_settings');
  // Requests for adding funds also contain the unchanged range.
  if (action === 'adjust_params' && addedInvestmentOf(params)) return $st('bot_records_added');
  // Reinvestments with a new range count as changed settings.
  if (action === 'adjust_params' && params.is_reinvest === true && !isPositive(toOptionalText(params.top)))
    return $st('bot_records_reinvested');
  if (action === 'transfer' && params.direction !== undefined) {
    const names = transferNames[toOptionalText(params.type) ?? ''] ?? investmentNames;
    return $st(names[params.direction === 'out' ? 'out' : 'in']);
  }
  // Ends lending bots after their term.
  if (action === 'cancel' && bot.orderType === 'bitfinex_certificate') return $st('bot_operation_end');
  if (action === 'trigger_price' && changesStartPrice(params)) return $st('bot_operation_settings');
  return $st(operationNames[action] ?? 'bot_operation_settings');
};
