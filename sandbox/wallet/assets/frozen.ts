// Simulates coins that the exchange has frozen.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import type { ExchangeCore } from '../../exchange/core';
import { formatMoney, type Money } from '../../exchange/money';
import { isJsonObject, type JsonObject } from '../../market/wire';

/**
 * A record starts as `frozen`, and `release` sets `released`. Nothing sets it back.
 */
const states = { frozen: 1, released: 2 };
/**
 * Answers arrive as an object by `key`, such as `origin: 'own'` and `story: 'savings'`.
 * `answerQuestionnaire` walks this list, so a question added here becomes mandatory.
 */
const questions = [
  {
    key: 'origin',
    type: 'radio',
    value: 'Where do these coins come from?',
    options: [
      { key: 'own', value: 'My own wallet' },
      { key: 'exchange', value: 'Another exchange' },
      { key: 'person', value: 'Another person' },
    ],
  },
  { key: 'story', type: 'text', value: 'Tell us in a few words what they are for.' },
];

/**
 * Stays in the world's list after its release. `state` and `isAnswered` change in place, and the
 * delayed release holds the same object, so don't replace a record by a copy.
 */
interface FrozenRecord {
  id: string;
  userId: string;
  coin: string;
  amount: Money;
  state: number;
  /** Selects the text in the app that explains the reason. */
  reason_type: number;
  reason: string;
  create_time: number;
  isAnswered: boolean;
}

type FreezeDependencies = Pick<ExchangeCore, 'ledger' | 'events' | 'tellBalance'>;

/** Values of `reason_type` for coins that cover debts of a card. Paying the debt releases them, without a questionnaire. */
const cardDebtReasons: ReadonlySet<number> = new Set([6, 7]);

/** Milliseconds until submitted answers are reviewed. */
const reviewTime = 20_000;
const frozenIn = oncePerWorld((): FrozenRecord[] => []);

/**
 * Leaves out the owner and turns the amount into text, since JSON can't carry a bigint.
 */
const toWire = ({ userId: _owner, amount, isAnswered, ...record }: FrozenRecord) => ({
  ...record,
  amount: formatMoney(amount),
  is_submitted: isAnswered,
});

/**
 * Records are appended, so reversing puts the newest first. `filter` has already made a new array,
 * and the stored order stays as it is.
 */
export const frozenOf = (world: World, userId: string) =>
  frozenIn(world)
    .filter((record) => record.userId === userId)
    .map(toWire)
    .toReversed();

/**
 * A record of another user is rejected just like one that doesn't exist. The id is compared as
 * text, so both 3 and '3' find record '3'.
 */
const find = (world: World, userId: string, id: unknown): FrozenRecord => {
  const record = frozenIn(world).find(
    (candidate) => candidate.id === String(id) && candidate.userId === userId,
  );
  if (!record) throw new RejectedRequestError(-1, 'unknown record');
  return record;
};
export const frozenDetail = (world: World, userId: string, id: unknown) => toWire(find(world, userId, id));
export const questionnaireOf = (world: World, userId: string, id: unknown) => {
  const { isAnswered, reason_type } = find(world, userId, id);
  return { id, is_submitted: isAnswered, questions: cardDebtReasons.has(reason_type) ? [] : questions };
};

/** Freezes coins until the user has explained their origin or, with a reason from `cardDebtReasons`, paid the card's debt. */
export const freeze = (
  world: World,
  exchange: FreezeDependencies,
  userId: string,
  details: Pick<FrozenRecord, 'coin' | 'amount' | 'reason_type' | 'reason'>,
) => {
  const records = frozenIn(world);
  // Unique among all users of the world because records are never removed: after two records, the
  // next id is '3'. It also names the ledger account, which gives each record an account of its
  // own.
  const id = String(records.length + 1);
  exchange.ledger.move(
    `${userId}/spot`,
    `${userId}/frozen/${id}`,
    details.coin,
    details.amount,
    'freeze',
    id,
  );
  exchange.tellBalance(userId);
  const record = {
    ...details,
    id,
    userId,
    state: states.frozen,
    create_time: exchange.events.now(),
    isAnswered: false,
  };
  // Comes after the move, so a move that throws leaves no record behind.
  records.push(record);
  return toWire(record);
};

const release = (exchange: FreezeDependencies, record: FrozenRecord) => {
  record.state = states.released;
  // No amount is needed, because the account holds the coins of this record alone.
  exchange.ledger.empty(
    `${record.userId}/frozen/${record.id}`,
    `${record.userId}/spot`,
    'unfreeze',
    record.id,
  );
  exchange.tellBalance(record.userId);
};

/** Releases frozen coins immediately. */
export const unfreeze = (world: World, exchange: FreezeDependencies, userId: string, id: string) =>
  release(exchange, find(world, userId, id));

/** Submits the answers to all questions. The coins are released after a review. */
export const answerQuestionnaire = (
  world: World,
  exchange: FreezeDependencies,
  userId: string,
  { id, answers }: JsonObject,
) => {
  const record = find(world, userId, id);
  if (cardDebtReasons.has(record.reason_type))
    throw new RejectedRequestError(-1, 'these coins are free when the card is paid');
  if (record.isAnswered) throw new RejectedRequestError(-1, 'these answers are being read');
  const values = isJsonObject(answers) ? answers : {};
  // Finds the first question without an answer. Null and blank text count as missing, and if
  // `answers` isn't an object, `origin` is reported.
  const missingQuestion = questions.find(({ key }) => !String(values[key] ?? '').trim());
  if (missingQuestion) throw new RejectedRequestError(-1, `no answer to ${missingQuestion.key}`);
  // Set before the review is scheduled, so a second submission is refused and can't schedule
  // another release. Until the review ends, the record is submitted but still `frozen`.
  record.isAnswered = true;
  exchange.events.at(exchange.events.now() + reviewTime, () => release(exchange, record));
  return toWire(record);
};
