import { toTimestamp } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { randomId } from '@/platform/proof/randomId';

/** Identifies a request when its result has to be searched for. */
export interface SentRequest {
  id: string;
  /** Server time in milliseconds. Older records can't belong to the request. */
  since: number;
  /** A later change may have affected the same value, so that the value doesn't prove the outcome. */
  isFollowed?: boolean;
}

/** Maximum difference between the servers' clocks, in milliseconds. */
const maxClockDifference = 5000;
/** For requests whose id is given. Others use `createSentRequest`, which also excludes the record of the previous request. */
export const createSentRequestNow = (id: string): SentRequest => ({ id, since: now() - maxClockDifference });

/** Time of the last accepted request by lock key. */
const lastAccepted = new Map<string, number>();
export const recordAcceptance = (lockKey: string) => void lastAccepted.set(lockKey, now());

/**
 * Creates a request with a new id. `since` is 5 seconds ago. If another request with this lock key was accepted in the last 10
 * seconds, `since` is halfway between its acceptance and now, so that its record is too old to match.
 */
export const createSentRequest = (lockKey: string): SentRequest => {
  const { id, since } = createSentRequestNow(randomId());
  const last = lastAccepted.get(lockKey) ?? 0;
  return { id, since: Math.max(since, (last + now()) / 2) };
};

/** Ids of requests and of their records, each with the id of the request to which it belongs. */
const claims = new Map<string, string>();
userChange$.subscribe(() => {
  lastAccepted.clear();
  claims.clear();
});

/** Reserves a request id, and all ids in its response: records with them never match another request. */
export const claimRecordIds = (id: string, reply?: unknown) => {
  const named = isRecord(reply) ? Object.entries(reply).filter(([name]) => /id$/i.test(name)) : [];
  for (const known of [id, reply, ...named.map(([, value]) => value)])
    // Skip the empty ids of some servers, which would tie all such records to one request.
    if (known !== '' && (typeof known === 'string' || typeof known === 'number'))
      claims.set(String(known), id);
};

const isNumber = (value: unknown): value is Numeric =>
  typeof value === 'number' || (typeof value === 'string' && value !== '' && Number.isFinite(Number(value)));
/** Missing fields match any choice. */
const isMissing = (value: unknown) =>
  value === undefined || value === null || value === 'unknown' || String(value) === 'NaN';

const isSame = (value: unknown, chosen: unknown): boolean =>
  isMissing(value) ||
  chosen === undefined ||
  (isNumber(value) && isNumber(chosen) ? new SafeDecimal(value).equals(chosen) : value === chosen);

/** Names of the fields that identify a record. */
interface Marks<Name> {
  id: Name;
  /** Field with the request id. If the server doesn't store that, the same field as `id`. */
  ownId: Name;
  /** Creation time, in the server's format. */
  time: Name;
  /** The record has no id of its own, only that of its request. */
  isRequestIdOnly?: true;
}

/** Format of the request ids of all devices. Requests for several orders append a number. */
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
  marks: Marks<keyof Row>,
  chosen: { readonly [Name in keyof Row]?: unknown },
): Row | undefined => {
  const isUnclaimed = (known: unknown) => (claims.get(String(known)) ?? id) === id;
  const names = Object.keys(chosen) as (keyof Row)[];
  const isMatch = (row: Row) =>
    isUnclaimed(row[marks.ownId]) &&
    isUnclaimed(row[marks.id]) &&
    names.every((name) => isSame(row[name], chosen[name]));
  const ageOf = (row: Row) => {
    const time = toTimestamp(row[marks.time]);
    if (Number.isNaN(time)) return 'untold';
    return secondOf(time) >= secondOf(since) ? 'new' : 'old';
  };

  const own = rows.find((row) => row[marks.ownId] === id);
  const matches = own ? [] : rows.filter(isMatch);
  const [found, ...others] = own ? [own] : matches.filter((row) => ageOf(row) === 'new');
  // An order that has just ended can be in two lists.
  if (others.some((row) => row[marks.id] !== found?.[marks.id]))
    throw new Error('Several records could be the one that was sent');
  if (!found && matches.some((row) => ageOf(row) === 'untold'))
    throw new Error('The record does not show yet whether it belongs to the request');
  // The record contains the request id of another device. Ids in other formats prove nothing. Fields that are both `id` and `ownId`
  // only contain request ids if `isRequestIdOnly`.
  const isFromOtherDevice =
    (marks.isRequestIdOnly ?? marks.ownId !== marks.id) &&
    [id, String(found?.[marks.ownId])].every((known) => requestIdFormat.test(known));
  if (!own && isFromOtherDevice) throw new Error('Another device seems to have sent this');
  if (found) claimRecordIds(id, String(found[marks.id]));
  return found;
};
