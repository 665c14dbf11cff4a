import { expect, test } from 'vitest';
import type { Translate } from '@/base/texts/translate';
import { day, minute } from '@/network/clock/spans';
import { findCoinAlert } from './coinAlerts';
import { isRestricted, parseWithdrawContent } from './restriction';

// The file of alerts has keys for chains, and for coins on one chain.
const ofChain = { deposit: { messages: { en: 'chain' } } };
const ofCoin = { withdraw: { messages: { en: 'coin' } } };

// The lower-case "erc20" has to be converted to match the key. LINK finds nothing because neither
// "ERC20" nor "LINK-ERC20" is a key.
test.each([
  // The alert of a chain takes precedence.
  ['USDT', 'erc20', { ERC20: ofChain, 'USDT-ERC20': ofCoin }, ofChain],
  ['USDT', 'ERC20', { 'USDT-ERC20': ofCoin }, ofCoin],
  ['LINK', 'ERC20', { 'USDT-ERC20': ofCoin }, undefined],
])('finds the alert for %s on %s', (coinName, protocol, file, entry) =>
  expect(findCoinAlert(file, { coinName, protocol })).toEqual(entry),
);

const texts: Record<string, string> = {
  withdraw_forbidden_content_bind_otp: 'New authenticator.',
  withdraw_forbidden_content_new_phone: 'New phone.',
  withdraw_banned: ' Stopped.',
};
const st = ((id: string, values?: { time?: string }) =>
  values?.time ? ` Until ${values.time}` : (texts[id] ?? '')) as Translate;
/**
 * `toISOString` uses UTC, so the expected texts don't depend on the time zone of the machine.
 */
const dates = { year_minute: (time: number) => new Date(time).toISOString().slice(0, 16) };

// "confirm_otp" is mapped to the ending "bind_otp", while "new_phone" has no mapping and is used
// as it is. An unknown reason gives no text at all, not even " Stopped.".
test.each([
  [{ restrict_reason: 'confirm_otp', restrict_expired_on: day }, 'New authenticator. Until 1970-01-02T00:00'],
  [{ restrict_reason: 'new_phone', restrict_expired_on: minute }, 'New phone. Until 1970-01-01T00:01'],
  [{ restrict_reason: 'confirm_otp' }, 'New authenticator. Stopped.'],
  [{ restrict_reason: 'unheard_of' }, ''],
])('explains the restriction %j', (restriction, text) =>
  expect(parseWithdrawContent(restriction, st, dates)).toBe(text),
);

// Comparisons with NaN are false, so a restriction with an unreadable end counts as still active.
test.each([
  ['remote_login', minute, true],
  ['remote_login', -minute, false],
  ['remote_login', Number.NaN, true],
  ['', minute, false],
])('restriction "%s" that ends in %d ms: %s', (restrict_reason, remaining, isStillRestricted) =>
  expect(isRestricted({ restrict_reason, restrict_expired_on: Date.now() + remaining })).toBe(
    isStillRestricted,
  ),
);
