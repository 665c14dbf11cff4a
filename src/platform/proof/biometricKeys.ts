import { getRandomBytes } from 'expo-crypto';
import * as Sensor from 'expo-local-authentication';
import {
  deleteItemAsync,
  getItemAsync,
  setItemAsync,
  WHEN_PASSCODE_SET_THIS_DEVICE_ONLY,
} from 'expo-secure-store';
import { Platform } from 'react-native';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { publicKeyOf, signWith } from './biometricKeyPair';

export interface SensorCheck {
  available: boolean;
  /** "FaceID", "TouchID" or another type. */
  biometryType?: string;
  /** Why the sensor isn't available. `toSupportedBiometry` recognizes these texts. */
  error?: string;
}

interface SignatureRequest {
  promptMessage: string;
  payload: string;
  cancelButtonText: string;
  /** The passcode protects the key, not biometrics. Always false without `canUsePasscode`. */
  useDeviceCredentialsOnly: boolean;
}

/**
 * The device's key pair. Its signature confirms operations such as withdrawals instead of a code. Signing requires the user's face,
 * fingerprint or passcode.
 */
export interface BiometricKeys {
  /**
   * Whether the passcode can protect the key instead of biometrics. Not set on phones: their key store (`expo-secure-store`) only
   * supports biometrics, and if only the app asked for the passcode, other code on the phone could read the key.
   */
  canUsePasscode?: boolean;
  /** Simulated in a browser, for development builds only. */
  isSimulated?: boolean;
  isSensorAvailable: (allowDeviceCredentials: boolean) => Promise<SensorCheck>;
  biometricKeysExist: () => Promise<{ keysExist: boolean }>;
  /** On Android, the user must confirm this. */
  createKeys: (options: {
    promptMessage?: string;
    useDeviceCredentialsOnly: boolean;
  }) => Promise<{ publicKey: string }>;
  createSignature: (request: SignatureRequest) => Promise<{ success: boolean; signature?: string }>;
  deleteKeys: () => Promise<{ keysDeleted: boolean }>;
  /** The stored public key. Empty if there is none. */
  getBiometricKey: () => Promise<string>;
  /** Stores the public key, which `createKeys` only returns. */
  saveBiometricKey: (publicKey: string) => Promise<void>;
}

const secretName = 'biometric_key';
/** Reading the secret opens a prompt, so its existence is stored separately. */
const existsKey = 'biometric_key_exists';
const publicName = 'biometric_public_key';

const kindOf = (types: Sensor.AuthenticationType[]) => {
  if (Platform.OS !== 'ios') return 'Biometrics';
  return types.includes(Sensor.AuthenticationType.FACIAL_RECOGNITION) ? 'FaceID' : 'TouchID';
};

const protectionWith = (authenticationPrompt?: string) => ({
  requireAuthentication: true,
  authenticationPrompt,
  keychainAccessible: WHEN_PASSCODE_SET_THIS_DEVICE_ONLY,
});

/** Reads the secret after the user has confirmed. Undefined if the user cancels. */
const unlockSecret = async ({ promptMessage }: SignatureRequest): Promise<string | undefined> => {
  try {
    const secret = await getItemAsync(secretName, protectionWith(promptMessage));
    // `isKeyInvalidated` recognizes this text.
    if (secret === null) throw new Error('Key permanently invalidated');
    return secret;
  } catch (error) {
    if (/cancel/i.test(String(error))) return undefined;
    throw error;
  }
};

export const biometricKeys: BiometricKeys = {
  isSensorAvailable: async () => {
    const kinds = await Sensor.supportedAuthenticationTypesAsync();
    const biometryType = kindOf(kinds);
    const reject = (error: string) => ({ available: false, biometryType, error });
    const level = await Sensor.getEnrolledLevelAsync();
    if (!(await Sensor.hasHardwareAsync())) {
      // iPhones hide the sensor if the user has denied access, but still report its type.
      if (Platform.OS === 'ios' && kinds.length > 0)
        return reject('User has denied the use of biometry for this app');
      return { available: false, error: 'BIOMETRIC_ERROR_NO_HARDWARE' };
    }
    if (level === Sensor.SecurityLevel.BIOMETRIC_STRONG) return { available: true, biometryType };
    const isEnrolled = await Sensor.isEnrolledAsync();
    // After too many failed attempts, iPhones require the passcode.
    if (Platform.OS === 'ios' && isEnrolled) return reject('Biometry is locked out');
    // Android doesn't unlock keys by simple face recognition, only by fingerprint.
    if (isEnrolled && !kinds.includes(Sensor.AuthenticationType.FINGERPRINT))
      return reject('BIOMETRIC_ERROR_NO_HARDWARE');
    return reject('BIOMETRIC_ERROR_NONE_ENROLLED');
  },
  biometricKeysExist: async () => ({ keysExist: keyValueStore.get(existsKey) !== undefined }),
  createKeys: async ({ promptMessage }) => {
    const secret = btoa(String.fromCharCode(...getRandomBytes(32)));
    const publicKey = await publicKeyOf(secret);
    // iPhones keep the secret after the app's deletion, and would ask the user before overwriting it.
    await deleteItemAsync(secretName);
    await setItemAsync(secretName, secret, protectionWith(promptMessage));
    keyValueStore.set(existsKey, '1');
    return { publicKey };
  },
  createSignature: async (request) => {
    const secret = await unlockSecret(request);
    if (secret === undefined) return { success: false };
    return { success: true, signature: await signWith(secret, request.payload) };
  },
  deleteKeys: async () => {
    await deleteItemAsync(secretName);
    keyValueStore.remove(existsKey);
    keyValueStore.remove(publicName);
    return { keysDeleted: true };
  },
  getBiometricKey: async () => keyValueStore.get(publicName) ?? '',
  saveBiometricKey: async (publicKey) => keyValueStore.set(publicName, publicKey),
};
