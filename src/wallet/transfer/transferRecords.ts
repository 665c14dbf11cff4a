import { map } from 'rxjs';
import {
  decimalTextField,
  defineRecord,
  enumValue,
  id as idField,
  requireList,
  text,
  time,
  toPageCursor,
} from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { hosts, omitEmptyFields, sendQuery } from '@/network/request/requests';

const pageSize = 10;

export const readTransferRecord = defineRecord({
  transfer_id: idField(),
  timestamp: time(),
  coin: text(),
  amount: decimalTextField(),
  direction: enumValue(['bot-trader', 'trader-bot']),
  status: text(),
});

/** Records of one page, with failed transfers. */
export const requestRecords = (end_time = '') =>
  sendQuery(
    `${hosts().walletApiHost}/transfer_records/`,
    { limit: pageSize, ...omitEmptyFields({ end_time }) },
    { authType: AuthType.AccessAndSpot },
  ).pipe(
    map((response) => {
      const records = requireList(response, 'records');
      return {
        rows: records.map(readTransferRecord),
        next: records.length === pageSize ? toPageCursor(records.at(-1)?.timestamp) : undefined,
      };
    }),
  );

/** Includes transfers that are still being processed. */
export const isAccepted = ({ status }: { status?: string }) => status !== 'FAILED';

/** Records before `end_time`, which is also the cursor of the next page. Failed transfers are omitted. */
export const transferRecords = (end_time?: string) =>
  requestRecords(end_time).pipe(map(({ rows, next }) => ({ rows: rows.filter(isAccepted), next })));

export const transfersKey = ['wallet', 'records', 'transfer'];
