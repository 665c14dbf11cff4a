/*
 * Checks how a card is added to Apple's or Google's wallet, and how its presence there is read.
 * Both wallets are plain objects with preset answers, and `Network.post` is replaced, so that a
 * test can inspect the request for the encrypted card or make it fail. Adding has three outcomes
 * to tell apart: true, an error, or completion without a value.
 */
import { firstValueFrom, from, of, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { toCard } from '@/card/terms';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import type { PhoneWallet } from '@/platform/otherApps/phoneWallet';
import { addToPhoneWallet, walletStatusOf } from './phoneWallets';

// Skips the verification and runs the action at once. 'proof' takes the place of the transaction
// id, so it must turn up as `txn_id` in the request.
vi.mock('@/card/verification/verifyCardAction', () => ({
  verifyCardAction: (_usage: string, _bizParams: object, sendAction: (txn_id: string) => unknown) =>
    sendAction('proof'),
}));

/**
 * The full number is given here, but the wallet is expected to get only '6666'.
 */
const card = toCard('VISA')({
  card_id: '5',
  card_info: { card_number: '9999888877776666', holder_name: 'Mira Tides' },
});
const encrypted = { encrypted_pass_data: 'pass', activation_data: 'code', ephemeral_public_key: 'key' };
const post = vi.fn<typeof Network.post>();

// The reset also drops the error that one test sets as the return value, so the default answer has
// to be set again each time.
beforeEach(() => {
  setDependenciesForTests('http://127.0.0.1:9');
  post.mockReset().mockReturnValue(of(encrypted) as never);
  vi.spyOn(Network, 'post').mockImplementation(post);
});

/**
 * `isAccepted` is the wallet's answer to the second step, which passes on the encrypted data. The
 * first step succeeds in either case.
 */
const apple = (isAccepted: boolean) => {
  const service = {
    addCardToWallet: vi.fn(async () => ({ nonce: 'n', nonceSignature: 's', certificates: ['c'] })),
    addCardToWalletEncryptionPayload: vi.fn(async () => isAccepted),
    getStatusIfCardIsAlreadyAdded: async () => ({ phone: true, watch: false, watchConnected: true }),
    getCredentials: async () => [],
    setCredentialsInGroupUserDefaults: async () => {},
  };
  return { service, wallet: { kind: 'apple', service } satisfies PhoneWallet };
};
/**
 * `statusCode`: result of adding a card (-1: error, 0: added, 1: cancelled). `state`: state of the card (-1: not in the wallet,
 * 0 to 4: in the wallet). Other codes are unknown.
 */
const google = (statusCode: number, state: string | number = statusCode) =>
  ({
    kind: 'google',
    service: { addCard: async () => statusCode, getCardStatusBySuffix: async () => state },
  }) satisfies PhoneWallet;
/**
 * Without the default value, `firstValueFrom` would reject when the observable completes empty,
 * and a cancellation would look like a failure.
 */
const add = (wallet: PhoneWallet) => firstValueFrom(addToPhoneWallet(wallet, card), { defaultValue: 'left' });

test("sends the last four digits to Apple's wallet, and the encrypted card after the verification", async () => {
  const { service, wallet } = apple(true);
  await expect(add(wallet)).resolves.toBe(true);
  expect(service.addCardToWallet).toHaveBeenCalledWith({
    cardholderName: 'Mira Tides',
    primaryAccountNumberSuffix: '6666',
    localizedDescription: 'Velkor Card',
  });
  expect(post.mock.lastCall?.[0].data).toEqual({
    card_id: '5',
    pay_platform: 'APPLE_PAY',
    txn_id: 'proof',
    nonce: 'n',
    nonce_signature: 's',
    apple_public_certificates: ['c'],
  });
  expect(service.addCardToWalletEncryptionPayload).toHaveBeenCalledWith({
    encryptedPassData: 'pass',
    activationData: 'code',
    ephemeralPublicKey: 'key',
  });
});

test('reports an encryption error, whatever the wallet returns', async () => {
  post.mockReturnValue(throwError(() => new Error('rejected')));
  const { service, wallet } = apple(true);
  await expect(add(wallet)).rejects.toThrow('rejected');
  // Without data, this call closes the wallet's sheet.
  expect(service.addCardToWalletEncryptionPayload).toHaveBeenCalledWith();
});

// Apple's false and Google's -1 lead to the same message. Code 9 has no entry among the known
// results, so reading it throws an error that names the code.
test.each([
  ['rejects it', apple(false).wallet, 'has not taken'],
  ["can't take it", google(-1), 'has not taken'],
  ['returns an unknown code', google(9), 'Unknown tokenization status: 9'],
])('fails if the wallet %s', async (_, wallet, reason) => {
  await expect(add(wallet)).rejects.toThrow(reason);
});

test('completes without a value if the user closes the wallet', async () => {
  await expect(add(google(1))).resolves.toBe('left');
});

// A number is looked up among the known states, while text is taken as it is. For 9 the lookup
// throws, but `walletStatusOf` turns that into "not added", unlike the unknown code when adding a
// card.
test.each([
  ['a wallet with the card', google(3), true],
  ['a wallet with the card, status as text', google(0, 'pending'), true],
  ['a wallet without the card', google(-1), false],
  ['a wallet without the card, status as text', google(0, 'not found'), false],
  ['a wallet with an unknown status', google(9), false],
  ['a phone without a wallet', undefined, false],
])('returns whether the phone has the card: %s', async (_, wallet, isOnPhone) => {
  const status = await firstValueFrom(from(walletStatusOf(wallet, card).queryFn()));
  expect(status.isOnPhone).toBe(isOnPhone);
});
