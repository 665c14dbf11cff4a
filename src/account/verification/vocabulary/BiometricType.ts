import { named } from '@/network/named';

/** What guards a key of the phone. */
export const BiometricType = named('FaceId', 'TouchId', 'Passcode');
export type BiometricType = keyof typeof BiometricType;
