import { CancelledSince } from '@/change/change';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { type Data, toOptionalText, toRecordOrEmpty, toTimestamp } from '@/network/answer/fields';
import type { Fields } from '@/network/request/requests';
import { isRecord } from '@/network/values';

// The server keeps a history of each bot: a list of all requests that have changed it. After a lost response, the app searches
// there for the change.

/** `unclear`: the record lacks some of the values, and the others are the same. */
type Comparison = 'same' | 'different' | 'unclear';

/** Price at the time of the request. Not compared, as a retry sends the latest price. */
const ignoredField = 'open_price';

const compareFields = (recorded: Data, sent: Fields): Comparison => {
  const comparedFields = Object.entries(sent).filter(([name]) => name !== ignoredField);
  const results = new Set(comparedFields.map(([name, value]) => compareValues(recorded[name], value)));
  if (results.has('different')) return 'different';
  return results.has('unclear') ? 'unclear' : 'same';
};

/** Compares a record, or one of its values, with what was sent. Fields that weren't sent don't count. */
export const compareValues = (recorded: unknown, sent: unknown): Comparison => {
  if (sent === undefined || recorded === sent) return 'same';
  if (recorded === undefined || recorded === null) return 'unclear';
  if (isRecord(sent)) return compareFields(toRecordOrEmpty(recorded), sent);
  if (sent === null || sent === '' || recorded === '') return 'different';
  // Numbers can have another format: "5.0" is the same as 5.
  return Number(recorded) === Number(sent) ? 'same' : 'different';
};

/**
 * Finds the record of a request by the request's id, or else the only new record with the same values. Throws if that record lacks
 * some of the values, or if there are several.
 */
export const findRecord = (
  records: readonly Data[],
  request: SentRequest,
  compare: (record: Data) => Comparison,
): Data | undefined => {
  const candidates = records.map((record) => {
    const requestId = record.unique_id ?? toRecordOrEmpty(record.params).unique_id;
    return {
      record,
      // Records of changes have no id of their own, so their time identifies them.
      id: record.id ?? toOptionalText(record.transfer_id) ?? toOptionalText(record.create_time),
      requestId,
      time: toTimestamp(record.create_time),
      // The id proves that the record belongs to the request, whatever its values.
      comparison: requestId === request.id ? 'same' : compare(record),
    };
  });
  const matches = candidates.filter(({ comparison }) => comparison !== 'different');
  const fields = { id: 'id', requestId: 'requestId', time: 'time' } as const;
  // `{}`: no more values to compare.
  const found = findCreatedRecord(matches, request, fields, {});
  if (found?.comparison === 'unclear')
    throw new Error('The record does not show yet whether it belongs to the request');
  return found?.record;
};

/** Whether a record describes a failed change. The results of transfers are in separate records. */
export const hasFailed = ({ action, status }: Data) => action !== undefined && status === 'error';

export interface SentChange {
  /** The server's name of the change. */
  action: string;
  body: Fields;
  /** The change only sets values, which a later change can replace. Sending it twice does no harm. */
  canBeReplaced: boolean;
}

/** Finds a change in the bot's history. Returns `CancelledSince` if it has no effect: the user's next attempt is then a new change. */
export const findInHistory = (
  records: readonly Data[],
  { action, body, canBeReplaced }: SentChange,
  request: SentRequest,
) => {
  const found = findRecord(records, request, ({ action: recorded, params }) =>
    compareValues({ action: recorded, params }, { action, params: body }),
  );
  if (!found) return undefined;
  // Another device can have replaced the setting: the user then wants it again. Any later change counts, as sending a setting
  // twice does no harm.
  const isReplaced =
    canBeReplaced &&
    records.some(({ create_time }) => toTimestamp(create_time) > toTimestamp(found.create_time));
  return isReplaced || hasFailed(found) ? new CancelledSince(found) : found;
};
