/*
 * Holds back coins of a user until they have answered questions about them. Freezing moves the
 * amount from the spot account to a ledger account of its own and adds a record; accepted answers
 * then schedule an event that moves the coins back. The records of all users are in one list for
 * each world, so lookups compare the user id too.
 */
import { Refusal } from '../account/Refusal';
import type { World } from '../core/service';
import type { Exchange } from '../exchange/exchange';
import { type Money, textOf } from '../exchange/money';
import { type Item, isItem } from '../market/wire';
import { perWorld } from '../user/perWorld';

const states = { frozen: 1, released: 2 };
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

interface Frozen {
  id: string;
  userId: string;
  coin: string;
  amount: Money;
  state: number;
  reason_type: number;
  reason: string;
  create_time: number;
  isAnswered: boolean;
}

/** How long the answers are read. */
const pace = 20_000;
const frozenIn = perWorld((): Frozen[] => []);

/**
 * Leaves out the owner, and sends the amount as text, because JSON has no bigint.
 */
const toWire = ({ userId: _owner, amount, isAnswered, ...record }: Frozen) => ({
  ...record,
  amount: textOf(amount),
  is_submitted: isAnswered,
});

export const frozenOf = (world: World, userId: string) =>
  frozenIn(world)
    .filter((record) => record.userId === userId)
    .map(toWire)
    .toReversed();

const find = (world: World, userId: string, id: unknown): Frozen => {
  // A record of another user is refused just like an unknown one. Ids are compared as text, so a
  // number matches too.
  const record = frozenIn(world).find((known) => known.id === String(id) && known.userId === userId);
  if (!record) throw new Refusal(-1, 'unknown record');
  return record;
};
export const frozenDetail = (world: World, userId: string, id: unknown) => toWire(find(world, userId, id));
export const questionnaireOf = (world: World, userId: string, id: unknown) => {
  const { isAnswered } = find(world, userId, id);
  return { id, is_submitted: isAnswered, questions };
};

/** Keeps coins of a user until somebody knows where they come from. */
export const freeze = (
  world: World,
  exchange: Exchange,
  userId: string,
  about: Pick<Frozen, 'coin' | 'amount' | 'reason_type' | 'reason'>,
) => {
  const records = frozenIn(world);
  // Ids count through all users, and stay unique only as long as no record is removed from the
  // list.
  const id = String(records.length + 1);
  // Moved first: if this throws, no record is left behind.
  exchange.ledger.move(`${userId}/spot`, `${userId}/frozen/${id}`, about.coin, about.amount, 'freeze', id);
  exchange.tellBalance(userId);
  const record = {
    ...about,
    id,
    userId,
    state: states.frozen,
    create_time: exchange.events.now(),
    isAnswered: false,
  };
  records.push(record);
  return toWire(record);
};

/** Takes the answers to all questions. Once they are read the coins are free again. */
export const answerQuestionnaire = (
  world: World,
  exchange: Exchange,
  userId: string,
  { id, answers }: Item,
) => {
  const record = find(world, userId, id);
  if (record.isAnswered) throw new Refusal(-1, 'these answers are being read');
  const given = isItem(answers) ? answers : {};
  // Blank answers count as missing: with `own` for `origin` and two spaces for `story`, the
  // refusal names `story`.
  const missing = questions.find(({ key }) => !String(given[key] ?? '').trim());
  if (missing) throw new Refusal(-1, `no answer to ${missing.key}`);
  // Set before the wait, so a second set of answers is refused and the release is scheduled once.
  record.isAnswered = true;
  exchange.events.at(exchange.events.now() + pace, () => {
    record.state = states.released;
    // The account name has to be the one that `freeze` built.
    exchange.ledger.empty(`${userId}/frozen/${record.id}`, `${userId}/spot`, 'unfreeze', record.id);
    exchange.tellBalance(userId);
  });
  return toWire(record);
};
