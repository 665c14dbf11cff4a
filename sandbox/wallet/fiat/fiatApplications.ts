import { Refusal } from '../../account/Refusal';
import type { Asked } from '../../exchange/services/authenticatedRoute';
import { type Item, isItem } from '../../market/wire';
import { oncePerWorld } from '../../user/oncePerWorld';
import { bankDetails } from './bankTransfers';

/** How long an application is read. */
const pace = 20_000;

const fields = [
  'first_english_name',
  'last_english_name',
  'country',
  'city',
  'address',
  'postal_code',
  'expire_date',
];
const questions = [
  {
    key: 'source',
    type: 'radio',
    value: 'Where does your money come from?',
    options: [
      { key: 'work', value: 'My work' },
      { key: 'savings', value: 'Savings' },
      { key: 'other', value: 'Something else' },
    ],
  },
  {
    key: 'purpose',
    type: 'check',
    value: 'What do you want to do here?',
    options: [
      { key: 'trade', value: 'Trade' },
      { key: 'earn', value: 'Earn interest' },
      { key: 'pay', value: 'Pay others' },
    ],
  },
];

const answersIn = ({ answers }: Item): Item =>
  Array.isArray(answers)
    ? Object.fromEntries(answers.filter(isItem).map(({ key, value }) => [String(key), value]))
    : {};

/** The first of some fields that is empty. */
export const missingIn = (form: Item, names: readonly string[]) =>
  names.find((name) => !String(form[name] ?? '').trim());

interface Application {
  status: 'UN_APPLY' | 'PENDING' | 'ADDRESS_REJECT' | 'ADDRESS_PASSED';
}
const achIn = oncePerWorld(() => new Map<string, Application>());
const achOf = ({ world, userId }: Asked): Application => achIn(world).get(userId) ?? { status: 'UN_APPLY' };

const terms = { min: '50', fee: '0', days: 3 };

/** Where a user stands who wants to send dollars from a bank in the United States. */
export const achState = (asked: Asked) => {
  const { status } = achOf(asked);
  return { status, questions, terms, ...(status === 'ADDRESS_PASSED' && { details: bankDetails }) };
};
export const applyForAch = (asked: Asked) => {
  const { world, exchange, userId, body } = asked;
  const answers = answersIn(body);
  const missing =
    missingIn(body, fields) ??
    missingIn(
      answers,
      questions.map(({ key }) => key),
    );
  if (missing) throw new Refusal(-4010, `${missing} is missing`);
  if (!/UN_APPLY|REJECT/.test(achOf(asked).status)) throw new Refusal(-4011, 'applied already');
  const application: Application = { status: 'PENDING' };
  achIn(world).set(userId, application);
  exchange.events.at(exchange.events.now() + pace, () => {
    application.status = /^0+$/.test(String(body.postal_code)) ? 'ADDRESS_REJECT' : 'ADDRESS_PASSED';
  });
  return achState(asked);
};

/** The address that some banks want to know of a user, with a proof of it. */
type AddressStatus = 'ADDRESS_INIT' | 'ADDRESS_PENDING' | 'ADDRESS_REJECT' | 'ADDRESS_PASSED';
const addressesIn = oncePerWorld(() => new Map<string, { status: AddressStatus }>());

export const bankInformationOf = ({ world, userId }: Asked) => ({
  status: 'ADDRESS_INIT',
  ...addressesIn(world).get(userId),
});
export const saveBankAddress = (asked: Asked) => {
  const { world, exchange, userId, body } = asked;
  const missing = missingIn(body, ['country', 'city', 'address', 'postal_code', 'pictures']);
  if (missing) throw new Refusal(-4010, `${missing} is missing`);
  const information: { status: AddressStatus } = { status: 'ADDRESS_PENDING' };
  addressesIn(world).set(userId, information);
  exchange.events.at(exchange.events.now() + pace, () => {
    information.status = /^0+$/.test(String(body.postal_code)) ? 'ADDRESS_REJECT' : 'ADDRESS_PASSED';
  });
  return bankInformationOf(asked);
};
