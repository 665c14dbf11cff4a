import { toTimestamp } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { randomId } from '@/platform/proof/randomId';

// If the response to a request is lost, the app can't tell whether the server has created the order, transfer or other record
// that the user wanted. `findCreatedRecord` looks for it in the server's list, so that the user doesn't send the same request
// twice.
//
// It must not mistake another record for the lost one. So each request has a time before which its record can't have been created
// (`since`), and `claims` stores which records belong to other requests.

/** What `findCreatedRecord` has to know about a request. Created before the request is sent. */
export interface SentRequest {
  id: string;
  /** Server time in milliseconds. Older records can't belong to the request. */
  since: number;
  /** A later change may have affected the same value, so that the value doesn't prove the outcome. */
  hasLaterChange?: boolean;
}

/** Maximum difference between the servers' clocks, in milliseconds. */
const maxClockDifference = 5000;
/** For requests whose id is given. Others use `createSentRequest`, which also excludes the record of the previous request. */
export const createSentRequestNow = (id: string): SentRequest => ({ id, since: now() - maxClockDifference });

/** Time of the last accepted request by lock key. */
const lastAccepted = new Map<string, number>();
/**
 * Called when a request was accepted, or found. Searches for later requests with the same lock key then ignore its record: see
 * `createSentRequest`.
 */
export const ignoreEarlierRecords = (lockKey: string) => void lastAccepted.set(lockKey, now());

/**
 * Creates a request with a new id. `since` is 5 seconds ago, as the clocks can differ. But if another request with this lock key
 * was accepted shortly before, its record must not match. `since` is then halfway between that acceptance and now, so that the
 * clocks can differ by the same amount in both directions.
 */
export const createSentRequest = (lockKey: string): SentRequest => {
  const { id, since } = createSentRequestNow(randomId());
  const last = lastAccepted.get(lockKey) ?? 0;
  return { id, since: Math.max(since, (last + now()) / 2) };
};

/**
 * Ids of the app's requests and of the records that these have created, each with the id of its request. A search ignores the
 * records of other requests.
 */
const claims = new Map<string, string>();
userChange$.subscribe(() => {
  lastAccepted.clear();
  claims.clear();
});

/** Reserves a request id, and all ids in its response: records with them never match another request. */
export const claimRecordIds = (id: string, reply?: unknown) => {
  const fields = isRecord(reply) ? Object.entries(reply) : [];
  // Names such as `id`, `orderId` and `client_order_id`.
  const idsInReply = fields.filter(([name]) => /id$/i.test(name)).map(([, value]) => value);
  for (const known of [id, reply, ...idsInReply]) {
    const isId = typeof known === 'string' || typeof known === 'number';
    // Skip the empty ids of some servers, which would tie all such records to one request.
    if (isId && known !== '') claims.set(String(known), id);
  }
};

const isNumber = (value: unknown): value is Numeric =>
  typeof value === 'number' || (typeof value === 'string' && value !== '' && Number.isFinite(Number(value)));
const isMissing = (value: unknown) =>
  value === undefined || value === null || value === 'unknown' || String(value) === 'NaN';

/** Whether a field of a record can be what the user chose. A missing field matches any choice. */
const canBeChoice = (value: unknown, chosen: unknown): boolean => {
  if (isMissing(value) || chosen === undefined) return true;
  if (isNumber(value) && isNumber(chosen)) return new SafeDecimal(value).equals(chosen);
  return value === chosen;
};

/** Names of the fields that identify a record. */
interface IdentifyingFields<Name> {
  id: Name;
  /** Field with the request id. Omitted if the server doesn't store it. */
  requestId?: Name;
  /** Creation time, in the server's format. */
  time: Name;
  /** The record has no id of its own, only that of its request. */
  isRequestIdOnly?: true;
}

/** Request ids of all devices are UUIDs, with or without hyphens. Requests for several orders append a number, such as "-2". */
const requestIdFormat = /^[\da-f]{8}(-?[\da-f]{4}){3}-?[\da-f]{12}(-\d+)?$/i;

/** Many servers round to seconds. `claims` excludes earlier records of the same second. */
const secondOf = (time: number) => Math.floor(time / 1000);

/**
 * Finds the record that a request created, if its response was lost. Not every server stores the request id. A record without it
 * must be new, not claimed by another request, and match what the user chose.
 *
 * Throws if several records match, or one without a time, or one from another device: no result is better than a wrong one.
 */
export const findCreatedRecord = <Row extends object>(
  rows: readonly Row[],
  { id, since }: SentRequest,
  fields: IdentifyingFields<keyof Row>,
  chosen: { readonly [Name in keyof Row]?: unknown },
): Row | undefined => {
  const requestIdField = fields.requestId ?? fields.id;
  // False if `requestIdField` only contains the server's own id of the record.
  const isRequestIdStored = fields.isRequestIdOnly === true || requestIdField !== fields.id;
  const withRequestId = rows.find((row) => row[requestIdField] === id);
  if (withRequestId) {
    claimRecordIds(id, String(withRequestId[fields.id]));
    return withRequestId;
  }

  // No record has the id of the request. Continues with those that match the user's choice and are new.
  const isClaimedByOther = (recordId: unknown) => {
    const claimingRequest = claims.get(String(recordId));
    return claimingRequest !== undefined && claimingRequest !== id;
  };
  const names = Object.keys(chosen) as (keyof Row)[];
  const matches = rows.filter(
    (row) =>
      !isClaimedByOther(row[requestIdField]) &&
      !isClaimedByOther(row[fields.id]) &&
      names.every((name) => canBeChoice(row[name], chosen[name])),
  );
  const timeOf = (row: Row) => toTimestamp(row[fields.time]);
  const [found, ...others] = matches.filter((row) => secondOf(timeOf(row)) >= secondOf(since));
  if (!found) {
    if (matches.some((row) => Number.isNaN(timeOf(row))))
      throw new Error('The record does not show yet whether it belongs to the request');
    return undefined;
  }
  // An order that has just ended can be in two lists.
  if (others.some((row) => row[fields.id] !== found[fields.id]))
    throw new Error('Several records could be the one that was sent');

  // The record has another request id than this request, or none. If both ids have the format of this app, another device has sent
  // the other one. Servers also store ids in formats of their own, which prove nothing.
  const otherId = String(found[requestIdField]);
  if (isRequestIdStored && requestIdFormat.test(id) && requestIdFormat.test(otherId))
    throw new Error('Another device seems to have sent this');
  claimRecordIds(id, String(found[fields.id]));
  return found;
};
