import { requireOptionalNativeModule } from 'expo';

/** Devices to which a card was added. */
export interface AppleWalletStatus {
  phone: boolean;
  watch: boolean;
  watchConnected: boolean;
}

export interface ExtensionCredential {
  identifier: string;
  token: string;
}

/** Apple's wallet shows its own sheet, identifies itself by certificates, and accepts only data encrypted for them. */
interface IosWalletService {
  addCardToWallet: (request: {
    cardholderName: string;
    primaryAccountNumberSuffix: string;
    localizedDescription: string;
  }) => Promise<{ nonce: string; nonceSignature: string; certificates: unknown }>;
  /** Returns whether the card was added. Without a card, closes the wallet's sheet. */
  addCardToWalletEncryptionPayload: (card?: {
    encryptedPassData: unknown;
    activationData: unknown;
    ephemeralPublicKey: unknown;
  }) => Promise<boolean>;
  getStatusIfCardIsAlreadyAdded: (suffix: string) => Promise<AppleWalletStatus>;
  /** Credentials with which the wallet requests the user's cards while the app is closed. */
  getCredentials: () => Promise<ExtensionCredential[]>;
  /** Replaces the stored credentials, keyed by card identifier. Only the app and its wallet extension can read them. */
  setCredentialsInGroupUserDefaults: (credentials: Record<string, ExtensionCredential>) => Promise<unknown>;
}

/** Google's wallet returns numbers when adding a card, and strings for its status. */
interface GoogleWalletService {
  addCard: (card: Record<string, unknown>) => Promise<number>;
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
