import { timeOf } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { randomId } from '@/platform/proof/randomId';

/** A request whose answer was lost. */
export interface SentRequest {
  id: string;
  /** Records from before this time, by the servers' clock, can't be its work. */
  since: number;
  /** Something else about the same thing was sent after it, which may have changed the same figure. */
  isFollowed?: boolean;
}

/** By how many milliseconds the servers' clocks may differ. */
const slack = 5000;
export const sentNow = (id: string): SentRequest => ({ id, since: now() - slack });

/** When the last request about each thing was accepted. */
const lastAccepted = new Map<string, number>();
export const noteAccepted = (lockKey: string) => void lastAccepted.set(lockKey, now());

/** A new request, with a new id. `since` lies after the last accepted one, so that the record of that isn't taken for this one's. */
export const createSentRequest = (lockKey: string): SentRequest => {
  const { id, since } = sentNow(randomId());
  const last = lastAccepted.get(lockKey) ?? 0;
  return { id, since: Math.max(since, (last + now()) / 2) };
};

/** By the id of a request, or of a record that a request has made: the id of that request. */
const claims = new Map<string, string>();
userChange$.subscribe(() => {
  lastAccepted.clear();
  claims.clear();
});

/** Nothing that bears this id, or that the reply to it names, is taken for the work of another request. */
export const claim = (id: string, reply?: unknown) => {
  const named = isRecord(reply) ? Object.entries(reply).filter(([name]) => /id$/i.test(name)) : [];
  for (const known of [id, reply, ...named.map(([, value]) => value)])
    // Some servers send an empty id where there is none: all such records would seem to belong to one request.
    if (known !== '' && (typeof known === 'string' || typeof known === 'number'))
      claims.set(String(known), id);
};

const isNumber = (value: unknown): value is Numeric =>
  typeof value === 'number' || (typeof value === 'string' && value !== '' && Number.isFinite(Number(value)));
/** A field that a record leaves out fits whatever was chosen. */
const isUntold = (told: unknown) =>
  told === undefined || told === null || told === 'unknown' || String(told) === 'NaN';

const isSame = (told: unknown, chosen: unknown): boolean =>
  isUntold(told) ||
  chosen === undefined ||
  (isNumber(told) && isNumber(chosen) ? new SafeDecimal(told).equals(chosen) : told === chosen);

/** The names of the fields by which the records of one kind are recognised. */
interface Marks<Name> {
  id: Name;
  /** The id of the request, on servers that keep it. */
  ownId: Name;
  /** As the server writes it. */
  time: Name;
  /** The record has no other id than the one that its request gave it. */
  isGiven?: true;
}

/** The form of the ids that the app gives to requests, on each device. Several orders of one request are numbered. */
const ownForm = /^[\da-f]{8}(-?[\da-f]{4}){3}-?[\da-f]{12}(-\d+)?$/i;

/** Many servers count in seconds. An earlier record of the same second is told apart by `claims`. */
const secondOf = (time: number) => Math.floor(time / 1000);

/**
 * The record that a request has made, for when its answer was lost. It bears the request's id; or, as not every server
 * keeps that, it is new, no other request's, and says nothing else than what the user has chosen: the pair, the money.
 * Throws where several records could be meant, or one that doesn't tell how old it is, or that bears the id of another device: better
 * nobody knows than a wrong guess.
 */
export const findCreatedRecord = <Row extends object>(
  rows: readonly Row[],
  { id, since }: SentRequest,
  marks: Marks<keyof Row>,
  chosen: { readonly [Name in keyof Row]?: unknown },
): Row | undefined => {
  const isFree = (known: unknown) => (claims.get(String(known)) ?? id) === id;
  const names = Object.keys(chosen) as (keyof Row)[];
  const isAlike = (row: Row) =>
    isFree(row[marks.ownId]) &&
    isFree(row[marks.id]) &&
    names.every((name) => isSame(row[name], chosen[name]));
  const ageOf = (row: Row) => {
    const time = timeOf(row[marks.time]);
    if (Number.isNaN(time)) return 'untold';
    return secondOf(time) >= secondOf(since) ? 'new' : 'old';
  };

  const own = rows.find((row) => row[marks.ownId] === id);
  const alike = own ? [] : rows.filter(isAlike);
  const [found, ...others] = own ? [own] : alike.filter((row) => ageOf(row) === 'new');
  // An order that ends meanwhile can stand in two lists.
  if (others.some((row) => row[marks.id] !== found?.[marks.id]))
    throw new Error('Several records could be the one that was sent');
  if (!found && alike.some((row) => ageOf(row) === 'untold'))
    throw new Error('Nobody can tell whether this is what was sent');
  const isOfOther =
    (marks.isGiven ?? marks.ownId !== marks.id) &&
    [id, String(found?.[marks.ownId])].every((known) => ownForm.test(known));
  if (!own && isOfOther) throw new Error('Another device seems to have sent this');
  if (found) claim(id, String(found[marks.id]));
  return found;
};
