import { Refusal } from '../../account/Refusal';
import type { World } from '../../core/service';
import type { Core } from '../../exchange/core';
import { type Money, textOf } from '../../exchange/money';
import { type Item, isItem } from '../../market/wire';
import { oncePerWorld } from '../../user/oncePerWorld';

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

type Books = Pick<Core, 'ledger' | 'events' | 'tellBalance'>;

/** They cover what is owed on a card, and are free when that is paid: nobody asks where they come from. */
const cardDebts: ReadonlySet<number> = new Set([6, 7]);

/** How long the answers are read. */
const pace = 20_000;
const frozenIn = oncePerWorld((): Frozen[] => []);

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
  const record = frozenIn(world).find((known) => known.id === String(id) && known.userId === userId);
  if (!record) throw new Refusal(-1, 'unknown record');
  return record;
};
export const frozenDetail = (world: World, userId: string, id: unknown) => toWire(find(world, userId, id));
export const questionnaireOf = (world: World, userId: string, id: unknown) => {
  const { isAnswered, reason_type } = find(world, userId, id);
  return { id, is_submitted: isAnswered, questions: cardDebts.has(reason_type) ? [] : questions };
};

/** Keeps coins of a user until somebody knows where they come from. */
export const freeze = (
  world: World,
  exchange: Books,
  userId: string,
  about: Pick<Frozen, 'coin' | 'amount' | 'reason_type' | 'reason'>,
) => {
  const records = frozenIn(world);
  const id = String(records.length + 1);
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

const release = (exchange: Books, record: Frozen) => {
  record.state = states.released;
  exchange.ledger.empty(
    `${record.userId}/frozen/${record.id}`,
    `${record.userId}/spot`,
    'unfreeze',
    record.id,
  );
  exchange.tellBalance(record.userId);
};

/** Gives back at once what was kept. */
export const unfreeze = (world: World, exchange: Books, userId: string, id: string) =>
  release(exchange, find(world, userId, id));

/** Takes the answers to all questions. Once they are read the coins are free again. */
export const answerQuestionnaire = (world: World, exchange: Books, userId: string, { id, answers }: Item) => {
  const record = find(world, userId, id);
  if (cardDebts.has(record.reason_type)) throw new Refusal(-1, 'these coins are free when the card is paid');
  if (record.isAnswered) throw new Refusal(-1, 'these answers are being read');
  const given = isItem(answers) ? answers : {};
  const missing = questions.find(({ key }) => !String(given[key] ?? '').trim());
  if (missing) throw new Refusal(-1, `no answer to ${missing.key}`);
  record.isAnswered = true;
  exchange.events.at(exchange.events.now() + pace, () => release(exchange, record));
  return toWire(record);
};
