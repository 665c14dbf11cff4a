import { defer, filter, firstValueFrom, from, map, type Observable } from 'rxjs';
import type { Card } from '@/card/terms';
import { verifyCardAction } from '@/card/verification/verifyCardAction';
import { toRecordOrEmpty } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, hosts, queryWithBody } from '@/network/request/requests';
import type { PhoneWallet } from '@/platform/otherApps/phoneWallet';

const codeReader =
  <Name extends string>(codeName: string, namesByCode: Record<number, Name>) =>
  (code: number): Name => {
    const name = namesByCode[code];
    if (name === undefined) throw new Error(`Unknown ${codeName}: ${code}`);
    return name;
  };

/** Card states in Google's wallet. */
const getCardState = codeReader('card state', {
  [-1]: 'not found',
  0: 'active',
  1: 'requireActivation',
  2: 'pending',
  3: 'suspended',
  4: 'deactivated',
});
/** Results of adding a card to Google's wallet. */
const getTokenizationStatus = codeReader('tokenization status', {
  [-1]: 'error',
  0: 'success',
  1: 'canceled',
});

export interface WalletStatus {
  isOnPhone: boolean;
  isOnWatch: boolean;
  /** A connected watch supports the wallet. */
  hasWatch: boolean;
}
const notAdded: WalletStatus = { isOnPhone: false, isOnWatch: false, hasWatch: false };

const readStatus = async (wallet: PhoneWallet, suffix: string): Promise<WalletStatus> => {
  if (wallet.kind === 'google') {
    const statusCode = await wallet.service.getCardStatusBySuffix(suffix);
    // The service returns the code of a state, or its name.
    const state = typeof statusCode === 'number' ? getCardState(statusCode) : statusCode;
    return { ...notAdded, isOnPhone: state !== 'not found' };
  }
  const { phone, watch, watchConnected } = await wallet.service.getStatusIfCardIsAlreadyAdded(suffix);
  return { isOnPhone: phone, isOnWatch: watch, hasWatch: watchConnected };
};

/** Devices whose wallet contains a card. None if the wallet can't be read. `card_number` has only the card's last four digits. */
export const walletStatusOf = (
  wallet: PhoneWallet | undefined,
  { card_info: { card_number } }: Pick<Card, 'card_info'>,
): ServerQuery<WalletStatus> => ({
  key: ['payCard', 'phoneWallet', card_number],
  queryFn: () =>
    from(wallet && card_number ? readStatus(wallet, card_number).catch(() => notAdded) : [notAdded]),
  staleTime: 0,
});

/** Requests the encrypted card data that a phone's wallet needs to add the card. */
const generateBindData = async (data: Fields): Promise<Fields> => {
  const url = `${hosts().straitsXHost}/card/pay_bind/generate_bind_data`;
  return toRecordOrEmpty(await firstValueFrom(queryWithBody(url, data, { authType: AuthType.Access })));
};

/** Resolves with false if the user cancels, which only Google's wallet reports. */
type AddCard = (card: Card, verifiedData: Fields) => Promise<boolean>;

/**
 * Apple's wallet takes a card in two steps. The first opens its sheet and returns certificates, with which the server encrypts the
 * card data. The second passes on the encrypted data.
 */
const addToApple =
  (service: Extract<PhoneWallet, { kind: 'apple' }>['service']): AddCard =>
  async ({ card_info: { holder_name, card_number } }, verifiedData) => {
    const { nonce, nonceSignature, certificates } = await service.addCardToWallet({
      cardholderName: holder_name,
      primaryAccountNumberSuffix: card_number,
      localizedDescription: 'Velkor Card',
    });
    let bindData: Fields;
    try {
      bindData = await generateBindData({
        ...verifiedData,
        nonce,
        nonce_signature: nonceSignature,
        apple_public_certificates: certificates,
      });
    } catch (error) {
      // The wallet's sheet is still open: close it with an empty payload.
      await service.addCardToWalletEncryptionPayload().catch(() => false);
      throw error;
    }
    const isAdded = await service.addCardToWalletEncryptionPayload({
      encryptedPassData: bindData.encrypted_pass_data,
      activationData: bindData.activation_data,
      ephemeralPublicKey: bindData.ephemeral_public_key,
    });
    if (!isAdded) throw new Error('the wallet has not taken the card');
    return true;
  };

const addToGoogle =
  (service: Extract<PhoneWallet, { kind: 'google' }>['service']): AddCard =>
  async (_card, verifiedData) => {
    const status = getTokenizationStatus(await service.addCard(await generateBindData(verifiedData)));
    if (status === 'error') throw new Error('the wallet has not taken the card');
    return status === 'success';
  };

/** Adds a card to the phone's wallet after a verification. Completes without a value if the user cancels. */
export const addToPhoneWallet = (wallet: PhoneWallet, card: Card): Observable<true> => {
  const isApple = wallet.kind === 'apple';
  const add = isApple ? addToApple(wallet.service) : addToGoogle(wallet.service);
  const cardAndWallet = { card_id: card.card_id, pay_platform: isApple ? 'APPLE_PAY' : 'GOOGLE_PAY' };
  return verifyCardAction('visa_card_bind_pay', cardAndWallet, (txn_id) =>
    defer(() => add(card, { ...cardAndWallet, txn_id })),
  ).pipe(
    filter((isAdded) => isAdded === true),
    map(() => true as const),
  );
};
