import { requireOptionalNativeModule } from 'expo';

/** Whether a card is on the phone and on the watch, and whether there is a watch at all. */
export interface AppleWalletStatus {
  phone: boolean;
  watch: boolean;
  watchConnected: boolean;
}

/** Credential with which the wallet's extension requests a card while the app is closed. `identifier` is that of the card. */
export interface ExtensionCredential {
  identifier: string;
  token: string;
}

/** Apple's wallet shows its own sheet, identifies itself by certificates, and accepts only data encrypted for them. */
interface IosWalletService {
  /** Opens the sheet. The servers encrypt the card for the returned certificates. Suffixes are the last four digits of a card. */
  addCardToWallet: (request: {
    cardholderName: string;
    primaryAccountNumberSuffix: string;
    localizedDescription: string;
  }) => Promise<{ nonce: string; nonceSignature: string; certificates: unknown }>;
  /** Second step, with the encrypted card. Returns whether it was added. Without a card, closes the wallet's sheet. */
  addCardToWalletEncryptionPayload: (card?: {
    encryptedPassData: unknown;
    activationData: unknown;
    ephemeralPublicKey: unknown;
  }) => Promise<boolean>;
  getStatusIfCardIsAlreadyAdded: (suffix: string) => Promise<AppleWalletStatus>;
  getCredentials: () => Promise<ExtensionCredential[]>;
  /** Replaces the stored credentials, keyed by card identifier. Only the app and its wallet extension can read them. */
  setCredentialsInGroupUserDefaults: (credentials: Record<string, ExtensionCredential>) => Promise<unknown>;
}

/** Google's wallet. `phoneWallets.ts` in the area `card` translates its result codes and states. */
interface GoogleWalletService {
  /** `card`: data that the servers generate for the wallet. Resolves to a result code. */
  addCard: (card: Record<string, unknown>) => Promise<number>;
  /** Resolves to the code or the name of a state. */
  getCardStatusBySuffix: (suffix: string) => Promise<string | number>;
}

export type PhoneWallet =
  | { kind: 'apple'; service: IosWalletService }
  | { kind: 'google'; service: GoogleWalletService };

const apple = requireOptionalNativeModule<IosWalletService>('IosWalletService');
const google = requireOptionalNativeModule<GoogleWalletService>('GoogleWalletService');

/** Undefined if the build has no access to the device's wallet. */
export const getPhoneWallet = (): PhoneWallet | undefined => {
  if (apple) return { kind: 'apple', service: apple };
  return google ? { kind: 'google', service: google } : undefined;
};
