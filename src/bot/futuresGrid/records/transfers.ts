import { map, type Observable } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { readableSum } from '@/bot/detail/records/readableMoney';
import { toPage } from '@/bot/detail/records/recordPage';
import { useRecords } from '@/bot/detail/records/useRecords';
import { botUrl, guardOf, isNewer } from '@/bot/kinds/botPaths';
import { type Data, numberOf, textOf, timeOf, toDecimalText, toEnumValue } from '@/network/answer/fields';
import { given, question } from '@/network/request/ask';

/** What has moved into and out of a bot. */
export const withDrawProfitListAPI = (
  id: string,
  type: string,
  page_token?: string,
  recordType?: string,
): Observable<unknown> => {
  const wanted = given({ type: recordType, page_token });
  return isNewer('transfer_history', type)
    ? question(botUrl('transfer_history', type, `${id}/transfer_history/`), wanted, guardOf(type))
    : question(botUrl('transferPages', type, `${id}/transfer/`), wanted);
};

export interface TransferRecord {
  transfer_id: string;
  type: string;
  /** Nothing where nobody tells. */
  direction?: 'in' | 'out';
  coin: string;
  amount: string;
  /** "success", "error", or anything else while it is under way. */
  status: string;
  /** Why it has failed. */
  error?: string;
  /** Of a hedge: how much of it each side has given. */
  long_amount?: string;
  short_amount?: string;
  /** Milliseconds. */
  create_time: number;
}

const directionOf = (record: Data, type: string): TransferRecord['direction'] => {
  const told = toEnumValue(['in', 'out'], record.direction);
  if (told !== 'unknown') return told;
  return type === 'profit' || numberOf(record.amount) < 0 ? 'out' : undefined;
};

/** Of a list that was asked for one type, each record has it. */
const toTransferRecord = (record: Data, type = textOf(record.type) ?? ''): TransferRecord => ({
  transfer_id: textOf(record.transfer_id) ?? '',
  type,
  direction: directionOf(record, type),
  coin: textOf(record.coin) ?? '',
  amount: toDecimalText(record.amount).replace('-', ''),
  status: textOf(record.status) ?? '',
  error: textOf(record.error),
  long_amount: textOf(record.long_amount),
  short_amount: textOf(record.short_amount),
  create_time: timeOf(record.create_time),
});

/** Profit that has stayed in a bot is no news; only hedges tell why it has. */
const isTold = (orderType: string, { type, status }: TransferRecord) =>
  type !== 'profit' || status === 'success' || orderType === ExchangeOrderType.gridV4FuturesHedgeGrid;

const idOfTransfer = ({ transfer_id, create_time }: TransferRecord) => `${transfer_id}/${create_time}`;

export interface OfBot {
  id: string;
  orderType: string;
  isVisible?: boolean;
}

/** The margin, profit or investment that has moved into and out of a bot; all of it without a type. */
export const useFetchTransferRecord = ({
  id,
  orderType,
  isVisible = true,
  type,
}: OfBot & { type?: string }) =>
  useRecords({
    botId: id,
    isVisible,
    name: ['transfer', type],
    ask: (token) =>
      withDrawProfitListAPI(id, orderType, token, type).pipe(
        map(toPage((record) => toTransferRecord(record, type))),
        map(({ records, next }) => ({
          next,
          records: records.filter((record) => isTold(orderType, record)),
        })),
      ),
    idOf: idOfTransfer,
  });

/** Money that has come into a bot or left it, in words. */
export interface RecordRow {
  title: string;
  value: string;
  /** Money that has come in; nothing where nobody tells. */
  direction?: boolean;
  /** Milliseconds. */
  date: number;
}

export const useFormatMarginRecord = (transfer: TransferRecord): RecordRow => {
  const st = useStr();
  const num = useNum();
  const direction = transfer.direction && transfer.direction === 'in';
  const margin = direction ? 'bot_income_margin_in' : 'bot_income_margin_out';
  const sign = direction ? '+' : '-';
  const { amount, coin } = transfer;
  return {
    direction,
    title: st(direction === undefined ? 'fund_records_margin' : margin),
    value: `${direction === undefined ? '' : sign}${readableSum(num, amount, coin)}`,
    date: transfer.create_time,
  };
};
