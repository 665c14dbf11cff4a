import { defer, filter, firstValueFrom, from, map, type Observable } from 'rxjs';
import { proveForCard } from '@/card/proof/proveForCard';
import type { Card } from '@/card/terms';
import { dataOf } from '@/network/answer/fields';
import type { Question } from '@/network/query/cache';
import { askWithBody, type Fields, hosts } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import type { PhoneWallet } from '@/platform/otherApps/phoneWallet';

const named =
  <Name extends string>(what: string, names: Record<number, Name>) =>
  (code: number): Name => {
    const name = names[code];
    if (name === undefined) throw new Error(`Unknown ${what}: ${code}`);
    return name;
  };

/** How Google's wallet knows a card. */
const getCardState = named('card state', {
  [-1]: 'not found',
  0: 'active',
  1: 'requireActivation',
  2: 'pending',
  3: 'suspended',
  4: 'deactivated',
});
/** What came of a card that was handed to it. */
const getTokenizationStatus = named('tokenization status', {
  [-1]: 'error',
  0: 'success',
  1: 'canceled',
});

export interface WalletStatus {
  isOnPhone: boolean;
  isOnWatch: boolean;
  /** The user has a watch that could take it. */
  hasWatch: boolean;
}
const nowhere: WalletStatus = { isOnPhone: false, isOnWatch: false, hasWatch: false };

const askStatus = async (wallet: PhoneWallet, suffix: string): Promise<WalletStatus> => {
  if (wallet.kind === 'google') {
    const told = await wallet.service.getCardStatusBySuffix(suffix);
    const state = typeof told === 'number' ? getCardState(told) : told;
    return { ...nowhere, isOnPhone: state !== 'not found' };
  }
  const { phone, watch, watchConnected } = await wallet.service.getStatusIfCardIsAlreadyAdded(suffix);
  return { isOnPhone: phone, isOnWatch: watch, hasWatch: watchConnected };
};

/** Where a card is in the phone's wallet. One that can't be asked for has none. */
export const walletStatusOf = (
  wallet: PhoneWallet | undefined,
  { card_info: { card_number } }: Pick<Card, 'card_info'>,
): Question<WalletStatus> => ({
  key: ['payCard', 'phoneWallet', card_number],
  ask: () => from(wallet && card_number ? askStatus(wallet, card_number).catch(() => nowhere) : [nowhere]),
  freshFor: 0,
});

const generateBindData = async (data: Fields): Promise<Fields> => {
  const url = `${hosts().straitsXHost}/card/pay_bind/generate_bind_data`;
  return dataOf(await firstValueFrom(askWithBody(url, data, { authType: AuthType.Access })));
};

type Adding = (card: Card, proved: Fields) => Promise<boolean>;

const addToApple =
  (service: Extract<PhoneWallet, { kind: 'apple' }>['service']): Adding =>
  async ({ card_info: { holder_name, card_number } }, proved) => {
    const { nonce, nonceSignature, certificates } = await service.addCardToWallet({
      cardholderName: holder_name,
      primaryAccountNumberSuffix: card_number,
      localizedDescription: 'Velkor Card',
    });
    let card: Fields;
    try {
      card = await generateBindData({
        ...proved,
        nonce,
        nonce_signature: nonceSignature,
        apple_public_certificates: certificates,
      });
    } catch (error) {
      // Its sheet still waits. Whatever it answers, it has no card.
      await service.addCardToWalletEncryptionPayload().catch(() => false);
      throw error;
    }
    const isAdded = await service.addCardToWalletEncryptionPayload({
      encryptedPassData: card.encrypted_pass_data,
      activationData: card.activation_data,
      ephemeralPublicKey: card.ephemeral_public_key,
    });
    if (!isAdded) throw new Error('the wallet has not taken the card');
    return true;
  };

const addToGoogle =
  (service: Extract<PhoneWallet, { kind: 'google' }>['service']): Adding =>
  async (_card, proved) => {
    const status = getTokenizationStatus(await service.addCard(await generateBindData(proved)));
    if (status === 'error') throw new Error('the wallet has not taken the card');
    return status === 'success';
  };

/** Puts a card into the phone's wallet, after a proof. It ends without a value when the user changes their mind. */
export const addToPhoneWallet = (wallet: PhoneWallet, card: Card): Observable<true> => {
  const isApple = wallet.kind === 'apple';
  const add = isApple ? addToApple(wallet.service) : addToGoogle(wallet.service);
  const asked = { card_id: card.card_id, pay_platform: isApple ? 'APPLE_PAY' : 'GOOGLE_PAY' };
  return proveForCard('visa_card_bind_pay', asked, (txn_id) =>
    defer(() => add(card, { ...asked, txn_id })),
  ).pipe(
    filter((isAdded) => isAdded === true),
    map(() => true as const),
  );
};
