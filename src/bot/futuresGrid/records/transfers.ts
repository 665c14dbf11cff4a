import { map, type Observable } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { readableAmount } from '@/bot/detail/records/readableAmounts';
import { toPage } from '@/bot/detail/records/recordPage';
import { useRecords } from '@/bot/detail/records/useRecords';
import { botUrl, extraCredentialsOf, usesNewerService } from '@/bot/kinds/botPaths';
import {
  type Data,
  toDecimalText,
  toEnumValue,
  toNumberOrZero,
  toOptionalText,
  toTimestamp,
} from '@/network/answer/fields';
import { omitEmptyFields, sendQuery } from '@/network/request/requests';
import { withSign } from '@/platform/device/isRTL';

// Users can move money between their account and a running bot: they add or remove margin or investment, and withdraw profit.
// This file loads the history of these transfers.

/** A page of the transfers into and out of a bot, despite the name. `transferType`: only those of one type, such as "margin". */
export const withDrawProfitListAPI = (
  id: string,
  botType: string,
  page_token?: string,
  transferType?: string,
): Observable<unknown> => {
  const query = omitEmptyFields({ type: transferType, page_token });
  // Two services have such records, under different paths. The type of the bot decides which.
  return usesNewerService('transfer_history', botType)
    ? sendQuery(
        botUrl('transfer_history', botType, `${id}/transfer_history/`),
        query,
        extraCredentialsOf(botType),
      )
    : sendQuery(botUrl('transferPages', botType, `${id}/transfer/`), query);
};

export interface TransferRecord {
  transfer_id: string;
  /** Such as "profit", "margin" or "investment". */
  type: string;
  /** Undefined if unknown. */
  direction?: 'in' | 'out';
  coin: string;
  amount: string;
  /** "success" or "error". Other values mean that the transfer is pending. */
  status: string;
  /** Reason of a failure. */
  error?: string;
  /** Amounts of the two sides of a hedge. */
  long_amount?: string;
  short_amount?: string;
  /** Milliseconds. */
  create_time: number;
}

/** If the server omits the direction: profit can only be withdrawn, and negative amounts leave the bot. */
const directionOf = (record: Data, type: string): TransferRecord['direction'] => {
  const received = toEnumValue(['in', 'out'], record.direction);
  if (received !== 'unknown') return received;
  return type === 'profit' || toNumberOrZero(record.amount) < 0 ? 'out' : undefined;
};

/** `type`: only for a list that was filtered by type, as its records can omit it. */
const toTransferRecord = (record: Data, type = toOptionalText(record.type) ?? ''): TransferRecord => ({
  transfer_id: toOptionalText(record.transfer_id) ?? '',
  type,
  direction: directionOf(record, type),
  coin: toOptionalText(record.coin) ?? '',
  amount: toDecimalText(record.amount).replace('-', ''),
  status: toOptionalText(record.status) ?? '',
  error: toOptionalText(record.error),
  long_amount: toOptionalText(record.long_amount),
  short_amount: toOptionalText(record.short_amount),
  create_time: toTimestamp(record.create_time),
});

/** Hides profit withdrawals that failed or are pending, except for hedges, whose records explain a failure. */
const isListed = (orderType: string, { type, status }: TransferRecord) =>
  type !== 'profit' || status === 'success' || orderType === ExchangeOrderType.gridV4FuturesHedgeGrid;

/** Includes the time, as transfers of hedges can lack an id. */
const idOfTransfer = ({ transfer_id, create_time }: TransferRecord) => `${transfer_id}/${create_time}`;

export interface VisibleBot {
  id: string;
  /** Type of the bot. */
  orderType: string;
  isVisible?: boolean;
}

/** Transfers of one type, or of all types if `type` is undefined. */
export const useFetchTransferRecord = ({
  id,
  orderType,
  isVisible = true,
  type,
}: VisibleBot & { type?: string }) =>
  useRecords({
    botId: id,
    isVisible,
    name: ['transfer', type],
    queryFn: (token) =>
      withDrawProfitListAPI(id, orderType, token, type).pipe(
        map(toPage((record) => toTransferRecord(record, type))),
        map(({ records, next }) => ({
          next,
          records: records.filter((record) => isListed(orderType, record)),
        })),
      ),
    idOf: idOfTransfer,
  });

/** Texts for a transfer or payment. */
export interface RecordRow {
  title: string;
  value: string;
  /** True for incoming amounts, undefined if unknown. */
  isIncoming?: boolean;
  /** Milliseconds. */
  date: number;
}

/** Texts for a transfer of margin. */
export const useFormatMarginRecord = (transfer: TransferRecord): RecordRow => {
  const st = useStr();
  const num = useNum();
  const { direction, amount, coin, create_time: date } = transfer;
  const amountText = readableAmount(num, amount, coin);
  if (direction === undefined)
    return { title: st('fund_records_margin'), value: withSign('', amountText), date };
  const isIncoming = direction === 'in';
  return {
    isIncoming,
    title: st(isIncoming ? 'bot_income_margin_in' : 'bot_income_margin_out'),
    value: withSign(isIncoming ? '+' : '-', amountText),
    date,
  };
};
