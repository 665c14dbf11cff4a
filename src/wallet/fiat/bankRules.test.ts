import { expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import { PaymentCompany, toDollarPrice } from './bankTransfers';
import { depositObstacleOf } from './depositObstacles';
import { type PersonKey, personRules, validate } from './personFields';

const rules = personRules($st);
const length = 'bank_transfer_deposit_address_error_range';
const latin = 'bank_transfer_deposit_address_error_en';

// An empty error means that the text is valid.
test.each<[PersonKey, string, string]>([
  ['first_english_name', 'Anne', ''],
  ['first_english_name', '', latin],
  ['first_english_name', 'Anne Marie', latin],
  ['last_english_name', 'a'.repeat(36), length],
  ['firstname', 'Mary Ann', ''],
  ['lastname', "O'Neill-Smith", ''],
  ['lastname', 'Muñoz García', ''],
  ['lastname', 'Łukaszewicz', ''],
  ['lastname', '4242', 'fiat_name_on_card'],
  ['lastname', 'Иванова', 'fiat_name_on_card'],
  ['city', 'St. Louis', ''],
  ['city', 'Winston-Salem', ''],
  ['city', 'A', 'ach_deposit_city_error'],
  ['city', 'Zürich', 'ach_deposit_city_error'],
  ['city', 'a'.repeat(36), 'ach_deposit_city_error'],
  ['address', 'a'.repeat(70), ''],
  ['address', 'a'.repeat(71), length],
  // Only the length matters.
  ['postal_code', 'é'.repeat(20), ''],
  ['postal_code', '', 'bank_transfer_deposit_postcode_error_range'],
  ['expire_date', '', 'bank_transfer_deposit_address_date_required'],
  // Its rule has no message: an empty country only disables the button.
  ['country', '', ''],
])('for %s "%s", returns the error "%s"', (key, text, message) => {
  expect(validate(rules[key], text)).toBe(message);
});

const channel = (company: string, isAvailable = true) => ({
  company,
  isAvailable,
  name: '',
  fiat: 'EUR',
  min: '1',
  max: '2',
  disabledToast: undefined,
});
/** With the status `UN_APPLY`, the bank accepts transfers. */
const user = { isVerified: true, hasEmail: true, status: 'UN_APPLY', channel: channel('Other') };

test.each([
  // BetcatPay requires only the identity, AlchemyPay also an e-mail address. Others can also reject the user's address.
  ['identity', { isVerified: false, channel: undefined }],
  ['closed', { channel: undefined }],
  ['closed', { channel: channel(PaymentCompany.BetcatPay, false) }],
  ['open', { channel: channel(PaymentCompany.BetcatPay), hasEmail: false }],
  ['email', { channel: channel(PaymentCompany.AlchemyPay), hasEmail: false }],
  ['open', { channel: channel(PaymentCompany.AlchemyPay), status: 'ADDRESS_INIT' }],
  ['unknown', { status: undefined }],
  ['addressMissing', { status: 'ADDRESS_INIT' }],
  ['addressPending', { status: 'ADDRESS_PENDING' }],
  ['addressRejected', { status: 'ADDRESS_REJECT' }],
  ['applicationPending', { status: 'PENDING' }],
  // Unknown statuses are no obstacle.
  ['open', { status: 'SOMETHING_NEW' }],
])('returns "%s" as first obstacle for %j', (obstacle, part) => {
  expect(depositObstacleOf({ ...user, ...part })).toBe(obstacle);
});

// Most companies send the price of a dollar in their currency, some the inverse.
test.each([
  ['0.92', 0.9, '0.92'],
  // An inverse rate: 1 / 1.25 = 0.8.
  ['1.25', 0.81, '0.8'],
  // Neither direction is clearly closer to the usual price.
  ['1.001', 0.9995, '1.001'],
])('converts a rate of %s, with a usual price of %s per dollar, into %s', (rate, marketRate, price) => {
  expect(toDollarPrice(rate, marketRate)).toBe(price);
});
