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
  /** "FaceID", "TouchID" or the system's other kinds. */
  biometryType?: string;
  /** Why it is not available. */
  error?: string;
}

interface SignatureRequest {
  promptMessage: string;
  payload: string;
  cancelButtonText: string;
  useDeviceCredentialsOnly: boolean;
}

/** The key pair of this phone, which signs only after the user has shown a face, a finger or the passcode. */
export interface BiometricKeys {
  /** True in builds for developers, where a browser plays a phone. */
  isLent?: boolean;
  isSensorAvailable: (allowDeviceCredentials: boolean) => Promise<SensorCheck>;
  biometricKeysExist: () => Promise<{ keysExist: boolean }>;
  /** Android has the user confirm that, too. */
  createKeys: (options: {
    promptMessage?: string;
    useDeviceCredentialsOnly: boolean;
  }) => Promise<{ publicKey: string }>;
  createSignature: (request: SignatureRequest) => Promise<{ success: boolean; signature?: string }>;
  deleteKeys: () => Promise<{ keysDeleted: boolean }>;
  /** The public key, as the app has stored it; empty when there is none. */
  getBiometricKey: () => Promise<string>;
  saveBiometricKey: (publicKey: string) => Promise<void>;
}

const secretName = 'biometric_key';
/** Whether there is a secret can't be asked without a prompt, so a mark tells it. */
const markName = 'biometric_key_exists';
const publicName = 'biometric_public_key';

const kindOf = (types: Sensor.AuthenticationType[]) => {
  if (Platform.OS !== 'ios') return 'Biometrics';
  return types.includes(Sensor.AuthenticationType.FACIAL_RECOGNITION) ? 'FaceID' : 'TouchID';
};

/** Android 9 and 10 can't ask for a strong face or finger or else the passcode: there a weak one has to do. */
const knowsStrongOrPasscode = Platform.OS !== 'android' || Number(Platform.Version) > 29;

const guard = (isForPasscode: boolean, authenticationPrompt?: string) => ({
  requireAuthentication: !isForPasscode,
  authenticationPrompt,
  keychainAccessible: WHEN_PASSCODE_SET_THIS_DEVICE_ONLY,
});

/** The secret, which the system hands out only to its user; nothing when the user would not. */
const unlockSecret = async ({
  promptMessage,
  cancelButtonText,
  useDeviceCredentialsOnly,
}: SignatureRequest): Promise<string | undefined> => {
  if (useDeviceCredentialsOnly) {
    const answer = await Sensor.authenticateAsync({
      promptMessage,
      cancelLabel: cancelButtonText,
      biometricsSecurityLevel: knowsStrongOrPasscode ? 'strong' : 'weak',
    });
    if (!answer.success && /cancel/.test(answer.error)) return undefined;
    if (!answer.success) throw new Error(answer.error);
  }
  try {
    const secret = await getItemAsync(secretName, guard(useDeviceCredentialsOnly, promptMessage));
    if (secret === null) throw new Error('Key permanently invalidated');
    return secret;
  } catch (error) {
    if (/cancel/i.test(String(error))) return undefined;
    throw error;
  }
};

export const biometricKeys: BiometricKeys = {
  isSensorAvailable: async (allowDeviceCredentials) => {
    const kinds = await Sensor.supportedAuthenticationTypesAsync();
    const biometryType = kindOf(kinds);
    const refuse = (error: string) => ({ available: false, biometryType, error });
    const level = await Sensor.getEnrolledLevelAsync();
    if (allowDeviceCredentials && level !== Sensor.SecurityLevel.NONE)
      return { available: true, biometryType };
    if (!(await Sensor.hasHardwareAsync())) {
      // An iPhone hides its sensor from an app that its user has refused, and still names the kind.
      if (Platform.OS === 'ios' && kinds.length > 0)
        return refuse('User has denied the use of biometry for this app');
      return { available: false, error: 'BIOMETRIC_ERROR_NO_HARDWARE' };
    }
    if (level === Sensor.SecurityLevel.BIOMETRIC_STRONG) return { available: true, biometryType };
    const isEnrolled = await Sensor.isEnrolledAsync();
    // After too many wrong tries only the passcode opens an iPhone.
    if (Platform.OS === 'ios' && isEnrolled) return refuse('Biometry is locked out');
    // Android unlocks no key for a face that a simple camera has recognised: that takes a finger.
    if (isEnrolled && !kinds.includes(Sensor.AuthenticationType.FINGERPRINT))
      return refuse('BIOMETRIC_ERROR_NO_HARDWARE');
    return refuse('BIOMETRIC_ERROR_NONE_ENROLLED');
  },
  biometricKeysExist: async () => ({ keysExist: keyValueStore.get(markName) !== undefined }),
  createKeys: async ({ promptMessage, useDeviceCredentialsOnly }) => {
    const secret = btoa(String.fromCharCode(...getRandomBytes(32)));
    const publicKey = await publicKeyOf(secret);
    // An iPhone keeps the one of an app that was deleted, and would ask for its user to change it.
    await deleteItemAsync(secretName);
    await setItemAsync(secretName, secret, guard(useDeviceCredentialsOnly, promptMessage));
    keyValueStore.set(markName, '1');
    return { publicKey };
  },
  createSignature: async (request) => {
    const secret = await unlockSecret(request);
    if (secret === undefined) return { success: false };
    return { success: true, signature: await signWith(secret, request.payload) };
  },
  deleteKeys: async () => {
    await deleteItemAsync(secretName);
    keyValueStore.remove(markName);
    keyValueStore.remove(publicName);
    return { keysDeleted: true };
  },
  getBiometricKey: async () => keyValueStore.get(publicName) ?? '',
  saveBiometricKey: async (publicKey) => keyValueStore.set(publicName, publicKey),
};
