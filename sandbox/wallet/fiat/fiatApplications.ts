// Simulates the applications for bank transfers.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { isJsonObject, type JsonObject } from '../../market/wire';
import { bankDetails } from './bankTransfers';

/** Milliseconds until an application is reviewed. */
const reviewTime = 20_000;

const requiredFields = [
  'first_english_name',
  'last_english_name',
  'country',
  'city',
  'address',
  'postal_code',
  // Expiry date of the identity document.
  'expire_date',
];
/** `radio` has one answer, `check` several. */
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

const answersIn = ({ answers }: JsonObject): JsonObject =>
  Array.isArray(answers)
    ? Object.fromEntries(answers.filter(isJsonObject).map(({ key, value }) => [String(key), value]))
    : {};

/** The first empty field of a form. Undefined if it is complete. */
export const missingIn = (form: JsonObject, names: readonly string[]) =>
  names.find((name) => !String(form[name] ?? '').trim());

/** `ADDRESS_…` is about the whole application here, not only about the address. */
interface Application {
  status: 'UN_APPLY' | 'PENDING' | 'ADDRESS_REJECT' | 'ADDRESS_PASSED';
}
// ACH: transfers between US banks.
const achIn = oncePerWorld(() => new Map<string, Application>());
const achOf = ({ world, userId }: RequestContext): Application =>
  achIn(world).get(userId) ?? { status: 'UN_APPLY' };

/** Minimum and fee in dollars, and duration in working days. */
const terms = { min: '50', fee: '0', days: 3 };

/** State of a user's application for transfers from US banks. */
export const achState = (context: RequestContext) => {
  const { status } = achOf(context);
  return { status, questions, terms, ...(status === 'ADDRESS_PASSED' && { details: bankDetails }) };
};
export const applyForAch = (context: RequestContext) => {
  const { world, exchange, userId, body } = context;
  const answers = answersIn(body);
  const missing =
    missingIn(body, requiredFields) ??
    missingIn(
      answers,
      questions.map(({ key }) => key),
    );
  if (missing) throw new RejectedRequestError(-4010, `${missing} is missing`);
  if (!/UN_APPLY|REJECT/.test(achOf(context).status))
    throw new RejectedRequestError(-4011, 'applied already');
  const application: Application = { status: 'PENDING' };
  achIn(world).set(userId, application);
  exchange.events.at(exchange.events.now() + reviewTime, () => {
    // A postal code of zeros simulates a rejection.
    application.status = /^0+$/.test(String(body.postal_code)) ? 'ADDRESS_REJECT' : 'ADDRESS_PASSED';
  });
  return achState(context);
};

/** Verification of the user's address, which some banks require. */
type AddressStatus = 'ADDRESS_INIT' | 'ADDRESS_PENDING' | 'ADDRESS_REJECT' | 'ADDRESS_PASSED';
const addressesIn = oncePerWorld(() => new Map<string, { status: AddressStatus }>());

export const bankInformationOf = ({ world, userId }: RequestContext) => ({
  status: 'ADDRESS_INIT',
  ...addressesIn(world).get(userId),
});
export const saveBankAddress = (context: RequestContext) => {
  const { world, exchange, userId, body } = context;
  const missing = missingIn(body, ['country', 'city', 'address', 'postal_code', 'pictures']);
  if (missing) throw new RejectedRequestError(-4010, `${missing} is missing`);
  const information: { status: AddressStatus } = { status: 'ADDRESS_PENDING' };
  addressesIn(world).set(userId, information);
  exchange.events.at(exchange.events.now() + reviewTime, () => {
    // A postal code of zeros simulates a rejection.
    information.status = /^0+$/.test(String(body.postal_code)) ? 'ADDRESS_REJECT' : 'ADDRESS_PASSED';
  });
  return bankInformationOf(context);
};
