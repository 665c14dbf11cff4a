import { requireOptionalNativeModule } from 'expo';

/** Where a card is already. */
export interface AppleWalletStatus {
  phone: boolean;
  watch: boolean;
  watchConnected: boolean;
}

export interface ExtensionCredential {
  identifier: string;
  token: string;
}

/** Apple's wallet draws a sheet of its own, proves that it is one, and takes the card encrypted for it alone. */
interface IosWalletService {
  addCardToWallet: (request: {
    cardholderName: string;
    primaryAccountNumberSuffix: string;
    localizedDescription: string;
  }) => Promise<{ nonce: string; nonceSignature: string; certificates: unknown }>;
  /** Gives true once the wallet has the card. Called without a card, the wallet closes its sheet. */
  addCardToWalletEncryptionPayload: (card?: {
    encryptedPassData: unknown;
    activationData: unknown;
    ephemeralPublicKey: unknown;
  }) => Promise<boolean>;
  getStatusIfCardIsAlreadyAdded: (suffix: string) => Promise<AppleWalletStatus>;
  /** What lets the wallet ask our servers for the user's cards while the app is closed. */
  getCredentials: () => Promise<ExtensionCredential[]>;
  /**
   * Stores these credentials, by the cards' identifiers, where only the app and its part in the wallet can read. Earlier ones go.
   */
  setCredentialsInGroupUserDefaults: (credentials: Record<string, ExtensionCredential>) => Promise<unknown>;
}

/** Google's wallet answers in numbers, and tells how it knows a card in words. */
interface GoogleWalletService {
  addCard: (card: Record<string, unknown>) => Promise<number>;
  getCardStatusBySuffix: (suffix: string) => Promise<string | number>;
}

export type PhoneWallet =
  | { kind: 'apple'; service: IosWalletService }
  | { kind: 'google'; service: GoogleWalletService };

const apple = requireOptionalNativeModule<IosWalletService>('IosWalletService');
const google = requireOptionalNativeModule<GoogleWalletService>('GoogleWalletService');

/** Nothing in a build to which the makers of the phone have not opened their wallet. */
export const getPhoneWallet = (): PhoneWallet | undefined => {
  if (apple) return { kind: 'apple', service: apple };
  return google ? { kind: 'google', service: google } : undefined;
};
