import { named } from '@/network/named';

/** Protection of a device's key. */
export const BiometricType = named('FaceId', 'TouchId', 'Passcode');
export type BiometricType = keyof typeof BiometricType;
